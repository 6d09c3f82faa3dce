#pragma once
#include <cstdint>

#include "ui/core/UIView.h"

enum class UITouchPhase {
    HOVER,  // the mouse moves while no button is down; not sent to views
    BEGAN,
    MOVED,
    STATIONARY,  // unchanged, while another touch has changed
    ENDED,
    DEACTIVED,  // cancelled, for example because a dialog has opened
};

// A finger on the screen, or the mouse with its button down. The view on which the touch began receives all
// its events until the end, even if the finger leaves the view.
class UITouch {
public:
    UITouch(int32_t id, glm::dvec2 pos, UITouchPhase phase)
        : phase(phase), _id(id), _pos(pos), _prevPos(pos) {}

    UITouchPhase phase;
    Weak<UIView> target;
    // True if a view has received the touch; if that view is removed, the view below receives it.
    bool taken = false;
    bool counts = true;  // if false, the touch is not sent to the control on which it began
    double since = 0;    // when the touch began, by the clock of PressGuard
    // Call this after the touch has closed something, so that it doesn't also press what is below.
    void spend() { target = nullptr, taken = false; }

    int32_t id() const { return _id; }       // 0 for the mouse
    glm::dvec2 pos() const { return _pos; }  // pixels of the stage
    glm::dvec2 prevPos() const { return _prevPos; }
    glm::dvec2 moveDelta() const { return _pos - _prevPos; }
    void setPos(glm::dvec2 pos) { _prevPos = std::exchange(_pos, pos); }

private:
    int32_t _id;
    glm::dvec2 _pos, _prevPos;
};
