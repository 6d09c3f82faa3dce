/*
 * Plays the land war against a hall that runs inside the test, from the bids through knockout and
 * final to the next auction. War adds the recurring steps to Game: reading the reports, entering a
 * battle with a comrade, winning it and returning to the lobby. The tests act through landWar()
 * and LandWarJoining, or change the hall directly, and then read the state that the client has
 * kept. Most of these calls merely send a request, so settle(), wait() or until() has to come
 * before a result is read. Time is moved by hand to reach the ends of stages and rests.
 */
#include <gtest/gtest.h>

#include "game/landwar/LandWarJoining.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/matching/TeamManager.h"
#include "game/player/OwnedTanks.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "peers/battle/Battle.h"
#include "peers/hall/Battles.h"
#include "peers/hall/LandWarFeature.h"
#include "peers/hall/Legions.h"
#include "peers/hall/WarClock.h"
#include "shell/NotifyCenter.h"
#include "tests/Game.h"
#include "tests/fixture/WarWays.h"

namespace {

using enum LAND_WAR_STAGE_TYPE;
using Logs = LandWarManager::Logs;

// Reads the legion's record afresh on each call, since the hall's messages change the amount. The
// player must be in a legion, or there is no info to read.
uint32_t glory() { return corps().info->military_glory; }

// Tracked allows the game object to be named as the owner of the callbacks that it registers.
struct War : Game, Tracked {
    using Game::Game;

    Logs reports(uint32_t zone) {
        Logs logs;
        // The callback writes into a local variable, so the reply has to arrive before this method
        // returns; settle() sees to that. Without a reply, the list stays empty.
        landWar().getLandWarLog(zone, {this, [&](const Logs& all) { logs = all; }});
        settle();
        return logs;
    }
    // Enters a battle with a comrade: the given player, or one of the hall's bots.
    void enter(BATTLE_TYPE type, uint32_t land_id, const Ref<hall::ClientConnection>& player = {}) {
        LandWarJoining::joinTeam(num(type), land_id, 0);
        // The team's id is known only after the hall has answered, and the comrade needs it to
        // join.
        until([] { return teams().team != nullptr; });
        if (player) {
            const auto joining = make<XMO_Team_Base_Join>();
            joining->team_id = teams().team->team_id;
            // Hands the request to the hall as if it had come in over the comrade's connection.
            hall().received(player, joining);
        }
        // The battle is prepared with at least two members. Without a given player, this waits
        // until a bot has joined.
        until([] { return teams().team->members.size() > 1; });
        teams().prepareTeam();
        awaitState(StateType::GameplayState);
    }
    void fight(BATTLE_TYPE type, uint32_t land_id) {
        enter(type, land_id);
        decideTheTeamsBattle(*this, true);
        backToTheLobby();
    }
    void backToTheLobby() {
        // Announces the end of the battle by hand; the lobby state follows, and settle() lets the
        // remaining messages arrive before a test reads the outcome.
        NotifyCenter::instance()->notifyGameOver();
        awaitState(StateType::ExhibitionState);
        settle();
    }
};

TEST(LandWar, IsWonFromTheBidToTheFinal) {
    // The bid for the first land is meant to win. The second land gets just its lowest price, so
    // that this bid loses and has to be paid back.
    constexpr uint32_t Land = 203, Lost = 310;
    War game({.prepare = [](Game& game) {
        game.role().change(REWARD_TYPE::MILITARY_GLORY, 0, 10'000);
        shortenBattles(game);
    }});
    // Taken after `prepare` has added the glory, so the checks below can work with differences
    // from this amount.
    const uint32_t tank = OwnedTanks::defaultTankId(), before = glory();
    landWar().getLandInfo({});
    game.settle();
    const uint32_t attacks = landWar().getLandInfoByID(Land)->land_xmo->attack_number;
    const uint32_t tooLow = landWar().getLandInfoByID(Lost)->land_xmo->min_price;
    landWar().landWarAuction(Land, 3000, 100);
    landWar().landWarAuction(Lost, tooLow, 0);
    game.settle();
    EXPECT_TRUE(landWar().isAuctionLand(Land));
    // Only the bid for land 203 counts in zone 2; the one for land 310 must not appear there.
    EXPECT_EQ(landWar().getZoneAuctionLandCount(2), 1u);
    EXPECT_EQ(landWar().getLandInfoByID(Land)->land_xmo->attack_number, attacks + 1);
    // A bid costs its second argument less its third: 3000 - 100 = 2900 for the first land, and
    // the whole lowest price for the second.
    EXPECT_EQ(glory(), before - 2900 - tooLow);
    const size_t oldReports = game.reports(2).size();

    reachStage(game, KNOCKOUT);
    // The knockout begins with the losing bid refunded, so just the 2900 of the winning one are
    // still missing.
    EXPECT_EQ(glory(), before - 2900);
    ASSERT_EQ(landWar().getLandWarKnockoutBattleInfo().size(), 1u);
    EXPECT_GT(game.reports(2).size(), oldReports);
    game.fight(BATTLE_TYPE::LAND_WAR_3V3V3, Land);
    std::vector<uint32_t> teamNews;
    for (const auto& entry : corps().legion_messages) {
        if (entry.legionTeamNews) teamNews.push_back(entry.legionTeamNews->msg_type);
    }
    EXPECT_EQ(teamNews, std::vector<uint32_t>{Corps::MSG_TYPE_ELAMT_Win})
        << "the news must list each team once";
    EXPECT_EQ(landWar().getLeftKnockoutTicketByLandID(2, Land),
              landWar().getLandWarKnockoutDefaultTicket() - 1);
    // Gives the model of the tank that is bound to the land, or 0 if there is none, as is checked
    // again after the final.
    EXPECT_EQ(landWar().hasLockTankByLandID(Land), tank);
    EXPECT_TRUE(landWar().getLandWarKnockoutBattleInfo()[0].in_team);

    reachStage(game, FINAL);
    ASSERT_TRUE(landWar().hasFianl());
    size_t sides = 0, seated = 0;
    landWar().getLandWarVsInfo(Land,
                               {&game, [&](const auto& room, uint32_t) { sides = room->army_infos.size(); }});
    // Keeps the highest number of players seen, because a later change may list fewer of them. The
    // listener has to be added before the fight, when the seats are taken.
    landWar().signalFinalChanged.add(&game, [&](const auto& change) {
        seated = std::max(seated, change->army_infos[0]->army_players.size());
    });
    game.settle();
    game.fight(BATTLE_TYPE::LAND_WAR_4V4, Land);
    EXPECT_EQ(sides, 2u);
    // The player and the bot that joined him.
    EXPECT_EQ(seated, 2u);
    EXPECT_EQ(landWar().stage()->final_ticket, 1u);

    reachStage(game, FREEZE);
    EXPECT_TRUE(landWar().isMyLgeionLand(Land));
    EXPECT_TRUE(landWar().isSeasonClose());
    EXPECT_EQ(game.reports(2)[1]->log_type, num(LAND_WAR_LOG_MESSAGE_TYPE::FINAL_SUCCEED));
    EXPECT_EQ(landWar().hasLockTankByLandID(Land), 0u);
    reachStage(game, AUCTION);
    EXPECT_EQ(landWar().seasonName(), "S2");
    EXPECT_FALSE(landWar().isLockTank(tank));
    EXPECT_EQ(game.requestsOf<XMO_Land_War_Stage_Request>().size(), 9u);  // one request for each stage
}

// The player starts the battle just before the stage ends, and the round waits for its result.
TEST(LandWar, AFinalThatOutlastsItsStageIsDecidedByItsBattle) {
    constexpr uint32_t Land = 203;
    War game({.prepare = [](Game& game) {
        hall::startLandWar(game.hall(), FINAL);
        game.hall().part<hall::Battles>().limitTo(60);
    }});
    const auto& clock = game.hall().part<hall::WarClock>();
    // Goes to 20 seconds before the final stage ends. The cast makes the product a 64-bit one, so
    // that milliseconds don't overflow and the difference is signed.
    game.skip(1000 * (int64_t{clock.secondsUntil(FINAL_CALCULATE)} - 20));
    game.enter(BATTLE_TYPE::LAND_WAR_4V4, Land);
    // Asks the clock again, because entering the battle has taken some of those 20 seconds, and
    // stops 3 seconds after the end of the stage.
    game.wait(1000 * (int64_t{clock.secondsUntil(FINAL_CALCULATE)} + 3));
    EXPECT_EQ(clock.stage(), FINAL_CALCULATE);
    // Counted while the player's battle is still running, before its result can change who owns
    // the land.
    EXPECT_EQ(hall::landsOwnedBy(game.hall(), hall::Legions::VeteransLegion, num(LAND_TYPE::SMALL)), 1u);
    game.patienceMs = 60'000;
    decideTheTeamsBattle(game, true);
    game.backToTheLobby();
    EXPECT_TRUE(landWar().isMyLgeionLand(Land));
}

// Two players guard the land. One leaves, which doesn't decide the battle yet; the other wins.
TEST(LandWar, TheLastGuardToLeaveTheFinalDecidesIt) {
    constexpr uint32_t Land = 102;
    War game({.prepare = shortenBattles});
    reachTheDefence(game);
    hall::Role& comrade = game.hall().create(hall::Role::Veteran, "comrade");
    // The comrade has no client: his connection's carrier does nothing, so whatever the hall sends
    // to him is dropped. He must still be connected and signed in before he can join the team.
    const auto connection =
        make<hall::ClientConnection>(game.hall(), hall::ClientConnection::Carrier{[](Span) {}, [] {}});
    game.hall().opened(connection);
    game.hall().signIn(connection, comrade);
    game.enter(BATTLE_TYPE::LAND_WAR_4V4, Land, connection);
    const auto& battles = game.hall().part<hall::Battles>();
    const arena::Battle& battle = *battles.server.battleOf(game.role().id());
    const arena::Fighter& me = *battle.fighterOf(game.role().id());
    // The comrade's ticket is made from the player's own by exchanging the role, so both belong to
    // the same battle.
    arena::Ticket his = me.human->ticket;
    his.role = comrade.id();
    // Reports his departure with no points and with just the player's standing. The battle must go
    // on after this, because the win below has to count.
    battle.host.finished(his, {.left = true, .points = {0, 0}, .standings = {me.standing()}});
    decideTheTeamsBattle(game, true);
    game.backToTheLobby();
    reachStage(game, FREEZE);
    EXPECT_TRUE(landWar().isMyLgeionLand(Land));
}

TEST(LandWar, StartedAtTheFinalLetsThePlayerJoinWithoutWarnings) {
    War game({.prepare = [](Game& game) { hall::startLandWar(game.hall(), FINAL, 1000); }});
    ASSERT_TRUE(landWar().hasFianl());
    const uint32_t land = landWar().battleInfo()[0]->land_id;
    LandWarJoining::joinTeamSelectTank(num(BATTLE_TYPE::LAND_WAR_4V4), land, 0);
    // The team must form without any dialog being answered; if one were in the way, this wait
    // would not end in time.
    game.until([] { return teams().team != nullptr; });
    EXPECT_EQ(teams().team->land_id, land);
}

TEST(LandWar, DropsOutdatedDataButNotWhileACallbackReadsIt) {
    War game({.prepare = warAt<AUCTION>});
    // getStage() marks the lands' owners as outdated while getLandInfo() waits for a reply. The callback must
    // still find them.
    landWar().getLandInfo({});
    game.settle();
    bool hasOwners = false;
    landWar().getLandInfo({&game, [&](const auto&) { hasOwners = landWar().landInfoXmo() != nullptr; }});
    landWar().getStage();
    game.settle();
    EXPECT_TRUE(hasOwners);
    landWar().getLandInfo({});
    game.settle();
    // Three calls of getLandInfo() have led to two requests, so one call was answered from the
    // data that was still valid.
    EXPECT_EQ(game.requestsOf<XMO_Land_Infos_Request>().size(), 2u);
    // Owners that were requested just before a stage ended are outdated, so they must be requested again.
    landWar().invalidateLands();
    landWar().getLandInfo({});
    landWar().getStage();
    game.settle();
    landWar().getLandInfo({});
    game.settle();
    // Two more than before: neither of the two calls since invalidateLands() may be answered from
    // the kept data.
    EXPECT_EQ(game.requestsOf<XMO_Land_Infos_Request>().size(), 4u);

    // A tank rests until `end_time`. Afterwards, it can be locked to a land again.
    XMO_Land_War_Tank lock;
    lock.model_id = 2;
    lock.end_time = 1;
    game.role().send(lock);
    // First waits for the lock to arrive and then for it to expire. Without the first wait, the
    // second would succeed at once, before the message was even received.
    game.until([] { return landWar().isLockTank(2) != nullptr; });
    game.until([] { return !landWar().isLockTank(2); });
    lock.land_id = 203;
    game.role().send(lock);
    game.until([] { return landWar().hasLockTankByLandID(203) == 2; });

    // The reports belong to the legion, so the player loses them when he leaves.
    ASSERT_FALSE(game.reports(1).empty());
    hall::Legions& legions = game.hall().part<hall::Legions>();
    legions.leave(game.role());
    // The signal is fired by hand, because the role was taken out of the legion directly in the
    // hall.
    corps().signalKickedOut.execute();
    EXPECT_TRUE(game.reports(1).empty());
}

TEST(LandWar, ItsStageIsThatOfTheZoneWhichChangesNext) {
    War game;
    XMO_Land_War_Stages record;
    record.season_end_time = 1000;
    for (const auto& [zone, stage, next] : {std::tuple{1u, 7u, 300u}, {2, 3, 0}, {3, 0, 120}, {4, 5, 200}}) {
        auto& entry = *record.stages.emplace_back(make<XMO_Land_War_Stage>());
        entry.zone_id = zone;
        entry.stage = stage;
        entry.next_stage_start_time = next;
    }
    // The hall leaves two requests unanswered, so that the client works with the record sent below
    // and not with the hall's own stages.
    game.hall().fault<XMO_Land_War_Stage_Request>(hall::Hall::Fault::Silent, 2);
    landWar().getStage();
    game.role().send(record);
    game.wait(1000);
    // Zone 2 is left out because its time is 0, and zone 3 because its stage is 0. Of the
    // remaining times, 300 in zone 1 and 200 in zone 4, the smaller one wins.
    EXPECT_EQ(landWar().getNowStage()->xmo->zone_id, 4u);
    EXPECT_EQ(game.requestsOf<XMO_Land_War_Stage_Request>().size(), 2u);
    game.wait(5000);
    EXPECT_EQ(game.requestsOf<XMO_Land_War_Stage_Request>().size(), 3u)
        << "zone 2's stage had already ended when it was received";
}

TEST(LandWarReports, AreGroupedByDay) {
    // A multiple of 86,400 seconds, so one second less already belongs to the day before.
    constexpr uint32_t Midnight = 20'000 * 86'400;
    Logs logs;
    for (const auto& [id, time] :
         {std::pair{6u, Midnight + 5}, {9, Midnight + 9}, {7, Midnight - 1}, {8, Midnight}})
        logs.push_back(make<Logs::value_type::element_type>(Logs::value_type::element_type{id, time, 1}));
    std::vector<uint32_t> ids;
    for (const auto& log : LandWarManager::addDayLog(logs)) ids.push_back(log->log_id);
    // The logs are sorted by falling id, and a heading with id 0 is put in wherever the day
    // differs from that of the previous log. Log 6 is from the same day as 8 and 9, but log 7 lies
    // between them, so 6 gets a heading of its own.
    EXPECT_EQ(ids, (std::vector<uint32_t>{0, 9, 8, 0, 7, 0, 6}));
    EXPECT_EQ(LandWarManager::calculationRate(1, 3), "33.33%");
    EXPECT_EQ(LandWarManager::calculationRate(1, 10'000), "0%");
}

TEST(LandWar, ATankThatHasCooledDownIsFreeAgain) {
    Game game({.prepare = warAt<KNOCKOUT>});
    constexpr uint32_t Land = 203, Vela = 3;
    landWar().addLockTank(Vela, Land);
    landWar().addLockTank(Vela, Land + 1);
    // The tank stays with the land it was locked to first; the second call must not move it.
    EXPECT_EQ(landWar().isLockTank(Vela)->xmo->land_id, Land);
    XMO_Land_War_Tank rest;  // the hall sends this when the battle for the land is decided
    rest.model_id = Vela;
    // Counted in seconds from the arrival of the message, so the wait of 40,000 ms below outlasts
    // it.
    rest.end_time = 30;
    game.role().send(rest);
    game.settle();
    // The record names no land, so the tank is free of the land at once but remains locked until
    // its rest is over.
    EXPECT_EQ(landWar().isLockTank(Vela)->xmo->land_id, 0u);
    game.wait(40'000);
    EXPECT_FALSE(landWar().isLockTank(Vela));
}

TEST(LandWar, SaysWhyItRefusesABid) {
    Game game({.prepare = warAt<AUCTION>});
    // Enough for each bid here, even for the fourth one of 20,000 after three others, so lack of
    // glory can't be the reason for a refusal.
    game.role().change(REWARD_TYPE::MILITARY_GLORY, 0, 100'000);
    landWar().landWarAuction(102, 90'000, 0);
    game.see("SERVER_ERROR_LAND_WAR_OWN_LAND");
    game.press("yes");
    // Each bid is settled before the next one, so that the hall has counted these three when the
    // bid for land 105 arrives.
    for (const uint32_t land : {101, 103, 104}) landWar().landWarAuction(land, 20'000, 0), game.settle();
    landWar().landWarAuction(105, 20'000, 0);
    game.see("SERVER_ERROR_LAND_WAR_ZONE_FULL");
}

}  // namespace
