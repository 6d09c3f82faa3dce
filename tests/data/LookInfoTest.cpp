/*
 * Builds single table rows for looks and checks what PatternInfo and ComposedPatternInfo make of
 * them together with the values set in FakeGame. The pattern test follows a price through class,
 * sale and renewal; the other finds which requirement locks a composed pattern.
 */
#include "data/LookInfo.h"

#include <gtest/gtest.h>

#include "data/StoreCodes.h"
#include "data/rows/LookRows.h"
#include "tests/data/FakeGame.h"

namespace {

TEST(PatternInfo, ItsPriceDependsOnClassSaleAndRenewal) {
    FakeGame game;
    struct Case {
        const char* what;
        uint32_t money, fund;
        double priceClass;
        uint32_t sale;
        int64_t left;  // the time left, in ms; the whole time is 1000 minutes
        uint32_t full, now, renewal;
        const char* type;
    };
    // For "diamonds", 100 * 1.25 = 125. With a quarter of the time left, three quarters are
    // renewed at half price: 125 * 0.75 * 0.5 = 46.875, shown as 47. Overdue time is charged as
    // well: 100 * 1.25 * 0.5 = 62.5 gives 63. A price in diamonds takes precedence over one in
    // fund.
    for (const Case& c : {Case{"diamonds", 100, 9, 1.25, 100, 15'000'000, 125, 125, 47, "number.diamond"},
                          Case{"on sale", 100, 9, 1.25, 80, 15'000'000, 125, 100, 38, "number.diamond"},
                          Case{"fund, cut to whole", 0, 25, 1.5, 100, 60'000'000, 37, 37, 0, "number.fund"},
                          Case{"overdue", 100, 0, 1, 100, -15'000'000, 100, 100, 63, "number.diamond"},
                          Case{"free", 0, 0, 1.5, 50, 0, 0, 0, 0, "number.fund"}}) {
        SCOPED_TRACE(c.what);
        game.patternClass = c.priceClass;
        // All cases share one game, so each must overwrite the sale of the one before; 100 means
        // the full price.
        game.discounts[{SALE_TYPE::PATTERN, 3}] = c.sale;
        DB_PATTERN_MODEL row;
        row.model_id = 3;
        row.useful_life = 1000;
        row.price_money = c.money;
        row.price_fund = c.fund;
        const PatternInfo pattern(make<DB_PATTERN_MODEL>(row));
        EXPECT_EQ(pattern.priceInfo().number, c.full);
        EXPECT_EQ(pattern.priceInfo().type, c.type);
        EXPECT_EQ(pattern.nowPriceInfo().number, c.now);
        EXPECT_EQ(pattern.getRenewalsNowPriceInfo(c.left).number, c.renewal);
        // A renewal is possible only when less than 30 % of the time is left.
        EXPECT_FALSE(pattern.getCanRenewals(18'000'000));
        EXPECT_TRUE(pattern.getCanRenewals(17'999'999));
    }
}

TEST(ComposedPatternInfo, IsLockedByTheFirstRequirementAlone) {
    FakeGame game;
    game.tankRates[5] = 50;
    game.profile->land_toplist_cup = 2;
    using enum COMPOSED_PATTERN_INFO_LOCK_STATE;
    struct Case {
        uint32_t tank, group, rate, cup, cups;
        COMPOSED_PATTERN_INFO_LOCK_STATE lock;
    };
    // A required tank decides alone: the first case is free at rate 50 although its 9 cups are out
    // of reach. Without tank or group the rate of 99 is ignored and the cups count, 2 being enough
    // for 2. Cup type 6 does not lock here, though 3 are asked for.
    for (const Case& c : {Case{5, 1, 50, 5, 9, NONE}, Case{5, 0, 51, 0, 0, LOCK_BY_TANK_RATE},
                          Case{0, 1, 1, 5, 1, LOCK_BY_TANK_TIRE_RATE}, Case{0, 0, 99, 5, 2, NONE},
                          Case{0, 0, 0, 5, 3, LOCK_BY_CUP}, Case{0, 0, 0, 6, 3, NONE}}) {
        DB_COMPOSED_PATTERN_MODEL row;
        row.tank_model_id_required = c.tank;
        row.tank_group_id_required = c.group;
        row.upgrade_rate_required = c.rate;
        row.cup_required = c.cup;
        row.cup_count = c.cups;
        EXPECT_EQ(ComposedPatternInfo(make<DB_COMPOSED_PATTERN_MODEL>(row)).lockstate(), c.lock) << show(row);
    }
}

}  // namespace
