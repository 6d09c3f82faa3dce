#pragma once
#include "ui/core/UIView.h"

struct UIMouseWheel {
    glm::dvec2 pos;  // the pointer's position in pixels of the stage
    int32_t delta;   // positive if the wheel is turned away from the player
    Weak<UIView> target;
};

// Sent when the mouse wheel is turned over a view, touchable or not.
class UIMouseWheelEvent : public UIEvent {
public:
    static constexpr std::string_view MOUSE_WHEEL = "wheel";
    // Sent after MOUSE_WHEEL to the view that a touch would hit there, and to its parents: a plain event with
    // the delta as its data.
    static constexpr std::string_view SCROLL = "wheelScroll";

    explicit UIMouseWheelEvent(UIMouseWheel wheel) : UIEvent(MOUSE_WHEEL, true), _wheel(std::move(wheel)) {}
    // Returns null if the event was sent to a view outside `view`.
    const UIMouseWheel* getMouseWheel(const UIView* view) const {
        return view && view->contains(_wheel.target.get()) ? &_wheel : nullptr;
    }

private:
    const UIMouseWheel _wheel;
};
