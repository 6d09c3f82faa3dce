/*
 * Shows what follows a battle or a promotion: the level-up dialog, the result page in its
 * variants, and the screen on which two legions meet. The result stops call winABattle with a
 * battle type and a function that edits the result message before the page shows it, then wait
 * until the amounts stand still. The level-up stops skip the battle and hand a self-made bonus to
 * the dialog. The meeting of the legions is built by hand from the hall's own legions and a seat
 * in one of its battles.
 */
#include "data/BattleInfo.h"
#include "game/matching/BattleManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/SeasonMessages.h"
#include "net/messages/SharedMessages.h"
#include "peers/hall/Battles.h"
#include "peers/hall/Legions.h"
#include "shell/StateController.h"
#include "tests/fixture/ResultPage.h"
#include "tests/fixture/Tour.h"

using enum BATTLE_TYPE;

namespace {

constexpr int Played = 2000;  // ms until the result has slid in and its amounts have counted up

// Fills in the bonus that the dialog reads and opens it directly. Each tuple is a reward's type,
// id and number: {TANK_ELEMENT, 3, 5} gives five of the element with id 3.
void rise(Game& game, RANK_LEVEL_UP_TYPE type, uint32_t to,
          std::initializer_list<std::tuple<REWARD_TYPE, uint32_t, int32_t>> rewards) {
    const auto info = make<RankLevelUpInfo>(0, XMO_Level_Up_Bonus_200());
    info->level_up_type = num(type);
    info->bonus_level = to;
    for (const auto& [kind, id, number] : rewards) {
        auto& reward = *info->bonus_list.emplace_back(make<XMO_Resources_Change>());
        // All rewards get the same remaining time, 3 * 86'400 = 259'200 seconds or three days,
        // whether or not their type runs out.
        reward.type = num(kind), reward.id = id, reward.number = number, reward.remnant_second = 3 * 86'400;
    }
    enterLevelUpUI(info);
    game.see("LEVEL_UP_TIPS");
    game.wait(1000);  // until the prizes have appeared
}

}  // namespace

STOP(level_up) {
    rise(game, RANK_LEVEL_UP_TYPE::LEVEL, 2, {{REWARD_TYPE::FUEL, 0, 1}, {REWARD_TYPE::TANK_ELEMENT, 3, 5}});
}
STOP(rank_up) {
    rise(game, RANK_LEVEL_UP_TYPE::RANK, 3, {{REWARD_TYPE::DIAMOND, 0, 25}, {REWARD_TYPE::PATTERN, 9, 1}});
}

STOP(result, .prepare = oneWinFromTheChest) {
    winABattle(game, TEAM_MULTI_PLAY_TYPE, withoutRankList);
    game.wait(Played);
}

STOP(result_rank_climb, .toLobby = true) {
    winABattle(game);
    // Unlike its neighbours, this stop keeps the rank list in the result, and it waits 1200 ms
    // instead of Played.
    game.wait(1200);
}

STOP(result_chest_opened, .prepare = oneWinFromTheChest) {
    winABattle(game, LEGION_ENCOUNTER_TYPE, [](XMO_GameResult_200& result) {
        withoutRankList(result);
        result.has_new_legion_arena_reward = 1, result.pick_fund = 841, result.pick_money = 6;
    });
    game.press("box_button");
    game.see("highlight");
    game.wait(3000);
    // A press on an empty part of the window dismisses the highlight. Waiting until it is gone
    // makes the stop end on the result page with the chest already opened.
    game.pressAt({20, 400});
    game.waitUntilGone("highlight");
}

STOP(result_defeat, .prepare = oneWinFromTheChest) {
    winABattle(game, FREE_MULTI_PLAY_TYPE, [](XMO_GameResult_200& result) {
        withoutRankList(result);
        // The message describes a victory until it is edited. A defeat needs the personal flag
        // cleared and the gains removed, or the page would still list them.
        result.person_winner = 0, result.death_match_count = 2, result.resources_change_list.clear();
    });
    game.wait(Played);
}

STOP(result_draw, .toLobby = true) {
    winABattle(game, TEAM_MULTI_PLAY_TYPE, [](XMO_GameResult_200& result) {
        withoutRankList(result);
        // With TEAM_NONE as the winner neither side has won, which is how the message expresses a
        // draw.
        result.winner = num(TEAM_TYPE::TEAM_NONE), result.resources_change_list.clear();
    });
    game.wait(Played);
}

STOP(result_domination, .toLobby = true) {
    winABattle(game, DOMINATION, [](XMO_GameResult_200& result) {
        withoutRankList(result);
        result.activity_id = 1, result.challenge_quest_score = 30;
    });
    game.wait(Played);
}
STOP(result_find_and_keep, .toLobby = true) {
    winABattle(game, FREE_FAK_FUND_TYPE, [](XMO_GameResult_200& result) {
        withoutRankList(result);
        // The fund picked up is also added to the total, so that the sum on the page agrees with
        // its parts.
        result.pick_fund = 640, result.total_fund += 640;
    });
    game.wait(Played);
}
STOP(result_legion_clash, .toLobby = true) {
    winABattle(game, LEGION_VS_LEGION_TYPE, withoutRankList);
    game.wait(Played);
}

STOP(result_land_war, .toLobby = true) {
    winABattle(game, LAND_WAR_4V4, [](XMO_GameResult_200& result) {
        withoutRankList(result);
        result.land_win_point = 24, result.army_military_glory = 60, result.diamond_from_team_performance = 5;
    });
    game.wait(Played);
}

STOP(result_legions, .toLobby = true) {
    winABattle(game, LAND_WAR_4V4, [&](XMO_GameResult_200& result) {
        withoutRankList(result);
        // Takes the second side from the hall's legion 2, so that its name and emblem match the
        // rest of the game. The legion must exist, as the pointer is followed unchecked, and at(1)
        // throws if the result has fewer than two sides.
        const hall::Legion& rival = *game.hall().part<hall::Legions>().find(2);
        XMO_Land_Final_Battle_Element& side = *result.land_final_infos.at(1);
        side.army_id = rival.army_id, side.army_name = rival.army_name,
        side.new_army_icon = rival.new_army_icon;
    });
    game.press("legion_button");
    game.see("SCORE_GEM");
}

// A slow connection keeps the loading screen open until both legions have slid in.
STOP(legions_meet, .delayMs = 500) {
    hall::Legions& legions = game.hall().part<hall::Legions>();
    XMO_Legion_Arena_Fight_Info meeting;
    meeting.battle_type = num(LEGION_VS_LEGION_TYPE);
    // Fills one side of the meeting. Member is deduced from the vector, so the same lambda serves
    // both lists even if their element types differ.
    const auto list = [&]<class Member>(uint32_t id, std::string& name, auto& emblem,
                                        std::vector<Ref<Member>>& side) {
        const hall::Legion& legion = *legions.find(id);
        name = legion.army_name, emblem = legion.new_army_icon;
        for (const hall::Role* role : legions.rolesOf(legion)) {
            Member& member = *side.emplace_back(make<Member>());
            member.nick_name = role->profile.nickname, member.rank_level = role->profile.rank_level;
            // The member is already in the list when its size is read, so the tank models run 1,
            // 2, 3 and so on, and no two members of a side share one.
            member.tank_model_id = uint32_t(side.size());
        }
    };
    // The assignment stores the legion's id in the message and passes it on as the argument.
    list(meeting.army_id = 1, meeting.army_name, meeting.new_army_icon, meeting.members);
    list(meeting.match_army_id = 2, meeting.match_army_name, meeting.match_new_army_icon,
         meeting.match_members);
    // The fight info and its flag must be in place before GameplayState is entered below, because
    // nothing sets them afterwards.
    battles().legionArenaFightInfo = make<XMO_Legion_Arena_Fight_Info>(meeting);
    battles().needShowFightInfo = true;
    hall::Entry entry;
    entry.terms = {.type = LEGION_VS_LEGION_TYPE, .map = 1};
    // Takes a real seat in the hall's battles, so that the server info given to the client belongs
    // to a battle the hall knows.
    const hall::Seat seat = game.hall().part<hall::Battles>().seat(game.role(), entry);
    battles().battleServerInfo.emplace(seat.as<XMO_Battlefield_BattleServerInfo>(), meeting.battle_type);
    StateController::instance()->enter(StateType::GameplayState,
                                       BattleEntry{make<BattleServerInfo>(*battles().battleServerInfo)});
    game.see("vs_icon");
    // Looks for the sign again after 700 ms, which shows that the meeting is still on the screen
    // once the legions have had time to slid in.
    game.wait(700);
    game.see("vs_icon");
}
