/*
 * Checks the two kinds of text that are drawn as quads among the images. One keeps a whole text in
 * a texture of its own, which must be redrawn when its size or visibility changes; the other sets
 * ready-made letters side by side and needs no drawing for a new text. The tests add a view to the
 * page, change it, run a frame where the change needs one, and look at the visible quads and their
 * textures.
 */
#include "ui/widgets/text/UIImageText.h"

#include <gtest/gtest.h>

#include "engine/resource/TextureResource.h"
#include "engine/scene/Group.h"
#include "engine/scene/Sprite2D.h"
#include "runtime/base/Xml.h"
#include "shell/FrameClock.h"
#include "tests/ui/Screen.h"
#include "ui/core/UIViewContainer.h"
#include "ui/widgets/text/UISimpleImageText.h"

namespace {

// A page of 400x300 layout units on a screen with two pixels per unit, so sizes read from quads
// are twice those in the layout.
struct Quads : Screen {
    Ref<UIViewContainer> page = makeView<UIViewContainer>("page", {0, 0, 400, 300});
    Quads() : Screen(2048, 1280) { page->addToParent(&window()); }
    template <class Text>
    Ref<Text> add(const char* attributes) {
        const auto document = parseXml("<view name=\"text\" " + std::string(attributes) + "/>");
        const auto text = make<Text>();
        text->setFromXml(document.first_child());
        page->addChild(text);
        return text;
    }
    // The visible quads.
    std::vector<Ref<Sprite2D>> shown() const {
        auto quads = page->group3D()->getDescendantsByType<Sprite2D>();
        std::erase_if(quads, [](const auto& quad) { return !quad->visible(); });
        return quads;
    }
};

// The address serves to tell whether two quads share one texture; it is compared and never
// followed.
const void* textureOf(const Sprite2D& quad) {
    return quad.material()->getProperty("diffuseMap").get<Ref<TextureResource>>()->get();
}

}  // namespace

TEST(UIImageText, LiesAmongTheQuadsOnWholePixels) {
    Quads screen;
    const auto text = screen.add<UIImageText>(R"(x="10.3" y="20" width="150" height="20" textlayer="72")");
    text->setText("PRIZE");
    // The text must not hang in the scene as a container as well, or it would appear twice.
    EXPECT_EQ(text->container()->parent(), nullptr);
    ASSERT_EQ(screen.shown().size(), 1u);
    const Sprite2D& quad = *screen.shown()[0];
    // 10.3 units are 20.6 pixels, cut to 20: between two pixels the letters would be blurred.
    EXPECT_EQ(quad.area(), (Box{20, 40, 300, 40}));  // two pixels per layout unit
    EXPECT_EQ(quad.layer(), 72);
    // The 300x40 pixels needed are rounded up to powers of two, 512x64.
    EXPECT_EQ(text->textureResource()->width(), 512);
    EXPECT_EQ(text->textureResource()->height(), 64);
}

TEST(UIImageText, IsDrawnAsLargeAsItIsShown) {
    Quads screen;
    const auto text = screen.add<UIImageText>(R"(width="150" height="20")");
    text->setText("PRIZE");
    for (const double scale : {0.6, 1.5}) {
        text->setScaleX(scale), text->setScaleY(scale);
        setFrameClock(frameClock() + 16);
        screen.frame();
        const Sprite2D& quad = *screen.shown().at(0);
        EXPECT_NEAR(quad.width(), 300 * scale, 1);
        // frameWidth() is the part of the texture in use. If it equals the width, the text was
        // drawn anew at 180 or 450 pixels and not stretched from 300.
        EXPECT_NEAR(quad.frameWidth(), quad.width(), 1);
    }
}

TEST(UIImageText, OfManyThatAreResizedAtOnceOneIsDrawnInAFrame) {
    Quads screen;
    std::vector<Ref<UIImageText>> names;
    for (int i = 0; i < 3; ++i) {
        names.push_back(screen.add<UIImageText>(R"(width="150" height="20")"));
        names.back()->setText("PRIZE");
    }
    // Gets the first drawing out of the way, so that the frames below are left with the resizing.
    screen.frame();
    for (const auto& name : names) name->setScaleX(1.5), name->setScaleY(1.5);
    for (int drawn = 1; drawn <= 3; ++drawn) {
        setFrameClock(frameClock() + 16);
        screen.frame();
        // The texts go from 300 to 450 pixels, so a frame wider than 400 marks one that has been
        // redrawn. One more is ready after each frame, which spreads the cost.
        EXPECT_EQ(
            std::ranges::count_if(screen.shown(), [](const auto& quad) { return quad->frameWidth() > 400; }),
            drawn);
        // All quads have their new size from the first frame on; those still waiting show their
        // old drawing stretched.
        EXPECT_TRUE(
            std::ranges::all_of(screen.shown(), [](const auto& quad) { return quad->width() > 400; }));
    }
}

TEST(UIImageText, IsDrawnWhenItComesIntoSight) {
    Quads screen;
    const auto text = screen.add<UIImageText>(R"(visible="false")");
    screen.frame();
    // Setting a text while hidden must not draw it, but the text has to be kept for the moment it
    // is shown.
    text->setText("PRIZE");
    screen.frame();
    EXPECT_TRUE(screen.shown().empty());
    EXPECT_EQ(text->textureResource()->width(), 1);  // not drawn, so it needs no larger texture
    text->setVisible(true);
    screen.frame();
    EXPECT_EQ(screen.shown().size(), 1u);
    EXPECT_GT(text->textureResource()->width(), 32);
    text->removeFromParent(true);
    EXPECT_TRUE(screen.shown().empty());
}

namespace {

// The pattern names the characters that the clock can show, and it is set before any text. The
// texts used in these tests keep to it.
Ref<UISimpleImageText> addClock(Quads& screen, const char* attributes, double size = 20) {
    const auto clock = screen.add<UISimpleImageText>(attributes);
    clock->setFormat("AlternateGothic2 BT CFF", size, "#EAE8D6");
    clock->setPattern("0123456789:?-");
    return clock;
}

}  // namespace

TEST(UISimpleImageText, ChangesItsTextWithoutDrawing) {
    Quads screen;
    const auto clock = addClock(screen, R"(x="50" y="10")");
    clock->setText("2:05");
    const auto first = screen.shown();
    ASSERT_EQ(first.size(), 4u);
    // 50 units are 100 pixels, and the quads come in reading order, one for each character.
    EXPECT_EQ(first[0]->x(), 100);
    EXPECT_LT(first[1]->x(), first[2]->x());
    const void* drawn = textureOf(*first[0]);
    clock->setText("--");
    // The shorter text reuses the first two quads and hides the others. The unchanged texture
    // shows that nothing was drawn.
    EXPECT_EQ(screen.shown(), std::vector(first.begin(), first.begin() + 2));
    EXPECT_EQ(textureOf(*first[0]), drawn);
    screen.page->setVisible(false);
    screen.frame();
    EXPECT_FALSE(first[0]->computedVisibility());
}

TEST(UISimpleImageText, StandsInTheMiddleOfItsView) {
    Quads screen;
    const auto clock = addClock(screen, R"(layout="north" y="10")");
    clock->setText("2:05");
    const auto quads = screen.shown();
    ASSERT_EQ(quads.size(), 4u);
    // The middle is taken from the outer edges of the first and last letters, with two pixels
    // allowed for the space around them.
    const double left = quads[0]->x(), right = quads[3]->x() + quads[3]->width();
    EXPECT_NEAR((left + right) / 2, 400, 2);  // the centre of the page's 800 pixels
}

TEST(UISimpleImageText, SharesItsLettersWithThoseThatLookAlike) {
    Quads screen;
    // The first two clocks have the same font, size and colour and must share a texture. The third
    // differs in size alone, and that must be enough for a texture of its own.
    const auto clock = addClock(screen, ""), same = addClock(screen, ""), larger = addClock(screen, "", 30);
    for (const auto& each : {clock, same, larger}) each->setText("7");
    // The quads are expected in the order in which the clocks were added, so index 2 is the larger
    // one.
    const auto quads = screen.shown();
    ASSERT_EQ(quads.size(), 3u);
    EXPECT_EQ(textureOf(*quads[0]), textureOf(*quads[1]));
    EXPECT_NE(textureOf(*quads[0]), textureOf(*quads[2]));
    EXPECT_GT(quads[2]->height(), quads[0]->height());
}
