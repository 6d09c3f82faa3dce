#pragma once
#include "runtime/base/Ref.h"

class WaitingUI;

// One hold on the waiting sign. It lets go of its own hold only, and at the latest at its end: a screen that
// closes before its answer has come leaves no sign behind.
//
//     _waiting.hold();     // WaitingHold _waiting;
//     _waiting.release();  // with the answer, good or bad
class WaitingHold {
public:
    WaitingHold() = default;
    WaitingHold(const WaitingHold&) = delete;
    ~WaitingHold();

    void hold();  // a second one changes nothing
    void release();
    bool holds() const { return bool(_sign); }

private:
    Weak<WaitingUI> _sign;  // a later sign is somebody else's
};
