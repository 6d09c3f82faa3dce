#pragma once
#include "ui/core/UIView.h"

struct UIMouseWheel {
    glm::dvec2 pos;  // of the pointer, in pixels of the stage
    int32_t delta;   // positive away from the player
    Weak<UIView> target;
};

// The mouse wheel was turned over a view, whether it takes touches or not.
class UIMouseWheelEvent : public UIEvent {
public:
    static constexpr std::string_view MOUSE_WHEEL = "wheel";
    // Follows it, from the view that a finger would touch there upwards: a plain event, the delta as its
    // data.
    static constexpr std::string_view SCROLL = "wheelScroll";

    explicit UIMouseWheelEvent(UIMouseWheel wheel) : UIEvent(MOUSE_WHEEL, true), _wheel(std::move(wheel)) {}
    // Null when it was sent to a view outside.
    const UIMouseWheel* getMouseWheel(const UIView* view) const {
        return view && view->contains(_wheel.target.get()) ? &_wheel : nullptr;
    }

private:
    const UIMouseWheel _wheel;
};
