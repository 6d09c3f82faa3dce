/*
 * Opens one screen after another for a player without a legion, admits the player and takes him
 * out again while the screen is open, and checks that the sign of having no legion disappears and
 * returns. One game serves all rows of the table, so each pass has to end where the next can
 * begin: without a legion and on the main screen.
 */
#include <gtest/gtest.h>

#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "screens/kit/Kit.h"
#include "tests/fixture/Boards.h"
#include "tests/fixture/ChatWays.h"
#include "tests/fixture/LegionPage.h"
#include "tests/fixture/WarWays.h"

// An officer may admit or expel the player at any time. Whatever screen is open must then adapt.
TEST(LegionWatch, WhatIsMadeForALegionFollowsThePlayerIntoOneAndOut) {
    static constexpr struct {
        const char* name;
        void (*open)(Game&);
        const char* without;  // shown only to players without a legion
    } Screens[]{
        {"chat", [](Game& game) { openChat(game, "legion"); }, "ChatUI/search_button"},
        {"battles in the chat", [](Game& game) { openChat(game, "legion_team"); }, "ChatUI/search_button"},
        {"battles", [](Game& game) { openLegion(game, "history_button"); }, "CHAT_NO_LEGION_NO_BONUS"},
        {"territory", [](Game& game) { openLegion(game, "land_button"); }, "Null_Bg"},
        {"leaderboard", [](Game& game) { openLegionBoard(game); }, "LEGION_VS_LEGION_NO_CORPS"},
        {"profile", [](Game& game) { game.press("top_user_button"); }, "legion_tips_text"},
        {"war ranking", openWarRanking, "~a legion needs"},
        {"headquarters", [](Game&) { enterLandWarMedalLock(0); }, "land_war_medal/tips_text"},
        {"war reports", [](Game&) { enterLandWarLogUI(1); }, "land_war_log_content/tips"},
    };
    Game game({.prepare = [](Game& game) { withoutSmallTalk(game), withoutLegion(game); }});
    for (const auto& screen : Screens) {
        SCOPED_TRACE(screen.name);
        screen.open(game);
        game.see(screen.without);
        legions(game).admit(*legions(game).find(hall::Legions::VeteransLegion), game.role());
        // Nothing is pressed or reopened between the admission and this wait, so the open screen
        // has to notice the change by itself.
        game.waitUntilGone(screen.without);
        legions(game).leave(game.role());
        game.see(screen.without);
        views().clear();
        // The overlay is looked up through the lobby and removed separately, so that it can't
        // cover the main screen for the next opener.
        if (UIView* overlay = lobby().view("ExclamationUI")) overlay->removeFromParent(true);
        lobby().enterMainUI();
        game.settle();
    }
}
