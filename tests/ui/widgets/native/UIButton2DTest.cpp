/*
 * Tests buttons and sliders in a small settings page, with touches that pass through the whole
 * screen. Pressing builds the page from the layout, attaches it to the window and moves a finger
 * over it. The layout's callback names lead through Settings::Layout to the page's handlers, which
 * write what they were told into a string. Tests compare this string, the sounds and the names of
 * the button's visible pictures.
 */
#include "ui/widgets/native/UIButton2D.h"

#include <gtest/gtest.h>

#include "shell/ApplicationManager.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/ServerSetting.h"
#include "tests/ui/widgets/Finger.h"
#include "ui/core/ScreenLayout.h"
#include "ui/widgets/native/UISlider2D.h"

namespace {

constexpr const char* Page = R"(<view name="page" width="400" height="200">
    <view name="ok" type="button2d" x="100" y="50" width="100" height="40" callback="onOk">
        <view name="plate" type="image2d" mode="default"/>
        <view name="down" type="image2d" mode="pressed"/>
        <view name="ring" type="image2d" mode="focused"/>
        <view name="icon" type="image2d" mode="normal" visible="false"/>
    </view>
    <view name="volume" type="slider2d" info="horizontal" x="0" y="120" width="200" height="36">
        <view name="bar" type="sliderbar2d" y="14" width="200" height="8"/>
        <view name="grip" type="sliderbutton2d" width="20" height="36" callback="onVolume"/>
    </view></view>)";

struct Sounds : Screens {
    Sounds() { setCurrent(this); }
    void playSound(const std::string& name) override { heard += name + " "; }
    std::string heard;
};

class Settings : public UIViewContainer2D {
public:
    Settings() { isMolecule = true; }
    std::string logDetail() const override { return ",DialogCentent:EXIT"; }
    static const ScreenLayout Layout;
    std::string told;
    bool closes = false;

private:
    void onOk(UIButton2D& button) {
        told += button.name() + " ";
        // Takes the page off the window while the button's click is still being handled.
        if (closes) removeFromParent(true);
    }
    void onVolume(UISliderButton2D& grip) {
        told += std::to_string(std::lround(grip.slider->percent() * 100)) + " ";
    }
};
const ScreenLayout Settings::Layout{{"settings_of_a_test"},
                                    {{"onOk", &Settings::onOk}, {"onVolume", &Settings::onVolume}}};

struct Pressing : Screen {
    Sounds sounds;
    Ref<Settings> page = make<Settings>();
    Finger finger{*this};
    Pressing() {
        Settings::Layout.build(*page, parseXml(Page));
        page->addToParent(&window());
        frame();
    }
    Ref<UIButton2D> ok() const { return page->find<UIButton2D>("ok"); }
    // Lists the visible pictures in layout order, which shows the state the button is drawn in.
    std::string seen() const {
        std::string text;
        for (const auto& child : ok()->children()) text += child->visible() ? child->name() + " " : "";
        return text;
    }
    // Empties the record, so that an old click can't satisfy a later check.
    std::string told() { return std::exchange(page->told, ""); }
};

}  // namespace

TEST(UIButton2D, ClicksWhereAFingerLifts) {
    Pressing test;
    const double edge = 200;  // the button's right edge
    test.finger.down({edge - 10, 60});
    EXPECT_EQ(test.seen(), "down ");
    EXPECT_EQ(test.told(), "");
    // The finger is now at 249, 49 units beyond the right edge, and lifting it there still clicks.
    test.finger.move({59, 0});
    EXPECT_TRUE(test.ok()->isPressed()) << "the button must stay pressed if the finger slips a little";
    test.finger.up();
    EXPECT_EQ(test.told(), "ok ");
    EXPECT_EQ(test.sounds.heard, "clicked ");
    EXPECT_EQ(test.seen(), "plate ");

    test.finger.down({edge - 10, 60});
    // At 251 the finger is 51 units beyond the edge, which gives up the press. Coming back to 190
    // does not restore it, so the lift clicks nothing.
    test.finger.move({61, 0});
    test.finger.move({-61, 0});
    test.finger.up();
    test.finger.down({edge - 10, 60});
    // A cancelled touch releases the button without a click.
    test.finger.cancelTouches();
    EXPECT_FALSE(test.ok()->isPressed());
    EXPECT_EQ(test.told(), "");
}

TEST(UIButton2D, TakesNothingWhileDisabled) {
    Pressing test;
    test.ok()->setFocused(true);
    test.ok()->setDisabled();
    test.frame();
    EXPECT_EQ(test.seen(), "plate ring ")
        << "a disabled button without a picture for this state shows its normal one";
    test.finger.tap({150, 60});
    // The direct call goes past the touch handling, so the button itself has to refuse while it is
    // disabled.
    test.ok()->onButtonClicked();
    EXPECT_EQ(test.told() + test.sounds.heard, "");
    test.ok()->setDefault();
    test.ok()->onButtonClicked();
    EXPECT_EQ(test.told(), "ok ");
}

TEST(UIButton2D, MayCloseItsScreen) {
    Pressing test;
    test.page->closes = true;
    test.finger.tap({150, 60});
    // The fixture holds its own reference to the page, so the record can still be read after the
    // page has left the window.
    EXPECT_EQ(test.told(), "ok ");
    EXPECT_TRUE(test.window().children().empty());
}

TEST(UIButton2D, WritesDownWhatANewPlayerClicks) {
    struct Recruit : Player {
        Recruit() { setCurrent(this); }
        // Five seconds of play, well below the limit of 60 seconds set further down.
        std::optional<int64_t> playTimeMs() const override { return 5000; }
    } recruit;
    Pressing test;
    Configuration::serverSetting.save_client_event_sec = 60;
    // The list of events is static and may hold entries from earlier tests.
    ApplicationManager::events.clear();
    test.finger.tap({150, 60});
    ASSERT_EQ(ApplicationManager::events.size(), 1u);
    // Only the end of the entry is compared. It joins the page's name, the text from logDetail(),
    // the button's name and the name of its callback.
    EXPECT_TRUE(ApplicationManager::events[0].event_log.ends_with(
        " ParentName:page,DialogCentent:EXIT,ButtonName:ok,Callback:onOk"));
}

TEST(UISlider2D, FollowsTheFingerToItsEnds) {
    Pressing test;
    const auto slider = test.page->find<UISlider2D>("volume");
    EXPECT_EQ(slider->percent(), 0);
    slider->setPercent(0.456);
    // The slider keeps whole hundredths, so 0.456 becomes 0.46.
    EXPECT_DOUBLE_EQ(slider->percent(), 0.46);
    EXPECT_DOUBLE_EQ(slider->sliderButton->centerY(), 18);
    EXPECT_EQ(test.hit(10, 138), "page") << "the track takes no touch";

    // At 0.46 of a 200 unit track the grip's centre is at 92, just under the finger. A step of 20
    // adds 20 / 200 = 0.1, and the vertical part of the way has no effect.
    test.finger.down({92, 138});
    test.finger.move({20, 30});
    EXPECT_DOUBLE_EQ(slider->percent(), 0.56);
    // This takes the finger to 412, far beyond the track's end at 200, and the value stops at 1.
    test.finger.move({300, 100});
    test.finger.up();
    // Neither setPercent() nor the step to 0.56 has called the handler; the single entry holds the
    // final value.
    EXPECT_EQ(test.told(), "100 ");
}
