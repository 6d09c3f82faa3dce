#pragma once
#include "screens/kit/Scroll2DUI.h"

class PopUI;
class UIButton2D;
class UIMask2D;
class UIText;

// A bar that grows by what the player has not seen yet.
struct GrowingBar {
    // Each frame: `seen` is what it has last shown, and becomes `now`; `share` tells the bar's length for
    // both.
    void update(UIMask2D& bar, uint32_t& seen, uint32_t now, const std::function<double(uint32_t)>& share);
    Ref<Tween> growth;
};

// What the daily quests and the challenge have in common: points, the bar that they fill, five boxes along it
// and the time that is left, above a list.
class BoxTrackUI : public Scroll2DUI {
public:
    static const ScreenLayout Layout;
    void refresh() override;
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
    virtual uint32_t points() const = 0;
    virtual uint32_t& seenPoints() const = 0;              // those that the bar has last shown
    virtual double shareOfBar(uint32_t points) const = 0;  // from 0 to 1
    virtual std::vector<Box> boxes() const = 0;
    virtual void pressBox(size_t index) = 0;

    void kill_quest();  // closes the window

private:
    void onBoxClicked(UIButton2D& button);

    PopUI& _window;
    const double _brightest;
    GrowingBar _growing;
    Ref<UIMask2D> _bar;
    Ref<UIText> _points, _time;
};
