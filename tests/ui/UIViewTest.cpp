/*
 * Checks what a view does on its own and within its tree: placement, scaling, names, search,
 * touches, files and refreshing. The tests build small trees with `makeView` and compare
 * positions, names or the printed tree. Positions are in pixels, which equal layout units except
 * in the test with the doubled screen. Errors that are reported but not thrown collect in the
 * runtime until a test takes them.
 */
#include "ui/core/UIView.h"

#include <gtest/gtest.h>

#include "runtime/base/Error.h"
#include "tests/ui/Screen.h"

TEST(UIView, KeepsItsDistanceFromTheBorder) {
    Screen screen;
    const auto panel = makeView("panel", {0, 0, 500, 300});
    screen.window().addChild(panel);
    struct Case {
        const char* border;
        glm::dvec2 offset, place, wider;  // `place` and `wider`: the positions at a width of 100 and of 200
    };
    // The panel is 500x300 and the view 100x40. "east" with an offset of 10 gives x = 500 - 100 -
    // 10 = 390, and 290 at a width of 200; y is centered at (300 - 40) / 2 = 130. "north" centers
    // x and adds the offset: 200 + 50 = 250, then 150 + 50 = 200.
    for (const Case& c : {
             Case{"westnorth", {10, 20}, {10, 20}, {10, 20}},
             Case{"east", {10, 0}, {390, 130}, {290, 130}},
             Case{"center", {0, 0}, {200, 130}, {150, 130}},
             Case{"eastsouth", {10, 20}, {390, 240}, {290, 240}},
             Case{"north", {50, 20}, {250, 20}, {200, 20}},
         }) {
        const auto view = makeView("view", {c.offset.x, c.offset.y, 100, 40});
        view->rectContribute = false;
        // The view has no parent yet, so its place can only be worked out once it is added to the
        // panel.
        view->setLayoutBorder(std::string_view(c.border));
        panel->addChild(view);
        EXPECT_EQ(view->position(), c.place) << c.border;
        view->setWidth(200);
        EXPECT_EQ(view->position(), c.wider) << c.border;
        view->setPosition(c.place);
        // Reading the align point and setting it again must not move the view, even after it was
        // placed without regard to its border.
        view->setAlignPointPosition(view->alignPointPosition());
        EXPECT_EQ(view->position(), c.place) << c.border << " placed by hand";
        view->removeFromParent(true);
    }
    // An unknown border is reported and doesn't throw.
    makeView("odd")->setLayoutBorder(std::string_view("southpole"));
    ASSERT_EQ(screen.runtime.takeErrors().size(), 1u);
}

TEST(UIView, ScalesItsWholeSubtreeToTheScreen) {
    Screen screen(2048, 1280);
    const auto panel = makeView("panel", {10, 10, 100, 100}), icon = makeView("icon", {20, 20, 50, 50});
    // The icon joins before the panel is in the window, so the scale must reach it through the
    // panel.
    panel->addChild(icon);
    icon->setTouchRect(Box{20, 20, 60, 60});
    screen.window().addChild(panel);
    // Both offsets add up before scaling: (10 + 20) * 2 = 60. The touch area below is only scaled,
    // 20 * 2 = 40, without the panel's offset.
    EXPECT_EQ(icon->absRect(), (Box{60, 60, 100, 100}));
    EXPECT_EQ(icon->touchRect(), (Box{40, 40, 120, 120}));
    EXPECT_EQ(icon->getAntiAdaptX(icon->width()), 50);
    EXPECT_EQ(icon->group2D()->x, 20);  // not scaled, since the window's group scales all views in it
}

TEST(UIView, GivesChildrenOfOneNameNumbers) {
    Screen screen;
    const auto panel = makeView("panel");
    for (int i = 0; i < 3; ++i) panel->addChild(makeView("icon"));
    // Frees a number in the middle of "icon", "icon1" and "icon2". The next icon takes the lowest
    // free name, "icon1", and the one after it "icon3".
    panel->removeChildByName("icon1", true);
    panel->addChild(makeView("icon"));
    panel->addChild(makeView("icon"));
    std::string names;
    for (const auto& child : panel->children()) names += child->name() + " ";
    EXPECT_EQ(names, "icon icon2 icon1 icon3 ");
    // This view was never given a name, and a view without one can't be added.
    EXPECT_THROW(make<UIViewContainer2D>()->addToParent(panel.get()), Error);
}

TEST(UIView, FindsTheNearestChildOfAName) {
    Screen screen;
    const auto panel = makeView("panel");
    for (const char* name : {"row1", "row2"}) {
        const auto row = makeView(name);
        row->addChild(makeView("title"));
        panel->addChild(row);
    }
    // Both rows have a title, so the bare name finds the first one, while a path selects the row.
    // A path that leads nowhere gives null.
    EXPECT_EQ(panel->find("title")->parent()->name(), "row1");
    EXPECT_EQ(panel->find("row2/title")->parent()->name(), "row2");
    EXPECT_EQ(panel->find<UIViewContainer2D>("row3/title"), nullptr);
}

TEST(UIView, EnlargesItsTouchArea) {
    Screen screen;
    const auto view = makeView("view", {10, 10, 40, 20});
    view->touchHelper = true;
    view->touchHelperParam = 1.5;
    // The area grows around the view's middle at (30, 20): 40 * 1.5 = 60 wide and 20 * 1.5 = 30
    // high, so it starts at (0, 5).
    EXPECT_EQ(view->touchRect(), (Box{0, 5, 60, 30}));
}

TEST(UIView, WaitsForAllOfItsFiles) {
    struct Panel : UIViewContainer2D {
        int built = 0;
        void onloadResourcesCompleted() override { ++built; }
        // Adds 100 so that `built` shows which of the two callbacks ran: 101 is one call of each.
        void onOther() { built += 100; }
    };
    Screen screen;
    auto& files = screen.runtime.files.app;
    files["assets/ui2d/Star.png"] = files["assets/ui2d/Moon.png"] = Image(3, 2).png();

    const auto panel = make<Panel>();
    panel->loadResources(pictures("ui2d/", {"Star", "Moon"}));
    EXPECT_EQ(panel->built, 0);
    screen.runtime.loop.runFor(100);
    // One call for the whole list, not one for each picture.
    EXPECT_EQ(panel->built, 1);
    EXPECT_EQ(panel->getBitmapDataResource("Star").width(), 3);

    const auto icon = makeView("icon");
    panel->setName("panel");
    panel->addChild(icon);
    // The icon has loaded nothing itself, so the search goes up to its parent.
    EXPECT_EQ(icon->getResourceOwner("Moon")->height(), 2);
    EXPECT_FALSE(icon->getResourceOwner("Sun"));

    panel->loadResources(pictures("ui2d/", {"Star"}), {panel.get(), &Panel::onOther});
    EXPECT_EQ(panel->built, 101);  // already loaded, so the callback was called immediately

    panel->loadResources(pictures("ui2d/", {"Sun"}));  // a missing picture is replaced by an empty one
    screen.runtime.loop.runFor(100);
    EXPECT_EQ(panel->built, 102);
    // A missing table isn't replaced as a picture is: the load fails, and the view never hears
    // that it is complete.
    panel->loadResources({{"sky", "assets/ui2d/sky.json"}});
    screen.runtime.loop.runFor(100);
    EXPECT_EQ(panel->built, 102);
    EXPECT_EQ(screen.runtime.takeErrors().size(), 2u);
}

TEST(UIView, PrintsItsTree) {
    Screen screen;
    const auto panel = makeView("panel", {10, 20, 300, 200}, 6), icon = makeView("icon", {5, 5, 32, 32});
    // A hidden view still appears in the printed tree, marked at the end of its line.
    icon->setVisible(false);
    panel->addChild(icon);
    screen.window().addChild(panel);
    EXPECT_EQ(screen.window().tree(),
              "window UIWindow (x=0, y=0, w=1024, h=640) layer 2\n"
              "  panel UIViewContainer2D (x=10, y=20, w=300, h=200) layer 6\n"
              "    icon UIViewContainer2D (x=5, y=5, w=32, h=32) layer 2 hidden\n");
}

TEST(UIView, LetsTouchesFallThroughAScreenOfQuads) {
    Screen screen;
    // Layer 1 puts this view under the page, although it is added to the window later.
    const auto below = makeView("below", {0, 0, 200, 200}, 1);
    const auto page = makeView<UISprite>("page", {0, 0, 1024, 640});
    const auto panel = makeView<UIViewContainer>("panel", {100, 100, 100, 100});
    page->addChild(panel);
    panel->addChild(makeView("late", {0, 0, 50, 50}));
    panel->addChild(makeView("later", {20, 0, 50, 50}));
    screen.window().addChild(page);
    screen.window().addChild(below);
    // The page covers this point but shows nothing there, so the touch falls through. Inside the
    // panel, (180, 180) misses both children and hits the panel itself, while (130, 110) lies in
    // both and goes to the one added last.
    EXPECT_EQ(screen.hit(50, 50), "below");
    EXPECT_EQ(screen.hit(180, 180), "panel");
    EXPECT_EQ(screen.hit(110, 110), "late");
    EXPECT_EQ(screen.hit(130, 110), "later");
    EXPECT_EQ(screen.hit(500, 500), "window");
    // Also takes the panel's children out of the test, so the same point now reaches the view
    // below.
    panel->setTouchable(false);
    EXPECT_EQ(screen.hit(130, 110), "below");

    struct : Tracked {
    } player;
    // Without a listener for the keyboard, the window itself receives the keys. The page takes
    // over as soon as it has one.
    EXPECT_EQ(screen.window().keyBoardTest(), &screen.window());
    page->addEventListener("keyboard", &player, [](UIEvent&) {});
    EXPECT_EQ(screen.window().keyBoardTest(), page.get());
}

TEST(UIView, RecoversFromARefreshThatFailsAndTellsOfItOnce) {
    struct Row : UIViewContainer2D {
        bool isNonsense = true;
        int shown = 0;
        void refresh() override {
            // The exception must not leave `refreshTree`: it becomes one reported error, and the
            // row is asked again at the next refresh.
            if (isNonsense) throw Error("an unknown tank");
            ++shown;
        }
    };
    Screen screen;
    const auto row = makeView<Row>("row");
    screen.window().addChild(row);
    screen.window().refreshTree();
    EXPECT_EQ(screen.runtime.takeErrors().size(), 1u);
    row->isNonsense = false;
    screen.window().refreshTree();
    EXPECT_EQ(row->shown, 1);
}
