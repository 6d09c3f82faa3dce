/*
 * Runs a whole client against a hall that the test controls, and checks how a player gets into a
 * battle, out of the queue, and into and out of a team. A test starts something through a manager
 * such as battles() or teams(), or sends a message as the hall would, then lets time pass with
 * wait, skip, settle or until before it looks at the client. Delays, refusals and the clock are
 * set on game.hall(). The tables near the end feed chosen values straight to the schedule, the
 * result rule and the size text.
 */
#include <gtest/gtest.h>

#include <set>

#include "data/rows/BattleRows.h"
#include "game/legion/Corps.h"
#include "game/matching/BattleActivityManager.h"
#include "game/matching/BattleManager.h"
#include "game/matching/PlayableMaps.h"
#include "game/matching/TeamManager.h"
#include "game/player/Fuel.h"
#include "game/player/GameTables.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/SeasonMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Legions.h"
#include "peers/hall/Matching.h"
#include "peers/hall/Schedule.h"
#include "peers/hall/WarClock.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"
#include "tests/fixture/WarWays.h"
#include "ui/core/UIViewManager.h"

namespace {

using enum BATTLE_TYPE;
// Both are in milliseconds, as the hall's clock is. The message fields of the schedule tests count
// in seconds and use their own H.
constexpr int64_t Hour = 3'600'000, Day = 24 * Hour;

struct Matching : testing::Test, Tracked {
    // Some tests assert that no dialog is open at the end, so the hall's own pop-ups are switched
    // off before they could disturb that.
    Game game{{.prepare = [](Game& game) { game.hall().part<hall::Economy>().popUps = false; }}};
    int resumed = 0;
    // Counts its runs instead of setting a flag, so that a test can tell one run from two and from
    // none.
    const Callback<> resume{this, [this] { ++resumed; }};

    BattleActivityManager& schedule() { return *BattleActivityManager::instance(); }
    hall::Matching& matching() { return game.hall().part<hall::Matching>(); }
    // The fuel as the client knows it. The hall keeps its own number in role().profile.energy, and
    // several checks compare the two.
    uint32_t fuel() { return me().xAttributeInfo()->energy; }

    // Besides waiting, checks that the queue has ended and that client and hall agree on the fuel.
    // A cost taken on one side only, or twice, fails here.
    void awaitBattle() {
        game.until([&] { return game.state() != StateType::ExhibitionState; }, "the way into the battle");
        EXPECT_FALSE(battles().onMatching);
        EXPECT_EQ(fuel(), game.role().profile.energy);
    }
    // Signs in again, `ms` after the next midnight (UTC).
    void comeBackAt(int64_t ms) {
        // Goes to the coming midnight and then ms further. At 22:00 this adds 2 hours plus ms; at
        // exactly midnight it adds a whole day. The restart must follow, so that the client signs
        // in at the new time.
        game.hall().advance(Day - game.hall().nowMs() % Day + ms);
        game.restart();
        game.settle();
        // The player has a card that gives him fuel every day. The client adds this fuel a moment after the
        // sign-in.
        game.until([&] { return fuel() == game.role().profile.energy; }, "the daily card's fuel");
    }
};

TEST_F(Matching, ABattleWaitsUntilItsFuelHasBeenShown) {
    const uint32_t before = fuel();
    uint32_t shown = 0;
    // The cost is taken from the signal, so the test needs no fixed price. The later check that it
    // is above 0 keeps the subtraction from passing with a cost of nothing.
    battles().signalFuelSpent.add(this, [&](uint32_t cost) { shown = cost; });
    battles().joinBattle(num(FREE_MULTI_PLAY_TYPE), 1, 0, resume);
    game.until([&] { return resumed; });
    EXPECT_EQ(fuel(), before - shown);
    EXPECT_GT(shown, 0u);
    // Stops 100 ms before the display time is over: the fuel is already deducted, but the client
    // must still be in the lobby.
    game.wait(BattleManager::FuelShowMs - 100);
    EXPECT_EQ(game.state(), StateType::ExhibitionState);
    awaitBattle();
    EXPECT_EQ(game.requestsOf<XMO_Join_Battlefield>()[0]->map_ids.size(), GameTables::MAP_INFO().size() - 1);
}

TEST_F(Matching, ABattleThatIsNamedTwiceCostsItsFuelOnce) {
    const uint32_t before = fuel();
    // The push comes without a join before it. Both sends carry the same ids, so the second must
    // not be charged as a new battle.
    XMO_Single_Battle_Server_Info push;
    push.session_id = 3, push.map_id = 1, push.role_battle_id = 5;
    push.bs_ip = game.hall().host, push.bs_port = game.hall().battlePort;
    game.role().send(push);
    game.wait(150);
    const uint32_t once = fuel();
    // Without this check the comparison at the end would also pass if neither push cost anything.
    EXPECT_LT(once, before);
    game.role().send(push);
    game.wait(150);
    EXPECT_EQ(fuel(), once);
}

TEST_F(Matching, TheQueueIsLeftOnlyAfterAYes) {
    // A minute of matching keeps the hall from starting a battle while the questions are answered.
    matching().matchMs = 60'000;
    // False means that there is nothing to leave and the caller may go on by itself. True means
    // that a question is open and the callback runs only after a successful yes.
    EXPECT_FALSE(battles().checkInTeamAndOnMatch(resume));
    battles().joinBattle(num(LEGION_ENCOUNTER_TYPE), 0, 0);
    game.wait(3000);
    EXPECT_GT(battles().onMatchingTime, 2);

    EXPECT_TRUE(battles().checkInTeamAndOnMatch(resume));
    game.press("no");
    // Makes the hall refuse the request to leave that the next yes sends.
    game.hall().fault<XMO_Leave_Battlefield>(hall::Hall::Fault::Refuse);
    EXPECT_TRUE(battles().checkInTeamAndOnMatch(resume));
    game.press("yes");
    game.see("SERVER_ERROR_REFUSED");
    // This yes closes the error message; it doesn't answer the question about the queue again.
    game.press("yes");
    EXPECT_TRUE(battles().onMatching)
        << "if the hall refuses to end the waiting, the client must stay in the queue";
    EXPECT_TRUE(battles().checkInTeamAndOnMatch(resume));
    game.press("yes");
    // 80 seconds is more than the 60 of matchMs, so a player who was still queued in the hall
    // would have been sent to a battle by now.
    game.skip(80'000);
    // Exactly one run: neither the no nor the refused yes may have called it.
    EXPECT_EQ(resumed, 1);
    EXPECT_FALSE(battles().onMatching);
    EXPECT_EQ(game.state(), StateType::ExhibitionState);
}

TEST_F(Matching, ABattleThatStartsWhileThePlayerStopsWaitingIsStillEntered) {
    battles().joinBattle(num(LEGION_ENCOUNTER_TYPE), 0, 0);
    game.settle();
    // The player stops waiting, but the battle has already started, so the hall refuses. Its answer arrives
    // while the fuel for the battle is being shown.
    matching().matchMs = 0;
    // Holds the hall's answer to the leave request back, so that it meets a client already on its
    // way into the battle.
    game.hall().lateMs = 200;
    game.hall().fault<XMO_Leave_Battlefield>(hall::Hall::Fault::Late);
    battles().leavelBattle(resume);
    game.hall().advance(5000);
    awaitBattle();
    EXPECT_EQ(game.requestsOf<XMO_Leave_Battlefield>().size(), 1u);
    // Leaving failed, so whatever the player wanted to do afterwards must not happen.
    EXPECT_EQ(resumed, 0);
}

TEST_F(Matching, TheClientLeavesTheQueueWhenTheHallRemovesThePlayer) {
    // Sets the waiting state in the client without joinBattle, so the hall has no such player in
    // its queue. A yes must still end the waiting and run the callback.
    battles().setMatching(true);
    EXPECT_TRUE(battles().checkInTeamAndOnMatch(resume));
    game.press("yes");
    game.settle();
    EXPECT_EQ(resumed, 1);
    EXPECT_FALSE(battles().onMatching || views().haveDialog());
}

TEST_F(Matching, ATeamGathersStopsAndIsLeftWithOneQuestion) {
    teams().createTeam(0, 0, num(LEGION_ENCOUNTER_TYPE), 0);
    // A second member joins without any help from the test. The next check relies on the creator
    // standing first in the list.
    game.until([&] { return teams().team && teams().team->members.size() == 2; });
    EXPECT_EQ(teams().team->members[0]->role_id, game.role().id());
    teams().prepareTeam();
    game.settle();
    EXPECT_TRUE(battles().onMatching);
    // Ends the waiting but keeps the team, which the steps below still need.
    teams().unPrepareTeam();
    game.settle();
    EXPECT_FALSE(battles().onMatching);

    Callback<> press;  // stands for a button's handler
    // The handler passes itself as the callback, so it is declared first and assigned afterwards.
    // While the question opens, the check returns true and adds 0. After a yes it runs again, gets
    // false and adds 1.
    press = {this, [&] { resumed += !battles().checkInTeamAndOnMatch(press); }};
    press();
    game.see("BATTLE_OUT_TEAM");
    XMO_Team_Base_Remove dissolved;
    dissolved.team_id = teams().team->team_id;
    // Keeps the team alive beyond its removal, because the same message is sent again below to
    // form the new team.
    const auto team = teams().team;
    game.role().send(dissolved);
    // The question has lost its subject once the team is dissolved, so it must close without an
    // answer.
    game.waitUntilGone("BATTLE_OUT_TEAM");

    game.role().send(*team);  // puts the player into a new team
    game.until([&] { return teams().team != nullptr; });
    press();
    game.see("BATTLE_OUT_TEAM");
    game.press("yes");
    game.settle();
    EXPECT_EQ(resumed, 1);
    EXPECT_FALSE(teams().team);
    EXPECT_FALSE(views().haveDialog());
}

TEST_F(Matching, AMemberFollowsHisLeaderIntoTheBattle) {
    shortenBattles(game);
    // Takes the first role in the hall with the player's army_id. The iterator points to a
    // pointer, hence the two stars.
    hall::Role& leader = **std::ranges::find(game.hall().roles(), game.role().profile.army_id,
                                             [](hall::Role* role) { return role->profile.army_id; });
    XMO_Team_Base_Create request;
    request.battle_type = num(LEGION_VS_LEGION_TYPE);
    request.activity_id = hall::LegionClash;
    // The hall makes a team for the leader and the player joins it by id. From here on the client
    // only follows: the test never prepares the team itself.
    teams().joinTeam(matching().found(leader, request).id);
    game.until([&] { return battles().onMatching; });
    EXPECT_EQ(battles().onMatchingActivityID, hall::LegionClash);
    // The team is gone from the client once the battle is announced, and the data read below is
    // there by then.
    game.until([&] { return !teams().team; });
    EXPECT_EQ(battles().battleServerInfo->battle_type, num(LEGION_VS_LEGION_TYPE));
    EXPECT_EQ(battles().legionArenaFightInfo->army_id, game.role().profile.army_id);
    // Multisets ignore the order of the names but still count two players with the same name as
    // two.
    std::multiset<std::string> announced, met;
    for (const auto& foe : battles().legionArenaFightInfo->match_members) announced.insert(foe->nick_name);
    for (const auto& mate : battles().legionArenaFightInfo->members) announced.insert(mate->nick_name);
    awaitBattle();
    // Leaving the lobby is not enough: the tanks are read from the world, so the battle itself
    // must be running.
    game.awaitState(StateType::GameplayState);
    for (const auto& tank : Fight::world().players()) met.insert(tank->nickname);
    // The battle must have the eight players that were announced, though the team had only two.
    EXPECT_EQ(met, announced);

    decideTheTeamsBattle(game, true);
    const auto& newest = *corps().legion_history_messages->msg_list.back();
    EXPECT_GT(newest.lvl_cup, newest.armys[0]->lvl_cup);  // the history shows the cups that each side won
}

TEST_F(Matching, AnExpelledPlayerLeavesTheTeamOfHisLegion) {
    auto& legions = game.hall().part<hall::Legions>();
    // The second role of the legion gets founder access, since he is to expel the player below.
    hall::Role& heir = *legions.rolesOf(legions.own(game.role()))[1];
    legions.setAccess(game.role(), heir, num(ARMY_ACCESS::FOUNDER));
    XMO_Team_Base_Create request;
    request.battle_type = num(LEGION_ENCOUNTER_TYPE);
    teams().joinTeam(matching().found(heir, request).id);
    game.until([&] { return battles().onMatching; });
    legions.kick(heir, game.role());
    game.settle();
    EXPECT_FALSE(battles().onMatching);
    EXPECT_FALSE(teams().team);
    // The hall must have dropped the player too; a client that only cleared its own view would
    // pass the two checks above.
    EXPECT_FALSE(matching().teamOf(game.role()));
}

TEST_F(Matching, ATeamsBattleIsNotEnteredWithoutATeam) {
    // The client waits but has no team, so a team's battle server must end the waiting without
    // taking him into the battle.
    battles().setMatching(true);
    XMO_Team_Base_Battle_Server_Info push;
    push.battle_type = num(DOMINATION);
    game.role().send(push);
    game.wait(2000);
    EXPECT_FALSE(battles().onMatching);
    EXPECT_EQ(game.state(), StateType::ExhibitionState);
}

TEST_F(Matching, AnEventOpensAndItsLastTicketBringsTheNextSlot) {
    // Half past midnight less 30 seconds, so the slot is known but has not opened yet.
    comeBackAt(Hour / 2 - 30'000);
    // Looks the slot up on each call, because the schedule may put another one in its place, or
    // none.
    const auto slot = [&] { return schedule().getBattleActivityInfo(hall::DiamondHunt); };
    ASSERT_EQ(slot()->eventState(), BATTLE_ACTIVE_EVENT_TYPE::WAITING);
    // time() is what remains until the start, in milliseconds; the 2 seconds on top carry the
    // clock safely past it.
    game.skip(slot()->time() + 2000);
    ASSERT_EQ(slot()->eventState(), BATTLE_ACTIVE_EVENT_TYPE::GOING);

    const uint32_t before = fuel();
    // Remembered now, since slot() may return the next slot after the battle has used up the
    // ticket.
    const int64_t start = slot()->activityStartTime;
    battles().joinBattle(slot()->date->battle_type, slot()->map_id(), hall::DiamondHunt);
    awaitBattle();
    EXPECT_EQ(fuel(), before - 2);
    // The slot two hours later must follow. No slot at all is accepted as well, for then none is
    // left to show.
    EXPECT_TRUE(!slot() || slot()->activityStartTime == start + 2 * Hour);
}

TEST_F(Matching, TheQueueEndsWithItsSlot) {
    // 00:14:30, so the skip of one minute below crosses the quarter hour at which the slot ends.
    comeBackAt(15 * 60'000 - 30'000);
    int stops = 0;
    battles().signalStopMatch.add(this, [&] { ++stops; });
    battles().setMatching(true, hall::RichBrawl);
    game.wait(1000);
    EXPECT_TRUE(battles().onMatching);
    game.skip(Hour / 60);
    EXPECT_FALSE(battles().onMatching);
    EXPECT_EQ(stops, 1);
    // The client ends the waiting by the clock alone and sends no request for it.
    EXPECT_TRUE(game.requestsOf<XMO_Leave_Battlefield>().empty());

    // The championship's last battles end in the middle of a time slot, and the queue must end with them.
    const auto& clock = game.hall().part<hall::WarClock>();
    // Goes to 20 seconds before the end. The seconds are widened first, because a month of them in
    // milliseconds no longer fits into 32 bits.
    game.hall().advance((int64_t{clock.secondsOfChampionship()} - 20) * 1000);
    game.restart();
    game.settle();
    battles().setMatching(true, hall::TankSeason);
    game.wait(1000);
    EXPECT_TRUE(battles().onMatching);
    // With the second waited above, this passes the 20 seconds that were left.
    game.skip(25'000);
    EXPECT_FALSE(battles().onMatching);
}

TEST_F(Matching, TheScheduleListsTheComingSlots) {
    // Midnight, in seconds since 1970. The cases are evaluated at 22:10 on this day.
    constexpr uint32_t Monday = 20'094 * 86'400, H = 3600;
    // Slots start at 8:00 and then at each interval, and last half an hour. In the first case,
    // days 1 and 3, the slot of 22:00 still runs at 22:10, then comes 23:00. Tuesday is not
    // listed, so the third is Wednesday at 48 + 8 hours. Sunday, day 7, begins 6 * 24 = 144 hours
    // after Monday.
    const struct {
        const char *what, *days;
        uint32_t interval;
        std::vector<int64_t> hours;  // hours from Monday to the starts of the slots
        // By default the activity has no limits in time and no used-up slot. An end at 22:30 marks
        // the slot of 22:00 as used up, so its list begins at 23. A start 72 hours ahead gives a
        // single slot, at 8:00 on that day.
        uint32_t from = 0, until = INT32_MAX, usedUpEnd = 0;
    } cases[] = {
        {"over midnight to the next listed day", "13", H, {22, 23, 48 + 8}},
        {"7 is Sunday", "7", H, {144 + 8, 144 + 9, 144 + 10}},
        {"no tickets left", "12", H, {23, 24 + 8, 24 + 9}, 0, INT32_MAX, Monday + 22 * H + H / 2},
        {"not begun", "1", H, {72 + 8}, Monday + 72 * H},
        {"over", "1", H, {}, 0, Monday},
        {"ends before its next day", "3", H, {}, 0, Monday + 30 * H},
        {"no weekday", "x", H, {}},
        {"no interval", "1", 0, {}},
        {"used up on a later day", "2", H, {}, 0, INT32_MAX, Monday + 32 * H + H / 2},
    };
    for (const auto& each : cases) {
        const auto data = make<XMO_Battle_Activity_Data>();
        // At most three slots are listed, which is why no case expects more.
        data->show_infos.emplace_back(make<XMO_Battle_Activity_Data_show_infos_show_info>())->show_count = 3;
        auto& activity = *data->activitys.emplace_back(make<BattleActivityInfo::Activity>());
        activity.week_number = each.days;
        activity.day_begin_time = 8 * H;
        activity.interval = each.interval;
        activity.duration = H / 2;
        activity.start_time = each.from;
        activity.end_time = each.until;
        const auto tickets = make<XMO_Battle_Activity_Ticket>();
        // 22 hours and 600 seconds after midnight: this sets the time of day for the whole table.
        tickets->current_time = Monday + 22 * H + 600;
        tickets->tickets.emplace_back(make<XMO_Battle_Activity_Ticket_tickets_ticket>())->expire_time =
            each.usedUpEnd;
        schedule().setBattleActivityData(data);
        schedule().setBattleActivityTicket(tickets);

        std::vector<int64_t> hours;
        for (const auto& slot : schedule().battleActivitys())
            hours.push_back((slot->activityStartTime / 1000 - Monday) / H);
        EXPECT_EQ(hours, each.hours) << each.what;
    }
}

TEST_F(Matching, AScheduleThatAsksForBillionsOfSlotsGetsAHundred) {
    const auto data = make<XMO_Battle_Activity_Data>();
    data->show_infos.emplace_back(make<XMO_Battle_Activity_Data_show_infos_show_info>())->show_count =
        UINT32_MAX;
    auto& activity = *data->activitys.emplace_back(make<BattleActivityInfo::Activity>());
    // Every weekday and a slot each minute until 2038, so the list can't end for want of slots and
    // the limit of 100 alone decides.
    activity.week_number = "1234567";
    activity.interval = activity.duration = 60;
    activity.end_time = INT32_MAX;
    schedule().setBattleActivityData(data);
    EXPECT_EQ(schedule().battleActivitys().size(), 100u);
}

TEST_F(Matching, TellsWhoHasWon) {
    using enum BATTLE_RESULT_TYPE;
    battles().battleTeam = 2;
    // The player is in team 2. Battles without teams go by person_winner: a rookie's 0 loses
    // although winner is 2, and being offline loses even with a 1. Team battles go by winner: 2
    // wins, 3 loses despite person_winner 1, and 5 is a draw in DOMINATION. The unknown type 99
    // counts as lost.
    const struct {
        BATTLE_TYPE type;
        uint32_t winner, person_winner, is_offline;
        BATTLE_RESULT_TYPE outcome;
    } cases[] = {{FREE_MULTI_PLAY_TYPE, 0, 1, 0, WIN}, {ROOKIE_TYPE, 2, 0, 0, LOST},
                 {ROOKIE_TYPE, 0, 1, 1, LOST},         {LAND_WAR_3V3V3, 2, 0, 0, WIN},
                 {LAND_WAR_3V3V3, 3, 1, 0, LOST},      {DOMINATION, 5, 0, 0, DRAW},
                 {BATTLE_TYPE(99), 2, 1, 0, LOST},     {FREE_FAK_FUND_TYPE, 2, 1, 0, NULL_}};
    for (const auto& each : cases) {
        XMO_GameResult_200 result;
        result.battle_type = num(each.type);
        result.winner = each.winner;
        result.person_winner = each.person_winner;
        result.is_offline = each.is_offline;
        EXPECT_EQ(battles().getWinner(result), each.outcome) << result.battle_type;
    }
}

TEST(PlayableMaps, WritesTheSizeOfADownload) {
    // 1,048,576 bytes are the first to be shown in M, with two decimals. One byte less is cut down
    // to 1023K, not rounded up, and 1000 bytes give 0K.
    for (const auto& [bytes, text] :
         {std::pair{3'500'000, "3.34M"}, {1'048'576, "1.00M"}, {1'048'575, "1023K"}, {1000, "0K"}})
        EXPECT_EQ(PlayableMaps::sizeText(bytes), text);
}

}  // namespace
