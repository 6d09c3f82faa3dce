#pragma once
#include "ui/core/UIView.h"

class UITouchEvent;
class UITouch;

// The common part of native and quad buttons: the mode of a button, its pictures for each mode, and the
// handling of a press. A picture belongs to the mode that its `info` names: "default", "pressed", "disabled"
// or "focused".
class ButtonModes {
public:
    static constexpr uint32_t NONE_MODE = 0, DEFAULT_MODE = 1, PRESSED_MODE = 2, DISABLE_MODE = 4,
                              FOCUSED_MODE = 8;
    // How far a finger may move away from the button before the press is cancelled, in layout units.
    static constexpr double MAX_DRAG_DIST = 50;

    virtual void setDefault() { _mode = (_mode & FOCUSED_MODE) | DEFAULT_MODE; }
    void setPressed() { _mode = (_mode & FOCUSED_MODE) | PRESSED_MODE; }
    void setDisabled() { _mode = (_mode & FOCUSED_MODE) | DISABLE_MODE; }
    void setFocused(bool focused) { _mode = focused ? _mode | FOCUSED_MODE : _mode & ~FOCUSED_MODE; }
    bool isDefault() const { return _mode & DEFAULT_MODE; }
    bool isPressed() const { return _mode & PRESSED_MODE; }
    bool isDisabled() const { return _mode & DISABLE_MODE; }
    bool isFocused() const { return _mode & FOCUSED_MODE; }

    // Shows the pictures of the mode if it has changed. Called in each frame.
    void updateMode(bool force = false);

protected:
    explicit ButtonModes(UIView& button) : _button(button) {}
    virtual ~ButtonModes() = default;

    bool showsNormal = false;  // if true, each change of the mode shows the pictures with the info "normal"
    virtual bool isPicture(const UIView& child) const = 0;
    virtual void onTouch(UITouchEvent& event);
    virtual void touchBegan() {}
    virtual void touchMoved(const UITouch& touch);  // cancels the press when the finger leaves the button
    virtual void touchEnded() {}                    // called when the button has been clicked
    virtual void modeChanged() {}
    virtual Box heldArea() const { return _button.absRect(); }

private:
    UIView& _button;
    uint32_t _mode = NONE_MODE, _lastMode = NONE_MODE;
};
