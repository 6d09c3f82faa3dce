/*
 * Runs tweens through a Juggler in steps of chosen length and compares a view's alpha and the log
 * of callbacks with a table. Further tests cover names that a tween rejects and sample the
 * transition curves that shape its progress.
 */
#include "ui/animation/Tween.h"

#include <gtest/gtest.h>

#include "tests/ui/Screen.h"
#include "ui/animation/Juggler.h"

namespace {

struct Diary : Tracked {
    std::string text;
    Callback<> note(std::string word) {
        // The word is captured by value, since the callback runs long after `note` has returned.
        return {this, [this, word] { text += word + " "; }};
    }
};

}  // namespace

TEST(Tween, MovesANumberThroughItsCycles) {
    const struct {
        const char* name;
        void (*set)(Tween&);
        // Alpha goes from 0 to 1 in one second, so it equals the time within the cycle. In "there
        // and back", 0.75 + 0.25 reaches 1, the next 0.5 is spent in the repeat delay, 0.25 of the
        // way back gives 0.75, and a last long step stops at 0. In "without end", 2.5 passes two
        // repeats and ends at 0.5; one more second passes the third.
        std::vector<double> steps, alphas;
        const char* calls;
    } cases[]{
        {"plain",
         [](Tween&) {},
         {0.25, 0.25, 0, 0.25, 0.25, 1},
         {0.25, 0.5, 0.5, 0.75, 1, 1},
         "start complete "},
        {"one long step", [](Tween&) {}, {3}, {1}, "start complete "},
        {"there and back",
         [](Tween& t) { t.repeatCount = 2, t.reverse = true, t.repeatDelay = 0.5; },
         {0.75, 0.25, 0.5, 0.25, 1},
         {0.75, 1, 1, 0.75, 0},
         "start repeat complete "},
        {"after a delay",
         [](Tween& t) { t.setDelay(1); },
         {0.5, 0.5, 0.5, 0.5},
         {0, 0, 0.5, 1},
         "start complete "},
        {"in whole numbers", [](Tween& t) { t.roundToInt = true; }, {0.4, 0.1}, {0, 1}, "start "},
        {"without end",
         [](Tween& t) { t.repeatCount = 0; },
         {2.5, 1},
         {0.5, 0.5},
         "start repeat repeat repeat "},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Screen screen;
        Diary diary;
        const auto view = makeView("lamp");
        Juggler juggler;
        // Had the tween kept this value as its start, the first step of "plain" would give 0.925
        // instead of 0.25.
        view->setAlpha(0.9);
        const auto tween = juggler.tween(view.get(), 1, {{"alpha", 1}});
        view->setAlpha(0);  // the tween starts from the value at its first step
        tween->onStart = diary.note("start");
        tween->onRepeat = diary.note("repeat");
        tween->onComplete = diary.note("complete");
        // Runs before the first step, so the settings hold from the start of the tween.
        c.set(*tween);
        for (size_t i = 0; i < c.steps.size(); ++i) {
            juggler.advanceTime(c.steps[i]);
            EXPECT_NEAR(view->alpha(), c.alphas[i], 1e-9) << i;
        }
        EXPECT_EQ(diary.text, c.calls);
        // A finished tween has left the juggler, while one that is still under way or endless
        // stays in it.
        EXPECT_EQ(juggler.contains(tween), !tween->isComplete());
    }
}

TEST(Tween, RefusesWhatItCannotMove) {
    Screen screen;
    const auto view = makeView("lamp");
    // A wrong transition name fails when the tween is made, a wrong property name when it is added
    // with `animate`.
    EXPECT_THROW(make<Tween>(view.get(), 1, "easeNowhere"), Error);
    EXPECT_THROW(make<Tween>(view.get(), 1)->animate("brightness", 1), Error);
}

TEST(Transitions, FollowTheirCurves) {
    const struct {
        std::string_view name;
        // The two times lie in different halves, so a curve made of two parts has both of them
        // sampled. For easeInOut, 0.3 gives 0.5 * 0.6^3 = 0.108, and 0.8 gives 0.5 + 0.5 * (1 -
        // 0.4^3) = 0.968. Back and elastic curves may leave the range from 0 to 1.
        double early, late;  // the values at 0.3 and 0.8
    } cases[]{
        {"linear", 0.300000, 0.800000},           {"easeIn", 0.027000, 0.512000},
        {"easeOut", 0.657000, 0.992000},          {"easeInOut", 0.108000, 0.968000},
        {"easeOutIn", 0.468000, 0.608000},        {"easeInBack", -0.080200, 0.294198},
        {"easeOutBack", 0.907132, 1.046451},      {"easeInOutBack", -0.014514, 1.049676},
        {"easeOutInBack", 0.549676, 0.485486},    {"easeInElastic", -0.003906, -0.125000},
        {"easeOutElastic", 0.875000, 1.001953},   {"easeInOutElastic", -0.015625, 0.992188},
        {"easeOutInElastic", 0.492188, 0.484375}, {"easeInBounce", 0.069375, 0.697500},
        {"easeOutBounce", 0.680625, 0.940000},    {"easeInOutBounce", 0.045000, 0.886250},
        {"easeOutInBounce", 0.386250, 0.545000},
    };
    for (const auto& c : cases) {
        const Transition curve = Transitions::getTransition(c.name);
        // Stops here on an unknown name, before an empty curve could be called.
        ASSERT_TRUE(curve) << c.name;
        EXPECT_NEAR(curve(0), 0, 1e-9) << c.name;
        EXPECT_NEAR(curve(0.3), c.early, 1e-6) << c.name;
        EXPECT_NEAR(curve(0.8), c.late, 1e-6) << c.name;
        EXPECT_NEAR(curve(1), 1, 1e-9) << c.name;
    }
    // The lookup itself doesn't throw; it is making a Tween with such a name that does.
    EXPECT_FALSE(Transitions::getTransition("easeNowhere"));
}
