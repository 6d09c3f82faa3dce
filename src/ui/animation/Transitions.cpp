/*
 * Defines the easing curves and finds them by name. A few basic curves are written out; the others
 * are made from them, by playing a curve backwards or by joining two at half time. The map of
 * names is built at the first lookup. "Back" and elastic curves leave the range from 0 to 1 on
 * their way, so a tweened number can briefly pass its start or end value.
 */
#include "ui/animation/Transitions.h"

#include <cmath>
#include <map>
#include <numbers>
#include <string>

namespace {

using Curve = double (*)(double);
using std::numbers::pi;

constexpr double Overshoot = 1.70158;          // makes "back" curves go 10% too far
constexpr double Period = 0.3;                 // length of an elastic swing, as a share of the whole time
constexpr double Steep = 7.5625, Span = 2.75;  // shape of the bounces

double linear(double r) { return r; }
double easeIn(double r) { return r * r * r; }
double easeOut(double r) { return easeIn(r - 1) + 1; }
// Falls to about -0.1 near r = 0.42 before it rises to 1.
double easeInBack(double r) { return r * r * ((Overshoot + 1) * r - Overshoot); }
// Turning both time and value around makes an "out" curve from an "in" curve; 0 still gives 0, and
// 1 gives 1.
double easeOutBack(double r) { return 1 - easeInBack(1 - r); }
double easeOutElastic(double r) {
    // The formula misses the end slightly: at r = 1 it gives about 1.0005.
    if (r == 0 || r == 1) return r;
    return std::pow(2, -10 * r) * std::sin((r - Period / 4) * 2 * pi / Period) + 1;
}
double easeInElastic(double r) { return 1 - easeOutElastic(1 - r); }
// Four parabolas with their lowest points at `middle` / Span. Neighbours meet at the value 1: at r
// = 1 / Span, the first gives 1, and the second gives 0.25 + 0.75. A change to one constant would
// break these joints.
double easeOutBounce(double r) {
    const auto arc = [r](double middle, double low) {
        return Steep * (r - middle / Span) * (r - middle / Span) + low;
    };
    if (r < 1 / Span) return arc(0, 0);
    if (r < 2 / Span) return arc(1.5, 0.75);
    if (r < 2.5 / Span) return arc(2.25, 0.9375);
    return arc(2.625, 0.984375);
}
double easeInBounce(double r) { return 1 - easeOutBounce(1 - r); }

template <Curve first, Curve second>
double combined(double r) {
    return r < 0.5 ? first(2 * r) / 2 : second(2 * r - 1) / 2 + 0.5;
}

using T = Transitions;

// std::less<> lets find() take a string_view without making a string.
std::map<std::string, Transition, std::less<>>& transitions() {
    static std::map<std::string, Transition, std::less<>> all{
        {std::string(T::LINEAR), linear},
        {std::string(T::EASE_IN), easeIn},
        {std::string(T::EASE_OUT), easeOut},
        {std::string(T::EASE_IN_OUT), combined<easeIn, easeOut>},
        {std::string(T::EASE_OUT_IN), combined<easeOut, easeIn>},
        {std::string(T::EASE_IN_BACK), easeInBack},
        {std::string(T::EASE_OUT_BACK), easeOutBack},
        {std::string(T::EASE_IN_OUT_BACK), combined<easeInBack, easeOutBack>},
        {std::string(T::EASE_OUT_IN_BACK), combined<easeOutBack, easeInBack>},
        {std::string(T::EASE_IN_ELASTIC), easeInElastic},
        {std::string(T::EASE_OUT_ELASTIC), easeOutElastic},
        {std::string(T::EASE_IN_OUT_ELASTIC), combined<easeInElastic, easeOutElastic>},
        {std::string(T::EASE_OUT_IN_ELASTIC), combined<easeOutElastic, easeInElastic>},
        {std::string(T::EASE_IN_BOUNCE), easeInBounce},
        {std::string(T::EASE_OUT_BOUNCE), easeOutBounce},
        {std::string(T::EASE_IN_OUT_BOUNCE), combined<easeInBounce, easeOutBounce>},
        {std::string(T::EASE_OUT_IN_BOUNCE), combined<easeOutBounce, easeInBounce>},
    };
    return all;
}

}  // namespace

// The caller must test the result, since calling an empty std::function throws.
Transition Transitions::getTransition(std::string_view name) {
    const auto found = transitions().find(name);
    return found == transitions().end() ? Transition() : found->second;
}
