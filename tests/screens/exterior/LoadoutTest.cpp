/*
 * Plays the loadout dialog as a player would, by pressing named views, and compares what is shown
 * with what the hall and the client's managers hold afterwards. Each test starts a Game of its
 * own, changes the role beforehand where a case needs it, and opens the dialog at a named tab with
 * openLoadout. State is read after a see, settle or waitUntilGone, because an answer of the hall
 * takes time to reach the client. Money is read from the hall's role, so a price check covers what
 * was really charged.
 */
#include "tests/fixture/Loadout.h"

#include <gtest/gtest.h>

#include "data/TankData.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "engine/render/Material.h"
#include "engine/resource/TextureResource.h"
#include "engine/scene/Mesh.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/TankManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/player/OwnedTanks.h"
#include "net/messages/LookMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Garage.h"
#include "ui/widgets/native/UIScrollBar2D.h"
#include "world/ExhibitionWorld.h"
#include "world/TankDisplayObject.h"

TEST(Loadout, TheOtherTabsFollowAChangeOfTank) {
    Game game;
    openLoadout(game, "active_1");
    game.see("active_selected");
    game.press("button_Facade");
    // The facade tab has been open once for the first tank, so its second visit below has to show
    // the new tank's state and not what was there before.
    game.press("button_Tank");
    game.press("tank_8");
    game.see("tank_8/select_icon");
    EXPECT_EQ(game.text("show_tankBg/name"), "Lynx");

    game.press("button_parts");
    game.see("TECH_EQUIP_ADD_NEW");
    game.press("button_Facade");
    game.press("button_composed_patten");
    game.see("CP_POPUP_LOCKEDTIPS");
}

TEST(Loadout, ALookIsBoughtAtItsSalePriceAndCanBeTakenOffAndHidden) {
    Game game;
    openLoadout(game, "decal");
    pressLook(game, 8);
    game.see("old_price");
    const auto before = game.role().profile.money;
    game.press("buy_button");
    game.see("GARAGE_EQUIPPED");
    EXPECT_EQ(before - game.role().profile.money, 63u);  // the price of 105, minus 40 %
    EXPECT_EQ(OwnedTanks::defaultTank()->defaultDecalID(), 8u);

    game.press("show_button");
    game.settle();
    EXPECT_FALSE(OwnedTanks::defaultTank()->getTankShow(TANK_SHOW_TYPE::DECAL));
    // Look 0 stands for wearing none, so using it brings the decal id back to 0. Hiding, tested
    // above, is a separate flag.
    pressLook(game, 0);
    game.press("use_button");
    game.settle();
    EXPECT_EQ(OwnedTanks::defaultTank()->defaultDecalID(), 0u);
}

TEST(Loadout, OpensWithTheWornLookInSightAndNoGapBelowTheLast) {
    Game game;
    openLoadout(game, "decal");
    pressLook(game, 400);
    game.press("use_button");
    game.see("GARAGE_EQUIPPED");
    // Leaving the tab and coming back makes the list choose its position anew. Without this, the
    // check would only see where pressLook had scrolled to.
    game.press("button_pattern");
    game.press("button_decal");
    const auto* list = dynamic_cast<const UIScrollBar2D*>(Hands::view("fight_ready_facade/list"));
    ASSERT_TRUE(list);
    // The content moves up as the list scrolls, so its y is negative. At the end, the scrolled
    // distance is the content's height less 11 and less the list's height: a content of 1011 in a
    // list of 400 gives 600. More than that would leave a gap.
    EXPECT_EQ(-list->content()->y(), list->content()->height() - 11 - list->height());
    // Rules out a list that fits the line above without having scrolled far.
    EXPECT_GT(-list->content()->y(), 160);
}

TEST(Loadout, TheChosenDurationOutlastsAChangeOfTab) {
    Game game;
    openLoadout(game, "composedpattern");
    game.press("buy_Hour_button_2");
    game.press("button_Tank");
    game.press("button_Facade");
    game.press("look_1");
    game.see("look_1/first_buy_bg");
    game.press("buy_button");
    game.waitUntilGone("look_1/first_buy_bg");
    const auto look = ComposedPatternManager::getComposedPatternInfoById(1);
    EXPECT_TRUE(look->isUsing());
    // The second duration has index 1. Its useful_life is in minutes, and one minute is taken off
    // because the time already runs: a life of 60 asks for more than 3,540,000 ms.
    EXPECT_GT(look->remnantMillisecond(), (look->data_db[1]->useful_life - 1) * int64_t{60'000});
}

TEST(Loadout, ASkinIsTriedOnUntilItsTabOpensAgain) {
    Game game;
    // Names the skin by the texture on the turret that is drawn, so a skin that is merely tried on
    // counts too.
    const auto skin = [&] {
        game.settle();
        const Mesh& turret = *lobby().world()->tank().turretModel();
        return (*turret.material()->getProperty("diffuseMap").get<Ref<TextureResource>>())->texURL;
    };
    openLoadout(game, "skin");
    const std::string worn = skin();
    game.press("fight_ready_facade/button[1]");
    EXPECT_NE(skin(), worn);
    game.press("button_Tank");
    game.press("button_Facade");
    EXPECT_EQ(skin(), worn);
}

TEST(Loadout, ALookWithoutAPriceLeadsToWhereItCanBeWon) {
    Game game;
    openLoadout(game, "pattern");
    pressLook(game, 14);
    game.press("fight_ready_facade/DIALOG_GET_FREE");
    game.see("FREE_OIL");
    // The press has to lead elsewhere without asking the hall for a purchase first.
    EXPECT_TRUE(game.requestsOf<XMO_Pattern_Buy>().empty());
}

TEST(Loadout, ASkinForDiamondsCanBeBought) {
    Game game({.prepare = [](Game& game) { hall::addTank(game.role(), 4); }});
    TankManager::instance()->useTank(4);
    game.settle();
    openLoadout(game, "skin");
    pressLook(game, 1);
    const uint32_t before = game.role().profile.money;
    game.press("fight_ready_facade/buy_button");
    game.see("fight_ready_facade/STATS_EQUIPPED");
    EXPECT_EQ(before - game.role().profile.money, uint32_t(TankSkinManager::getSkinDB(1)->price_number));
}

TEST(Loadout, GivesWayToTheStoreWhenMoneyIsMissing) {
    Game game({.prepare = [](Game& game) { game.role().profile.money = 0; }});
    openLoadout(game, "composedpattern");
    game.press("look_1");
    game.press("buy_button");
    game.waitUntilGone("fight_ready");
    EXPECT_NE(lobby().prevSelectedStore, 0u);
}

// The player keeps his elite level after his elite time, so he can still press the goods of that level.
TEST(Loadout, GivesWayToTheStoreWhenEliteTimeIsOver) {
    Game game({.prepare = [](Game& game) {
        // Moves the hall's clock one second past the end of elite time: with 90 s left, it
        // advances by 91,000 ms.
        game.hall().advance(hall::eliteSecondsLeft(game.role()) * 1000 + 1000);
    }});
    openLoadout(game, "pattern");
    pressLook(game, 10);
    game.press("fight_ready_facade/buy_button");
    game.see("question");
    EXPECT_EQ(game.text("question"), "You need to unlock this first, Commander. Unlock it now? ");
    game.press("ok");
    game.see("ELITE_IAP_ACTIVATE");
    EXPECT_FALSE(game.sees("fight_ready"));
}

TEST(Loadout, TheBattlePagesStripFollowsWhatIsChangedInEachOpening) {
    Game game;
    openLoadout(game, "unactive_2");
    pressInList(game, "content_group", "tech_list_9");  // removes the fitted technology
    game.settle();
    game.press("close");
    game.waitUntilGone("fight_ready");
    game.see("unactive_2/tech_icon_null");
    EXPECT_FALSE(game.sees("unactive_1/tech_icon_null"));

    // Two openings in a row change the tank, so a strip that was refreshed after the first closing
    // alone would fail in the second round.
    for (const uint32_t model : {8, 6}) {
        const std::string cell = "tank_" + std::to_string(model);
        game.press("tank");
        game.press(cell);
        game.see(cell + "/select_icon");
        game.press("close");
        game.waitUntilGone("fight_ready");
        EXPECT_EQ(OwnedTanks::defaultTankId(), model);
        EXPECT_EQ(game.sees("active_1/tech_icon"), model == 6);  // the other tank has nothing fitted
    }
}
