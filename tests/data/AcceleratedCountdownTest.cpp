/*
 * Drives AcceleratedCountdown with a frame clock set by hand. Each case starts a countdown,
 * changes its rate once and then reads what is left, so the expected value is the whole time minus
 * each stretch multiplied by its own rate.
 */
#include "data/AcceleratedCountdown.h"

#include <gtest/gtest.h>

namespace {

TEST(AcceleratedCountdown, CountsEachPeriodAtItsOwnRate) {
    struct Case {
        const char* what;
        int64_t ms, before;  // the whole time, and the time until setUpgradeRate() is called
        double rate, newRate;
        int64_t ago, after;  // `newRate` began `ago` ms before this call, and runs for `after` ms more
        int64_t left;
    };
    // In the case of the sleeping phone, 40,000 ms run at 1.5 and 60,000 ms at 1, which leaves
    // 480,000.
    for (const Case& c :
         {Case{"one rate all along", 600'000, 50'000, 1.2, 1.2, 0, 50'000, 480'000},
          Case{"elite time begins", 600'000, 100'000, 1, 1.5, 0, 100'000, 350'000},
          Case{"elite time ends", 600'000, 100'000, 1.5, 1, 0, 100'000, 350'000},
          Case{"it has ended while the phone slept", 600'000, 100'000, 1.5, 1, 60'000, 0, 480'000},
          Case{"it had ended before the countdown began", 600'000, 100'000, 1, 1, 900'000, 0, 500'000},
          Case{"over before the change", 1'000, 3'000, 1, 2, 0, 1'000, -4'000},
          Case{"fractions of a ms are cut", 1'000, 0, 1.5, 1.5, 0, 1, 998}}) {
        // A start other than 0 shows that only elapsed time counts.
        setFrameClock(7'000);
        AcceleratedCountdown countdown(c.ms, c.rate);
        EXPECT_EQ(countdown.remnant_millisecond(), c.ms);
        setFrameClock(frameClock() + c.before);
        countdown.setUpgradeRate(c.newRate, c.ago);
        setFrameClock(frameClock() + c.after);
        EXPECT_EQ(countdown.remnant_millisecond(), c.left) << c.what;
    }
}

}  // namespace
