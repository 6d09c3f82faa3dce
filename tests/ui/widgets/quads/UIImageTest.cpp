/*
 * Checks where images put their quads: position, size and layer as given by the layout, the
 * screen, code or a rotation. Most cases load a small page, fetch the view by name and compare the
 * quad beneath it, since the quad is what gets drawn and may differ from the view. Changes made
 * after loading reach the quad in different ways, so some checks need a frame first. Flashing,
 * fitted backgrounds and framed heads follow at the end.
 */
#include "ui/widgets/quads/UIImage.h"

#include <gtest/gtest.h>

#include <numbers>

#include "engine/resource/AtlasTextureResource.h"
#include "engine/scene/AnimationController.h"
#include "engine/scene/Group.h"
#include "engine/scene/Scene.h"
#include "runtime/base/Numbers.h"
#include "shell/FrameClock.h"
#include "tests/ui/widgets/Quads.h"
#include "ui/widgets/HallOfFame.h"
#include "ui/widgets/quads/UIHeadImage.h"
#include "ui/widgets/quads/UIImageBackGround.h"

namespace {

// Writes the quad's position, size and layer as one text, so that a failed comparison shows all of
// them together.
std::string place(const UIImage& image) {
    const Sprite2D& quad = *image.sprite2D();
    return numberText(quad.x()) + "," + numberText(quad.y()) + " " + numberText(quad.width()) + "x" +
           numberText(quad.height()) + " layer " + numberText(quad.layer());
}

}  // namespace

TEST(UIImage, LiesWhereItsLayoutSays) {
    // The picture up.png is 40x20. A width alone stretches it to 80x20, while saveratio turns a
    // box of 80x80 into 80x40, centred at (400 - 80) / 2 = 160 and (200 - 40) / 2 = 80. The layer
    // depends on more than imagelayer: useVisibility gives 71 where the plain image has 70, and
    // the image with a showtime gets 51 from 50.
    const struct {
        const char *attributes, *place;
    } cases[]{
        {R"(x="10" y="20" filename="up.png")", "10,20 40x20 layer 70"},
        {R"(x="10" y="20" width="80" filename="up.png" useVisibility="true")", "10,20 80x20 layer 71"},
        {R"(layout="center" width="80" height="80" saveratio="true" filename="up.png")",
         "160,80 80x40 layer 70"},
        {R"(width="30" height="30" filename="loose.png")", "0,0 30x30 layer 80"},
        {R"(filename="up.png" showtime="1000" imagelayer="50")", "0,0 40x20 layer 51"},
    };
    for (const auto& [attributes, expected] : cases) {
        Quads test(std::string(R"(<view name="page" type="sprite" width="400" height="200">
            <view name="image" type="image" )") +
                   attributes + "/></view>");
        EXPECT_EQ(place(*test.get<UIImage>("image")), expected) << attributes;
        test.runtime.takeErrors();
    }
}

TEST(UIImage, CoversTheGlassBesideANotch) {
    Quads test(R"(<view name="page" type="sprite" fullscreen="true">
        <view name="wall" type="image" fullscreen="true" filename="up.png"/></view>)",
               2340, 1080, "80,0");
    // The quad must begin at 0 and not at the inset of 80, or a bare stripe would remain beside
    // the notch.
    EXPECT_EQ(place(*test.get<UIImage>("wall")), "0,0 2340x1080 layer 70");
}

TEST(UIImage, MadeByCodeIsAsLargeAsOneOfALayoutOnEveryScreen) {
    Quads test(R"(<view name="page" type="sprite" width="400" height="200">
        <view name="one" type="image" filename="up.png"/></view>)",
               1920, 1280);
    // An image made by hand gets its quad from createSprite2D(), called here once the name, the
    // file and the parent are set.
    const auto dot = make<UIImage>();
    dot->setName("dot");
    dot->filename = "up.png";
    test.page->addChild(dot);
    dot->createSprite2D();
    // More than the picture's own 40 shows that the screen's scale was applied; the next line
    // compares it with the image from the layout.
    EXPECT_GT(dot->width(), 40);
    EXPECT_EQ(dot->width(), test.get<UIImage>("one")->width());

    // A frame is looked up first in the atlas of the nearest parent. A new frame doesn't change the view's
    // size.
    test.page->addAtlasTextureRes(atlasOf({"other.png", "up.png"}), "atlas.png", 0);
    const double width = dot->width();
    dot->setFrame("up.png");
    // Two frames share the new atlas, hence the half: up.png now comes from the page's atlas.
    EXPECT_EQ(dot->sprite2D()->uMultipy().z, 0.5);
    dot->setWidthPercent(0.5);
    test.frame();
    EXPECT_EQ(dot->sprite2D()->width(), width / 2);
    // Holds the quad past the removal, to see that it has left its parent and isn't drawn on as an
    // orphan.
    const auto quad = dot->sprite2D();
    dot->removeFromParent();
    EXPECT_EQ(quad->parent(), nullptr);
}

TEST(UIImage, SwingsAboutAPoint) {
    Quads test(
        R"(<view name="page" type="sprite"><view name="mark" type="image" x="80" y="40" filename="up.png"
        useVisibility="true"/></view>)");
    const auto mark = test.get<UIImage>("mark");
    // The centre starts at (100, 50). A quarter turn about (50, 50) takes it to (50, 0), so with y
    // growing downwards the turn is anticlockwise on the screen.
    mark->rotateBy(std::numbers::pi / 2, 50, 50);  // the image's centre is 50 to the right of this point
    EXPECT_NEAR(mark->absCenterX(), 50, 1e-9);
    EXPECT_NEAR(mark->absCenterY(), 0, 1e-9);
    // The quad's own box isn't turned: with its centre at 0 and a height of 20, its upper edge is
    // at -10.
    EXPECT_NEAR(mark->sprite2D()->y(), -10, 1e-9);
}

TEST(UIImage, FlashesOnce) {
    Quads test(R"(<view name="page" type="sprite"><view name="light" type="image" filename="up.png"
        useVisibility="true"/></view>)");
    const auto scene = make<Scene>();
    scene->addChild(test.window().group3D());
    const auto light = test.get<UIImage>("light");
    light->addHLController();
    light->playHL();
    std::string seen;
    // The steps add up to 300, 600, 700, 900 and 1200 milliseconds after playHL(). At 900 the quad
    // is still visible with an alpha of 0, and by 1200 it must be hidden altogether.
    for (const int ms : {300, 300, 100, 200, 300}) {
        setFrameClock(frameClock() + ms);
        scene->render(test.viewport);
        seen += light->sprite2D()->visible() ? numberText(std::round(light->sprite2D()->alpha() * 100)) + " "
                                             : "gone";
    }
    EXPECT_EQ(seen, "100 90 45 0 gone");
}

// The background is 1480x800. On 1280x720 it is scaled by 720 / 800 = 0.9 to 1332x720, on 1136x640
// it keeps its full size, and on the other two screens it takes exactly the size of the screen.
// Where it is wider than the screen, the surplus is shared between both sides.
TEST(UIImageBackGround, FitsTheScreen) {
    const struct {
        int width, height;
        double fitWidth, fitHeight;
    } cases[]{{1024, 768, 1024, 768}, {1280, 720, 1332, 720}, {1280, 800, 1280, 800}, {1136, 640, 1480, 800}};
    for (const auto& [width, height, fitWidth, fitHeight] : cases) {
        Quads test(
            R"(<view name="page" type="sprite" fullscreen="true"><view name="back" type="imagebackground"
            layout="center" width="1480" height="800" filename="up.png"/></view>)",
            width, height);
        const auto back = test.get<UIImageBackGround>("back");
        EXPECT_NEAR(back->width(), fitWidth, 1e-9) << width << "x" << height;
        EXPECT_NEAR(back->height(), fitHeight, 1e-9) << width << "x" << height;
        EXPECT_NEAR(back->absCenterX(), width / 2., 1e-9);
    }
}

TEST(UIHeadImage, PutsAFrameRoundTheFamous) {
    // Stands in for the hall of fame with player 7 as its one member. It is declared before the
    // page, so it outlives the views that may ask it.
    struct Famous : HallOfFame {
        Famous() { setCurrent(this); }
        bool isHOFPlayer(uint32_t id) const override { return id == 7; }
    } famous;
    Quads test(R"(<view name="page" type="sprite"><view name="head" type="headimage" x="100" y="50" width="32"
        height="24"/></view>)");
    const auto head = test.get<UIHeadImage>("head");
    head->loadHeadIcon("no", 7);
    test.frame();
    EXPECT_EQ(place(*head->find<UIImage>("icon")), "100,50 32x24 layer 81");
    // The frame is larger than the icon but has the same centre: 96 + 20 and 100 + 16 are both
    // 116, and 45.5 + 16.5 and 50 + 12 are both 62.
    EXPECT_EQ(place(*head->find<UIImage>("background")), "96,45.5 40x33 layer 81");
    head->setlayer(52);
    // The frame goes one layer below the one that was set, so it can't cover the icon.
    EXPECT_EQ(head->find<UIImage>("background")->sprite2D()->layer(), 51);
}
