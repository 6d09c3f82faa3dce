/*
 * Walks the rename dialog of a whole game through the country picker several times and then checks
 * the single request that it sends. The name must be the one typed last, and the country the one
 * from the last visit that was confirmed with something selected.
 */
#include <gtest/gtest.h>

#include "net/messages/PlayerMessages.h"
#include "screens/kit/AvatarUI.h"
#include "tests/Game.h"
#include "ui/core/UIViewManager.h"

TEST(Country, OnlyAConfirmedChoiceComesBackWithTheTypedName) {
    Game game;
    views().createThisDialog(views().createAvatar({"AVATAR_CHANGE_NAME", {}, AvatarUI::CHANGE_PLAYER_MODE}));
    game.see("nametext");
    game.wait(100);
    game.type("Ironfox");

    game.type("Ironfoxes of the moor");
    game.press("country");
    game.press("confirm");
    game.see("ATAVAR_NAME_CANNOT_TOO_LONG");
    game.type("Ironfox");

    game.press("country");
    game.press("REGION_1");
    // Two countries are pressed in a row before confirming; the later one, CZ, must win.
    game.press("NATIONALITY_AT");
    game.press("NATIONALITY_CZ");
    game.press("confirm");

    // Going back from the countries to the regions clears the selection.
    game.press("country");
    game.press("REGION_1");
    game.press("NATIONALITY_BE");
    game.press("cancel");
    game.see("REGION_2");
    // Confirming with nothing selected must leave cz in place.
    game.press("confirm");

    game.press("ok");
    game.settle();
    const auto sent = game.requestsOf<XMO_UserInfo_Change>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0]->role_nickname, "Ironfox");
    EXPECT_EQ(sent[0]->nationality, "cz");
}
