/*
 * Checks which touches and keys close a PopUI, first with small panels on a bare screen and then
 * with real windows in a whole game. Panels opens the test panels, and shown() lists the names of
 * those still open, which most checks compare. Touches outside count only after half a second of
 * drawn frames, so the tests step frames before such a tap.
 */
#include "screens/kit/PopUI.h"

#include <gtest/gtest.h>

#include "runtime/display/Stage.h"
#include "screens/offers/EliteWindows.h"
#include "shell/NotifyCenter.h"
#include "tests/Game.h"
#include "tests/ui/widgets/Finger.h"
#include "ui/input/UIKeyBoardEvent.h"

namespace {

struct Panel : PopUI {
    using PopUI::PopUI;
    Panel() { setName("panel"); }
    void take() { taken = true; }
    bool taken = false;
};
struct RewardPanel : Panel {
    // The cast fits a subclass's method to the Answer type of the base. It is valid because the
    // object it is called on is a RewardPanel.
    RewardPanel() : Panel(static_cast<Answer>(&RewardPanel::take), nullptr) { setName("reward"); }
};

struct Panels : Screen {
    Panels() { NotifyCenter::createInstance(); }
    template <class T>
    Ref<T> open() {
        const auto panel = make<T>();
        panel->setAlignPointPosition({300, 200});
        panel->setWidth(400);
        panel->setHeight(200);
        // On the screen the button covers x 310 to 410 and y 210 to 260, so a tap at 330, 230 hits
        // it, while 50, 50 misses the whole panel.
        const auto button = makeView("button", {10, 10, 100, 50});
        panel->addChild(button);
        manager().createThisDialog(panel);
        frame();
        return panel;
    }
    void wait(double seconds) {
        for (double t = 0; t < seconds; t += 1.0 / 60) frame();
    }
    std::string shown() const {
        std::string names;
        for (const auto& view : manager().dialogViews()) names += view->name() + " ";
        return names;
    }
};

void back(PopUI& panel) {
    UIKeyBoardEvent event({Key::Escape, &panel});
    panel.dispatchEvent(event);
}

}  // namespace

TEST(PopUI, ClosesByATouchOutsideAfterHalfASecond) {
    Panels screen;
    Finger finger(screen);
    screen.open<Panel>();
    finger.tap({50, 50});
    EXPECT_EQ(screen.shown(), "panel ");
    // One frame that takes the full half second must not use up the delay; wait() passes the same
    // time in short frames.
    screen.frame(0.5);  // the player hasn't seen the panel yet
    finger.tap({50, 50});
    EXPECT_EQ(screen.shown(), "panel ");
    screen.wait(0.5);
    finger.tap({330, 230});  // the panel's button
    EXPECT_EQ(screen.shown(), "panel ");
    screen.manager().createWaiting();
    finger.tap({50, 50});
    EXPECT_EQ(screen.shown(), "panel ");
    screen.manager().destoryWaiting();
    finger.tap({50, 50});
    EXPECT_EQ(screen.shown(), "");
}

TEST(PopUI, StaysVisibleBelowAnotherButTakesNoTouches) {
    Panels screen;
    Finger finger(screen);
    const auto below = screen.open<Panel>(), above = screen.open<Panel>();
    screen.wait(0.6);
    EXPECT_TRUE(below->parent());
    // The point lies on the lower panel's button, which would be hit if the panel still took
    // touches.
    EXPECT_EQ(below->hitTest({330, 230}), nullptr);
    finger.tap({50, 50});
    EXPECT_EQ(screen.shown(), "panel ");
    finger.tap({50, 50});
    EXPECT_EQ(screen.shown(), "");
}

TEST(PopUI, LetsASubclassDecideWhatClosesIt) {
    Panels screen;
    Finger finger(screen);
    const auto reward = screen.open<RewardPanel>();
    screen.wait(0.5);
    finger.tap({50, 50});
    EXPECT_FALSE(reward->taken);
    // The back key calls the answer given to the constructor. take() closes nothing, so the panel
    // is still shown afterwards.
    back(*reward);
    EXPECT_TRUE(reward->taken);
    EXPECT_EQ(screen.shown(), "reward ");
}

TEST(PopUI, StaysOpenWhenThePictureAboveItsTitleIsTouched) {
    Game game;
    const auto touch = [&](const std::string& panel) {
        game.wait(600);
        const Box place = Hands::view(panel)->absRect();
        // A point 30 above the panel's top edge counts as inside at its middle, where the picture
        // is, but as outside 60 to the left of the panel.
        game.pressAt({place.x + place.width / 2, place.y - 30});
        ASSERT_TRUE(game.sees(panel)) << panel;
        game.pressAt({place.x - 60, place.y - 30});
        EXPECT_FALSE(game.sees(panel)) << panel;
    };
    views().createThisDialog(make<VipInfoUI>(4));
    touch("vip_info/group");
    game.press("energybutton");
    touch("dialog");
}
