/*
 * Compares what ScreenPainter puts on the screen with what Cairo paints from the same nodes, or
 * with known pixels. The fixture builds a scene with nested masks, turned pictures, crossing
 * outlines and cached drawings; a test uses it as it is, adds to it or clears it. draw() paints
 * the root and reads the page back, and difference() tells which share of the pixels is clearly
 * off. Further tests count how often a cached drawing is painted, or change the scene between
 * frames to catch stale copies.
 */
#include "runtime/display/ScreenPainter.h"

#include <GLES3/gl3.h>
#include <cairo.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "runtime/display/Display.h"
#include "runtime/display/FadingMask.h"
#include "runtime/gpu/FastSoftwareRendering.h"
#include "runtime/system/Window.h"

namespace {

// Positions and sizes throughout the tests are chosen for this page of 120,000 pixels.
constexpr int Width = 400, Height = 300;

Ref<Shape> drawing(const std::function<void(Shape&)>& draw) {
    auto shape = make<Shape>();
    draw(*shape);
    return shape;
}

// Stands for a line of text, which is drawn by Cairo and cached by the painter.
struct Kept : Node {
    // Keeps the painted result between frames. A change of `colour` doesn't show until changed()
    // is called on it.
    CachedDrawing picture;
    uint32_t colour = 0xC2B280;
    double height = 24;
    // Grows only when the painter really asks for the drawing, so tests can tell a cached picture
    // from one painted again.
    int painted = 0;
    Box contentBox() const override { return {0, -20, 60, height}; }
    void draw(Painter& painter) override {
        painter.cachedDrawing(picture, contentBox(), [this](cairo_t* canvas) {
            ++painted;
            cairo_set_source_rgb(canvas, (colour >> 16 & 255) / 255.0, (colour >> 8 & 255) / 255.0,
                                 (colour & 255) / 255.0);
            // The angle of 7 is a little more than a full turn, so the circle is closed.
            cairo_arc(canvas, 30, -8, 12, 0, 7);
            cairo_fill(canvas);
        });
    }
};

struct ScreenPainterTest : testing::Test {
    ScreenPainterTest() {
        picture.clear();
        for (int y = 0; y < 30; ++y) {
            for (int x = 0; x < 30; ++x) {
                // The first two channels rise by 8 per pixel up to 232, so shifted or mirrored
                // pictures are noticed. The third is 255 only in the ten left columns and top
                // rows, so below them a piece that takes in pixels of its neighbour shows a wrong
                // colour.
                const uint8_t pixel[]{uint8_t(x * 8), uint8_t(y * 8), uint8_t(x < 10 || y < 10 ? 255 : 0),
                                      255};
                std::copy_n(pixel, 4, picture.edit() + 4 * (30 * y + x));
            }
        }
        root->add(drawing([](Shape& s) {
            s.beginFill(0x1F272B);
            s.rect(0, 0, Width, Height);
        }));

        // A row in a list in a window, each with its own mask, and everything rotated.
        auto window = make<NodeGroup>();
        window->x = 150;
        window->y = 20;
        window->rotation = 33;
        window->add(drawing([](Shape& s) {
            s.beginFill(0x344046);
            s.rect(-20, -20, 240, 240);
        }));
        // The rows lie partly outside this area, so their own masks must be combined with it.
        // Since everything is turned, neither mask is an upright rectangle on the page.
        clip(*window, [](Shape& s) { s.roundRect(0, 0, 170, 150, {40, 0, 40, 10}); });
        for (int i = 0; i < 3; ++i) {
            auto row = make<NodeGroup>();
            row->y = 55 * i - 10;
            row->rotation = -10;
            row->alpha = 0.8;
            // The mask consists of two separate fills. Both must let the row show through.
            clip(*row, [](Shape& s) {
                s.ellipse(0, 0, 130, 50);
                s.beginFill(0);
                s.rect(100, 10, 100, 30);
            });
            auto image = make<ImageNode>(picture);
            image->setWidth(200);
            image->setHeight(50);
            image->tint = 0xFFC080;
            row->add(image);
            window->add(row);
        }
        root->add(window);

        // The middle of the star is filled. The hole in the rectangle isn't, since its outline runs the other
        // way.
        auto star = drawing([](Shape& s) {
            // The outline crosses itself, and both line and filling are translucent, so an area
            // that is drawn twice would become too bright.
            s.line(3, 0xFFFFFF, 0.5);
            s.beginFill(0xF07D1A, 0.7);
            s.polygon(std::array<glm::dvec2, 5>{{{50, 0}, {80, 95}, {0, 36}, {100, 36}, {20, 95}}});
            s.noLine();
            s.beginFill(0xA3D119);
            s.rect(0, 100, 80, 60);
            s.polygon(std::array<glm::dvec2, 4>{{{10, 110}, {10, 150}, {70, 150}, {70, 110}}});
            s.endFill();
            // A thick line that is not closed and has a sharp bend after the curve, to compare the
            // joint and the ends with Cairo's.
            s.line(12, 0x75D3F5);
            s.moveTo(90, 110);
            s.cubicTo(140, 90, 60, 190, 120, 150);
            s.lineTo(95, 170);
        });
        star->x = 10;
        star->y = 110;
        root->add(star);

        // A picture in three pieces, with the middle one stretched: there must be no seams, and no pixels
        // from neighbouring pieces.
        for (int i = 0; i < 3; ++i) {
            auto piece = make<ImageNode>(picture);
            piece->source = Box{10.0 * i, 0, 10, 30};
            // The pieces begin at 10, 20 and 120. The middle one is 100 wide, so each ends exactly
            // where the next begins.
            piece->x = i == 2 ? 120 : 10 + 10 * i;
            piece->y = 10;
            if (i == 1) piece->setWidth(100);
            root->add(piece);
        }
        // A picture that is strongly reduced: its stripes must blend instead of flickering.
        Image stripes(64, 64);
        // Every fourth column is white and the rest is clear. At a quarter of the size, four
        // columns fall on one pixel, which should get about a quarter of the white.
        for (int i = 0; i < 64 * 64; ++i) std::fill_n(stripes.edit() + 4 * i, 4, i % 4 == 0 ? 255 : 0);
        auto small = make<ImageNode>(stripes);
        small->x = 150;
        small->y = 10;
        small->scaleX = small->scaleY = 0.25;
        root->add(small);

        // The circle's centre lands at (20 + 1.5 * 30, 80 - 1.5 * 8) = (65, 68), the pixel that
        // the test of the lost context looks at.
        kept->x = 20;
        kept->y = 80;
        kept->scaleX = kept->scaleY = 1.5;
        root->add(kept);
    }

    // The mask is also added to the group as a child, so it moves, turns and scales with what it
    // clips.
    void clip(NodeGroup& group, const std::function<void(Shape&)>& draw) {
        auto mask = make<Shape>();
        mask->beginFill(0);
        draw(*mask);
        group.setMask(mask);
        group.add(mask);
    }

    Image draw() {
        painter.draw(*root);
        return painter.read();
    }

    // Returns the share of pixels that differ by more than antialiasing can explain.
    static double difference(const Image& a, const Image& b) {
        int off = 0;
        for (int i = 0; i < Width * Height; ++i) {
            int most = 0;
            for (int k = 0; k < 3; ++k)
                most = std::max(most, std::abs(a.pixels()[4 * i + k] - b.pixels()[4 * i + k]));
            off += most > 32;
        }
        return double(off) / (Width * Height);
    }

    // The variable must be set before the window opens, hence the comma expression. An existing
    // value is kept. The painter needs the window, so it is declared after it; all these members
    // exist before the constructor's body fills the scene.
    Window window{(setenv("SDL_VIDEODRIVER", "offscreen", 0), "test"), Width, Height};
    ScreenPainter painter{window};
    const Ref<NodeGroup> root = make<NodeGroup>();
    const Ref<Kept> kept = make<Kept>();
    Image picture{30, 30};
};

TEST_F(ScreenPainterTest, ShowsWhatCairoPaints) {
    Image painted(Width, Height);
    painted.draw(*root);
    const Image shown = draw();
    // The limit allows fewer than 240 of the 120,000 pixels to be off.
    EXPECT_LT(difference(shown, painted), 0.002);
}

// If each row of a small picture has a single colour, the painter enlarges it without a texture. `odd`
// changes one pixel, so that the texture is used. Both must look the same.
TEST_F(ScreenPainterTest, FillsAShadeOfAFewPixelsAsItsTextureWould) {
    for (const double turn : {0, 90, 20}) {
        std::array<Image, 2> shown;
        for (const int odd : {0, 1}) {
            Image shade(4, 6);
            for (int i = 0; i < 24; ++i) {
                // Alpha rises from 20 to 220 over the six rows. The colours never exceed it, as
                // pixels multiplied by alpha require.
                const uint8_t row = i / 4,
                              pixel[]{uint8_t(20 * row), uint8_t(row * row), 10, uint8_t(40 * row + 20)};
                std::copy_n(pixel, 4, shade.edit() + 4 * i);
            }
            // Changes one colour of the first pixel from 10 to 11, so that its row no longer has a
            // single colour.
            shade.edit()[2] += odd;
            auto node = make<ImageNode>(shade);
            // A quarter turn swings the picture to the left of its origin. Starting at 200 keeps a
            // large part of it on the page.
            node->x = turn ? 200 : 0;
            node->setWidth(Width - 20);
            node->setHeight(Height - 20);
            node->rotation = turn;
            node->tint = 0xFF80C0;
            node->alpha = 0.8;
            root->add(node);
            shown[odd] = draw();
            // The second picture must be drawn over the same scene as the first, not over the
            // first picture.
            node->removeFromParent();
        }
        int most = 0;
        for (int i = 0; i < 4 * Width * Height; ++i)
            most = std::max(most, std::abs(shown[0].pixels()[i] - shown[1].pixels()[i]));
        // Stricter than difference(): all four channels of each pixel count. A step of 3 leaves
        // room for the changed pixel and for rounding.
        EXPECT_LE(most, 3) << turn;
    }
}

TEST_F(ScreenPainterTest, ShowsALargeOpaquePictureThroughWhatLiesOverIt) {
    root->clear();
    auto large = make<ImageNode>(picture);
    large->setWidth(Width);
    large->setHeight(Height);
    root->add(large);
    root->add(drawing([](Shape& s) {
        s.beginFill(0xFFFFFF, 0.3);
        s.rect(40, 40, 60, 60);
    }));
    Image painted(Width, Height);
    painted.draw(*root);
    EXPECT_LT(difference(draw(), painted), 0.002);
    // The picture covers the page but is no longer opaque, so the painter may not treat it as
    // hiding what is below.
    large->alpha = 0.3;
    // The image is used again. Without this, the translucent picture would be mixed with the first
    // painting.
    painted.clear();
    painted.draw(*root);
    EXPECT_LT(difference(draw(), painted), 0.002);
}

// Some outlines are split into triangles, others cross themselves. No half transparent area may be drawn
// twice.
TEST_F(ScreenPainterTest, FillsWhateverOutlineOnce) {
    using Points = std::vector<glm::dvec2>;
    Points comb{{0, 0}}, spiral, twiceRound, wild;
    // Nine teeth whose tips end at 12 or 40. The closing points include one in the middle of a
    // straight edge and a repetition of the first point, which a division into triangles has to
    // bear.
    for (int i = 0; i < 9; ++i) comb.insert(comb.end(), {{20.0 * i, 90}, {20.0 * i + 9, i % 3 ? 12.0 : 40}});
    comb.insert(comb.end(), {{180, 90}, {180, 0}, {90, 0}, {0, 0}});
    // Runs outwards for almost three turns and then back 8 units farther in. A turn adds about 25
    // to the radius, so the band never meets itself.
    for (int i = 0; i <= 60; ++i)
        spiral.push_back(glm::dvec2(std::cos(.3 * i), std::sin(.3 * i)) * (20 + 1.2 * i));
    for (int i = 60; i >= 0; --i)
        spiral.push_back(glm::dvec2(std::cos(.3 * i), std::sin(.3 * i)) * (12 + 1.2 * i));
    // Forty points make nearly two turns, so the inner area is enclosed twice but must be filled
    // once.
    for (int i = 0; i < 40; ++i)
        twiceRound.push_back(glm::dvec2(std::cos(.314 * i), std::sin(.314 * i)) * (30 + .4 * i));
    // A fixed seed gives the same points in each run, so a failure can be repeated.
    std::srand(3);
    for (int i = 0; i < 12; ++i) wild.emplace_back(std::rand() % 150, std::rand() % 150);
    root->clear();
    for (const auto& [points, x, y] :
         {std::tuple(comb, 10, 10), {spiral, 290, 110}, {twiceRound, 290, 240}, {wild, 20, 120}}) {
        // The same outline is drawn a second time in the opposite direction and slightly turned,
        // since the result must not depend on which way the points run.
        for (const bool turned : {false, true}) {
            auto order = points;
            if (turned) std::ranges::reverse(order);
            auto node = drawing([&](Shape& s) {
                s.beginFill(0xFFFFFF, 0.4);
                s.polygon(order);
            });
            node->x = x;
            node->y = y;
            node->rotation = turned ? 3 : 0;
            root->add(node);
        }
    }
    Image painted(Width, Height);
    painted.draw(*root);
    EXPECT_LT(difference(draw(), painted), 0.002);
}

// The painter skips the transparent areas of a picture. It must not skip small visible spots between them.
TEST_F(ScreenPainterTest, ShowsAllOfAPictureThatIsMostlyClear) {
    Image sparse(100, 70);
    sparse.clear();
    std::srand(7);
    for (int i = 0; i < 12; ++i) {
        // The limits keep each spot of 4 by 4 pixels inside the picture of 100 by 70.
        const int x = std::rand() % 96, y = std::rand() % 66;
        for (int at = 0; at < 16; ++at)
            std::fill_n(sparse.edit() + 4 * (100 * (y + at / 4) + x + at % 4), 4, 255);
    }
    for (const double turn : {0, 90, 20}) {
        for (const double scale : {0.4, 1.0, 2.5}) {
            root->clear();
            auto node = make<ImageNode>(sparse);
            node->x = turn ? 180 : 10;
            node->rotation = turn;
            node->scaleX = node->scaleY = scale;
            node->alpha = 0.8;
            // The part begins at uneven places and leaves out a border, so spots at its edges may
            // be cut or lie outside, where they must not show.
            node->source = Box{9, 5, 80, 60};
            root->add(node);
            Image painted(Width, Height);
            painted.draw(*root);
            EXPECT_LT(difference(draw(), painted), 0.002) << turn << " degrees, " << scale;
        }
    }
}

// Without a graphics processor, the painter keeps a copy of the unchanged pictures below a moving one.
struct ScreenPainterOnAProcessor : FastSoftwareRendering, ScreenPainterTest {};

// FastSoftwareRendering is the first base class, so it is set up before the fixture creates the
// window and the painter.
TEST_F(ScreenPainterOnAProcessor, ShowsEachChangeOfALargePictureBelowWhatMoves) {
    root->clear();
    auto large = make<ImageNode>(picture), shade = make<ImageNode>(picture);
    for (const auto& node : {large, shade}) {
        node->setWidth(Width);
        node->setHeight(Height);
        root->add(node);
    }
    shade->alpha = 0.4;
    shade->x = 60;
    root->add(kept);
    const auto expectAsPainted = [&](const char* when) {
        // Several frames are needed, since a copy made in one frame can only be wrong in a later
        // one. The five calls move `kept` from 20 to 320, and its circle, 45 further right, stays
        // on the page.
        for (int frame = 0; frame < 4; ++frame) {
            kept->x += 15;
            Image painted(Width, Height);
            painted.draw(*root);
            EXPECT_LT(difference(draw(), painted), 0.002) << when << ", frame " << frame;
        }
    };
    expectAsPainted("at rest");
    shade->alpha = 0.9;
    expectAsPainted("with a darker shade");
    // Fills the upper 15 of the 30 rows, alpha included, so the large picture is no longer opaque
    // everywhere.
    std::fill_n(picture.edit(), 4 * 30 * 15, 200);
    large->image = picture;
    expectAsPainted("with other pixels");
    large->x = 200;  // a black area becomes visible
    expectAsPainted("moved aside");
    large->x = 0;
    // Adding a child again moves it to the end. `kept` has to follow, or `large` would cover it.
    root->add(large);  // now in front of `shade`
    root->add(kept);
    expectAsPainted("in another order");
}

// `plate` covers most of the page, like a window's background, so only the rest of the page is painted.
TEST_F(ScreenPainterOnAProcessor, ShowsAllOfThePageThatAPlateLeaves) {
    Image night(4, 4), cut(30, 30);
    std::fill_n(night.edit(), 4 * 4 * 4, 120);
    std::fill_n(cut.edit(), 4 * 30 * 30, 255);
    // A source that begins at 5 avoids this clear corner and is opaque throughout; one that begins
    // at 0 lets the page show through there.
    cut.clear({0, 0, 5, 5});
    const auto backdrop = make<ImageNode>(picture), shade = make<ImageNode>(night),
               plate = make<ImageNode>(cut), over = make<ImageNode>(picture);
    for (const auto& node : {backdrop, shade}) {
        node->setWidth(Width);
        node->setHeight(Height);
    }
    plate->tint = 0x344046;
    plate->y = 30;
    // The part of 20 by 20 becomes 280 by 240, more than half of the page. With x at 60.4, its
    // left and right edges cover their pixels only partly, so what lies below must be painted
    // there, too.
    plate->scaleX = 14;
    plate->scaleY = 12;
    over->x = over->y = 100;
    // Puts an opaque picture in place of the plain background that the fixture added first.
    // `shade`, `plate` and `over` then lie above the rest of the scene, in this order.
    root->child(0)->removeFromParent();
    root->insert(backdrop, 0);
    for (const auto& node : {shade, plate, over}) root->add(node);

    // The defaults describe the open plate, and each look names only what differs from that.
    struct Look {
        const char* name;
        double x = 60.4, turn = 0, alpha = 1, corner = 5;
        bool visible = true;
    };
    // The order matters: a look follows on what the painter kept from the one before, so closing,
    // reopening and moving the plate each test whether newly visible parts are painted.
    const Look looks[]{{.name = "open"},
                       {.name = "closed", .visible = false},
                       {.name = "open again"},
                       {.name = "aside", .x = -30},
                       {.name = "turned", .turn = 10},
                       {.name = "fading", .alpha = .7},
                       {.name = "with its clear corner", .corner = 0}};
    const auto wear = [&](const Look& look) {
        plate->x = look.x;
        plate->rotation = look.turn;
        plate->alpha = look.alpha;
        plate->source = Box{look.corner, look.corner, 20, 20};
        plate->visible = look.visible;
    };
    std::vector<Image> shown;
    for (const Look& look : looks) {
        wear(look);
        for (int frame = 0; frame < 4; ++frame) shown.push_back(draw());
    }
    // Inside a mask, the painter also draws the parts that `plate` hides. The pictures must look the same.
    const auto masked = make<NodeGroup>();
    masked->add(root);
    // The mask is as large as the page, so it changes how the painter works but not what should be
    // seen.
    clip(*masked, [](Shape& s) { s.rect(0, 0, Width, Height); });
    for (size_t i = 0; i < shown.size(); ++i) {
        wear(looks[i / 4]);
        painter.draw(*masked);
        // Four frames were taken of each look, so picture 9 is frame 1 of look 2, "open again".
        EXPECT_EQ(difference(shown[i], painter.read()), 0) << looks[i / 4].name << ", frame " << i % 4;
    }
}

// `plate` hides `kept` for long. The painter must keep its picture, since painting it again would delay the
// frame in which it becomes visible.
TEST_F(ScreenPainterOnAProcessor, KeepsWhatAPlateHasHiddenForLong) {
    root->clear();
    kept->y = 250;
    kept->scaleX = kept->scaleY = 12;  // too large for a texture that holds several pictures
    const auto plate = make<ImageNode>(picture);
    // The plate becomes 450 by 450 and covers the whole page.
    plate->scaleX = plate->scaleY = 15;
    root->add(kept);
    // This frame paints `kept` for the first and only time. The 500 hidden frames and the one
    // after them must not add to the count.
    draw();
    root->add(plate);
    for (int frame = 0; frame < 500; ++frame) painter.draw(*root);
    plate->removeFromParent();
    draw();
    EXPECT_EQ(kept->painted, 1);
}

// A list fades at the ends where it continues. Its content may be larger than the mask and the fading area.
TEST_F(ScreenPainterTest, FadesTowardsTheEndsOfAMask) {
    for (const bool sideways : {false, true}) {
        auto list = make<NodeGroup>(), rows = make<NodeGroup>(), all = make<NodeGroup>();
        list->x = list->y = 20;
        rows->add(drawing([](Shape& s) {
            s.beginFill(0xFFFFFF);
            // Reaches beyond the mask on all sides, so only the mask and its fading can darken the
            // edges.
            s.rect(-10, -10, 140, 140);
        }));
        list->add(rows);
        const auto mask = make<FadingMask>();
        mask->beginFill(0);
        mask->rect(0, 0, 100, 100);
        mask->end = 40;
        mask->sideways = sideways;
        list->setMask(mask);
        list->add(mask);
        all->add(list);
        all->add(drawing([](Shape& s) {  // this shape must not be affected by the list's fading
            s.beginFill(0xFFFFFF);
            s.rect(200, 100, 20, 20);
        }));
        painter.draw(*all);
        const Image shown = painter.read();
        // Measures along the direction of fading, from the mask's beginning at 20, and stays in
        // the middle of the other direction. The drawing is white, so one channel is enough.
        const auto light = [&](int along) {
            return int(shown.at(sideways ? 20 + along : 70, sideways ? 70 : 20 + along) & 255);
        };
        EXPECT_EQ(light(0), 255);
        EXPECT_EQ(light(58), 255);
        // The fading takes the last 40 of 100 units. At 70 there are 30 left, and 30 / 40 of 255
        // is 191; at 90 it is a quarter, 64.
        EXPECT_NEAR(light(70), 191, 4);
        EXPECT_NEAR(light(90), 64, 4);
        EXPECT_EQ(light(101), 0);
        EXPECT_EQ(shown.at(210, 110), 0xFFFFFFFF);
    }
}

// Pictures often begin at half a pixel, for example when the window is 1.25 times as large as the layout.
TEST_F(ScreenPainterTest, KeepsPicturesSharpAtHalfAPixel) {
    constexpr int First = 20, Count = 100;
    auto group = make<NodeGroup>();
    group->scaleX = group->scaleY = 1.25;
    for (int i = 0; i < Count; ++i) {
        Image stripes(First + i, 1);
        for (int x = 0; x < First + i; ++x) std::fill_n(stripes.edit() + 4 * x, 4, x % 2 ? 255 : 0);
        auto node = make<ImageNode>(stripes);
        // On the screen this is 2.5 pixels. The expected pictures begin at 3, so the position is
        // rounded up to a whole pixel.
        node->x = 2;
        node->y = i / 1.25;
        // Dividing by the group's scale makes each picture exactly as wide on the screen as it has
        // pixels. The widths run from 20 to 119, one per row.
        node->setWidth((First + i) / 1.25);
        node->setHeight(1 / 1.25);
        group->add(node);
    }
    painter.draw(*group);
    const Image shown = painter.read();
    for (int i = 0; i < Count; ++i) {
        for (int x = 0; x < First + i; ++x)
            ASSERT_EQ(shown.at(3 + x, i), x % 2 ? 0xFFFFFFFF : 0xFF000000) << First + i << " wide";
    }
}

TEST_F(ScreenPainterTest, LaysTheListOverThe3DPictureWhichHasItsTopRowFirst) {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    // The texture takes its bytes in the order red, green, blue, alpha, while at() returns alpha,
    // red, green, blue. So 0xFF0000FF is red here but blue in the expectations below.
    const uint32_t redOverBlue[]{0xFF0000FF, 0xFFFF0000};
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 2, 0, GL_RGBA, GL_UNSIGNED_BYTE, redOverBlue);
    auto plate = drawing([](Shape& s) {
        s.beginFill(0x00FF00, 0.5);
        s.rect(0, 0, 50, 50);
    });
    auto group = make<NodeGroup>();
    group->add(plate);
    // The 3D picture leaves the ten left columns free, which must stay black.
    painter.draw(*group, texture, {10, 0, Width - 10, Height});
    const Image shown = painter.read();
    EXPECT_EQ(shown.at(5, 280), 0xFF000000);
    EXPECT_EQ(shown.at(60, 20), 0xFFFF0000);
    EXPECT_EQ(shown.at(60, 280), 0xFF0000FF);
    // Half green over the red upper part; the 3D picture must lie below the list.
    EXPECT_EQ(shown.at(20, 20), 0xFF7F8000);
}

TEST_F(ScreenPainterTest, ShowsAVeryLargePictureWithoutSeamsWhereverItIsScrolled) {
    // Neighbouring pixels differ strongly, so a tile that is off by one pixel or smoothed separately is
    // noticed.
    Image large(1100, 1300);
    for (int i = 0; i < 1100 * 1300; ++i) {
        const int x = i % 1100, y = i / 1100;
        // Neighbours differ by 255 in the first or second channel, far above the limit in
        // difference(). The third channel wraps around after 255, which does no harm.
        const uint8_t pixel[]{uint8_t(x % 2 * 255), uint8_t(y % 2 * 255), uint8_t((x + 2 * y) / 3), 255};
        std::copy_n(pixel, 4, large.edit() + 4 * i);
    }
    const auto map = make<ImageNode>(large);
    root->add(map);
    // The second place shows the last 400 columns and 300 rows, so the picture ends exactly at the
    // page's corner. The others begin at its first pixel or lie in the middle of it at double
    // size.
    for (const auto& [scale, x, y] :
         {std::tuple{1, 0, 0}, {1, -700, -1000}, {2, -500, -1250}, {2, -1780, -1900}}) {
        map->scaleX = map->scaleY = scale;
        map->x = x, map->y = y;
        Image expected(Width, Height);
        expected.draw(*root, glm::dmat3(1), true);
        EXPECT_EQ(difference(draw(), expected), 0) << scale << " times at " << x << ", " << y;
    }
}

TEST_F(ScreenPainterTest, DrawsOnAStageSmallerThanTheWindowAsOnTheWholeOfIt) {
    painter.draw(*root);
    const Image whole = painter.read();
    // The factor stands first so that the division isn't done in integers. One shape is narrower
    // than the window, the other wider, so each side gets shortened once.
    for (const double shape : {0.8 * Width / Height, 1.25 * Width / Height}) {
        window.keepShape(shape);
        painter.draw(*root);
        const Image part = painter.read();
        ASSERT_LT(part.width() * part.height(), Width * Height);
        int off = 0;
        for (int y = 0; y < part.height(); ++y) {
            // Compares with the upper left part of the whole page: a smaller stage must cut the
            // scene off, not shrink it.
            for (int x = 0; x < part.width(); ++x) off += part.at(x, y) != whole.at(x, y);
        }
        EXPECT_LT(off, part.width() * part.height() / 100) << shape;
    }
}

TEST_F(ScreenPainterTest, BringsEverythingBackAfterALostContext) {
    const Image before = draw();
    window.loseContext();
    // The bytes must be equal, without any tolerance, although all textures had to be made again.
    EXPECT_TRUE(draw().shared()->data == before.shared()->data);

    kept->colour = 0xFF0000;  // the new colour must be shown only after changed()
    EXPECT_TRUE(draw().shared()->data == before.shared()->data);
    kept->picture.changed();
    EXPECT_EQ(draw().at(65, 68), 0xFFFF0000);
}

TEST_F(ScreenPainterTest, PaintsAPictureOnceHoweverManyHeightsThereAre) {
    auto group = make<NodeGroup>();
    for (int i = 0; i < 40; ++i) {
        auto node = make<Kept>();
        // The heights run from 16 to 250. Many different sizes make it hard to share textures, yet
        // nothing may be pushed out and painted again.
        node->height = 16 + 6 * i;
        node->y = 20;
        group->add(node);
    }
    for (int frame = 0; frame < 9; ++frame) painter.draw(*group);
    int painted = 0;
    for (const auto& child : group->children()) painted += static_cast<Kept&>(*child).painted;
    // One painting for each of the 40 nodes, although nine frames were drawn.
    EXPECT_EQ(painted, 40);
}

// More pictures than fit in one texture come and go. Each must still show its own pixels.
TEST_F(ScreenPainterTest, KeepsEveryPictureRightWhilePagesFillAndEmpty) {
    auto group = make<NodeGroup>();
    for (uint32_t frame = 0; frame < 300; ++frame) {
        Image image(250, 250);
        // The product stays below 2,400,000 and so within the three colour bytes. Each frame gets
        // its own colour, and alpha remains 255.
        const uint32_t colour = 0xFF000000 | frame * 7919;
        std::fill_n(reinterpret_cast<uint32_t*>(image.edit()), 250 * 250, colour);
        auto node = make<ImageNode>(image);
        node->smooth = false;
        node->scaleX = node->scaleY = 0.08;
        node->x = frame % 19 * 20;  // no two at the same place, since 19 and 7 have no common factor
        node->y = frame % 7 * 20;
        group->add(node);
        // Keeps 30 pictures. The index is at most 29 while the new picture is at 30, so an older
        // one always goes, from changing places in the list.
        if (group->size() > 30) group->remove(group->child(frame * 7 % 30).get());
        painter.draw(*group);
        // Reading the page back is needed only now and then; the frames between still fill and
        // empty the textures.
        if (frame % 30) continue;
        const Image shown = painter.read();
        for (const auto& child : group->children()) {
            const auto& top = static_cast<ImageNode&>(*child);
            // A picture is 250 * 0.08 = 20 pixels wide on the page, so this looks at its middle,
            // away from the edges.
            ASSERT_EQ(shown.at(int(top.x) + 10, int(top.y) + 10), top.image.at(0, 0)) << frame;
        }
    }
}

}  // namespace
