/*
 * Drives the game to the ranking boards, the halls of fame, the tank championship and the land war
 * ranking. Player boards go through openBoard and legion boards through openLegionBoard, with a
 * key such as "ARMY_SEASON" choosing the board. Where a stop needs other data, it sends a notice
 * or registers an answer before it opens the page, since the page is filled on opening. The land
 * war stops go through openWarRanking and press on from there.
 */
#include "lobby/ExhibitionUI.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/RankingMessages.h"
#include "tests/fixture/Boards.h"
#include "tests/fixture/LegionPage.h"
#include "tests/fixture/Tour.h"

STOP(board_league) { openBoard(game); }
STOP(board_season) { openBoard(game, "ARMY_SEASON"); }
STOP(board_all_time) { openBoard(game, "ARMY_GLOBAL"); }
STOP(board_clash) { openLegionBoard(game); }
STOP(board_legion_season) { openLegionBoard(game, "ARMY_SEASON"); }
STOP(board_legions_all_time) { openLegionBoard(game, "ARMY_GLOBAL"); }
STOP(fame_players) { openBoard(game, "HALL_OF_FAME"); }
STOP(fame_legions) { openLegionBoard(game, "HALL_OF_FAME"); }

STOP(board_new_season) {
    // The notice is sent and settled before the board opens, so that the board is requested with
    // the new groups already known.
    XMO_Group_Notice notice;
    notice.main_group = 2;
    notice.secondary_group = 3;
    game.role().send(notice);
    game.settle();
    openBoard(game);
    game.see("avatar");
}

STOP(fame_player) {
    openBoard(game, "HALL_OF_FAME");
    game.press("Hof_button[0]");
}

STOP(fame_legion) {
    openLegionBoard(game, "HALL_OF_FAME");
    game.press("Hof_button[0]");
}

STOP(fame_empty, .toLobby = true) {
    answerWith<XMO_HoF_GetPersonList>(game, XMO_MsgHoFPerson{});
    openBoard(game, "HALL_OF_FAME");
}

STOP(board_clash_without_legion, .prepare = withoutLegion) { openLegionBoard(game); }

STOP(board_clash_with_cup_prizes, .toLobby = true) {
    XMO_LegionVsLegionList_Response clash = clashOfTen(game, 2);
    // Replaces the second reward only, so clashOfTen must return at least two. The others stay as
    // the fixture made them.
    clash.reward_list[1] = make<XMO_LegionVsLegionReward_Ceil>(
        XMO_LegionVsLegionReward_Ceil{0, 0, num(REWARD_TYPE::VIP_TIME), 50, 0});
    answerWith<XMO_LegionVsLegionList_Request>(game, clash);
    openLegionBoard(game);
}

STOP(championship) { lobby().enterTankChampionshipsLBUI(PrevTankSeasonLBStatus::LEADERBOARD_MODE); }

STOP(championship_about) {
    lobby().enterTankChampionshipsLBUI(PrevTankSeasonLBStatus::ABOUT_MODE);
    game.see("GCT2_TITLE_SCHEDULE");
    game.settle();
    // Takes a picture first and then scrolls by two drags of 220, so successive pictures are up to
    // 440 apart.
    for (const char* part : {"top", "rules", "prizes", "flags"}) {
        game.picture(std::string("championship-about-") + part);
        game.drag("about", {0, -220}, 400);
        game.drag("about", {0, -220}, 400);
    }
}

STOP(war_ranking) { openWarRanking(game); }

STOP(war_ranking_level) {
    openWarRanking(game);
    game.press("StageButton_1");
}

STOP(war_ranking_players) {
    openWarRanking(game);
    game.press("persionButotn");
}

STOP(war_ranking_empty, .prepare = withoutLegion) {
    XMO_Land_War_Legion_Toplist board;
    // Only the required number of battles is filled in. The rest of the answer keeps its defaults,
    // so no legion is listed.
    board.require_battle_num = 30;
    answerWith<XMO_Land_War_Legion_Toplist_Get>(game, board);
    openWarRanking(game);
}

STOP(war_prizes_total) {
    openWarRanking(game);
    game.press("help_button");
}

STOP(war_prizes_rates) {
    openWarRanking(game);
    game.press("help_button");
    game.press("land_war_rank_detail/StageButton_1");
}

STOP(war_prizes_places) {
    openWarRanking(game);
    game.press("persionButotn");
    // The button is the same as in war_prizes_total. Only the players' tab chosen before it leads
    // to other prizes, so that tab must have settled first.
    game.settle();
    game.press("help_button");
}

STOP(war_prizes_targets) {
    openWarRanking(game);
    game.press("persionButotn");
    game.settle();
    game.press("help_button");
    game.press("TW_RANKING_PERSON_POP_BTN_2");
}

STOP(war_legion) {
    openWarRanking(game);
    game.press("list/list_name_text[1]");
}
