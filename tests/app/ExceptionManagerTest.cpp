/*
 * Feeds errors to the exception manager one at a time and checks both outcomes: a reset with a
 * report while errors are few, then a final failure that stops the loop.
 */
#include "app/ExceptionManager.h"

#include <gtest/gtest.h>

#include "shell/StateController.h"
#include "tests/TestRuntime.h"

namespace {

struct Root : State {
    // Static, because the controller creates the state itself and the test holds no pointer to it.
    static inline int resets = 0;
    void resetStateHandler(const StateEvent&) override { ++resets; }
};

TEST(ExceptionManager, ForgivesFiveErrorsAndFailsAtTheSixth) {
    TestRuntime runtime;
    StateController::create().add<Root>(StateType::SplashState);
    StateController::instance()->enter(StateType::SplashState);
    Root::resets = 0;
    const auto fail = [&] {
        ExceptionManager::instance()->uncaughtErrorHandler(std::make_exception_ptr(Error("oops")));
    };
    for (int i = 1; i <= 5; ++i) {
        fail();
        EXPECT_EQ(Root::resets, i);
        // Each report waits as an HTTP request whose fifth field contains the running count.
        EXPECT_NE(runtime.http.waiting.back().fields.at(4).second.find("CodeErrorCnt:" + std::to_string(i)),
                  std::string::npos);
    }
    EXPECT_FALSE(ExceptionManager::instance()->failure());
    fail();
    // After the sixth error, the program tells the player and ends.
    EXPECT_TRUE(ExceptionManager::instance()->failure());
    EXPECT_EQ(Root::resets, 5);
    EXPECT_EQ(runtime.http.waiting.size(), 5u);
    bool ended = false;
    // The timer fires only if the loop is still running after 4999 ms, so the player has time to
    // read the message before the loop ends with code 1.
    runtime.loop.after(4999, [&] { ended = true; });
    EXPECT_EQ(runtime.loop.run(), 1);
    EXPECT_TRUE(ended);
}

}  // namespace
