#pragma once
#include <algorithm>

#include "data/GameQueries.h"

// A countdown that elite time speeds up, for developments and deliveries.
class AcceleratedCountdown {
public:
    explicit AcceleratedCountdown(int64_t ms, double rate = GameQueries::current().getUpgradeRate())
        : _ms(ms), _stamp(frameClock()), _rate(rate) {}

    int64_t remnant_millisecond() const { return leftAt(frameClock()); }
    double upgradeRate() const { return _rate; }

    // Has no effect if `ms` is the time it was started with: the countdown continues.
    void setRemnantMillisecond(int64_t ms) {
        if (ms != _ms) *this = AcceleratedCountdown(ms, _rate);
    }
    // Changes the rate as of `agoMs` ago. Times aren't rounded: if this clock were ahead of the hall's,
    // something would seem free that still costs a diamond.
    void setUpgradeRate(double rate, int64_t agoMs = 0) {
        const int64_t since = std::max(frameClock() - agoMs, _stamp);
        _ms = leftAt(since);
        _stamp = since;
        _rate = rate;
    }

private:
    int64_t leftAt(int64_t clock) const {
        return static_cast<int64_t>(static_cast<double>(_ms) - static_cast<double>(clock - _stamp) * _rate);
    }

    int64_t _ms, _stamp;
    double _rate;
};
