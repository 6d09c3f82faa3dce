/*
 * Drives the real client's battle world with a scripted server. Each test builds a
 * `ScriptedBattle`, enters a battle, feeds it server messages and advances it tick by tick, then
 * compares the world's state, the commands sent or the calls that the fakes recorded. Two clocks
 * matter throughout: `localGameFrame`, at which the player's own keys become commands, and
 * `remoteGameFrame`, at which the replay of server events stands. The replay moves on only as far
 * as frames have been confirmed. Reading with `sent()` or `shown()` also empties the record, so
 * the order of these calls is part of a test.
 */
#include <gtest/gtest.h>

#include "battle/Parachute.h"
#include "battle/Prop.h"
#include "field/NetPackager.h"
#include "game/player/PlayerProfile.h"
#include "net/QXNetworkMonitor.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "tests/battle/ScriptedBattle.h"
#include "world/Map.h"

namespace {

constexpr int32_t Me = ScriptedBattle::Me, Foe = ScriptedBattle::Foe, Third = ScriptedBattle::Third;
constexpr double Away = ScriptedBattle::Away;
using Numbers = std::vector<int32_t>;

// Unpacks the command batches received since the last call to `sent()` into one list, in the order
// of arrival. Since `sent()` empties the record and drops other messages, some tests call this
// just to discard earlier commands.
std::vector<UserCmd> commandsSent(ScriptedBattle& battle) {
    std::vector<UserCmd> all;
    for (const auto& batch : battle.sent<XMO_BC_PlayerUserCmds>()) {
        const UserCmds commands = NetPackager::unpackUserCmds(batch.vector.at(0), batch.frame);
        all.insert(all.end(), commands.userCmds().begin(), commands.userCmds().end());
    }
    return all;
}

// Returns by how much `frame` grows in each of the next ticks.
Numbers pace(ScriptedBattle& battle, const int32_t& frame, int ticks) {
    Numbers steps;
    for (int i = 0; i < ticks; ++i) {
        // `frame` is a reference into the running battle, so it has a new value after the tick.
        // Passing a copy would make every step 0.
        const int32_t before = frame;
        battle.tick();
        steps.push_back(frame - before);
    }
    return steps;
}

// The key is still down during the tick and is released after it, so a caller who wants two
// separate presses runs another tick in between.
void tap(ScriptedBattle& battle, uint32_t key) {
    battle.game.key(key, true);
    battle.tick();
    battle.game.key(key, false);
}

// The damage of 150 exceeds the 100 HP that the tanks start with. `rebornTime` and `canRebornPay`
// come back as the arguments of the recorded "dead(5,1)".
void kill(ScriptedBattle& battle, uint32_t victim, uint32_t shooter) {
    battle.tellAndTick(MSG(XMO_BC_PlayerGettingShot, m.id = victim, m.byWhoId = shooter, m.dp = 150,
                           m.shock = 1, m.rebornTime = 5, m.canRebornPay = 1));
}

TEST(GameplayWorld, AdjustsItsFrameCountToTheServersOnlyWithoutPlayerInput) {
    ScriptedBattle battle;
    battle.enter();
    QXNetworkMonitor::instance()->clear();  // sets the ping to 0
    const int32_t& local = battle.frames().localGameFrame;
    // `local` is read when the message is made, so `ahead` counts from the client's present frame.
    const auto serverIsAt = [&](int32_t ahead) {
        battle.tell(MSG(XMO_BC_FrameSync, m.frame = local + ahead));
    };

    serverIsAt(2);
    // Four ticks give 6 frames: one for each tick plus the 2 by which the server was ahead. The
    // first tick still runs at the normal pace.
    EXPECT_EQ(pace(battle, local, 4), (Numbers{1, 2, 2, 1}));
    const int32_t tolerance = QXNetworkMonitor::instance()->localSlowFaultTolerantFrame();
    serverIsAt(-tolerance);
    // A client that is ahead by the full tolerance stands still until the server has come nearer.
    EXPECT_EQ(pace(battle, local, 2), (Numbers{0, 0}));
    serverIsAt(1 - tolerance);  // the server is near enough, so the client no longer waits for it
    EXPECT_EQ(pace(battle, local, 2), (Numbers{1, 1}));

    // With a key held down, the pace must stay at one frame per tick. The difference isn't lost:
    // it waits in `localNeedQuickPlayFrames`, as 5 or as -9.
    battle.game.key('W', true);
    for (const int32_t ahead : {5, -9}) {
        QXNetworkMonitor::instance()->clear();
        serverIsAt(ahead);
        EXPECT_EQ(pace(battle, local, 3), (Numbers{1, 1, 1}));
        EXPECT_EQ(battle.world().localNeedQuickPlayFrames, ahead);
    }
}

TEST(GameplayWorld, ReplaysTheOthersAsFarAsCommandsHaveComeAndCatchesUpAfterASecond) {
    ScriptedBattle battle;
    battle.enter();
    const int32_t& remote = battle.frames().remoteGameFrame;
    battle.tick(30);
    // Thirty ticks have passed, but no commands have come, so the replay still stands at its
    // starting frame.
    EXPECT_EQ(remote, 100);

    // The enemy's commands for the frames 98 to 101. The first two are ignored, since their frames are over.
    // Only the last one is sent with the tank's position.
    UserCmds commands;
    for (int32_t frame = 98; frame < 102; ++frame) {
        UserCmd command(frame);
        command.joystickY = 30;
        command.moveState = MoveState{.pos = {Away, Away + 50}};
        commands.addUserCmd(command);
    }
    battle.tell(*NetPackager::packPlayerUserCmds(Foe, commands));
    EXPECT_EQ(battle.tank(Foe).checkUserCmds.length(), 2u);
    // The frames 100 and 101 have commands and are replayed; then the replay stops for lack of
    // more.
    EXPECT_EQ(pace(battle, remote, 4), (Numbers{1, 1, 0, 0}));
    const glm::dvec2 driven = battle.tank(Foe).position();
    EXPECT_GT(driven.y, Away);
    // The last command puts the tank 50 units ahead, yet after its frame the tank has moved by
    // less than one. The position sent isn't taken over at once, but it is reached later, once the
    // replay goes on.
    EXPECT_LT(driven.y, Away + 1);
    battle.tick(3);
    EXPECT_EQ(battle.tank(Foe).position(), driven);  // the enemy waits for more commands, but keeps his speed
    EXPECT_GT(battle.tank(Foe).hull.body().velocity().y, 0);

    // This is far beyond what the test replays, so from here on only the pace limits the replay,
    // not missing commands.
    battle.confirmFramesUpTo(2000);
    // Sixteen ticks run at the normal pace before the replay doubles it, which makes 22 frames in
    // 19 ticks.
    Numbers expected(16, 1);
    expected.insert(expected.end(), {2, 2, 2});
    EXPECT_EQ(pace(battle, remote, 19), expected);
    EXPECT_NEAR(battle.tank(Foe).position().y, Away + 50, 0.01);
    battle.tick(60);
    // Catching up ends at the tolerated lag, not at 0.
    EXPECT_EQ(battle.frames().lag(), QXNetworkMonitor::instance()->remoteQuickFaultTolerantFrame());
}

TEST(GameplayWorld, TakesACorrectionAndThenIgnoresTheKeysForFourteenTicks) {
    ScriptedBattle battle;
    battle.enter();
    battle.game.key('W', true);
    // No tick follows before the checks, so the correction must take effect on arrival and not
    // wait for the replay.
    battle.tell(MSG(XMO_BC_PlayerMoveCorrect, m.pos_x = -Away, m.ang = 1));
    // Fetching the sent messages doesn't advance the clock, so the acknowledgement must carry
    // exactly this frame.
    const uint32_t frame = battle.frames().localGameFrame;
    EXPECT_EQ(battle.tank().displayPosition(), glm::dvec2(-Away, 0));
    EXPECT_EQ(battle.sent<XMO_BC_PlayerMoveCorrectAck>().at(0).frame, frame);
    battle.tick(16);
    // W is down all the time. Commands are still sent during the pause, but with 0 for the drive:
    // 14 of them, then two with the full 30.
    Numbers drive, expected(14, 0);
    for (const UserCmd& command : commandsSent(battle)) drive.push_back(command.joystickY);
    expected.insert(expected.end(), {30, 30});
    EXPECT_EQ(drive, expected);
}

TEST(GameplayWorld, SendsBatchesOfOneToSixCommandsWhateverTheHallHasSet) {
    ScriptedBattle battle;
    battle.enter();
    // Pairs the hall's setting with the batch size that must result: 0 is raised to 1, 3 is kept
    // and 99 is cut to 6.
    for (const auto& [setting, size] : {std::pair{0u, 1u}, {3u, 3u}, {99u, 6u}}) {
        while (battle.frames().localGameFrame % 6) battle.tick();
        // Drops what was sent while the loop above moved to a multiple of six. From there, 12
        // ticks hold a whole number of batches of each size.
        battle.sent<XMO_BC_PlayerUserCmds>();
        Configuration::serverSetting.CLIENT_USER_CMD_BATCH_CNT = setting;
        battle.tick(12);
        const auto batches = battle.sent<XMO_BC_PlayerUserCmds>();
        // Twelve commands make 12, 4 or 2 batches.
        ASSERT_EQ(batches.size(), 12 / size);
        for (const auto& batch : batches) {
            // A command takes three numbers, so a batch of six has 18. The tank's position is
            // added only to a batch whose frame is a multiple of six.
            EXPECT_EQ(batch.vector.at(0).cmdVec.size(), 3 * size);
            EXPECT_EQ(batch.vector.at(0).moveVec.size(), batch.frame % 6 == 0 ? 1u : 0u);
        }
    }
}

TEST(GameplayWorld, TurnsKeysIntoCommandsAndEachPressIntoOne) {
    ScriptedBattle battle;
    battle.enter();
    battle.game.key('A', true);
    battle.tick(6);
    // While both keys are down, the steering starts anew in each tick, so its value doesn't grow.
    battle.game.key('D', true);
    battle.tick(2);
    battle.game.key('A', false), battle.game.key('D', false);
    battle.tick(2);
    Numbers turn;
    for (const UserCmd& command : commandsSent(battle)) turn.push_back(command.joystickX);
    // The first six values are from A alone and grow, the next two are from both keys, and the
    // last two come after the release.
    EXPECT_EQ(turn, (Numbers{2, 4, 6, 8, 9, 11, -2, -2, 0, 0}));

    // In this tick, the player's tank makes two steps, so two commands are sent. Only the first one contains
    // the shot and the skill. The mine key does nothing, since the tank has no mine.
    battle.tank().joystick()->fitSkills(
        {MSG(XMO_BC_PlayerSkillInfo_skills_skill, m.skill_type = 4, m.skill_level = 1, m.skill_number = 2)});
    battle.world().localNeedQuickPlayFrames = 1;
    // The extra step comes one tick late, as in the first test, so this tick passes before the
    // keys go down. The next one makes two steps.
    battle.tick();
    commandsSent(battle);
    for (const uint32_t key : {' ', 'Q', 'E', '2'}) battle.game.key(key, true);
    battle.tick();
    const auto both = commandsSent(battle);
    ASSERT_EQ(both.size(), 2u);
    EXPECT_TRUE(both[0].fireButton && both[0].skillButton2 && both[0].scopeMode && !both[0].mineButton);
    // The scope is a lasting state and so appears in both commands, while a shot or a skill
    // belongs to a single one.
    EXPECT_TRUE(!both[1].fireButton && !both[1].skillButton2 && both[1].scopeMode);
    EXPECT_TRUE(battle.tank().scopeMode());

    // On a slow machine, a key may be pressed and released before the game reads the keys.
    battle.game.key(' ', false);
    battle.tick(30);
    commandsSent(battle);
    battle.game.key(' ', true), battle.game.key(' ', false);
    battle.tick(2);
    // Two ticks have run, but the short press must give exactly one shot: neither none nor one per
    // tick.
    EXPECT_EQ(std::ranges::count(commandsSent(battle), true, &UserCmd::fireButton), 1);

    // The extra tick with the key up separates the presses. There are five of them, more than the
    // magazine has shells.
    for (int shot = 0; shot < 5; ++shot) tap(battle, ' '), battle.tick();
    // The magazine holds four shells, and one has just been fired.
    EXPECT_EQ(std::ranges::count(commandsSent(battle), true, &UserCmd::fireButton), 3);

    // Two boosts are in stock, so an empty stock can't be the reason why the second press does
    // nothing.
    battle.tellAndTick(
        MSG(XMO_BC_PlayerItem, m.id = Me, m.item = num(BATTLE_ITEM_TYPE::N2O), m.gain = 1, m.cnt = 2));
    // The second press is ignored, since a boost is running.
    tap(battle, 'R'), battle.tick(), tap(battle, 'R');
    EXPECT_EQ(std::ranges::count(commandsSent(battle), true, &UserCmd::n2oButton), 1);
    // The boost raises the factor by half: 15 * 1.5 = 22.5. After 150 ticks it has run out, and
    // the factor is back at 15.
    EXPECT_EQ(battle.tank().numericalObject.lineAccFactor, 22.5);
    battle.tick(150);
    EXPECT_EQ(battle.tank().numericalObject.lineAccFactor, 15);
}

TEST(GameplayWorld, AppliesEventsWhenTheReplayReachesThem) {
    ScriptedBattle battle;
    // The replay stays at frame 100 during this loop, so the player's own clock runs ahead of it.
    battle.enter();
    while (battle.frames().localGameFrame < 110) battle.tick();
    const auto explode = [&](uint32_t id, uint32_t frame, double distance) {
        battle.tell(MSG(XMO_BC_Explosion, m.id = id, m.frame = frame, m.distance = distance));
    };
    // Two events share frame 104 and must keep their order of arrival. Frame 50 is already over,
    // so that event is due at once, and no player has the id 9, so the last one must leave no
    // trace.
    explode(Third, 104, 0), explode(Foe, 104, 0), explode(Foe, 50, 0), explode(9, 101, 0);
    // The player's own shells explode up to ten frames earlier than the server says. The shorter their
    // flight, the earlier they explode.
    explode(Me, 105, 250), explode(Me, 105, 0), explode(Me, 105, 900);
    battle.tick(5);
    // Nothing has been confirmed yet, so even the overdue explosion has to wait.
    EXPECT_EQ(battle.shown(), "");
    battle.confirmFramesUpTo(106);
    battle.tick(8);
    // The player's three shells all came with frame 105. Without any flight the shell explodes at
    // 100, where the replay stands, with a distance of 250 at 102, and with 900 at 105 as the
    // server said.
    EXPECT_EQ(battle.shown(),
              "explosion(2,100) explosion(1,100) explosion(1,102) explosion(3,104) explosion(2,104) "
              "explosion(1,105) ");
}

TEST(GameplayWorld, LetsATankDiePayAndComeBack) {
    ScriptedBattle battle;
    battle.enter();
    // This effect halves the default cooldown of 60 frames to 30, which is checked again after the
    // rebirth.
    battle.tellAndTick(MSG(XMO_BC_PlayerEffect, m.id = Me, m.type = 2, m.value = 1, m.leftFrames = 90));
    EXPECT_EQ(battle.shown(), "HUD_FIRE_SPEED() ");
    // The second hit finds the tank already dead. It must add neither a death nor a kill, and must
    // not open the dialog again.
    kill(battle, Me, Foe), kill(battle, Me, Third);
    EXPECT_EQ(battle.shown(), "dead(5,1) ");
    EXPECT_EQ(battle.tank().numericalObject.HP(), 0);
    EXPECT_EQ(battle.tank().statisticObject.deadCnt, 1);
    EXPECT_EQ(battle.tank(Foe).statisticObject.killedCnt, 1);
    EXPECT_EQ(battle.tank(Third).statisticObject.killedCnt, 0);

    commandsSent(battle);
    battle.game.key('W', true);
    tap(battle, ' ');
    const UserCmd ofTheDead = commandsSent(battle).at(0);
    EXPECT_TRUE(ofTheDead.joystickY == 0 && !ofTheDead.fireButton);
    // `revive` is the callback that the HUD received with the death dialog; calling it stands for
    // the player's choice to pay.
    battle.revive();
    EXPECT_EQ(battle.sent<XMO_BC_RebornPay>().size(), 1u);

    battle.tellAndTick(MSG(XMO_BC_PlayerReborn, m.id = Me, m.pos_x = -Away, m.isPaid = 1));
    // The acknowledgement carries the client's own frame, not the replay's frame in which the
    // rebirth was told.
    EXPECT_EQ(battle.sent<XMO_BC_PlayerRebornAck>().at(0).frame, uint32_t(battle.frames().localGameFrame));
    EXPECT_EQ(battle.shown(), "dismiss() ");
    // The 5 is the price that `ScriptedBattle` sets as `rebornPayMoney`.
    EXPECT_EQ(battle.world().roleDiamond, me().xAttributeInfo()->money - 5);
    EXPECT_TRUE(battle.tank().isAlive());
    EXPECT_EQ(battle.tank().position(), glm::dvec2(-Away, 0));
    EXPECT_EQ(battle.tank().numericalObject.HP(), 100);
    // The effects that change the fire rate are kept, since the player has paid for the rebirth.
    EXPECT_EQ(battle.tank().numericalObject.fireCoolDownFrames, 30);

    // The tank dies all the same, but without a known shooter its HP stay at 100.
    kill(battle, Foe, 9);  // the player who fired has left the battle
    EXPECT_FALSE(battle.tank(Foe).isAlive());
    EXPECT_EQ(battle.tank(Foe).numericalObject.HP(), 100);
}

TEST(GameplayWorld, CountsAndShowsGainsByTheKindOfBattle) {
    using enum BATTLE_TYPE;
    using enum REWARD_TYPE;
    // One row of the table: the gain sent, the HUD call it must cause, and the icon the tank
    // carries afterwards. The icon is a lasting state, so a row may expect one that an earlier row
    // has brought.
    struct Gain {
        REWARD_TYPE type;
        const char* shown;
        HEAD_ICON_TYPE carried;
    };
    // The same gain differs by battle type: diamonds give the tank an icon only in the first type,
    // picked points only in the second.
    const std::pair<BATTLE_TYPE, std::vector<Gain>> cases[] = {
        {FREE_FAK_DIAMOND_TYPE,
         {{FUND, "number.fund(3) ", HEAD_ICON_TYPE::NULL_},
          {DIAMOND, "number.diamond(3) ", HEAD_ICON_TYPE::DIAMOND},
          {PICKED_BATTLE_SCORE, "", HEAD_ICON_TYPE::DIAMOND}}},
        {LAND_WAR_4V4,
         {{DIAMOND, "number.diamond(3) ", HEAD_ICON_TYPE::NULL_},
          {SCORE, "number.score(3) ", HEAD_ICON_TYPE::NULL_},
          {FUEL, "number.fuel(3) ", HEAD_ICON_TYPE::NULL_},
          {PICKED_BATTLE_SCORE, "number.picked_battle_point(3) ", HEAD_ICON_TYPE::GEM}}}};
    ScriptedBattle battle;
    for (const auto& [type, gains] : cases) {
        battle.enter(type);
        for (const Gain& gain : gains) {
            battle.tellAndTick(
                MSG(XMO_BC_PlayerReward, m.playerID = Me, m.rewardType = num(gain.type), m.value = 3));
            EXPECT_EQ(battle.shown(), gain.shown);
            EXPECT_EQ(battle.tank().headIcon(), gain.carried);
        }
        // Another player's gain must not appear on this player's HUD. His 7 points of score also
        // exceed the player's own, which makes the ranking below a real test.
        battle.tellAndTick(
            MSG(XMO_BC_PlayerReward, m.playerID = Foe, m.rewardType = num(SCORE), m.value = 7));
        EXPECT_EQ(battle.shown(), "");
        // The ranking follows the column that the scoreboard shows: points or diamonds, not the score.
        EXPECT_EQ(battle.world().updatePlayersRank().at(0)->id, Me);
        battle.leave();
    }
}

TEST(GameplayWorld, IgnoresWhatOnlyANewerServerKnows) {
    ScriptedBattle battle;
    battle.enter();
    const uint32_t health = battle.tank().numericalObject.HP();
    // Unknown types are sent with a value and with 0, since both cases must be harmless.
    for (const double value : {5., 0.})
        battle.tellAndTick(
            MSG(XMO_BC_PlayerEffect, m.id = Me, m.type = num(EFFECT_TYPE::MAX_EFFECT_TYPE), m.value = value));
    for (const uint32_t gain : {1, 0})
        battle.tellAndTick(MSG(XMO_BC_PlayerItem, m.id = Me, m.item = 99, m.gain = gain, m.cnt = 2));
    // One unknown effect must not spoil the rest of the message: its HP of 70 still have to
    // arrive.
    battle.tellAndTick(MSG(XMO_BC_DynamicPlayerInfo, m.id = Third, m.isAlive = 1, m.HP = 70,
                           m.effectTable.resize(1),
                           m.effectTable[0].type = num(EFFECT_TYPE::MAX_EFFECT_TYPE)));
    EXPECT_EQ(battle.tank(Third).numericalObject.HP(), 70u);
    EXPECT_EQ(battle.tank().numericalObject.HP(), health);
}

TEST(GameplayWorld, KeepsRankingAndTeamsWhileTanksComeAndGo) {
    ScriptedBattle battle;
    battle.tanks[2].team = 3;
    // The teams come out of order on purpose, and each of the three tanks has a team of its own.
    battle.initialGameInfo.infos = {
        {.serial = 3, .team_id = 3}, {.serial = 1, .team_id = 1}, {.serial = 2, .team_id = 2}};
    battle.enter(BATTLE_TYPE::DOMINATION);
    GameplayWorld& world = battle.world();
    const auto ranking = [&] {
        Numbers ids;
        for (const auto* tank : world.updatePlayersRank()) ids.push_back(tank->id);
        return ids;
    };
    kill(battle, Me, Third);
    // Third has a kill, Foe has nothing and the player has a death.
    EXPECT_EQ(ranking(), (Numbers{Third, Foe, Me}));

    // The joiner copies the player's own tank, so he is in team 1 and gets its blue flag.
    auto joiner = battle.tanks[0];
    joiner.id = 4, joiner.isOwer = 0, joiner.tankSkinID = 999, joiner.tankDecalID = joiner.tankPatternID = 1;
    for (const uint32_t part : {2, 4}) joiner.show_infos.push_back(MSG(XMO_BC_Show_Info, m.type = part));
    battle.tell(joiner);
    const TankInfo& look = battle.tank(4).tankInfo;
    // The pattern 1 is kept, the decal 1 is reset to 0, and the skin 999 is replaced.
    EXPECT_TRUE(look.tankPatternID == 1 && look.tankDecalID == 0 && look.tankSkinID != 999);
    EXPECT_EQ(battle.tank(4).flag, FLAG_TYPE::BLUE_FLAG);
    EXPECT_EQ(battle.tank(Foe).flag, FLAG_TYPE::RED_FLAG);
    // A joiner is ranked only once his dynamic data have come, so there are still three entries.
    EXPECT_EQ(ranking().size(), 3u);
    battle.tellAndTick(MSG(XMO_BC_DynamicPlayerInfo, m.id = 4, m.isAlive = 1));
    EXPECT_EQ(ranking(), (Numbers{Third, Foe, 4, Me}));

    battle.tellAndTick(MSG(XMO_BC_PlayerStatus, m.id = Foe, m.status = 1));
    EXPECT_EQ(ranking(), (Numbers{Third, 4, Me}));
    // Foe was the only one in team 2, so it disappears with him. The remaining teams are numbered
    // anew: team 3 moves from serial 3 to 2.
    EXPECT_FALSE(world.getTeam(2));
    EXPECT_EQ(world.getTeam(1)->serial, 1u);
    EXPECT_EQ(world.getTeam(3)->serial, 2u);

    // When the player himself is reported as gone, the battle is over for him, and confirming the
    // message leads back to the lobby.
    battle.tellAndTick(MSG(XMO_BC_PlayerStatus, m.id = Me, m.status = 1));
    EXPECT_TRUE(world.gameOver());
    battle.game.see("NEW_GAMESTEP_BATTLE_NET_ERROE");
    battle.game.press("yes");
    battle.game.awaitState(StateType::ExhibitionState);
}

TEST(GameplayWorld, AcceptsAPlayerWhoReturnsBeforeTheReplayHasRemovedHim) {
    for (const int32_t away : {0, 2}) {  // the number of frames in which the player is absent
        SCOPED_TRACE(away);
        ScriptedBattle battle;
        battle.enter();
        // If the replay stands at 100, the enemy leaves at 103 and is back at 103 or at 105.
        const int32_t now = battle.frames().remoteGameFrame, back = now + 3 + away;
        battle.tell(MSG(XMO_BC_PlayerStatus, m.id = Foe, m.status = 1, m.frame = now + 3));
        battle.tell(battle.tanks[1]);
        battle.tell(MSG(XMO_BC_DynamicPlayerInfo, m.id = Foe, m.isAlive = 1, m.HP = 100, m.frame = back,
                        m.pos_x = Away, m.pos_y = Away));
        // Commands cover the frames before he leaves and those after his return, but not the gap.
        // The later ones must survive the removal of his old tank.
        for (const auto& [from, to] : {std::pair(now, now + 3), {back, now + 20}}) {
            UserCmds commands;
            for (int32_t frame = from; frame < to; ++frame) commands.addUserCmd(UserCmd(frame));
            battle.tell(*NetPackager::packPlayerUserCmds(Foe, commands));
        }
        battle.tick(8);
        ASSERT_TRUE(battle.world().getPlayer(Foe));
        EXPECT_TRUE(battle.tank(Foe).isActive());
        // At replay frame 108, for example, about 12 of the commands up to 119 must still be
        // waiting.
        EXPECT_NEAR(battle.tank(Foe).checkUserCmds.length(), now + 20 - battle.frames().remoteGameFrame, 1);
    }
}

TEST(GameplayWorld, EndsByTheRuleOfItsType) {
    using enum BATTLE_TYPE;
    using Team = GameplayWorld::Team;
    // `almost` must not end a battle of this type, while `there` must.
    struct Case {
        BATTLE_TYPE type;
        Team almost, there;
    };
    ScriptedBattle battle;
    // The targets are set in `ScriptedBattle`: 20 kills, 100 points or 50 domination points.
    // Scores that don't count for a type are set high in `almost`, and 60 + 40 shows that picked
    // points are added.
    for (const auto& [type, almost, there] :
         {Case{TANK_SEASON, {.killed_cnt = 19, .battle_score = 999}, {.killed_cnt = 20}},
          Case{LAND_WAR_3V3V3,
               {.killed_cnt = 99, .battle_score = 99},
               {.battle_score = 60, .picked_battle_score = 40}},
          Case{DOMINATION, {.domination_win_point = 49}, {.domination_win_point = 50}}}) {
        battle.enter(type);
        for (const Team* team : {&almost, &there}) {
            battle.tell(MSG(XMO_BC_DynamicGameInfo, m.infos = {{}, *team}));
            // The client ignores this message: only the score ends the battle.
            battle.tell(XMO_BC_GameOver());
            battle.tick(2);
            EXPECT_EQ(battle.shown(), team == &there ? "setGameOver() " : "");
        }
        // The clock stops and no time is left, although the battle's 3000 frames are far from
        // over.
        EXPECT_EQ(pace(battle, battle.frames().localGameFrame, 1), Numbers{0});
        EXPECT_EQ(battle.frames().gameLeftTime(), 0);
        battle.leave();
    }
}

TEST(GameplayWorld, HandlesDropsPickupsAndMines) {
    ScriptedBattle battle;
    battle.enter();
    GameplayWorld& world = battle.world();
    battle.tellAndTick(MSG(XMO_BC_PropInfo, m.id = 7, m.type = 14, m.flysec = 1));
    battle.tellAndTick(MSG(XMO_BC_PropInfo, m.id = 8, m.type = 11));  // a type that has no model
    battle.tellAndTick(MSG(XMO_BC_MineInfo, m.id = 9));
    // No further frames are confirmed, so the replay stands still in these ticks, yet the drop
    // goes on falling: it still hangs on its parachute after these 11 ticks and is an item 3 ticks
    // later.
    battle.tick(11);
    EXPECT_TRUE(dynamic_cast<Parachute*>(world.getEntity(7)));
    battle.tick(3);
    EXPECT_EQ(dynamic_cast<Prop&>(*world.getEntity(7)).type, "superprop");

    const uint32_t frame = battle.frames().remoteGameFrame;
    // An item for the player, one for the enemy, a mine, and an id that doesn't exist.
    for (const auto& [id, by] : {std::pair{7, Me}, {8, Foe}, {9, Me}, {10, Me}})
        battle.tell(MSG(XMO_BC_EntityEvent, m.frame = frame, m.id = id, m.playerID = by, m.eventType = 2));
    EXPECT_FALSE(world.getEntity(7));  // the item that the player took disappears at once
    // The other item and the mine remain until the replay runs the frame of their events.
    EXPECT_EQ(world.entitiyTable().size(), 2u);
    battle.confirmFramesUpTo(frame + 1);
    battle.tick();
    EXPECT_TRUE(world.entitiyTable().empty());
}

TEST(GameplayWorld, HidesAnEnemyInABushUntilItFiresOrIsNear) {
    ScriptedBattle battle;
    battle.enter();
    const glm::dvec2 bush = battle.world().map()->layout().brushwoodPoints.at(0).position;
    // Puts both tanks in place anew and updates the display, which is what decides whether the
    // enemy is hidden.
    const auto seenFrom = [&](glm::dvec2 place) {
        battle.tank(Foe).restoreMoveState({.pos = bush});
        battle.tank().restoreMoveState({.pos = place});
        battle.world().updateDisplay(0);
        return !battle.tank(Foe).isHidden;
    };
    const glm::dvec2 far(Away, Away);
    EXPECT_FALSE(seenFrom(far));
    // The enemy is seen from 29 units away but no longer from 31.
    EXPECT_TRUE(seenFrom(bush + glm::dvec2(29, 0)));
    EXPECT_FALSE(seenFrom(bush + glm::dvec2(31, 0)));

    seenFrom(far);
    const int32_t shot = battle.frames().remoteGameFrame;
    battle.tellAndTick(MSG(XMO_BC_Explosion, m.id = Foe));
    // The shot reveals the enemy for 60 frames of the replay; at 61 he is hidden again. The ages
    // must rise, since the replay can't go back.
    for (const int32_t age : {60, 61}) {
        battle.confirmFramesUpTo(shot + age);
        battle.tick(61);
        EXPECT_EQ(seenFrom(far), age == 60);
    }
}

}  // namespace
