/*
 * Checks which events of a player's first minutes are written down, and the exact text of each. An
 * event needs a limit set by the server and a known play time within it; its text joins the time,
 * the state, the state's UI name and the caller's words.
 */
#include "shell/ApplicationManager.h"

#include <gtest/gtest.h>

#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/ServerSetting.h"
#include "shell/StateController.h"
#include "tests/TestRuntime.h"

namespace {

struct Newcomer : Player {
    // Empty until the play time is known.
    std::optional<int64_t> played;
    Newcomer() { setCurrent(this); }
    std::optional<int64_t> playTimeMs() const override { return played; }
};
struct Lobby : State {
    // Begins with a space because the parts of the text are joined without separators.
    std::string getCurrentUIName() const override { return " UI:store"; }
};

TEST(ApplicationManager, WritesDownTheFirstMinutesOfPlay) {
    TestRuntime runtime;
    Newcomer player;
    auto& controller = StateController::create();
    controller.add<Lobby>(StateType::ExhibitionState);
    controller.add<State>(StateType::PennarilSplashState);
    controller.enter(StateType::ExhibitionState);
    ApplicationManager::events.clear();

    ApplicationManager::saveOperating(" early");
    Configuration::serverSetting.save_client_event_sec = 600;
    ApplicationManager::saveOperating(" before the server has told the play time");
    // The limit of 600 holds for whole seconds: 600'999 ms counts as 600 and is kept, 601'000 is
    // dropped.
    for (const int64_t ms : {599'900, 600'999, 601'000}) {
        player.played = ms;
        ApplicationManager::saveOperating(" ButtonName:buy");
    }
    // Zero is a known time; its text still says 1s.
    player.played = 0;
    controller.enter(StateType::PennarilSplashState);
    ApplicationManager::saveOperating(" TextName:logo");

    std::string log;
    for (const auto& event : std::exchange(ApplicationManager::events, {}))
        log += std::to_string(event.event_time_sec) + " " + event.event_log + "\n";
    EXPECT_EQ(log,
              "599 Time:9m 59s State:ExhibitionState UI:store ButtonName:buy\n"
              "600 Time:10m State:ExhibitionState UI:store ButtonName:buy\n"
              "0 Time:1s State: TextName:logo\n");
}

}  // namespace
