#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIText;

// One line with a caption and the remaining time of an upgrade or another development. While elite membership
// speeds up the development, a crown blinks between the caption and the time.
//
//     <clock name="clock" width="240"/>
//     _clock->show(LTString("UPGRADE_TIME"), ms);      // may be called in each frame
class EliteClock : public UIViewContainer2D {
public:
    void show(const std::string& word, int64_t ms);
    void showWord(const std::string& word);  // shows only a caption, without a time

    void setFromXml(const XmlElement& element) override;
    void process() override;
    void update(double dt) override;

private:
    void arrangeInRow();

    Ref<UIText> _word, _time;
    Ref<UIView> _icon;
    bool _centred = true;
    double _blinking = 0;  // seconds since the crown began to blink
};

// Places the visible views side by side, `gap` layout units apart. The row is centred in the parent, or
// starts at its left edge. A text counts as wide as its contents.
void arrangeInRow(std::initializer_list<UIView*> views, double gap = 0, bool centred = true);
