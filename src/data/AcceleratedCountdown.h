#pragma once
#include <algorithm>

#include "data/GameQueries.h"

// The remaining time of an upgrade, a research or a delivery. It runs faster while the player has elite time.
class AcceleratedCountdown {
public:
    explicit AcceleratedCountdown(int64_t ms, double rate = GameQueries::current().getUpgradeRate())
        : _ms(ms), _stamp(frameClock()), _rate(rate) {}

    int64_t remnant_millisecond() const { return leftAt(frameClock()); }
    double upgradeRate() const { return _rate; }

    // Restarts the countdown, except if it was started with the same `ms`: then it continues.
    void setRemnantMillisecond(int64_t ms) {
        if (ms != _ms) *this = AcceleratedCountdown(ms, _rate);
    }
    // Changes the speed, beginning `agoMs` ms ago. The exact time matters: if the countdown ended earlier
    // here than on the server, the client would show a price of 0 for something that still costs a diamond.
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
