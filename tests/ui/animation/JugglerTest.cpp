/*
 * Drives a Juggler by hand with advanceTime and reads the outcome from a log of words or from a
 * view's position. The delicate cases are changes made from inside a callback, tweens that follow
 * one another, and a view that is closed while its tweens still run.
 */
#include "ui/animation/Juggler.h"

#include <gtest/gtest.h>

#include "tests/ui/Screen.h"

namespace {

struct Show : Tracked {
    Juggler juggler;
    std::string told;
    Ref<DelayedCall> second;

    void first() {
        told += "first ";
        // Both calls fall due in the same step, so the removal must work in the middle of the
        // juggler's pass, or `never` would still run.
        juggler.remove(second);
        juggler.delayCall({this, &Show::third}, 0.1);
    }
    void never() { told += "never "; }
    void third() { told += "third "; }
};

}  // namespace

TEST(Juggler, AllowsChangesDuringAnUpdate) {
    Screen screen;
    Show show;
    show.juggler.delayCall({&show, &Show::first}, 0.1);
    show.second = show.juggler.delayCall({&show, &Show::never}, 0.1);
    // The step is longer than the 0.1 of the call that `first` adds, yet that call waits for the
    // next step.
    show.juggler.advanceTime(0.5);
    EXPECT_EQ(show.told, "first ");
    show.juggler.advanceTime(0.5);
    EXPECT_EQ(show.told, "first third ");
    EXPECT_EQ(show.juggler.delayCall({}, 1), nullptr);

    show.told.clear();
    const auto beat = show.juggler.delayCall({&show, &Show::third}, 0.2);
    // One step of 1 s covers all three beats, at 0.2, 0.4 and 0.6. The second step must add none.
    beat->repeatCount = 3;
    show.juggler.advanceTime(1);
    show.juggler.advanceTime(1);
    EXPECT_EQ(show.told, "third third third ");
    EXPECT_FALSE(show.juggler.contains(beat));
}

TEST(Juggler, RunsAChainOfTweens) {
    Screen screen;
    Juggler juggler;
    const auto view = makeView("door");
    const auto opens = juggler.tween(view.get(), 1, {{"x", 100}});
    opens->nextTween = make<Tween>(view.get(), 1);
    opens->nextTween->moveTo(0, 50);
    // The 0.5 s left over isn't handed on, so x is still 100. The next tween reads its start when
    // it begins: half way from (100, 0) to (0, 50) is (50, 25).
    juggler.advanceTime(1.5);
    EXPECT_EQ(view->x(), 100);
    juggler.advanceTime(0.5);
    EXPECT_EQ(view->position(), glm::dvec2(50, 25));
    juggler.removeTweens(view.get());
    juggler.advanceTime(0.5);
    EXPECT_EQ(view->position(), glm::dvec2(50, 25));
}

// An animation must call onComplete even if its view has been closed.
TEST(Juggler, CallsOnCompleteForAClosedTarget) {
    Screen screen;
    Show show;
    auto view = makeView("door");
    screen.window().addChild(view);
    show.juggler.tween(view.get(), 1, {{"x", 100}})->onComplete = {&show, &Show::third};
    const auto endless = show.juggler.tween(view.get(), 1, {{"y", 100}});
    // A count of 0 repeats without end, so this tween leaves the juggler because its view is gone,
    // not because it finished.
    endless->repeatCount = 0;
    show.juggler.advanceTime(0.5);
    view->removeFromParent(true);
    view = nullptr;
    screen.frame();
    show.juggler.advanceTime(0.5);
    EXPECT_EQ(show.told, "third ");
    EXPECT_FALSE(show.juggler.contains(endless));
}
