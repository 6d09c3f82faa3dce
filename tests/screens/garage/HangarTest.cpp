/*
 * Plays through the garage and upgrade pages: choosing a card in the strip, buying, finishing a
 * delivery, developing a part and speeding it up. The fixture's helpers open a page or bring it to
 * a certain state, then the tests press views by name and compare the screen with the client's
 * data and the hall's role. What the hall must answer is followed by a wait, since the data
 * changes only with the answer. Two tests go below the pages: one calls the calculation of the
 * bars directly, the other fills the purchase area with requirements of its own.
 */
#include "tests/fixture/Hangar.h"

#include <gtest/gtest.h>

#include "data/TankData.h"
#include "game/garage/ItemManager.h"
#include "game/garage/SpeedUpManager.h"
#include "game/garage/TankManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/Page.h"
#include "net/messages/TankMessages.h"
#include "screens/garage/GarageUI.h"
#include "screens/garage/UpgradeUI.h"
#include "screens/kit/CardStrip.h"
#include "screens/kit/PurchaseArea.h"
#include "screens/kit/StatBars.h"
#include "screens/kit/TutorialLock.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/text/UIInputText.h"

namespace {

using namespace hangar;

// Model ids, which differ from the numbers in the names of the cards: garage_button_03 is Taurus
// (4), garage_button_06 is Corvus (5) and garage_button_07 is Lupus (6).
constexpr uint32_t Taurus = 4, Corvus = 5, Lupus = 6, Apus = 7, Draco = 9;
// These do match the names of their views: upgrade_button_01, upgrade_button_03 and item_2.
constexpr uint32_t Tracks = 1, Turret = 3, HourItem = 2;

uint32_t selectedTank() { return GarageUI::instance()->lastSelectedTank()->model_id; }
// Looks the field up at each call, so no reference outlives the panel. The panel must be open.
TextInput& countField() { return *dynamic_cast<UIInputText&>(*Hands::view("num_text/input")).textField(); }

}  // namespace

TEST(StatBars, DrawAGainOrALossWideEnoughToBeSeen) {
    // Widths are shares of the maximum: the smaller value gives base, the larger gives change, and
    // neither exceeds 1. A difference below 0.03 is widened. The gain from 99 to 100 moves change
    // to 0.1 + 0.03 = 0.13, and the loss from 501 to 500 moves base to 0.5 - 0.03 = 0.47. At the
    // low end, 20 against 21 gives 0.03 and 0.06. At the high end, 1000 against 990 gives 0.97 and
    // 1. A maximum of 0 fills both bars.
    const struct {
        double selected, baseline, maximum, base, change;
    } cases[]{
        {300, 200, 1000, 0.2, 0.3}, {100, 99, 1000, 0.099, 0.13},
        {200, 300, 1000, 0.2, 0.3}, {500, 501, 1000, 0.47, 0.501},
        {20, 21, 1000, 0.03, 0.06}, {1200, 400, 1000, 0.4, 1},
        {1000, 990, 1000, 0.97, 1}, {5, 4, 0, 1, 1},
    };
    for (const auto& one : cases) {
        const auto widths = StatBars::setbar(one.selected, one.baseline, one.maximum);
        EXPECT_NEAR(widths.base, one.base, 1e-9) << one.selected;
        EXPECT_NEAR(widths.change, one.change, 1e-9) << one.selected;
    }
}

TEST(GaragePage, SellsDeliversAndChangesTanks) {
    Game game;
    enterGarage(game);
    EXPECT_EQ(selectedTank(), Draco);  // the tank that is on offer
    game.see("garage_button_09/30% OFF");

    choose(game, "garage_button_03");
    EXPECT_EQ(game.text("movement/total"), "42.0km/h");
    EXPECT_EQ(game.text("movement/sub"), "1.0");
    EXPECT_TRUE(game.sees("movement/down"));
    EXPECT_TRUE(game.sees("GARAGE_COMPARED_NOTE"));
    game.press("buy_button");
    game.see("GARAGE_HAS_BETTER_TANK");
    game.press("yes");
    dismissPrize(game);
    game.see("UPGRADE_FINISH_NOW");
    // The bought tank is still being delivered, so the player keeps driving the old one.
    EXPECT_EQ(OwnedTanks::defaultTankId(), Lupus);

    const uint32_t before = me().diamonds();
    // The same button now finishes the delivery for diamonds.
    game.press("buy_button");
    game.see("GARAGE_EQUIPPED");
    EXPECT_LT(me().diamonds(), before);
    // The chosen tank is now the one in use, so there is nothing left to compare it with.
    EXPECT_FALSE(game.sees("movement/sub"));
    EXPECT_FALSE(game.sees("GARAGE_COMPARED_NOTE"));

    // After a restart, the tank in use has to come from what the hall has kept.
    game.restart();
    EXPECT_EQ(OwnedTanks::defaultTankId(), Taurus);
    enterGarage(game);
    game.drag("scrollbar", {256, 0}, 400);
    game.settle();
    EXPECT_EQ(selectedTank(), Apus);
    game.see("element");
    game.press("buy_button");
    dismissPrize(game);
    // Unlike Taurus, this tank is in use as soon as it is bought, with no delivery to finish.
    EXPECT_EQ(OwnedTanks::defaultTankId(), Apus);
    EXPECT_FALSE(game.sees("element"));

    choose(game, "garage_button_07");
    game.press("use_button");
    game.see("GARAGE_EQUIPPED");
    EXPECT_EQ(OwnedTanks::defaultTankId(), Lupus);
}

TEST(GaragePage, EachTapBesideTheChosenCardBringsTheNext) {
    Game game;
    enterGarage(game);
    auto& strip = dynamic_cast<CardStrip&>(*Hands::view("scrollbar"));
    // A quarter of the strip's width to the right of its middle lies on the card next to the
    // chosen one.
    const glm::dvec2 beside = strip.absCenterPos() + glm::dvec2(strip.width() / 4, 0);
    for (const int64_t everyMs : {450, 600, 1000}) {
        // Each round starts at rest on the first card, so four taps must end at index 4, whatever
        // their pace. A tap that was lost or counted twice would end elsewhere.
        strip.choose(strip.cards().front()->id);
        game.wait(2000);
        for (int taps = 0; taps < 4; ++taps) game.pressAt(beside), game.wait(everyMs);
        game.settle();
        EXPECT_EQ(strip.chosen(), strip.cards()[4]->id) << everyMs;
    }
}

// The player leaves the page to get what he lacks for the chosen tank.
TEST(GaragePage, AVisitElsewhereLeadsBackToTheChosenTank) {
    Game game;
    enterGarage(game);
    for (const char* way : {"store_button", "fund_button", "mail_button", "top_user_button"}) {
        // From the second round on, this also proves that the page has forgotten Corvus. Otherwise
        // the check after the visit could pass without the visit having kept anything.
        EXPECT_EQ(selectedTank(), Draco) << "the page must open with the tank that is on offer";
        choose(game, "garage_button_06");
        game.press(way);
        game.settle();
        game.press("back_button");
        game.settle();
        EXPECT_EQ(selectedTank(), Corvus) << way;
        game.press("back_button");
        game.press("garage_button");
        game.settle();
    }
}

// The hall has a countdown of its own, and takes a diamond for each remaining minute. It must take none when
// the client shows the delivery as free.
TEST(GaragePage, ADeliveryThatIsShownAsFreeCostsNothing) {
    for (const bool sleeps : {false, true}) {
        SCOPED_TRACE(sleeps ? "the phone sleeps as elite time ends" : "elite time is won again and again");
        Game game({.delayMs = 60, .prepare = [&](Game& game) {
                       // The 40 ms that remain are shorter than the delay of 60 ms, so elite time
                       // runs out before an answer can arrive.
                       if (sleeps) game.role().savedNumber("elite until") = game.hall().now() + 40;
                   }});
        enterGarage(game);
        choose(game, "garage_button_03");
        game.press("buy_button");
        game.press("yes");
        dismissPrize(game);
        // Elite time is given eight times, 5.7 s apart, so the countdown has to follow repeated
        // changes for 45.6 s.
        for (int i = 0; i < 8 && !sleeps; ++i) {
            game.wait(5700);
            game.role().push({game.role().change(REWARD_TYPE::VIP_TIME, 0, 1)});
        }
        // The clock jumps by a whole minute at once, as it does for a phone that wakes up.
        if (sleeps) game.runtime().clock.advance(60'000);
        game.settle();
        // The loop below skips 20 s only while more than 25 s remain. A delivery with 26 s left
        // comes to about 6 s, so time is left when the page has to show it as free.
        const TankData& bought = *TankManager::getTankData(Taurus);
        while (bought.haul_millisecond() > 25'000) game.skip(20'000);
        game.see("UPGRADE_DELIVER");
        const uint32_t before = game.role().profile.money;
        game.press("buy_button");
        game.see("GARAGE_EQUIPPED");
        EXPECT_EQ(game.role().profile.money, before);
    }
}

TEST(GaragePage, TellsWhatLocksAThing) {
    // Level 4 and rank 2 lie below what the cases below ask for, so those requirements do lock the
    // thing.
    Game game({.prepare = [](Game& game) { game.role().setLevelAndRank(4, 2); }});
    enterGarage(game);
    game.see("garage_button_09/mask");
    auto& area = dynamic_cast<PurchaseArea&>(*Hands::view("use_buy_button"));
    const std::pair<SelectedInfos, std::vector<std::string>> cases[]{
        {{.level_required = 30}, {"LVL.30"}},
        {{.rank_required = 9}, {"rank", "RANK_9"}},
        {{.rank_required = 9, .cup_required = 3}, {"rank", "season"}},
        {{.cup_required = 3, .required_tank_model_id = Draco}, {"season", "Draco or"}},
        {{.vip_level = 10}, {"vip_lv"}},
        {{.sale_time = 90'000}, {"TANK_BUYWAY_ENDTIME", "1m 30s"}},
    };
    for (const auto& [selected, signs] : cases) {
        area.infoCompare(selected);  // shown until the page's next update
        for (const auto& sign : signs) EXPECT_TRUE(game.sees("use_buy_button/" + sign)) << sign;
        // A locked thing must not be for sale: the button is either gone or disabled.
        EXPECT_TRUE(!area.buy_button().visible() || area.buy_button().isDisabled()) << signs[0];
        // The rank may appear only where it is the first sign, so it must stay first in the lists
        // that have it. This also shows that nothing remains from the case before.
        EXPECT_EQ(game.sees("use_buy_button/rank"), signs[0] == "rank");
    }
}

// The tank is also part of a package that is not for sale now. The price must be that of the tank alone,
// whatever packages the player owns.
TEST(GaragePage, NamesThePriceThatThePressTakes) {
    for (const uint32_t owned : {0u, 4u}) {
        Game game({.prepare = [&](Game& game) { game.role().profile.package_flag = owned; }});
        enterGarage(game);
        choose(game, "garage_button_06");
        ASSERT_EQ(selectedTank(), Corvus);
        game.wait(1000);
        EXPECT_TRUE(game.sees("use_buy_button") && game.sees("=1,450"));
        const uint32_t before = me().diamonds();
        game.press("buy_button");
        // Whether this question comes depends on the tanks the player owns, which is not what this
        // test is about.
        if (game.sees("GARAGE_HAS_BETTER_TANK")) game.press("yes");
        game.settle();
        EXPECT_EQ(me().diamonds(), before - 1450);
    }
}

TEST(UpgradePage, RaisesOnePartAtATimeAndLeadsBackToIt) {
    Game game;
    startTurret(game);
    const uint32_t level = ownedTanks().getThisUpgradesLevel(Turret);
    const std::string rate = game.text("info_text");
    askLegion(game);
    game.see("buy_button");

    choose(game, "upgrade_button_01");
    EXPECT_EQ(UpgradeUI::instance()->selectedTypeId(), Tracks);
    EXPECT_FALSE(game.sees("upgrade_button_01/up_image"));
    // One part is developed at a time, so the tracks are refused while the turret is under way.
    // Answering the message leads back to the turret.
    game.press("use_button");
    game.see("SERVER_ERROR_LESS_UPGRADE_THREAD");
    game.press("yes");
    game.settle();
    EXPECT_EQ(UpgradeUI::instance()->selectedTypeId(), Turret);

    EXPECT_TRUE(game.sees("UPGRADE_NEXT_STAGE"));
    game.press("levelbutton_left");
    game.see("UPGRADE_EQUIPED");
    EXPECT_FALSE(game.sees("UPGRADE_NEXT_STAGE"));
    // Back to the next stage, because the stage already reached has nothing to speed up.
    game.press("levelbutton_right");
    game.press("buy_button");
    game.press("item_2/button");
    game.see("count_text");
    // As many items as the remaining time can use, which is also the most that the field accepts.
    const std::string needed = SpeedUpManager::usableCount(HourItem, Turret).text();
    EXPECT_EQ(countField().text(), needed);
    // What is typed is brought into the range from 1 to the needed count: 0 becomes 1, and a
    // number too long for 64 bits becomes the needed count.
    for (const auto& [typed, shown] :
         {std::pair{"0", std::string("1")}, {"99999999999999999999999", needed}}) {
        countField().setText(typed);
        game.wait(100);
        EXPECT_EQ(countField().text(), shown);
    }
    // One item fewer than needed leaves the upgrade running, and the field then shows the 1 that
    // is still of use. If 3 were needed, 2 would be used first and then 1.
    game.press("sub");
    game.press("use");
    game.settle();
    EXPECT_EQ(countField().text(), "1");
    game.press("use");
    game.waitUntilGone("count_text");
    game.see("EXCLAMATION_RESEARCH_COMPLETED");
    EXPECT_TRUE(game.sees("upgrade_button_03/update_prompt"));

    // The upgrade is complete by now, so the button merely collects it: the diamonds stay the same
    // and the level rises by one.
    const uint32_t diamonds = me().diamonds();
    game.press("speed_up/buy_button");
    game.waitUntilGone("speed_up");
    game.settle();
    EXPECT_EQ(me().diamonds(), diamonds);
    EXPECT_EQ(ownedTanks().getThisUpgradesLevel(Turret), level + 1);
    EXPECT_EQ(game.text("level/level_text"), "STAGE " + std::to_string(level + 1));
    EXPECT_NE(game.text("info_text"), rate);
}

TEST(UpgradePage, UnderTheTutorialsLockOnlyItsButtonAnswers) {
    Game game;
    enterUpgrades(game);
    choose(game, "upgrade_button_03");
    lobby().currentPage()->lockExceptBy("buy");
    const UIView& strip = *Hands::view("scrollbar");
    // Touches the strip beside the chosen card, which would bring another card if the lock let it
    // through.
    game.pressAt(strip.absCenterPos() + glm::dvec2(256, 0));
    game.settle();
    EXPECT_EQ(UpgradeUI::instance()->selectedTypeId(), Turret);
    game.press("use_button");
    game.settle();
    // The lock is lifted before the upgrade is collected, as that takes a different button.
    TutorialLock::release();
    EXPECT_TRUE(ownedTanks().getThisUpgrades(Turret)->is_started());

    game.skip(8 * 3'600'000);  // the upgrade ends, without any help from the legion
    game.press("buy_button");
    game.see("use_button");
    EXPECT_FALSE(ownedTanks().getThisUpgrades(Turret)->is_started());
}

TEST(GaragePage, TheWheelTurnsTheStripCardByCard) {
    Game game;
    enterGarage(game);
    game.wheel("garage_button_09", 1);
    game.settle();
    EXPECT_NE(selectedTank(), Draco);
    // One step back has to undo one step forward, so a turn that moved further one way than the
    // other would miss Draco.
    game.wheel("garage_button_09", -1);
    game.settle();
    EXPECT_EQ(selectedTank(), Draco);
}

TEST(GaragePage, AShortfallOpensTheStore) {
    Game game({.prepare = [](Game& game) { game.role().profile.money = 0; }});
    enterGarage(game);
    // The page opens with Draco, so this press tries to buy that tank without money.
    game.press("buy_button");
    game.see("merchandise_button_01");
    EXPECT_FALSE(TankManager::hasTank(Draco));
}

TEST(UpgradePage, TheSpeedUpPanelGivesWayToTheStore) {
    Game game({.prepare = [](Game& game) { game.role().profile.money = 0; }});
    // The turret can be started without money; finishing it early is what the player can't pay
    // for.
    startTurret(game);
    askLegion(game);
    game.press("buy_button");
    game.press("speed_up/buy_button");
    game.see("merchandise_button_01");
    EXPECT_FALSE(game.sees("speed_up")) << "the panel would cover the store";
}
