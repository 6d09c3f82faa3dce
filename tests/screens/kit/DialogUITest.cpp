/*
 * Opens dialogs of several modes and checks what answers them, when they close, how they stack and
 * how they fit their text. The fixture's open() fills in callbacks that append to told, and
 * takeTold() returns that record and empties it, so a check sees just the answers since the
 * previous one. Time passes by stepping frames, which matters because a fresh dialog ignores
 * touches outside it.
 */
#include "screens/kit/DialogUI.h"

#include <gtest/gtest.h>

#include "runtime/display/Stage.h"
#include "screens/kit/KitScreens.h"
#include "shell/NotifyCenter.h"
#include "tests/ui/widgets/Finger.h"
#include "ui/core/ScreenLayout.h"
#include "ui/input/UIKeyBoardEvent.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/native/UIScrollBar2D.h"
#include "ui/widgets/text/UIText.h"

namespace {

// Tracked lets the fixture own callbacks itself, as {this, ...} in open() does.
class DialogUITest : public testing::Test, public Tracked {
protected:
    DialogUITest() {
        NotifyCenter::createInstance();
        for (const std::string& url : DialogUI::resourcesURL())
            screen.runtime.files.app[url] = picture(212, 56).png();
    }
    Ref<UIView> open(uint32_t mode, DialogContent::More more = {}, const std::string& text = "Sure?",
                     uint32_t layer = UIViewManager::DIALOG_LAYER) {
        // Only callbacks that the test left empty are filled in, so a test can replace one answer
        // and still record the other.
        if (!more.callback1) more.callback1 = {this, [this] { told += "yes "; }};
        if (!more.callback2) more.callback2 = {this, [this] { told += "no "; }};
        const auto dialog = screen.manager().createDialog("KEY", mode, "", text, more, layer);
        screen.runtime.loop.runFor(50);
        screen.frame();
        return dialog;
    }
    void press(const Ref<UIView>& dialog, const char* button) {
        Finger(screen).tap(dialog->find(button)->absCenterPos());
    }
    void key(const Ref<UIView>& view, uint32_t code) {
        UIKeyBoardEvent event({int32_t(code), view});
        view->dispatchEvent(event);
    }
    void tapOutside() { Finger(screen).tap({20, 20}); }
    void wait(double seconds) {
        for (double t = 0; t < seconds; t += 1.0 / 60) screen.frame();
    }
    std::string takeTold() { return std::exchange(told, ""); }

    ShippedScreen screen;
    KitScreens screens;
    std::string told;
};

}  // namespace

TEST_F(DialogUITest, AnswersByItsButtonsTheBackKeyAndATouchOutside) {
    struct {
        uint32_t mode;
        const char *yes, *back;
        bool stays;
    } cases[]{{DialogUI::ALERT_MODE, "yes ", "yes ", false},
              {DialogUI::DIALOG_YES_MODE, "yes ", "no ", false},
              {DialogUI::DIALOG_NO_MODE, "yes ", "no ", false},
              {DialogUI::NO_CLOSE_MODE, "yes ", "yes ", true},
              {DialogUI::SERVER_BONUS_MODE, "yes ", "yes ", false}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.mode);
        // told is emptied before clear() runs, so an answer caused by the clearing itself would
        // show up in the next check. The clearing is needed for NO_CLOSE_MODE, whose dialog is
        // still open here.
        const auto closed = [&](const char* answer) {
            EXPECT_EQ(takeTold(), answer);
            EXPECT_EQ(screen.manager().dialogViews().empty(), !one.stays);
            screen.manager().clear();
        };
        press(open(one.mode), "yes");
        closed(one.yes);
        key(open(one.mode), Key::Escape);
        closed(one.back);
        open(one.mode);
        tapOutside();
        EXPECT_EQ(takeTold(), "");  // a tap in the first half second is ignored
        wait(0.5);
        tapOutside();
        closed(one.back);
    }
}

TEST_F(DialogUITest, AQuestionClosesWithWhoeverAsksItAndWithItsReason) {
    struct Asker : Tracked {};
    std::optional<Asker> asker{std::in_place};
    // Only callback1 belongs to the asker. open() gives callback2 to the fixture, which outlives
    // the asker, so a dialog that closes here does so because of its first callback's owner.
    const auto ask = [&](uint32_t mode) { return open(mode, {.callback1 = {&*asker, [] {}}}); };
    // The comma operator steps some frames first, which gives the dialog the chance to close
    // itself before it is looked for.
    const auto isOpen = [&] { return wait(0.1), !screen.manager().dialogViews().empty(); };
    ask(DialogUI::DIALOG_NO_MODE);
    EXPECT_TRUE(isOpen());
    asker.reset();
    EXPECT_FALSE(isOpen());
    asker.emplace();
    ask(DialogUI::ALERT_MODE);
    asker.reset();
    EXPECT_TRUE(isOpen()) << "a notice must stay open until the player closes it";
    screen.manager().clear();

    bool holds = true;
    // The condition captures the flag by reference, so changing the flag changes the answer for
    // the dialog that is already open.
    open(DialogUI::DIALOG_YES_MODE, {.holds = [&] { return holds; }});
    EXPECT_TRUE(isOpen());
    holds = false;
    EXPECT_FALSE(isOpen());
    // The record hasn't been emptied in this test before, so this also proves that the dialogs
    // whose asker went away gave no answer.
    EXPECT_EQ(takeTold(), "");
}

TEST_F(DialogUITest, MayBeReplacedInItsOwnAnswer) {
    Ref<UIView> next;
    const auto first = open(DialogUI::DIALOG_YES_MODE,
                            {.callback1 = {this, [&] {
                                               // The answered dialog must be gone before its
                                               // callback runs; otherwise a new one with the same
                                               // key couldn't simply take its place.
                                               EXPECT_TRUE(screen.manager().dialogViews().empty());
                                               next = open(DialogUI::ALERT_MODE);
                                           }}});
    press(first, "yes");
    ASSERT_TRUE(next);
    EXPECT_EQ(screen.manager().dialogViews(), std::vector{next});
    press(next, "yes");
    // The first dialog's callback1 was replaced and records nothing, so the one "yes " comes from
    // the second dialog.
    EXPECT_EQ(takeTold(), "yes ");
}

TEST_F(DialogUITest, ComesBackOnceTheOneAboveItCloses) {
    const auto below = open(DialogUI::DIALOG_YES_MODE);
    wait(0.5);
    const auto above = open(DialogUI::ALERT_MODE);
    // The lower dialog is taken off the display but not disposed of: it must return with its
    // callbacks intact.
    EXPECT_FALSE(below->parent());
    press(above, "yes");
    EXPECT_EQ(takeTold(), "yes ");
    EXPECT_TRUE(below->parent());
    screen.manager().createWaiting();
    tapOutside();
    EXPECT_EQ(takeTold(), "");
    screen.manager().destoryWaiting();
    // No further wait comes before this tap, as the lower dialog had its half second before the
    // other one opened.
    tapOutside();
    EXPECT_EQ(takeTold(), "no ");
}

TEST_F(DialogUITest, GrowsWithItsText) {
    struct {
        const char *text, *background;
        // The y at which the yes button must stand. Up to three lines keep the mini background and
        // 310, four lines need the small one and 380, seven the big one and 420.
        double buttons;
    } cases[]{{"One", "background_mini", 310},
              {"One\nTwo\nThree", "background_mini", 310},
              {"1\n2\n3\n4", "background_small", 380},
              {"1\n2\n3\n4\n5\n6\n7", "background_big", 420}};
    for (const auto& one : cases) {
        const auto dialog = open(DialogUI::DIALOG_YES_MODE, {}, one.text);
        for (const char* name : {"background_mini", "background_small", "background_big"})
            EXPECT_EQ(dialog->find(name)->visible(), std::string(name) == one.background) << name;
        EXPECT_EQ(dialog->find("yes")->y(), one.buttons);
        screen.manager().clear();
    }
}

TEST_F(DialogUITest, ALongNoticeIsDraggedBetweenItsTitleAndItsButton) {
    std::string text = "1";
    for (int line = 2; line <= 12; ++line) text += "\n" + std::to_string(line);
    const auto dialog =
        screen.manager().createDialog("KEY", DialogUI::ALERT_MODE, std::string(40, 'W'), text);
    screen.runtime.loop.runFor(50);
    screen.frame();
    const auto title = dialog->find<UIText>("titletext");
    EXPECT_LE(title->textWidth(), title->composeWidth());
    const auto list = dialog->find<UIScrollBar2D>("list");
    const Box seen = list->absRect();
    EXPECT_GE(seen.y, title->absY() + title->height());
    EXPECT_LE(seen.y + seen.height, dialog->find("yes")->absY());
    const double hidden = list->scroller().maxVerticalScrollPosition();
    EXPECT_GT(hidden, 0);
    Finger finger(screen);
    finger.down({seen.x + 100, seen.y + 200});
    finger.move({0, -40}, 10);
    // Checked before the finger lifts, so the drag alone, ten steps of 40, must reach the end of
    // the text without any momentum.
    EXPECT_GE(list->scroller().verticalScrollPosition(), hidden);
    finger.up();
}

TEST_F(DialogUITest, TheMenuKeyAnswersOnlyTheQuestionThatItOpens) {
    constexpr uint32_t Menu = 16777234;
    for (const char* name : {"HUD_GAMEOUT", "HUD_FAK_GAMEOUT", "EXIT"}) {
        const auto dialog = screen.manager().createDialog(name, DialogUI::DIALOG_NO_MODE, "", "");
        screen.runtime.loop.runFor(50);
        key(dialog, Menu);
        // Mode and key are the same for all three, so the name alone decides: the two gameout
        // questions close and EXIT stays.
        EXPECT_EQ(screen.manager().dialogViews().empty(), std::string(name) != "EXIT") << name;
        screen.manager().clear();
    }
}
