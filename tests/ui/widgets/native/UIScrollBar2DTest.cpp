/*
 * Tests a scrolling list of rows on a whole screen, by finger, wheel and direct calls. List builds
 * ten rows in a window of four, attaches them and draws a frame; a test then moves the finger and
 * reads the content's offset with top(). That offset is the negative of the scroller's position.
 * Later tests check the limits, the units, the gaps that hide slivers of rows, and the line that
 * shows the position.
 */
#include "ui/widgets/native/UIScrollBar2D.h"

#include <gtest/gtest.h>

#include "runtime/display/FadingMask.h"
#include "tests/ui/widgets/Finger.h"
#include "ui/input/InputController.h"

namespace {

// A list of ten rows, each 50 layout units high. Four rows are visible at a time.
struct List : Screen {
    Ref<UIScrollBar2D> list = make<UIScrollBar2D>();
    Finger finger{*this};

    explicit List(int width = 1024, int height = 640) : Screen(width, height) {
        UIViewFactory::instace()->loadFromXml(
            *list,
            parseXml(R"(<view name="list" x="100" y="100"><view name="content" type="sprite2d"/></view>)"));
        // Sets the visible box to 300 x 200. The rows are 500 high together, so the list can
        // scroll by 300.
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
    EXPECT_EQ(test.hit(150, 310), "window") << "a row outside the list must take no touch";
    test.finger.down({150, 280});
    // This step starts the drag and is not scrolled itself, so the next one alone makes the offset
    // -60.
    test.finger.move({0, -11});
    EXPECT_TRUE(test.list->dragHappened());
    test.finger.move({0, -60});
    EXPECT_EQ(test.top(), -60);
    // At 110 the finger is 10 units into the list, and 10 + 60 = 70 lies in the second row.
    EXPECT_EQ(test.hit(150, 110), "row1");
    // Holding still before the lift takes away the speed, so no glide follows.
    test.finger.move({0, 0}, 5);
    test.finger.up();
    test.rest();
    EXPECT_EQ(test.top(), -60);
    EXPECT_FALSE(test.list->dragHappened());

    test.finger.down({150, 110});
    test.finger.move({0, 100}, 2);
    EXPECT_GT(test.top(), 0) << "the list can be pulled a little beyond its end";
    test.finger.up();
    test.rest();
    EXPECT_NEAR(test.top(), 0, 1e-9);
}

TEST(UIScrollBar2D, TakesTheWheelWhereItWouldTakeAFinger) {
    List test;
    InputController::instance()->setStage(rt().stage);
    // Sends all notches before the next frame, then lets the list come to rest.
    const auto turn = [&](double y, std::initializer_list<int> notches) {
        for (const int notch : notches) rt().stage->wheel({150, y, notch});
        test.rest();
        return test.top();
    };
    // One notch is worth 90 units, so two give 180.
    EXPECT_NEAR(turn(200, {-1, -1}), -180, 1e-9)
        << "each notch of the wheel adds to the distance still to go";
    // At 310 the pointer is below the list, which ends at 300.
    EXPECT_NEAR(turn(310, {-1}), -180, 1e-9);
    // Five notches would lead to 180 + 450 = 630, but the end is at 300.
    EXPECT_NEAR(turn(200, {-5}), -300, 1e-9);
    test.list->scrollable = false;
    EXPECT_NEAR(turn(200, {1}), -300, 1e-9);

    test.list->scrollable = true;
    test.list->scroller().snapToPages = true;
    test.list->moveToHead();
    // With pages, one notch turns a whole page, the list's height of 200, instead of 90.
    EXPECT_NEAR(turn(200, {-1}), -200, 1e-9);
    EXPECT_EQ(test.list->scroller().verticalPageIndex(), 1);
}

TEST(UIScrollBar2D, IsReleasedWhenItIsHiddenOrLockedUnderTheFinger) {
    List test;
    for (const bool hides : {true, false}) {
        test.finger.down({150, 280});
        test.finger.move({0, -20}, 2);
        // Happens in the middle of a drag, so the remaining move and the lift must not leave the
        // scroller pressed.
        hides ? test.list->setVisible(false) : void(test.list->scrollable = false);
        test.finger.move({0, -20});
        test.finger.up();
        EXPECT_FALSE(test.list->scroller().isPressed()) << hides;
        test.list->setVisible(true);
        test.list->scrollable = true;
    }
}

TEST(UIScrollBar2D, StopsAtTheEndsOfALockedRange) {
    List test;
    test.list->lock_scroll_range = true;
    test.finger.down({150, 110});
    for (int i = 0; i < 8; ++i) {
        test.finger.move({0, 20});
        // In a locked range the list does not give way at all, not even by the small pull allowed
        // otherwise.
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
    // Rows of 500 units in a window of 200 leave 300 units, which the scroller holds in pixels.
    EXPECT_DOUBLE_EQ(test.list->scroller().maxVerticalScrollPosition(), 300 * ratio);
    test.list->moveContent(-10);
    EXPECT_DOUBLE_EQ(test.top(), -10 * ratio);
    // Without the tenth row the content is 450 high, and the range shrinks to 250 by itself.
    test.list->removeList(test.list->content()->children()["row9"]);
    EXPECT_DOUBLE_EQ(test.list->scroller().maxVerticalScrollPosition(), 250 * ratio);
    test.list->moveToHead();
    EXPECT_EQ(test.top(), 0);

    test.list->init(300, 100);  // takes layout units, but height() and the scroller return pixels
    EXPECT_DOUBLE_EQ(test.list->height(), 100 * ratio);
    EXPECT_DOUBLE_EQ(test.list->scroller().maxVerticalScrollPosition(), 350 * ratio);
    EXPECT_EQ(test.list->mask()->height(), 100);
}

TEST(UIScrollBar2D, ShowsNoSliverOfARow) {
    List test;
    const auto gapsAt = [&](double scrolled) {
        // moveContent() takes a distance, so the present offset is subtracted: from -10 to a
        // scroll of 40 it moves by -40 + 10 = -30.
        test.list->moveContent(-scrolled - test.top());
        test.frame();
        const auto& mask = static_cast<const FadingMask&>(*test.list->mask());
        return std::pair(mask.startGap, mask.endGap);
    };
    EXPECT_EQ(gapsAt(0), std::pair(0., 0.)) << "only whole rows are visible";
    EXPECT_EQ(gapsAt(10), std::pair(0., 10.)) << "only 10 units of the fifth row would be visible";
    EXPECT_EQ(gapsAt(40), std::pair(10., 0.)) << "only 10 units of the first row would be visible";
    // Of the fifth row 20 units lie inside the list; the gap covers 10 of them and leaves 10 to be
    // seen.
    EXPECT_EQ(gapsAt(20), std::pair(0., 10.)) << "the fifth row appears gradually";
    EXPECT_EQ(gapsAt(25), std::pair(0., 0.)) << "half rows stay, since they show that the list continues";
}

TEST(UIScrollBar2D, ALineShowsThePosition) {
    List test;
    const auto line = [&] {
        test.frame();
        // The line is the last part of the last shape in the group. Without parts there is no
        // line, and the box is empty.
        const auto& parts = static_cast<const Shape&>(*test.list->group2D()->children().back()).parts();
        return parts.empty() ? Box{} : *parts.back().rectangle();
    };
    // The line's share of the height is that of the visible rows: 200 x 200 / 500 = 80. It stands
    // 3 units to the right of the list.
    EXPECT_EQ(line(), (Box{303, 0, 4, 80}));
    test.list->moveContent(-300);
    // At the end of the list the line has gone all of its free way, 200 - 80 = 120.
    EXPECT_EQ(line(), (Box{303, 120, 4, 80})) << "the list has been scrolled to its end";
    test.list->scrollable = false;
    EXPECT_TRUE(line().empty()) << "a list that can't be scrolled needs no line";
}
