#include <SDL.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "runtime/display/Display.h"
#include "runtime/display/ScreenRefresher.h"
#include "runtime/gpu/FastSoftwareRendering.h"
#include "runtime/gpu/Gpu.h"
#include "runtime/system/Window.h"
#include "runtime/text/TextInput.h"
#include "tests/TestRuntime.h"

namespace {

constexpr int Width = 400, Height = 300;

Image plain(int side, uint32_t colour) {
    Image image(side, side);
    std::fill_n(reinterpret_cast<uint32_t*>(image.edit()), side * side, colour);
    return image;
}

// One node of each kind that a display list can have. `mask` clips the image `clipped`.
struct Page {
    const Ref<NodeGroup> root = make<NodeGroup>(), group = make<NodeGroup>();
    const Ref<Shape> back = make<Shape>(), shape = make<Shape>(), mask = make<Shape>();
    const Ref<ImageNode> image = make<ImageNode>(plain(40, 0xFF3060C0)), clipped = make<ImageNode>();
    const Ref<Label> label = make<Label>("42", TextFormat{.size = 20});
    const Ref<TextInput> input = make<TextInput>();

    Page() {
        back->beginFill(0x1F272B);
        back->rect(0, 0, Width, Height);
        shape->beginFill(0xF07D1A, 0.7);
        shape->circle(30, 30, 20);
        mask->beginFill(0);
        mask->circle(30, 30, 25);
        clipped->image = image->image;
        group->x = 60;
        group->y = 200;
        group->add(clipped);
        group->add(mask);
        group->setMask(mask);
        image->x = label->x = input->x = 200;
        image->y = 20;
        label->y = 90;
        input->y = 150;
        input->setSize(100, 30);
        for (const Ref<Node>& node : {Ref<Node>(back), Ref<Node>(shape), Ref<Node>(image), Ref<Node>(label),
                                      Ref<Node>(input), Ref<Node>(group)})
            root->add(node);
    }
};

struct Refresh : testing::Test {
    TestRuntime runtime;
    const std::optional<FastSoftwareRendering> speed{std::in_place};
    Window window{(setenv("SDL_VIDEODRIVER", "offscreen", 0), "test"), Width, Height};
    ScreenPainter painter{window};
    ScreenRefresher refresher{window, painter};
    Stage stage{Width, Height};
    Page page;
    GpuPicture behind;

    bool refresh() {
        window.poll(stage);
        if (!refresher.refresh(*page.root, behind)) return false;
        shown = painter.read();
        return true;
    }
    void rest(const std::string& before) {
        for (int i = 0; i < 6; ++i) refresh();
        ASSERT_FALSE(refresh()) << before;
    }
    // Returns the largest difference between the shown picture and that of a new painter.
    int difference() {
        ScreenPainter other(window);
        other.draw(*page.root, behind.texture, behind.place);
        const Image fresh = other.read();
        int most = fresh.width() == shown.width() && fresh.height() == shown.height() ? 0 : 256;
        for (int i = 0; most < 256 && i < 4 * fresh.width() * fresh.height(); ++i)
            most = std::max(most, std::abs(fresh.pixels()[i] - shown.pixels()[i]));
        return most;
    }
    Image shown;
};

TEST_F(Refresh, ShowsWhateverHasChangedAndNothingElse) {
    Page& p = page;
    const std::pair<const char*, std::function<void()>> changes[]{
        {"a place", [&] { p.image->x += 7; }},
        {"a size", [&] { p.image->setWidth(70); }},
        {"a turn", [&] { p.image->rotation = 30; }},
        {"an alpha", [&] { p.image->alpha = 0.5; }},
        {"a tint", [&] { p.image->tint = 0xFF8000; }},
        {"a source", [&] { p.image->source = Box{0, 0, 20, 20}; }},
        {"pixels", [&] { std::fill_n(p.image->image.edit(), 400, uint8_t(200)); }},
        {"a picture", [&] { p.image->image = plain(30, 0xFF808080); }},
        {"another with equal numbers", [&] { p.image->image = plain(30, 0xFFFF0000); }},
        {"hiding", [&] { p.image->visible = false; }},
        {"showing", [&] { p.image->visible = true; }},
        {"the order", [&] { p.root->insert(p.shape, 4); }},
        {"a shape", [&] { p.shape->rect(0, 0, 20, 20); }},
        {"a text", [&] { p.label->set("43", {.size = 20}); }},
        {"a text that grows", [&] { p.label->scaleX = p.label->scaleY = 1.1; }},
        {"a filter", [&] { static_cast<TextLine&>(*p.label->child(0)).filters = {Glow{.rgb = 0xFF0000}}; }},
        {"typing", [&] { p.input->setText("name"); }},
        {"a mask", [&] { p.mask->rect(0, 0, 10, 10); }},
        {"a mask's place", [&] { p.mask->x = 9; }},
        {"no mask", [&] { p.group->setMask(nullptr); }},
        {"a group's place", [&] { p.group->x += 30; }},
        {"going", [&] { p.root->remove(p.image.get()); }},
        {"coming", [&] { p.root->add(p.image); }},
        {"much", [&] { p.back->scaleX = 0.5; }},
        {"little after much", [&] { p.shape->x += 3; }},
        {"much for long",
         [&] {
             for (int i = 0; i < 50; ++i) p.back->scaleX = 0.6 + 0.1 * (i % 3), refresh();
             p.back->scaleX = 1;
         }},
        {"little after it", [&] { p.shape->x += 3; }},
        {"another stage", [&] { window.keepShape(1); }},
        {"little on it", [&] { p.shape->x += 3; }},
        {"a lost context", [&] { window.loseContext(); }},
        {"little after it", [&] { p.shape->x += 3; }},
        {"an uncovered window",
         [&] {
             SDL_Event event{SDL_WINDOWEVENT};
             event.window.event = SDL_WINDOWEVENT_EXPOSED;
             SDL_PushEvent(&event);
         }},
    };
    rest("the first");
    for (const auto& [what, change] : changes) {
        change();
        EXPECT_TRUE(refresh()) << what;
        rest(what);
        EXPECT_LE(difference(), 2) << what;
    }
}

TEST_F(Refresh, ShowsEachPictureThatIsPresentedBehindIt) {
    page.root->remove(page.back.get());
    Stage3D behindIt(window);
    runtime.services.stage3D = &behindIt;
    behindIt.request();
    runtime.loop.runFor(0);
    GpuContext& gpu = *behindIt.context();
    gpu.configureBackBuffer(Width, Height, 0);
    const auto present = [&](float red) {
        gpu.clear({.color = {red, 0, 0, 1}});
        gpu.present();
        behind = behindIt.picture();
        const bool changed = refresh();
        behindIt.invalidate();
        return changed;
    };
    for (const float red : {0.2f, 0.4f, 0.4f}) present(red);
    EXPECT_FALSE(present(0.4f));
    page.shape->x += 3;  // only this part is painted again
    EXPECT_TRUE(present(0.4f));
    EXPECT_LE(difference(), 2);
    behindIt.invalidate();
    EXPECT_TRUE(present(0.8f));
    EXPECT_LE(difference(), 2);
}

// The dark layer behind a dialog is either a shape or a stretched picture of one colour. A picture with an
// opaque rim is not treated as such a layer.
TEST_F(Refresh, PaintsWhatADialogDarkensFourTimesASecond) {
    const auto shape = make<Shape>();
    shape->beginFill(0, 0.7);
    shape->rect(0, 0, Width, Height);
    const auto stretched = [](Image image) {
        auto node = make<ImageNode>(std::move(image));
        node->setWidth(Width);
        node->setHeight(Height);
        return node;
    };
    Image rim = plain(40, 0xFF000000);
    rim.clear({5, 5, 30, 30});
    const std::tuple<const char*, Ref<Node>, bool> covers[]{
        {"a shape", shape, true},
        {"a plain picture", stretched(plain(4, 0xB0000000)), true},
        {"a light veil", stretched(plain(4, 0x40000000)), false},
        {"a rim", stretched(rim), false}};
    for (const auto& [what, cover, darkens] : covers) {
        page.root->add(cover);
        page.root->add(page.shape);  // in front of the dark layer, like a dialog
        runtime.loop.runFor(ScreenRefresher::DarkenedRedrawMs);
        rest(what);
        EXPECT_EQ(refresher.shaded(), darkens) << what;
        runtime.loop.runFor(ScreenRefresher::DarkenedRedrawMs);
        page.image->x += 3;
        EXPECT_TRUE(refresh()) << what;
        page.image->x += 3;
        EXPECT_EQ(refresh(), !darkens) << what;
        page.shape->x += 3;
        EXPECT_TRUE(refresh()) << what;
        runtime.loop.runFor(ScreenRefresher::DarkenedRedrawMs);
        EXPECT_EQ(refresh(), darkens) << what;
        EXPECT_LE(difference(), 2) << what;
        page.root->remove(cover.get());
    }
}

}  // namespace
