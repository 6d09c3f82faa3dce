/*
 * Lays out a FlowList with a FlowView and checks the lines, their positions and the taps on links.
 * The tests change the items through the list, and the view takes the changes over in compose(),
 * so they compose again before they look at the lines.
 */
#include "runtime/text/Flow.h"

#include <gtest/gtest.h>

#include "runtime/display/Shape.h"
#include "runtime/display/Stage.h"

namespace {

struct FlowTest : testing::Test {
    Stage stage;
    FlowView view;
    const Ref<FlowList> list = make<FlowList>();
    int taps = 0;

    FlowTest() {
        view.width = 300;
        view.setList(list);
        stage.root->add(view.group);
    }
    // The text is a link that removes its own item. It looks the item up by its id at the time of
    // the tap, since other items may have shifted its index.
    Ref<FlowItem> item(const std::string& id, const std::string& text) {
        auto link = make<FlowLink>();
        link->spans = {{text, {.size = 20}}};
        link->onTap = [this, id] {
            ++taps;
            for (size_t i = 0; i < list->items().size(); ++i) {
                if (list->items()[i]->id == id) return list->removeAt(i);
            }
        };
        return make<FlowItem>(FlowItem{id, 15, {{.children = {link}}}});
    }
    void press(double x, double y, PointerEvent::Phase phase) {
        stage.pointer({PointerEvent::Kind::Mouse, phase, 0, x, y});
    }
};

TEST_F(FlowTest, KeepsItsLinesWhenAnItemComesInAtTheTop) {
    list->add(item("old", "An older message that is long enough for two lines"));
    view.compose();
    ASSERT_EQ(view.lines().size(), 2u);
    // The item's 15 units of space belong to its first line only.
    EXPECT_DOUBLE_EQ(view.lines()[0].height, view.lines()[1].height + 15);
    const Ref<Node> first = view.group->child(0);
    const double before = first->y, height = view.contentHeight();

    list->insert(0, item("new", "Newer"));
    view.compose();
    double sum = 0;
    for (const auto& line : view.lines()) {
        EXPECT_DOUBLE_EQ(line.top, sum);
        sum += line.height;
    }
    EXPECT_DOUBLE_EQ(sum, view.contentHeight());
    EXPECT_EQ(view.lines()[0].itemId, "new");
    EXPECT_EQ(view.group->child(1), first);  // the line was not laid out again
    // The old line moves down by exactly as much as the content has grown.
    EXPECT_DOUBLE_EQ(first->y - before, view.contentHeight() - height);

    // The paragraph is changed in place, without a call to the list, and compose() must still
    // notice. The old item now takes three lines, which makes four with the new one.
    list->items()[1]->paragraphs[0].children.push_back(FlowSpan{" and now for a third one", {.size = 20}});
    view.compose();
    EXPECT_EQ(view.lines().size(), 4u);
}

TEST_F(FlowTest, TapsALinkAcrossACompose) {
    list->add(item("tapped", "Tap me"));
    view.compose();
    const double y = view.lines()[0].height - 5;
    press(10, y, PointerEvent::Phase::Down);
    list->add(item("other", "Something else"));
    view.compose();
    // The press began before the second compose(), and its release must still count as a tap on
    // the same link.
    press(10, y, PointerEvent::Phase::Up);
    EXPECT_EQ(taps, 1);
    ASSERT_EQ(list->items().size(), 1u);
    view.compose();
    press(250, y, PointerEvent::Phase::Down);
    press(250, y, PointerEvent::Phase::Up);
    EXPECT_EQ(taps, 1);  // the press beside the words was ignored
}

TEST_F(FlowTest, StandsAWidePictureAloneOnItsLine) {
    auto wide = make<Shape>();
    wide->beginFill(0);
    wide->rect(0, 0, 400, 50);
    list->add(make<FlowItem>(FlowItem{
        "",
        0,
        {{.children = {FlowSpan{"Before ", {}}, make<FlowImage>(FlowImage{wide}), FlowSpan{"after", {}}}}}}));
    view.compose();
    // The picture is 400 wide and the view only 300, so the words before and after it get lines of
    // their own.
    ASSERT_EQ(view.lines().size(), 3u);
    EXPECT_DOUBLE_EQ(view.lines()[1].height, 50);
    // The picture's lower edge, at 50 in its own coordinates, must meet the top of the next line.
    EXPECT_DOUBLE_EQ(view.group->fromStage(wide->toStage({0, 50})).y, view.lines()[2].top);
}

}  // namespace
