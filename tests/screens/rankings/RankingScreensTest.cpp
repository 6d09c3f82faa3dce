/*
 * Drives the lobby's ranking pages the way a player would: by pressing, dragging and waiting on a
 * simulated game. Each test builds its own Game, opens a ranking, and then compares what is shown
 * with the requests sent and with state read directly from the client, such as lobbyMemory() and
 * topLists(). Answers that a test needs to control are installed before the page that asks for
 * them is opened. Several tests rest on the list's scroll offset, which they read once the list
 * has come to rest and compare again after a page change or a season change.
 */
#include <gtest/gtest.h>

#include "data/BattleInfo.h"
#include "game/legion/Corps.h"
#include "game/player/LobbyMemory.h"
#include "game/player/RoleManager.h"
#include "game/rankings/TankSeasonManager.h"
#include "game/rankings/TopListManager.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LegionMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/RankingMessages.h"
#include "screens/kit/BoardRow.h"
#include "tests/fixture/BattlePage.h"
#include "tests/fixture/Boards.h"
#include "tests/fixture/Happenings.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/native/UIScrollBar2D.h"

namespace {

std::string where() { return lobby().getCurrentUIName(); }
// The leading space belongs to the page name: board("League") gives " UI:_leaderboardUI
// LeaderBoard_Type:League".
std::string board(const std::string& word) { return " UI:_leaderboardUI LeaderBoard_Type:" + word; }
// The content moves up while the list scrolls down, so its y is negated: y = -300 counts as 300
// scrolled. The cast is unchecked, so a page with such a list must be open.
double scrolled() { return -static_cast<UIScrollBar2D*>(Hands::view("list"))->content()->y(); }

// The condition is tested before each drag, so nothing moves if it already holds, and after 30
// drags the search gives up. A failed ASSERT_TRUE returns from this helper only; the calling test
// goes on.
void scrollUntil(Game& game, const std::function<bool()>& done) {
    for (int drags = 0; drags < 30 && !done(); ++drags) game.drag("list", {0, -200}, 300);
    ASSERT_TRUE(done());
}

}  // namespace

TEST(RankingScreens, EachOfTheEightTabsAsksForItsOwnBoard) {
    Game game;
    openBoard(game);
    EXPECT_EQ(where(), board("League"));
    EXPECT_TRUE(lobbyMemory().is_season);
    // The last argument is only a tag from which the request type is deduced. The requests are
    // counted before the press, so `asked + 1` proves that the tab asked exactly once, neither
    // reusing old rows nor asking twice.
    const auto visit = [&]<class Request>(const char* button, const char* word, bool season, Request) {
        const size_t asked = game.requestsOf<Request>().size();
        game.press(std::string("leaderboard_bar/") + button);
        game.settle();
        EXPECT_EQ(where(), board(word));
        EXPECT_EQ(game.requestsOf<Request>().size(), asked + 1) << word;
        EXPECT_EQ(lobbyMemory().is_season, season) << word;
        EXPECT_EQ(game.sees("countdowntext"), season) << word;
    };
    // The order matters, because a button's board depends on the one shown before: HALL_OF_FAME
    // opens HOF_Person among the players' boards, but HOF_Legion after legion_button. The last two
    // visits expect the board of that kind seen last, so legion_button now leads to Season_Legion
    // and no longer to Legion_Vs_Legion.
    visit("ARMY_SEASON", "Season_Person", true, XMO_Personal_Season_TopList_Request{});
    visit("HALL_OF_FAME", "HOF_Person", false, XMO_HoF_GetPersonList{});
    visit("ARMY_GLOBAL", "Global_Person", false, XMO_Personal_Global_Toplist_Request{});
    visit("legion_button", "Legion_Vs_Legion", true, XMO_LegionVsLegionList_Request{});
    visit("HALL_OF_FAME", "HOF_Legion", false, XMO_HoF_GetArmyList{});
    visit("ARMY_GLOBAL", "Global_Legion", false, XMO_Legion_Global_Toplist_Request{});
    visit("ARMY_SEASON", "Season_Legion", true, XMO_Legion_Season_TopList_Request{});
    visit("personal_button", "Global_Person", false, XMO_Personal_Global_Toplist_Request{});
    visit("legion_button", "Season_Legion", true, XMO_Legion_Season_TopList_Request{});

    // `is_season` must stay true when a ranking page replaces another one. The request for a legion's details
    // contains this value.
    lobby().enterLeaderBoardUI(PrevLeaderBoardStatus{12, {}, "legion_button", "Small_Button_2"});
    game.press("list/legion_row");
    game.see("legion_info");
    EXPECT_TRUE(game.requestsOf<XMO_Army_ViewInfo>().back()->is_season);
    game.press("legion_info/close");

    // The season board comes last, so `is_season` would still be true in the lobby if going back
    // did not clear it.
    game.press("leaderboard_bar/ARMY_GLOBAL");
    game.press("leaderboard_bar/ARMY_SEASON");
    game.press("back_button");
    game.see("week_button");
    EXPECT_FALSE(lobbyMemory().is_season);
}

TEST(RankingScreens, ThePinnedRowHidesWhileThePlayersRowIsVisible) {
    Game game;
    openBoard(game, "ARMY_SEASON");
    EXPECT_EQ(game.text("mylist/list_rank_text"), "40");
    EXPECT_TRUE(game.sees("list/person_row/ticket_bg"))
        << "the first three rows show a ticket instead of a number";
    const size_t asked = game.requestsOf<XMO_State_Get_Data>().size();
    // Both searches drag the same way. The first stops when row 40 comes into view and the pinned
    // row hides; the second goes on until row 40 has left at the top and the pinned row is back.
    scrollUntil(game, [&] { return !game.sees("mylist"); });
    EXPECT_EQ(game.requestsOf<XMO_State_Get_Data>().size(), asked)
        << "a drag must not open a player's record";
    EXPECT_TRUE(game.sees("list/40"));
    scrollUntil(game, [&] { return game.sees("mylist"); });
    game.press("mylist");
    game.settle();
    EXPECT_EQ(game.requestsOf<XMO_State_Get_Data>().back()->role_id, RoleManager::currentRoleID());

    // 0 means no place and gives an empty text; 999 is the last place written out, and from 1000
    // on the text stays short.
    for (const auto& [place, text] : {std::pair(0u, ""), {999, "999"}, {1000, "999+"}})
        EXPECT_EQ(placeText(place), text);
}

TEST(RankingScreens, ARankingOfPlayersKeepsItsPlaceWhenThePlayerLosesHisLegion) {
    // Both rankings list players, so losing the legion must not rebuild either of them and throw
    // the list back to its top.
    for (const bool ofTheChampionship : {false, true}) {
        Game game;
        ofTheChampionship ? lobby().enterTankChampionshipsLBUI(PrevTankSeasonLBStatus::LEADERBOARD_MODE)
                          : openBoard(game, "ARMY_GLOBAL");
        game.settle();
        scrollUntil(game, [] { return scrolled() > 300; });
        // The offset is compared for exact equality later, so the list gets a second to come to
        // rest before it is read.
        game.wait(1000);
        const double place = scrolled();
        // The result of the search is used without a check, so Happenings must contain an entry
        // with exactly this name.
        std::ranges::find(Happenings, std::string_view("thrown out"), &Happening::name)->happen(game);
        // Corps::id() is 0 without a legion. Waiting for that ensures that the client has learned
        // of the loss before the offset is compared.
        game.until([] { return !Corps::id(); });
        game.settle();
        EXPECT_EQ(scrolled(), place);
    }
}

TEST(RankingScreens, EachRankingRestartsOnlyWithItsOwnSeason) {
    Game game({.prepare = [](Game& game) {
        XMO_LegionVsLegionTime_Response clash;
        clash.season_left_time = 600;  // the clash's season ends long before all others
        answerWith<XMO_LegionVsLegionTime_Request>(game, clash);
    }});
    // The lambdas capture nothing, so they convert to plain function pointers and the table can be
    // constexpr. A new ranking needs only a row here, with `isOfTheClash` telling whether its list
    // must restart.
    static constexpr struct {
        const char* name;
        void (*open)(Game&);
        bool isOfTheClash;
    } Boards[]{
        // The land war is the first, since its stages change while the other rankings are tested.
        {"land war", openWarRanking, false},
        {"players' season", [](Game& game) { openBoard(game, "ARMY_SEASON"); }, false},
        {"all time", [](Game& game) { openBoard(game, "ARMY_GLOBAL"); }, false},
        {"hall of fame", [](Game& game) { openBoard(game, "HALL_OF_FAME"); }, false},
        {"clash", [](Game& game) { openLegionBoard(game); }, true},
        {"championship",
         [](Game&) { lobby().enterTankChampionshipsLBUI(PrevTankSeasonLBStatus::LEADERBOARD_MODE); }, false}};
    for (const auto& [name, open, isOfTheClash] : Boards) {
        SCOPED_TRACE(name);
        open(game);
        game.settle();
        scrollUntil(game, [] { return scrolled() > 300; });
        game.wait(1000);
        const double place = scrolled();
        // Each pass jumps just beyond the end of the clash's current season, so every board is
        // open while one such season changes into the next.
        game.skip(topLists().legionVsLegionEndTime() + 3000);
        game.settle();
        ASSERT_GT(topLists().legionVsLegionEndTime(), 0) << "the next season must have begun";
        // Only the clash's ranking must begin again at the top; for the others the same moment
        // means nothing, and a player reading them must not lose his place.
        EXPECT_EQ(scrolled(), isOfTheClash ? 0 : place);
        lobby().enterMainUI();
        game.settle();
    }
}

TEST(RankingScreens, ThePlayerSignsHisCardInTheHallOfFameAndGoesBackTwice) {
    Game game({.prepare = [](Game& game) {
        // The signature looks like a template on purpose: further down it must appear literally,
        // with #{roleid} not replaced.
        game.role().savedRecord<XMO_HoF_ChangeAD>().ad_info = "Ask #{roleid}";
    }});
    openBoard(game, "HALL_OF_FAME");
    game.press("Hof_button[0]");
    game.see("signature");
    EXPECT_FALSE(game.sees("pencil")) << "another player's signature can't be edited";
    game.press("back_button");
    game.settle();

    const std::string name = game.role().profile.nickname;
    // The player's row may not exist yet, in which case the view is null, or it may exist but lie
    // too low. Both count as not in sight, so the scrolling continues.
    const auto inSight = [&] {
        const UIView* label = Hands::view("list/" + name);
        return label && label->absY() < 560;
    };
    scrollUntil(game, inSight);
    game.wait(2000);
    const double left = scrolled();
    game.press("list/" + name);
    EXPECT_EQ(game.text("signature"), "Ask #{roleid}");
    game.press("signature_button");
    game.see("ok");
    game.type("Keep moving");
    game.press("ok");
    game.see("MSG_TYPE_HOF_ANC_CHANGED");
    game.press("yes");
    EXPECT_EQ(game.text("signature"), "Keep moving");
    // This time nothing is typed before the confirmation, so the second request, at(1), carries
    // whatever the field contained when it opened.
    game.press("signature_button");
    game.press("ok");
    game.press("yes");
    EXPECT_EQ(game.requestsOf<XMO_HoF_ChangeAD>().at(1)->ad_info, "Keep moving")
        << "the field must contain the old signature at first";

    // The first step back returns to the board at the offset it was left with, the second one to
    // the lobby.
    game.press("back_button");
    game.settle();
    EXPECT_EQ(where(), board("HOF_Person"));
    EXPECT_NEAR(scrolled(), left, 1);
    game.press("back_button");
    game.see("week_button");
}

TEST(RankingScreens, TheClashSortsItsLegionsAndAddsThePrizeForEachCup) {
    Game game;
    openBoard(game);
    // The answer is installed before the press, since the press is what sends the request.
    const auto show = [&](const XMO_LegionVsLegionList_Response& clash) {
        answerWith<XMO_LegionVsLegionList_Request>(game, clash);
        game.press("leaderboard_bar/legion_button");
        game.settle();
    };
    // Moving to a players' board makes the next press of legion_button a real change of page,
    // which asks for the list again.
    const auto leave = [&] { game.press("leaderboard_bar/personal_button"), game.settle(); };

    // The prize depends on the player's place (161 for place 2, 125 for 4, 101 for 11), whereas
    // the first row must be Legion B each time. For place 11 the pinned row shows "100+" instead
    // of a number.
    for (const auto& [place, prize] : {std::pair(2u, "=161"), {4, "=125"}, {11, "=101"}}) {
        show(clashOfTen(game, place));
        EXPECT_TRUE(game.sees(prize) && game.sees("=25K")) << place;
        EXPECT_EQ(game.text("list/legion_row/list_name_text"), "Legion B");
        if (place > 10) EXPECT_EQ(game.text("mylist/list_rank_text"), "100+");
        if (place == 2) EXPECT_TRUE(game.sees("=12/90"));
        leave();
    }

    XMO_LegionVsLegionList_Response clash = clashOfTen(game, 2);
    clash.is_close_season = 1;
    show(clash);
    EXPECT_TRUE(game.sees("MENU_LOL_PAUSE_TIPS") && game.sees("legion_arena_time"));
    EXPECT_FALSE(game.sees("Legion B"));
    EXPECT_EQ(game.text("mylist/list_rank_text"), "--");
    leave();

    // The season is open again, so the notice can only come from the group type 0, and the clock
    // must be gone too.
    clash.is_close_season = clash.legion_group_type = 0;
    show(clash);
    EXPECT_TRUE(game.sees("LEGION_VS_LEGION_NOT_IN_LEADERBOARD"));
    EXPECT_FALSE(game.sees("legion_arena_time"));
}

TEST(RankingScreens, LeavingBeforeAnAnswerOrGettingAnEmptyOneLeavesNoWaitingSign) {
    // The delay keeps the answer under way when backUI() leaves the board, so it arrives for a
    // page that is no longer there.
    Game game({.delayMs = 200});
    openBoard(game);
    game.press("leaderboard_bar/ARMY_GLOBAL");
    lobby().backUI();
    game.settle();

    answerWith<XMO_HoFPersonDetailReq>(game, XMO_HoFPersonDetailRsp{});
    openBoard(game, "HALL_OF_FAME");
    game.press("Hof_button[0]");
    game.press("yes");
    EXPECT_FALSE(game.sees("signature"));
    game.press("back_button");
    game.see("Hof_tips");
}

TEST(RankingScreens, TheChampionshipComesBackWhereItWasLeftForABattle) {
    Game game;
    game.press("GCT2_TITLE");
    game.see("mylist");
    EXPECT_EQ(game.text("last_text/value") + " " + game.text("good_text/value") + " " + game.text("cup_text"),
              "3 2 1/3");
    game.press("about_button");
    game.see("~00:00,04:00,08:00,12:00,16:00,20:00");
    EXPECT_TRUE(game.sees("~>=300") && game.sees("~150~299") && game.sees("1-3"));
    EXPECT_FALSE(game.sees("mylist"));

    game.press("ranking_button");
    game.drag("list", {0, -200}, 300);
    game.wait(2000);
    const double left = scrolled();
    // Without a clear distance from the top, a list that was wrongly reset to 0 could pass the
    // comparison after the battle.
    ASSERT_GT(left, 100);
    game.press("tank_championships/go_button");
    game.settle();
    EXPECT_EQ(where(), " UI:_battleUI Battle_Mode:Active");
    game.press("back_button");
    game.see("mylist");
    EXPECT_NEAR(scrolled(), left, 1);
    // Changing between the two tabs of the page is not a return from a battle, so here the list
    // begins at the top again.
    game.press("about_button");
    game.press("ranking_button");
    EXPECT_EQ(scrolled(), 0);

    // Without an interval, the schedule shows one start per day. A ranking without rows says that it is
    // empty.
    answerWith<XMO_Tank_Toplist_Get>(game, XMO_Tank_Toplist{});
    lobby().enterTankChampionshipsLBUI(PrevTankSeasonLBStatus::LEADERBOARD_MODE);
    game.see("MAIL_CET_TITLE_OPEN");
    EXPECT_TRUE(game.sees("mylist"));
    auto& activity = *TankSeasonManager::getTankSeasonBattleInfo()->date;
    // The times are in seconds: 8 * 3600 is 08:00, and 5400 is 1.5 hours. They change the live
    // schedule object, not a copy made for the test.
    activity.day_begin_time = 8 * 3600, activity.interval = 0, activity.duration = 5400;
    static_cast<UIButton2D*>(Hands::view("about_button"))
        ->onButtonClicked();  // in the same frame, since the next one removes this event from the schedule
    EXPECT_EQ(game.text("~(UTC)"), "Every day, rounds begin at 08:00 (UTC).\nEach round lasts 1.5 hours.");
}

TEST(RankingScreens, TheChampionshipIsClosedBetweenItsLastBattlesAndTheNextSeason) {
    Game game;
    game.skip(tankSeason().seasonBattleEndTime() + 3000);
    openBattlePage(game, BATTLE_PLAY_MODE::EVENT);
    game.see("~Opens in 23m");
}

TEST(RankingScreens, TheFirstVisitOfANewSeasonAnnouncesTheLeague) {
    Game game({.prepare = [](Game& game) { game.role().setLevelAndRank(game.role().profile.level, 10); }});
    game.role().savedNumber("season score") = 1;
    game.skip(tankSeason().seasonEndTime() + 5000);
    game.settle();
    // The flag is what the board relies on for the announcement, so without it the following steps
    // would fail for a misleading reason.
    ASSERT_TRUE(lobbyMemory().needShowSeasonAvatar);
    openBoard(game);
    EXPECT_NE(game.text("avatar").find(": Silver II."), std::string::npos) << game.text("avatar");
    game.press("avatar");
    game.waitUntilGone("avatar");

    game.press("back_button");
    // The second opening proves that closing the announcement used it up.
    openBoard(game);
    EXPECT_FALSE(game.sees("avatar"));
}
