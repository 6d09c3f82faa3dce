#include "engine/particle/ParticleRandomGenerater.h"

#include <gtest/gtest.h>

#include "tests/TestRuntime.h"

TEST(ParticleRandomGenerater, StaysWithinItsLimits) {
    TestRuntime runtime;
    using Dice = ParticleRandomGenerater;
    const auto next = [&] { return runtime.app.random(); };
    runtime.app.seed(1);
    const double first = next();
    runtime.app.seed(1);
    EXPECT_EQ(Dice::randomPercent(8, 0), 8);
    EXPECT_EQ(next(), first);  // no random number was used
    for (int i = 0; i < 200; ++i) {
        const double less = Dice::randomPercentLimit(0.2), more = Dice::randomPercentLimit(-0.5);
        EXPECT_TRUE(less > 0.8 && less <= 1 && more >= 1 && more < 1.5);
        const double far = std::abs(Dice::randomLimit(5, 3));
        EXPECT_TRUE(far >= 3 && far < 5);
        dvec3 way;
        EXPECT_NEAR(glm::length(Dice::unitVector(way)), 1, 1e-9);
    }
    dvec3 place(9);
    // Shape 2 is a disc, which must be flat. This one is too high, so `place` stays unchanged.
    EXPECT_EQ(Dice::startPosition(2, dvec3(1, 3, 1), 0, place), dvec3(9));
    EXPECT_EQ(Dice::startPosition(5, dvec3(1, 3, 1), 0, place), dvec3(1, 3, 1));
}
