/*
 * Checks rules that need no running game: the width of names, the text of time spans and dates,
 * what an edition sells, and the price of shortening a development. The first tests call plain
 * functions with fixed inputs. The sale rules read the shared Configuration, so those tests set up
 * a TestRuntime first and reset the configuration when they are done.
 */
#include <gtest/gtest.h>

#include "game/player/InputChecks.h"
#include "game/player/Labels.h"
#include "game/player/SaleRules.h"
#include "shell/Configuration.h"
#include "shell/DateText.h"
#include "shell/ServerSetting.h"
#include "shell/Single.h"
#include "tests/TestRuntime.h"

namespace {

// The width isn't the number of characters: a Latin letter counts 1, a Chinese character 2 and the
// emoji 4. Seven Chinese characters therefore make 14. The verdict follows the width: 2 up to a
// width of 2, 1 from 3 to 8, and 3 at 13 and 14.
TEST(InputChecks, MeasureNamesByTheirWidth) {
    struct Case {
        const char* text;
        uint32_t width, verdict;
    };
    for (const auto& [text, width, verdict] : {Case{"", 0, 2},
                                               {"ab", 2, 2},
                                               {"a b", 3, 1},
                                               {"Ärger·Ж", 8, 1},
                                               {"abcdefghijklm", 13, 3},
                                               {"坦克", 4, 1},
                                               {"坦克坦克坦克坦", 14, 3},
                                               {"😀", 4, 1}}) {
        EXPECT_EQ(InputChecks::getLength(text), width) << text;
        EXPECT_EQ(InputChecks::checkNameLegal(text), verdict) << text;
    }
    // This filter is stricter than checkNameLegal(), which accepts the middle dot and the emoji
    // above. The special space U+2006 stays.
    EXPECT_EQ(InputChecks::correctInputText("a!b·c\u2006坦😀"), "abc\u2006坦");
}

// Leading units that are zero are left out, but later ones are written even if they are zero.
// Hours don't turn into days, and parts of a second are dropped, so 61'999 ms is "1m 1s" and 999
// ms is empty.
TEST(Labels, WriteSpansInHoursWithEveryUnitAfterTheFirst) {
    EXPECT_EQ(Labels::getShowTimeHoursString(25 * 3'600'000), "25h 0m 0s");
    EXPECT_EQ(Labels::getShowTimeHoursString(61'999), "1m 1s");
    EXPECT_EQ(Labels::getShowTimeHoursString(999), "");
    EXPECT_EQ(Labels::getShowTimeHoursString(NAN), "");
}

TEST(DateText, TravelsInUtcAndIsShownInTheDevicesZone) {
    constexpr int64_t Moment = 1'772'701'620;
    EXPECT_EQ(dateText(Moment), "2026/03/05 09:07:00");
    EXPECT_EQ(parseDate("2026/03/05 09:07:00"), Moment);
    // Dashes and single digits are accepted too. A date without a time means midnight, which is 9
    // hours and 7 minutes before Moment.
    EXPECT_EQ(parseDate("2026-3-5"), Moment - (9 * 60 + 7) * 60);
    for (const char* text : {"", "soon", "2026/02/30", "2026/03/05 24:00:00", "2026/03/05 09", "-026/03/05"})
        EXPECT_EQ(parseDate(text), std::nullopt) << text;

    const char* zone = getenv("TZ");
    // The value is copied because setenv() may invalidate the pointer that getenv() returned.
    const std::optional<std::string> before = zone ? std::optional<std::string>(zone) : std::nullopt;
    // In TZ a plus sign means west of Greenwich, so this zone is 570 minutes behind UTC. 09:07 on
    // March 5 becomes 23:37 on March 4.
    setenv("TZ", "WEST+9:30", 1);
    tzset();
    EXPECT_EQ(timeZoneMinutes(Moment), -570);
    EXPECT_EQ(Labels::getTimeString(Moment * 1000), "03-04 23:37");
    // The zone belongs to the whole process, so later tests would inherit it. A variable that
    // wasn't set before must be removed, not left empty.
    before ? setenv("TZ", before->c_str(), 1) : unsetenv("TZ");
    tzset();
}

// Each edition has its own bit for "sold" and for "locked". The inverted masks set the other 31
// bits, which must make no difference.
TEST(SaleRules, SellAndLockByTheEdition) {
    struct Case {
        DeviceKind device;
        uint32_t sold, locked;
    };
    for (const auto& [device, sold, locked] : {Case{DeviceKind::Desktop, 2, 1u << 29},
                                               {DeviceKind::Android, 2, 1u << 29},
                                               {DeviceKind::IOS, 1, 1u << 30}}) {
        TestRuntime runtime;
        runtime.app.kind = device;
        // Drops what was worked out for the previous device, so that the rules follow the new
        // kind.
        Configuration::reset();
        EXPECT_TRUE(SaleRules::onSale(sold));
        EXPECT_FALSE(SaleRules::onSale(~sold));
        EXPECT_TRUE(SaleRules::islockedTank(locked));
        EXPECT_FALSE(SaleRules::islockedTank(~locked));
    }
    Configuration::reset();
}

// The argument is in seconds, the periods begin at minute 0 and minute 60, and a cost is the
// number of minutes that one diamond buys. For 90 minutes the first 60 cost 60 / 10 = 6 and the
// other 30 cost 30 / 20 = 1.5, which comes to 8. A single second still costs 1.
TEST(SaleRules, PriceEachPeriodOfADevelopmentSeparately) {
    TestRuntime runtime;
    ServerSetting& setting = Configuration::serverSetting = {};
    setting.upgrade_collect_rice_add = 1;
    setting.k_upgrade_interval = {0, 60};
    setting.k_upgrade_cost = {10, 20};
    EXPECT_EQ(SaleRules::getUpgradeDiamonds(90 * 60), 8);
    EXPECT_EQ(SaleRules::getUpgradeDiamonds(1), 1);
    EXPECT_EQ(SaleRules::getUpgradeDiamonds(0), 0);
    // With one cost for two periods, that cost also covers the second: 6 + 3 = 9.
    setting.k_upgrade_cost = {10};
    EXPECT_EQ(SaleRules::getUpgradeDiamonds(90 * 60), 9);
    Configuration::reset();
    dropSingles();
}

}  // namespace
