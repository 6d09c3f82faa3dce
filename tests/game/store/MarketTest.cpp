/*
 * Buys market boxes and exchange goods against the simulated hall and checks the resulting prices,
 * rewards, progress and limits. A purchase goes through market() or ExchangeManager, the hall
 * answers during game.settle(), and the client's numbers are then read from the managers or from
 * me(). Writing to game.role().profile changes the hall's side alone, which prepares a player
 * before he signs in or lets the two sides differ.
 */
#include <gtest/gtest.h>

#include "data/rows/StoreRows.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleFlagsManager.h"
#include "game/requests/Request.h"
#include "game/store/ExchangeManager.h"
#include "game/store/MarketManager.h"
#include "net/messages/MarketMessages.h"
#include "peers/hall/Economy.h"
#include "tests/fixture/WarWays.h"

namespace {

uint32_t vouchers() { return me().xAttributeInfo()->current_voucher; }

// Returns the hall's reply, or null if it refuses. The reply is awaited here because the callback
// writes into a local variable.
Ref<XMO_Market_Box_Use_Succeed> open(Game& game, uint32_t box, uint32_t count, bool free = false) {
    Ref<XMO_Market_Box_Use_Succeed> opened;
    market().buyMarketBox(box, count, free, {&me(), [&](const auto& reply) { opened = reply; }});
    game.settle();
    return opened;
}

TEST(Market, TheFirstVisitBringsOneGiftAndOneBox) {
    Game game({.prepare = [](Game& game) {
        game.role().profile.role_flags &= ~RoleFlagsManager::IS_SHOW_MARKET_TIPS;
    }});
    ASSERT_TRUE(market().canShowMarketTutorial());
    const uint32_t before = vouchers(), free = market().marketXMO()->free_market_box_count;
    for (int visit = 0; visit < 2; ++visit) market().requestMarketBoxGuide(), game.settle();
    EXPECT_EQ(vouchers(), before + 20);

    bool dueInTheCallback = false;
    market().buyMarketBox(1, 1, true,
                          {&me(), [&](const auto&) { dueInTheCallback = market().canShowMarketTutorial(); }});
    game.settle();
    EXPECT_TRUE(dueInTheCallback);
    // The tutorial's box is opened as a free one, yet it doesn't use up the free boxes. While its
    // callback runs, the tutorial must still count as due.
    EXPECT_EQ(market().marketXMO()->free_market_box_count, free);
    game.restart();
    EXPECT_FALSE(market().canGetTutorialBox());
}

// The market's tutorial can't be shown between two seasons, so client and hall both postpone it.
TEST(Market, ABoxBetweenTwoSeasonsLeavesTheFirstOneOpen) {
    Game game({.prepare = [](Game& game) {
        warAt<LAND_WAR_STAGE_TYPE::FREEZE>(game);
        game.role().profile.role_flags &= ~RoleFlagsManager::IS_SHOW_MARKET_TIPS;
    }});
    ASSERT_TRUE(open(game, 5, 1));
    EXPECT_TRUE(market().canGetTutorialBox());
    const uint32_t free = market().marketXMO()->free_market_box_count;
    ASSERT_TRUE(open(game, 1, 1, true));
    // Here the free box is charged to the free ones, since the tutorial is postponed; after a
    // restart the tutorial's box is still to be had.
    EXPECT_EQ(market().marketXMO()->free_market_box_count + 1, free);
    game.restart();
    EXPECT_TRUE(market().canGetTutorialBox());
}

TEST(Market, BoxesFillTheSuperBoxOfTheirOwnGroup) {
    Game game;
    EXPECT_EQ(market().getMarketBoxList(), (std::vector<uint32_t>{1, 0}));
    EXPECT_GT(market().getEndTime(1), 0);
    EXPECT_EQ(market().getEndTime(2), 0);

    const uint32_t before = vouchers();
    const auto five = open(game, 2, 5);
    ASSERT_TRUE(five);
    EXPECT_EQ(five->resources_change_list.size(), 6u);
    EXPECT_EQ(vouchers(), before - 25);
    EXPECT_EQ(me().fund(), game.role().profile.fund);
    EXPECT_EQ(me().diamonds(), game.role().profile.money);
    // Box 2 adds 10 per box: 64 at the start, as the season test below shows, and 50 for five
    // boxes make 114. The other group stays at 20 until box 5 adds 6 to it.
    EXPECT_EQ(market().getSuperBoxProgressNumber(0), 114);
    EXPECT_EQ(market().getSuperBoxProgressNumber(1), 20);

    market().setSuperBoxOldProgressNumber(0, 114);
    ASSERT_TRUE(open(game, 5, 1));
    EXPECT_EQ(market().getSuperBoxProgressNumber(1), 26);
    EXPECT_EQ(market().getSuperBoxOldProgressNumber(0), 114u);
    ASSERT_TRUE(open(game, 4, 1));
    // Box 4 takes the progress down by 100, from 114 to 14, and resets the old number of its
    // group, which box 5 has left alone.
    EXPECT_EQ(market().getSuperBoxProgressNumber(0), 14);
    EXPECT_EQ(market().getSuperBoxOldProgressNumber(0), 0u);

    game.role().profile.current_voucher = 1;
    bool isShort = false;
    market().buyMarketBox(
        1, 1, false, {}, {&me(), [&](const std::string& key) { isShort = key == ops::NOT_ENOUGH_OF_MONEY; }});
    game.settle();
    EXPECT_TRUE(isShort);
    EXPECT_FALSE(game.sees("SERVER_ERROR_NOT_ENOUGH_OF_MONEY"));
    EXPECT_FALSE(open(game, 4, 1));
    game.see("SERVER_ERROR_REFUSED");

    // Each row is the vouchers held, the price and the expected count. The quotient is kept
    // between 2 and 10: 35 / 5 gives 7, 150 / 5 gives 30 and is cut to 10, and 0 is raised to 2. A
    // price of 0 can't be divided by and gives 2.
    for (const auto [held, price, count] : {std::array{0u, 5u, 2u}, {35, 5, 7}, {150, 5, 10}, {150, 0, 2}}) {
        me().xAttributeInfo()->current_voucher = held;
        EXPECT_EQ(market().getCanOpenBoxCount(price), count);
    }
}

TEST(Market, ItsBoxesKeepWhatTheirPageTells) {
    Game game;
    for (const auto& box : *market().MARKET_BOX_MODEL) {
        std::map<int32_t, int32_t> told, drawn;
        for (const auto& row :
             market().MARKET_BOX_MODEL_SHOW->where(&DB_MARKET_BOX_MODEL_SHOW::box_id, int32_t(box->id)))
            told[row->reward_type] += row->reward_rate;
        int32_t all = 0;
        for (const auto& [type, rate] : told) all += rate;
        EXPECT_EQ(all, 10'000) << box->id;
        if (box->id != 2) continue;

        // 1,000 boxes in all. A reward type told as 2,000 may thus be drawn between 150 and 250
        // times.
        constexpr int Rounds = 100, AtOnce = 10, Deviation = 500;  // `Deviation` is in 1/10,000
        game.role().change(REWARD_TYPE::VOUCHER, 0, Rounds * AtOnce * box->price_coin);
        for (int i = 0; i < Rounds; ++i) {
            const auto opened = open(game, box->id, AtOnce);
            ASSERT_TRUE(opened);
            // Counts how often a type was won, not how much of it, and leaves out the price, whose
            // change isn't positive.
            for (const auto& change : opened->resources_change_list)
                drawn[change->type] += change->number > 0;
        }
        for (const auto& [type, count] : drawn)
            EXPECT_NEAR(count * 10'000 / (Rounds * AtOnce), told[type], Deviation) << type;
    }
}

TEST(Market, TheNextFreeBoxIsAskedForOnceWhenItIsDue) {
    Game game;
    ASSERT_TRUE(open(game, 1, 1, true));
    EXPECT_FALSE(market().canGetFreeBox());
    game.skip(market().questMarkeBoxtEndTime() + 60'000);
    EXPECT_TRUE(market().canGetFreeBox());
    // One request from before and one after the box fell due, although the time went a minute past
    // it.
    EXPECT_EQ(game.requestsOf<XMO_Market_Box_Get>().size(), 2u);
}

TEST(Market, ANewSeasonEmptiesTheRegularSuperBoxAlone) {
    Game game;
    const auto askSeason = [&] {
        return market().getOpentime(), game.settle(), market().getSuperMarketBoxProgress(0);
    };
    EXPECT_EQ(askSeason(), 64u);
    EXPECT_EQ(askSeason(), 64u);
    game.hall().advance(market().seasonEndTime() + 2'000);
    EXPECT_EQ(askSeason(), 0u);
    EXPECT_EQ(market().getSuperMarketBoxProgress(1), 20u);
}

TEST(Exchange, TokensBuyARowUntilItIsSoldOut) {
    Game game;
    ExchangeManager& exchange = *ExchangeManager::instance();
    for (const auto tab : {EXCHANGE_TYPE::TANK_TYPE, EXCHANGE_TYPE::SKIN_TYPE}) {
        for (const auto& good : exchange.getMerchandiseInfoByLabel(tab))
            EXPECT_TRUE(game.runtime().files.read(Root::App, good->icon_name)) << good->icon_name;
    }
    const auto first = exchange.getMerchandiseInfoByLabel().at(0);
    const double tokens = exchange.getItemNumByType(*first);
    const int32_t shards = exchange.getItemHaveNumber(*first);
    // Four purchases in two steps cost 160 tokens and bring 20 shards, thus 40 and 5 each. They
    // sell out the row, which then moves to the end.
    for (const uint32_t count : {1, 3}) exchange.buyItem(*first, count * first->from_number), game.settle();
    EXPECT_EQ(exchange.getItemNumByType(*first), tokens - 160);
    EXPECT_EQ(exchange.getItemHaveNumber(*first), shards + 20);
    EXPECT_EQ(exchange.getMerchandiseInfoByLabel().back(), first);

    game.restart();
    const auto soldOut = ExchangeManager::instance()->getMerchandiseInfoByLabel().back();
    EXPECT_EQ(soldOut->can_buy_count(), 0u);
    ExchangeManager::instance()->buyItem(*soldOut, soldOut->from_number);
    game.see("SERVER_ERROR_SOLD_OUT");
}

}  // namespace
