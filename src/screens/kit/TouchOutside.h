#pragma once
#include "ui/core/UIView.h"

class UITouch;

// Measures the first half second after a view opens. Taps in this time are ignored, since the player meant
// what was shown before.
class OpeningDelay {
public:
    bool isOver(double dt) { return (_left -= std::min(dt, 0.1)) <= 0; }  // a long frame counts as 0.1 s

private:
    double _left = 0.5;  // seconds
};

// Calls `answer` when a touch begins outside the dialog, except in its first half second.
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
    OpeningDelay _openingDelay;  // not repeated when the dialog is shown again
};

// Whether the touch begins outside the view. Touches on a reward or on the waiting indicator don't count,
// since these cover everything.
bool beginsOutside(const UIView& view, const UITouch& touch);

// Plays the click sound and writes to the operation log, for dialogs that are answered without a button.
void playAndLogClick(UIView& dialog, const char* callback);
