/*
 * Clips a composed text to a fixed area and lets a scroller move it vertically. The scroller works
 * in pixels, while the text and its mask use layout units, so sizes and positions are converted
 * between them. placeText() turns the scroller's position into the offset of the text, on scroll
 * events as well as after a new layout.
 */
#include "ui/widgets/text/UITextArea2D.h"

#include "runtime/base/Xml.h"
#include "runtime/display/Shape.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIViewManager.h"

namespace {
const ViewType<UITextArea2D> textArea2d{"textArea2d"};
}

UITextArea2D::UITextArea2D() : Scrollable(this) {
    setLayer(UIViewManager::BACK_LAYER);  // views beside it in a higher layer receive touches first
    _scroller.setHorizontalScrollPolicy(Scroller::SCROLL_POLICY_OFF);
    _scroller.setVerticalScrollPolicy(Scroller::SCROLL_POLICY_ON);
    _scroller.addEventListener(UIEvent::VERTICAL_SCROLL, this, &UITextArea2D::placeText);
    group2D()->add(_flow.group);
}

void UITextArea2D::dispose() {
    _scroller.dispose();
    UIViewContainer2D::dispose();
}

void UITextArea2D::setFromXml(const XmlElement& element) {
    UIViewContainer2D::setFromXml(element);
    setIsMouseEnabled(std::string_view(element.attribute("mouseenable").value()) == "true");
}

void UITextArea2D::setIsMouseEnabled(bool enabled) {
    group2D()->inputSelf = _flow.group->inputSelf = enabled;
}

void UITextArea2D::init(double width, double height, Ref<FlowList> text) {
    _flow.width = width;
    _flow.setList(std::move(text));
    setWidth(getAdaptX(width));
    setHeight(getAdaptY(height));
    const Box view{0, 0, this->width(), this->height()};
    _scroller.init(view, view);
    // The mask belongs to group2D(), not to the moving text group, so it stays in place while the
    // text scrolls behind it.
    const auto mask = make<Shape>();
    mask->beginFill(0);
    mask->rect(0, 0, width, height);
    group2D()->add(mask);
    group2D()->setMask(mask);
}

// --- Text ---

double UITextArea2D::updateText() {
    const bool isFirst = _flow.contentHeight() == 0;
    const auto distance = [this] {
        return _scroller.verticalScrollPosition() - _scroller.maxVerticalScrollPosition();
    };
    // New text comes in at the start, so the distance to the end is what has to stay the same.
    // With position 100 and maximum 300 it is -200; if the text grows by 50 pixels it becomes
    // -250, and the shift of 50 puts the same lines at position 150.
    const double before = distance();
    _flow.compose();
    _scroller.setContentWidth(getAdaptX(_flow.contentWidth()));
    _scroller.setContentHeight(getAdaptY(_flow.contentHeight()));
    _scroller.resetPosition(0, _scroller.verticalScrollPosition());
    const double shift = isFirst || isAtFront() ? 0 : before - distance();
    _scroller.changeVerticalScrollPosition(_scroller.getVerticalValidDelta(shift));
    placeText();
    return shift;
}

void UITextArea2D::updateTextRemoved() {
    // Losing 40 pixels at the end makes updateText() shift by -40, although the lines above
    // haven't moved. Scrolling by 40 undoes this.
    _scroller.changeVerticalScrollPosition(_scroller.getVerticalValidDelta(-updateText()));
}

void UITextArea2D::moveToHead() {
    _scroller.onTouchEnd();
    _scroller.resetPosition();
    placeText();
}

bool UITextArea2D::isAtFront() const {
    return _scroller.verticalScrollPosition() - _scroller.minVerticalScrollPosition() <=
           getAdaptY(FRONT_HEIGHT);
}

void UITextArea2D::placeText() { _flow.group->y = -getAntiAdaptY(_scroller.verticalScrollPosition()); }

void UITextArea2D::update(double dt) {
    if (!isEffectiveLayer()) _scroller.onTouchEnd();  // a dialog has opened, so the drag ends
    _scroller.update();
    UIViewContainer2D::update(dt);
}

void UITextArea2D::screenAdapt(double ws, double hs) {
    _scroller.screenAdapt(ws, hs);
    UIViewContainer2D::screenAdapt(ws, hs);
    placeText();
}
