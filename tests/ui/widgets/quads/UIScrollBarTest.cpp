/*
 * Turns strips of buttons and pages with a simulated finger and checks where the items come to lie
 * and which callback is called. strip() writes the layout, a test taps or drags, rest() lets the
 * movement run out, and middles() lists the centres as text. A turning strip calls its button on
 * arrival, so told() is asked both before and after rest(). The last test fills a vertical list
 * from code and ties a slider to it.
 */
#include "ui/widgets/quads/UIScrollBar.h"

#include <gtest/gtest.h>

#include "tests/ui/widgets/Quads.h"
#include "ui/widgets/quads/UIScrollBarView.h"
#include "ui/widgets/quads/UISlider.h"

namespace {

// `more` is put in before the items and isn't checked, so it may hold further children or even
// close the strip and open a sibling. In that case the two closing tags at the end belong to the
// sibling and the page.
std::string strip(const char* attributes, const char* item, int count, const char* itemAttributes,
                  const char* more = "") {
    std::string text =
        std::string(R"(<view name="page" type="sprite" fullscreen="true"><view name="strip" )") + attributes +
        ">" + more;
    for (int i = 0; i < count; ++i)
        text += "<view name=\"i" + std::to_string(i) + "\" serialno=\"" + std::to_string(i) + "\" type=\"" +
                item + "\" callback=\"onPress\" " + itemAttributes + "/>";
    return text + "</view></view>";
}

// Rounds to whole units, so that tiny leftovers of a movement don't break the comparison.
template <class Items>
std::string middles(const Items& items, double (UIView::*middle)() const = &UIView::centerX) {
    std::string text;
    for (const auto& item : items) text += std::to_string(std::lround((*item.*middle)())) + " ";
    return text;
}

// A strip with six cards, whose centres are 240 units apart.
struct Tanks : Quads {
    // The leading colons are needed because the member strip() below hides the function of the
    // same name.
    explicit Tanks(const char* item = "scrollbarscrollbutton")
        : Quads(::strip(R"(type="scrollbar" buttontype="scrollbutton" width="960" height="200" showcnt="4")",
                        item, 6, R"(width="200" height="100")")) {}
    UIScrollBar& strip() const { return *get<UIScrollBar>("strip"); }
};

}  // namespace

TEST(UIScrollBar, TurnsToTheTappedButtonAndCallsItThere) {
    Tanks test;
    // 960 units for four cards make 240 each, and the selected card lies in the middle at 480.
    EXPECT_EQ(middles(test.strip().buttons()), "480 720 960 1200 1440 1680 ");
    test.finger.tap({720, 50});
    // Nothing is called at the tap itself; the card is called once it has reached the middle.
    EXPECT_EQ(test.told(), "");
    test.rest();
    EXPECT_EQ(test.told(), "i1 ");
    EXPECT_EQ(middles(test.strip().buttons()), "240 480 720 960 1200 1440 ");
    test.finger.tap({480, 50});  // this card is already selected, so nothing happens
    test.rest();
    EXPECT_EQ(test.told(), "");

    test.finger.down({480, 50});
    test.finger.move({-30, 0}, 5);
    // Moves of no length let the finger stand still before it lifts, so the strip isn't thrown on
    // by the speed of the drag.
    test.finger.move({0, 0}, 8);
    test.finger.up();
    EXPECT_EQ(test.told(), "");
    test.rest();
    EXPECT_EQ(test.told(), "i2 ") << "the nearest button must come to the middle";
    test.strip().next();
    test.rest();
    EXPECT_EQ(test.told(), "i3 ");

    test.finger.down({480, 50});
    test.finger.move({-100, 0}, 5);
    test.finger.cancelTouches();
    test.rest();
    EXPECT_EQ(test.told(), "") << "if a dialog takes the touch, the selected button returns";
    // The index must still be that of i3, the last card called, however far the drag went.
    EXPECT_EQ(test.strip().horizontalPageIndex(), 3);
}

TEST(UIScrollBar, ClicksNoButtonThatWasDragged) {
    // Unlike the cards above, these buttons are called as soon as the finger lifts, even the one
    // that is already in the middle. A way of 10 units still counts as a tap, and 11 is a drag.
    Tanks test("scrollbarbutton");
    for (const auto& [way, told] : {std::pair(10, "i0 "), {11, ""}}) {
        test.finger.down({480, 50});
        test.finger.move({way, 0});
        test.finger.up();
        EXPECT_EQ(test.told(), told) << way;
        // Brings the strip back to rest, so that the next case finds i0 under the finger again.
        test.rest();
    }
}

TEST(UIScrollBar, FailsWithoutAPage) {
    EXPECT_ANY_THROW(Quads(strip(R"(type="scrollbar" showcnt="4" width="900")", "", 0, "")));
}

TEST(UIScrollBarView, TurnsWithoutEnd) {
    // These two images are patterns for the page points, which are numbered from 0. Three points
    // 50 apart about the middle at 100 start at 50.
    const std::string points =
        R"(<view name="o" type="image" y="80" info="alternatepagepoint" filename="up.png"/>
                                  <view name="c" type="image" y="80" info="currentpagepoint" filename="down.png"/>)";
    Quads test(strip(R"(type="scrollbarview" width="200" height="100" showcnt="1" pagepointinterval="50")",
                     "scrollbarsprite", 3, R"(width="200" height="60")", points.c_str()));
    auto& view = *test.get<UIScrollBarView>("strip");
    EXPECT_EQ(middles(view.views()), "100 300 500 ");
    EXPECT_EQ(test.get<UIImage>("alternatePagePoint0")->centerX(), 50);
    test.finger.down({100, 50});
    // These 11 units start the drag but don't move the views; the next 20 do, taking the first
    // centre from 100 to 120.
    test.finger.move({11, 0});
    test.finger.move({20, 0});
    // The three views are 600 units long in all. The second and third have gone from 320 and 520
    // to -280 and -80, which closes the gap on the left.
    EXPECT_EQ(middles(view.views()), "120 -280 -80 ") << "the last view must appear before the first";
    test.finger.move({-40, 0});
    EXPECT_EQ(middles(view.views()), "80 280 480 ");
    test.finger.up();
    test.rest();
    view.setToPage(2);
    test.frame();
    EXPECT_TRUE(test.get<UIImage>("currentPagePoint2")->visible());
    EXPECT_FALSE(test.get<UIImage>("currentPagePoint0")->visible());
}

TEST(UIScrollBarView, FillsAListLater) {
    Quads test(
        strip(R"(type="scrollbarview" info="vertical" width="400" height="300" noPages="true" offset="40"
                     looped="false" isDynamic="true")",
              "", 0, "",
              R"(</view><view name="mark" type="slider" info="vertical" style="border_style" width="6"
                        height="300"><view name="slider_bar" type="sliderbar" width="6" height="300"/>
                        <view name="slider_button" type="sliderbutton" width="6" height="6"/>)"),
        1920, 1280);
    auto& list = *test.get<UIScrollBarView>("strip");
    for (int i = 0; i < 60; ++i) {
        const auto row = makeView<UIScrollBarSprite>("row", {0, 0, 400, 60});
        // The rows are added in reverse, so the check for 0 below fails unless process() sorts
        // them by serialNO.
        row->serialNO = 59 - i;
        list.addChild(row);
        row->addChild(makeView("inner", {0, 0, 10, 10}));
    }
    // The list was loaded empty, as isDynamic allows. It is laid out now that its rows are there,
    // and needs that before positions can be read or a slider bound.
    list.isDynamic = false;
    list.process();
    const auto &first = list.views()[0], &last = list.views()[59];
    EXPECT_EQ(first->serialNO, 0u);
    EXPECT_EQ(first->y(), 80) << "40 units of two pixels";
    EXPECT_EQ(list.views()[1]->y(), 80 + 120 + 80);
    list.boundWith(test.get<UISlider>("mark"));
    // Sixty rows of 120 pixels, each with a gap of 80, and one more gap make 12080. The list shows
    // 600 of them, so the thumb takes that share of its 600 pixel bar, about 29.8.
    EXPECT_NEAR(test.get<UISlider>("mark")->sliderButton->height(), 600 * 600 / 12080., 1e-6);

    test.frame();
    EXPECT_FALSE(last->group2D()->visible) << "rows outside the list must not be drawn";
    // The -1 leads to the end of the list: the last row is drawn, the first is not, and the bound
    // slider follows to 1.
    list.throwToPage(-1, 100, 0);
    test.frame();
    EXPECT_TRUE(last->group2D()->visible);
    EXPECT_FALSE(first->group2D()->visible);
    EXPECT_EQ(test.get<UISlider>("mark")->percent(), 1);
}
