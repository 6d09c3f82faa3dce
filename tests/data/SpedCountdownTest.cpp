/*
 * Checks SpedCountdown by moving the frame clock by hand: time runs at a first rate,
 * setUpgradeRate() changes it, and more time runs at the second. What ran before the change must
 * keep its old rate.
 */
#include "data/SpedCountdown.h"

#include <gtest/gtest.h>

namespace {

TEST(SpedCountdown, CountsWhatHasRunAtTheRateOfItsTime) {
    struct Case {
        const char* what;
        int64_t ms, before;  // at the first rate
        double rate, newRate;
        int64_t unit, after;  // at the second
        int64_t left;
    };
    // With a unit of 1000, the 7,500 ms left at the change are cut to 7,000; one second at rate 2
    // then leaves 5,000. A unit of 1 cuts no whole ms.
    for (const Case& c :
         {Case{"one rate all along", 600'000, 50'000, 1.2, 1.2, 1, 50'000, 480'000},
          Case{"elite time begins", 600'000, 100'000, 1, 1.5, 1, 100'000, 350'000},
          Case{"elite time ends", 600'000, 100'000, 1.5, 1, 1, 100'000, 350'000},
          Case{"a delivery goes on from whole seconds", 10'000, 2'500, 1, 2, 1000, 1'000, 5'000},
          Case{"over before the change", 1'000, 3'000, 1, 2, 1, 1'000, -4'000},
          Case{"fractions of a ms are cut", 1'000, 0, 1.5, 1.5, 1, 1, 998}}) {
        setFrameClock(7'000);
        SpedCountdown countdown(c.ms, c.rate);
        EXPECT_EQ(countdown.remnant_millisecond(), c.ms);
        setFrameClock(frameClock() + c.before);
        countdown.setUpgradeRate(c.newRate, c.unit);
        setFrameClock(frameClock() + c.after);
        EXPECT_EQ(countdown.remnant_millisecond(), c.left) << c.what;
    }
}

}  // namespace
