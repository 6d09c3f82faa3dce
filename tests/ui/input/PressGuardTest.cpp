/*
 * Presses two buttons at chosen moments and checks whether PressGuard lets the click through. Page
 * sends each finger event with an update of no duration, while `pass` alone lets time go by, so
 * waiting times are exact to 50 ms. What decides is how long a control has been in view, whether
 * the player's own press called it up, whether it shows a price, and what was pressed before at
 * that place.
 */
#include "ui/input/PressGuard.h"

#include <gtest/gtest.h>

#include <random>

#include "content/UIImageNumber2D.h"
#include "tests/ui/Screen.h"
#include "ui/input/InputController.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/text/UIText.h"

namespace {

using Phase = PointerEvent::Phase;

struct Button : UIButton2D {
    // Counts the clicks that got through; a press that is ignored leaves the number as it was.
    void touchEnded() override { ++clicks; }
    int clicks = 0;
};

// Two buttons side by side on a page that can be dragged, with a player who presses them.
struct Page : Screen, Tracked {
    Stage stage{1024, 640, 300, false};
    const Ref<UIViewContainer2D> page = makeView("page", {0, 0, 600, 100});
    // A press at 50 lands on `a`, at 250 on `b`, and at 500 on the page beside both.
    const Ref<Button> a = makeView<Button>("a"), b = makeView<Button>("b", {200, 0, 100, 100});
    bool dragged = false;

    Page() : Screen(1024, 640, DeviceKind::Android) {
        runtime.services.stage = &stage;
        input().setStage(&stage);
        page->isMolecule = true;
        page->addEventListener(UITouchEvent::TOUCH, this, [this](UIEvent& event) {
            dragged |= static_cast<UITouchEvent&>(event).getTouch(page.get(), UITouchPhase::MOVED) != nullptr;
        });
        window().addChild(page);
        for (const auto& button : {a, b}) button->setDefault(), page->addChild(button);
        guard().setOpen(true);
        // Lets both buttons grow old in view, so a test starts with controls that accept presses.
        pass(2000);
    }
    static InputController& input() { return *InputController::instance(); }
    static PressGuard& guard() { return input().touches().guard(); }
    static void addNumber(UIText& caption, const std::string& digits, const char* currency,
                          const char* icon) {
        const auto number = make<UIImageNumber2D>();
        number->setNum(digits, currency, "normal", icon);
        caption.container()->add(number);
    }
    static void setPrice(Button& button, const std::string& digits, const char* currency = "fund",
                         const char* icon = "normal") {
        const auto caption = makeView<UIText>("price");
        addNumber(*caption, digits, currency, icon);
        button.addChild(caption);
    }
    void pass(int ms) {
        // Goes in frames of 50 ms, because the guard has to see what is shown in between. Anything
        // less than a full frame is rounded up.
        for (; ms > 0; ms -= 50) input().update(0.05), window().update(0.05);
    }
    void finger(Phase phase, double x) {
        stage.pointer({PointerEvent::Kind::Touch, phase, 0, x, 50});
        // Handles the event at once without letting time pass.
        input().update(0);
    }
    std::string press(double x) {
        // Compares the counts before and after, so the result names the button that heard this
        // press, or is empty if neither did.
        const int before[]{a->clicks, b->clicks};
        finger(Phase::Down, x), finger(Phase::Up, x);
        return a->clicks > before[0] ? "a" : b->clicks > before[1] ? "b" : "";
    }
};

}  // namespace

TEST(PressGuard, APressTakesWhatHeHasSeenOrCalledUpHimself) {
    Page screen;
    EXPECT_EQ(screen.press(50), "a");
    EXPECT_EQ(screen.press(50), "a");  // a control that was already there accepts every press

    // `b` appears by itself, first without a price, then with one. It ignores presses until the player has
    // seen it.
    for (const int soon : {400, 550}) {
        EXPECT_EQ(screen.press(50), "a");
        screen.b->setVisible(false);
        // Two seconds after the press on `a`, the appearance of `b` no longer counts as its
        // result.
        screen.pass(2000);
        screen.b->setVisible(true);
        screen.pass(soon);
        EXPECT_EQ(screen.press(250), "");
        screen.pass(600);
        EXPECT_EQ(screen.press(250), "b");
        // Comes at the end of the first round, so the second round has a price. That is why it can
        // wait 550 ms and still be ignored.
        screen.setPrice(*screen.b, "5");
    }

    // `b` appears after the player's press on `a`, so he expects it, and it accepts presses immediately.
    screen.b->setVisible(false);
    screen.pass(2000);
    EXPECT_EQ(screen.press(50), "a");
    screen.b->setVisible(true);
    screen.pass(50);
    EXPECT_EQ(screen.press(250), "b");

    // `b` appears just after a press on `a`, but by itself, so it ignores presses at first.
    EXPECT_EQ(screen.press(50), "a");
    // Takes back the link between the press on `a` and what appears next, which would otherwise
    // let `b` through as in the step before.
    screen.guard().appearedByItself();
    screen.b->setVisible(false);
    screen.pass(100);
    screen.b->setVisible(true);
    screen.pass(100);
    EXPECT_EQ(screen.press(250), "");

    // The same while a list still glides after a drag.
    screen.b->setVisible(false);
    EXPECT_EQ(screen.press(50), "a");
    screen.guard().appearedByItself();
    screen.b->setVisible(true);
    // Continuing the action frame by frame must not restore the link that `appearedByItself` has
    // just cut.
    for (int frame = 0; frame < 4; ++frame) screen.guard().actionContinues(), screen.pass(50);
    EXPECT_EQ(screen.press(250), "");

    // The player presses `b` in the same frame in which it appears, so he hasn't seen it yet.
    screen.b->setVisible(false);
    screen.pass(2000);
    screen.b->setVisible(true);
    // No frame has passed since `b` was shown; the updates inside `press` last no time.
    EXPECT_EQ(screen.press(250), "");
}

// A control that has been visible for a second accepts a press, whatever the player has tapped before.
TEST(PressGuard, WhatHasStoodForASecondTakesTheNextPress) {
    // The fixed seed repeats the same taps on each run, so the round in a failure message can be
    // found again.
    std::mt19937 dice(1);
    const auto roll = [&](int from, int to) { return std::uniform_int_distribution(from, to)(dice); };
    for (const char* currency : {"", "fund", "diamond"}) {
        for (int round = 0; round < 200; ++round) {
            Page screen;
            const auto tapAbout = [&](int ms) {
                for (int gap; ms > 0; ms -= gap) {
                    constexpr double Places[]{50, 210, 250, 290, 500};
                    screen.press(Places[roll(0, 4)]);
                    // `gap` is set here before the loop header subtracts it. The minimum keeps the
                    // last pause from going past the time asked for.
                    screen.pass(gap = std::min(ms, 50 * roll(1, 20)));
                }
            };
            tapAbout(roll(0, 3000));
            if (*currency) screen.setPrice(*screen.b, "240", currency);
            screen.b->setVisible(false), screen.pass(50), screen.b->setVisible(true);
            tapAbout(200);  // random taps must not make `b` ignore presses for longer
            // Together with the 200 ms of taps, `b` has been in view for 1100 ms.
            screen.pass(900);
            EXPECT_EQ(screen.press(250), "b") << currency << ", round " << round;
        }
    }
}

TEST(PressGuard, TheSecondHalfOfADoubleClickPressesNothingThatHasComeUpMeanwhile) {
    Page screen;
    EXPECT_EQ(screen.press(50), "a");
    screen.a->setX(300), screen.b->setX(0);  // `b` takes the place of `a`, as when a strip of cards moves on
    screen.pass(400);
    // The press falls 400 ms after the click on `a`, at nearly the same place but on another
    // button. At 500 ms it counts, so the ignored tap hasn't started the wait anew.
    EXPECT_EQ(screen.press(52), "");
    screen.pass(100);
    EXPECT_EQ(screen.press(52), "b") << "a tap that was not heard costs no time";

    screen.guard().screenChanged();
    EXPECT_EQ(screen.press(52), "") << "the same view stands for something else, as the back arrow does";
    screen.pass(1000);
    EXPECT_EQ(screen.press(52), "b");
    screen.guard().screenChanged();
    // Five seconds in a single frame don't count as five seconds of looking; otherwise the next
    // press would be heard.
    screen.input().update(5);  // one long frame, as when a page is built
    EXPECT_EQ(screen.press(52), "");

    screen.pass(1000);
    // `a` now starts at 300. The miss at 290 must not hold up the press at 310 that follows
    // directly.
    EXPECT_EQ(screen.press(290), "");  // just beside `a`
    EXPECT_EQ(screen.press(310), "a");
}

TEST(PressGuard, APageThatThePlayerHasOpenedSoonTakesATapAtTheSamePlace) {
    Page screen;
    const auto heardOnNewPage = [&](bool opened, int loadingMs = 0) {
        screen.pass(2000);
        EXPECT_EQ(screen.press(50), "a");
        // Stands for the time between the tap and the new page. The wait runs from the opening, so
        // a slow page gives the same result as a quick one.
        screen.pass(loadingMs);
        if (!opened) screen.guard().appearedByItself();
        screen.guard().pageOpened(), screen.guard().screenChanged();
        screen.pass(150);
        EXPECT_EQ(screen.press(50), "") << "a double-click, or a tap before the player has seen the page";
        // The second tap comes 300 ms after the page has opened. That is enough for a free button
        // on a page the player called up, but not for a page that came by itself or for a price.
        screen.pass(150);
        return screen.press(50);
    };
    EXPECT_EQ(heardOnNewPage(true), "a");
    EXPECT_EQ(heardOnNewPage(true, 300), "a");
    EXPECT_EQ(heardOnNewPage(false), "");
    screen.setPrice(*screen.a, "5");
    EXPECT_EQ(heardOnNewPage(true), "");
}

TEST(PressGuard, WhoTapsOnAndOnPaysOnceAndOnlyWhatHeBeganOn) {
    for (const int everyMs : {100, 200, 300, 400}) {
        Page screen;
        const auto taps = [&] {
            std::string heard;
            // The press comes before the pause, so a further `everyMs` has gone by when the series
            // ends.
            for (int i = 0; i < 10; ++i) heard += screen.press(50), screen.pass(everyMs);
            return heard;
        };
        EXPECT_EQ(taps(), "aaaaaaaaaa") << everyMs;
        screen.setPrice(*screen.b, "83", "diamond");
        screen.a->setX(300), screen.b->setX(0);
        // Ten taps at 400 ms last four seconds, and still none is heard: tapping on without a rest
        // keeps the priced button closed. After the pause one tap pays, and the nine behind it are
        // ignored.
        EXPECT_EQ(taps(), "") << everyMs;
        screen.pass(500);
        EXPECT_EQ(taps(), "b") << everyMs;
    }
}

TEST(PressGuard, DoesNotTakeABalanceForAPrice) {
    Page screen;
    // The icon "none" marks a number that isn't a price, so three presses in a row all count.
    screen.setPrice(*screen.b, "8,450", "diamond", "none");
    screen.pass(1000);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(screen.press(250), "b");
    // With a currency icon, the number is a price, so the second press is ignored. The icon may be a separate
    // part of the text.
    screen.addNumber(*screen.b->find<UIText>("price"), "0", "diamond", "only");
    screen.pass(1000);
    // One press is heard and the other isn't, so the sum is the same whichever operand runs first.
    EXPECT_EQ(screen.press(250) + screen.press(250), "b");
}

TEST(PressGuard, ATapTooManyAtARewardPressesNothingBehindIt) {
    struct Gain : RewardDisplay {
        // Reports itself loaded and on screen, so it stands for a visible reward as soon as it is
        // in `hl_cache`.
        bool isLoaded() const override { return true; }
        bool isOnScreen() const override { return true; }
        void showHL() override {}
        void removeHL(bool) override {}
    };
    Page screen;
    screen.setPrice(*screen.b, "3");
    const auto heardAfterGain = [&](double x, int ms) {
        EXPECT_NE(screen.press(x), "");
        screen.manager().hl_cache = {make<Gain>()};
        // Longer than any wait after a press, so what blocks the next one is the reward that has
        // just gone. A free button is heard again after 600 ms, a priced one after 1000.
        screen.pass(2000);
        screen.manager().hl_cache.clear();
        screen.pass(ms);
        return screen.press(x);
    };
    EXPECT_EQ(heardAfterGain(50, 400), "");
    screen.pass(2000);
    EXPECT_EQ(heardAfterGain(50, 600), "a");
    screen.pass(2000);
    EXPECT_EQ(heardAfterGain(250, 600), "") << "it costs something";
    screen.pass(2000);
    EXPECT_EQ(heardAfterGain(250, 1000), "b");
}

TEST(PressGuard, WhatMovesByItselfCountsSoonAfterItHasStopped) {
    Page screen;
    // `b` moves 40 units per frame and is pressed one frame after it has reached 200.
    for (double x = 1000; x >= 200; x -= 40) screen.b->setX(x), screen.pass(50);
    EXPECT_EQ(screen.press(250), "");
    screen.pass(600);
    EXPECT_EQ(screen.press(250), "b");
}

TEST(PressGuard, APriceThatRisesUnderTheFingerIsNotPaid) {
    for (const bool slides : {false, true}) {
        Page screen;
        // `b` now reaches from 200 to 500, so the slide from 220 to 280 stays on it and the
        // release would count as a click.
        screen.b->setWidth(300);
        screen.setPrice(*screen.b, "5");
        screen.pass(2000);
        screen.finger(Phase::Down, 220);
        if (slides) screen.finger(Phase::Move, 280);
        // Lands on `a` while the first finger is still down. It must not make the guard forget
        // what `b` showed when the press began.
        screen.stage.pointer({PointerEvent::Kind::Touch, Phase::Down, 1, 50, 50});  // a second finger
        screen.setPrice(*screen.b, "4");
        screen.pass(100);
        screen.finger(Phase::Up, slides ? 280 : 220);
        EXPECT_EQ(screen.b->clicks, 0);
    }
}

TEST(PressGuard, AClockOnAButtonMayTurn) {
    Page screen;
    const auto caption = makeView<UIText>("caption");
    screen.b->addChild(caption);
    caption->setText("Ends in 59m");
    screen.pass(2000);
    // The numbers change but the words around them stay, so `b` keeps its age. "Over" says
    // something new, and the wait begins again.
    caption->setText("Ends in 58m 59s");
    screen.pass(50);
    EXPECT_EQ(screen.press(250), "b");
    screen.pass(2000);
    caption->setText("Over");
    screen.pass(50);
    EXPECT_EQ(screen.press(250), "");
}

TEST(PressGuard, AFingerOnAControlThatDoesNotCountYetStillDragsTheListRoundIt) {
    Page screen;
    screen.b->setVisible(false);
    screen.pass(2000);
    screen.b->setVisible(true);
    screen.pass(100);
    // The finger goes down on `b` 100 ms after it appeared and moves off it. The guard keeps `b`
    // from being pressed, but the page must still receive the movement.
    screen.finger(Phase::Down, 250), screen.finger(Phase::Move, 350);
    EXPECT_FALSE(screen.b->isPressed());
    EXPECT_TRUE(screen.dragged);
}
