/*
 * Checks in which order a Signal calls its listeners and what happens when they are added, removed
 * or destroyed, also during an execution. Listeners append their name and the value to the text
 * heard, which therefore shows who was called and in which order. Changes made during an execution
 * are held back until it ends.
 */
#include "shell/Signal.h"

#include <gtest/gtest.h>

namespace {

struct Listener : Tracked {
    Listener(std::string name, std::string& heard) : name(std::move(name)), heard(heard) {}
    void hear(int value) { heard += name + std::to_string(value) + ' '; }
    void hearOnce(int value) {
        hear(value);
        signal->remove(this, &Listener::hearOnce);
    }
    void bring(int value) {
        hear(value);
        if (!signal->hasCallback(guest, &Listener::hear)) signal->add(guest, &Listener::hear);
    }
    std::string name;
    std::string& heard;
    // Both pointers are used without a check, so they have to be set before hearOnce or bring is
    // called.
    Signal<int>* signal = nullptr;
    Listener* guest = nullptr;
};

struct SignalTest : testing::Test {
    std::string heard;
    Signal<int> signal{"test"};
    Listener a{"a", heard}, b{"b", heard}, c{"c", heard};
};

// Removing does not keep the order: the list a, b, c becomes c, b.
TEST_F(SignalTest, PutsTheLastCallbackInThePlaceOfARemovedOne) {
    for (Listener* listener : {&a, &b, &c}) signal.add(listener, &Listener::hear);
    signal.remove(&a, &Listener::hear);
    signal.execute(1);
    EXPECT_EQ(heard, "c1 b1 ");
}

TEST_F(SignalTest, RefusesTheSameCallbackTwice) {
    signal.add(&a, &Listener::hear);
    signal.add(&a, &Listener::hearOnce);  // a different function of the same object is a different callback
    try {
        signal.add(&a, &Listener::hear);
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "The same callback cannot be added twice.");
    }
}

// Additions are applied before removals. The list a, b first grows to a, b, c, and then c moves
// into the gap left by a. The other way round it would be b, c.
TEST_F(SignalTest, AppliesChangesAfterTheExecution) {
    a.signal = b.signal = &signal;
    b.guest = &c;
    signal.add(&a, &Listener::hearOnce);
    signal.add(&b, &Listener::bring);
    signal.execute(1);
    EXPECT_EQ(heard, "a1 b1 ");
    heard.clear();
    signal.execute(2);  // c was added and a removed, so c takes a's place
    EXPECT_EQ(heard, "c2 b2 ");
}

// The listener is destroyed at the end of the inner block without being removed. The signal must
// skip it and no longer count it.
TEST_F(SignalTest, ForgetsAListenerThatIsGone) {
    {
        Listener brief("x", heard);
        signal.add(&brief, &Listener::hear);
        signal.add(&a, &Listener::hear);
    }
    signal.execute(1);
    EXPECT_EQ(heard, "a1 ");
    EXPECT_EQ(signal.numCallbacks(), 1u);
}

// The second emplace destroys the old listener and builds the new one at the same address, so the
// address alone cannot tell them apart. The callback of the old one must not run for the new one.
TEST_F(SignalTest, KnowsAListenerFromAnEarlierOneInTheSamePlace) {
    std::optional<Listener> listener;
    listener.emplace("old", heard);
    signal.add(&*listener, &Listener::hear);
    listener.emplace("new", heard);
    signal.add(&*listener, &Listener::hear);
    signal.remove(&*listener, &Listener::hear);
    signal.execute(1);
    EXPECT_EQ(heard, "");
}

// The error ends the execution early, yet the changes requested before it still take effect: c is
// registered and a is gone.
TEST_F(SignalTest, AppliesChangesAlsoAfterAnError) {
    signal.add(&a, &Listener::hear);
    signal.add(&b, [&](int) {
        signal.remove(&a, &Listener::hear);
        for (int twice = 0; twice < 2; ++twice) signal.add(&c, &Listener::hear);
        throw Error("broken");
    });
    EXPECT_THROW(signal.execute(1), Error);
    EXPECT_TRUE(signal.hasCallback(&c, &Listener::hear));
    EXPECT_FALSE(signal.hasCallback(&a, &Listener::hear));
}

TEST_F(SignalTest, MayEndInsideItsOwnExecution) {
    auto brief = std::make_unique<Signal<int>>("brief");
    // This destroys the signal while it is calling its listeners. The execution still has to reach
    // b, so it cannot depend on the signal's own members any more.
    brief->add(&a, [&](int) { brief.reset(); });
    brief->add(&b, &Listener::hear);
    brief->execute(1);
    EXPECT_EQ(heard, "b1 ");
}

}  // namespace
