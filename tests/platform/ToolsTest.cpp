/*
 * Checks how Tools turns the platform's text answers into the start of the game and into what it
 * knows of the screen's notches. Answers are handled when the loop runs.
 */
#include "platform/Tools.h"

#include <gtest/gtest.h>

#include "tests/TestRuntime.h"

namespace {

struct Entry : Tracked {
    int started = 0;
    void postUserAgreement() { ++started; }
};

TEST(Tools, StartTheGameOnceThePlayerHasAgreed) {
    TestRuntime runtime;
    Tools::createInstance();
    Entry entry;
    Tools::instance()->setBrakmoorMain({&entry, &Entry::postUserAgreement});
    Tools::instance()->getUserAgreement();
    // Anything but "1" counts as no consent, including the empty answer and "yes".
    for (const std::string answer : {"", "0", "2", "yes", "-1"}) runtime.answer("GetUserAgreement", answer);
    runtime.loop.runFor(1);
    EXPECT_EQ(entry.started, 0);
    // The player's consent arrives twice, but the game may start only once.
    for (const std::string answer : {"1", "1"}) runtime.answer("GetUserAgreement", answer);
    runtime.loop.runFor(1);
    EXPECT_EQ(entry.started, 1);
}

TEST(Tools, KnowTheNotches) {
    struct Case {
        std::string count;
        bool finished, has;
    };
    // A count of -1 means that there is no result yet, while 0 is a final result without a notch.
    for (const auto& [count, finished, has] :
         {Case{"-1", false, false}, {"0", true, false}, {"2", true, true}}) {
        TestRuntime runtime;
        runtime.tools->notchSize = "80,40";
        // A new instance for each case keeps the count of the case before from showing through.
        Tools::createInstance();
        runtime.answer("GetNotchCount", count);
        runtime.loop.runFor(1);
        EXPECT_EQ(Tools::instance()->getNotchCountFinish(), finished) << count;
        EXPECT_EQ(Tools::instance()->hasNotch(), has) << count;
        EXPECT_EQ(Tools::instance()->getNotchSize(), (std::vector<std::string>{"80", "40"}));
    }
}

}  // namespace
