#pragma once
#include <cstdint>

#include "ui/core/UIView.h"

enum class UITouchPhase {
    HOVER,  // no button is down: views never see it
    BEGAN,
    MOVED,
    STATIONARY,  // another touch has changed
    ENDED,
    DEACTIVED,  // taken away, because a dialog has opened for instance
};

// A finger on the screen, or the mouse with its button down. The view that it began on takes it to its end,
// wherever it moves.
class UITouch {
public:
    UITouch(int32_t id, glm::dvec2 pos, UITouchPhase phase)
        : phase(phase), _id(id), _pos(pos), _prevPos(pos) {}

    UITouchPhase phase;
    Weak<UIView> target;
    bool taken = false;  // by a view: when that one leaves, the view below takes it on
    bool counts = true;  // for the control that it began on, which hears nothing of it otherwise
    double since = 0;    // that it is down, by the clock of PressGuard
    void spend() { target = nullptr, taken = false; }  // it has closed something, and presses nothing below

    int32_t id() const { return _id; }       // the mouse is 0
    glm::dvec2 pos() const { return _pos; }  // pixels of the stage
    glm::dvec2 prevPos() const { return _prevPos; }
    glm::dvec2 moveDelta() const { return _pos - _prevPos; }
    void setPos(glm::dvec2 pos) { _prevPos = std::exchange(_pos, pos); }

private:
    int32_t _id;
    glm::dvec2 _pos, _prevPos;
};
