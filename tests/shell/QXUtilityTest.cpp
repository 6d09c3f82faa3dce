/*
 * Checks the helper functions of QXUtility: assertions, rounding, angles, distances, spans of time
 * and addresses with a language in them. The functions are called directly with fixed values. The
 * one thing shared between calls is the handler set by onAssert, which the first test removes when
 * it is done.
 */
#include "shell/QXUtility.h"

#include <gtest/gtest.h>

#include <cmath>

#include "runtime/base/Error.h"
#include "runtime/display/Node.h"

namespace {

TEST(QXUtility, ReportsABrokenExpectationAndGoesOn) {
    std::string reported;
    QXUtility::onAssert([&](const std::string& report) { reported += report; });
    QXUtility::Assert(true, "fine");
    QXUtility::Assert(false, "[Tank] no gun");
    // The handler refers to the local text reported, so it has to be removed before the test ends.
    QXUtility::onAssert(nullptr);
    // The rest of the report is a stack trace that differs between builds, so just the beginning
    // is compared.
    EXPECT_TRUE(reported.starts_with("[Assert][Tank] no gun\nstackTrace:\nStackTrace:\n")) << reported;
    EXPECT_THROW(QXUtility::ReleaseAssert(false, "x"), Error);
}

// Halves go upwards, so 7.5 becomes 10 in steps of 5 and -2.5 becomes -2. A value a tiny error
// below a multiple counts as that multiple, as 9.9999999999999 shows. A step of 0 gives 0 in
// mRound instead of a division by zero.
TEST(QXUtility, RoundsDespiteFloatingPointErrors) {
    EXPECT_EQ(QXUtility::getCeilingDivideValue(132, 66), 2);
    EXPECT_EQ(QXUtility::getCeilingDivideValue(133, 66), 3);
    EXPECT_EQ(QXUtility::getFloorDivideValue(131, 66), 1);
    EXPECT_EQ(QXUtility::roundToNearest(7, 5), 5);
    EXPECT_EQ(QXUtility::roundToNearest(7.5, 5), 10);
    EXPECT_EQ(QXUtility::roundDownToNearest(9.9999999999999, 5), 10);
    EXPECT_EQ(QXUtility::roundToPrecision(-2.5), -2);
    EXPECT_EQ(QXUtility::mRound(15, 10), 20u);
    EXPECT_EQ(QXUtility::mRound(14, 10), 10u);
    EXPECT_EQ(QXUtility::mRound(14, 0), 0u);
}

// The range around zero includes pi but not -pi, so both become pi. The difference is the first
// angle minus the second, taken the shorter way across zero.
TEST(QXUtility, TurnsTheShorterWay) {
    EXPECT_DOUBLE_EQ(QXUtility::wrapRadianToPNPI(-M_PI), M_PI);
    EXPECT_DOUBLE_EQ(QXUtility::wrapRadianToPNPI(M_PI), M_PI);
    EXPECT_DOUBLE_EQ(QXUtility::wrapRadianTo2PI(-M_PI / 2), 3 * M_PI / 2);
    EXPECT_NEAR(QXUtility::radianSubtract(0.1, 2 * M_PI - 0.1), 0.2, 1e-12);
    EXPECT_NEAR(QXUtility::radianSubtract(2 * M_PI - 0.1, 0.1), -0.2, 1e-12);
    EXPECT_NEAR(QXUtility::lerpRadian(0.1, 2 * M_PI - 0.3, 0.5), 2 * M_PI - 0.1, 1e-12);
    // The third argument is the weight of the first angle, not of the second: a quarter of -0.3
    // plus three quarters of 0.1 is 0.
    EXPECT_NEAR(QXUtility::lerpRadian(2 * M_PI - 0.3, 0.1, 0.25), 0, 1e-12);
}

TEST(QXUtility, MeasuresToASegmentOrOnlyBesideIt) {
    glm::dvec2 foot;
    EXPECT_DOUBLE_EQ(QXUtility::b2PointToLineDistance({0, 0}, {10, 0}, {4, 3}, &foot, true), 3);
    EXPECT_EQ(foot, glm::dvec2(4, 0));
    // The foot would lie past the end at (10, 0), so the distance is measured to that end: 3
    // across and 4 up give 5. With the last argument true, such a point counts as FAR_AWAY and the
    // foot is set to zero.
    EXPECT_DOUBLE_EQ(QXUtility::b2PointToLineDistance({0, 0}, {10, 0}, {13, 4}), 5);
    EXPECT_EQ(QXUtility::b2PointToLineDistance({0, 0}, {10, 0}, {13, 4}, &foot, true), QXUtility::FAR_AWAY);
    EXPECT_EQ(foot, glm::dvec2(0, 0));
    // The box turns around its centre (12, 11). Its width becomes 2 and its height 4, so the left
    // edge moves to 12 - 1 = 11.
    const Box turned = QXUtility::rotateRectangle({10, 10, 4, 2}, M_PI / 2);
    EXPECT_NEAR(turned.x, 11, 1e-9);
    EXPECT_NEAR(turned.height, 4, 1e-9);
}

// Units are counted from the largest one, and a zero among them is left out: a day and 5 minutes
// in two units is "1d". With a single unit, hours count one more than have fully passed, so even
// exactly 2 hours show as "3h", while 5 seconds stay "5s". A negative span shows as "1s".
TEST(QXUtility, ShowsASpanOfTimeInItsLargestUnits) {
    constexpr int64_t Minute = 60'000, Hour = 60 * Minute, Day = 24 * Hour;
    const struct {
        int64_t ms;
        int32_t units;
        const char* text;
    } cases[] = {{Day + Hour + Minute, 2, "1d 1h"},
                 {Day + 5 * Minute, 2, "1d"},
                 {Hour + 2 * Minute + 5000, 2, "1h 2m"},
                 {Hour + 2 * Minute + 5000, 3, "1h 2m 5s"},
                 {59'999, 2, "59s"},
                 {90 * Minute, 1, "2h"},
                 {2 * Hour, 1, "3h"},
                 {5000, 1, "5s"},
                 {-Hour, 2, "1s"}};
    for (const auto& [ms, units, text] : cases) EXPECT_EQ(QXUtility::getShowTimeString(ms, units), text);
}

TEST(QXUtility, PutsTheLanguageIntoAddresses) {
    EXPECT_EQ(QXUtility::getUrlForLanguage("a/b/c.png"), "a/b/en/c.png");
    EXPECT_EQ(QXUtility::getUrlForLanguageSince1_8_0("a/#^country^#x.xml"), "a/en/x.xml");
}

}  // namespace
