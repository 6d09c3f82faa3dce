#include "ui/core/UIViewContainer.h"

#include "ui/core/UIViewFactory.h"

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

void UIViewContainer::setScaleX(double scale) {
    UIContainer::setScaleX(scale);
    for (const auto& child : children()) child->setScaleX(scale);
}
void UIViewContainer::setScaleY(double scale) {
    UIContainer::setScaleY(scale);
    for (const auto& child : children()) child->setScaleY(scale);
}

UIView* UIViewContainer::wheelTest(glm::dvec2 position) {
    return UIContainer::wheelTest(position) ? taker(position, false, &UIView::wheelTest) : nullptr;
}

UIView* UIViewContainer::keyBoardTest() {
    if (!UIContainer::keyBoardTest()) return nullptr;
    for (UIView* child : takers(false)) {
        if (!child->isEffectiveLayer()) break;
        UIView* listener = child->keyBoardTest();
        if (listener && listener->hasEventListener("keyboard")) return listener;
    }
    return this;
}
