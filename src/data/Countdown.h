#pragma once
#include "shell/FrameClock.h"

// A time that the server gave in seconds from now. Reads as the milliseconds left on the frame clock: 0 and
// then less once it is over. Who has one looks at it; nothing happens by itself.
class Countdown {
public:
    explicit Countdown(int64_t seconds) : _end(frameClock() + seconds * 1000) {}
    operator int64_t() const { return _end - frameClock(); }

private:
    int64_t _end;
};
