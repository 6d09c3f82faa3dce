#pragma once
#include "screens/kit/Scroll2DUI.h"

class PopUI;
class UIButton2D;
class UIMask2D;
class UIText;

// Shows `shown` at once, and from there the bar grows to `now`. Both are shares of its length.
void growBar(UIMask2D& bar, double shown, double now);

// What the daily quests and the challenge have in common: points, the bar that they fill, five boxes along it
// and the time that is left, above a list.
class BoxTrackUI : public Scroll2DUI {
public:
    static const ScreenLayout Layout;
    void update(double dt) override;

protected:
    struct Box {
        uint32_t target;
        bool taken;
    };
    // `brightest` is the opacity up to which the light of a waiting box pulses.
    BoxTrackUI(PopUI& window, double brightest, double rowPitch = 71)
        : Scroll2DUI(rowPitch, 0, 1, 938, 371), _window(window), _brightest(brightest) {}

    virtual int64_t endTime() const = 0;  // ms left
    virtual void pressBox(size_t index) = 0;

    void showBoxes(const std::vector<Box>& boxes, uint32_t points);
    void kill_quest();  // closes the window

    Ref<UIText> _points;
    Ref<UIMask2D> _bar;

private:
    void onBoxClicked(UIButton2D& button);

    PopUI& _window;
    const double _brightest;
    Ref<UIText> _time;
};
