/*
 * Turns the movement of a finger into two values and a moving stick picture. A touch fixes the
 * starting point, each move passes its offset to steer(), and release resets everything through
 * setDefault(). The picture follows the offset before the dead zones are applied, so it moves even
 * where the value stays 0.
 */
#include "ui/widgets/quads/UIJoystick.h"

#include "runtime/base/Xml.h"
#include "ui/core/UIViewFactory.h"
#include "ui/input/UITouchEvent.h"
#include "ui/widgets/quads/UIImage.h"

namespace {

const ViewType<UIJoystick> joystick{"joystick"};

constexpr double FullValue = 30;
constexpr double StickRange = 0.75;  // how far the stick's picture can move, as a share of validRange

}  // namespace

UIJoystick::UIJoystick() { addEventListener(UITouchEvent::TOUCH, this, &UIJoystick::onTouch); }

void UIJoystick::initExt(double validRange, double invalidRange, double errorRange, double uiRange) {
    _validRange = validRange;
    _invalidRange = invalidRange;
    _errorRange = errorRange;
    _uirange = uiRange;
}

void UIJoystick::setFromXml(const XmlElement& element) {
    UIViewContainer::setFromXml(element);
    const auto range = [&](const char* name) { return element.attribute(name).as_double(); };
    initExt(range("validrange"), range("invalidrange"), range("errorrange"), range("uirange"));
}

void UIJoystick::process() {
    UIViewContainer::process();
    for (const auto& child : children()) {
        if (child->info == "stick") _stick = std::dynamic_pointer_cast<UIImage>(child);
    }
}

void UIJoystick::screenAdapt(double ws, double hs) {
    // The ranges are already scaled by the old ratio, so only the change is applied: going from 1
    // to 1.5 turns 80 into 120. The old ratio must be read before the base method runs.
    const double zoom = std::min(ws, hs) / std::min(screenAdaptRatio().x, screenAdaptRatio().y);
    for (double* range : {&_validRange, &_invalidRange, &_errorRange}) *range *= zoom;
    UIViewContainer::screenAdapt(ws, hs);
}

// Doesn't test the pictures, since a touch on them is a touch on the joystick.
UIView* UIJoystick::hitTest(glm::dvec2 position) {
    return touchable() && touchRect().contains(position) ? this : nullptr;
}

void UIJoystick::update(double dt) {
    // Without this, a stick held while its layer stops being effective would keep its value until
    // the next touch event.
    if (_pressed && !isEffectiveLayer()) setDefault();
    UIViewContainer::update(dt);
}

void UIJoystick::onTouch(UITouchEvent& event) {
    const auto touch = event.getTouch(this);
    if (!touch || touch->phase == UITouchPhase::DEACTIVED) return setDefault();
    if (touch->phase == UITouchPhase::BEGAN && !_pressed) {
        _pressed = true;
        _beginPos = touch->pos();
        if (_stick) _stick->setFrame("JoyStick_HL.png");
    } else if (touch->phase == UITouchPhase::MOVED && _pressed) {
        steer(touch->pos() - _beginPos);
    } else if (touch->phase == UITouchPhase::ENDED && _pressed) {
        setDefault();
    }
}

void UIJoystick::steer(glm::dvec2 way) {
    // Each axis is limited on its own: with a range of 100, (200, 30) becomes (100, 30).
    way = glm::clamp(way, -_validRange, _validRange);
    placeStick(way);
    if (std::abs(way.y) < _invalidRange) way.y = 0;
    // With ranges of 10 and 40, (5, 60) loses its x because the finger is 60 away, while (5, 20)
    // keeps it. The length already uses the y that the line above may have set to 0.
    if (std::abs(way.x) < _invalidRange && glm::length(way) > _errorRange) way.x = 0;
    _joystickPos = way;
}

void UIJoystick::setDefault() {
    _pressed = false;
    _joystickPos = {0, 0};
    if (_stick) _stick->setFrame("JoyStick.png");
    placeStick({0, 0});
}

void UIJoystick::placeStick(glm::dvec2 offset) {
    // The picture stays within a circle. For a range of 100 the limit is 75, so (100, 100) is
    // drawn at about (53, 53).
    const double length = glm::length(offset), most = StickRange * _validRange;
    if (length > most) offset *= most / length;
    if (_stick) _stick->setAlignPointPosition(offset);
    if (const auto light = children()["hl"]) light->setAlignPointPosition(offset);
}

double UIJoystick::value(double way) const {
    // With ranges of 100 and 20 the full distance is 80, so an offset of -40 gives 15. A full
    // distance of 0 or less gives 0 instead of a division by it.
    const double full = _validRange - _uirange;
    return _pressed && full > 0 ? std::clamp(-way / full * FullValue, -FullValue, FullValue) : 0;
}
