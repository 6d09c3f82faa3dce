/*
 * Plays the client's reward features, from daily quests to the card game, against a simulated hall
 * and checks that both sides end in the same state. Every test builds its own Game before it uses
 * the global accessors such as me() or quests(), which take no Game. A test then calls a manager
 * or has the hall send something, lets the messages run with settle, wait or skip, and only then
 * compares. The checks look at what the client holds, how many requests it sent and whether its
 * wallet matches the hall's profile. Order matters within a test, because later expectations build
 * on rewards claimed and time passed earlier.
 */
#include <gtest/gtest.h>

#include "data/rows/StoreRows.h"
#include "game/goals/AchievementManager.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goals/CardGameManager.h"
#include "game/goals/LoginBounsManager.h"
#include "game/goals/PickUpEventManager.h"
#include "game/goals/QuestManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/PlayerProfile.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/EventMessages.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/RankingMessages.h"
#include "peers/hall/Economy.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"

namespace {

using Ids = std::vector<uint32_t>;

// Reports an invented result straight to the hall's economy, so no battle has to be simulated. The
// wait lets the resulting messages reach the client before the caller checks anything.
void fight(Game& game, const hall::FinishedBattle& battle) {
    game.hall().part<hall::Economy>().onBattleFinished.tell(game.role(), battle);
    game.wait(100);
}

// Compares the client's own balances with those in the hall's profile. It needs settled messages,
// since a reward still on its way would show up as a difference.
void expectWalletsAgree(Game& game) {
    const auto& hall = game.role().profile;
    EXPECT_EQ(me().diamonds(), hall.money);
    EXPECT_EQ(me().fund(), hall.fund);
    EXPECT_EQ(me().xAttributeInfo()->current_voucher, hall.current_voucher);
}

bool inStore() { return lobby().has(ExhibitionUI::STORE_MAIN_UI_STR); }

TEST(Quests, ABattleFinishesThemTheyOpenABoxAndMidnightBringsNewOnes) {
    Game game;
    const auto order = [&] {
        Ids ids;
        for (const auto& quest : quests().quest()->quest_list) ids.push_back(quest->quest_id);
        return ids;
    };
    // The expected order is not sorted by id, so this pins the client's own arrangement of the
    // list.
    EXPECT_EQ(order(), (Ids{1, 2, 4, 5, 8, 6, 3, 7, 9}));
    EXPECT_EQ(quests().getCanGetQuest(), 1u);
    EXPECT_EQ(quests().canGetActive(), 1u);

    fight(game, {.won = true, .kills = 3});
    EXPECT_EQ(quests().getCanGetQuest(), 3u);
    // The hall refuses quest 4 here, and the refusal must not disturb the claim of quest 2 that
    // follows.
    quests().getQuestReward(4);
    game.see("SERVER_ERROR_REFUSED");

    const Amount before = me().fund();
    quests().getQuestReward(2);
    game.settle();
    EXPECT_EQ(me().fund(), before + 3'000);
    // A claimed quest leaves the list, so nine entries become eight. The claim also raises the
    // number of boxes that can be opened from one to two.
    EXPECT_EQ(order().size(), 8u);
    EXPECT_EQ(quests().canGetActive(), 2u);
    quests().getActiveReward(3);
    game.settle();
    EXPECT_EQ(quests().canGetActive(), 1u);
    expectWalletsAgree(game);

    // Goes one minute past the end of the quests. The test itself never asks for the list, so the
    // second request counted below must come from the client.
    game.skip(quests().questEndTime() + 60'000);
    EXPECT_EQ(game.requestsOf<XMO_Daily_Quest_Info_Get>().size(), 2u);
    EXPECT_EQ(order().size(), 9u);
    EXPECT_EQ(quests().quest()->cur_active_point, 0u);
}

TEST(Quests, ARealBattleCounts) {
    Game game;
    const auto progress = [](uint32_t id) {
        // The result of find is dereferenced unchecked, so the id must belong to a quest that is
        // still in the list.
        return (*std::ranges::find(quests().quest()->quest_list, id, &XMO_Daily_Quest::quest_id))->progress;
    };
    Fight fight(game, {.frames = 150, .calm = true});
    fight.kill(fight.duel(), fight.fighter());
    fight.playOut();
    EXPECT_EQ(progress(2), 3u);  // this quest counts battles
    EXPECT_EQ(progress(4), 7u);  // this quest counts destroyed tanks
}

TEST(Quests, TimeOnlineCountsOnByItself) {
    Game game;
    const auto online = *std::ranges::find(quests().quest()->quest_list, 14u, &XMO_Daily_Quest::type);
    // Stops two seconds before the goal. With a target of 600 and a progress of 100, it would skip
    // 498 seconds. The quest must still be open then and become claimable with no message sent
    // from here.
    game.skip((online->target - quests().progressOf(*online) - 2) * 1000);
    EXPECT_EQ(quests().getCanGetOnlyQuest(), 0u);
    game.until([&] { return quests().getCanGetOnlyQuest() == 1; });
    EXPECT_EQ(quests().canGetQuest(), 1u);

    quests().getQuestReward(online->quest_id);
    game.settle();
    EXPECT_EQ(quests().getCanGetQuest(), 1u);
}

TEST(Achievements, OneReportedLevelDeterminesAllLevelsOfItsKind) {
    using enum ACHIEVEMENT_STATE;
    const struct {
        uint32_t id, value;
        ACHIEVEMENT_STATE state;
        uint32_t shownId, shownValue;
        ACHIEVEMENT_STATE shownState;
    } cases[] = {
        {12, 600, GETED, 13, 500, CAN_GET},  // kills, with goals at 10, 100, 500 and 2500
        {13, 130, LOCK, 13, 130, LOCK},
        {14, 2'600, GETED, 14, 2'600, GETED},
        // A rank in a leaderboard, with goals at 1000, 200, 50 and 10. It is shown as done or not done.
        {123, 90, LOCK, 123, 0, LOCK},
        {121, 40, GETED, 122, 0, CAN_GET},
    };
    Game game;
    using Report = XMO_Achievement_Data_achievement_list_achievement_info;
    for (const auto& one : cases) {
        XMO_Achievement_Data list;
        // The unknown id 9999 comes first on purpose: it must not keep the entry after it from
        // being processed.
        list.achievement_list = {make<Report>(9'999u, 1u, 1u),
                                 make<Report>(one.id, one.value, num(one.state))};
        achievements().setAchievement(list);
        const auto shown = achievements().getAchievementViewInfo(one.id / 10);
        EXPECT_EQ(std::tuple(shown->id, shown->value, shown->state),
                  std::tuple(one.shownId, one.shownValue, num(one.shownState)));
        const auto& view = achievements().achievementViewInfos();
        if (one.shownState == LOCK && one.shownValue == 0) continue;  // in the middle of the list
        // A kind whose levels are all collected belongs at the end of the view, the other cases
        // checked here at its start.
        EXPECT_EQ(one.shownState == GETED ? view.back() : view.front(), shown);
    }
}

TEST(Achievements, AreAnnouncedInTurnAndKeepTheirRowWhenClaimed) {
    Game game;
    achievements().getAchievementList();
    game.settle();
    // This is a reference, so the checks after each claim see the updated list. Row 0 then shows
    // 54, the next level, in the place where 53 was.
    const auto& view = achievements().achievementViewInfos();
    ASSERT_EQ(view[0]->id, 53u);
    ASSERT_EQ(view[1]->id, 133u);

    const uint32_t points = achievements().achievementPoint;
    achievements().getAchievementReward(53);
    game.settle();
    EXPECT_EQ(view[0]->id, 54u);
    EXPECT_EQ(achievements().achievementPoint, points + 20);
    achievements().getAchievementReward(133);
    game.settle();
    EXPECT_FALSE(achievements().checkachievementNew());
    expectWalletsAgree(game);

    // Level 53 was already claimed above and 9999 does not exist, so just 62 and 73 may be counted
    // and announced.
    for (const uint32_t id : {62, 53, 9'999, 73}) {
        XMO_Achievement_Finish reached;
        reached.achievement_id = id;
        achievements().setAchievementFinish(reached);
    }
    EXPECT_EQ(me().xAttributeInfo()->achievement_reward_num, 2u);
    Ids announced;
    while (const auto next = notifications().popNotification()) {
        if (next->type != Notification::ACHIEVEMENT) continue;
        EXPECT_FALSE(notifications().hasNotificationByType(Notification::ACHIEVEMENT));
        announced.push_back(std::get<Ref<AchievementInfo>>(next->param1)->id);
        // One achievement is queued at a time, as the check above shows. Without this call 73
        // would not follow 62 and the loop would end early.
        achievements().showNextAchievement();
    }
    EXPECT_EQ(announced, (Ids{62, 73}));
}

TEST(Challenges, PointsOpenBoxesUntilTheWeekEnds) {
    Game game;
    ASSERT_TRUE(challenges().getCanGetBox());
    challenges().getActiveReward(2);
    game.settle();
    EXPECT_FALSE(challenges().getCanGetBox());
    expectWalletsAgree(game);

    fight(game, {.type = BATTLE_TYPE::DOMINATION, .won = true, .kills = 45});
    EXPECT_EQ(challenges().quest()->total_score, 200u);
    EXPECT_EQ(challenges().quest()->quest_list[2]->score, 85u);
    EXPECT_TRUE(challenges().getCanGetBox());

    game.skip(challenges().questEndTime() + 60'000);
    EXPECT_EQ(challenges().quest()->total_score, 0u);
}

TEST(LoginGifts, StayUntilTheHallHasGivenThem) {
    Game game;
    LoginBounsManager& gifts = *LoginBounsManager::instance();
    XMO_Login_Reward_Activity gift;
    const uint32_t week = game.hall().now() / hall::Week;
    // The first id is sent twice. The repeat must not add a third entry, and that gift must end up
    // last in the list.
    for (const uint32_t id : {week, week + 1, week}) gift.activity_id = id, game.role().send(gift);
    game.wait(100);
    ASSERT_EQ(gifts.activitys().size(), 2u);
    EXPECT_EQ(gifts.activitys().back()->activity_id, week);

    int closed = 0;
    const Amount before = me().fund();
    // The gift of the coming week is refused, yet its callback runs too, so closed reaches 2. The
    // refused gift stays in the list and the fund grows by a single reward.
    for (const uint32_t id : {week, week + 1}) gifts.getLoginBouns(id, {&me(), [&] { ++closed; }});
    game.see("SERVER_ERROR_REFUSED");
    EXPECT_EQ(closed, 2);
    ASSERT_EQ(gifts.activitys().size(), 1u);
    EXPECT_EQ(gifts.activitys().front()->activity_id, week + 1);
    EXPECT_EQ(me().fund(), before + 10'000);
}

TEST(CollectionEvent, GoesThroughItsStages) {
    using enum PICKUP_EVENT_STAGE;
    Game game;
    PickUpEventManager& event = pickUpEvent();
    std::vector<PICKUP_EVENT_STAGE> stages;
    // Only changes after this point are recorded, so the stage the event is in at login does not
    // appear in the list.
    event.signalStageChanged.add(&me(), [&](PICKUP_EVENT_STAGE stage) { stages.push_back(stage); });
    // Advances the clocks of the hall and of the client, and lets the client notice the end of the stage.
    const auto finishStage = [&] {
        game.hall().advance(event.stageEndTime() + 1'000);
        event.getPickUpEventStage();
        event.getPickUpEventQuest({}, false);
        game.settle();
    };

    int answered = 0;
    // Both calls are made before any message is settled, so the second one finds the first still
    // unanswered.
    for (int i = 0; i < 2; ++i) event.getPickUpEventQuest({&me(), [&](const auto&) { ++answered; }});
    game.settle();
    EXPECT_EQ(answered, 2) << "both callers must get the answer to one request";
    EXPECT_EQ(game.requestsOf<XMO_Get_Pickup_Active_Quest>().size(), 1u);
    EXPECT_TRUE(event.canShowNotification());
    event.saveNotificationShowDay();
    EXPECT_FALSE(event.canShowNotification());

    // Each purchase is settled before the next one begins. The collection and the box price below
    // are the values after both.
    for (int i = 0; i < 2; ++i) event.getPickUpEventBoxBuy(), game.settle();
    EXPECT_EQ(me().xAttributeInfo()->battle_collection, 125u);
    EXPECT_EQ(event.quest()->box_cost_diamond, 60u);
    event.getPickUpEventReward(3);
    game.settle();
    event.getPickUpEventQuest({&me(), [](const Ref<XMO_Pickup_Active_Quest>& quests) {
                                   Ids ids;
                                   for (const auto& quest : quests->active_quest)
                                       ids.push_back(quest->quest_id);
                                   // Quest 3 has just been claimed and therefore moves to the end.
                                   EXPECT_EQ(ids, (Ids{2, 4, 5, 6, 1, 3}));
                               }});

    game.skip(event.boxEndTime() + 60'000);
    EXPECT_EQ(event.quest()->box_cost_diamond, 0u);
    EXPECT_EQ(game.requestsOf<XMO_Get_Pickup_Active_Quest>().size(), 2u);

    // The hall's clock jumps to one minute before the end of the stage, and the skip of two
    // minutes then carries the game across it.
    game.hall().advance(event.stageEndTime() - 60'000);
    event.getPickUpEventStage();
    game.skip(120'000);
    ASSERT_EQ(stages, std::vector{END});
    ASSERT_EQ(event.quest()->buy_price, 288u);
    // The price is 288, so 287 is one diamond short and leaves four quests at stage 0, while 288
    // pays and leaves none. Nothing here closes the store between the rounds, so in the second
    // round the count is what proves the purchase.
    for (const uint32_t diamonds : {287, 288}) {
        game.role().profile.money = diamonds;
        event.getPickUpEventBuy();
        game.settle();
        EXPECT_TRUE(inStore()) << "the store must open for the missing diamond";
        EXPECT_EQ(
            std::ranges::count(event.quest()->active_quest, 0u, &XMO_Pickup_Active_Quest_Info::quest_stage),
            diamonds == 288 ? 0 : 4);
    }
    expectWalletsAgree(game);

    finishStage();
    EXPECT_FALSE(event.canShowEntrance());
    finishStage();
    finishStage();
    EXPECT_EQ(stages, (std::vector{END, CLOSE, NEXT, START}));
}

TEST(CollectionEvent, AsksForItsRankingEachTimeAndForThePrizesOnce) {
    Game game;
    int answered = 0;
    for (int i = 0; i < 2; ++i) {
        pickUpEvent().getPickUpEventTopList({&me(), [&](const auto& list) {
                                                 // Adds 1 only if the list has 50 entries and the
                                                 // player's collection is 95. Two rounds with two
                                                 // answers each give 4 when all of them are right.
                                                 answered +=
                                                     list->toplist.size() == 50 && list->cur_collection == 95;
                                             }});
        pickUpEvent().getPickUpEventTopListReward({&me(), [&](const auto&) { ++answered; }});
        game.settle();
    }
    EXPECT_EQ(answered, 4);
    EXPECT_EQ(game.requestsOf<XMO_Get_PickUp_Active_Toplist>().size(), 2u);
    EXPECT_EQ(game.requestsOf<XMO_Get_PickUp_Active_Toplist_Reward>().size(), 1u);
}

TEST(CardGame, ADealIsPlayedToItsEnd) {
    using enum CARD_MODE_STATUS_TYPE;
    Game game;
    CardGameManager& cards = cardGames();
    std::vector<CARD_MODE_STATUS_TYPE> modes;
    Ref<CardGameManager::Game> deal;
    const auto fetch = [&](bool anew) {
        // The deal is kept after the callback returns. Later checks read its mode without fetching
        // again, so they rely on the manager updating this same object.
        cards.getCardInfo(1, {&me(), [&](const auto& state) { deal = state; }}, anew);
        game.settle();
    };
    fetch(false);
    fetch(false);
    EXPECT_EQ(game.requestsOf<XMO_Card_Game_Get_Activity>().size(), 1u);

    cards.getCardRemove(1, {1, 2}, 3);
    cards.getCardRemove(1, {1, 2, 3}, 3);
    game.settle();
    EXPECT_TRUE(cards.isExclude(1));
    modes.push_back(cards.mode(*deal));

    // If the player has too few vouchers, a dialog over the window sells them. If he has too few diamonds,
    // the store opens.
    const auto held = static_cast<int64_t>(game.role().total(REWARD_TYPE::VOUCHER));
    // Empties the vouchers to provoke the shortage. They are given back before the real openings,
    // which have to be paid for.
    game.role().change(REWARD_TYPE::VOUCHER, 0, -held);
    for (const auto currency : {REWARD_TYPE::VOUCHER, REWARD_TYPE::DIAMOND}) {
        deal->cost_list.at(0)->cost_type = num(currency);
        cards.openCard(1, 4);
        game.settle();
        EXPECT_EQ(inStore(), currency == REWARD_TYPE::DIAMOND);
    }
    game.role().change(REWARD_TYPE::VOUCHER, 0, held);
    // Cards 1 to 3 were excluded, which leaves the nine positions 4 to 12. The mode is recorded
    // once before the first opening and once after each, ten values in all, and changes only after
    // the last card.
    for (uint32_t position = 4; position <= 12; ++position) {
        cards.openCard(1, position);
        game.settle();
        modes.push_back(cards.mode(*deal));
    }
    std::vector expected(9, MODE_OPEN);
    expected.push_back(MODE_CONTINUE);
    EXPECT_EQ(modes, expected);
    expectWalletsAgree(game);

    // Asking anew brings a fresh deal without exclusions, which must replace the finished one and
    // not be added beside it.
    fetch(true);
    EXPECT_FALSE(cards.isExclude(1));
    EXPECT_EQ(cards.cradgames().size(), 1u);
}

}  // namespace
