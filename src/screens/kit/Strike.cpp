#include "screens/kit/Strike.h"

#include "runtime/display/Display.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIView.h"

namespace {

constexpr double Seconds = .14;

// Scales the view around its centre, but not beyond the window's upper edge.
void scale(UIView& view, double scale) {
    NodeGroup& drawn = *view.group2D();
    drawn.scaleX = drawn.scaleY = scale;
    drawn.x = view.getAntiAdaptX(view.x() - (scale - 1) / 2 * view.width());
    const double rise = std::min((scale - 1) / 2 * view.height(), std::max(0., view.absY()));
    drawn.y = view.getAntiAdaptY(view.y() - rise);
}

}  // namespace

// Laying out the page resets the view's position, so the scale is set again in each frame.
void land(UIView& view, double delay, double from) {
    scale(view, from);
    const auto fall = juggler().tween(&view, delay + Seconds, {});
    fall->onUpdate = {&view, [&view, from, fall = fall.get()] {
                          const double left = (fall->totalTime() - fall->currentTime()) / Seconds;
                          scale(view, 1 + (from - 1) * std::clamp(left, 0., 1.));
                      }};
}

void strike(UIView& view, double delay, double from) {
    view.setAlpha(0);
    juggler().tween(&view, Seconds, {{"alpha", 1}}, Transitions::EASE_IN)->setDelay(delay);
    land(view, delay, from);
}
