/*
 * Plays through the reward highlights and the fuel refill dialog in a running game, by pressing,
 * waiting and reading what is on the screen. The highlight tests queue rewards and then use the
 * shown reward, the callback count or the order of the views to tell when one has ended and what
 * it covers. The EnergyDialogUI tests lower the fuel in the role's profile before the game starts,
 * then compare the dialog with the diamonds spent and the requests sent.
 */
#include "screens/kit/Reward.h"

#include <gtest/gtest.h>

#include "game/player/Fuel.h"
#include "game/player/PlayerProfile.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/ChatMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "screens/kit/HighLight.h"
#include "tests/fixture/ChatWays.h"
#include "tests/fixture/ServerBonus.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/text/UIText.h"

namespace {

using enum REWARD_TYPE;

std::string shownHighlight() {
    // Gives an empty string while no highlight is on the screen, so a test can poll it before the
    // first one appears.
    const auto* shown =
        dynamic_cast<HighLight*>(Hands::sees("highlight") ? Hands::view("highlight") : nullptr);
    return shown ? shown->bonusType() : "";
}

TEST(HighLight, TheRewardsOfABonusComeOneAtATime) {
    Game game;
    giveServerBonus(game.role());
    game.press("yes");

    for (const char* bonusType : {"number.diamond", "number.exp"}) {
        game.until([&] { return shownHighlight() == bonusType; }, bonusType);
        // The two waits bracket the duration: a highlight is still there 2.2 s after it was
        // noticed, and has gone or given way to the next 0.4 s later.
        game.wait(2200);
        EXPECT_EQ(shownHighlight(), bonusType);
        EXPECT_TRUE(views().dialogViews().empty());
        game.wait(400);
        EXPECT_NE(shownHighlight(), bonusType);
    }
    game.waitUntilGone("highlight");
    game.see("level_up");
    EXPECT_EQ(game.runtime().audio.voices.back()->path, "assets/sound/main_ui_sound/level_up.mp3");
}

TEST(HighLight, CallsBackOnceWhetherItIsShownOrClearedAway) {
    Game game;
    int calls = 0;
    for (const char* bonusType : {"tank", "tank_skins", "pattern"})
        views().createHighLight(bonusType, 1, 5, {&me(), [&] { ++calls; }});
    game.until([&] { return calls == 1; });
    game.see("highlight");
    views().clear();
    // One call came from the reward that ran its course. Clearing the views must add one for the
    // reward on the screen and one for the reward still waiting, 1 + 2 = 3.
    EXPECT_EQ(calls, 3);
    game.press("next_button");
    game.wait(6000);
    EXPECT_EQ(calls, 3);
}

TEST(HighLight, ATapEndsItAndPressesNothingBehindIt) {
    Game game;
    game.press("next_button");
    game.settle();
    const std::string hub = lobby().currentUIName();
    // Read before a highlight covers the button, since the presses below go to a bare position and
    // not to a named view.
    const glm::dvec2 place = Hands::view("battle_button")->absCenterPos();
    int calls = 0;
    for (int i = 0; i < 3; ++i) views().createHighLight("number.fund", 100, 0, {&me(), [&] { ++calls; }});
    game.see("highlight");
    for (const int ended : {1, 2, 3}) {
        // The waits stay below the 2.2 s that a highlight lasts, so the count rises through the
        // tap and not through time.
        game.wait(500);
        game.pressAt(place);
        EXPECT_EQ(calls, ended);
    }
    game.wait(300);
    game.pressAt(place);  // one press more than there are rewards; it must not reach the page
    game.settle();
    EXPECT_EQ(lobby().currentUIName(), hub);
}

TEST(HighLight, HidesANoticeThatOpensMeanwhile) {
    Game game;
    views().createHighLight("number.fund", 100, 0);
    game.see("highlight");
    alert("CHAT_ABUSE");
    game.see("dialog");
    const auto place = [](const char* sign) {
        return uiWindow().group2D()->indexOf(Hands::view(sign)->group2D().get());
    };
    EXPECT_GT(place("highlight"), place("dialog"));
}

TEST(HighLight, ThePhonesBackKeyEndsItAndWhoIsWritingWritesOn) {
    Game game({.device = DeviceKind::Android, .prepare = withoutSmallTalk});
    openChat(game, "globle");
    const auto gain = [] { views().createHighLight("number.fund", 100, 0); };
    gain();
    game.see("highlight");
    game.hold(Key::Back);
    game.waitUntilGone("highlight");
    EXPECT_TRUE(game.sees("news_text"));

    game.press("news_text");
    game.type("Well ");
    gain();
    game.see("highlight");
    // Typed while the highlight covers the page, so the text field must have kept the focus for
    // both halves to end up in one message.
    game.type("done");
    game.waitUntilGone("highlight");
    game.press("news_button");
    game.wait(700);
    EXPECT_EQ(game.requestsOf<XMO_Chat_Message>().at(0)->msg_matter, "Well done");
}

TEST(EnergyDialogUI, ChargesThePriceItShowsAndTheRefillStands) {
    Game game({.prepare = [](Game& game) { game.role().profile.energy = 2; }});
    const uint32_t diamonds = me().diamonds();
    game.press("energybutton");
    game.see("yes");
    const std::string before = game.text("dialog/content");
    game.wait(2000);
    EXPECT_NE(game.text("dialog/content"), before);

    // The digits are pictures, so a higher price is recognised by its width.
    const auto& caption = dynamic_cast<UIText&>(*Hands::view("yes/text"));
    const double width = caption.textWidth();
    fuel().energyPrice->price_money *= 100;
    game.wait(100);
    EXPECT_GT(caption.textWidth(), width);
    // Restores the real price, because the purchase below is checked against it.
    fuel().energyPrice->price_money /= 100;

    const uint32_t price = fuel().refillPrice();
    game.press("yes");
    game.settle();
    // Diamonds and fuel are compared after a restart, so the purchase must outlast the session in
    // which it was made.
    game.restart();
    EXPECT_EQ(me().diamonds(), diamonds - price);
    EXPECT_EQ(fuel().energyPrice->energy_current, fuel().energyPrice->energy_max);

    fuel().energyPrice->energy_current += 2;  // gifts may exceed the maximum
    fuel().fillEnergy();
    game.see("ENERGY_FULL_TANK");
    game.press("close");
    game.waitUntilGone("dialog");
}

TEST(EnergyDialogUI, TooFewDiamondsLeadToTheStore) {
    Game game({.prepare = [](Game& game) { game.role().profile.energy = 2, game.role().profile.money = 1; }});
    game.press("energybutton");
    game.press("yes");
    game.see("SERVER_ERROR_NOT_ENOUGH_OF_MONEY");
    game.press("yes");
    game.settle();
    EXPECT_TRUE(lobby().has(ExhibitionUI::STORE_MAIN_UI_STR));
    // The shortage must be noticed before a purchase is requested.
    EXPECT_TRUE(game.requestsOf<XMO_Energy_Buy>().empty());
}

}  // namespace
