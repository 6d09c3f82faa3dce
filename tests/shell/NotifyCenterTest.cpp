/*
 * Checks that creating the NotifyCenter again drops the listeners of the previous one: hud hears
 * the 90 seconds of the first, and the 60 of the second do not reach it.
 */
#include "shell/NotifyCenter.h"

#include <gtest/gtest.h>

#include "tests/TestRuntime.h"

namespace {

TEST(NotifyCenter, ForgetsItsListenersWithEachStart) {
    TestRuntime runtime;
    struct : Tracked {
        void hear(double seconds) { heard += seconds; }
        double heard = 0;
    } hud;
    NotifyCenter::createInstance();
    NotifyCenter::instance()->gameTime.add(&hud, &decltype(hud)::hear);
    NotifyCenter::instance()->notifyGameTime(90);
    NotifyCenter::createInstance();
    NotifyCenter::instance()->notifyGameTime(60);
    EXPECT_EQ(hud.heard, 90);
}

}  // namespace
