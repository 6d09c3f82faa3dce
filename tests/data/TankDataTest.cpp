/*
 * Checks how a TankData turns table rows and a server entry into levels, prices, countdowns and
 * worn items. The fixture fills fake tables and builds the tank from its row; a test then hands
 * the shared entry over with setXmo(), moves time with pass() and reads the tank. Data flows both
 * ways: adding or expiring a pattern also changes the entry, so several tests check the tank and
 * the entry together.
 */
#include "data/StoreCodes.h"
#include "data/TankData.h"

#include <gtest/gtest.h>

#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/TankMessages.h"
#include "runtime/base/EventLoop.h"
#include "tests/data/FakeGame.h"

namespace {

using Pattern = XMO_Attribute_Info_200_tanks_tank_info_patterns_pattern_info;

// A garage with one tank, model 3. The tank is being delivered, its tracks are being upgraded, and it wears a
// pattern for ten more minutes.
struct Garage : testing::Test {
    FakeGame game;
    ManualClock clock;
    Ref<XMO_Attribute_Info_200_tanks_tank_info> entry = make<XMO_Attribute_Info_200_tanks_tank_info>();
    std::optional<TankData> tank;

    Garage() {
        game.add(R"({"name": "tank_model",
            "field": ["model_id", "model_name", "upgrade_limit", "upgrade_time_quotiety", "default_skin_id"],
            "data": [[3, "Light_One", 3, 2, 9]]})");
        game.add(R"({"name": "upgrade_type", "field": ["type_id"], "data": [[1], [2]]})");
        // Part 1 has four levels here but the tank's upgrade_limit is 3, so its count is 3; part 2
        // has two levels, below that limit, so its count is 2.
        game.add(R"({"name": "upgrade_map", "field": ["upgrade_type", "upgrade_level"],
            "data": [[1, 1], [1, 2], [1, 3], [1, 4], [2, 1], [2, 2]]})");
        // useful_life is in minutes and -1 means permanent: pattern 5 lives 10 minutes, the 600
        // seconds that the entry gives it below.
        game.add(
            R"({"name": "pattern_model", "field": ["model_id", "useful_life", "price_money", "price_fund"],
            "data": [[0, -1, 0, 0], [5, 10, 100, 0], [6, -1, 0, 25]]})");
        game.add(R"({"name": "decal_model", "field": ["model_id", "useful_life", "decal_type"],
            "data": [[0, -1, 0], [7, 1440, 2]]})");
        game.add(R"({"name": "composed_pattern_model",
            "field": ["model_id", "have_data", "tank_model_id_required", "upgrade_rate_required"],
            "data": [[0, 0, 0, 0], [4, 1, 3, 50]]})");
        game.add(
            R"({"name": "tank_skin", "field": ["id", "tank_model_id"], "data": [[9, 3], [8, 2], [10, 3]]})");

        entry->model_id = 3;
        entry->haul_seconds = 100;
        // The table's upgrade_time_quotiety of 2 stretches full_time from 500 to 1000 seconds,
        // while finish_time is the time left as it stands. With 600 of 1000 seconds left, the
        // upgrade is 40 percent done.
        entry->upgrades.push_back(make<UpgradeInfo::Entry>(UpgradeInfo::Entry{.upgrade_type_id = 1,
                                                                              .upgrade_level = 2,
                                                                              .full_time = 500,
                                                                              .finish_time = 600,
                                                                              .is_started = 1}));
        entry->patterns.push_back(
            make<Pattern>(Pattern{.is_using = 1, .model_id = 5, .remnant_second = 600}));
        entry->patterns.push_back(make<Pattern>(Pattern{.model_id = 0}));
        tank.emplace((*table<DB_TANK_MODEL>())[0]);
    }

    void pass(int64_t seconds) {
        clock.advance(seconds * 1000);
        setFrameClock(clock.ms());
    }
    // Returns 0 when no pattern is worn as well as when the pattern has its whole time left, so a
    // 0 alone doesn't tell the two apart.
    uint32_t renewal() const {
        const auto pattern = tank->defaultPattern();
        return pattern ? pattern->getRenewalsNowPriceInfo(pattern->remnantMillisecond()).number : 0;
    }
};

TEST_F(Garage, TellsPricesLocksLevelsAndTimesAsTheClockRuns) {
    struct Moment {
        int64_t after;                // seconds since the previous moment
        uint32_t reached;             // getTankUpgradeRate() in percent; a composed pattern requires 50
        int64_t haul, tracks;         // seconds until the delivery and until the tracks' upgrade ends
        uint32_t percent, completed;  // progress of the upgrades, and number of complete ones
        uint32_t renewal;             // price of a longer use of the pattern, in diamonds
        COMPOSED_PATTERN_INFO_STATE composed;
    };
    using enum COMPOSED_PATTERN_INFO_STATE;
    // The rate speeds up the delivery and the upgrade but not the pattern. At rate 1.5, 60 seconds
    // take 90 from both countdowns, 100 to 10 and 600 to 510, yet the renewal costs 5 in either
    // table. Countdowns go on below zero, as in 10 - 795 = -785, but the percentage stops at 100.
    const struct {
        double rate;
        std::array<Moment, 3> moments;
    } players[]{
        {1,
         {{{0, 49, 100, 600, 40, 0, 0, LOCK},
           {60, 50, 40, 540, 46, 0, 5, CAN_BUY},
           {530, 50, -490, 10, 99, 0, 50, CAN_BUY}}}},
        {1.5,
         {{{0, 49, 100, 600, 40, 0, 0, LOCK},
           {60, 50, 10, 510, 49, 0, 5, CAN_BUY},
           {530, 50, -785, -285, 100, 1, 50, CAN_BUY}}}},
    };
    for (const auto& player : players) {
        game.rate = player.rate;
        game.discounts[{SALE_TYPE::PATTERN, 5}] = 80;
        // The class factor gives the list price, 100 * 1.25 = 125, and the discount of 80 leaves
        // 80 percent of it, 100.
        game.patternClass = 1.25;
        tank.emplace(tank->model_db);
        // The clock isn't turned back between players, so the countdowns must start at the moment
        // of this call for the second player to find 100 and 600 seconds again.
        tank->setXmo(entry);
        EXPECT_EQ(tank->getUpgradesCount(1), 3u);  // limited by the tank's maximum
        EXPECT_EQ(tank->getUpgradesCount(2), 2u);  // limited by the part's own maximum
        EXPECT_EQ(tank->upgrades()[0]->level(), 2u);
        EXPECT_EQ(tank->upgrades()[1]->level(), 1u);
        EXPECT_EQ(tank->defaultPattern()->priceInfo().number, 125u);
        EXPECT_EQ(tank->defaultPattern()->nowPriceInfo().number, 100u);
        for (const Moment& moment : player.moments) {
            SCOPED_TRACE(testing::Message() << "rate " << player.rate << ", after " << moment.after);
            pass(moment.after);
            game.tankRates[3] = moment.reached;
            EXPECT_EQ(tank->haul_millisecond(), moment.haul * 1000);
            EXPECT_EQ(tank->upgrades()[0]->remnantMillisecond(), moment.tracks * 1000);
            const UpgradePercentInfo values = tank->getTankUpgradeValues();
            EXPECT_EQ(values.percent, moment.percent);
            EXPECT_EQ(values.upgradeCompletedCount, moment.completed);
            EXPECT_FALSE(values.allMax);
            EXPECT_EQ(renewal(), moment.renewal);
            EXPECT_EQ(tank->composepatterns()[1]->state(), moment.composed);
        }
    }
}

TEST_F(Garage, SumsUpItsUpgradesInWhateverOrderTheyRun) {
    struct Case {
        uint32_t tracks, engine;  // seconds left until each upgrade ends; each takes 1000 seconds
        uint32_t percent, completed;
    };
    entry->upgrades.push_back(make<UpgradeInfo::Entry>(*entry->upgrades[0]));
    entry->upgrades[1]->upgrade_type_id = 2;
    // The percentage is that of the upgrade with the most time left, rounded down: 543 of 1000
    // seconds left give 45, whichever part it is, and 995 left give 0 although the other part is
    // nearly done.
    for (const Case& c :
         {Case{0, 543, 45, 1}, Case{543, 0, 45, 1}, Case{0, 0, 100, 2}, Case{10, 995, 0, 0}}) {
        entry->upgrades[0]->finish_time = c.tracks;
        entry->upgrades[1]->finish_time = c.engine;
        tank->setXmo(entry);
        const UpgradePercentInfo values = tank->getTankUpgradeValues();
        EXPECT_EQ(values.percent, c.percent) << c.tracks << " " << c.engine;
        EXPECT_EQ(values.upgradeCompletedCount, c.completed) << c.tracks << " " << c.engine;
    }
}

TEST_F(Garage, KnowsATankThatIsNotOwned) {
    EXPECT_FALSE(tank->is_usable() || tank->is_default() || tank->haul_off());
    EXPECT_EQ(tank->haul_millisecond(), 0);
    EXPECT_EQ(tank->defaultSkinID(), 9u);
    EXPECT_EQ(tank->tankName(), "TANK_NAME_LIGHT_ONE");
    EXPECT_FALSE(tank->getTankShow(TANK_SHOW_TYPE::DECAL));
    // Both calls come before any entry is set and must do no harm to a tank without one.
    tank->addNewPattern(5);
    tank->update();
    tank->setXmo(entry);
    // A decal is shown unless the server says otherwise.
    EXPECT_TRUE(tank->getTankShow(TANK_SHOW_TYPE::DECAL));
}

TEST_F(Garage, TakesAwayWhatHasExpiredAndLeavesTheRestOn) {
    tank->setXmo(entry);
    // Takes off pattern 5, whose time still runs on, so that its expiry later must not disturb the
    // pattern worn by then.
    tank->usePattern(0);
    tank->addNewPattern(6);  // permanent: it never ends, though its time is negative
    EXPECT_EQ(tank->patterns()[2]->remnantMillisecond(), -60'000);
    tank->addNewDecal(7);
    tank->addNewComposePattern(4, 30);
    EXPECT_EQ(entry->decals[0]->type_id, 2u);
    EXPECT_EQ(entry->decals[0]->remnant_second, 86'400);
    // One second before pattern 5 ends; the composed pattern, added with a time of 30, is already
    // over.
    pass(599);
    tank->update();
    EXPECT_EQ(tank->defaultComposedPatternID(), 0u);
    EXPECT_EQ(tank->defaultPatternID(), 6u);
    EXPECT_EQ(tank->defaultDecalID(), 7u);

    // The 600th second leaves pattern 5 with exactly zero, which already counts as expired. Its
    // entry goes, leaving 2 of the 3 patterns: the default 0 and the permanent 6.
    pass(1);
    tank->update();
    EXPECT_FALSE(tank->patterns()[1]->isUsable());
    EXPECT_EQ(tank->defaultPatternID(), 6u);
    EXPECT_EQ(entry->patterns.size(), 2u);
    EXPECT_TRUE(entry->composed_patterns.empty());
}

TEST_F(Garage, RenewsForTheWholeLifeAndNotOnTopOfWhatIsLeft) {
    tank->setXmo(entry);
    pass(300);
    tank->addNewPattern(5);
    // 300 seconds were left; the renewal sets the full 600 instead of 900 and reuses the existing
    // entry, so the list stays at two.
    EXPECT_EQ(tank->defaultPattern()->remnantMillisecond(), 600'000);
    EXPECT_EQ(entry->patterns.size(), 2u);
    tank->addNewPattern(5, 3);
    EXPECT_EQ(tank->defaultPattern()->remnantMillisecond(), 180'000);
    tank->addNewSkin(10);
    EXPECT_EQ(tank->defaultSkinID(), 10u);
    tank->setSkinUse(9);  // the player doesn't own this skin
    EXPECT_FALSE(tank->defaultSkin());
}

TEST_F(Garage, TakesInTheReplyAboutUpgrades) {
    tank->setXmo(entry);
    pass(10);
    XMO_Upgrade_Price reply;
    // Part 1 is already in the entry and part 2 isn't, so one reply covers both updating an
    // upgrade and adding one.
    for (const uint32_t type : {1, 2}) {
        const auto part = reply.list.emplace_back(make<XMO_Upgrade_Price_list_info>());
        part->type_id = type;
        part->current_component_level = type + 1;
        part->full_time = 600;
        part->finish_time = 600;
        part->is_started = 1;
    }
    tank->setUpgradesByList(reply);
    ASSERT_EQ(entry->upgrades.size(), 2u);
    EXPECT_EQ(entry->upgrades[1]->upgrade_type_id, 2u);
    // The first upgrade was already running, so the reply must not restart its countdown.
    EXPECT_EQ(tank->upgrades()[0]->remnantMillisecond(), 590'000);
    EXPECT_EQ(tank->upgrades()[1]->remnantMillisecond(), 600'000);
    EXPECT_EQ(tank->upgrades()[1]->level(), 3u);
}

}  // namespace
