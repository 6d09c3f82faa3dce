/*
 * Ties a view's 2D group to its parent's group and lets the view act as a screen that joins the
 * window when displayed and leaves it when dismissed. The layout sets the group's position and an
 * optional mask, and the view's rectangle is later measured from what the group draws.
 */
#include "ui/core/UIViewContainer2D.h"

#include "runtime/base/Xml.h"
#include "runtime/display/Shape.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"

namespace {
const ViewType<UIViewContainer2D> sprite2d{"sprite2d"};
}

void UIViewContainer2D::dispose() {
    // A displayed view must leave the window before the base class disposes of it.
    if (isDisplayed()) dismiss();
    UIContainer::dispose();
}

void UIViewContainer2D::addToParent(UIView* parent) {
    UIContainer::addToParent(parent);
    const auto top = views().topView();
    NodeGroup& group = *parent->group2D();
    // Taking the top view's index puts this group just under it: if the top view is at 3, this one
    // is inserted at 3. An index below zero becomes 0, because a negative number would turn into a
    // huge size_t.
    if (top && top->parent() == parent && dynamic_cast<UIWindow*>(parent) && top->layer() > layer())
        group.insert(group2D(), static_cast<size_t>(std::max(0, group.indexOf(top->group2D().get()))));
    else
        group.add(group2D());
}

void UIViewContainer2D::removeFromParent(bool needDispose) {
    group2D()->removeFromParent();
    UIContainer::removeFromParent(needDispose);
}

void UIViewContainer2D::updateRect() {
    for (const auto& child : children()) child->updateRect();
    const Box drawn = group2D()->bounds();
    initRect(
        {getAdaptX(group2D()->x), getAdaptY(group2D()->y), getAdaptX(drawn.width), getAdaptY(drawn.height)},
        parent());
}

void UIViewContainer2D::setTouchable(bool touchable) {
    UIContainer::setTouchable(touchable);
    group2D()->inputSelf = group2D()->inputChildren = touchable;
}

void UIViewContainer2D::setFromXml(const XmlElement& element) {
    UIContainer::setFromXml(element);
    param1 = std::string(element.attribute("param1").value());
    param2 = std::string(element.attribute("param2").value());
    group2D()->x = x();
    group2D()->y = y();
    // A missing attribute reads as false, so views don't clip by default. The mask is drawn once,
    // with the size known here, and doesn't follow later changes of size.
    if (!element.attribute("clips").as_bool()) return;
    const auto edges = make<Shape>();  // clips the children
    edges->beginFill(0xFFFFFF);
    edges->rect(0, 0, width(), height());
    group2D()->setMask(edges);
    group2D()->add(edges);
}

void UIViewContainer2D::display() {
    UIContainer::display();
    joinWindow();
    updatePrimitive();
}

void UIViewContainer2D::dismiss() {
    leaveWindow();
    UIContainer::dismiss();
}

void UIViewContainer2D::onloadResourcesCompleted() {
    UIContainer::onloadResourcesCompleted();
    // display() calls joinWindow() too, so it can run more than once for the same view.
    joinWindow();
}
