/*
 * Checks that a page can destroy itself from within its own callbacks. For each place, the first
 * test builds a page that closes there, triggers that callback and then lets frames and timers run
 * on, so that later calls would meet the closed page. Page::reach does the closing, and puts
 * another page in its place. The second test checks that disposing of a page cancels a timer bound
 * to it.
 */
#include <gtest/gtest.h>

#include "tests/ui/Screen.h"
#include "ui/animation/Juggler.h"
#include "ui/input/InputController.h"
#include "ui/widgets/Scroller.h"

// Screens close, replace and destroy themselves inside each kind of callback. The sanitizers detect errors.
namespace {

struct Page : UIViewContainer2D {
    std::string closesIn;
    // On the heap, so that sanitizers detect if it is read after the page's end.
    std::string text = std::string(100, 'x');
    Scroller scroller;

    // Closes the page if this is the chosen place. The check of disposed() makes it happen once,
    // though places such as "update" are reached again and again.
    void reach(const char* place) {
        if (closesIn != place || disposed()) return;
        views().destoryThisDialog(this);
        const auto next = makeView("next", {0, 0, 100, 100}, 6);
        views().createThisDialog(next);
        // From here on the page uses its own members after its end, as the rest of a callback
        // would. This works only if the object outlives the call that destroyed it.
        EXPECT_EQ(text.size(), 100u);
        EXPECT_EQ(find("button"), nullptr);
        setWidth(width() + 1);
        updatePrimitive();
    }
    void update(double dt) override {
        reach("update");
        UIViewContainer2D::update(dt);
        reach("after update");
    }
    void resized(double width, double height) override {
        reach("resized");
        UIViewContainer2D::resized(width, height);
    }
    void screenAdapt(double ws, double hs) override {
        UIViewContainer2D::screenAdapt(ws, hs);
        // The base class runs first here, and a page outside a window is left alone, because there
        // is nothing to close it from.
        if (window()) reach("screenAdapt");
    }
    void onloadResourcesCompleted() override {
        reach("files");
        UIViewContainer2D::onloadResourcesCompleted();
    }
    void process() override {
        reach("process");
        UIViewContainer2D::process();
    }
    void dispose() override {
        // The scroller is a member and not a child, so the base class does not dispose of it.
        scroller.dispose();
        UIViewContainer2D::dispose();
    }
    void onTouch(UITouchEvent& event) {
        if (event.getTouch(this, UITouchPhase::ENDED)) reach("touch");
    }
    void onShown() { reach("shown"); }
    void onTimer() { reach("timer"); }
    void onTween() { reach("tween"); }
    void onDelayedCall() { reach("delayed call"); }
    void onScroll() { reach("scroll"); }
    void onFiles() { reach("files of its own"); }
    void onReady() { reach("waiting"); }
    void never() { ADD_FAILURE() << "called after its end"; }
};

// Closes the page that contains it during its own update.
struct Button : UIViewContainer2D {
    void update(double dt) override {
        UIViewContainer2D::update(dt);
        // The cast gives null once the button has lost its parent, which happens to the remaining
        // buttons when the first one has closed the page.
        if (auto* page = dynamic_cast<Page*>(parent())) page->reach("update of a child");
    }
    void dispose() override {
        UIViewContainer2D::dispose();
        EXPECT_TRUE(disposed());
    }
};

}  // namespace

TEST(Closing, IsSafeInEveryCallback) {
    for (const char* place : {"update", "after update", "update of a child", "resized", "screenAdapt",
                              "files", "files of its own", "process", "touch", "shown", "timer", "waiting",
                              "tween", "delayed call", "scroll"}) {
        SCOPED_TRACE(place);
        Screen screen;
        screen.runtime.files.app["assets/ui2d/Star.png"] = Image(1, 1).png();
        // Returns a plain pointer and lets the local reference go, so the window alone keeps the
        // page alive. Otherwise `life` could not show that the page has been freed.
        auto* page = [&] {
            const auto made = makeView<Page>("page", {0, 0, 100, 100}, 6);
            // The buttons on both sides test that the parent's loop over its children survives
            // their removal in the middle of an update.
            for (const char* name : {"before", "button", "after"}) made->addChild(makeView<Button>(name));
            made->closesIn = place;
            made->addEventListener("touch", made.get(), &Page::onTouch);
            made->displayComplete.add(made.get(), &Page::onShown);
            screen.manager().createThisDialog(made);
            return made.get();
        }();
        const Weak<Page> life(page);
        // Tests `life` first, so that a step is skipped if the page has already closed.
        const auto at = [&](const char* here) { return life && std::string_view(place) == here; };

        // Due after 10 ms and thus within the 20 ms run below, where the "timer" case closes the
        // page.
        screen.runtime.loop.after(10, Callback<>(page, &Page::onTimer));
        if (life) page->loadResources(pictures("ui2d/", {"Star"}));
        // Set before the loop runs, so that it is in place when the files have loaded.
        if (at("files of its own")) page->onloadResourcesCompletedCallback = {page, &Page::onFiles};
        screen.runtime.loop.runFor(20);
        if (at("touch")) {
            InputController::instance()->setStage(&screen.runtime.stage);
            // Pressing and releasing at (50, 50) hits the middle of the 100 by 100 page. The
            // release gives the ENDED phase that onTouch waits for.
            for (const auto phase : {PointerEvent::Phase::Down, PointerEvent::Phase::Up})
                screen.runtime.stage.pointer({PointerEvent::Kind::Mouse, phase, 0, 50, 50});
            InputController::instance()->update(0);
        }
        Juggler& juggler = screen.window().juggler();
        // 0.01 seconds are less than a frame, so the two frames below are enough to reach the
        // tween's callback.
        if (at("tween")) juggler.tween(page, 0.01, {{"x", 9}, {"y", 9}})->onUpdate = {page, &Page::onTween};
        if (at("delayed call")) juggler.delayCall({page, &Page::onDelayedCall}, 0.01);
        if (at("scroll")) {
            page->scroller.addEventListener(UIEvent::VERTICAL_SCROLL, page, &Page::onScroll);
            page->scroller.throwTo({}, 100, 0.01);  // scrolls beyond the end, so that it would spring back
        }
        if (at("process")) page->process();
        if (at("waiting")) screen.manager().createWaitingResource({page, &Page::onReady});
        if (at("resized")) screen.window().resized(800, 600);
        if (at("screenAdapt")) screen.viewport.resize(800, 600);
        // This timer is still pending when the page closes in one of the frames below. The run of
        // 2000 ms passes its time, so a callback that outlived its page would show up.
        if (life) screen.runtime.loop.after(1000, Callback<>(page, &Page::onTimer));
        screen.frame();
        screen.frame();
        screen.runtime.loop.runFor(2000);
        // The page must be freed and not merely hidden, and its successor must have taken its
        // place in the window.
        EXPECT_FALSE(life);
        EXPECT_EQ(screen.window().children()["page"], nullptr);
        EXPECT_NE(screen.window().children()["next"], nullptr);
    }
}

TEST(Closing, EndsWhatWasStillToCome) {
    Screen screen;
    const auto page = makeView<Page>("page");
    screen.runtime.loop.after(10, Callback<>(page.get(), &Page::never));
    screen.window().addChild(page);
    // The local reference still holds the page, so it is dispose() and not the object's
    // destruction that has to cancel the timer.
    page->dispose();
    screen.runtime.loop.runFor(20);
    EXPECT_TRUE(screen.window().children().empty());
}
