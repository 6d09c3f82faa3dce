/*
 * Draws flat sprites into 4 x 4 pixels and compares whole pictures, written as one letter for each
 * pixel. The fixture's texture has a different colour in each quarter, so cutting, repeating and
 * turning can be read from the letters. Further tests work out blended colours, count draw calls
 * where sprites overlap, and check which part of an atlas picture is chosen, without drawing it.
 */
#include "engine/scene/Sprite2D.h"

#include <gtest/gtest.h>

#include <numbers>

#include "engine/resource/AtlasTextureResource.h"
#include "tests/engine/TestScene.h"

namespace {

constexpr uint32_t Red = 0xFFFF0000, Green = 0xFF00FF00, Blue = 0xFF0000FF, White = 0xFFFFFFFF;

// Returns one character for each pixel: R (red), G (green), B (blue), W (white), "." (black), or "?" for any
// other colour.
std::string letters(const Image& image) {
    std::string text;
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x) {
            const uint32_t color = image.at(x, y);
            text += color == Red     ? 'R'
                    : color == Green ? 'G'
                    : color == Blue  ? 'B'
                    : color == White ? 'W'
                    : color << 8     ? '?'
                                     : '.';
        }
        text += ' ';
    }
    // Removes the space after the last row, so the picture must have at least one row.
    text.pop_back();
    return text;
}

struct Sprite2DTest : testing::Test, TestScene {
    Sprite2DTest() : TestScene(4, 4) {}
    // Quarters of red and green above blue and white. Drawn at 2 x 2, the sprite shows one pixel
    // of each.
    Ref<TextureResource> four = texture(4, {Red, Red, Green, Green, Red, Red, Green, Green, Blue, Blue, White,
                                            White, Blue, Blue, White, White});

    Ref<Sprite2D> add(double x, double y, double width, double height, const Ref<TextureResource>& texture,
                      bool useVisibility = false) {
        const auto sprite = make<Sprite2D>(x, y, width, height, texture, useVisibility);
        scene->addChild(sprite);
        return sprite;
    }
    std::string shown() { return letters(frame()); }
};

TEST_F(Sprite2DTest, ShowsItsPictureInPixels) {
    using Change = std::function<void(Sprite2D&)>;
    // The expected rows run from top to bottom. The frame at 2, 2 picks the white quarter. The
    // vertical percentage keeps the lower half and the horizontal one the left half. A quarter
    // turn runs counterclockwise about the centre, so the right column G, W becomes the top row. A
    // mask starting at 2 leaves nothing of a sprite that is 2 wide.
    const struct {
        const char* shown;
        Change change;
    } cases[] = {
        {"RG.. BW.. .... ....", [](auto&) {}},
        {".... .RG. .BW. ....", [](auto& s) { s.setX(1), s.setY(1); }},
        {"WW.. WW.. .... ....", [](auto& s) { s.setFrame(2, 2, 2, 2, 4, 4); }},
        {"RGRG BWBW RGRG BWBW",
         [](auto& s) { s.setWidth(4), s.setHeight(4), s.setRepeatU(2), s.setRepeatV(2); }},
        {"RGRG BWBW .... ....", [](auto& s) { s.setWidth(4), s.setRepeatU(2), s.setMask(-1, -1, 6, 6); }},
        {".... BW.. .... ....", [](auto& s) { s.setVerticalPercent(.5); }},
        {"R... B... .... ....", [](auto& s) { s.setHorizontalPercent(.5); }},
        {"GW.. RB.. .... ....", [](auto& s) { s.setRotate(std::numbers::pi / 2); }},
        {".... .... .... ....", [](auto& s) { s.setAlpha(0); }},
        {".... .... .... ....", [](auto& s) { s.setVisible(false); }},
        {".G.. .W.. .... ....", [](auto& s) { s.setMask(1, 0, 5, 5); }},
        {".... .... .... ....", [](auto& s) { s.setMask(2, 0, 5, 5); }},
        {"RG.. BW.. .... ....", [](auto& s) { s.setMask(2, 0, 5, 5), s.clearMask(); }},
    };
    for (const auto& [expected, change] : cases) {
        const auto sprite = add(0, 0, 2, 2, four, true);
        change(*sprite);
        EXPECT_EQ(shown(), expected);
        // Takes the sprite away so that it does not show in the picture of the next case.
        scene->removeChild(sprite);
    }
}

TEST_F(Sprite2DTest, IsGrayWhenDisabled) {
    add(0, 0, 4, 4, texture(1, {Red}))->setDisable(true);
    // Full red turns into 0x4F = 79 of 255 in each channel, about 0.31 of its strength.
    EXPECT_EQ(frame().at(1, 1), 0xFF4F4F4F);
}

TEST_F(Sprite2DTest, BlendsByTheKindOfItsTexture) {
    viewport.backgroundColor = 0xFFFFFFFF;
    const auto half = texture(1, {0x80800000});
    const auto sprite = add(0, 0, 4, 4, half);
    // The texture's colour already includes its alpha of 128, so red is 128 + 127 = 255, and the
    // white ground gives 127 = 0x7F to the others. Asking for alpha blending changes nothing while
    // the texture is marked as premultiplied.
    EXPECT_EQ(frame().at(1, 1), 0xFFFF7F7F);
    sprite->material()->setProperty("blending", GpuBlending::Alpha);
    EXPECT_EQ(frame().at(1, 1), 0xFFFF7F7F);
    half->premultiplied = false;
    // Now the colour is multiplied by alpha as well: 128 * 128 / 255 is about 64, and 64 + 127 =
    // 191 = 0xBF.
    EXPECT_EQ(frame().at(1, 1), 0xFFBF7F7F);
}

TEST_F(Sprite2DTest, CoversByLayerThenByJoining) {
    const auto red = texture(1, {Red}), green = texture(1, {Green}), blue = texture(1, {Blue});
    add(0, 0, 2, 2, red);
    const auto upper = add(1, 1, 2, 2, green);
    add(3, 3, 1, 1, red);  // drawn in the same draw call as the first one
    add(2, 1, 2, 1, red);  // covers the green one, so it must be drawn after it
    // Layer 9 lies below the other sprites although this one was added last, so red hides its left
    // half.
    add(0, 0, 4, 1, blue)->setLayer(9);
    EXPECT_EQ(shown(), "RRBB RGRR .GG. ...R");
    // The calls are blue, the first and third red together, green, and the red that covers green.
    EXPECT_EQ(scene->numDrawCalls(), 4u);
    // On its own higher layer green is drawn last. The red sprites no longer have to wait for it,
    // so all three share one call.
    upper->setLayer(70);
    EXPECT_EQ(shown(), "RRBB RGGR .GG. ...R");
    EXPECT_EQ(scene->numDrawCalls(), 3u);
}

TEST_F(Sprite2DTest, TakesFramesOfAnAtlasCutToTheWindow) {
    const AtlasTextureResource atlas(
        *Json::parse(R"({"meta": {"size": {"w": 2048, "h": 1024}}, "frames": {"wide":
        {"frame": {"x": 100, "y": 10, "w": 1500, "h": 800}, "sourceSize": {"w": 1500, "h": 800}}}})"),
        "", 0);
    // The picture starts at 100, 10 and is cut from 1500 x 800 to 1024 x 640. The word names the
    // side that loses: "left" skips 476 and starts at 576, "up" skips 160 and starts at 170. The
    // other direction is cut evenly, which gives 100 + 238 = 338 or 10 + 80 = 90. The last case
    // keeps the whole picture.
    const struct {
        const char* cut;
        bool whole;
        double width, height, u, v;
    } cases[] = {{"left", false, 1024, 640, 576, 90},
                 {"right", false, 1024, 640, 100, 90},
                 {"down", false, 1024, 640, 338, 10},
                 {"up", false, 1024, 640, 338, 170},
                 {"", true, 1500, 800, 100, 10}};
    for (const auto& [cut, whole, width, height, u, v] : cases) {
        const auto sprite =
            Sprite2D::createFromAtlasTextureResource(atlas, "wide", 0, 0, false, cut, 0, 0, whole);
        EXPECT_EQ(sprite->name, "wide");
        EXPECT_EQ(sprite->width(), width) << cut;
        EXPECT_EQ(sprite->height(), height) << cut;
        // The first number scales and the last one shifts, both as parts of the atlas size.
        // Dividing by powers of two is exact here, so the values can be compared without a
        // tolerance.
        EXPECT_EQ(sprite->uMultipy(), glm::dvec3(width / 2048, 0, u / 2048)) << cut;
        EXPECT_EQ(sprite->vMultipy(), glm::dvec3(0, height / 1024, v / 1024)) << cut;
    }
}

}  // namespace
