/*
 * Checks how a scrolling list keeps its place when messages come and go, and how it follows a
 * finger. New messages enter at index 0 and old ones leave at the end. After each change of the
 * list, updateText() or updateTextRemoved() has to be called before the position is right again.
 */
#include "ui/widgets/text/UITextArea2D.h"

#include <gtest/gtest.h>

#include "tests/ui/widgets/Finger.h"

namespace {

// A chat channel on a screen with two pixels per layout unit. Each message is 50 layout units high.
struct Channel : Screen {
    const Ref<FlowList> list = make<FlowList>();
    Ref<UITextArea2D> area;

    Channel() : Screen(2048, 1280) {
        area = viewFrom<UITextArea2D>(R"(<view name="area" x="10" y="20"/>)", *this);
        area->init(300, 200, list);
        for (int i = 0; i < 20; ++i) list->add(message());
        EXPECT_EQ(area->updateText(), 0);
    }
    static Ref<FlowItem> message() {
        auto item = make<FlowItem>();
        item->paragraphs = {{.lineHeight = 50, .children = {FlowSpan{"Hello", {.size = 20}}}}};
        return item;
    }
    // The scroller counts in pixels, hence the factor of two here and in scrollTo().
    double position() const { return area->scroller().verticalScrollPosition() / 2; }
    void scrollTo(double y) const { area->scroller().setVerticalScrollPosition(y * 2); }
};

}  // namespace

TEST(UITextArea2D, KeepsTheReadersPlace) {
    Channel channel;
    struct Case {
        double from, afterNew, afterRemoved;
    };
    // The list is scrolled almost to its start, to its middle, and to its end.
    for (const auto& [from, afterNew, afterRemoved] : {Case{30, 30, 30}, {400, 450, 450}, {800, 850, 800}}) {
        // Twenty messages of 50 units in a window of 200 can scroll to 800, and to 850 after the
        // insertion. So 400 becomes 450, which shows the same messages. Removing the last one
        // brings 850 back to 800 but leaves 450.
        channel.scrollTo(from);
        channel.list->insert(0, Channel::message());
        channel.area->updateText();
        EXPECT_EQ(channel.position(), afterNew);
        EXPECT_EQ(channel.area->cc().group->y, -afterNew);
        channel.list->removeAt(20);
        channel.area->updateTextRemoved();
        EXPECT_EQ(channel.position(), afterRemoved);
    }
}

TEST(UITextArea2D, FollowsTheFingerUntilADialogOpens) {
    Channel channel;
    Finger finger(channel);
    finger.down({100, 300});
    finger.move({0, -20}, 5);
    EXPECT_TRUE(channel.area->dragHappened());
    const double dragged = channel.position();
    EXPECT_GT(dragged, 20);
    channel.manager().createThisDialog(makeView("dialog", {0, 0, 100, 100}, 6));
    channel.frame();
    finger.move({0, -20}, 5);
    // The open dialog ends the drag, so the second movement must add less than 50 units.
    EXPECT_LT(channel.position(), dragged + 50);
    channel.area->moveToHead();
    EXPECT_EQ(channel.position(), 0);
    EXPECT_TRUE(channel.area->isAtFront());
}
