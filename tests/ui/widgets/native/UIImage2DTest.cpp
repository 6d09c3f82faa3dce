/*
 * Tests how an image widget cuts, places, mirrors, loads and masks its picture. Most tests build a
 * view from a short layout with plain pictures and then look at the sprite inside the widget: the
 * boxes of its pieces, its bounds, or whether a point lies inside its mask. The pictures differ in
 * size, so a width is enough to tell which one is shown.
 */
#include "ui/widgets/native/UIImage2D.h"

#include <gtest/gtest.h>

#include "tests/ui/widgets/Finger.h"
#include "ui/widgets/native/UIMask2D.h"

namespace {

// Writes each piece as "x y width height | " in whole numbers; an image without a picture gives an
// empty string.
std::string boxes(const UIImage2D& image) {
    std::string text;
    for (const auto& piece : image.sprite()->children()) {
        const Box box = piece->bounds();
        for (const double value : {box.x, box.y, box.width, box.height})
            text += std::to_string(std::lround(value)) + " ";
        text += "| ";
    }
    return text;
}

}  // namespace

TEST(UIImage2D, KeepsItsBordersWhileTheMiddleStretches) {
    Screen screen;
    Image fine = picture(200, 120);
    // With two pixels per unit, 200 x 120 pixels measure 100 x 60 units, so this picture must be
    // cut exactly like "plate".
    fine.setDensity(2);
    const auto view = viewFrom(R"(<view name="page">
        <view name="plain" type="image2d" filename="plate"/>
        <view name="stretched" type="image2d" filename="plate" width="300" height="80"/>
        <view name="sliced" type="image2d" filename="plate" width="300" height="80" sliceL="20" sliceR="20" sliceT="20" sliceB="20"/>
        <view name="fine" type="image2d" filename="fine" width="300" height="80" sliceL="20" sliceR="20" sliceT="20" sliceB="20"/>
        <view name="sides" type="image2d" filename="plate" width="300" height="80" sliceL="20" sliceR="30"/>
        <view name="unknown" type="image2d" filename="nothing" width="30"/></view>)",
                               screen, {{"plate", picture(100, 60)}, {"fine", fine}});
    // Borders of 20 keep their size, and the middle gets the rest of the 300 x 80 box: 300 - 40 =
    // 260 wide and 80 - 40 = 40 high.
    const std::string nine =
        "0 0 20 20 | 20 0 260 20 | 280 0 20 20 | 0 20 20 40 | 20 20 260 40 | 280 20 20 40 | "
        "0 60 20 20 | 20 60 260 20 | 280 60 20 20 | ";
    // With borders only at the left and right there is a single row of three pieces at full
    // height, and the middle is 300 - 20 - 30 = 250 wide.
    const std::map<std::string, std::string> expected{
        {"plain", "0 0 100 60 | "},
        {"stretched", "0 0 300 80 | "},
        {"sliced", nine},
        {"fine", nine},
        {"sides", "0 0 20 80 | 20 0 250 80 | 270 0 30 80 | "},
        {"unknown", ""},
    };
    for (const auto& [name, places] : expected)
        EXPECT_EQ(boxes(*view->find<UIImage2D>(name)), places) << name;
    // Without a width in the layout, the view takes the width of its picture.
    EXPECT_EQ(view->find("plain")->width(), 100);
    EXPECT_EQ(screen.runtime.takeErrors().size(), 1u);  // for the picture "nothing"
}

TEST(UIImage2D, CoversItsBoxMirroredToo) {
    Screen screen(2048, 1280);  // two pixels per layout unit
    const auto view = viewFrom(
        R"(<view name="page"><view name="image" type="image2d" x="10" filename="plate" width="50" height="20"/></view>)",
        screen, {{"plate", picture(100, 60)}});
    const auto image = view->find<UIImage2D>("image");
    const Box upright{10, 0, 50, 20};
    // Mirroring twice in a row must not turn the image back, and the last round undoes it.
    for (const bool mirrored : {true, true, false}) {
        image->setFilpu(mirrored);
        // A negative scale alone would draw the picture to the left of its origin, so the sprite
        // has to be moved for its bounds to stay the same.
        EXPECT_EQ(image->sprite()->bounds(), upright);
        EXPECT_EQ(image->sprite()->scaleX, mirrored ? -1 : 1);
    }
    image->setScaleX(2);
    // The view measures in pixels, 2 x 50 x 2 = 200, but its sprite in layout units, 2 x 50 = 100.
    EXPECT_EQ(image->width(), 2 * 50 * screen.window().screenAdaptRatio().x);
    EXPECT_EQ(image->sprite()->width(), 100);
}

TEST(UIImage2D, ShowsTheLastPictureAskedFor) {
    Screen screen;
    // The letter's character code makes each width unique: 107 for "a", 108 for "b" and 109 for
    // "c".
    for (const char* name : {"a", "b", "c"})
        screen.runtime.files.app[std::string("assets/") + name + ".png"] = picture(10 + name[0], 20).png();
    const auto image = viewFrom<UIImage2D>(R"(<view name="image" layout="eastnorth"/>)", screen);
    const auto wait = [&] { screen.runtime.loop.runFor(100); };
    image->loadImage("a", "assets/a.png");
    // Asked for before "a" has arrived, so "a" must not appear afterwards.
    image->loadImage("b", "assets/b.png");
    wait();
    EXPECT_EQ(image->width(), 10 + 'b');
    // The eastnorth layout keeps the right edge at 1024, even though the width is known only after
    // loading.
    EXPECT_EQ(image->x(), 1024 - image->width());
    // The name decides, not the path: "b" is known, so c.png is not shown.
    image->loadImage("b", "assets/c.png");
    wait();
    EXPECT_EQ(image->width(), 10 + 'b') << "the picture is already loaded";

    image->loadImage("lost", "assets/lost.png");
    wait();
    EXPECT_EQ(screen.runtime.takeErrors().size(), 1u);
    EXPECT_EQ(image->width(), 10 + 'b') << "the old picture must stay if the new one is missing";
    image->loadImage("c", "assets/c.png");
    wait();
    EXPECT_EQ(image->width(), 10 + 'c');
}

TEST(UIMask2D, OpensItsImage) {
    const struct {
        const char* attributes;
        std::vector<glm::dvec2> seen, hidden;
    } cases[]{
        {"mode='rect'", {{1, 1}, {199, 99}}, {{201, 1}}},
        {"mode='rect' value='0.25'", {{1, 50}, {49, 50}}, {{51, 50}}},
        {"mode='rect' value='0.25' flipu='true'", {{151, 50}, {199, 50}}, {{149, 50}}},
        {"mode='rect' subMode='vertical' value='0.5' flipv='true'", {{100, 51}, {100, 99}}, {{100, 49}}},
        {"mode='rect' subMode='radial' value='0'", {}, {{101, 1}, {150, 20}, {99, 1}}},
        {"mode='rect' subMode='radial' value='0.25'", {{101, 1}, {198, 48}}, {{198, 52}, {99, 1}}},
        {"mode='rect' subMode='radial' value='0.2'", {{120, 10}}, {{198, 48}, {120, 60}}},
        {"mode='rect' subMode='radial' value='0.6' flipu='true'", {{2, 2}, {99, 98}, {104, 98}}, {{198, 2}}},
        {"mode='rect' subMode='radial' value='1'", {{101, 1}, {99, 1}, {1, 99}, {199, 99}}, {}},
        {"mode='circle' radius='30'", {{100, 21}, {129, 50}}, {{100, 19}, {131, 50}}},
        {"mode='ellipse'", {{2, 50}, {100, 2}}, {{10, 10}}},
        {"mode='roundrect' ellipseWidth='40' ellipseHeight='20'", {{20, 1}, {1, 10}, {8, 4}}, {{3, 1}}},
    };
    // Points are in the units of the 200 x 100 image. A value of 0.25 opens 50 units from the
    // left, or from the right with flipu. Radial masks open clockwise from the top around (100,
    // 50), so 0.25 is the upper right quarter, and flipu reverses the direction. The rounded
    // corners have radii of 20 and 10: for (8, 4), 0.36 + 0.36 = 0.72 is inside, while for (3, 1),
    // 0.72 + 0.81 = 1.53 is outside.
    for (const auto& [attributes, seen, hidden] : cases) {
        Screen screen;
        const std::string layout =
            std::string(R"(<view name="image" filename="plate"><view name="mask" type="mask2d" )") +
            attributes + "/></view>";
        // A new image for each case, so that no mask is left over from the one before.
        const auto image = make<UIImage2D>();
        image->addResource("plate", picture(200, 100));
        UIViewFactory::instace()->loadFromXml(*image, parseXml(layout));
        for (const glm::dvec2 point : seen)
            EXPECT_TRUE(image->sprite()->insideMask(point)) << attributes << " " << point.x << " " << point.y;
        for (const glm::dvec2 point : hidden)
            EXPECT_FALSE(image->sprite()->insideMask(point))
                << attributes << " " << point.x << " " << point.y;
    }
}

TEST(UIMask2D, RefusesWhatItCannotClip) {
    Screen screen;
    const auto build = [](const char* layout) {
        UIViewFactory::instace()->loadFromXml(*make<UIViewContainer2D>(), parseXml(layout));
    };
    // The first mask sits in a plain view and has no image to clip. The second has an image but
    // names no mode.
    EXPECT_THROW(build(R"(<view><view name="mask" type="mask2d" mode="rect"/></view>)"), Error);
    EXPECT_THROW(build(R"(<view><view name="i" type="image2d"><view name="m" type="mask2d"/></view></view>)"),
                 Error);
}
