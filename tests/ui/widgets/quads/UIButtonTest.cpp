/*
 * Drives buttons, the joystick and the slider with a simulated finger on pages built from layout
 * text. Each test puts the finger down, moves and lifts it, then compares the names collected by
 * told() and the sounds heard with what the gesture should cause. told() hands over what was
 * collected since it was last asked, so an empty answer means that nothing new was called. Finger
 * moves are relative to where the finger is, not to where it went down.
 */
#include "ui/widgets/quads/UIButton.h"

#include <gtest/gtest.h>

#include "tests/ui/widgets/Quads.h"
#include "ui/widgets/quads/UIJoystick.h"
#include "ui/widgets/quads/UIPressButton.h"
#include "ui/widgets/quads/UISlider.h"

namespace {

// Joins the names of the visible children in their order, each followed by a space, so one
// comparison tells both what is shown and what is hidden.
std::string seen(const UIView& button) {
    std::string text;
    for (const auto& child : button.children()) text += child->visible() ? child->name() + " " : "";
    return text;
}

// Builds a page with one button named "ok", covering 100 to 200 across and 100 to 140 down. Its
// images for "default", "pressed" and "disabled" replace each other, while the "normal" icon stays
// visible in all three states.
std::string button(const char* type, const char* attributes = "") {
    return std::string(R"(<view name="page" type="sprite" fullscreen="true"><view name="ok" type=")") + type +
           R"(" x="100" y="100" width="100" height="40" callback="onPress" )" + attributes + R"(>
        <view name="up" type="image" mode="default" filename="up.png"/>
        <view name="down" type="image" mode="pressed" filename="down.png"/>
        <view name="off" type="image" mode="disabled" filename="off.png"/>
        <view name="icon" type="image" mode="normal" filename="up.png"/></view></view>)";
}

}  // namespace

TEST(UIButton, ShowsItsModeAndClicksWhereTheFingerLifts) {
    Quads test(button("button"));
    const auto ok = test.get<UIButton>("ok");
    EXPECT_EQ(seen(*ok), "up icon ");
    test.finger.down({190, 120});
    EXPECT_EQ(seen(*ok), "down icon ");
    test.finger.move({59, 0});  // 49 layout units beyond the button's edge
    test.finger.up();
    // The name comes from the callback and "clicked " from the sound, so this checks both at once.
    EXPECT_EQ(test.told() + test.sounds.heard, "ok clicked ");
    test.finger.down({190, 120});
    // 190 + 61 is 251, or 51 units past the edge at 200, where 49 still clicked. Coming back to
    // 190 before lifting must not bring the click back.
    test.finger.move({61, 0});
    test.finger.move({-61, 0});
    test.finger.up();
    EXPECT_EQ(test.told(), "") << "a finger that has left the button must not click it";
    ok->setDisabled();
    test.frame();
    EXPECT_EQ(seen(*ok), "off icon ");
    test.finger.tap({150, 120});
    // A disabled button must ignore a direct call as well as a tap.
    ok->callback();
    EXPECT_EQ(test.told(), "");
}

TEST(UIButton, PlaysATapWithoutClicking) {
    Quads test(button("button"));
    test.get<UIButton>("ok")->palyTouchAnimation();
    // While the animation plays, touches find nothing at the button's place; they find it again
    // once the animation has come to rest.
    EXPECT_EQ(test.hit(150, 120), "nothing");
    test.rest();
    EXPECT_EQ(test.hit(150, 120), "ok");
    EXPECT_EQ(test.told(), "");
    test.get<UIButton>("ok")->palyTouchAnimation();
    // Removing the page in mid-animation must give touch back to the window, or the whole screen
    // would stay dead.
    test.page->removeFromParent(true);
    EXPECT_TRUE(test.window().touchable());
}

TEST(UIPressButton, ActsAsSoonAsItIsTouched) {
    Quads test(button("pressbutton", "fixed=\"true\""));
    const auto ok = test.get<UIPressButton>("ok");
    test.finger.down({150, 120});
    EXPECT_EQ(test.told(), "ok ");
    EXPECT_TRUE(ok->isPressed());
    ok->setVisible(false);  // a battle may hide the button under the finger
    // The finger lifts while the button is hidden. If the press were kept, the button would take
    // itself for pressed and miss the tap below.
    test.finger.up();
    ok->setVisible(true);
    test.finger.tap({150, 120});
    EXPECT_EQ(test.told() + test.sounds.heard, "ok ")
        << "the hidden button must react to the next touch, without a sound";
}

TEST(UIPressButton, ComesUnderTheFinger) {
    Quads test(button("joystickbutton"), 1136, 640);
    const auto ok = test.get<UIPressButton>("ok");
    // Neither this point nor the next lies on the button's own place. At 700 nothing happens,
    // while at 900 the button jumps so that its centre is under the finger.
    test.finger.tap({700, 600});
    EXPECT_EQ(test.told(), "");
    test.finger.down({900, 600});
    EXPECT_EQ(test.told(), "ok ");
    EXPECT_EQ(ok->absCenterPos(), glm::dvec2(900, 600));
    test.finger.cancelTouches();
    EXPECT_FALSE(ok->isPressed());
}

// The finger goes down off the stick's centre, and the way is counted from there. The knob follows
// for at most 56.25 units, three quarters of the validrange of 75: (30, -60) is 67.08 long and is
// shortened to (25.16, -50.31). The values told have the opposite sign, are two thirds of the way
// and end at 30, so 30 gives -20 and 100 gives -30. Small parts may count as 0: 10 sideways gives
// -6.67 beside 5, but 0 beside -50.
TEST(UIJoystick, TellsHowFarTheFingerHasGone) {
    const struct {
        glm::dvec2 way, knob;
        double x, y;
    } cases[]{{{30, -60}, {25.16, -50.31}, -20, 30},
              {{10, -50}, {10, -50}, 0, 30},
              {{10, 5}, {10, 5}, -6.67, 0},
              {{20, 20}, {20, 20}, -13.33, 0},
              {{100, 0}, {56.25, 0}, -30, 0}};
    for (const auto& [way, knob, x, y] : cases) {
        Quads test(R"(<view name="page" type="sprite" fullscreen="true">
            <view name="stick" type="joystick" x="100" y="300" width="200" height="200" validrange="75" invalidrange="24"
                errorrange="24" uirange="30"><view name="knob" type="image" layout="center" info="stick"
                filename="up.png"/></view></view>)");
        const auto stick = test.get<UIJoystick>("stick");
        test.finger.down({150, 350});
        test.finger.move(way);
        EXPECT_NEAR(stick->joystickX(), x, 0.01);
        test.finger.cancelTouches();  // like when the game goes to the background
        EXPECT_EQ(stick->joystickX(), 0);
        test.finger.down({150, 350});
        test.finger.move(way);
        EXPECT_NEAR(stick->joystickX(), x, 0.01);
        EXPECT_NEAR(stick->joystickY(), y, 0.01);
        EXPECT_NEAR(glm::distance(test.get<UIImage>("knob")->alignPointPosition(), knob), 0, 0.01);
        // A dialog that opens during the drag must let go of the stick too; otherwise it would
        // keep steering behind the dialog.
        test.manager().createThisDialog(makeView("dialog", {0, 0, 10, 10}, UIViewManager::DIALOG_LAYER));
        test.frame();
        EXPECT_EQ(stick->joystickX(), 0);
    }
}

TEST(UISlider, PutsItsThumbWhereTheShareIs) {
    const struct {
        const char *info, *style;
        double set, told, place;  // `place`: the position of the thumb's left or upper edge
    } cases[]{{"horizontal", "center_style", 0.5, 0.5, 180},
              {"horizontal", "center_style", 0.576, 0.58, 212},
              {"horizontal", "border_style", 0.5, 0.5, 180},
              {"vertical", "border_style", 1, 1, 360},
              {"vertical", "center_style", 0, 0, -20}};
    for (const auto& [info, style, set, told, place] : cases) {
        Quads test(std::string(R"(<view name="page" type="sprite" fullscreen="true">
            <view name="volume" type="slider" x="100" y="100" width="400" height="400" info=")") +
                   info + "\" style=\"" + style + R"(">
                <view name="slider_bar" type="sliderbar" width="400" height="400"/>
                <view name="slider_button" type="sliderbutton" rect="false" width="40" height="40"/></view></view>)");
        const auto slider = test.get<UISlider>("volume");
        slider->setPercent(set);
        const UIView& thumb = *slider->sliderButton;
        EXPECT_DOUBLE_EQ(slider->percent(), told) << info << " " << style;
        EXPECT_NEAR(slider->isHorizontal() ? thumb.x() : thumb.y(), place, 1e-9) << info << " " << style;
        test.finger.down(thumb.absCenterPos());
        test.finger.move({900, 900});
        EXPECT_EQ(slider->percent(), 1);
        // The finger is 900 units too far by now, but this move still takes it well past the other
        // end, so the share must stop at 0.
        test.finger.move({-2000, -2000});
        EXPECT_EQ(slider->percent(), 0);
        test.finger.up();
        EXPECT_EQ(test.sounds.heard, "clicked ");
    }
}
