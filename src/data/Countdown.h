#pragma once
#include "shell/FrameClock.h"

// The time until an event, which the server sends in seconds. Converted to a number, it is the milliseconds
// that are left, or 0 or less after the event. It has no callback, so its users must check it.
class Countdown {
public:
    explicit Countdown(int64_t seconds) : _end(frameClock() + seconds * 1000) {}
    operator int64_t() const { return _end - frameClock(); }

private:
    int64_t _end;
};
