/*
 * Checks the dialog that a character speaks through, in its modes as a tip, as a question and as a
 * field for text. Most cases open it directly with a known text and a callback, press or type, and
 * then look at the callback, the event log or the requests that reached the hall. Two others meet
 * it as a newcomer who is choosing a name, before the lobby is entered.
 */
#include "screens/kit/AvatarUI.h"

#include <gtest/gtest.h>

#include "game/legion/LegionRequests.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/PlayerMessages.h"
#include "shell/ApplicationManager.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/ServerSetting.h"
#include "tests/Game.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"

namespace {

// The dialog is returned so that a test can still set its countdown and closing callback after it
// has been shown.
Ref<AvatarUI> open(uint32_t mode, Callback<> callback = {}) {
    const auto dialog = AvatarUI::create({"WORDS", LT("Some words", "Avatar"), mode, std::move(callback)});
    views().createThisDialog(dialog);
    return dialog;
}

// Counts its calls, so a test can tell a missing answer from one that was given twice.
struct Counter : Tracked {
    int count = 0;
    Callback<> callback() {
        return {this, [this] { ++count; }};
    }
};

}  // namespace

TEST(AvatarUI, ATipIgnoresAnEarlyTapAndAQuestionNeedsItsButton) {
    Game game;
    Counter answers, ends;
    open(AvatarUI::NORMAL_MODE, answers.callback());
    game.see("Some words");
    uiWindow().update(0.6);  // a single long frame: the player hasn't seen the text yet
    game.pressAt({500, 200});
    EXPECT_TRUE(game.sees("Some words"));
    game.wait(500);
    game.pressAt({500, 200});
    game.waitUntilGone("Some words");
    EXPECT_EQ(answers.count, 1);

    // In a question, the press beside the buttons must not close the dialog. Both buttons close
    // it, but only "ok" counts as an answer, so the total rises from 1 to 2.
    for (const char* button : {"cancel", "ok"}) {
        open(AvatarUI::CHECK_MODE, answers.callback());
        game.wait(1000);
        game.pressAt({500, 200});
        game.press(button);
        game.waitUntilGone("Some words");
    }
    EXPECT_EQ(answers.count, 2);

    // Nobody presses here. Running out of time must call the closing callback and leave the number
    // of answers at 2.
    const auto timed = open(AvatarUI::NORMAL_MODE, answers.callback());
    timed->closeCountDown = 5;
    timed->closeCallback = ends.callback();
    game.see("Some words");
    game.waitUntilGone("Some words");
    EXPECT_EQ(ends.count, 1);
    EXPECT_EQ(answers.count, 2);
}

TEST(AvatarUI, AnAnswerIsLoggedWithItsQuestion) {
    Game game;
    Configuration::serverSetting.save_client_event_sec = std::numeric_limits<int32_t>::max();
    for (const auto& [mode, button, callback] :
         {std::tuple{AvatarUI::NORMAL_MODE, "anywhere", "onMouseClicked"},
          {AvatarUI::CHECK_MODE, "ok", "onOkClicked"}}) {
        std::string last;
        // The log is read inside the callback, so the entry must already have been written when
        // the answer is passed on.
        open(mode, {&me(), [&] { last = ApplicationManager::events.back().event_log; }});
        game.press(button);
        game.waitUntilGone("Some words");
        EXPECT_TRUE(last.ends_with(
            std::string(" ParentName:avatar,AvatarCentent:WORDS,ButtonName:Avatar,Callback:") + callback))
            << last;
    }
}

TEST(AvatarUI, OnlyALegalNameIsSent) {
    Game game({.role = hall::Role::Newcomer, .toLobby = false});
    game.see("GAMESTEP_NAME_V6");
    game.wait(100);
    game.type("a b");  // replaces the proposed name; the space is dropped
    game.see("ATAVAR_NAME_CANNOT_TOO_SHORT");
    // "ab" and these 11 letters make 13, one too many. A single Backspace leaves the 12 that are
    // accepted below.
    game.type("cdefghijklm");
    game.see("ATAVAR_NAME_CANNOT_TOO_LONG");
    game.hold(Key::Backspace);
    game.press("ok");
    game.see("NEW_TUTORIAL_CONTROL_TITLE");
    EXPECT_EQ(game.role().profile.nickname, "abcdefghijkl");
}

// The player can change his name once for free. Sending a second name here would use this up.
TEST(AvatarUI, EnterSendsNoNameWhileAnotherIsUnderWay) {
    // The hall answers after 400 ms, and the second Enter comes about 200 ms after the first,
    // while the first name is still on its way.
    Game game({.role = hall::Role::Newcomer, .toLobby = false, .delayMs = 400});
    game.see("GAMESTEP_NAME_V6");
    game.wait(200);
    game.type("Marcu");
    game.wait(100);
    game.hold(Key::Enter);
    game.wait(150);
    game.type("s");
    game.wait(50);
    game.hold(Key::Enter);
    game.see("NEW_TUTORIAL_CONTROL_TITLE");
    EXPECT_EQ(game.requestsOf<XMO_UserInfo_Change>().size(), 1u);
}

TEST(AvatarUI, EachTextGoesToItsPlace) {
    Game game;
    for (uint32_t mode = AvatarUI::CHANGE_PLAYER_MODE; mode <= AvatarUI::CHANGE_PLAYER_SIGNATURE_MODE;
         ++mode) {
        SCOPED_TRACE(mode);
        open(mode);
        game.see("Some words");
        game.wait(100);
        // The text carries the number of its mode, so a text that lands in the wrong place can be
        // recognised: "Word3" belongs to the nickname and "Word6" to the signature.
        game.type("Word" + std::to_string(mode));
        if (mode == AvatarUI::CHANGE_LEGION_MODE) {  // a legion's new name is for sale on phones only
            game.press("cancel");
        } else {
            game.press("ok");
        }
        game.waitUntilGone("Some words");
        game.settle();
    }
    EXPECT_EQ(Player::current().nickName(), "Word3");
    EXPECT_EQ(game.requestsOf<XMO_Army_Notice_Change>().size(), 1u);
    EXPECT_EQ(game.requestsOf<XMO_Sign_Info_Change>().at(0)->sign_info, "Word6");
}
