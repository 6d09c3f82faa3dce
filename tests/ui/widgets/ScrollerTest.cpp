/*
 * Plays finger positions into a bare Scroller, frame by frame, and compares the scroll positions
 * and events that come out. List drives the clock, the touch calls and the updates in a fixed
 * order, and its listeners sum the reported distances and write down the event names. The first
 * test goes through a table of gestures with expected positions. The others cover taps and drags,
 * shifts during a movement, pages, and stopping in the middle of a glide.
 */
#include "ui/widgets/Scroller.h"

#include <gtest/gtest.h>

#include "tests/ui/Screen.h"

namespace {

using Fingers = std::vector<std::optional<double>>;  // one position per frame; none: the finger is lifted

// The first position is the start itself, so move(300, -20, 10) ends at 120 after nine steps, not
// ten.
Fingers move(double from, double step, int frames) {
    Fingers places;
    for (int i = 0; i < frames; ++i) places.push_back(from + step * i);
    return places;
}
Fingers operator+(Fingers first, const Fingers& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

// A list with a height of 400 pixels and frames of 16 ms.
struct List : Tracked {
    Screen screen;
    Scroller scroller;
    std::string heard;
    double moved = 0;  // the sum of the distances that the scroller has reported
    bool down = false;

    explicit List(double content = 4000) {
        scroller.init(Box{0, 0, 400, 400}, Box{0, 0, 400, content}, 0, 10);
        scroller.addEventListener(UIEvent::VERTICAL_SCROLL, this, &List::onScroll);
        for (const auto type : {UIEvent::BEGIN_INTERACTION, UIEvent::END_INTERACTION,
                                UIEvent::SCROLL_COMPLETE, UIEvent::VERTICAL_LOOPED})
            scroller.addEventListener(type, this, &List::onEvent);
    }
    void onScroll(UIEvent& event) { moved += std::any_cast<double>(event.data); }
    void onEvent(UIEvent& event) { heard += std::string(event.type) + " "; }

    // Turns a position, or its absence, into the matching touch call by comparing it with the
    // previous frame: the first position begins a touch, later ones move it, and the first frame
    // without one ends it. The clock advances before the touch call and the scroller updates after
    // it, so a touch already carries the time of its own frame.
    void frame(std::optional<double> finger = {}) {
        screen.runtime.clock.advance(16);
        if (finger && !down) scroller.onTouchBegan(50, *finger);
        if (finger && down) scroller.onTouchMoved(50, *finger);
        if (!finger && down) scroller.onTouchEnd();
        // This may change only after the three checks above, or a new touch would count as begun
        // and moved in the same frame.
        down = finger.has_value();
        screen.window().update(0.016);
        scroller.update();
    }
    void play(const Fingers& fingers) {
        for (const auto& finger : fingers) frame(finger);
    }
    void rest() {
        for (int i = 0; i < 300; ++i) frame();
    }
};

}  // namespace

// The expected positions were calculated without the scroller's formulas.
TEST(Scroller, FollowsGlidesAndSpringsBack) {
    // Frames after which the position is compared. The step that turns a touch into a drag does
    // not scroll: in "flung" the finger has gone 100 by frame 5, but the list 80. In "slow" it
    // takes three steps of 4, so 36 at frame 9 gives 24. Beyond an end the list follows at 0.33 of
    // the way: in "pulled beyond its start" 72 - 16 = 56 gives 18.48.
    const int frames[]{1, 5, 9, 12, 20, 40, 80, 160};
    const struct {
        const char* name;
        Fingers fingers;
        std::vector<double> positions;
        double content = 4000;
        void (*set)(Scroller&) = [](Scroller&) {};
    } cases[]{
        {"slow", move(300, -4, 10), {0, 8, 24, 36.336, 64.011, 105.441, 120.715, 120.715}},
        {"flung", move(300, -20, 10), {0, 80, 160, 193.06, 273.104, 426.282, 575.889, 603.613}},
        {"flung hard", move(300, -80, 10), {0, 320, 640, 667.955, 737.462, 881.282, 1060.502, 1149.368}},
        {"held still before its end", move(300, -20, 5) + move(220, 0, 5), {0, 60, 60, 60, 60, 60, 60, 60}},
        {"pulled beyond its start", move(100, 8, 10), {0, -7.92, -18.48, -9.462, -0.35, 0, 0, 0}},
        {"flung beyond its end", move(300, -20, 10), {0, 80, 160, 229.42, 305.833, 300.003, 300, 300}, 700},
        {"caught and flung back",
         move(300, -20, 8) + Fingers(3) + move(100, 5, 8),
         {0, 80, 142.23, 148.06, 110.338, 54.047, 20.103, 19.645}},
        {"on a screen of two pixels a unit",
         move(300, -20, 10),
         {0, 80, 160, 201.179, 298.648, 472.648, 605.539, 613.603},
         2000,
         [](Scroller& s) {
             // In pixels this is the usual list again, 400 high with a content of 4000, so the
             // drag gives the same 80 and 160.
             s.init(Box{0, 0, 200, 200}, Box{0, 0, 200, 2000});
             s.screenAdapt(2, 2);
         }},
        {"at a third of the finger's way",
         move(300, -20, 10),
         {0, 26.667, 53.333, 86.394, 166.437, 319.615, 469.223, 496.946},
         4000,
         [](Scroller& s) { s.setVerticalScrollOffsetV(3); }},
        {"turned by a page",
         move(300, -20, 10),
         {0, 80, 160, 257.751, 383.052, 400, 400, 400},
         4000,
         [](Scroller& s) { s.snapToPages = true; }},
        {"too slow to turn the page",
         move(300, -20, 8) + move(160, 0, 6),
         {0, 80, 120, 120, 1.951, 0, 0, 0},
         4000,
         [](Scroller& s) { s.snapToPages = true; }},
        {"round and round",
         move(100, 20, 10),
         {0, 720, 640, 608.429, 531.99, 385.711, 242.842, 216.367},
         1200,
         [](Scroller& s) { s.setVerticalLooped(true); }},
    };
    // In the case with a third of the way only the drag is divided, 160 / 3 = 53.333; the glide
    // adds the same 443.613 as in "flung". A page is 400 high, so a slow drag of 120 falls back to
    // 0. The looped list wraps at 1200 - 400 = 800, which makes 720 out of a pull of 80 beyond its
    // start.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        List list(c.content);
        c.set(list.scroller);
        std::vector<double> positions;
        // Runs up to and including the last frame of the table, which must therefore stay in
        // ascending order. Once the gesture is used up, the finger counts as lifted.
        for (int i = 0; i <= std::end(frames)[-1]; ++i) {
            list.frame(i < std::ssize(c.fingers) ? c.fingers[i] : std::nullopt);
            if (std::ranges::find(frames, i) != std::end(frames))
                positions.push_back(list.scroller.verticalScrollPosition());
        }
        for (size_t i = 0; i < positions.size(); ++i) EXPECT_NEAR(positions[i], c.positions[i], 0.001) << i;
        list.rest();
        // Reported distances have the opposite sign of the position, and the sum must hold for the
        // looped list too, so its wrap has to be reported as well.
        EXPECT_NEAR(list.moved, -list.scroller.verticalScrollPosition(), 0.001);
        EXPECT_TRUE(list.scroller.isStopped());
        EXPECT_EQ(list.scroller.horizontalScrollPosition(), 0);
    }
}

TEST(Scroller, TellsADragFromATap) {
    List list;
    // Nine units in all: enough to count as a movement, too little for a drag.
    list.play(move(300, -1, 10));
    EXPECT_TRUE(list.scroller.verticalHappened());
    EXPECT_FALSE(list.scroller.verticalDragHappened());
    list.rest();
    // A touch that never became a drag ends without having begun an interaction, and nothing has
    // to come to rest.
    EXPECT_EQ(std::exchange(list.heard, ""), "endInteraction ");
    list.play(move(300, -20, 10));
    EXPECT_TRUE(list.scroller.verticalDragHappened());
    EXPECT_FALSE(list.scroller.horizontalHappened());
    EXPECT_FALSE(list.scroller.isStopped());
    list.rest();
    EXPECT_EQ(std::exchange(list.heard, ""), "beginInteraction endInteraction scrollComplete ");
    // The glide ends near 603.6, which is 1.51 pages of 400 and counts as page 2.
    EXPECT_EQ(list.scroller.verticalPageIndex(), 2);

    list.scroller.setVerticalScrollPolicy(Scroller::SCROLL_POLICY_OFF);
    list.play(move(300, -20, 10));
    list.rest();
    EXPECT_EQ(list.heard, "endInteraction ");
}

TEST(Scroller, ShiftsWhatIsUnderWayWhenRowsComeInAbove) {
    List list;
    // The shift has to move the target of the throw as well: 200 + 40 = 240.
    list.scroller.throwTo({}, 200, 0.5);
    list.play(Fingers(5));
    list.scroller.changeVerticalScrollPosition(40);
    list.rest();
    EXPECT_DOUBLE_EQ(list.scroller.verticalScrollPosition(), 240);
    list.play(move(300, -20, 5));
    const double before = list.scroller.verticalScrollPosition();
    list.scroller.changeVerticalScrollPosition(40);
    // The finger stays where the last step left it, at 220, so the whole difference must come from
    // the shift and must survive the next touch call.
    list.frame(220);
    EXPECT_DOUBLE_EQ(list.scroller.verticalScrollPosition(), before + 40);
}

TEST(Scroller, GoesToPagesAndPositions) {
    List list;
    list.scroller.init(Box{0, 0, 250.7, 400}, Box{0, 0, 2507, 4000}, 10, 10);
    list.scroller.setToPage(2);
    // Two pages of 250.7 are 501.4, and the position comes out as a whole number. Rounding the
    // page width first would give 500 or 502.
    EXPECT_EQ(list.scroller.horizontalScrollPosition(), 501);
    list.scroller.throwToPage(-1, 3);
    // The index names the target page at once, before the first frame of the movement.
    EXPECT_EQ(list.scroller.verticalPageIndex(), 3);
    list.rest();
    EXPECT_DOUBLE_EQ(list.scroller.verticalScrollPosition(), 1200);
    // A position that is not a number is refused before it can replace the old one.
    EXPECT_THROW(list.scroller.setVerticalScrollPosition(std::nan("")), Error);
    EXPECT_DOUBLE_EQ(list.scroller.verticalScrollPosition(), 1200);
}

TEST(Scroller, IsAtRestWhereItIsSentInTheMiddleOfAGlide) {
    List list;
    list.play(move(300, -20, 10) + Fingers(3));
    EXPECT_FALSE(list.scroller.isStopped());
    list.scroller.resetPosition();
    EXPECT_TRUE(list.scroller.isStopped());
    // Further frames show that the interrupted glide does not go on from the new position.
    list.rest();
    EXPECT_EQ(list.scroller.verticalScrollPosition(), 0);
}

// The finger stops the list, and is lifted again before the next frame.
TEST(Scroller, ComesToRestAfterTheShortestCatch) {
    List list;
    list.play(move(300, -20, 10) + Fingers(3));
    // Calls the scroller directly instead of through frame(), so that no update comes between
    // touch and lift.
    list.scroller.onTouchBegan(50, 100);
    list.scroller.onTouchEnd();
    EXPECT_TRUE(list.scroller.isStopped());
    // The first two events belong to the fling. Its glide was caught and never completed, so
    // scrollComplete comes once, after the second lift.
    EXPECT_EQ(list.heard, "beginInteraction endInteraction endInteraction scrollComplete ");
}
