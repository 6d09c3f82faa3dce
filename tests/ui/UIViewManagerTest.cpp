/*
 * Checks how the manager stacks pages, dialogs, loading and waiting views, and when it calls those
 * who wait. Most tests ask which view a touch in the middle of the window hits, since that shows
 * what lies on top and what is blocked. TestScreens supplies the views that the manager asks for,
 * and Requester notes the callbacks. Both write to a string, so that the order of calls can be
 * compared too.
 */
#include "ui/core/UIViewManager.h"

#include <gtest/gtest.h>

#include "runtime/base/Error.h"
#include "tests/ui/Screen.h"

namespace {

// Covers the whole window, so that views of this size compete for the same touch.
constexpr Box Whole{0, 0, 1024, 640};

Ref<UIView> dialog(const std::string& name, uint32_t layer = UIViewManager::DIALOG_LAYER) {
    return makeView(name, Whole, layer);
}

// Differs from a dialog in two ways: `haveDialog` doesn't count it, and it stays displayed when a
// dialog opens above it.
struct PopUp : UIViewContainer2D {
    bool staysBelowDialogs() const override { return true; }
};

struct TestScreens : Screens {
    std::string told;
    // Makes this object the one that the manager asks for views. Tests declare it before the
    // Screen, so it is destroyed after it.
    TestScreens() { setCurrent(this); }
    Ref<UIView> dialog(const DialogContent& content) override {
        // The leading colons are needed: a plain `dialog` would find this method and not the
        // function above.
        return ::dialog(content.contentKey, content.layer);
    }
    Ref<UIView> loadingBackground(LoadingBackground, uint32_t) override {
        // Layer 4 lies above the pages in layer 2 and the top bar in layer 3.
        return makeView("splash", Whole, 4);
    }
    Ref<LoadingBar> loadingBar(uint32_t uiMode, uint32_t) override {
        told += "bar " + std::to_string(uiMode) + " ";
        return makeView<LoadingBar>("bar", {0, 600, 1024, 40}, 4);
    }
    void playSound(const std::string& name) override { told += name + " "; }
    void unlockExcept() override { told += "unlocked "; }
};

struct Requester : Tracked {
    std::string told;
    void request() { told += "request "; }
    void files() { told += "files "; }
};

}  // namespace

TEST(UIViewManager, LetsTouchesThroughToTheLayerOnTop) {
    const TestScreens screens;
    Screen screen;
    UIViewManager& manager = screen.manager();
    const auto hit = [&] { return screen.hit(500, 300); };
    const auto page = makeView("page", Whole, 2), bar = makeView("topbar", Whole, 3);
    screen.window().addChild(page);
    EXPECT_EQ(hit(), "page");
    screen.window().addChild(bar);
    EXPECT_EQ(hit(), "topbar");
    // The bar in layer 3 takes the touch, but the manager still counts the page's layer as the
    // current one.
    EXPECT_EQ(manager.layer(), 2u);
    EXPECT_TRUE(manager.isEffectiveLayer(0));

    manager.createLoading(LoadingBackground::GamePlayLoadingUI, 1);
    EXPECT_EQ(hit(), "splash");
    manager.destoryLoading();

    const auto panel = makeView<PopUp>("panel", {100, 100, 100, 100}, UIViewManager::POP_LAYER);
    manager.createThisDialog(panel);
    EXPECT_EQ(hit(), "window");  // a touch beside the panel doesn't reach the views below
    EXPECT_EQ(screen.hit(150, 150), "panel");
    EXPECT_FALSE(manager.haveDialog());

    manager.createThisDialog(dialog("exit"));
    EXPECT_TRUE(panel->isDisplayed());
    EXPECT_EQ(hit(), "exit");
    const auto sure = dialog("sure");
    manager.createThisDialog(sure);
    EXPECT_EQ(hit(), "sure");
    // "exit" is hidden, but still the first view of the top layer.
    EXPECT_EQ(manager.topView()->name(), "exit");

    // The waiting view keeps touches from the dialogs, but a top dialog still opens above it.
    manager.createWaiting();
    EXPECT_EQ(hit(), "window");
    const auto top = manager.createTopDialog("lost", 1, "", "");
    EXPECT_EQ(hit(), "lost");
    manager.destoryThisDialog(top);
    manager.setWaitingPrepared();
    EXPECT_EQ(hit(), "sure");
    manager.destoryThisDialog(sure);
    EXPECT_EQ(hit(), "exit");  // visible again

    // Takes away the remaining dialog and the panel, but leaves the page and the bar, which were
    // added to the window directly.
    manager.clear();
    EXPECT_EQ(hit(), "topbar");
    EXPECT_EQ(screens.told, "bar 2 attention unlocked ");
}

TEST(UIViewManager, LeavesNothingDeadBehindALoadingOrADialogThatOpensAnother) {
    const TestScreens screens;
    Screen screen;
    UIViewManager& manager = screen.manager();
    manager.createLoading(LoadingBackground::SplashLoadingUI, 1);
    screen.window().addChild(makeView("page", Whole, 2));
    // This wait begins and ends while the loading view is up. Neither of the two may be left to
    // block the page.
    manager.createWaiting();
    manager.setWaitingPrepared();
    manager.destoryLoading();
    EXPECT_EQ(screen.hit(500, 300), "page");

    struct Chained : UIViewContainer2D {
        std::function<void()> next;
        void dismiss() override {
            UIViewContainer2D::dismiss();
            // Empties `next` before calling it, so that it can't run twice if `dismiss` is called
            // again.
            if (next) std::exchange(next, nullptr)();
        }
    };
    const auto first = makeView<Chained>("first", Whole, UIViewManager::DIALOG_LAYER);
    manager.createThisDialog(dialog("below"));
    manager.createThisDialog(first);
    // Opens a dialog while `first` is still being closed. The new one must end up on top, and not
    // "below", which would otherwise come back.
    first->next = [&] { manager.createThisDialog(dialog("second")); };
    manager.destoryThisDialog(first);
    EXPECT_EQ(screen.hit(500, 300), "second");
}

TEST(UIViewManager, DrawsScreensBelowAHigherDialog) {
    Screen screen;
    const auto order = [&] {
        std::string names;
        // Puts each child's place in the drawing order before its name. The children stand in the
        // order they were added, so "1exit 0page" means that the later page is drawn first, below
        // the dialog.
        for (const auto& child : screen.window().children())
            names += std::to_string(screen.window().group2D()->indexOf(child->group2D().get())) +
                     child->name() + " ";
        return names;
    };
    screen.manager().createThisDialog(dialog("exit"));
    const auto page = makeView("page");
    page->display();
    EXPECT_EQ(order(), "1exit 0page ");
}

TEST(UIViewManager, WaitsForRequestsAndFiles) {
    Screen screen;
    UIViewManager& manager = screen.manager();
    Requester requester;
    screen.runtime.files.app["assets/ui2d/Star.png"] = Image(1, 1).png();
    const auto page = makeView("page");

    // Two waits are open from here on, so "request" is due only after the second
    // `setWaitingPrepared`.
    manager.createWaiting({&requester, &Requester::request});
    manager.createWaiting();
    // Loading must begin before the wait for files, which would otherwise find nothing to wait for
    // and call back at once.
    page->loadResources(pictures("ui2d/", {"Star"}));
    manager.createWaitingResource({&requester, &Requester::files});
    screen.frame();
    manager.setWaitingPrepared();
    EXPECT_EQ(requester.told, "");
    screen.runtime.loop.runFor(100);
    screen.frame();
    EXPECT_EQ(requester.told, "files ");
    EXPECT_TRUE(manager.haveWaitingView());
    manager.setWaitingPrepared();
    EXPECT_EQ(requester.told, "files request ");
    EXPECT_FALSE(manager.haveWaitingView());

    manager.createWaitingResource({&requester, &Requester::files});  // nothing to load: calls back at once
    EXPECT_EQ(requester.told, "files request files ");
    manager.createWaiting({&requester, &Requester::request});
    // Ends the wait without its callback, so no further "request" is heard.
    manager.destoryWaiting();
    screen.frame();
    EXPECT_EQ(requester.told, "files request files ");
}

TEST(UIViewManager, LetsNobodyGoOnWhileAPageIsBeingBuilt) {
    // A part of the page waits for pictures that are already loaded. The end of this wait must not call the
    // callback that waits for the whole page.
    struct Page : UIViewContainer2D {
        // Refers to the requester's string, so that the page and the callback write into one
        // sequence.
        std::string& told;
        explicit Page(std::string& teller) : told(teller) { loadResources(pictures("ui2d/", {"Star"})); }
        void onloadResourcesCompleted() override {
            told += "begun ";
            // The page's own pictures are complete by now, so this inner wait ends at once, while
            // the outer one is still open.
            views().createWaitingResource();
            told += "built ";
        }
    };
    Screen screen;
    Requester requester;
    screen.runtime.files.app["assets/ui2d/Star.png"] = Image(1, 1).png();
    const auto page = make<Page>(requester.told);
    screen.manager().createWaitingResource({&requester, &Requester::files});
    screen.runtime.loop.runFor(100);
    screen.frame();
    EXPECT_EQ(requester.told, "begun built files ");
    EXPECT_FALSE(screen.manager().haveWaitingView());
}

// Ending something that never began is reported and doesn't throw, so all four calls run and leave
// one error each.
TEST(UIViewManager, ReportsUnbalancedCalls) {
    Screen screen;
    UIViewManager& manager = screen.manager();
    manager.setWaitingPrepared();
    manager.destoryWaiting();
    manager.destoryLoading();
    manager.destoryThisDialog(dialog("stranger"));
    const auto errors = screen.runtime.takeErrors();
    ASSERT_EQ(errors.size(), 4u);
    EXPECT_NE(errors[0].find("[UILayoutManager] [setWaitingPrepared] conflict"), std::string::npos);
    manager.createLoading(LoadingBackground::SplashLoadingUI, 1);
    // In contrast, a second loading view on top of the first throws, and so does moving a bar that
    // isn't there.
    EXPECT_THROW(manager.createLoading(LoadingBackground::SplashLoadingUI, 1), Error);
    manager.destoryLoading();
    EXPECT_THROW(manager.playLoadingBar(10), Error);
}

TEST(UIViewManager, GivesUpADialogWhoseFilesAreMissing) {
    Screen screen;
    const auto below = dialog("below"), broken = dialog("broken");
    screen.manager().createThisDialog(below);
    // Begins before the dialog is handed over, so the manager has to wait for a file that never
    // comes. It must then dispose of the dialog and leave the one below usable.
    broken->loadResources({{"plate", "assets/ui/nowhere.json"}});
    screen.manager().createThisDialog(broken);
    screen.runtime.loop.runFor(100);
    EXPECT_EQ(screen.runtime.takeErrors().size(), 1u);
    EXPECT_TRUE(broken->disposed());
    EXPECT_EQ(screen.hit(500, 300), "below");
}
