/*
 * Checks how the VIP bar fills, counts down and answers a tap, then how two lights run frame by
 * frame and which class each native layout type makes. Store builds a page with one bar over fake
 * elite data. A test changes that data or asks for a run, lets time pass with wait(), and reads
 * the outcome from the bar's child views or from the calls that Elite has recorded.
 */
#include "ui/widgets/native/UIVipBar.h"

#include <gtest/gtest.h>

#include "tests/ui/widgets/Finger.h"
#include "ui/core/ScreenLayout.h"
#include "ui/widgets/native/Lights.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/native/UIMask2D.h"
#include "ui/widgets/text/UIText.h"

namespace {

// Makes itself the current EliteLevel on construction, so it has to exist before a bar is built.
// Store declares it ahead of its bar, which is therefore also released first.
struct Elite : EliteLevel, Tracked {
    Elite() { setCurrent(this); }
    uint32_t show_level() const override { return level; }
    double percentExp() const override { return 0.4; }
    uint32_t needExp() const override { return 100; }
    int64_t leftTime() const override { return left; }
    void enterVipInfoUI(uint32_t next) override { opened = next; }
    uint32_t level = 9, opened = 0;
    int64_t left = 0;
    int moved = 0;
    void onMoved() { ++moved; }
};

struct Store : ShippedScreen {
    Elite elite;
    Ref<UIVipBar> bar;

    explicit Store(const char* mode) {
        // The pictures of every screen layout are registered, so it doesn't matter which layout is
        // in use. They all hold the same 20x20 PNG, which is why level() compares image names and
        // not contents.
        for (const ScreenLayout* screen : ScreenLayout::all()) {
            for (const auto& file : screen->pictures) runtime.files.app[file.url] = picture(20, 20).png();
        }
        const auto page = viewFrom(
            (std::string(
                 R"(<view name="page" width="1024" height="200"><view name="vip_bar" type="vipbar2d" mode=")") +
             mode + "\"/></view>")
                .c_str(),
            *this);
        bar = page->find<UIVipBar>("vip_bar");
        wait(0.5);
    }
    // Moves the event loop and the window on together, a tenth of a second per step. Rounding can
    // add a step: taking 0.1 from 1 ten times leaves a tiny positive rest, so wait(1) makes eleven
    // steps.
    void wait(double seconds) {
        for (; seconds > 0; seconds -= 0.1) {
            runtime.loop.runFor(100);
            window().update(0.1);
        }
    }
    std::string level() const { return bar->find<UIImage2D>("icon_lv")->imagename(); }
    double share() const { return bar->find<UIMask2D>("mask")->value(); }
};

}  // namespace

TEST(UIVipBar, FillsUpAndBeginsAgainWithTheNextLevel) {
    Store test("store_mode");
    EXPECT_EQ(test.elite.uiView.get(), test.bar.get());
    EXPECT_EQ(test.level(), "Vip_Icon_num_w_9");
    EXPECT_EQ(test.share(), 0.4);
    const auto move = [&](double share, uint32_t exp) {
        test.bar->showProgressBarAnimation(share, exp, {&test.elite, &Elite::onMoved});
    };
    move(0.4, 100);
    test.wait(1);
    EXPECT_EQ(test.elite.moved, 0) << "nothing has changed";
    // This run is cut short by the one to 600 below, and its callback must not be counted.
    move(1, 500);
    test.wait(0.4);
    // 0.7 is halfway from 0.4 to 1, so the bar is caught in mid-run; the tolerance leaves room for
    // a step more or less.
    EXPECT_NEAR(test.share(), 0.7, 0.1);
    move(1, 600);
    test.wait(1);
    EXPECT_EQ(test.elite.moved, 1) << "the first one was replaced";
    // A full bar starts again at 0 and steps its icon up by itself: elite.level is still 9 here.
    EXPECT_EQ(test.share(), 0);
    EXPECT_EQ(test.level(), "Vip_Icon_num_w_10");
    EXPECT_TRUE(test.bar->find("max_text")->visible());

    // Removing the bar during a run must still call the callback, or whoever waits for the end of
    // the run would wait for ever.
    move(0.5, 1);
    test.bar->removeFromParent(true);
    EXPECT_EQ(test.elite.moved, 2);
    EXPECT_FALSE(test.elite.uiView);
}

TEST(UIVipBar, CountsDownTheEliteTime) {
    Store test("store_mode");
    const auto line = [&] { return test.bar->find<UIText>("exp_bar/lv")->text(); };
    const std::string inactive = line();
    // Milliseconds: 61,500 are 61 whole seconds, shown as 1m 1s. The 900 further down are less
    // than one second and count as no time left.
    test.elite.left = 61'500;
    test.wait(0.1);
    EXPECT_NE(line().find("1m 1s"), std::string::npos) << line();
    test.elite.left = 900;
    test.wait(0.1);
    EXPECT_EQ(line(), inactive);
}

TEST(UIVipBar, OpensTheNextLevelInTheStoreAlone) {
    for (const char* mode : {"store_mode", "legion_mode"}) {
        Store test(mode);
        Finger(test).tap({500, 30});
        // The level shown is 9, so the store asks for 10; in the other mode the tap leaves
        // `opened` at 0.
        EXPECT_EQ(test.elite.opened, mode == UIVipBar::VIP_BAR_TYPE_STORE ? 10u : 0u);
    }
}

TEST(Lights, PauseAfterEachRun) {
    Installed runtime;
    const auto light = make<NextHighLight>();
    runtime.stage.root->add(light);
    // The second pass shows that the light pauses again after a repeated run, not just after its
    // first.
    for (int pass = 0; pass < 2; ++pass) {
        for (int i = 0; i < light->frames(); ++i) runtime.stage.frame();
        EXPECT_EQ(light->frame(), 20);
        // The pause lasts 3000 milliseconds: one before its end the light still stands, and the
        // last one starts it.
        runtime.loop.runFor(2999);
        EXPECT_FALSE(light->playing());
        runtime.loop.runFor(1);
        EXPECT_TRUE(light->playing());
    }
    const auto reward = make<FundLight>();
    // The layers must turn although the light itself is stopped: ten frames bring them to -10 and
    // 30.
    reward->stop();
    runtime.stage.root->add(reward);
    for (int i = 0; i < 10; ++i) runtime.stage.frame();
    EXPECT_EQ(reward->layer("movieClip_1")->rotation, -10);
    EXPECT_EQ(reward->layer("movieClip_2")->rotation, 30);
}

TEST(NativeWidgets, HaveTheirLayoutTypes) {
    Store test("");
    const std::pair<const char*, const char*> types[]{
        {"image2d", "UIImage2D"},         {"button2d", "UIButton2D"},
        {"mask2d", "UIMask2D"},           {"headimage2d", "UIHeadImage2D"},
        {"legionicon2d", "UILegionIcon"}, {"scrollbar2d", "UIScrollBar2D"},
        {"slider2d", "UISlider2D"},       {"sliderbar2d", "UISliderBar2D"},
        {"vipbar2d", "UIVipBar"},         {"sliderbutton2d", "UISliderButton2D"}};
    const auto document = parseXml("<view/>");
    for (const auto& [type, name] : types) {
        // A missing type has to end the test here, because at() would throw on it.
        ASSERT_TRUE(UIViewFactory::types().contains(type)) << type;
        const auto view = UIViewFactory::types().at(type)(document.first_child());
        // typeid needs the object itself to give its dynamic class; applied to `view` it would
        // name the pointer type.
        const UIView& made = *view;
        EXPECT_EQ(typeName(typeid(made)), name);
    }
}
