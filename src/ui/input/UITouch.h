#pragma once
#include <cstdint>

#include "ui/core/UIView.h"

enum class UITouchPhase {
    HOVER,  // no button is down; not sent to views
    BEGAN,
    MOVED,
    STATIONARY,  // another touch has changed
    ENDED,
    DEACTIVED,  // cancelled, for example because a dialog has opened
};

// A finger on the screen, or the mouse with its button down. The view on which it began receives it until it
// ends, wherever it moves.
class UITouch {
public:
    UITouch(int32_t id, glm::dvec2 pos, UITouchPhase phase)
        : phase(phase), _id(id), _pos(pos), _prevPos(pos) {}

    UITouchPhase phase;
    Weak<UIView> target;
    bool taken = false;  // by a view; if that view is removed, the view below takes over
    bool counts = true;  // if false, it is not sent to the control on which it began
    double since = 0;    // when it began, by the clock of PressGuard
    // Call after it closed something, so that it presses nothing below.
    void spend() { target = nullptr, taken = false; }

    int32_t id() const { return _id; }       // the mouse is 0
    glm::dvec2 pos() const { return _pos; }  // pixels of the stage
    glm::dvec2 prevPos() const { return _prevPos; }
    glm::dvec2 moveDelta() const { return _pos - _prevPos; }
    void setPos(glm::dvec2 pos) { _prevPos = std::exchange(_pos, pos); }

private:
    int32_t _id;
    glm::dvec2 _pos, _prevPos;
};
