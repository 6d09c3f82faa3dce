#include "ui/input/PressGuard.h"

#include <gtest/gtest.h>

#include "content/UIImageNumber2D.h"
#include "tests/ui/Screen.h"
#include "ui/input/InputController.h"
#include "ui/widgets/Scroller.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/text/UIText.h"

namespace {

using Phase = PointerEvent::Phase;

struct Button : UIButton2D {
    void touchEnded() override { ++clicks; }
    int clicks = 0;
};

// Two buttons side by side on a page that can be dragged, and a player who presses them.
struct Page : Screen, Tracked {
    Stage stage{1024, 640, 300, false};
    const Ref<UIViewContainer2D> page = makeView("page", {0, 0, 600, 100});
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
        for (; ms > 0; ms -= 50) input().update(0.05), window().update(0.05);
    }
    void finger(Phase phase, double x) {
        stage.pointer({PointerEvent::Kind::Touch, phase, 0, x, 50});
        input().update(0);
    }
    std::string press(double x) {
        const int before[]{a->clicks, b->clicks};
        finger(Phase::Down, x), finger(Phase::Up, x);
        return a->clicks > before[0] ? "a" : b->clicks > before[1] ? "b" : "";
    }
};

}  // namespace

TEST(PressGuard, APressTakesWhatHeHasSeenOrCalledUpHimself) {
    Page screen;
    EXPECT_EQ(screen.press(50), "a");
    EXPECT_EQ(screen.press(50), "a");  // what is still there takes every press

    // By itself, and then with a price
    for (const int soon : {500, 900}) {
        EXPECT_EQ(screen.press(50), "a");
        screen.b->setVisible(false);
        screen.pass(2000);
        screen.b->setVisible(true);
        screen.pass(soon);
        EXPECT_EQ(screen.press(250), "");
        screen.pass(200);
        EXPECT_EQ(screen.press(250), "b");
        screen.setPrice(*screen.b, "5");
    }

    // By his press elsewhere: at once
    screen.b->setVisible(false);
    screen.pass(2000);
    EXPECT_EQ(screen.press(50), "a");
    screen.b->setVisible(true);
    screen.pass(50);
    EXPECT_EQ(screen.press(250), "b");

    // Something opens by itself just after it
    EXPECT_EQ(screen.press(50), "a");
    screen.guard().unasked();
    screen.b->setVisible(false);
    screen.pass(100);
    screen.b->setVisible(true);
    screen.pass(100);
    EXPECT_EQ(screen.press(250), "");

    // In the very frame of the press
    screen.b->setVisible(false);
    screen.pass(2000);
    screen.b->setVisible(true);
    EXPECT_EQ(screen.press(250), "");
}

TEST(PressGuard, TheSecondHalfOfADoubleClickPressesNothingThatHasComeUpMeanwhile) {
    Page screen;
    EXPECT_EQ(screen.press(50), "a");
    screen.a->setX(300), screen.b->setX(0);  // as cards roll on
    screen.pass(200);
    EXPECT_EQ(screen.press(52), "");
    screen.pass(2000);
    EXPECT_EQ(screen.press(52), "b");

    screen.guard().screenChanged();
    EXPECT_EQ(screen.press(52), "") << "the same view stands for something else, as the back arrow does";
    screen.pass(1000);
    EXPECT_EQ(screen.press(52), "b");
    screen.guard().screenChanged();
    screen.input().update(5);  // the frame that builds the page
    EXPECT_EQ(screen.press(52), "");

    EXPECT_EQ(screen.press(290), "");  // a near miss
    EXPECT_EQ(screen.press(310), "a");
}

TEST(PressGuard, WhoTapsOnAndOnMeansWhatHeBeganOnAndPaysOnce) {
    Page screen;
    const auto taps = [&](int count) {
        std::string heard;
        for (int i = 0; i < count; ++i) heard += screen.press(50), screen.pass(200);
        return heard;
    };
    EXPECT_EQ(taps(10), "aaaaaaaaaa");
    screen.a->setX(300), screen.b->setX(0);
    EXPECT_EQ(taps(10), "");
    screen.pass(200);
    EXPECT_EQ(taps(10), "bbbbbbbbbb");

    screen.setPrice(*screen.b, "20");
    screen.pass(2000);
    EXPECT_EQ(taps(10), "b");
    screen.pass(200);
    EXPECT_EQ(taps(10), "b");
}

TEST(PressGuard, WhoTapsOnPaysNoDiamondsForWhatHasComeUpMeanwhile) {
    for (const int everyMs : {300, 500, 1000, 2000}) {
        Page screen;
        screen.setPrice(*screen.b, "240", "diamond");
        screen.pass(3000);
        const auto tapOn = [&] {
            std::string heard;
            for (int i = 0; i < 10; ++i) heard += screen.press(50), screen.pass(everyMs);
            return heard;
        };
        EXPECT_NE(screen.press(50), "");
        screen.pass(50);
        screen.a->setX(300), screen.b->setX(0);
        EXPECT_EQ(tapOn(), "") << everyMs;
        screen.pass(2600);
        EXPECT_EQ(screen.press(50), "b") << "he has looked";
        screen.pass(everyMs);
        EXPECT_EQ(tapOn(), "") << everyMs << ": nor a second time";
        screen.guard().pointsAt(screen.b.get());
        EXPECT_EQ(screen.press(50), "b");
    }
    for (const int everyMs : {1000, 2000}) {  // A thumb does not always find the same end of the button
        Page screen;
        screen.setPrice(*screen.b, "78", "diamond");
        screen.pass(3000);
        for (int i = 0; i < 10; ++i) screen.press(i % 2 ? 290 : 210), screen.pass(everyMs);
        EXPECT_EQ(screen.b->clicks, 1) << everyMs;
    }
    // Who has paid more there has not bought this
    for (const char* paid : {"fund", "diamond"}) {
        Page screen;
        screen.setPrice(*screen.b, "45,000", paid);
        screen.pass(3000);
        EXPECT_EQ(screen.press(250), "b");
        screen.pass(50);
        screen.b->removeAllChildren();
        const auto caption = makeView<UIText>("caption");
        caption->setText("FINISH NOW");
        screen.b->addChild(caption);
        screen.setPrice(*screen.b, "83", "diamond");
        for (int i = 0; i < 10; ++i) {
            screen.pass(1500);
            EXPECT_EQ(screen.press(250), "");
        }
    }
}

TEST(PressGuard, HisBalanceIsNoPrice) {
    Page screen;
    screen.setPrice(*screen.b, "8,450", "diamond", "none");
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(screen.press(50), "a");
        screen.pass(400);
        EXPECT_EQ(screen.press(250), "b");
        screen.pass(400);
    }
    // Some prices have their icon behind a gap
    screen.addNumber(*screen.b->find<UIText>("price"), "0", "diamond", "only");
    screen.pass(400);
    EXPECT_EQ(screen.press(250), "");
}

TEST(PressGuard, ATapTooManyAtARewardPressesNothingBehindIt) {
    struct Gain : RewardSign {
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
        screen.pass(2000);
        screen.manager().hl_cache.clear();
        screen.pass(ms);
        return screen.press(x);
    };
    EXPECT_EQ(heardAfterGain(50, 400), "");
    screen.pass(2000);
    EXPECT_EQ(heardAfterGain(50, 700), "a");
    EXPECT_EQ(heardAfterGain(250, 900), "") << "it costs something";
    screen.pass(2000);
    EXPECT_EQ(heardAfterGain(250, 1100), "b");
}

TEST(PressGuard, WhatHeSetsInMotionCountsWhereItStopsUnlessItNeverDoes) {
    Page screen;
    EXPECT_EQ(screen.press(50), "a");
    for (double x = 1000; x >= 200; x -= 40) screen.b->setX(x), screen.pass(50);
    EXPECT_EQ(screen.press(250), "b");

    const auto chat = makeView<Button>("chat", {400, 0, 100, 20});
    chat->setDefault();
    screen.page->addChild(chat);
    screen.setPrice(*screen.b, "5");
    screen.b->setVisible(false);
    screen.press(50);
    for (int i = 0; i < 20; ++i) chat->setY(i % 2 * 20), screen.pass(400);
    screen.b->setVisible(true);
    screen.pass(100);
    EXPECT_EQ(screen.press(250), "");
}

TEST(PressGuard, APriceThatRisesUnderTheFingerIsNotPaid) {
    for (const bool slides : {false, true}) {
        Page screen;
        screen.b->setWidth(300);
        screen.setPrice(*screen.b, "5");
        screen.pass(2000);
        screen.finger(Phase::Down, 220);
        if (slides) screen.finger(Phase::Move, 280);
        screen.stage.pointer({PointerEvent::Kind::Touch, Phase::Down, 1, 50, 50});  // and another finger
        screen.setPrice(*screen.b, "4");
        screen.pass(100);
        screen.finger(Phase::Up, slides ? 280 : 220);
        EXPECT_EQ(screen.b->clicks, 0);
    }
}

TEST(PressGuard, ARowIsSoonFoundInAListThatGrowsByItself) {
    struct List : UIViewContainer2D, Scrollable {
        List() : Scrollable(this) {}
    };
    Page screen;
    const auto list = makeView<List>("list", {300, 0, 300, 100});
    const auto row = makeView<Button>("row");
    row->setDefault();
    list->addChild(row);
    screen.page->addChild(list);
    for (const int moved : {0, 1}) {
        row->setX(100 * moved);
        screen.pass(200);
        screen.press(350 + 100 * moved);
        EXPECT_EQ(row->clicks, moved);
        screen.pass(200);
        screen.press(350 + 100 * moved);
        EXPECT_EQ(row->clicks, moved + 1);
        screen.pass(1000);
    }
}

TEST(PressGuard, AClockOnAButtonMayTurn) {
    Page screen;
    const auto caption = makeView<UIText>("caption");
    screen.b->addChild(caption);
    caption->setText("Ends in 59m");
    screen.pass(2000);
    caption->setText("Ends in 58m 59s");
    screen.pass(50);
    EXPECT_EQ(screen.press(250), "b");
    screen.pass(2000);
    caption->setText("Over");
    screen.pass(50);
    EXPECT_EQ(screen.press(250), "");
}

TEST(PressGuard, WhatComesUpUnderTheFingerTakesASecond) {
    Page screen;
    screen.b->setVisible(false);
    screen.pass(2000);
    EXPECT_EQ(screen.press(50), "a");
    screen.a->setVisible(false), screen.b->setX(0), screen.b->setVisible(true);
    screen.b->info = "free";
    screen.pass(500);
    EXPECT_EQ(screen.press(50), "b") << "it costs nothing and says the same, as the next reward does";

    screen.b->setX(200), screen.a->setX(0), screen.a->setVisible(true);
    screen.setPrice(*screen.a, "8");
    screen.pass(1500);
    EXPECT_EQ(screen.press(50), "") << "he has paid nothing there before";
    screen.pass(600);
    EXPECT_EQ(screen.press(50), "a");
}

TEST(PressGuard, AFingerOnAControlThatDoesNotCountYetStillDragsTheListRoundIt) {
    Page screen;
    screen.b->setVisible(false);
    screen.pass(2000);
    screen.b->setVisible(true);
    screen.pass(100);
    screen.finger(Phase::Down, 250), screen.finger(Phase::Move, 350);
    EXPECT_FALSE(screen.b->isPressed());
    EXPECT_TRUE(screen.dragged);
}
