#pragma once
#include "runtime/base/Ref.h"

class WaitingUI;

// Shows the waiting indicator until it is released or destroyed, so that a screen that closes before its
// answer arrives leaves no indicator behind. Other holds are not affected.
//
//     _waiting.hold();     // WaitingHold _waiting;
//     _waiting.release();  // with the answer, good or bad
class WaitingHold {
public:
    WaitingHold() = default;
    WaitingHold(const WaitingHold&) = delete;
    ~WaitingHold();

    void hold();  // ignored if it is already held
    void release();
    bool holds() const { return bool(_indicator); }

private:
    Weak<WaitingUI> _indicator;  // null once that indicator is gone, since a later one belongs to others
};
