#include "screens/kit/DropIn.h"

#include "runtime/display/Display.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIView.h"

namespace {

constexpr double Seconds = .14;

// Enlarges the view around its centre. If its top would leave the window, the view grows downwards instead.
void scale(UIView& view, double scale) {
    NodeGroup& drawn = *view.group2D();
    drawn.scaleX = drawn.scaleY = scale;
    drawn.x = view.getAntiAdaptX(view.x() - (scale - 1) / 2 * view.width());
    const double rise = std::min((scale - 1) / 2 * view.height(), std::max(0., view.absY()));
    drawn.y = view.getAntiAdaptY(view.y() - rise);
}

}  // namespace

// Laying out the page resets the position that scale() sets, so scale() is called in each frame.
void dropDown(UIView& view, double delay, double from) {
    scale(view, from);
    const auto fall = juggler().tween(&view, delay + Seconds, {});
    fall->onUpdate = {&view, [&view, from, fall = fall.get()] {
                          const double left = (fall->totalTime() - fall->currentTime()) / Seconds;
                          scale(view, 1 + (from - 1) * std::clamp(left, 0., 1.));
                      }};
}

void dropIn(UIView& view, double delay, double from) {
    view.setAlpha(0);
    juggler().tween(&view, Seconds, {{"alpha", 1}}, Transitions::EASE_IN)->setDelay(delay);
    dropDown(view, delay, from);
}
