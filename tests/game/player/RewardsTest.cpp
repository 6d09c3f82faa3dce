/*
 * Checks that what the player gains or pays ends up in the client's profile exactly once and in
 * the right order. The helpers change() and rise() build the parts of the hall's messages. Tests
 * either hand them straight to rewards() with a serial number, or let the hall send them and then
 * read me(), the managers and the open dialogs. Most amounts arrive as new totals, so the serial
 * decides whether a message is still news or is too old to count. The rest covers battle results,
 * purchases, fuel and the texts for rewards.
 */
#include <gtest/gtest.h>

#include "data/BattleInfo.h"
#include "data/StoreCodes.h"
#include "data/TankData.h"
#include "data/rows/BattleRows.h"
#include "data/rows/PlayerRows.h"
#include "data/rows/StoreRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/ItemManager.h"
#include "game/garage/TankElementManager.h"
#include "game/player/BattleResults.h"
#include "game/player/Fuel.h"
#include "game/player/GameTables.h"
#include "game/player/NotificationManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/player/ServerNews.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "peers/hall/FuelFeature.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"
#include "tests/fixture/ServerBonus.h"

namespace {

using enum REWARD_TYPE;

// The parameter `number` is the difference and `total` is the balance after it. The two can
// disagree on purpose, which shows which of them the client uses.
Ref<XMO_Resources_Change> change(REWARD_TYPE type, int32_t number, uint64_t total, uint32_t id = 0) {
    auto made = make<XMO_Resources_Change>();
    made->type = num(type);
    made->id = id;
    made->number = number;
    made->cur_number = total;
    return made;
}

// The rewards are moved into the message, so a caller passes a temporary or gives up its list.
Ref<XMO_Level_Up_Bonus_200> rise(RANK_LEVEL_UP_TYPE type, uint32_t level, Rewards::Changes rewards = {}) {
    auto made = make<XMO_Level_Up_Bonus_200>();
    made->level_up_type = num(type);
    made->bonus_level = level;
    made->resources_change_list = std::move(rewards);
    return made;
}

// Empties the queue of notifications, and returns the new levels that they announce.
std::vector<uint32_t> queuedRises() {
    std::vector<uint32_t> levels;
    // Notifications of other types are taken out and dropped too, so a test can't look for them
    // afterwards.
    while (const auto next = notifications().popNotification()) {
        if (next->type == Notification::RANK_LEVEL_UP)
            levels.push_back(std::get<Ref<RankLevelUpInfo>>(next->param1)->bonus_level);
    }
    return levels;
}

uint32_t nextSerial(Game& game) { return game.role().serial(); }

TEST(Rewards, SetTotalsAndRanksUnlessTheyArriveTooLate) {
    Game game;
    // A reference, so the checks below see the profile as it is after each change. The old rank
    // and cups are copied for comparison.
    const XMO_Attribute_Info_200& profile = *me().xAttributeInfo();
    const uint32_t rank = profile.rank_level, cups = profile.person_cup, serial = nextSerial(game);
    // The score in entry rank + 1 is what carries the player to rank + 2, as the check below
    // shows. The client must work out the rank from the score, since no message here names it.
    const uint32_t twoRanksUp = GameTables::ROLE_RANK_MAP()[rank + 1]->require_exploit;

    // For diamonds and fund the total counts, so 1500 replaces the balance whatever the difference
    // says. The fund of 6'000'000'000 doesn't fit into 32 bits and would be cut short by a
    // narrower type on the way.
    rewards().applyChanges(
        {change(DIAMOND, 100, 1500), change(FUND, -5, 6'000'000'000), change(PERSON_CUP, 7, 0),
         change(SCORE, 1, twoRanksUp), change(ITEM, 5, 50, 1), change(TANK_ELEMENT, 5, 60, 3)},
        serial, false);
    EXPECT_EQ(profile.money, 1500u);
    EXPECT_EQ(profile.fund, 6'000'000'000u);
    // A cup change counts as one cup, whatever its number of 7 and its total of 0 say.
    EXPECT_EQ(profile.person_cup, cups + 1);
    EXPECT_EQ(profile.rank_level, rank + 2);

    // The serial is one lower than that of the batch before, so these totals describe an older
    // state. Applying them would set the balances back to 9, and the huge score would raise the
    // rank.
    rewards().applyChanges({change(DIAMOND, 1, 9), change(SCORE, 1, UINT32_MAX - 1), change(ITEM, 1, 9, 1),
                            change(TANK_ELEMENT, 1, 9, 3)},
                           serial - 1, false);
    EXPECT_EQ(profile.money, 1500u);
    EXPECT_EQ(ItemManager::instance()->getItemNumber(1), 50u);
    EXPECT_EQ(TankElementManager::getTankElement(3), 60u);
    EXPECT_EQ(profile.rank_level, rank + 2);

    const auto look = OwnedTanks::defaultTank()->patterns().back();
    const auto pattern = change(PATTERN, 1, 0, look->modelID);
    pattern->tank_model = OwnedTanks::defaultTankId();
    // 5430 seconds are 90 minutes and 30 seconds, and the client keeps whole minutes. The change
    // reuses the serial of the first batch, because a serial counts as late only if it is lower.
    pattern->remnant_second = 5430;
    rewards().setbonus(*pattern, serial, false);
    EXPECT_EQ(look->remnantMillisecond(), 90 * 60'000);
}

// Both gifts share one serial and carry totals, so their order matters. Taking 20 and then 25
// leaves 25 diamonds, while the order of the list would leave 20. The windows follow the same
// order, 5 before 12, whichever kind of rise it is.
TEST(Rewards, OfRisesAreAppliedAtOnceAndShownLowestFirst) {
    Game game;
    rewards().setRankExpLevelUp({rise(RANK_LEVEL_UP_TYPE::LEVEL, 12, {change(DIAMOND, 5, 25)}),
                                 rise(RANK_LEVEL_UP_TYPE::RANK, 5, {change(DIAMOND, 20, 20)})},
                                nextSerial(game));
    EXPECT_EQ(me().diamonds(), 25u);
    EXPECT_EQ(queuedRises(), (std::vector<uint32_t>{5, 12}));
}

TEST(ServerNews, BonusesComeOneDialogAtATimeAndCountWhenConfirmed) {
    Game game;
    hall::Role& role = game.role();
    // Taken before the hall grants anything. The client must keep showing these values until the
    // dialog is confirmed.
    const uint32_t diamonds = me().diamonds(), level = me().playerLevel();
    giveServerBonus(role);
    XMO_Server_Notice notice;
    notice.type_id = ServerNotice::TYPE_SERVER_MAINTAIN;
    notice.description = "MAIL_ADVICE_TEXT";
    role.send(notice);

    game.see("MAIL_REPAIRS_TEXT");
    // Three seconds are ample for a second dialog to open over the first, or for the bonus to be
    // counted too early. Neither may happen.
    game.wait(3000);
    EXPECT_EQ(me().diamonds(), diamonds);
    EXPECT_FALSE(game.sees("MAIL_ADVICE_TEXT"));
    game.press("yes");
    // The hall's balance already includes the bonus, so after confirming both sides must agree.
    EXPECT_EQ(me().diamonds(), role.profile.money);
    EXPECT_EQ(me().playerLevel(), level + 1);
}

// A battle removes the dialog without an answer. The pieces must be counted all the same, or the
// hall would have granted something that the client doesn't show.
TEST(ServerNews, ABonusCountsThoughABattleClosesItsDialog) {
    Game game;
    XMO_Server_Bonus_200 bonus;
    bonus.description = "MAIL_REPAIRS_TEXT";
    bonus.resources_change_list = {game.role().change(TANK_PIECE, 3, 5)};
    bonus.role_message_id = game.role().serial();
    game.role().send(bonus);
    game.see("MAIL_REPAIRS_TEXT");
    // The named object keeps the battle going until the end of the test, so the check runs while
    // it is on.
    const Fight fight(game, {.calm = true});
    EXPECT_EQ(ComposedPatternManager::getTankPiece(3), game.role().total(TANK_PIECE, 3));
}

TEST(ServerNews, APublishersRewardMayHaveTooFewFields) {
    Game game;
    XMO_Server_Notice notice;
    notice.type_id = ServerNotice::TYPE_LUMBRAKE_REWARD;
    // The second field is the diamonds, and the sixth, 100, appears in the text. The list ends
    // there, so the client must cope with the fields that don't follow.
    notice.description = "0,1200,0,0,0,100";
    game.role().send(notice);
    game.see("LUMBRAKE_REWARD_TITLE");
    EXPECT_EQ(me().diamonds(), 1200u);

    // A sentence that still ends with its full stop was put together properly, without a gap for
    // the absent rewards.
    EXPECT_TRUE(game.text("~100").ends_with("."));
    EXPECT_EQ(game.requestsOf<XMO_Attribute>().size(), 1u);
}

// Sends the result of battle 7 while the client expects the result of `battle`. If `awaited` is false, the
// client expects none. If `battle` isn't 7, the player has signed in again and is in another battle.
void applyLateResult(uint32_t battle, bool awaited) {
    const bool afterSignIn = battle != 7;
    // Starting at level 1 and rank 1 keeps the last map out of reach, so the result is what opens
    // it.
    Game game({.prepare = [](Game& game) { game.role().setLevelAndRank(1, 1); }});
    const DB_MAP_INFO& last = **(GameTables::MAP_INFO().end() - 1);
    XMO_GameResult_200 result;
    result.role_battle_id = 7;
    result.role_message_id = nextSerial(game);
    result.current_money = 500;
    // current_money already includes these 30 diamonds, and the bonus below repeats the total of
    // 500. A client that added them again would end at 530.
    result.level_up_money = 30;
    result.current_fund = 77;
    // High enough to open the last map, and at least 2 because the bonus below announces level 2.
    result.role_level_new = std::max(last.level_required, 2u);
    result.rank_level_new = std::max(last.rank_required, 1u);
    result.level_up_bonus_list = {rise(RANK_LEVEL_UP_TYPE::LEVEL, 2, {change(DIAMOND, 30, 500)})};
    result.resources_change_list = {change(VOUCHER, 3, 33)};

    battleResults().battleID = battle;
    battleResults().needHandlerGameResult = awaited;
    // After a new sign-in, this flag is about another result, so the late result must not change it.
    battleResults().needHandlerGameResultChest = afterSignIn;
    game.role().send(result);
    game.wait(200);
    // The result is kept for the result screen only if it belongs to the battle that the client
    // knows. The balances, the level and the map below are applied in both situations.
    EXPECT_EQ(battleResults().gameResultInfo == nullptr, afterSignIn);
    EXPECT_EQ(me().diamonds(), 500u);
    EXPECT_EQ(me().fund(), 77u);
    EXPECT_EQ(me().playerLevel(), result.role_level_new);
    EXPECT_EQ(me().xAttributeInfo()->current_voucher, 33u);
    // The map needs both a level and a rank, and both rise here. It must be listed once, not once
    // for each rise.
    EXPECT_EQ(std::ranges::count(battleResults().new_battles, last.map_id), 1);
    // The result of battle 7 ends the wait for battle 7. If the client is waiting for battle 8,
    // this result isn't the awaited one, and the flag stays set.
    EXPECT_EQ(battleResults().needHandlerGameResult, afterSignIn);
    EXPECT_EQ(battleResults().needHandlerGameResultChest, afterSignIn);
}

// The three runs are a result that the client waits for, one that it no longer waits for, and one
// from before a new sign-in. The profile must come out the same in each.
TEST(BattleResults, ALateOneIsAppliedWhole) {
    applyLateResult(7, true);
    applyLateResult(7, false);
    applyLateResult(8, true);
}

// Both receipts are queued together. If one frame took both, the balance would go straight to 950
// and the first wait would never see 900. The unknown product still pays its 900 diamonds, but it
// doesn't raise the purchase count.
TEST(Purchases, AreCreditedOneAFrameEvenOfUnknownGoods) {
    Game game;
    const auto cheap = GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_type,
                                                           num(MERCHANDISE_TYPE::DIAMOND_TYPE));
    ASSERT_LT(cheap->price, 10);
    const uint32_t counted = purchases().iap_buy_info->role_buy_count;
    for (const auto& [id, total] : {std::pair{999'999u, 900u}, {cheap->merchandise_id, 950u}}) {
        const auto paid =
            purchases().iapSucceedList.emplace_back(make<XMO_Trade_Merchandise_Buy_Succeed_200>());
        paid->merchandise_id = id;
        paid->merchandise_type_id = num(MERCHANDISE_TYPE::DIAMOND_TYPE);
        paid->money_current = total;
        paid->role_message_id = nextSerial(game);
    }
    game.until([] { return me().diamonds() == 900; });
    EXPECT_EQ(purchases().iap_buy_info->role_buy_count, counted);
    game.until([] { return me().diamonds() == 950; });
    EXPECT_EQ(purchases().iap_buy_info->role_buy_count, counted + 1);
}

TEST(Purchases, AShortfallOpensTheStoreOnTheSmallestProductThatCoversIt) {
    Game game;
    auto products = GameTables::PRODUCT_INFO().where(&DB_PRODUCT_INFO::merchandise_type,
                                                     num(MERCHANDISE_TYPE::DIAMOND_TYPE));
    // Sorted by size, so that the neighbours in the list are the next smaller and the next larger
    // product.
    std::ranges::sort(products, {}, &DB_PRODUCT_INFO::total_number);
    const auto offeredFor = [](uint32_t needed) {
        purchases().showGarageNoMerchandiseDialog("number.diamond", needed);
        return lobby().prevSelectedStore;
    };
    // What counts is the need minus the balance. With 50 diamonds and a product of 500, a need of
    // 550 is just covered, and 551 calls for the next product. A need that no product covers leads
    // to the largest.
    EXPECT_EQ(offeredFor(me().diamonds() + products[1]->total_number), products[1]->serial_number);
    EXPECT_EQ(offeredFor(me().diamonds() + products[1]->total_number + 1), products[2]->serial_number);
    EXPECT_EQ(offeredFor(UINT32_MAX), products.back()->serial_number);
    EXPECT_EQ(offeredFor(1), products[0]->serial_number);
}

TEST(Fuel, ARefillLastsOverARestartAndTooFewDiamondsLeadToTheStore) {
    Game game({.prepare = [](Game& game) { game.role().profile.energy = 2; }});
    // The balance as it must be after the purchase, worked out before anything is spent.
    const uint32_t diamonds = me().diamonds() - fuel().refillPrice();
    fuel().buyEnergy();
    game.settle();
    // After a restart the client has to load the profile anew, so the checks show that the hall
    // has kept the refill and the payment.
    game.restart();
    EXPECT_EQ(me().diamonds(), diamonds);
    EXPECT_EQ(me().xAttributeInfo()->energy, me().xAttributeInfo()->energy_max);

    hall::Role& role = game.role();
    // Taking 5 fuel makes room for another refill, and paying the whole balance leaves no diamonds
    // for it.
    role.push({role.change(FUEL, 0, -5), role.pay(DIAMOND, diamonds)});
    game.settle();
    fuel().buyEnergy();
    game.see("SERVER_ERROR_NOT_ENOUGH_OF_MONEY");
    game.press("yes");
    game.until([&] { return !game.requestsOf<XMO_Click_Store>().empty(); }, "the way into the store");
    EXPECT_EQ(game.requestsOf<XMO_Energy_Buy>().size(), 1u);
}

// Reward types without a number style give an empty name. Elite time is given in hours: 50 hours
// are 2 days and 2 hours, and with exactly 24 the hours are left out.
TEST(Rewards, NameNumberStylesAndEliteTimes) {
    Game game;
    EXPECT_EQ(Rewards::getImageNumberTypeForRewardType(num(TECH_PART), 3), "number.tech_part_3");
    EXPECT_EQ(Rewards::getImageNumberTypeForRewardType(num(COLLECTION)), "");
    EXPECT_EQ(Rewards::getVipText(24, true), "1 day");
    EXPECT_EQ(Rewards::getVipText(50, true), "2 days 2h");
    EXPECT_EQ(Rewards::getVipText(5, true), "5h");
}

}  // namespace
