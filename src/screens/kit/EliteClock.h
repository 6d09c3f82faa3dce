#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIText;

// A caption and the time left of a development, in one line. While elite time speeds it up, a crown blinks
// between the two.
//
//     <clock name="clock" width="240"/>
//     _clock->show(LTString("UPGRADE_TIME"), ms);      // may be called in each frame
class EliteClock : public UIViewContainer2D {
public:
    void show(const std::string& word, int64_t ms);
    void showWord(const std::string& word);  // if there is no time to show

    void setFromXml(const XmlElement& element) override;
    void process() override;
    void update(double dt) override;

private:
    void arrangeInRow();

    Ref<UIText> _word, _time;
    Ref<UIView> _icon;
    bool _centred = true;
    double _blinking = 0;  // seconds
};

// Lines up the visible views side by side, in the middle of their parent or at its left. For texts, the width
// of their contents counts. The gap is in units.
void arrangeInRow(std::initializer_list<UIView*> views, double gap = 0, bool centred = true);
