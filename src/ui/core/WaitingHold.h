#pragma once
#include "runtime/base/Ref.h"

class WaitingUI;

// Shows the waiting indicator until this object is released or destroyed. So a screen that closes before its
// answer arrives leaves no indicator behind. The indicator stays while another WaitingHold needs it.
//
//     WaitingHold _waiting;
//     _waiting.hold();     // when the request is sent
//     _waiting.release();  // when the answer arrives, even if it is an error
class WaitingHold {
public:
    WaitingHold() = default;
    WaitingHold(const WaitingHold&) = delete;
    ~WaitingHold();

    void hold();  // does nothing if this object already holds the indicator
    void release();
    bool holds() const { return bool(_indicator); }

private:
    Weak<WaitingUI> _indicator;  // the indicator that hold() has shown; null when it has closed
};
