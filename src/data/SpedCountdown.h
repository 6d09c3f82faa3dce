#pragma once
#include "data/Hub.h"

// A Countdown for what elite time speeds up: developments and deliveries.
class SpedCountdown {
public:
    explicit SpedCountdown(int64_t ms, double rate = Hub::current().getUpgradeRate())
        : _ms(ms), _stamp(frameClock()), _rate(rate) {}

    int64_t remnant_millisecond() const {
        return static_cast<int64_t>(static_cast<double>(_ms) -
                                    static_cast<double>(frameClock() - _stamp) * _rate);
    }
    double upgradeRate() const { return _rate; }

    // The time that it was started with changes nothing: it runs on.
    void setRemnantMillisecond(int64_t ms) {
        if (ms != _ms) *this = SpedCountdown(ms, _rate);
    }
    // What has run until now has run at the old rate. The time left is cut to whole units.
    void setUpgradeRate(double rate, int64_t unitMs = 1) {
        *this = SpedCountdown(remnant_millisecond() / unitMs * unitMs, rate);
    }

private:
    int64_t _ms, _stamp;
    double _rate;
};
