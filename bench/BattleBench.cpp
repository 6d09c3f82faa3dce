#include "battle/GameplayWorldNetworkObject.h"
#include "battle/Joystick.h"
#include "bench/Bench.h"
#include "runtime/system/Files.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"
#include "tests/fixture/ScopedImplementation.h"
#include "world/Map.h"

namespace {

// A game that draws neither its battles nor their HUD.
struct HeadlessBattles {
    Game game;
    ScopedImplementation<BattleDisplay> display;
    ScopedImplementation<BattleHudFactory> huds;
};

void fillUp(const Fight& fight, size_t tanks) {
    GameplayWorld& world = Fight::world();
    for (uint32_t id = 1000; world.players().size() < tanks; ++id) {
        const auto who = make<XMO_BC_StaticPlayerInfo>(fight.foes().front()->entrant.info);
        const auto where = make<XMO_BC_DynamicPlayerInfo>();
        const glm::dvec2 place = world.map()->layout().propSpawnPoints.at(id - 1000).position;
        who->id = where->id = id;
        who->isOwer = 0;
        where->isAlive = 1;
        where->pos_x = place.x, where->pos_y = place.y;
        world.networkObject().receive(who);
        world.networkObject().receive(where);
    }
}

// All tanks drive in circles and fire. Baseline: a step of the physics engine with the same bodies, pushed
// and turned, between the same walls.
const Bench tick("a battle's tick with 12 tanks", [](const Compare& compare) {
    HeadlessBattles headless;
    const Fight fight(headless.game);
    fillUp(fight, 12);
    GameplayWorld& world = Fight::world();
    world.frameSync.gameTotalFrames = world.frameSync.expectedCmdFame = NetworkFrameSync::MAX_FRAME;
    const auto ours = [&] {
        UserCmd command;
        command.setJoystickState(20, 30, world.frameSync.localGameFrame % 30 == 0);
        for (const auto& tank : world.players()) {
            if (!tank->isOwner && tank->checkUserCmds.isEmpty()) tank->checkUserCmds.addUserCmd(command);
        }
        world.updateInput(FRAME_SECONDS);
        Joystick& stick = *Fight::me().joystick();
        stick.setX(command.joystickX), stick.setY(command.joystickY);
        if (command.fireButton) stick.press(Joystick::FIRE_KEY);
        world.update(FRAME_SECONDS);
        world.clearInput();
    };
    ours();
    compare(
        [&] {
            for (const auto& tank : world.players()) {
                tank->hull.ApplyLineAcceleration(15);
                tank->hull.body().setSpin(1);
            }
            world.physicalObject()->step(FRAME_SECONDS);
            world.physicalObject()->clearForces();
        },
        ours);
});

// No tank moves. Baseline: a step of the physics engine.
const Bench quiet("a battle's quiet tick", [](const Compare& compare) {
    HeadlessBattles headless;
    const Fight fight(headless.game, {.calm = true});
    GameplayWorld& world = Fight::world();
    world.frameSync.gameTotalFrames = world.frameSync.expectedCmdFame = NetworkFrameSync::MAX_FRAME;
    compare([&] { world.physicalObject()->step(FRAME_SECONDS); },
            [&] {
                for (const auto& tank : world.players()) {
                    if (!tank->isOwner && tank->checkUserCmds.isEmpty())
                        tank->checkUserCmds.addUserCmd(UserCmd());
                }
                world.updateInput(FRAME_SECONDS);
                world.update(FRAME_SECONDS);
                world.clearInput();
            });
});

// Baseline: the client and the game server, while the player does nothing in the lobby for three minutes.
const Bench whole("a battle of three minutes, both ends", [](const Compare& compare) {
    HeadlessBattles headless;
    compare([&] { headless.game.wait(2700 * arena::Battle::FRAME_MS); },
            [&] {
                Fight fight(headless.game);
                fight.playOut();
                fight.leave();
            });
});

// Each run must start in the lobby, so the way back is measured, too. Baseline: reading the files that are
// needed for the battle and for the lobby.
const Bench loading("into a battle and back to the lobby", [](const Compare& compare) {
    Game game;
    game.filesRead.clear();
    Fight(game).leave();
    const std::vector<std::string> files = game.filesRead;
    DiskFiles disk(appFolder(), {}, {});
    compare(
        [&] {
            for (const std::string& name : files) doNotOptimize(disk.read(Root::App, name));
        },
        [&] { Fight(game).leave(); });
});

}  // namespace
