#include "ui/widgets/native/UIScrollBar2D.h"

#include <gtest/gtest.h>

#include "runtime/display/FadingMask.h"
#include "tests/ui/widgets/Finger.h"
#include "ui/input/InputController.h"

namespace {

// Ten rows with a height of 50, four of them visible.
struct List : Screen {
    Ref<UIScrollBar2D> list = make<UIScrollBar2D>();
    Finger finger{*this};

    explicit List(int width = 1024, int height = 640) : Screen(width, height) {
        UIViewFactory::instace()->loadFromXml(
            *list,
            parseXml(R"(<view name="list" x="100" y="100"><view name="content" type="sprite2d"/></view>)"));
        list->init(300, 200);
        for (int i = 0; i < 10; ++i)
            list->addList(makeView("row" + std::to_string(i), {0, i * 50.0, 300, 50}));
        list->addToParent(&window());
        frame();
    }
    double top() const { return list->content()->y(); }
    void rest() {
        for (int i = 0; i < 300; ++i) runtime.clock.advance(16), frame();
    }
};

}  // namespace

TEST(UIScrollBar2D, FollowsAFingerOnItsRows) {
    List test;
    EXPECT_EQ(test.hit(150, 290), "row3");
    EXPECT_EQ(test.hit(150, 310), "window") << "what it doesn't show takes no touch";
    test.finger.down({150, 280});
    test.finger.move({0, -11});
    EXPECT_TRUE(test.list->dragHappened());
    test.finger.move({0, -60});
    EXPECT_EQ(test.top(), -60);
    EXPECT_EQ(test.hit(150, 110), "row1");
    test.finger.move({0, 0}, 5);
    test.finger.up();
    test.rest();
    EXPECT_EQ(test.top(), -60);
    EXPECT_FALSE(test.list->dragHappened());

    test.finger.down({150, 110});
    test.finger.move({0, 100}, 2);
    EXPECT_GT(test.top(), 0) << "it gives a little beyond its end";
    test.finger.up();
    test.rest();
    EXPECT_NEAR(test.top(), 0, 1e-9);
}

TEST(UIScrollBar2D, TakesTheWheelWhereItWouldTakeAFinger) {
    List test;
    InputController::instance()->setStage(rt().stage);
    const auto turn = [&](double y, std::initializer_list<int> notches) {
        for (const int notch : notches) rt().stage->wheel({150, y, notch});
        test.rest();
        return test.top();
    };
    EXPECT_NEAR(turn(200, {-1, -1}), -180, 1e-9) << "a notch adds to the one that is under way";
    EXPECT_NEAR(turn(310, {-1}), -180, 1e-9);
    EXPECT_NEAR(turn(200, {-5}), -300, 1e-9);
    test.list->scrollable = false;
    EXPECT_NEAR(turn(200, {1}), -300, 1e-9);

    test.list->scrollable = true;
    test.list->scroller().snapToPages = true;
    test.list->moveToHead();
    EXPECT_NEAR(turn(200, {-1}), -200, 1e-9);
    EXPECT_EQ(test.list->scroller().verticalPageIndex(), 1);
}

TEST(UIScrollBar2D, IsLetGoWhenItIsHiddenOrHeldUnderTheFinger) {
    List test;
    for (const bool hides : {true, false}) {
        test.finger.down({150, 280});
        test.finger.move({0, -20}, 2);
        hides ? test.list->setVisible(false) : void(test.list->scrollable = false);
        test.finger.move({0, -20});
        test.finger.up();
        EXPECT_FALSE(test.list->scroller().isPressed()) << hides;
        test.list->setVisible(true);
        test.list->scrollable = true;
    }
}

TEST(UIScrollBar2D, LosesTheFingerAtTheEndOfALockedRange) {
    List test;
    test.list->lock_scroll_range = true;
    test.finger.down({150, 110});
    for (int i = 0; i < 8; ++i) {
        test.finger.move({0, 20});
        EXPECT_EQ(test.top(), 0);
    }
    test.finger.up();
    test.rest();
    EXPECT_EQ(test.top(), 0);
    test.finger.down({150, 290});
    test.finger.move({0, -12});
    test.finger.move({0, -500}, 2);
    test.rest();
    EXPECT_EQ(test.top(), -300);
    EXPECT_EQ(test.list->scroller().verticalScrollPosition(), 300);
}

TEST(UIScrollBar2D, MovesInUnitsAndKnowsItsLength) {
    List test(2048, 1280);
    const double ratio = test.list->getAdaptY();
    EXPECT_GT(ratio, 1);
    EXPECT_DOUBLE_EQ(test.list->scroller().maxVerticalScrollPosition(), 300 * ratio);
    test.list->moveContent(-10);
    EXPECT_DOUBLE_EQ(test.top(), -10 * ratio);
    test.list->removeList(test.list->content()->children()["row9"]);
    EXPECT_DOUBLE_EQ(test.list->scroller().maxVerticalScrollPosition(), 250 * ratio);
    test.list->moveToHead();
    EXPECT_EQ(test.top(), 0);

    test.list->init(300, 100);  // the values are in pixels now
    EXPECT_DOUBLE_EQ(test.list->height(), 100 * ratio);
    EXPECT_DOUBLE_EQ(test.list->scroller().maxVerticalScrollPosition(), 350 * ratio);
    EXPECT_EQ(test.list->mask()->height(), 100);
}

TEST(UIScrollBar2D, ShowsNoSliverOfARow) {
    List test;
    const auto gapsAt = [&](double scrolled) {
        test.list->moveContent(-scrolled - test.top());
        test.frame();
        const auto& mask = static_cast<const FadingMask&>(*test.list->mask());
        return std::pair(mask.startGap, mask.endGap);
    };
    EXPECT_EQ(gapsAt(0), std::pair(0., 0.)) << "whole rows";
    EXPECT_EQ(gapsAt(10), std::pair(0., 10.)) << "of the fifth row 10 would be seen";
    EXPECT_EQ(gapsAt(40), std::pair(10., 0.)) << "and here of the first";
    EXPECT_EQ(gapsAt(20), std::pair(0., 10.)) << "it comes into sight";
    EXPECT_EQ(gapsAt(25), std::pair(0., 0.)) << "half a row on either side tells that there is more";
}

TEST(UIScrollBar2D, ALineTellsWhereOneIs) {
    List test;
    const auto line = [&] {
        test.frame();
        const auto& parts = static_cast<const Shape&>(*test.list->group2D()->children().back()).parts();
        return parts.empty() ? Box{} : *parts.back().rectangle();
    };
    EXPECT_EQ(line(), (Box{303, 0, 4, 80}));
    test.list->moveContent(-300);
    EXPECT_EQ(line(), (Box{303, 120, 4, 80})) << "at the end";
    test.list->scrollable = false;
    EXPECT_TRUE(line().empty()) << "nobody can drag it";
}
