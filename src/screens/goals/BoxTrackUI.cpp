/*
 * Draws the points, the time left and the reward boxes from the values that a derived screen
 * supplies through virtual methods. The texts and boxes change in refresh, while the bar is driven
 * from update in each frame. A click is passed on to pressBox with the index that refresh stored
 * in the button.
 */
#include "screens/goals/BoxTrackUI.h"

#include "screens/kit/Kit.h"
#include "screens/kit/PopUI.h"
#include "screens/kit/TimeLeft.h"
#include "ui/animation/Juggler.h"

void GrowingBar::update(UIMask2D& bar, uint32_t& seen, uint32_t now,
                        const std::function<double(uint32_t)>& share) {
    // While the bar grows to an unchanged value, the running tween is left alone. If the value
    // changes meanwhile, the tween is dropped and a new one starts at the value seen last.
    if (seen == now && growth && juggler().contains(growth)) return;
    juggler().removeTweens(&bar);
    bar.setValue(share(seen));
    // The exchange marks the value as seen at once, so the next frame does not start the growth
    // again. From 20 to 50 points, the bar is set to share(20) and grows to share(50), at most 1.
    if (std::exchange(seen, now) != now)
        growth = juggler().tween(&bar, 0.8, {{"value", std::min(share(now), 1.0)}});
}

const ScreenLayout BoxTrackUI::Layout{LayoutName{},
                                      {{"active/points", &BoxTrackUI::_points},
                                       {"active/time", &BoxTrackUI::_time},
                                       {"active/progress/mask", &BoxTrackUI::_bar},
                                       {"onBoxClicked", &BoxTrackUI::onBoxClicked}}};

void BoxTrackUI::refresh() {
    _points->show(points());
    showTimeLeft(*_time, LTString("SEASON_REMAINDR_TITLE"), endTime());
    const std::vector<Box> held = boxes();
    // The loop ends at the first number without a button, so the layout decides how many boxes are
    // possible. Buttons beyond the list are hidden.
    for (uint32_t i = 0; const auto button = find<UIButton2D>("active/box_" + std::to_string(i + 1)); ++i) {
        button->parent()->setVisible(i < held.size());
        if (i >= held.size()) continue;
        const bool reached = points() >= held[i].target, taken = reached && held[i].taken;
        button->serialNO = i;
        button->setEnabled(!taken);
        button->find("disabled")->setAlpha(0.5);
        button->find<UIText>("text")->show(held[i].target);

        const auto light = find("active/" + button->name() + "_HL");
        const bool waits = reached && !taken;
        // The pulse starts only when the light was hidden, so a refresh does not restart it. The
        // visibility must therefore be set after this test.
        if (waits && !light->visible()) {
            light->maxAlpha = _brightest;
            light->setAlpha(_brightest);
            light->playAlphaAnimation();
        }
        light->setVisible(waits);
    }
}

void BoxTrackUI::onBoxClicked(UIButton2D& button) { pressBox(button.serialNO); }

void BoxTrackUI::kill_quest() {
    if (!_window.disposed()) _window.closeUI();
}

void BoxTrackUI::update(double dt) {
    Scroll2DUI::update(dt);
    // The base update may have disposed of the view, and the bar must not be touched then.
    if (disposed()) return;
    _growing.update(*_bar, seenPoints(), points(), [this](uint32_t reached) { return shareOfBar(reached); });
}
