#pragma once
#include <functional>
#include <string_view>

// An easing curve: returns how much of a movement is done when `ratio` of its time has passed. 0 gives 0, and
// 1 gives 1.
using Transition = std::function<double(double ratio)>;

// The named easing curves for tweens.
class Transitions {
public:
    static constexpr std::string_view LINEAR = "linear", EASE_IN = "easeIn", EASE_OUT = "easeOut",
                                      EASE_IN_OUT = "easeInOut", EASE_OUT_IN = "easeOutIn",
                                      EASE_IN_BACK = "easeInBack", EASE_OUT_BACK = "easeOutBack",
                                      EASE_IN_OUT_BACK = "easeInOutBack", EASE_OUT_IN_BACK = "easeOutInBack",
                                      EASE_IN_ELASTIC = "easeInElastic", EASE_OUT_ELASTIC = "easeOutElastic",
                                      EASE_IN_OUT_ELASTIC = "easeInOutElastic",
                                      EASE_OUT_IN_ELASTIC = "easeOutInElastic",
                                      EASE_IN_BOUNCE = "easeInBounce", EASE_OUT_BOUNCE = "easeOutBounce",
                                      EASE_IN_OUT_BOUNCE = "easeInOutBounce",
                                      EASE_OUT_IN_BOUNCE = "easeOutInBounce";

    Transitions() = delete;
    static Transition getTransition(std::string_view name);  // empty if there is no curve with this name
};
