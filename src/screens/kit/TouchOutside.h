#pragma once
#include "ui/core/UIView.h"

class UITouch;

// Whoever taps in the first half second that he sees a view means what was there before.
class FirstGlance {
public:
    bool isOver(double dt) { return (_left -= std::min(dt, 0.1)) <= 0; }  // a long frame shows nothing yet

private:
    double _left = 0.5;  // seconds
};

// A touch that begins outside a dialog answers it, once the first glance is over.
class TouchOutside : public Tracked {
public:
    TouchOutside(UIView& dialog, Callback<> answer) : _dialog(dialog), _answer(std::move(answer)) {}
    void attached() { _needAddEvent = true; }
    void update(double dt);

private:
    void handleTouchEvent(UITouch& touch);

    UIView& _dialog;
    const Callback<> _answer;
    bool _needAddEvent = false;
    FirstGlance _glance;  // once in the dialog's life
};

// Whether the touch begins beside the view. A reward or the waiting sign lies over all of it for a moment,
// and so is not beside anything.
bool beginsOutside(const UIView& view, const UITouch& touch);

// The click and the line in the operation log with which a dialog answers without a button.
void noteAnswer(UIView& dialog, const char* callback);
