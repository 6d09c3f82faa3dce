/*
 * Checks the tree of display nodes: how sizes and bounds follow from the content, how children
 * change places, how a pointer press becomes a click, and how a clip advances. The click tests
 * send a press and a release to a Stage, and handlers append their names to one string, so that
 * its text shows who was called and in which order. Errors thrown by handlers are collected by the
 * TestRuntime instead of ending the test.
 */
#include <gtest/gtest.h>

#include "runtime/base/Error.h"
#include "runtime/base/Json.h"
#include "runtime/display/Display.h"
#include "runtime/display/Stage.h"
#include "tests/TestRuntime.h"

namespace {

// With an alpha of 0 the shape is invisible but still has an area, which the click tests need.
Ref<Shape> rect(double x, double y, double width, double height, double alpha = 1) {
    auto shape = make<Shape>();
    shape->beginFill(0xFFFFFF, alpha);
    shape->rect(x, y, width, height);
    shape->endFill();
    return shape;
}

TEST(Node, TakesItsSizeFromTheUnscaledContentAndKeepsBeingMirrored) {
    auto group = make<NodeGroup>();
    group->setWidth(10);  // has no effect, since the group is empty
    EXPECT_EQ(group->scaleX, 1);

    group->add(rect(10, 0, 40, 20));
    auto hidden = rect(50, 0, 30, 20);
    hidden->visible = false;
    group->add(hidden);
    // The hidden shape counts, too: the content reaches from 10 to 80.
    EXPECT_EQ(group->width(), 70);

    group->scaleX = -1;
    // A width of 0 makes the scale 0, which has no sign of its own. The group must still be
    // mirrored when it gets a width again: 140 / 70 gives a scale of -2.
    for (const double width : {0.0, 35.0, 0.0, 140.0}) {
        group->setWidth(width);
        EXPECT_EQ(group->width(), width);
    }
    EXPECT_EQ(group->scaleX, -2);
    group->rotation = 90;
    // The content spans 10 to 80 by 0 to 20. Scaled by -2 it spans -160 to -20 across, and the
    // quarter turn maps (x, y) to (-y, x).
    EXPECT_EQ(group->bounds(), (Box{-20, -160, 20, 140}));
}

TEST(NodeGroup, CountsPlacesAfterTheNodeHasLeftItsOldOne) {
    auto a = rect(0, 0, 1, 1), b = rect(0, 0, 1, 1), c = rect(0, 0, 1, 1);
    auto group = make<NodeGroup>(), other = make<NodeGroup>();
    for (const auto& node : {a, b, c}) group->add(node);
    // Once `a` has left, the order is b, c, so place 2 is the end. Counted before leaving, it
    // would be the place of `c`.
    group->insert(a, 2);
    EXPECT_EQ(group->indexOf(a.get()), 2);
    group->add(b);
    EXPECT_EQ(group->indexOf(b.get()), 2);
    other->add(group);
    // The group is already inside `other`, so this would close a circle of parents.
    EXPECT_ANY_THROW(group->add(other));
    // Without `c` only two nodes remain, so 2 is the last valid place.
    EXPECT_ANY_THROW(group->insert(c, 3));
    other->add(c);
    EXPECT_EQ(group->size(), 2u);
    EXPECT_EQ(c->parent(), other.get());
}

struct Clicks : testing::Test {
    TestRuntime runtime;
    Stage stage;
    std::string clicked;

    Ref<NodeGroup> zone(const char* name, const Ref<Node>& content) {
        auto group = make<NodeGroup>();
        group->add(content);
        group->onClick = [this, name] { clicked += name; };
        return group;
    }
    std::string click(double x, double y) { return press(x, y, x, y); }
    // Pressing and releasing at different places lets a test check that both ends must hit the
    // same node. The text is cleared first, so the result holds this press alone.
    std::string press(double x, double y, double toX, double toY) {
        clicked.clear();
        stage.pointer({PointerEvent::Kind::Mouse, PointerEvent::Phase::Down, 0, x, y});
        stage.pointer({PointerEvent::Kind::Mouse, PointerEvent::Phase::Up, 0, toX, toY});
        return clicked;
    }
};

// Imitates the world map: a land lies below a layer of labels that ignores clicks, and a zone has its own
// label. There is also a list, whose mask hides a part of a row.
TEST_F(Clicks, GoThroughDisabledLayersAndStopAtMasks) {
    auto land = zone("land ", rect(0, 0, 100, 100, 0));
    stage.root->add(land);

    auto labels = zone("never ", rect(0, 0, 50, 50));
    labels->inputSelf = labels->inputChildren = false;
    stage.root->add(labels);

    auto warZone = zone("zone ", rect(200, 0, 100, 100));
    auto name = zone("name ", rect(180, 40, 60, 10));
    // The label itself takes no clicks, but its content still does, and the click is passed on to
    // the zone around it.
    name->inputSelf = false;
    warZone->add(name);
    stage.root->add(warZone);

    auto window = make<NodeGroup>();
    window->add(zone("row ", rect(0, 200, 100, 300)));
    auto mask = rect(0, 0, 100, 50);
    mask->y = 200;
    window->add(mask);
    window->setMask(mask);
    stage.root->add(window);

    const struct {
        double x, y;
        const char* who;
    } cases[]{
        {75, 75, "land "},                  // transparent areas take clicks, too
        {25, 25, "land "},                  // the layer above the land ignores clicks
        {150, 50, ""},                      // there is nothing to click
        {190, 45, "zone "},                 // the zone's label, outside the zone itself
        {250, 45, "zone "},                 // the zone itself
        {50, 220, "row "},  {50, 260, ""},  // the mask hides the second place
    };
    for (const auto& [x, y, who] : cases) EXPECT_EQ(click(x, y), who) << x << "," << y;

    EXPECT_EQ(press(75, 75, 250, 45), "") << "a press that ends on another node is no click";
    // The point (150, 75) now lies at (75, 37.5) in the root, which is on the land.
    stage.root->scaleX = 2;
    EXPECT_EQ(click(150, 75), "land ");
}

TEST_F(Clicks, CountOnAllOfAButtonThatSinksWhilePressed) {
    // The pressed look begins at y = 4, so a click at y = 2 is on the button when it goes down but
    // no longer on the drawn shape when it is released.
    auto button = make<SimpleButton>(rect(0, 0, 50, 20), rect(0, 4, 50, 16));
    button->onClick = [this] { clicked += "button"; };
    stage.root->add(button);
    EXPECT_EQ(click(25, 2), "button");
}

TEST_F(Clicks, ReachEveryAncestorThatIsStillThere) {
    auto inner = zone("", rect(0, 0, 10, 10));
    auto middle = zone("middle ", inner), outer = zone("outer ", middle), all = zone("all ", outer);
    stage.root->add(all);
    // The error must not keep the click from the ancestors.
    inner->onClick = [&] {
        clicked += "inner ";
        throw Error("a handler's own trouble");
    };
    EXPECT_EQ(click(5, 5), "inner middle outer all ");
    EXPECT_EQ(runtime.takeErrors().size(), 1u);

    // Removing `outer` takes `middle` along. Neither is on the stage any more when its turn would
    // come, so only `all` is called.
    inner->onClick = [&] { outer->removeFromParent(); };
    EXPECT_EQ(click(5, 5), "all ");
}

TEST(Clip, StepsWithTheStageWhileItsLayersTurnByThemselves) {
    TestRuntime runtime;
    Stage stage;
    const auto clip = make<Clip>(*Json::parse(R"({"frames": 4, "layers": [
        {"name": "light", "draw": [["fill", "FF0000"], ["rect", 0, 0, 10, 10]], "x": 5, "alpha": [[2, 0], [4, 1]]}]})"));
    const auto light = clip->layer("light");
    std::string seen;
    for (const int frame : {1, 3})
        clip->onFrame(frame, [&seen, frame] { seen += std::to_string(frame) + " "; });
    clip->onFrame(4, [&] { throw Error("an action's own trouble"); });
    light->eachFrame = [&] { light->rotation += 3; };
    stage.frame();
    EXPECT_EQ(seen, "") << "a clip that is not on the stage must not play";

    stage.root->add(clip);
    for (int i = 0; i < 5; ++i) stage.frame();  // shows the frames 1, 2, 3, 4 and 1 again
    EXPECT_EQ(seen, "1 3 1 ");
    EXPECT_EQ(runtime.takeErrors().size(), 1u);
    EXPECT_EQ(clip->frame(), 1);
    clip->goTo(3);
    EXPECT_TRUE(clip->playing());
    clip->stop();
    for (int i = 0; i < 5; ++i) stage.frame();
    EXPECT_EQ(clip->frame(), 3);
    // Frame 3 lies halfway between the keys at frame 2 with alpha 0 and frame 4 with alpha 1.
    EXPECT_EQ(light->alpha, 0.5);
    // Ten frames on the stage turn the layer by 3 degrees each, including the five after stop().
    // The frame before the clip was added doesn't count.
    EXPECT_EQ(light->rotation, 30);
}

}  // namespace
