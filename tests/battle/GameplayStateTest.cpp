/*
 * Takes the client through loading, playing and leaving a battle against a scripted server.
 * ScriptedBattle plays that server with its own settings and tanks, so a test changes them before
 * it loads the battle, and can read afterwards what the client has sent. Failures have to end with
 * a message and a way back, usually to the lobby, and several tests then start another battle in
 * the same game to show that nothing was left behind.
 */
#include <gtest/gtest.h>

#include <ranges>

#include "app/GameplayLoaderState.h"
#include "engine/particle/ParticleXmlParser.h"
#include "engine/resource/EngineSettings.h"
#include "engine/resource/TextureResource.h"
#include "game/matching/BattleManager.h"
#include "net/DataType.h"
#include "shell/StateController.h"
#include "tests/battle/ScriptedBattle.h"

namespace {

void confirmAndAwaitLobby(Game& game, const std::string& text) {
    game.see(text);
    game.press("yes");
    game.awaitState(StateType::ExhibitionState);
    game.settle();
}

TEST(GameplayLoaderState, IntroducesThePlayerInTheOrderThatTheServerExpects) {
    ScriptedBattle battle;
    battle.load();
    battle.game.awaitState(StateType::GameplayState);
    std::string order;
    // Needs at least six messages. substr(7) cuts off the prefix XMO_BC_, so
    // XMO_BC_Login_BattleServer becomes Login_BattleServer.
    for (const auto& message : std::span(battle.heard).first(6))
        order += std::string(message->recordType().name.substr(7)) + " ";
    EXPECT_EQ(order,
              "Pre_Login_BattleServer Login_BattleServer FrameSync FrameSync FrameSync PlayerStartGame ");
    EXPECT_EQ(battle.sent<XMO_BC_Login_BattleServer>().at(0).session_id, 77u);

    battle.game.wait(200);
    // The effect is switched off for the battle, and leaving must switch it on again.
    EXPECT_FALSE(engineSettings().enableChangeEffect);
    battle.leave();
    EXPECT_TRUE(engineSettings().enableChangeEffect);
    EXPECT_TRUE(battle.connection->closed());
}

TEST(GameplayLoaderState, AsksTheHallForTheServerAndGivesUpWithoutAnAnswer) {
    ScriptedBattle battle;
    Game& game = battle.game;
    game.hall().ignore<XMO_Team_Base_Request_Battle_Server_Info>();
    StateController::instance()->enter(StateType::GameplayState);
    game.wait(LoaderState::DefaultTimeoutSeconds * 1000);
    confirmAndAwaitLobby(game, "NETWORK_ERROR_CONNECTING_TIMEOUT_BATTLE_LOADING");
    EXPECT_EQ(game.requestsOf<XMO_Team_Base_Request_Battle_Server_Info>().size(), 1u);

    StateController::instance()->enter(StateType::GameplayState);
    game.wait(5000);
    // The answer now comes after five seconds, put directly into the place where the loader looks
    // for it. The loader must also clear it, or the next battle would find an old answer there.
    battles().battleServerInfo.emplace(battle.serverInfo());
    game.awaitState(StateType::GameplayState);
    EXPECT_FALSE(battles().battleServerInfo);
}

// Accepts whatever the client sends and never answers, so loading can end only by a timeout or a
// lost connection.
struct Mute : hall::Server {
    void received(const Ref<hall::ClientConnection>&, const Ref<XMO_Interface>&) override {}
};

TEST(GameplayLoaderState, GivesUpIfTheServerNeverSendsTheBattle) {
    // Declared before the battle and so destroyed after it, because the hall keeps a pointer to
    // it.
    Mute mute;
    ScriptedBattle battle;
    Game& game = battle.game;
    game.hall().battleServer = &mute;
    game.patienceMs = 60'000;
    battle.load();
    confirmAndAwaitLobby(game, "NETWORK_ERROR_CONNECTION_TIMEOUT_BATTLE_LOADING");
}

TEST(GameplayLoaderState, ANewcomersLostBattleStartsAgainInsteadOfLeadingToTheHangar) {
    for (const bool hangsUp : {false, true}) {
        Mute mute;
        Game game({.role = hall::Role::Newcomer, .toLobby = false, .prepare = [&](Game& game) {
                       game.hall().battleServer = &mute;
                   }});
        game.expectsErrors = true;
        game.patienceMs = 120'000;
        game.until([&] { return !game.battleConnections.empty(); });
        game.wait(1000);
        // Both ways of failing, a lost connection and mere silence, must lead to the same warning.
        if (hangsUp) game.battleConnections.back()->hangUp();
        game.see("TUTORIAL_BATTLEERROR_WARNING");
    }
}

TEST(GameplayLoaderState, LeadsBackFromABattleThatCannotBeBuilt) {
    ScriptedBattle battle({}, ScriptedBattle::Shown);
    // Loads a map that doesn't exist, in a type of battle whose HUD reads the map, too.
    battle.settings.battle_type = num(BATTLE_TYPE::TEAM_MULTI_PLAY_TYPE);
    battle.settings.mapid = 99;
    battle.load();
    confirmAndAwaitLobby(battle.game, "BATTLE_CANNOT_BE_BUILT");
    battle.game.settle();
    for (const auto& atlas : ParticleSettings::instance()->cpuAtlases)
        EXPECT_GT(atlas->textureResource()->width(), 0)
            << "without its texture, an effect in the lobby would be a grey square";

    battle.settings.mapid = 1;
    // Without a tank marked as the player's own, the battle can't be built either. Afterwards the
    // mark is restored, and a normal entry shows that the two failures did no lasting harm.
    battle.tanks[0].isOwer = 0;
    battle.load();
    confirmAndAwaitLobby(battle.game, "BATTLE_CANNOT_BE_BUILT");

    battle.tanks[0].isOwer = 1;
    battle.enter();
}

TEST(GameplayLoaderState, AcceptsTheTanksInAnyOrder) {
    // Answers the login with the tanks in reverse, so the player's own, tanks[0], comes last. Each
    // tank is followed by its state, and XMO_BC_StaticGameInfoOver closes the list.
    struct OwnTankLast : ScriptedBattle {
        OwnTankLast() : ScriptedBattle({}, Shown) {}
        void received(const Ref<hall::ClientConnection>& from, const Ref<XMO_Interface>& message) override {
            if (dynamic_cast<XMO_BC_PlayerStartGame*>(message.get())) return from->send(initialGameInfo);
            if (!dynamic_cast<XMO_BC_Login_BattleServer*>(message.get())) return;
            from->send(settings);
            for (const auto& tank : tanks | std::views::reverse) {
                from->send(tank);
                from->send(
                    MSG(XMO_BC_DynamicPlayerInfo, m.id = m.serial = tank.id, m.isAlive = 1, m.HP = 100));
            }
            from->send(XMO_BC_StaticGameInfoOver());
        }
    } battle;
    battle.load();
    battle.game.awaitState(StateType::GameplayState);
    battle.game.hold('T');
    battle.game.see("3");  // the name of the last tank on the scoreboard
}

TEST(GameplayState, FreezesWhenTheServerIsGoneAndTheNextBattleWorks) {
    ScriptedBattle battle;
    Game& game = battle.game;
    battle.enter();
    battle.connection->hangUp();
    game.see("NETWORK_ERROR_DISCONNECTED_BATTLE");
    // The frame must stand still already while the message is shown, before it is confirmed.
    const int32_t frame = battle.frames().localGameFrame;
    game.wait(1000);
    EXPECT_EQ(battle.frames().localGameFrame, frame);
    game.press("yes");
    confirmAndAwaitLobby(game, "NEW_GAMESTEP_BATTLE_NET_ERROE");

    battle.enter();
    // Here the server itself announces the end and gives a reason, and that reason is the one
    // message to confirm.
    battle.connection->send(MSG(XMO_BC_Disconnected, m.failed_description = "BATTLE_ALREADY_OVER"));
    confirmAndAwaitLobby(game, "BATTLE_ALREADY_OVER");
}

TEST(GameplayState, IgnoresAConnectionThatEndsAfterTheBattle) {
    for (const bool quits : {false, true}) {
        ScriptedBattle battle({}, ScriptedBattle::Shown);
        Game& game = battle.game;
        battle.enter();
        if (quits) {
            game.press("out_button");
            game.press("yes");
        } else {
            battle.connection->send(XMO_BC_Battlefield_Clash_Finish());
            game.until([&] { return battle.world().gameOver(); });
        }
        // The battle is over by now, so losing the connection must not get in the way: the score
        // screen still has to lead to the lobby.
        battle.connection->hangUp();
        game.press("SCORE_CONTINUE");
        game.awaitState(StateType::ExhibitionState);
    }
}

// Fills any record with values that a broken or hostile server might send.
void scramble(const field::Type& type, void* record, hall::Dice& dice, uint32_t frame) {
    static constexpr uint32_t Whole[] = {0, 1,  1,  2,   2,     3,          4,          5,  6,
                                         8, 12, 35, 255, 65535, 0x7fffffff, 0x80000000, ~0u};
    static constexpr double Real[] = {0,       1,        -1,   0.5,      3,         1e-30,
                                      999'999, -999'999, 3e38, INFINITY, -INFINITY, NAN};
    for (const field::Field& field : type.fields) {
        void* value = field::at(field, record);
        if (field.access) {
            // Lists get 0 to 4 elements, each filled by a recursive call.
            field.access->resize(value, dice.below(5));
            for (size_t i = 0; i < field.access->size(value); ++i)
                scramble(field.element(), field.access->at(value, i), dice, frame);
        } else if (field.kind == field::Kind::f32) {
            *static_cast<double*>(value) = dice.pick(Real);
        } else if (field.kind <= field::Kind::i32) {
            const uint32_t mask = field.kind == field::Kind::u8    ? 0xff
                                  : field.kind == field::Kind::u16 ? 0xffff
                                                                   : ~0u;
            // A field named frame mostly gets the frame passed in, so that many messages fit the
            // running battle. The mask cuts the number to the width of the field: 65535 in a u8
            // becomes 255. The copy below takes four bytes for each of these kinds.
            const uint32_t number =
                (field.name == "frame" && dice.chance(90) ? frame : dice.pick(Whole)) & mask;
            std::memcpy(value, &number, sizeof number);
        }
    }
}

// Runs with the real display and HUD. An Error is allowed, since the program answers it by restarting the
// game; any other exception and any sanitizer report fails the test.
TEST(GameplayState, SurvivesHostileMessages) {
    std::vector<const DataType::Declared*> kinds;
    for (const auto* kind : DataType::declared()) {
        const std::string_view name = kind->type.name;
        const bool ends = name == "XMO_BC_Disconnected" || name.starts_with("XMO_BC_Battlefield");
        if (name.starts_with("XMO_BC_") && !ends) kinds.push_back(kind);
    }
    // The dice have a fixed seed, but the same picks give the same messages only if the list has a
    // fixed order.
    std::ranges::sort(kinds, {}, [](const auto* kind) { return kind->type.name; });

    ScriptedBattle battle({}, ScriptedBattle::Shown);
    Game& game = battle.game;
    game.expectsErrors = true;
    hall::Dice dice(17);
    for (const auto type :
         {BATTLE_TYPE::FREE_FAK_FUND_TYPE, BATTLE_TYPE::LAND_WAR_3V3V3, BATTLE_TYPE::DOMINATION}) {
        // The highest possible targets keep random scores from winning the battle.
        battle.settings.battle_score_target = battle.settings.domination_win_point_target = ~0u;
        battle.enter(type);
        int applied = 0;
        for (int round = 0; round < 1500; ++round) {
            const Ref<XMO_Interface> message = dice.pick(kinds)->make();
            scramble(message->recordType(), message.get(), dice, battle.frames().remoteGameFrame);
            // These messages would end the battle and the test.
            if (auto* news = dynamic_cast<XMO_BC_PlayerStatus*>(message.get()); news && news->id == battle.Me)
                continue;
            if (auto* info = dynamic_cast<XMO_BC_DynamicGameInfo*>(message.get())) {
                // Keeps the scores below the target of ~0u: even ~0u itself becomes 0x7fffffff
                // when halved.
                for (auto& team : info->infos)
                    team.battle_score %= 1000, team.picked_battle_score /= 2, team.domination_win_point /= 2;
            }
            try {
                battle.world().networkObject().receive(message);
                // Drops any catching up that the message has caused; the next line then confirms
                // one more frame for the tick below.
                battle.world().localNeedQuickPlayFrames = 0;
                battle.confirmFramesUpTo(battle.frames().remoteGameFrame + 1);
                battle.tick();
                ++applied;
            } catch (const Error&) {
            }
            if (round % 50 == 0) battle.draw();
        }
        // Of the 1500 rounds, some are skipped and some end in an Error. If nearly all did, the
        // test would prove little, so more than 1200 must get through a tick.
        EXPECT_GT(applied, 1200);
        EXPECT_FALSE(battle.world().gameOver());
        battle.leave();
    }
}

}  // namespace
