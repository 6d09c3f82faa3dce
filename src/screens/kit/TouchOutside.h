#pragma once
#include "ui/core/UIView.h"

class UITouch;

// A touch that begins outside a dialog answers it, but not in the first half second that the player sees it:
// whoever taps something just then means what was there before.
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
    double _add_event_time = 0.5;  // seconds, once in the dialog's life
};

// Whether the touch begins beside the view. A reward or the waiting sign lies over all of it for a moment,
// and so is not beside anything.
bool beginsOutside(const UIView& view, const UITouch& touch);

// The click and the line in the operation log with which a dialog answers without a button.
void noteAnswer(UIView& dialog, const char* callback);
