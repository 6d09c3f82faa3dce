/*
 * Checks how the loading bar follows its target, how a second bar takes over from a first, and
 * what closes the age rating. play() sets a target in percent, and the screen's frames then move
 * the bar towards it, in larger steps the further away it is.
 */
#include "screens/kit/Loading.h"

#include <gtest/gtest.h>

#include "game/player/GameStepManager.h"
#include "screens/kit/KitScreens.h"
#include "screens/kit/LoadingAgeUI.h"
#include "tests/ui/widgets/Finger.h"
#include "ui/core/ScreenLayout.h"

namespace {

struct LoadingTest : testing::Test {
    Ref<Loading> open(uint32_t uiMode = Loading::GAMEPLAY_MODE) {
        const auto loading = make<Loading>(uiMode, Loading::LOAD_MODE);
        loading->display();
        return loading;
    }
    void frames(int count) {
        for (int i = 0; i < count; ++i) screen.frame();
    }
    ShippedScreen screen;
    KitScreens screens;
};

}  // namespace

TEST_F(LoadingTest, FollowsItsTargetGradually) {
    const auto loading = open();
    EXPECT_EQ(loading->frame(), 2);  // each frame of the bar stands for 2 %
    frames(100);
    EXPECT_EQ(loading->frame(), 2);
    loading->reset();
    EXPECT_EQ(loading->frame(), 1);

    // One step takes the bar from frame 1 to 5 here, but only to 3 when the target is 10 % ahead.
    // At 5 % the first step leaves it at 1 and the second brings it to 3.
    loading->play(27);  // the target is now 25 % ahead of the bar
    frames(1);
    EXPECT_EQ(loading->frame(), 5);
    loading->reset();
    loading->play(12);  // the target is now 10 % ahead of the bar
    frames(1);
    EXPECT_EQ(loading->frame(), 3);
    loading->reset();
    loading->play(7);  // the target is now 5 % ahead of the bar
    frames(1);
    EXPECT_EQ(loading->frame(), 1);
    frames(1);
    EXPECT_EQ(loading->frame(), 3);

    // A target above 100 % ends at the last frame, 50, while a negative one is refused with an
    // exception.
    loading->play(1000);
    frames(100);
    EXPECT_EQ(loading->frame(), 50);
    EXPECT_THROW(loading->play(-1), Error);
    screen.runtime.takeErrors();
}

TEST_F(LoadingTest, ContinuesWhereThePreviousOneStopped) {
    const auto first = open();
    first->play(50);
    frames(200);
    const int stood = first->frame();
    // With this flag set, the next bar opens one frame past the place where this one stood, and
    // clears the flag.
    gameSteps().isRookieOnLoading = true;
    first->dispose();
    const auto second = open(Loading::ROOKIE_MODE);
    EXPECT_EQ(second->frame(), stood + 1);
    EXPECT_FALSE(gameSteps().isRookieOnLoading);
    second->play(100);
    frames(400);
    EXPECT_EQ(second->frame(), 50);
    second->dispose();
}

TEST_F(LoadingTest, TheAgeRatingClosesByItsButtonsAlone) {
    // The loop variable hides the function picture(), hence the :: in the call.
    for (const auto& picture : LoadingAgeUI::Layout.pictures)
        screen.runtime.files.app[picture.url] = ::picture(8, 8).png();
    screen.manager().createLoading(LoadingBackground::SplashLoadingUI, Loading::LOAD_MODE);
    const auto loading = open();
    Finger(screen).tap(loading->find("age")->absCenterPos());
    screen.runtime.loop.runFor(50);
    LoadingAgeUI* tip = LoadingAgeUI::instance();
    ASSERT_TRUE(tip);
    // The handlers are called directly, so the result doesn't depend on whether a key or touch
    // would reach the tip.
    tip->onKeyboardBack();
    tip->onHitOut();
    EXPECT_EQ(LoadingAgeUI::instance(), tip);
    Finger(screen).tap(tip->find("close")->absCenterPos());
    EXPECT_FALSE(LoadingAgeUI::instance());
    screen.runtime.takeErrors();
}
