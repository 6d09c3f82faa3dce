/*
 * Covers the technology page, where a technology is unlocked, developed and collected, and the
 * loadout's list, where it is fitted into the tank's slots. The page tests start with
 * openTechnology at a given type, the slot test with openLoadout at a given slot. Results are read
 * from the screen, from the requests the hall has received, or from the list of fitted types,
 * which fitted returns in sorted order.
 */
#include <gtest/gtest.h>

#include "data/TechInfo.h"
#include "game/garage/TechManager.h"
#include "tests/fixture/Loadout.h"

namespace {

using Types = std::vector<uint32_t>;

Types fitted(Game& game) {
    game.settle();
    Types types = techs().getTechnologyEquippedList();
    // Sorted, so that a comparison does not depend on the order of the slots.
    std::ranges::sort(types);
    return types;
}

void pressRow(Game& game, uint32_t type) {
    pressInList(game, "content_group", "tech_list_" + std::to_string(type));
}

}  // namespace

TEST(TechnologyScreens, IsUnlockedDevelopedAndCollectedWhileAnotherHasToWait) {
    Game game;
    openTechnology(game, 12);
    game.see("TECHNOLOGY_DEBLOCKING");
    // The same button unlocks here, starts the development next, and collects the result at the
    // end.
    game.press("buy_button");
    game.see("GARAGE_UPGRADE");
    EXPECT_TRUE(game.sees("tech_button_12/up_image"));
    game.press("buy_button");
    game.see("UPGRADE_FINISH_NOW");

    game.press("tech_button_11");
    game.until([&] { return game.text("name_title") == "Coolant"; });
    EXPECT_FALSE(game.sees("tech_button_11/up_image"));
    game.press("buy_button");
    game.see("SERVER_ERROR_TECH_UPGRADE_CDING");
    // Closing the message brings back technology 12, whose development is what the other has to
    // wait for.
    game.press("yes");
    game.see("UPGRADE_FINISH_NOW");

    game.skip(600'000);
    game.see("tech_button_12/update_prompt");
    game.press("buy_button");
    game.settle();
    EXPECT_EQ(game.text("level"), "STAGE 3");
    EXPECT_EQ(game.requestsOf<XMO_Tech_Obtain>().size(), 1u);
}

TEST(TechnologyScreens, AnEarlierLevelCanBeLookedAtButNotBought) {
    Game game;
    openTechnology(game, 1);
    const std::string inForce = game.text("show_1/value");
    game.press("levelbutton_left");
    game.see("TECH_IS_UPGRADEDE");
    EXPECT_EQ(game.text("show_1/sub"), inForce);
    // Touches the place of the button, whether or not it answers there.
    game.pressAt(Hands::view("buy_button")->absCenterPos());
    game.settle();
    EXPECT_TRUE(game.requestsOf<XMO_Tech_Upgrade>().empty());
    game.press("levelbutton_right");
    game.see("GARAGE_UPGRADE");
    game.press("levelbutton_left");
    // Choosing the card again has to leave the earlier level and show the one that can be bought.
    game.press("tech_button_01");
    game.see("GARAGE_UPGRADE");
}

TEST(TechnologyScreens, ATechnologyThatTheHallFinishesIsMarked) {
    Game game;
    openTechnology(game, 3);
    game.press("buy_button");
    game.see("UPGRADE_FINISH_NOW");
    // Another card is chosen, so the mark must appear on a technology that is not in view as the
    // chosen one.
    game.press("tech_button_04");
    XMO_Tech_Update finished;
    finished.type = 3;
    finished.level = 2;
    game.role().send(finished);
    game.see("tech_button_03/update_prompt");
}

TEST(TechnologyScreens, ARowFitsRemovesOrReplacesInASlotOfItsOwnKind) {
    Game game;
    openLoadout(game, "unactive_2");
    // The selected slot unactive_2 holds 9. The other passive slot holds 1, and the active slot
    // holds 8.
    ASSERT_EQ(fitted(game), (Types{1, 8, 9}));
    EXPECT_EQ(game.text("tech_title"), "Spaced armor");

    pressRow(game, 3);  // the new technology replaces the selected one
    EXPECT_EQ(fitted(game), (Types{1, 3, 8}));
    pressRow(game, 11);  // an active technology replaces the active one, whatever slot is selected
    EXPECT_EQ(fitted(game), (Types{1, 3, 11}));
    pressRow(game, 7);  // the active slot is selected, so the new one replaces the first passive one
    EXPECT_EQ(fitted(game), (Types{3, 7, 11}));
    // The row of a fitted technology takes it off and leaves its slot empty.
    pressRow(game, 3);
    EXPECT_EQ(fitted(game), (Types{7, 11}));
    game.see("TECH_EQUIP_ADD_NEW");
    // This slot holds 7 by now. Technology 1 has to go into the slot that 3 has left, so 7 stays.
    game.press("tech_equip/unactive_1");
    pressRow(game, 1);  // an empty slot is filled before the selected one is replaced
    EXPECT_EQ(fitted(game), (Types{1, 7, 11}));
    EXPECT_EQ(game.text("tech_title"), "Critical strike");
}

TEST(TechnologyScreens, ThePageMarksWhatIsFittedFromIt) {
    Game game;
    openTechnology(game, 3);
    EXPECT_FALSE(game.sees("tech_button_03/equipped"));
    game.press("equip_button");
    game.press("tech_equip/unactive_1");
    pressRow(game, 3);
    game.press("close");
    // The page lies under the loadout and is not entered again, so it has to refresh its marks by
    // itself.
    game.see("tech_button_03/equipped");
}
