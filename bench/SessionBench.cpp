/*
 * Measures two parts of a player's session: signing in to a hall that runs as a separate process,
 * and one update of the game while nothing happens. Each case hands compare() a baseline and the
 * real work. The sign-in case loads the static data and adds the features once, outside the
 * measured functions.
 */
#include "app/Lists.h"
#include "bench/Bench.h"
#include "content/LTOption.h"
#include "content/StaticDataMapping.h"
#include "game/player/FeatureRegistry.h"
#include "game/player/GameManager.h"
#include "game/player/SignIn.h"
#include "net/SessionManager.h"
#include "runtime/system/SystemRuntime.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "tests/Game.h"
#include "tests/app/Process.h"

namespace {

template <class Condition>
void runUntil(Condition done) {
    // Keeps the event loop and the sessions going, so the condition must be one that they can
    // fulfil. While the static data load there may be no SessionManager yet, hence the null check.
    while (!done()) {
        rt().loop.runFor(0);
        if (auto* sessions = SessionManager::instance()) sessions->flush();
    }
}

// Baseline: only connecting to the same server, without signing in.
const Bench arrival("the sign-in and its requests, over loopback", [](const Compare& compare) {
    Process hall({"peers/hall/brakmoor-hall", "0", "veteran"});
    const std::string address = hall.await("listening");
    const SystemRuntime system({.version = "2.8.0", .folder = "brakmoor-bench"});
    Configuration::serverAddress() = "127.0.0.1";
    // The port is what follows the last colon: a line that ends in ":4711" gives 4711.
    Configuration::serverPort() = static_cast<uint16_t>(std::stoi(address.substr(address.rfind(':') + 1)));
    LTOption::init();
    StaticDataMapping::instance()->loadAll();
    runUntil([] { return StaticDataMapping::instance()->isComplete(); });
    addImplementations();
    addFeatures(FeatureRegistry::create());

    const auto greet = [] {
        SessionManager::createInstance();
        Connection& line = sessions().gamehallSession;
        line.connect(Configuration::serverAddress(), Configuration::serverPort());
        runUntil([&] { return line.isOnline(); });
    };
    compare(greet, [&] {
        // Connects just as the baseline does, so the difference is what the sign-in adds.
        greet();
        NotifyCenter::createInstance();
        GameManager::createInstance();
        signIn().login();
        runUntil([] { return signIn().isAllInfomationFinish(); });
        hall.await("a player is here");
    });
    dropSingles();
    Configuration::reset();
});

// Baseline: an empty call for each manager that has a tick.
const Bench tick("a session's tick while nothing happens", [](const Compare& compare) {
    const Game game;
    const std::vector<std::function<void(double)>> idle(22, [](double dt) { doNotOptimize(dt); });
    compare(
        [&] {
            for (const auto& update : idle) update(1.0 / 30);
        },
        [] { GameManager::instance()->update(1.0 / 30); });
});

}  // namespace
