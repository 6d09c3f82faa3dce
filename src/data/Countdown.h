#pragma once
#include "shell/FrameClock.h"

// A point in time that the server gave in seconds from now. Converts to the milliseconds left on the frame
// clock, 0 or less once it has passed. It has no callback: its users check it.
class Countdown {
public:
    explicit Countdown(int64_t seconds) : _end(frameClock() + seconds * 1000) {}
    operator int64_t() const { return _end - frameClock(); }

private:
    int64_t _end;
};
