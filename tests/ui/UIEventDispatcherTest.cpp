/*
 * Checks in which order listeners are called, what happens when they change the list during an
 * event, and how events rise through parent views. A Listener writes down what it hears, and its
 * `then` lets a test act in the middle of a dispatch.
 */
#include "ui/core/UIEventDispatcher.h"

#include <gtest/gtest.h>

#include "tests/ui/Screen.h"

namespace {

struct Note : UIEvent {
    explicit Note(int number) : UIEvent("note", true), number(number) {}
    int number;
};

// Its methods have the three shapes a listener can take: without an event, with the base class,
// and with the event's own class.
struct Listener : Tracked {
    std::string heard;
    std::function<void(UIEvent&)> then = [](UIEvent&) {};
    void plain() { heard += "plain "; }
    void event(UIEvent& event) {
        heard += std::string(event.type) + " ";
        then(event);
    }
    void note(Note& note) { heard += std::to_string(note.number) + " "; }
};

}  // namespace

TEST(UIEventDispatcher, CallsListenersOfEveryShapeOnceInTheirOrder) {
    UIEventDispatcher scroller;
    Listener listener;
    scroller.addEventListener("note", &listener, &Listener::plain);
    scroller.addEventListener("note", &listener, &Listener::event);
    scroller.addEventListener("note", &listener, &Listener::note);
    // The same method of the same object is already registered, so this adds nothing: "plain" is
    // heard once, in its first place.
    scroller.addEventListener("note", &listener, &Listener::plain);
    Note seven(7);
    scroller.dispatchEvent(seven);
    EXPECT_EQ(listener.heard, "plain note 7 ");
    EXPECT_EQ(seven.toString(), "[Note type=\"note\" bubbles=true]");

    scroller.removeEventListener("note", &listener, &Listener::plain);
    listener.heard.clear();
    scroller.dispatchEvent(seven);
    EXPECT_EQ(listener.heard, "note 7 ");
}

TEST(UIEventDispatcher, LetsListenersComeAndGoForTheNextEvent) {
    UIEventDispatcher scroller;
    Listener first, second, third;
    // Runs while the list is being walked. The twenty additions come from one lambda expression
    // and count as a single listener, so `third` hears "new " once at the second event.
    first.then = [&](UIEvent&) {
        scroller.removeEventListener("move", &second, &Listener::event);
        for (int i = 0; i < 20; ++i)
            scroller.addEventListener("move", &third, [&](UIEvent&) { third.heard += "new "; });
    };
    scroller.addEventListener("move", &first, &Listener::event);
    scroller.addEventListener("move", &second, &Listener::event);
    scroller.dispatchEventWith("move");
    // Removed during this event, `second` still hears it, but no later one.
    EXPECT_EQ(second.heard, "move ");
    EXPECT_EQ(third.heard, "");
    scroller.dispatchEventWith("move");
    EXPECT_EQ(second.heard, "move ");
    EXPECT_EQ(third.heard, "new ");
}

TEST(UIEventDispatcher, BubblesAlongTheChainThatStoodAtTheStart) {
    Screen screen;
    const auto panel = makeView("panel"), button = makeView("button");
    screen.window().addChild(panel);
    panel->addChild(button);
    Listener onButton, onPanel, onWindow;
    button->addEventListener("note", &onButton, &Listener::event);
    panel->addEventListener("note", &onPanel, &Listener::event);
    screen.window().addEventListener("note", &onWindow, &Listener::event);

    // The button leaves the panel before the event has risen, yet the panel and the window must
    // still hear it.
    onButton.then = [&](UIEvent&) { button->removeFromParent(); };
    button->dispatchEventWith("note", true);
    EXPECT_EQ(onPanel.heard + onWindow.heard, "note note ");

    panel->addChild(button);
    onButton.then = [](UIEvent& event) { event.stopsPropagation = true; };
    button->dispatchEventWith("note", true);
    // Still the "note " of the first event, since the second one stopped at the button.
    EXPECT_EQ(onPanel.heard, "note ");
}
