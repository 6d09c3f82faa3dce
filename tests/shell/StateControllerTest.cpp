/*
 * Checks how StateController turns frames of the stage into updates of the current state, and how
 * GameLoop times its reports. The lobby is updated once per frame with a limited step, the battle
 * in fixed ticks that catch up with the clock. The steps of a frame write to the text done, and
 * frameAfter moves the clock, runs one frame and returns what was written. The three parts of a
 * frame run in the order update, flush, display.
 */
#include "shell/StateController.h"

#include <gtest/gtest.h>

#include "shell/FrameClock.h"
#include "shell/GameLoop.h"
#include "tests/TestRuntime.h"

namespace {

std::string done;  // records which steps of a frame were executed

struct Lobby : State {
    void update(double dt) override { done += "lobby " + std::to_string(int(dt * 1000)) + " "; }
};

struct Battle : State {
    // This is read after replaceState has returned, so it also checks that the replaced state is
    // still alive until its update ends.
    std::string word = "tick ";
    // Starts the schedule of ticks at the moment of entry, so time spent before the battle does
    // not count as ticks to catch up.
    void enterStateHandler(const StateEvent&) override { StateController::instance()->updateNextGameTick(); }
    void update(double dt) override {
        EXPECT_DOUBLE_EQ(dt, 1.0 / 15);
        if (over) StateController::instance()->replaceState(StateType::ExhibitionState);
        done += word;  // a state may continue after it has been replaced
    }
    void updateDisplay(double) override { done += "display "; }
    // The controller constructs the battle itself, so the test reaches this switch through a
    // static member. The fixture has to set it back for each test.
    static inline bool over;
};

struct StateControllerTest : testing::Test {
    TestRuntime runtime;
    // The states find the controller through instance(), so each test creates it anew. The runtime
    // is declared first, so it exists before the controller is made.
    StateController& controller = StateController::create();

    StateControllerTest() {
        done.clear();
        Battle::over = false;
        controller.add<Lobby>(StateType::ExhibitionState);
        controller.add<Battle>(StateType::GameplayState);
        controller.updateInput = [](double) { done += "input "; };
        controller.frame = {[this](double dt) { controller.updateState(dt); },
                            [](double) { done += "flush "; },
                            [this](double dt) { controller.displayState(dt); }};
        controller.setStage(&runtime.stage);
    }
    std::string frameAfter(int64_t ms) {
        done.clear();
        runtime.clock.advance(ms);
        runtime.stage.frame();
        return done;
    }
};

// The step handed to the state is kept within limits: 1 ms is raised to 16 and 2000 ms is cut to
// 250. The time stamps still count the true time, 1 + 2000 = 2001.
TEST_F(StateControllerTest, HandsOutALimitedStepAndTellsTheTrueOne) {
    controller.enter(StateType::ExhibitionState);
    EXPECT_EQ(frameAfter(1), "input lobby 16 flush ");
    EXPECT_EQ(controller.timeStampDeltaTick(), 1);
    EXPECT_EQ(frameAfter(2000), "input lobby 250 flush ");
    EXPECT_EQ(controller.timeStampDeltaTick(), 2000);
    EXPECT_EQ(controller.timeStamp(), 2001);
    EXPECT_EQ(frameClock(), 2001);
    controller.setStage(nullptr);
    EXPECT_EQ(frameAfter(33), "");
}

// Ticks are 66 ms apart, at 0, 66, 132 and 198. At 250 ms four are due, but one frame runs three
// and leaves the last for the next. The tick after it belongs to 264, and the 14 ms up to there
// are not enough, because a tick runs once its time has passed.
TEST_F(StateControllerTest, CatchesUpWithTheBattleThreeTicksAFrame) {
    controller.enter(StateType::GameplayState);
    EXPECT_EQ(frameAfter(0), "flush display ");  // the first tick isn't due yet
    EXPECT_DOUBLE_EQ(controller.interpolation(), 1);
    EXPECT_EQ(frameAfter(250), "input tick input tick input tick flush display ");
    EXPECT_EQ(frameAfter(0), "input tick flush display ");
    EXPECT_DOUBLE_EQ(controller.interpolation(), 52.0 / 66);  // the fourth tick was due at 198 ms, 52 ms ago
    EXPECT_EQ(frameAfter(14), "flush display ");
    EXPECT_DOUBLE_EQ(controller.interpolation(), 1);
    frameAfter(50'000);  // as after a phone call: one frame catches up
    EXPECT_LE(controller.dueTicks(), 1);
    // An hour holds about 54,500 ticks, so more than 50,000 must still be waiting after this
    // frame, unlike the roughly 757 of the 50 seconds before.
    frameAfter(3'600'000);
    EXPECT_GT(controller.dueTicks(), 50'000) << "the ticks of an hour must be spread over several frames";
}

// Several ticks are due after 200 ms, but the first one replaces the battle. The remaining ones
// and the display of the battle must not follow in the same frame.
TEST_F(StateControllerTest, EndsTheTicksWithTheBattle) {
    controller.enter(StateType::GameplayState);
    Battle::over = true;
    EXPECT_EQ(frameAfter(200), "input tick flush ");
    EXPECT_EQ(frameAfter(33), "input lobby 33 flush ");
}

// Thirty seconds are 900 runs of the loop. The 900th falls into the battle, so the report is put
// off, not lost, and comes with the first run after it.
TEST_F(StateControllerTest, PostsAReportEveryThirtySecondsOutsideBattle) {
    int reports = 0, lines = 0;
    GameLoop loop([&] { ++reports; }, [&] { ++lines; });
    controller.enter(StateType::ExhibitionState);
    for (int i = 0; i < 899; ++i) loop.mainLoop();
    EXPECT_EQ(reports, 0);
    controller.enter(StateType::GameplayState);
    loop.mainLoop();
    controller.back();
    EXPECT_EQ(reports, 0);
    loop.mainLoop();
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(lines, 900);
}

}  // namespace
