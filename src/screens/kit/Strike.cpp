#include "screens/kit/Strike.h"

#include "runtime/display/Display.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIView.h"

namespace {

// Around its middle.
void scale(UIView& view, double scale) {
    NodeGroup& drawn = *view.group2D();
    drawn.scaleX = drawn.scaleY = scale;
    drawn.x = view.getAntiAdaptX(view.x() - (scale - 1) / 2 * view.width());
    drawn.y = view.getAntiAdaptY(view.y() - (scale - 1) / 2 * view.height());
}

}  // namespace

void land(UIView& view, double delay, double from) {
    constexpr double Seconds = .14;
    scale(view, from);
    const auto fall = juggler().tween(&view, Seconds, {{"alpha", 1}}, Transitions::EASE_IN);
    fall->setDelay(delay);
    fall->onUpdate = {&view, [&view, from, fall = fall.get()] {
                          const double left = 1 - std::min(1., fall->currentTime() / fall->totalTime());
                          scale(view, 1 + (from - 1) * left);
                      }};
}

void strike(UIView& view, double delay, double from) {
    view.setAlpha(0);
    land(view, delay, from);
}
