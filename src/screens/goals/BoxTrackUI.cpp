#include "screens/goals/BoxTrackUI.h"

#include "game/player/Labels.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PopUI.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIWindow.h"

void growBar(UIMask2D& bar, double shown, double now) {
    Juggler& juggler = UIWindow::instance()->juggler();
    juggler.removeTweens(&bar);
    bar.setValue(std::min(shown, 1.0));
    if (shown != now) juggler.tween(&bar, 0.8, {{"value", std::min(now, 1.0)}});
}

const ScreenLayout BoxTrackUI::Layout{LayoutName{},
                                      {{"active/points", &BoxTrackUI::_points},
                                       {"active/time", &BoxTrackUI::_time},
                                       {"active/progress/mask", &BoxTrackUI::_bar},
                                       {"onBoxClicked", &BoxTrackUI::onBoxClicked}}};

void BoxTrackUI::showBoxes(const std::vector<Box>& boxes, uint32_t points) {
    for (uint32_t i = 0; const auto button = find<UIButton2D>("active/box_" + std::to_string(i + 1)); ++i) {
        button->parent()->setVisible(i < boxes.size());
        if (i >= boxes.size()) continue;
        const bool reached = points >= boxes[i].target, taken = reached && boxes[i].taken;
        button->serialNO = i;
        button->setEnabled(!taken);
        button->find("disabled")->setAlpha(0.5);
        button->find<UIText>("text")->show(boxes[i].target);

        const auto light = find("active/" + button->name() + "_HL");
        const bool waits = reached && !taken;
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
    if (disposed()) return;
    const int64_t left = endTime();
    if (callbackPerSecond("END_TIME", static_cast<double>(left / 1000)))
        _time->show(LTString("SEASON_REMAINDR_TITLE") + Labels::getShowTimeString(static_cast<double>(left)));
}
