/*
 * Lets a button jump to the finger and react on touch. hitTest() claims a whole corner of the
 * window, onTouch() moves the button there through comeTo(), and setDefault() starts the picture's
 * animation on release. A fixed button skips the move, so that animation doesn't start for it
 * either.
 */
#include "ui/widgets/quads/UIPressButton.h"

#include "engine/scene/AnimationUtils.h"
#include "engine/scene/Sprite2D.h"
#include "runtime/base/Xml.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UITouchEvent.h"
#include "ui/widgets/quads/UIImage.h"

namespace {
const ViewType<UIPressButton> pressbutton{"pressbutton"}, joystickbutton{"joystickbutton"};
const ViewType<UIPressButton2D> pressbutton2d{"pressbutton2d"};
}  // namespace

void UIPressButton::setFromXml(const XmlElement& element) {
    UIButton::setFromXml(element);
    setSaveRatio(true);
    _fixed = element.attribute("fixed").value() == std::string_view("true");
}

UIView* UIPressButton::hitTest(glm::dvec2 position) {
    if (_fixed) return UIButton::hitTest(position);
    const UIWindow& window = uiWindow();
    // In a window of 1600 by 800 this starts at (1000, 500) and is 600 by 300.
    const Box corner{window.width() * 5 / 8, window.height() * 5 / 8, window.width() * 3 / 8,
                     window.height() * 3 / 8};
    return touchable() && !isDisabled() && corner.contains(position) ? this : nullptr;
}

void UIPressButton::onTouch(UITouchEvent& event) {
    const auto touch = event.getTouch(this, UITouchPhase::BEGAN);
    // The move comes before the base method, so the press is handled with the button already under
    // the finger.
    if (touch && !_fixed && !isPressed()) comeTo(touch->pos());
    UIButton::onTouch(event);
}

void UIPressButton::comeTo(glm::dvec2 place) {
    for (const char* name : {"fire_button_normal", "fire_button_down"}) {
        const auto picture = std::dynamic_pointer_cast<UIImage>(children()[name]);
        if (!picture || !picture->sprite2D()) continue;
        // Stops an animation that an earlier release may have left running, and undoes its alpha.
        AnimationUtils::gotoAndStop(*picture->sprite2D(), 0);
        picture->sprite2D()->setAlpha(1);
    }
    setAbsCenterPos(place);
    _displayed = true;
}

void UIPressButton::setDefault() {
    UIButton::setDefault();
    // The flag is cleared even if the button is hidden, so one comeTo() leads to one animation at
    // most.
    if (!std::exchange(_displayed, false) || !visible()) return;
    const auto picture = std::dynamic_pointer_cast<UIImage>(children()["fire_button_normal"]);
    if (picture && picture->sprite2D()) AnimationUtils::gotoAndPlay(*picture->sprite2D(), 0);
}

void UIPressButton::callback() {
    if (!callbackFuncName.empty()) operate(callbackFuncName);
}
