/*
 * Checks how timelines turn a time into a value and write it to a target. updateAt() asks the
 * target for a setter by property path and keeps it for later calls; Target counts those requests
 * and records the values. getScalarAt() only reads a curve, by seconds, which the global SEC2FRAME
 * converts to frames.
 */
#include "engine/model/Timelines.h"

#include "engine/resource/EngineSettings.h"

#include <gtest/gtest.h>

#include <map>

namespace {

// Records the values written to each of its properties.
struct Target : Animated {
    std::map<std::string, double> values;
    int asked = 0;
    Setter animatedProperty(std::string_view path) override {
        ++asked;
        return [this, name = std::string(path)](double value) { values[name] = value; };
    }
    double after(AbstractTimeline& timeline, int time) {
        timeline.updateAt(time, *this);
        return values.at(timeline.propertyPath());
    }
};

struct ClientFrameRate {
    explicit ClientFrameRate(double rate) { engineSettings().SEC2FRAME = rate; }
    // Puts back 30, the rate the other expectations count on, so that the change doesn't leak into
    // later tests.
    ~ClientFrameRate() { engineSettings().SEC2FRAME = 30; }
};

}  // namespace

TEST(Timelines, GoFromKeyToKey) {
    Target target;
    ScalarTimeline scalar("alpha", {0, 10, 20}, {0, 100, 50}), steps("steps", {0, 10, 20}, {1, 2, 3}, false);
    ColorTimeline color("color", {0, 100}, {0xFFFFFFFF, 0xFF000000});
    ColorRegularTimeline fade("properties.ambientColor", 3000, {0xFFFFFFFF, 0xFFFFFF00});
    BoolenTimeline visible("visible", 100, {true, false, true});
    // Past its last key a curve goes on with its last slope: scalar at 25 is 50 - 5 * 5 = 25.
    // Steps take the value at the end of their interval, so 2 holds from 0 to 9.
    const std::tuple<AbstractTimeline&, int, double> cases[] = {
        {scalar, 5, 50},         {scalar, 10, 100},     {scalar, 15, 75},         {scalar, 25, 25},
        {steps, 0, 2},           {steps, 9, 2},         {steps, 10, 3},           {steps, 50, 3},
        {color, 50, 0xFF7F7F7F}, {fade, 0, 0xFFFFFFFF}, {fade, 1500, 0xFFFFFF7F}, {fade, 3000, 0xFFFFFF00},
        {visible, 99, 1},        {visible, 100, 0},     {visible, 200, 1},        {visible, -50, 0},
    };
    for (const auto& [timeline, time, value] : cases)
        EXPECT_EQ(target.after(timeline, time), value) << timeline.propertyPath() << " at " << time;
    EXPECT_EQ(target.asked, 5);
}

TEST(Timelines, AreReadBySecondsInWholeFrames) {
    const ScalarTimeline curve("", {0, 10, 20}, {0, 100, 50}), still("", {7}, {3});
    EXPECT_EQ(curve.getScalarAt(0.01), 0);
    // At 30 frames per second 0.5 seconds are frame 15, halfway from 100 to 50. Unlike updateAt(),
    // this reading holds the last value: frame 30 gives 50.
    EXPECT_EQ(curve.getScalarAt(0.5), 75);
    EXPECT_EQ(curve.getScalarAt(1), 50);
    EXPECT_EQ(still.getScalarAt(9), 3);
    const ClientFrameRate slow(24);
    EXPECT_EQ(curve.getScalarAt(0.5), 90);
}

TEST(Timelines, FindAnotherTargetInThePlaceOfOneThatHasGone) {
    ScalarTimeline timeline("_affectors[0]._strength", {0, 10}, {0, 10});
    // Each target dies before the next is made, possibly at the same address, so an address alone
    // can't tell them apart.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Target().after(timeline, 5), 5);
    EXPECT_EQ(timeline.propertyPath(), "_affectors.0._strength");
}

TEST(Timelines, ShareOnlyTheTimesOfColoursWithTheirClones) {
    Target target;
    ScalarTimeline scalar("alpha", {0, 10}, {0, 10});
    ColorTimeline color("color", {0, 10}, {0, 100});
    const auto scalarClone = scalar.clone(), colorClone = color.clone();
    scalar._timeTable[1] = 20;
    (*color._timeTable)[1] = 20;
    EXPECT_EQ(target.after(*scalarClone, 5), 5);
    // The clone shares the changed table: 5 of 20 frames give 25, not the 50 of the old times.
    EXPECT_EQ(target.after(*colorClone, 5), 25);
}
