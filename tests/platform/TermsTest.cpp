/*
 * Checks when Terms lets the player into the game, using a fake panel that writes down the calls
 * it gets and a Publisher that sends the panel's answers.
 */
#include "platform/Terms.h"

#include <gtest/gtest.h>

#include "runtime/system/PhoneExtensions.h"
#include "tests/TestRuntime.h"

namespace {

struct FakePanel : TermsPanel {
    void open() override {
        if (broken) throw Error("no panel today");
        calls += "open ";
    }
    void show() override { calls += "show "; }
    void close() override { calls += "close "; }
    bool broken = false;
    std::string calls;
};

// Offers the fake panel to the game under the name that Terms looks for. It has to exist before
// Terms starts.
struct Publisher {
    TestRuntime runtime;
    const Ref<FakePanel> panel = make<FakePanel>();
    Publisher() {
        runtime.extensions.add(TermsPanel::Name, [this] { return panel; });
    }
    void tell(const std::string& code) {
        runtime.answer(panel, code, "");
        // An answer takes effect only once the loop has run.
        runtime.loop.runFor(1);
    }
};

TEST(Terms, LetThePlayerInWhateverThePublishersCheckReturns) {
    for (const std::string outcome : {"CriteriaMet", "CriteriaNotMet"}) {
        Publisher publisher;
        Terms& terms = *Terms::instance();
        terms.start();
        publisher.tell("Pending");
        EXPECT_FALSE(terms.allowEnterGame());
        terms.onResume();
        // Lets 101 ms pass, so that what onResume puts off can happen before the outcome arrives.
        publisher.runtime.loop.runFor(101);
        publisher.tell(outcome);
        EXPECT_TRUE(terms.allowEnterGame());
        terms.start();  // simulates a later return to the splash screen
        terms.onResume();
        publisher.runtime.loop.runFor(101);
        // The record has a single open, so the second start hasn't opened the panel again.
        EXPECT_EQ(publisher.panel->calls, "open show show close ");
    }
}

TEST(Terms, LetThePlayerInWithoutAWorkingPanel) {
    {
        // No panel is registered here, and the player must get in without even a start.
        const TestRuntime runtime;
        EXPECT_TRUE(Terms::instance()->allowEnterGame());
    }
    const Publisher publisher;
    publisher.panel->broken = true;
    Terms::instance()->start();
    EXPECT_TRUE(Terms::instance()->allowEnterGame());
}

}  // namespace
