#include "ui/widgets/native/UIButton2D.h"

#include "runtime/base/Xml.h"
#include "shell/QXUtility.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIViewManager.h"
#include "ui/input/UITouchEvent.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/native/UIScrollBar2D.h"
#include "ui/widgets/text/UIText.h"

namespace {
const ViewType<UIButton2D> button2d{"button2d"};
}

UIButton2D::UIButton2D() : ButtonModes(static_cast<UIView&>(*this)) {
    addEventListener(UITouchEvent::TOUCH, this,
                     [this](UIEvent& event) { onTouch(static_cast<UITouchEvent&>(event)); });
}

bool UIButton2D::isPicture(const UIView& child) const { return dynamic_cast<const UIImage2D*>(&child); }

// Doesn't test the children, since a touch on them is a touch on the button.
UIView* UIButton2D::hitTest(glm::dvec2 position) {
    return isDisabled() ? nullptr : UIView::hitTest(position);
}

void UIButton2D::update(double dt) {
    updateMode();
    UIViewContainer2D::update(dt);
}

void UIButton2D::setFromXml(const XmlElement& element) {
    UIViewContainer2D::setFromXml(element);
    if (soundname.empty()) soundname = "clicked";
    callbackFuncName = element.attribute("callback").value();
    _on = element.attribute("on").value();
    param3 = std::string(element.attribute("param3").value());
    param4 = std::string(element.attribute("param4").value());
    setDefault();
    setFocused(false);
}

void UIButton2D::process() {
    UIViewContainer2D::process();
    updateMode(true);
}

void UIButton2D::setEnabled(bool enabled) {
    if (enabled == isDisabled()) enabled ? setDefault() : setDisabled();
}

void UIButton2D::select() {
    for (const auto& sibling : parent()->children()) {
        if (auto* tab = dynamic_cast<UIButton2D*>(sibling.get())) tab->setFocused(tab == this);
    }
}

// Changes the label's colour, so that it is readable on the picture of a disabled or focused button.
void UIButton2D::modeChanged() {
    for (const auto& child : children()) {
        if (auto* text = dynamic_cast<UIText*>(child.get()))
            text->setColorOverride(isDisabled()  ? text->xml("ltDisabledColor")
                                   : isFocused() ? text->xml("ltFocusedColor")
                                                 : "");
    }
}

// A row moves with the finger that drags its list, so after the drag the finger is still on the button. That
// is not a click, and neither is a tap that stops a moving list.
void UIButton2D::touchEnded() {
    for (UIView* above = parent(); above; above = above->parent()) {
        auto* list = dynamic_cast<UIScrollBar2D*>(above);
        if (!list) continue;
        // A list that shows all its rows doesn't move, but a swipe over it is not a press either.
        const bool swiped = list->dragHappened() || list->scroller().horizontalDragHappened();
        if (swiped || !list->isStopped()) return;
    }
    const auto selection = _on.empty() ? nullptr : getCallbackSprite()->find<Scrollable>(_on);
    if (selection && !selection->isStopped()) return;  // the list still moves, so its selected row may change
    onButtonClicked();
}

void UIButton2D::onButtonClicked() {
    if (isDisabled()) return;
    if (enableSound) views().playSound(soundname);
    QXUtility::ReleaseAssert(getCallbackSprite(), "[UIButton2D] [onButtonClicked] callbackSprite is null");
    QXUtility::ReleaseAssert(!callbackFuncName.empty(),
                             "[UIButton2D] [onButtonClicked] callbackFuncName is null");
    operate(callbackFuncName);
}
