// Tests the rules of the battle server directly, without sockets.
#include <gtest/gtest.h>

#include "tests/peers/Match.h"

namespace {

using namespace arena;

TEST(BattleServer, BuildsTheBattleInTheOrderThatAClientNeeds) {
    Match match({.type = TEAM_MULTI_PLAY_TYPE});
    FakeClient& first = match.invite({{SkillId::Rangefinder}, {SkillId::RepairKit, 2}});
    first.login();
    // names() writes a run of messages of one type once: the eight StaticPlayerInfo messages
    // counted below appear here as a single name.
    EXPECT_EQ(first.names(),
              "Battlefield_JoinWar_Succeed StaticGameInfo_1_8_0 StaticPlayerInfo PlayerSkillInfo "
              "StaticGameInfoOver");
    // One message for each tank: robots hold the seven seats that no player has taken. The
    // player's own tank comes first.
    ASSERT_EQ(first.all<XMO_BC_StaticPlayerInfo>().size(), 8u);
    EXPECT_TRUE(first.all<XMO_BC_StaticPlayerInfo>()[0]->isOwer);
    EXPECT_EQ(first.all<XMO_BC_PlayerSkillInfo>()[0]->skills[1].skill_number, 1u);

    // The battle waits while the player loads, and answers each of his pings.
    size_t mark = first.heard.size();
    match.battle.advance(match.now = 0);
    for (int i = 0; i < 3; ++i) first.say(*NetPackager::packFrameSync(0, 0));
    first.start();
    // The start is repeated on purpose, and the expected names must hold all the same.
    first.start();
    EXPECT_EQ(first.names(mark), "FrameSync DynamicPlayerInfo DynamicGameInfo");
    EXPECT_EQ(first.all<XMO_BC_FrameSync>().size(), 3u);
    match.run(400);

    FakeClient& late = match.invite();
    mark = first.heard.size();
    late.login();
    EXPECT_TRUE(first.names(mark).ends_with("PlayerStatus")) << "a robot must leave for the new player";
    match.run(20);
    mark = late.heard.size();
    late.start();
    // Somebody who joins late must also learn of the props already lying on the map. Only both
    // ends of the list are compared, as the middle depends on the battle so far.
    EXPECT_TRUE(late.names(mark).starts_with("DynamicPlayerInfo") &&
                late.names(mark).ends_with("PropInfo DynamicGameInfo"));
    EXPECT_NE(late.tank().team(), first.tank().team());
    match.run(300);
    // The model is built from what a client has heard, so it agrees with the battle only if the
    // messages told the client enough.
    for (const FakeClient& client : match.clients) ClientModel(client).expectAgreement(match.battle);
}

TEST(BattleServer, WaitsForALonePlayerButNotForOneOfSeveral) {
    Match match;
    FakeClient& first = match.join({{SkillId::Coolant}});
    match.run(10);
    first.silent = true;
    match.run(1000);
    // While its only player is silent, the battle stands still at frame 10, although 1000 more
    // frames of time have passed.
    EXPECT_EQ(match.battle.frame(), 10);
    first.say(*NetPackager::packFrameSync(10, 0));
    EXPECT_EQ(first.all<XMO_BC_FrameSync>().back()->frame,
              1009u);  // the server counts frames of 66 ms, not fifteenths of a second

    match.join();
    match.run(20);
    // Twenty more frames bring the clock from 1009 to 1029, and the battle is expected at 1022.
    // With a second player present it has caught up and no longer waits for the silent one.
    EXPECT_EQ(match.battle.frame(), 1029 - 8 + 1);
    // The battle has moved on without this player, so his late shot must not count and his skill
    // must be refused.
    first.stick.skillButton1 = first.stick.fireButton = true;
    first.tick();
    EXPECT_EQ(first.tank().tally.shots, 0);
    ASSERT_EQ(first.all<XMO_BC_CastSkillResponse>().size(), 1u)
        << "without an answer, the client's skill button would stay disabled";
    EXPECT_FALSE(first.all<XMO_BC_CastSkillResponse>()[0]->cast_succeed);
}

TEST(BattleServer, AdoptsAReportedPlaceUnlessItCannotBeTrue) {
    for (const char* kind : {"near", "far", "no number", "too fast", "in a wall"}) {
        SCOPED_TRACE(kind);
        Match match;
        auto [me, foe] = match.duel();
        MoveState state = me.tank().tank.moveState();
        const std::string_view is = kind;
        if (is == "in a wall") {
            const Outline& wall = match.battle.ground.layout.svgPhysicalObjects[0].outline;
            // A point 0.3 from one corner of the wall, towards the corner opposite.
            const Point inside = wall[0] + glm::normalize(wall[2] - wall[0]) * 0.3;
            me.tank().tank.hull.body().setActive(false);
            // The tank is moved to the very place that the client will report. The two then don't
            // differ, and only the wall can be the reason for a correction.
            me.tank().tank.hull.body().setPose(state.pos = inside, 0);
        }
        // A report 3 units off is adopted and one 9 units off is corrected. The last two kinds
        // leave the position alone.
        state.pos.x += is == "near" ? 3 : is == "far" ? 9 : is == "no number" ? NAN : 0;
        if (is == "too fast") state.lineVel.x = 1e30;
        me.stick.moveState = state;
        // The client doesn't confirm a correction yet, which matters for the "far" case below.
        me.acknowledges = false;
        match.run(1);
        EXPECT_EQ(me.all<XMO_BC_PlayerMoveCorrect>().size(), is == "near" ? 0u : 1u);
        if (is == "near") {
            EXPECT_NEAR(me.tank().position().x, state.pos.x, 0.001);
        }
        if (is != "far") continue;

        const Point corrected = me.tank().position();
        // The stick is pushed forward, but without a confirmation the tank must not move at all.
        // Once the client confirms, the same stick moves it.
        me.stick.joystickY = 30;
        match.run(10);
        EXPECT_EQ(me.tank().position(), corrected) << "commands from before the correction must be ignored";
        me.acknowledges = true;
        match.run(10);
        EXPECT_GT(glm::distance(me.tank().position(), corrected), 1);
    }
}

TEST(BattleServer, JudgesAShotByWhatTheShooterSaw) {
    for (const int32_t lag : {0, 10}) {
        Match match;
        auto [me, foe] = match.duel();
        // Tells the server how many frames the shooter's picture is behind: none in the first
        // round, ten in the second.
        me.say(*NetPackager::packFrameSync(lag, lag));
        const Point aside = foe.position() + heading(foe.tank.hull.angle()) * 9.0;
        // The enemy jumps 9 units along his heading, out of the line of fire. When the shot falls,
        // the jump is about five frames old, so a shooter who is ten frames behind still sees the
        // enemy in front of the gun and hits him, while one without lag misses.
        foe.tank.hull.body().setPose(aside, foe.tank.hull.angle());
        match.run(5);
        const size_t mark = me.heard.size();
        me.stick.fireButton = true;
        match.run(1);
        EXPECT_EQ(me.names(mark),
                  lag ? "PlayerGettingShot Explosion PlayerUserCmds" : "Explosion PlayerUserCmds");
        EXPECT_NEAR(glm::distance(foe.position(), aside), 0, 0.001)
            << "the enemy must be back at his current position";
        if (lag) {
            EXPECT_EQ(me.all<XMO_BC_PlayerGettingShot>()[0]->dp, 255u);  // hit in the middle: 170 x 1.5
        }
    }
}

TEST(BattleServer, DeathEndsEffectsThenDismissesAndRebirthCanBeBought) {
    Match match;
    auto [me, foe] = match.duel();
    // The tank picks this up in the next frame and so has an effect running when it dies. Its end
    // must be told before the fatal hit, hence PlayerEffect comes first in the expected names.
    match.battle.props.put(PropType::Attack, me.tank().position());
    match.run(1);
    size_t mark = me.heard.size();
    match.kill(me.tank(), foe);
    const uint32_t died = match.battle.frame();
    match.run(1);
    EXPECT_EQ(me.names(mark),
              "PlayerEffect PlayerGettingShot BattleSpecialEvent DynamicGameInfo PlayerUserCmds");
    EXPECT_TRUE(me.all<XMO_BC_PlayerGettingShot>()[0]->canRebornPay);
    EXPECT_EQ(me.all<XMO_BC_BattleSpecialEvent>()[0]->subType, 0u);  // 0 announces the first kill

    // The request is sent twice, but it may bring only one rebirth.
    me.say(XMO_BC_RebornPay());
    me.say(XMO_BC_RebornPay());
    match.run(100);
    ASSERT_EQ(me.all<XMO_BC_PlayerReborn>().size(), 1u);
    EXPECT_TRUE(me.all<XMO_BC_PlayerReborn>()[0]->isPaid);
    // A paid rebirth comes in the frame after the death, before the tank would be dismissed, so no
    // dismissal may follow.
    EXPECT_EQ(me.all<XMO_BC_PlayerReborn>()[0]->frame, died + 1);
    EXPECT_TRUE(me.all<XMO_BC_PlayerDismiss>().empty());
    EXPECT_EQ(match.diamonds, 2u);

    match.kill(foe, me.tank());
    // This enemy killed the player before, which makes the kill a revenge.
    EXPECT_EQ(me.all<XMO_BC_BattleSpecialEvent>().back()->additionType, num(KILL_WAY_TYPE::REVENGE));
    match.kill(me.tank(), foe);
    EXPECT_FALSE(me.all<XMO_BC_PlayerGettingShot>().back()->canRebornPay);
    // The offer holds for the first death only. This request must be ignored, and the count of
    // diamonds must stay the same.
    me.say(XMO_BC_RebornPay());
    const uint32_t diedAgain = match.battle.frame();
    // 80 frames cover the whole regular course: dismissal 45 frames after the death and rebirth
    // after 75. The tank is then only a few frames old, which the next attempt to kill it relies
    // on.
    match.run(80);
    EXPECT_EQ(me.all<XMO_BC_PlayerDismiss>().back()->frame, diedAgain + 45);
    EXPECT_EQ(me.all<XMO_BC_PlayerReborn>().back()->frame, diedAgain + 75);
    EXPECT_EQ(match.diamonds, 2u);
    match.kill(me.tank(), foe);
    EXPECT_TRUE(me.tank().tank.alive) << "a reborn tank can't be harmed at first";
    ClientModel(me).expectAgreement(match.battle);
}

TEST(BattleServer, MinesArmLateAndSpareTheirOwnerAndDropsMustLandFirst) {
    Match match;
    auto [me, foe] = match.duel();
    me.stick.mineButton = me.stick.n2oButton = true;
    match.run(1);
    EXPECT_TRUE(me.all<XMO_BC_PlayerItem>().empty()) << "a drop can't be picked up before it has landed";

    match.battle.props.put(PropType::Mine, me.tank().position(), {.falls = true});
    // After exactly FALL_FRAMES the prop is still out of reach, and one more frame lets the tank
    // collect it.
    match.run(Props::FALL_FRAMES);
    EXPECT_EQ(me.tank().mines, 0u);
    match.run(1);
    me.stick.mineButton = true;
    // The tank stays on its own mine for 100 frames, and the mine must still be there.
    match.run(100);
    ASSERT_EQ(match.battle.props.mines().size(), 1u);

    match.battle.props.put(PropType::Boost, me.tank().position());
    match.run(1);
    me.stick.n2oButton = true;
    const uint32_t boosted = match.battle.frame();
    // Remembers where the mine lies before the boost carries the tank away from it.
    const Point mine = me.tank().position();
    match.run(160);
    EXPECT_GT(glm::distance(me.tank().position(), mine), 10)
        << "a boost must move the tank even if the stick is at rest";
    // The end is told 149 frames after the start, well within the 160 frames run.
    EXPECT_EQ(me.all<XMO_BC_PlayerEffect>().back()->frame, boosted + 149);
    foe.tank.hull.body().setPose(mine, 0);
    match.run(1);
    EXPECT_EQ(me.all<XMO_BC_PlayerGettingShot>().at(0)->type, 1u);

    foe.mines = 1;
    match.battle.props.layMine(foe);
    // The enemy must be moved first, because his new place is read from the player's tank before
    // that is put on the mine.
    foe.tank.hull.body().setPose(me.tank().position(), 0);
    me.tank().tank.hull.body().setPose(mine, 0);
    // The mine does no harm for ARMING_FRAMES, even with a tank on it, and goes off in the frame
    // after.
    match.run(Props::ARMING_FRAMES);
    EXPECT_EQ(me.tank().health(), 1);
    match.run(1);
    EXPECT_LT(me.tank().health(), 1);
}

TEST(BattleServer, EveryActiveSkillShowsItselfWorksAndEnds) {
    using namespace SkillId;
    struct Case {
        uint32_t skill;
        std::string shown;  // types of the effects that start: S for special effects, E for others
        // The enemy's and the player's hit points, compared with a shot without skills: -1 fewer, 1 more.
        int foe, own;
    };
    // The results of the first row, which changes no hit points, serve as the measure for the rows
    // after it. FireExtinguisher must therefore stay at the top.
    double plainFoe = 0, plainOwn = 0;
    for (const auto& [skill, shown, foeSign, ownSign] : std::vector<Case>{{FireExtinguisher, "", 0, 0},
                                                                          {HuntersMark, "S5 ", 0, 0},
                                                                          {RadarJammer, "S8 S9 ", 0, 0},
                                                                          {RepairKit, "S6 E5 ", 0, 1},
                                                                          {Coolant, "E6 ", 0, 0},
                                                                          {FieldWorkshop, "E8 ", 0, 1},
                                                                          {Airburst, "E10 ", -1, 0},
                                                                          {TacticalStrike, "S3 S4 ", -1, 0},
                                                                          {SmokeWall, "S7 ", 0, 1},
                                                                          {BattleDrill, "E11 ", -1, 0},
                                                                          {CarpetStrike, "S3 S4 ", -1, 0},
                                                                          {SeedCharge, "E12 S10 ", -1, 0}}) {
        SCOPED_TRACE(skill);
        Match match;
        auto [me, foe] = match.duel({{skill}});
        // The damage beforehand gives the repairing skills something to restore.
        match.battle.combat.hurt(me.tank(), foe, {Hit::Shell, 500, {}});
        const size_t mark = me.heard.size();
        me.stick.skillButton1 = me.stick.fireButton = true;
        match.run(2);
        // A second hit follows while the skill is at work, so that protection shows in the hit
        // points too.
        match.battle.combat.hurt(me.tank(), foe, {Hit::Shell, 100, {}});
        me.stick.skillButton1 = me.stick.skillButton3 = true;  // one is cooling down, the other is used up
        match.run(200);

        std::string starts, answers;
        for (size_t i = mark; i < me.heard.size(); ++i) {
            const auto* special = dynamic_cast<XMO_BC_SpecialEffect*>(me.heard[i].get());
            const auto* effect = dynamic_cast<XMO_BC_PlayerEffect*>(me.heard[i].get());
            const std::string name = special && special->is_start
                                         ? "S" + std::to_string(special->special_effect_type) + " "
                                     : effect && effect->value ? "E" + std::to_string(effect->type) + " "
                                                               : "";
            // An effect reported several times in a row is written once. An empty name adds
            // nothing, because any text ends with the empty one.
            if (!starts.ends_with(name)) starts += name;
        }
        for (const auto* answer : me.all<XMO_BC_CastSkillResponse>())
            answers += answer->cast_succeed ? 'y' : 'n';
        EXPECT_EQ(starts, shown);
        // The first press succeeds and the two later ones are refused, but each needs an answer.
        EXPECT_EQ(answers, "ynn");
        EXPECT_EQ(me.all<XMO_BC_SkillTrigged>().size(), 1u);
        EXPECT_EQ(me.all<XMO_BC_Skill_Over>().size(), 1u);
        if (skill == FireExtinguisher) plainFoe = foe.numbers.HP(), plainOwn = me.tank().numbers.HP();
        // Compares directions, not amounts: -1 demands fewer hit points than in the first row, 0
        // the same and 1 more.
        EXPECT_EQ(foe.numbers.HP() <=> plainFoe, foeSign <=> 0);
        EXPECT_EQ(me.tank().numbers.HP() <=> plainOwn, ownSign <=> 0);
        const ClientModel model(me);
        model.expectAgreement(match.battle);
        // After 200 frames no effect may be left on any tank in the client's picture.
        for (const auto& [id, tank] : model.tanks) EXPECT_TRUE(tank.lasting.empty());
    }
}

TEST(BattleServer, QuittingRemovesThePlayersTankAndGemsButALostConnectionLeavesARobot) {
    Match match({.type = LAND_WAR_4V4});
    FakeClient &stays = match.join(), &quits = match.join({{SkillId::TacticalStrike}, {SkillId::SecondMine}}),
               &drops = match.join();
    match.run(50);
    // Gives the quitting player something to lose: his team's picked score must be back at 0 once
    // his tank is gone.
    match.battle.combat.reward(quits.tank(), REWARD_TYPE::PICKED_BATTLE_SCORE, 6);
    // This mark on another tank refers to the quitting player's tank. Together with the strike and
    // the mine started next, it leaves the battle with things that still concern a tank about to
    // be removed.
    match.battle.combat.mark(stays.tank(), SKILL_SPECIAL_EFFECT_TYPE::HIGH_INJURY_FIRE, 60, quits.tank(), 10);
    quits.stick.skillButton1 = quits.stick.mineButton = true;
    match.run(2);
    const size_t mark = quits.heard.size();
    quits.say(XMO_BC_Quit());
    // The connection is lost right after the farewell. The player has already left, so this must
    // change nothing, and he must hear nothing more.
    match.battle.dropped(quits.ticket.role);
    EXPECT_EQ(quits.names(mark), "");
    EXPECT_TRUE(match.outcomes.at(quits.ticket.role).left);
    // The total is still eight, so the seat of the player who quit doesn't stay empty.
    EXPECT_EQ(match.battle.fighters.size(), 8u);
    EXPECT_EQ(match.battle.mode->teams[1].picked_battle_score, 0u);

    const Point lost = drops.tank().position();
    match.battle.dropped(drops.ticket.role);
    // Status 3 tells the others that the player lost his connection, and 0 below that he is back.
    EXPECT_EQ(stays.all<XMO_BC_PlayerStatus>().back()->status, 3u);
    match.run(100);
    // The tank has driven on without its player, so a robot must have taken over.
    EXPECT_GT(glm::distance(drops.tank().position(), lost), 10);
    // The client starts from nothing, as after a restart, so the model checked below rests only on
    // what the server sends to a returning player.
    drops.heard.clear();
    drops.answered = 0;
    drops.login();
    drops.start();
    EXPECT_EQ(stays.all<XMO_BC_PlayerStatus>().back()->status, 0u);
    match.run(100);
    ClientModel(stays).expectAgreement(match.battle);
    ClientModel(drops).expectAgreement(match.battle);

    // Somebody who is away when the battle ends counts as having left, unlike the player who
    // stayed.
    match.battle.dropped(drops.ticket.role);
    match.battle.finishClash();
    EXPECT_TRUE(stays.names().ends_with("Battlefield_Clash_Finish GameOver"));
    EXPECT_TRUE(match.outcomes.at(drops.ticket.role).left);
    EXPECT_FALSE(match.outcomes.at(stays.ticket.role).left);
}

struct Played {
    BATTLE_TYPE type;
    uint32_t map;
    int32_t batch;
    size_t tanks;
    // Says whether a team is expected to reach its target before the time is up. The test checks
    // this both ways.
    bool endsEarly;
};
// GoogleTest prints the parameter with this when a test fails, instead of its raw bytes.
void PrintTo(const Played& played, std::ostream* out) { *out << "type " << int(played.type); }
class ServedType : public testing::TestWithParam<Played> {};

// A robot drives the player's tank, which has skills. A second player joins halfway.
TEST_P(ServedType, IsFoughtOutAndAddsUpForEverybody) {
    const auto [type, map, batch, tanks, endsEarly] = GetParam();
    // Battles with a target get 9000 frames so that it can be reached, the others 2700. Both lie
    // below the 10,000 frames at which the loop gives up on a battle that doesn't end.
    Match match({.type = type, .map = map, .frames = endsEarly ? 9000 : 2700, .batch = batch}, num(type));
    FakeClient& me =
        match.join({{SkillId::BurstingShell, 5}, {SkillId::FieldWorkshop}, {SkillId::SeedCharge}}, 5);
    me.driver = std::make_unique<Robot>(match.battle, me.tank());
    match.run(601);
    match.join();
    while (!match.battle.over() && match.now < 10'000 * Battle::FRAME_MS) match.run(1);

    ASSERT_EQ(match.outcomes.size(), 2u);
    const Outcome& outcome = match.outcomes.at(me.ticket.role);
    EXPECT_EQ(outcome.standings.size(), tanks);
    EXPECT_EQ(match.battle.frame() < match.battle.mode->frames, endsEarly);
    EXPECT_TRUE(me.names().ends_with("PlayerUserCmds GameOver"));
    EXPECT_EQ(outcome.own().tally.score, me.tank().tally.score)
        << "the score must not change after the result";
    for (const FakeClient& client : match.clients) ClientModel(client).expectAgreement(match.battle);
    // The driven tank must not be corrected even once: the client's movement and the server's have
    // to agree throughout.
    EXPECT_TRUE(me.all<XMO_BC_PlayerMoveCorrect>().empty());

    int32_t kills = 0;
    for (const Standing& standing : outcome.standings) kills += standing.tally.kills;
    EXPECT_GT(kills, outcome.frame / (15 * FRAMES_PER_SECOND))
        << "a tank should fall at least every 15 seconds";
    if (type == FREE_FAK_FUND_TYPE || type == FREE_FAK_DIAMOND_TYPE) {
        const auto found = [&](const Standing& each) {
            return type == FREE_FAK_FUND_TYPE ? each.tally.fund : each.tally.diamonds;
        };
        // In these two types the standings are ranked by what was found, the largest amount first.
        EXPECT_TRUE(std::ranges::is_sorted(outcome.standings, std::greater(), found));
        EXPECT_GT(found(outcome.standings[0]), 0);
    }
    if (!endsEarly) return;
    // The client ends the battle when the standings show that a team has reached its target, so the last
    // standings must show this.
    const auto* rules = me.all<XMO_BC_StaticGameInfo_1_8_0>()[0];
    // Teams are numbered from 1 while the list starts at 0, hence the subtraction.
    const Team& winner = me.all<XMO_BC_DynamicGameInfo>().back()->infos.at(num(outcome.winner) - 1);
    // What counts depends on the type: kills in TANK_SEASON, win points in DOMINATION, and
    // otherwise the battle score plus the picked one.
    EXPECT_TRUE(type == TANK_SEASON ? winner.killed_cnt >= rules->deathmatchtarget
                : type == DOMINATION
                    ? winner.domination_win_point >= rules->domination_win_point_target
                    : winner.battle_score + winner.picked_battle_score >= rules->battle_score_target);
    EXPECT_EQ(outcome.won, me.tank().team() == outcome.winner);
}

// One row for each battle type under test. The last four have a target and end early. The number
// of the type becomes part of the test's name, so a single type can be run alone.
INSTANTIATE_TEST_SUITE_P(
    BattleServer, ServedType,
    testing::Values(Played{FREE_MULTI_PLAY_TYPE, 1, 1, 8, false},
                    Played{TEAM_MULTI_PLAY_TYPE, 2, 3, 8, false},
                    Played{FREE_FAK_DIAMOND_TYPE, 3, 1, 8, false}, Played{FREE_FAK_FUND_TYPE, 2, 1, 8, false},
                    Played{TANK_SEASON, 1, 3, 8, true}, Played{LAND_WAR_3V3V3, 2, 1, 9, true},
                    Played{LAND_WAR_4V4, 3, 1, 8, true}, Played{DOMINATION, 1, 1, 8, true}),
    [](const auto& row) { return "Type" + std::to_string(num(row.param.type)); });

TEST(BattleServer, TheZoneIsTakenContestedAndSnatchedInEachSidesWords) {
    Match match({.type = DOMINATION});
    FakeClient &blue = match.join(), &red = match.join();
    // Without their robots the other tanks don't drive into the zone, so only the two tanks placed
    // below decide who holds it.
    for (const auto& fighter : match.battle.fighters) fighter->robot.reset();
    const auto stand = [&](FakeClient& client, Point at, int seconds) {
        client.tank().tank.hull.body().setPose(at, 0);
        match.run(seconds * FRAMES_PER_SECOND);
    };
    // Strings the values of the zone's events together in the order heard, one digit for each
    // event.
    const auto told = [](const FakeClient& client) {
        std::string codes;
        for (const auto* event : client.all<XMO_BC_Event>()) {
            if (event->event_type == BATTLE_EVENT_TYPE::DOMINATION)
                codes += std::to_string(event->event_value);
        }
        return codes;
    };
    // The home position is read before the tank is moved, because the tank returns there later to
    // leave the zone.
    const Point centre = match.battle.ground.centre, home = blue.tank().position();
    stand(blue, centre + Point(4, 0), 12);
    // Both sides are now in the zone, at 4 units on either side of the centre. While it is
    // contested, blue must earn nothing more.
    stand(red, centre - Point(4, 0), 1);
    const uint32_t earned = match.battle.mode->teams[0].domination_win_point;
    match.run(60);
    EXPECT_GT(earned, 0u);
    EXPECT_EQ(match.battle.mode->teams[0].domination_win_point, earned);
    EXPECT_EQ(blue.all<XMO_BC_DynamicGameInfo>().back()->domination_state, 1u);
    // With blue gone, red has 16 seconds alone in the zone to take it over.
    stand(blue, home, 16);
    // Both sides hear of the same five events, but in codes of their own. Only the third, 7, is
    // the same for both.
    EXPECT_EQ(told(blue), "24783");
    EXPECT_EQ(told(red), "13794");

    match.kill(red.tank(), blue.tank());
    match.run(200);
    // Rebirths fall on a grid of 150 frames counted back from the end at 2700. Frame 1050 would
    // fit, since 1650 is 11 x 150.
    EXPECT_EQ((2700 - red.all<XMO_BC_PlayerReborn>().at(0)->frame) % 150, 0u)
        << "rebirths must follow the rounds that the HUD counts";
}

// Turns the gun to a point, and drives there if `drive` is set, until `done` returns true. Returns false if
// that never happens.
bool steer(Match& match, FakeClient& client, Point to, bool drive, const std::function<bool()>& done) {
    // Gives up after 600 frames, so that a target that can't be reached fails the test instead of
    // blocking it.
    for (int frames = 0; frames < 600 && !done(); ++frames) {
        // The remainder lies between -pi and pi, so the gun turns the shorter way round.
        const double off = std::remainder(
            angleOf(to - client.tank().position()) - client.tank().tank.aimAngle(), 2 * std::numbers::pi);
        // Adds how far the turret is out of line with the hull's front, because driving fast makes
        // sense only when both point to the target.
        const double askew = std::abs(off) + std::abs(client.tank().tank.turret.angDifferWithHead());
        // The turn grows with the error and reaches its full 30 at 0.15 radians. Forward, the tank
        // stands while it is more than 0.3 off, creeps at 2 until turret and hull are aligned, and
        // then drives at 30. It fires only when it isn't meant to drive, is aimed to within 0.01
        // and the gun is ready.
        client.stick.setJoystickState(int(std::clamp(off * 200, -30.0, 30.0)),
                                      !drive || std::abs(off) > 0.3 ? 0
                                      : askew < 0.2                 ? 30
                                                                    : 2,
                                      !drive && std::abs(off) < 0.01 && client.tank().numbers.canFire());
        match.run(1);
    }
    // Releases the stick, or the tank would go on driving or firing in the frames that the caller
    // runs next.
    client.stick.setJoystickState();
    return done();
}

bool reachesNextTarget(Match& match, FakeClient& client) {
    // The target is fixed before driving. Another one may be announced on arrival, so the removal
    // is compared with this id and not with the latest announcement.
    const auto* target = client.all<XMO_BC_RookieGuide_LightBow_Info>().back();
    return steer(match, client, {target->pos_x, target->pos_y}, true, [&] {
        const auto removed = client.all<XMO_BC_RookieGuide_LightBow_Remove>();
        return !removed.empty() && removed.back()->id == target->id;
    });
}

bool destroysMarkedTank(Match& match, FakeClient& client) {
    const Fighter& dummy =
        *match.battle.fighter(client.all<XMO_BC_RookieGuide_ArrowInfo_Notice>().back()->id);
    // The tank stays where it is and only turns and fires, which requires a free line to the
    // marked tank.
    return steer(match, client, dummy.position(), false, [&] { return !dummy.tank.alive; });
}

TEST(BattleServer, TheFirstLessonLeadsToThreeTargetsAndATank) {
    Match match({.type = ROOKIE_TYPE, .lesson = Lesson::First});
    FakeClient& me = match.join();
    match.run(700);
    // 700 frames bring 700 messages, one for each frame. The last 700 must all be of this type, so
    // nothing from the lesson may be among them.
    EXPECT_EQ(me.names(me.heard.size() - 700), "PlayerUserCmds")
        << "the lesson must not begin before the client asks for it";
    me.say(XMO_BC_RookieGuide_LightBow_Request());
    for (int target = 0; target < 3; ++target) ASSERT_TRUE(reachesNextTarget(match, me)) << target;
    EXPECT_EQ(me.all<XMO_BC_RookieGuide_LightBow_Info>().size(), 3u);
    ASSERT_TRUE(destroysMarkedTank(match, me));
    // Gives the marked tank time to be reborn. If it were still dead, the next check would succeed
    // without a shot.
    match.run(80);
    ASSERT_TRUE(destroysMarkedTank(match, me)) << "it must be possible to destroy the marked tank again";
    ClientModel(me).expectAgreement(match.battle);
    match.run(1);
    // The lesson is finished at this point, so losing the connection counts as a win and not as
    // leaving.
    match.battle.dropped(me.ticket.role);
    EXPECT_TRUE(match.outcomes.at(me.ticket.role).won);
    EXPECT_FALSE(match.outcomes.at(me.ticket.role).left);
    EXPECT_EQ(me.tank().tally.fund, 0) << "a lesson must not earn funds";
}

TEST(BattleServer, TheSecondLessonNeedsNoStickAtFirstAndOffersTheBoostUntilItIsUsed) {
    Match match({.type = ROOKIE_TYPE, .lesson = Lesson::Second});
    FakeClient& me = match.join();
    match.run(5);
    ASSERT_FALSE(me.all<XMO_BC_RookieGuide_ArrowInfo_Notice>().empty());
    // Fires without touching the stick, so the first target must already stand in front of the
    // gun.
    for (int shot = 0; shot < 2; ++shot) {
        me.stick.fireButton = true;
        match.run(5);
    }
    ASSERT_EQ(me.tank().tally.kills, 1);
    // The boost may not be offered before the second target is destroyed as well.
    EXPECT_TRUE(me.all<XMO_BC_PropInfo>().empty());
    EXPECT_FALSE(match.battle.aiming().sight(me.tank().tank))
        << "the second target must not be in the sight at first";
    ASSERT_TRUE(destroysMarkedTank(match, me));
    // The first boost is picked up but not used, so a second one must be offered within 160
    // frames. In the second round the request is sent, and after another 160 frames there must be
    // no third.
    for (const uint32_t held : {1, 2}) {
        ASSERT_EQ(me.all<XMO_BC_PropInfo>().size(), held);
        const auto* boost = me.all<XMO_BC_PropInfo>().back();
        ASSERT_TRUE(
            steer(match, me, {boost->pos_x, boost->pos_y}, true, [&] { return me.tank().boosts == held; }));
        if (held == 2) me.say(XMO_BC_RookieGuide_LightBow_Request());
        match.run(160);
    }
    EXPECT_EQ(me.all<XMO_BC_PropInfo>().size(), 2u);
    ASSERT_TRUE(reachesNextTarget(match, me));
    ClientModel(me).expectAgreement(match.battle);
}

TEST(BattleServer, EveryPlaceOfEveryMapIsFreeAndLeadsToTheMiddle) {
    for (const uint32_t map : {1, 2, 3}) {
        const Ground& ground = Ground::of(map);
        for (const auto& base : ground.ringBases) {
            ASSERT_GE(base.size(), 3u) << map;
            // Allows a difference of 15 units from the first team's base, so that no team has a
            // much shorter way to the centre.
            EXPECT_NEAR(glm::distance(base[0].position, ground.centre),
                        glm::distance(ground.ringBases[0][0].position, ground.centre), 15)
                << "the teams' bases are at different distances from the centre of map " << map;
        }
        for (const auto* places :
             {&ground.places, &ground.ringBases[1], &ground.ringBases[2], &ground.layout.propSpawnPoints}) {
            for (const SpawnPoint& place : *places) {
                SCOPED_TRACE(testing::Message()
                             << "map " << map << " at " << place.position.x << ", " << place.position.y);
                Point from = place.position;
                const auto path = ground.path(from, ground.centre);
                // The path is stored with its first step last, so it is read from the back. Each
                // stretch starts where the one before ended, and all must be drivable with the
                // margin of 2.
                for (auto step = path.rbegin(); step != path.rend(); from = *step++)
                    ASSERT_TRUE(ground.isDrivable(from, *step, 2));
            }
        }
    }
}

}  // namespace
