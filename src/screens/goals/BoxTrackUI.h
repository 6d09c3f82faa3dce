#pragma once
#include "screens/kit/Scroll2DUI.h"

class PopUI;
class UIButton2D;
class UIMask2D;
class UIText;

// A progress bar that starts at the value that the player saw last, and grows to the current one.
struct GrowingBar {
    // Called in each frame. `seen` is the value that was shown last, and is set to `now`. `share` converts a
    // value to the length of the bar.
    void update(UIMask2D& bar, uint32_t& seen, uint32_t now, const std::function<double(uint32_t)>& share);
    Ref<Tween> growth;
};

// The base class of the daily quests and the challenge: points, a bar with five boxes, the time left, a list.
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
    // `brightest` is the highest opacity of the pulsing light on a box that can be claimed.
    BoxTrackUI(PopUI& window, double brightest, double rowPitch = 71)
        : Scroll2DUI(rowPitch, 0, 1, 938, 371), _window(window), _brightest(brightest) {}

    virtual int64_t endTime() const = 0;  // ms left
    virtual uint32_t points() const = 0;
    virtual uint32_t& seenPoints() const = 0;              // the points that the bar has shown last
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
