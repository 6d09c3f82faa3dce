#pragma once
#include "data/Hub.h"
#include "runtime/Ref.h"
#include "shell/FrameClock.h"

// Milliseconds left of a time that the server gave in seconds, on the frame clock: 0 and then less once it is
// over. Who has one looks at it; nothing happens by itself.
class Countdown {
public:
    explicit Countdown(int64_t seconds) : _end(frameClock() + seconds * 1000) {}
    int64_t left() const { return _end - frameClock(); }

private:
    int64_t _end;
};

// The same for what elite time speeds up: developments and deliveries.
class SpedCountdown {
public:
    explicit SpedCountdown(int64_t ms, double rate = Hub::current().upgradeRate())
        : _ms(ms), _stamp(frameClock()), _rate(rate) {}
    int64_t left() const {
        return static_cast<int64_t>(static_cast<double>(_ms) -
                                    static_cast<double>(frameClock() - _stamp) * _rate);
    }
    int64_t atStart() const { return _ms; }
    // What has run until now has run at the old rate. The time left is cut to whole units.
    void setRate(double rate, int64_t unitMs = 1) { *this = SpedCountdown(left() / unitMs * unitMs, rate); }

private:
    int64_t _ms, _stamp;
    double _rate;
};

// A record of the server, shared with whoever changes it, and the time that it gives.
template <class Record>
struct Timed {
    Ref<Record> info;
    Countdown countdown;
    int64_t endTime() const { return countdown.left(); }  // ms left
};
