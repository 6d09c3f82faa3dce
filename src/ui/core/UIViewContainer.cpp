/*
 * Keeps a view's 2D group and 3D group in step: both are attached, detached and hidden together,
 * so children of either kind follow the view. In each frame the view first refreshes its own
 * primitive, which also decides whether it is paused, and only then passes the frame on to its
 * children. Wheel and keyboard tests ask the base class about the view itself before they look for
 * a child that takes the event.
 */
#include "ui/core/UIViewContainer.h"

#include "engine/scene/Group.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIWindow.h"

UIViewContainer::UIViewContainer() : _group3D(make<Group>()) { group2D()->inputSelf = false; }

namespace {
const ViewType<UIViewContainer> vectorType{"vector"};
}

void UIViewContainer::dispose() {
    _group3D->setParent(nullptr);
    UIContainer::dispose();
}

void UIViewContainer::addToParent(UIView* parent) {
    UIContainer::addToParent(parent);
    parent->group2D()->add(group2D());
    // Other kinds of parent have no 3D group, so the 2D group is then the only link.
    if (auto* container = dynamic_cast<UIViewContainer*>(parent)) container->group3D()->addChild(_group3D);
}

void UIViewContainer::removeFromParent(bool needDispose) {
    group2D()->removeFromParent();
    _group3D->setParent(nullptr);
    UIContainer::removeFromParent(needDispose);
}

void UIViewContainer::placeGroups() {
    UIContainer::placeGroups();
    _group3D->setVisible(visible());
}

// Returns true only if the view is off the screen by more than its own size, since its children may extend
// beyond it.
bool UIViewContainer::isOffScreen() const {
    const UIWindow& window = uiWindow();
    const Box place = absRect();
    // With a window at x = 0 and 800 wide, a view 100 wide is off screen when its x is above 900
    // or below -200.
    return place.x > window.width() + 2 * window.x() + place.width || place.x < -2 * place.width ||
           place.y > window.height() + 2 * window.y() + place.height || place.y < -2 * place.height;
}

void UIViewContainer::update(double dt) {
    // Must run even while paused, since updatePrimitive() is the only place that clears
    // `_isPaused`.
    if (needUpdatePrimitive()) updatePrimitive();
    if (!_isPaused) UIContainer::update(dt);
}

void UIViewContainer::updatePrimitive() {
    _isPaused = pausesOffScreen && isOffScreen();
    if (!_isPaused) return UIContainer::updatePrimitive();
    UIView::updatePrimitive();  // the children are updated when this view is visible again
    group2D()->visible = false;
    _group3D->setVisible(false);
}

void UIViewContainer::setScaleX(double scale) {
    UIContainer::setScaleX(scale);
    // Each child gets the view's own factor, not a product with the child's scale.
    for (const auto& child : children()) child->setScaleX(scale);
}
void UIViewContainer::setScaleY(double scale) {
    UIContainer::setScaleY(scale);
    for (const auto& child : children()) child->setScaleY(scale);
}

UIView* UIViewContainer::wheelTest(glm::dvec2 position) {
    return UIContainer::wheelTest(position) ? inputReceiverAt(position, false, &UIView::wheelTest) : nullptr;
}

UIView* UIViewContainer::keyBoardTest() {
    if (!UIContainer::keyBoardTest()) return nullptr;
    for (UIView* child : inputReceivers(false)) {
        // Ends the search instead of skipping the child, so receivers after it are not asked and
        // this view answers itself.
        if (!child->isEffectiveLayer()) break;
        UIView* listener = child->keyBoardTest();
        if (listener && listener->hasEventListener("keyboard")) return listener;
    }
    return this;
}
