/*
 * Puts rewards with model 9999, and in one case of type 200, into what the hall sends, and then
 * opens the pages and popups that show them. The rewards get there by editing a saved record, by
 * distorting a message on its way out, by answering a request with a prepared record, or by
 * pushing a message to the role. The tests check little of what is drawn: it is enough that the
 * expected view appears and that the client is back in the lobby state at the end. The last test
 * is about known goods instead, and checks when an event displays its bonus rate.
 */
#include <gtest/gtest.h>

#include "data/GoalCodes.h"
#include "game/matching/BattleActivityManager.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/EventMessages.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/RankingMessages.h"
#include "screens/kit/Kit.h"
#include "tests/fixture/Boards.h"
#include "tests/fixture/PushedOffers.h"
#include "tests/fixture/ResultPage.h"
#include "tests/fixture/WarWays.h"

// A hall that is newer than this client gives parts and shards that are missing in the client's tables and
// styles. All pages must open anyway; an uncaught error would make the test fail.
namespace {

using enum REWARD_TYPE;
using hall::append;

constexpr uint32_t Newer = 9999;

TEST(NewerGoods, DoNotKeepAnyPageOfTheLobbyFromOpening) {
    // The first three are known kinds that get an unknown model; for 200 the kind itself is
    // unknown too.
    for (const REWARD_TYPE type : {TECH_PART, TANK_PIECE, ITEM, REWARD_TYPE{200}}) {
        SCOPED_TRACE(num(type));
        const uint32_t paid = num(type);
        Game game({.prepare = [&](Game& game) {
            for (const auto& quest : game.role().savedRecord<XMO_Daily_Quest_Info>().quest_list)
                quest->reward_list = {make<XMO_Reward>(paid, Newer, 2u)};
            // The hook sees the hall's outgoing messages. Returning nullptr leaves a message as it
            // is, and a returned record takes its place.
            game.hall().distort = [=](const XMO_Interface& message) -> Ref<XMO_Interface> {
                const auto* deal = dynamic_cast<const XMO_Card_Game_Get_Activity_Succeed*>(&message);
                if (!deal) return nullptr;
                auto other = make<XMO_Card_Game_Get_Activity_Succeed>(*deal);
                // Copying the deal copies its references, not the cards. This card is therefore
                // cloned before it is changed, or the edit would also reach the card in the hall's
                // original message.
                other->card_box[1] = make<XMO_Card_Game_Card_Info>(*other->card_box[1]);
                other->card_box[1]->item_type = paid, other->card_box[1]->item_model = Newer;
                return other;
            };
        }});
        enterQuestUI(QUESTUI_TYPE::QUEST_MODE);
        game.see("daily_quest_list_1");
        enterCardActivityUI(1);
        game.see("card_activity");
        game.settle();
        views().clear();

        XMO_Personal_Group_TopList league;
        league.main_group = league.secondary_group = 1;
        append(league.bonus_list, 1, 1, type, Newer, 20);
        answerWith<XMO_Personal_Group_TopList_Request>(game, league);
        XMO_Personal_Season_TopList season;
        append(season.bonus_list, 1, 3, type, Newer, 20);
        answerWith<XMO_Personal_Season_TopList_Request>(game, season);
        auto clash = clashOfTen(game, 2);
        for (const auto& band : clash.reward_list) band->reward_type = paid;
        answerWith<XMO_LegionVsLegionList_Request>(game, clash);
        openBoard(game, "ARMY_SEASON");
        game.press("leaderboard_bar/legion_button");
        game.settle();

        // The handler must be in place before the log button is pressed, because that press makes
        // the client ask for the log.
        game.hall().on<XMO_Land_War_Army_Log_Get>([&](hall::Role& role, const auto&) {
            XMO_Land_War_Army_Log reply;
            // append() returns the entry that it has added, so the outer call fills the reward
            // list of the log that the inner call has just created.
            append(append(reply.logs, 1, 1'709'596'800, 8).log_reward_list, type, Newer, 7);
            role.send(reply);
        });
        openLandWar(game);
        game.press("log_button");
        game.settle();
        EXPECT_EQ(game.state(), StateType::ExhibitionState);
    }
}

TEST(NewerGoods, AreGrantedAndMarked) {
    Game game;
    for (const REWARD_TYPE type : {TECH_PART, TANK_PIECE, ITEM, TANK_ELEMENT}) {
        XMO_Resources_Changes news;
        news.changes = {make<XMO_Resources_Change>()};
        news.changes[0]->type = num(type), news.changes[0]->id = Newer;
        // The gain and the new total are both 3, as for a player who had none of these goods
        // before.
        news.changes[0]->number = 3, news.changes[0]->cur_number = 3;
        game.role().send(news);
        game.see("highlight");
        // Waits until the popup has closed, so that the one seen in the next round can't be left
        // over from this type.
        game.waitUntilGone("highlight");
    }
}

TEST(NewerGoods, LeaveTheResultOfABattleAndItsChestToThePlayer) {
    Game game({.prepare = oneWinFromTheChest});
    winABattle(game, BATTLE_TYPE::TEAM_MULTI_PLAY_TYPE, [](XMO_GameResult_200& result) {
        withoutRankList(result);
        result.medal_reward_type = num(TECH_PART), result.medal_reward_model = Newer;
        result.medal_reward_number = 1;
        // These groups keep their model and change just their type, so the model number is one
        // that was meant for another kind of reward.
        for (const auto& group : result.season_groups) group->reward_type = num(TANK_PIECE);
        for (const auto& gain : result.resources_change_list) gain->type = num(TECH_PART), gain->id = Newer;
    });
    game.press("continue_button");
    game.see("highlight");
    game.waitUntilGone("highlight");
    EXPECT_EQ(game.state(), StateType::ExhibitionState);
}

TEST(NewerGoods, AnEventTellsItsBonusOnlyWhereItHasOne) {
    Game game;
    const auto present = BattleActivityManager::instance()->battleActivityData();
    // The rate is a percentage: 150 must appear as "x1.5" and 200 as "x2", while 100 changes
    // nothing and must show neither.
    for (const auto& [type, rate] :
         {std::pair(BATTLE_SCORE, 100u), {BATTLE_SCORE, 150u}, {TECH_PART, 200u}}) {
        XMO_Battle_Activity_Data changed(*present);
        for (const auto& event : changed.activitys) {
            if (event->battle_type <= 1)
                event->bonus_type = num(type), event->bonus_rate = rate, event->fall_rate = 100;
        }
        game.role().send(changed);
        game.settle();
        lobby().enterMainUI();
        game.press("next_button");
        game.press("battle_button");
        // Needed only if the page has opened with another tab.
        if (!game.sees("reward_text")) game.press("BATTLE_EVENT");
        game.settle();
        EXPECT_EQ(game.sees("~x1.5"), rate == 150);
        EXPECT_EQ(game.sees("~x2"), rate == 200);
    }
}

}  // namespace
