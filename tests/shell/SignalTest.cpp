#include "shell/Signal.h"

#include <gtest/gtest.h>

namespace {

struct Ear : Tracked {
    Ear(std::string name, std::string& heard) : name(std::move(name)), heard(heard) {}
    void hear(int value) { heard += name + std::to_string(value) + ' '; }
    void hearOnce(int value) {
        hear(value);
        signal->remove(this, &Ear::hearOnce);
    }
    void bring(int value) {
        hear(value);
        if (!signal->hasCallback(guest, &Ear::hear)) signal->add(guest, &Ear::hear);
    }
    std::string name;
    std::string& heard;
    Signal<int>* signal = nullptr;
    Ear* guest = nullptr;
};

struct SignalTest : testing::Test {
    std::string heard;
    Signal<int> signal{"test"};
    Ear a{"a", heard}, b{"b", heard}, c{"c", heard};
};

TEST_F(SignalTest, PutsTheLastCallbackInThePlaceOfARemovedOne) {
    for (Ear* ear : {&a, &b, &c}) signal.add(ear, &Ear::hear);
    signal.remove(&a, &Ear::hear);
    signal.execute(1);
    EXPECT_EQ(heard, "c1 b1 ");
}

TEST_F(SignalTest, RefusesTheSameCallbackTwice) {
    signal.add(&a, &Ear::hear);
    signal.add(&a, &Ear::hearOnce);  // a different function of the same object is a different callback
    try {
        signal.add(&a, &Ear::hear);
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "The same callback cannot be added twice.");
    }
}

TEST_F(SignalTest, TakesUpChangesAfterTheExecution) {
    a.signal = b.signal = &signal;
    b.guest = &c;
    signal.add(&a, &Ear::hearOnce);
    signal.add(&b, &Ear::bring);
    signal.execute(1);
    EXPECT_EQ(heard, "a1 b1 ");
    heard.clear();
    signal.execute(2);  // c was added and a removed, so c takes a's place
    EXPECT_EQ(heard, "c2 b2 ");
}

TEST_F(SignalTest, ForgetsAListenerThatIsGone) {
    {
        Ear brief("x", heard);
        signal.add(&brief, &Ear::hear);
        signal.add(&a, &Ear::hear);
    }
    signal.execute(1);
    EXPECT_EQ(heard, "a1 ");
    EXPECT_EQ(signal.numCallbacks(), 1u);
}

TEST_F(SignalTest, KnowsAListenerFromAnEarlierOneInTheSamePlace) {
    std::optional<Ear> ear;
    ear.emplace("old", heard);
    signal.add(&*ear, &Ear::hear);
    ear.emplace("new", heard);
    signal.add(&*ear, &Ear::hear);
    signal.remove(&*ear, &Ear::hear);
    signal.execute(1);
    EXPECT_EQ(heard, "");
}

TEST_F(SignalTest, TakesUpChangesAlsoAfterAnError) {
    signal.add(&a, &Ear::hear);
    signal.add(&b, [&](int) {
        signal.remove(&a, &Ear::hear);
        for (int twice = 0; twice < 2; ++twice) signal.add(&c, &Ear::hear);
        throw Error("broken");
    });
    EXPECT_THROW(signal.execute(1), Error);
    EXPECT_TRUE(signal.hasCallback(&c, &Ear::hear));
    EXPECT_FALSE(signal.hasCallback(&a, &Ear::hear));
}

TEST_F(SignalTest, MayEndInsideItsOwnExecution) {
    auto brief = std::make_unique<Signal<int>>("brief");
    brief->add(&a, [&](int) { brief.reset(); });
    brief->add(&b, &Ear::hear);
    brief->execute(1);
    EXPECT_EQ(heard, "b1 ");
}

}  // namespace
