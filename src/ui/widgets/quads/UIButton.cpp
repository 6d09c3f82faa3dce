/*
 * Turns touches into calls of the screen's handler, and can also play a tap without a touch. A
 * real click goes through callback(), while a played tap only shows the pressed state, blocks the
 * window's touches for 0.3 seconds and then calls its own callback. The countdown runs in
 * update(), so the block ends only while the button is updated or when it is disposed of.
 */
#include "ui/widgets/quads/UIButton.h"

#include "runtime/base/Xml.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UITouchEvent.h"
#include "ui/widgets/quads/UIImage.h"

namespace {
const ViewType<UIButton> button{"button"};
}

UIButton::UIButton() : ButtonModes(static_cast<UIView&>(*this)) {
    showsNormal = true;
    addEventListener(UITouchEvent::TOUCH, this,
                     [this](UIEvent& event) { onTouch(static_cast<UITouchEvent&>(event)); });
}

void UIButton::dispose() {
    // endTap() won't run any more, and the whole window would stay blocked.
    if (_tapTime > 0) uiWindow().setTouchable(true);
    UIViewContainer::dispose();
}

bool UIButton::isPicture(const UIView& child) const { return dynamic_cast<const UIImage*>(&child); }

void UIButton::setEffective(bool effective) {
    UIViewContainer::setEffective(effective);
    setVisible(effective);
    updateMode();
}

// Doesn't test the children, since a touch on them is a touch on the button.
UIView* UIButton::hitTest(glm::dvec2 position) { return isDisabled() ? nullptr : UIView::hitTest(position); }

void UIButton::setFromXml(const XmlElement& element) {
    UIViewContainer::setFromXml(element);
    if (soundname.empty()) soundname = "clicked";
    callbackFuncName = element.attribute("callback").value();
    for (const auto& [name, param] :
         {std::pair("param1", &param1), {"param2", &param2}, {"param3", &param3}, {"param4", &param4}}) {
        // An absent attribute keeps the parameter that was set in code.
        if (const std::string text = element.attribute(name).value(); !text.empty()) *param = text;
    }
    setDefault();
    setFocused(false);
}

void UIButton::process() {
    UIViewContainer::process();
    updateMode(true);
}

void UIButton::update(double dt) {
    updateMode();
    UIViewContainer::update(dt);
    // The first test keeps endTap() from running again in later frames.
    if (_tapTime > 0 && (_tapTime -= dt) <= 0) endTap();
}

void UIButton::callback() {
    if (isDisabled()) return;
    // Comes before the handler, so that a mode set by the handler isn't overwritten.
    setDefault();
    if (!callbackFuncName.empty()) operate(callbackFuncName);
    if (enableSound) views().playSound(soundname);
}

void UIButton::palyTouchAnimation(Callback<> ended) {
    _tapTime = 0.3;
    _tapEnded = std::move(ended);
    setPressed();
    uiWindow().setTouchable(false);
    Screens::current().touchRipple({getAntiAdaptX(absCenterX()), getAntiAdaptY(absCenterY())});
}

void UIButton::endTap() {
    _tapTime = 0;
    setDefault();
    // Taken out before the call, so it runs once.
    std::exchange(_tapEnded, {})();
    uiWindow().setTouchable(true);
}
