/*
 * Checks the order in which the event loop runs posted tasks, timers and frames, and what it does
 * on cancelling, stalls, errors, quitting and its own end. Most tests write names into a shared
 * text and compare the order. Time is a manual clock, which moves only when the loop or a callback
 * advances it.
 */
#include "runtime/base/EventLoop.h"

#include <gtest/gtest.h>

#include <string>
#include <thread>

#include "runtime/base/Error.h"

namespace {

struct EventLoopTest : testing::Test {
    ManualClock clock;
    // The one clock fills both parameters, so that passing time needs no real waiting.
    EventLoop loop{clock, clock};
    std::string order;
    Task note(const char* name) {
        return [this, name] { order += name; };
    }
};

TEST_F(EventLoopTest, RunsPostedTasksThenTimersByDueTimeAndAgeThenOneFrame) {
    loop.frameRate(10);
    const auto frames = loop.onFrame(note("F "));
    loop.after(100, note("100 "));
    loop.every(50, note("every50 "));
    loop.after(99, note("99 "));
    loop.after(100, note("100b "));
    loop.after(40, [this] {
        loop.post(note("posted "));
        // Moves the time from 40 to 100. The 50 ms timer is then due for both 50 and 100 but runs
        // once, and the two timers for 100 run in the order of their creation.
        clock.advance(60);  // blocks the loop until all of the above is due
    });
    loop.runFor(100);
    EXPECT_EQ(order, "posted every50 99 100 100b F ");
}

TEST_F(EventLoopTest, PutsADeferralOffToALaterTurnButBeforeTheNextFrame) {
    loop.frameRate(10);
    const auto frames = loop.onFrame(note("F "));
    loop.after(100, [this] {
        // Although due at once, it has to wait until the other timer of this turn has run.
        loop.after(0, note("deferred "));
        order += "timer ";
    });
    loop.after(100, note("same turn "));
    loop.runFor(100);
    EXPECT_EQ(order, "timer same turn deferred F ");
}

TEST_F(EventLoopTest, CancelsAtOnceAlsoFromInsideTheTask) {
    TimerId self = 0, other = 0;
    int ticks = 0;
    self = loop.every(10, [&] {
        // Both timers are due at 10 and this one is older, so it cancels the other within the same
        // turn.
        loop.cancel(other);
        if (++ticks == 3) loop.cancel(self);
    });
    other = loop.after(10, note("cancelled "));
    loop.runFor(1000);
    EXPECT_EQ(ticks, 3);
    loop.after(5, note("new "));  // must not be cancelled by the ids of the old timers below
    loop.cancel(other);
    loop.cancel(self);
    loop.runFor(10);
    EXPECT_EQ(order, "new ");
}

TEST_F(EventLoopTest, DropsTheTicksThatAStallHasMissed) {
    int ticks = 0;
    loop.every(10, [&] { ++ticks; });
    // Jumps from 5 to 1005 and so passes 100 due ticks, from 10 to 1000, which count as one.
    loop.after(5, [this] { clock.advance(1000); });
    loop.runFor(1015);
    EXPECT_EQ(ticks, 2);  // one at 1005, and the next at 1010, in the original rhythm
}

TEST_F(EventLoopTest, LetsNinetySecondsOfSilencePassInAMillisecond) {
    int64_t lastHeard = clock.ms(), timedOut = 0;
    int frames = 0;
    const auto counting = loop.onFrame([&] { ++frames; });
    loop.frameRate(30);
    loop.every(1000, [&] {
        // At 90,000 the silence is exactly as long as the limit, not longer, so the timeout comes
        // with the next tick.
        if (clock.ms() - lastHeard > 90'000) timedOut = clock.ms();
    });
    loop.runFor(91'000);
    EXPECT_EQ(timedOut, 91'000);
    EXPECT_EQ(frames, 91 * 30);
}

TEST_F(EventLoopTest, GoesOnAfterAnErrorInACallbackAndInItsHandler) {
    int errors = 0;
    loop.onError([&](std::exception_ptr error) {
        EXPECT_NE(describe(error).find("broken"), std::string::npos);
        ++errors;
        throw Error("the handler fails too");
    });
    loop.post([] { throw Error("broken"); });
    loop.post(note("posted "));
    loop.every(10, [] { throw std::runtime_error("broken"); });
    loop.after(10, note("timer "));
    loop.runFor(20);
    EXPECT_EQ(order, "posted timer ");
    // One error from the posted task and two from the timer, at 10 and 20. The handler throws each
    // time as well, and the loop still goes on.
    EXPECT_EQ(errors, 3);
}

TEST_F(EventLoopTest, QuitsAfterTheCurrentCallback) {
    loop.onQuit(note("last "));
    loop.post([this] {
        // The callback still finishes after quit, but the task posted behind it never runs.
        loop.quit(7);
        order += "current ";
    });
    loop.post(note("not any more "));
    EXPECT_EQ(loop.run(), 7);
    EXPECT_EQ(order, "current last ");
}

TEST(EventLoop, MayEndBeforeTheOwnersOfItsTimers) {
    struct Owner {
        EventLoop& loop;
        TimerId timer = 0;
        // Runs while the loop is being destroyed, because the timer's task holds the last
        // reference to the owner. Both calls must therefore still work at that point.
        ~Owner() {
            loop.cancel(timer);
            loop.after(0, [] {});
        }
    };
    ManualClock clock;
    EventLoop loop(clock, clock);
    for (int i = 0; i < 3; ++i) {
        const auto owner = std::make_shared<Owner>(loop);
        owner->timer = loop.every(10, [owner] {});
    }
}

TEST(EventLoop, TakesTasksFromThreadsThatOutliveIt) {
    ManualClock clock;
    auto loop = std::make_unique<EventLoop>(clock, clock);
    const auto post = loop->poster();
    int ran = 0;
    std::thread([&] { post([&] { ++ran; }); }).join();
    loop->runFor(0);
    EXPECT_EQ(ran, 1);
    loop.reset();
    // The poster outlives the loop. It has to drop the task, so the count stays at 1.
    std::thread([&] { post([&] { ++ran; }); }).join();
    EXPECT_EQ(ran, 1);
}

}  // namespace
