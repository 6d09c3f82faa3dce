/*
 * Runs a client against the test's hall and checks what becomes of promotional offers, packages
 * and elite status. push() sends offers as one message from the hall and gives the client time to
 * take them in, and standing() then reads back which offer is in force and which ones wait. The
 * package and elite tests change the hall's profile, push rewards or move the clock, and compare
 * the client's managers with the money spent and the requests made. The managers are reached
 * through global functions, so each test creates its Game before it uses them.
 */
#include <gtest/gtest.h>

#include "data/GameQueries.h"
#include "data/rows/StoreRows.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/offers/VipManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleFlagsManager.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/QuestMessages.h"
#include "peers/hall/Garage.h"
#include "tests/fixture/Fight.h"
#include "tests/fixture/PopUps.h"
#include "ui/core/UIViewManager.h"

namespace {

using Record = XMO_Sales_Promotion_List_sales_map_sales_info;
constexpr uint32_t Pattern = 3;  // a pattern that the hall doesn't sell at a discount

// Seconds count from the moment of sending. A limit of 0 with 0 used stands for an offer without a
// cap on purchases.
struct Offer {
    const char* keyword;
    uint32_t discount, seconds = 1'000;
    uint32_t limit = 0, used = 0;
};

// The offers travel in one list, in the given order. That order matters, because the client
// compares each record with what the earlier ones have left in force. The short wait at the end
// lets the message arrive before the caller looks.
void push(Game& game, const std::vector<Offer>& offers, SALE_TYPE type = SALE_TYPE::PATTERN,
          uint32_t model = Pattern) {
    XMO_Sales_Promotion_List list;
    for (const Offer& offer : offers) {
        Record& record = *list.sales_map.emplace_back(make<Record>());
        record.sales_type = num(type);
        record.sales_model_id = model;
        record.keyword = offer.keyword;
        record.discount = offer.discount;
        record.end_seconds = offer.seconds;
        record.lmt_act_max_count = offer.limit;
        record.lmt_act_cur_count = offer.used;
    }
    game.role().send(list);
    game.wait(100);
}

// Returns the keyword of the active offer, a bar, and the keywords of the offers that wait behind it.
std::string standing() {
    std::string text = sales().getKeyword(SALE_TYPE::PATTERN, Pattern) + "|";
    for (const auto& parked : sales().lastSalesMessageOfPromotions()) text += parked->info->keyword;
    return text;
}

// Below 100 the lower discount wins, so 70 beats 75 and 80. Above 100 the higher number wins, and
// 120 beats 80. An offer that is pushed out by a better one isn't parked: with 80, 70, 75 the "a"
// disappears, and just "c" waits behind "b". Of equal discounts the one that ends later wins, so
// 1'001 seconds beat 1'000.
TEST(Sales, TheBestOfferOnAGoodIsInForce) {
    // A keyword identifies an offer. In the sixth case the second "a" rewrites the first from 50
    // to 90, and so "b" with 80 takes over. In the last case "a" comes back with 3 of 3 purchases
    // used, which ends it, and "b" returns because it was parked first, although "c" with 55 is
    // better.
    const struct {
        std::vector<Offer> pushed;
        const char* standing;
    } cases[] = {
        {{{"a", 80}, {"b", 70}, {"c", 75}}, "b|c"},
        {{{"a", 150}, {"b", 120}, {"c", 200}}, "c|b"},
        {{{"a", 120}, {"b", 80}}, "a|b"},
        {{{"a", 100}, {"b", 120}}, "a|b"},
        {{{"a", 50}, {"b", 50}, {"c", 50, 1'001}}, "c|b"},
        {{{"a", 50}, {"a", 90}, {"b", 80}}, "b|"},
        {{{"a", 50, 1'000, 3, 2}, {"b", 60}, {"c", 55}, {"a", 50, 1'000, 3, 3}}, "b|c"},
    };
    Game game;
    for (const auto& one : cases) {
        push(game, one.pushed);
        EXPECT_EQ(standing(), one.standing);
        // This has to clear the parked offers as well. A "c" left over from the first case would
        // otherwise show up in the result of the second.
        sales().delSales(SALE_TYPE::PATTERN, Pattern);
    }
    // An offer on a tank that the player already owns must not be kept.
    push(game, {{"his own", 50}}, SALE_TYPE::TANK, hall::FirstTank);
    EXPECT_FALSE(sales().getSalesMessage(SALE_TYPE::TANK, hall::FirstTank));
}

// "a" is in force and "b", "c", "d" are parked in that order. After 15 seconds "a" (10) and "b"
// (11) are both over, so the client must pass over "b" too. "c" follows because it was parked
// earlier, although "d" has the better discount.
TEST(Sales, TheEarliestParkedOfferThatStillRunsComesBack) {
    Game game;
    push(game, {{"a", 50, 10}, {"b", 60, 11}, {"c", 90, 100}, {"d", 70, 100}});
    // Two offers end during this jump, so the client notices both in the same frame.
    game.runtime().clock.advance(15'000);
    game.wait(100);
    EXPECT_EQ(standing(), "c|d");
}

TEST(Sales, PackagesAreBoughtOnceAndEndWithTheirTime) {
    Game game({.prepare = withPopUps});
    // Returns the ids in the manager's order, so the comparisons below check the order too.
    const auto offered = [] {
        std::vector<uint32_t> ids;
        for (const auto& offer : sales().packageSaleInfos()) ids.push_back(offer->info->id);
        return ids;
    };
    ASSERT_EQ(offered(), (std::vector<uint32_t>{1, 2, 3}));
    EXPECT_TRUE(sales().canPopPackageSale());

    // A price in diamonds isn't a product code, even if the numbers are the same.
    sales().packageSaleInfos()[0]->info->price = 201;
    sales().delPackageSaleByCode("com.yarrowingames.brakmoor.0.201");
    EXPECT_EQ(offered().size(), 3u);

    const uint32_t diamonds = me().diamonds();
    // The second call comes before the hall can answer the first. The price of 90 must be paid
    // once, and the package must leave the list.
    sales().buySalePackage(3);
    sales().buySalePackage(3);
    game.settle();
    EXPECT_EQ(me().diamonds(), diamonds - 90);
    EXPECT_EQ(offered(), (std::vector<uint32_t>{1, 2}));

    bool gaveWay = false;
    sales().signalShortOfMoney.add(&me(), [&] { gaveWay = true; });
    // The number is changed in the hall's profile, and no message tells the client. Being short of
    // money is then reported through signalShortOfMoney, and the usual error text must stay away.
    game.role().profile.current_voucher = 29;
    sales().buySalePackage(2);
    game.settle();
    EXPECT_TRUE(gaveWay);
    EXPECT_FALSE(game.sees("SERVER_ERROR_NOT_ENOUGH_OF_MONEY"));

    // endTime is used as a span in milliseconds here. One second past the end of package 1,
    // package 2 must still be on offer.
    game.skip(sales().packageSaleInfos()[0]->endTime + 1'000);
    EXPECT_EQ(offered(), std::vector<uint32_t>{2});
}

// The package types are bits, so 4 | 8 asks for the first of two that is open to the player. Type
// 8 stays closed until type 4 has been bought, and then the same question gives 8 in place of 4.
TEST(Packages, TankPackagesNeedTheShowALowRankAndTheirForerunner) {
    Game game({.prepare = [](Game& game) { withPopUps(game), game.role().setLevelAndRank(10, 5); }});
    EXPECT_EQ(packages().getPackageType(4 | 8), 4u);
    EXPECT_FALSE(packages().inPackage(8));
    EXPECT_FALSE(packages().inPackage(16)) << "packages that can be bought repeatedly are never offered here";
    EXPECT_GT(packages().getTimeLimitByPackage(4), 0);
    EXPECT_EQ(packages().getPackageTankName(4), "TAURUS");
    EXPECT_FALSE(packages().getPackageDecalPatternText(1, "T20").empty());

    packages().pushPackageBuyInfoByCode("com.yarrowingames.brakmoor.0.5004");
    EXPECT_EQ(packages().getPackageType(4 | 8), 8u);

    // Rank 6 is set directly in the client's profile. It ends the sale of tank packages but not
    // that of oil packages, so the two checks need separate rules.
    me().xAttributeInfo()->rank_level = 6;
    game.wait(100);
    EXPECT_FALSE(packages().canBuyTankPackage());
    EXPECT_TRUE(packages().canBuyOilPackage());
}

TEST(Elite, EachLevelGainedIsAnnouncedOnce) {
    Game game;
    VipManager& elite = vip();
    ASSERT_EQ(elite.show_level(), 4u);
    // Takes notifications until the queue is empty and drops those of other types. Because
    // updateUI() runs inside the loop, a level that is queued only after the previous window has
    // closed is still found.
    const auto announced = [&] {
        std::vector<uint32_t> levels;
        while (const auto next = notifications().popNotification()) {
            if (next->type != Notification::VIP_LEVEL_UP) continue;
            levels.push_back(std::get<uint32_t>(next->param1));
            elite.updateUI();  // the window for a new level calls this when it closes
        }
        return levels;
    };
    const uint32_t sixth = elite.getVipLvInfo(6).exp, seventh = elite.getVipLvInfo(7).exp;
    // The experience is put halfway between two thresholds. With thresholds of 100 and 200 it
    // would be 150, which gives a share of 0.5 and 50 still needed. The tolerance allows for the
    // integer division.
    elite.setVipInfo(6, (sixth + seventh) / 2, 100);
    EXPECT_EQ(announced(), (std::vector<uint32_t>{5, 6}));
    EXPECT_NEAR(elite.percentExp(), 0.5, 0.001);
    EXPECT_EQ(elite.needExp(), seventh - elite.exp());

    // Level 99 is beyond the table, so the announcements stop at 10. At the top level there is no
    // next threshold, and needExp() gives the surplus over the last one, here 5.
    elite.setVipInfo(99, elite.getVipLvInfo(10).exp + 5, 100);
    EXPECT_EQ(announced(), (std::vector<uint32_t>{7, 8, 9, 10}));
    EXPECT_EQ(elite.needExp(), 5u);
}

// The table is valid JSON without rows. The game must still start, with 1 as the highest level,
// and the errors that it logs on the way are expected.
TEST(Elite, AnEmptyTableKeepsNobodyOut) {
    Game game({.prepare = [](Game& game) { game.expectsErrors = true; },
               .setUpDevice =
                   [](TestRuntime& device) {
                       const std::string table = R"({"name": "vip_level", "field": ["level"], "data": []})";
                       device.files.app["assets/db/vip_level.db"] = Bytes(table.begin(), table.end());
                   }});
    EXPECT_EQ(vip().max_level(), 1u);
}

TEST(Elite, TimeThatRunsOutIsAskedForOnce) {
    Game game({.prepare = [](Game& game) {
        // Leaves two minutes of elite time. With 3'600 seconds left, for example, the hall's clock
        // would move by 3'480'000 ms.
        game.hall().advance(hall::eliteSecondsLeft(game.role()) * 1000 - 120'000);
    }});
    EXPECT_DOUBLE_EQ(GameQueries::current().getUpgradeRate(), 1.25);
    // Five minutes pass, so the time ends three minutes before the checks. The client must ask the
    // hall once about it, not again in each frame.
    game.skip(300'000);
    EXPECT_EQ(GameQueries::current().getUpgradeRate(), 1);
    EXPECT_FALSE(vip().hasVip());
    EXPECT_EQ(game.requestsOf<XMO_Get_Vip_Info>().size(), 1u);

    // The reward counts in hours: 2 hours are 7'200'000 ms. The tolerance of 30 seconds covers the
    // time that passes while the game settles.
    game.role().push({game.role().change(REWARD_TYPE::VIP_TIME, 0, 2)});
    game.settle();
    EXPECT_NEAR(vip().leftTime(), 7'200'000, 30'000);
}

TEST(Elite, WhatABattleGrantsIsFetchedWithoutASignOverIt) {
    Game game({.delayMs = 300});
    // The look at 450 ms falls between one delay of 300 ms and two. The reward has arrived by
    // then, but the answer to the request that it causes has not. In the lobby a waiting sign
    // covers that gap, and in a battle none may appear.
    const auto grant = [&] {
        game.role().push({game.role().change(REWARD_TYPE::VIP_EXP, 0, 30)});
        game.wait(450);
        return views().haveWaitingView();
    };
    EXPECT_TRUE(grant());
    game.settle();
    Fight fight(game, {.frames = 900, .calm = true});
    EXPECT_FALSE(grant());
    game.wait(1000);
    EXPECT_EQ(game.requestsOf<XMO_Get_Vip_Info>().size(), 2u);
}

// Crossing midnight must send one request for the bonus and one for the card. The hall's own
// balance is compared, so the sum of 68 shows that both were really granted.
TEST(Elite, ANewDayBringsTheBonusAndTheCardsShare) {
    Game game;
    const uint32_t before = game.role().profile.money;
    game.skip(24 * 3'600'000);
    EXPECT_EQ(game.requestsOf<XMO_Get_Vip_MonthSign_Reward>().size(), 1u);
    EXPECT_EQ(game.requestsOf<XMO_Coupons_Get_Reward>().size(), 1u);
    EXPECT_EQ(game.role().profile.money, before + 8 + 60);
}

}  // namespace
