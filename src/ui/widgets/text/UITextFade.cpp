/*
 * Setting a text restarts the timer in update(); when `showtime` has passed, the text fades within
 * 0.25 seconds and is hidden.
 */
#include "ui/widgets/text/UITextFade.h"

#include "ui/core/UIViewFactory.h"

namespace {
const ViewType<UITextFade> textfade{"textfade"};
constexpr double FadeSpeed = 4;  // alpha per second
}  // namespace

void UITextFade::textSet() {
    if (!isDisable) setVisible(true);
    setAlpha(1);
    showtime = 0.5;
    showtemp = 0;
}

void UITextFade::update(double dt) {
    UIText::update(dt);
    if (showtime != 0) {
        showtemp += dt;
        if (showtemp <= showtime) return;
    }
    if (alpha() > 0) setAlpha(std::max(alpha() - FadeSpeed * dt, 0.0));
    if (alpha() > 0) return;
    setVisible(false);
    // With `showtime` at 0, further updates keep the view hidden until it is set again.
    showtime = showtemp = 0;
}
