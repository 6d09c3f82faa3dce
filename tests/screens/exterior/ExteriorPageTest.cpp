/*
 * Tries on, buys, renews and takes off the looks of a tank, and lets them run out: patterns,
 * decals, composed patterns and skins. The steps run through the lobby's views, and their results
 * are checked in up to three places: the player's data behind tank(), the tank shown in the
 * lobby's world, and the money or requests that reach the hall. Choosing a card is just a preview,
 * so a test has to press a button afterwards to change what the tank wears. Several tests move the
 * clock, because looks and sales end with time.
 */
#include <gtest/gtest.h>

#include "content/LT.h"
#include "data/TankData.h"
#include "engine/render/Material.h"
#include "engine/resource/TextureResource.h"
#include "engine/scene/Mesh.h"
#include "game/garage/GarageManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Rewards.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LookMessages.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/SharedMessages.h"
#include "peers/hall/Economy.h"
#include "runtime/base/Find.h"
#include "screens/kit/CardStrip.h"
#include "tests/fixture/Hangar.h"
#include "world/ExhibitionWorld.h"
#include "world/TankDisplayObject.h"

namespace {

using namespace hangar;

// In milliseconds, the unit of remnantMillisecond() and of the clock's steps.
constexpr int64_t Hour = 3'600'000;
// Ids of looks, which differ from the numbers on the cards: pattern_button_03 leads to pattern 1.
constexpr uint32_t Heath = 1, CoalFire = 1, LongWinter = 5;

// Looks the tank up on each call, so it follows when another tank becomes the default one.
TankData& tank() { return *OwnedTanks::defaultTank(); }

// Returns the address of one texture of the tank in the hangar, for example of its "patternMap".
std::string painted(const char* map) {
    const Material& paint = *lobby().world()->tank().turretModel()->material();
    // A missing property and an empty texture both give "", so a test can compare the result
    // without asking first whether the map is used.
    const auto texture =
        paint.propertyExists(map) ? *paint.getProperty(map).get<Ref<TextureResource>>() : nullptr;
    return texture ? texture->texURL : "";
}

}  // namespace

TEST(ExteriorPage, APatternIsBoughtAfterAQuestionAndAnotherPutOnAgain) {
    Game game;
    const uint32_t worn = tank().defaultPatternID();
    enterExterior(game);
    choose(game, "pattern_button_15");
    game.see("pattern_button_15/~" + LTString("TANK_SKIN_PERMANENT"));
    choose(game, "pattern_button_03");
    // The player only tries the new pattern, and doesn't own it yet.
    EXPECT_EQ(tank().defaultPatternID(), worn);
    game.press("buy_button");
    game.see("GARAGE_HAS_BETTER_PATTERN");
    game.press("yes");
    game.see("GARAGE_EQUIPPED");
    EXPECT_EQ(tank().defaultPatternID(), Heath);

    choose(game, "pattern_button_07");
    // A pattern that the player owns already is put on without a question or a payment.
    game.press("use_button");
    game.see("GARAGE_EQUIPPED");
    EXPECT_EQ(tank().defaultPatternID(), worn);
}

TEST(ExteriorPage, NobodyPaysMoreThanThePriceThatHeHasPressed) {
    for (const bool isQuick : {true, false}) {
        Game game({.delayMs = 60, .prepare = [](Game& game) {
                       // Moves the clock to 25 seconds before the end of the hall's week, so that
                       // the sale ends during the test.
                       game.hall().advance((hall::secondsLeftOf(hall::Week, game.role()) - 25) * 1000);
                   }});
        const uint32_t onSale = sales().getSalesMessage(SALE_TYPE::PATTERN)->info->sales_model_id;
        // Searches again on each call, so that it reads the current sale and price even if the
        // list has been replaced.
        const auto look = [&] { return findBy(tank().patterns(), &LookInfo::modelID, onSale); };
        lobby().enterTankExteriroUI(TANK_EXTERIOR_TYPE::PATTERN, onSale);
        game.press("anywhere");
        // The quick run presses with less than 150 left. The other begins below 500 and holds the
        // button for 1'500, so its release falls after the end.
        game.until([&] { return look()->sale()->endTime < (isQuick ? 150 : 500); });
        // Both values are read before the press, since the price may change with the end of the
        // sale.
        const uint32_t shown = look()->nowPriceInfo().number, before = game.role().profile.money;
        EXPECT_LT(shown, look()->priceInfo().number);
        if (isQuick) {
            game.press("buy_button");
            game.settle();
            if (game.sees("yes")) game.press("yes");
            game.see("GARAGE_EQUIPPED");
        } else {
            // When the sale ends, the hall announces no new one.
            game.hall().distort = [](const XMO_Interface& told) -> Ref<XMO_Interface> {
                return dynamic_cast<const XMO_Sales_Promotion_List*>(&told) ? make<XMO_Sales_Promotion_List>()
                                                                            : nullptr;
            };
            game.drag("buy_button", {0, 0}, 1'500);  // the sale ends while the button is held down
            game.settle();
            EXPECT_FALSE(game.sees("yes"));
        }
        // The quick press pays exactly the price that was shown. In the other run the price has
        // risen under the finger, so the release must buy nothing.
        EXPECT_EQ(before - game.role().profile.money, isQuick ? shown : 0);
    }
}

TEST(ExteriorPage, OneLookIsRenewedFromTheHubAndTheOtherRunsOut) {
    Game game({.prepare = withFadingLooks});
    game.press("next_button");
    game.press("pattern_cd_button");
    game.see("PATTERN_COUNTDOWN_TITLE");
    const auto& look = *tank().defaultPattern();
    // The price of a renewal depends on the time that is left, so it is worked out just before the
    // press.
    const uint64_t before = me().fund().value(),
                   shown = look.getRenewalsNowPriceInfo(look.remnantMillisecond()).number;
    game.press("bottom_btn/buy_button");
    game.see("GARAGE_EQUIPPED");
    EXPECT_EQ(before - me().fund().value(), shown);
    // A renewal lasts a week, 7 * 24 = 168 hours. One hour less allows for the time that passes
    // during the test.
    EXPECT_GT(tank().defaultPattern()->remnantMillisecond(), 167 * Hour);

    game.press("close");
    game.press("decal_cd_button");
    game.see("DECAL_COUNTDOWN_TITLE");
    // Half an hour is enough for the decal to run out while its dialog is open. The dialog must
    // close by itself, and id 0 means that no decal is worn.
    game.skip(Hour / 2);
    game.waitUntilGone("pattern_decal_countdown");
    EXPECT_EQ(tank().defaultDecalID(), 0u);
}

TEST(ExteriorPage, ALiveryIsBoughtForItsSecondDurationAndTakenOff) {
    Game game;
    enterExterior(game, "compose_pattern");
    choose(game, "pattern_button_03");
    game.press("buy_Hour_button_2");
    game.press("buy_button");
    dismissPrize(game);
    game.see("mode_text");
    // Stops the test if nothing is worn, because the next line dereferences the livery.
    ASSERT_EQ(tank().defaultComposedPatternID(), CoalFire);
    EXPECT_GT(tank().defaultComposedPattern()->remnantMillisecond(), 7 * 24 * Hour);
    EXPECT_FALSE(game.sees("pattern_button_03/first_buy"));

    // This card stands for wearing no livery, so using it sets the id to 0.
    choose(game, "pattern_button_02");
    game.press("use_button");
    game.see("GARAGE_EQUIPPED");
    EXPECT_EQ(tank().defaultComposedPatternID(), 0u);
}

TEST(ExteriorPage, NothingIsBoughtWhileTheStripStillRollsToAnotherLivery) {
    Game game;
    enterExterior(game, "compose_pattern");
    choose(game, "pattern_button_03");
    // Keeps the place of the button while the first livery is chosen. The two taps then follow
    // each other without a wait, so the second falls into the rolling of the strip, when it isn't
    // settled which livery would be bought.
    const glm::dvec2 buy = Hands::view("buy_button")->absCenterPos();
    game.pressAt(Hands::view("pattern_button_04")->absCenterPos());
    game.pressAt(buy);
    game.settle();
    EXPECT_TRUE(game.requestsOf<XMO_Pattern_Composed_Buy>().empty());
}

TEST(ExteriorPage, ASkinIsMadeFromPiecesAndHiddenFromTheHub) {
    // Gives the pieces before the page opens, so that the button makes the skin from them. Their
    // display goes once the skin is owned.
    Game game({.prepare = [](Game& game) { game.role().change(REWARD_TYPE::TANK_SKIN_PIECE, 3, 80); }});
    enterExterior(game, "skin");
    choose(game, "skin_button03");
    game.see("skin_piece");
    game.press("buy_button");
    dismissPrize(game);
    game.see("STATS_EQUIPPED");
    EXPECT_EQ(tank().defaultSkinID(), LongWinter);
    EXPECT_FALSE(game.sees("skin_piece"));

    game.press("top/back_button");
    game.press("show_skin");
    game.settle();
    // The switch in the hub hides the skin without taking it off.
    EXPECT_FALSE(tank().getTankShow(TANK_SHOW_TYPE::SKIN));
    game.press("btn_exterior");
    game.waitUntilGone("show_skin");
    game.press("btn_exterior");
    game.see("show_skin");
}

TEST(ExteriorPage, OnlyTheTankThatWearsANewLookChanges) {
    Game game;
    // Books the reward in the hall and pushes the change to the player, as if he had won it while
    // looking at some page.
    const auto gain = [&](REWARD_TYPE type, uint32_t id) {
        game.role().push({game.role().change(type, id, 1)});
        game.settle();
    };
    game.press("next_button");
    game.press("show_pattern");
    game.settle();
    gain(REWARD_TYPE::PATTERN, 3);
    EXPECT_EQ(painted("patternMap"), "");  // no pattern is shown, since the player has hidden patterns

    game.press("garage_button");
    game.settle();
    choose(game, "garage_button_02");
    const auto looks = [] {
        return painted("diffuseMap") + painted("patternMap") + painted("decalMap") + painted("emissiveMap");
    };
    // The garage now shows another tank. Rewards for the player's own tank must leave all four of
    // its maps unchanged.
    const std::string others = looks();
    gain(REWARD_TYPE::PATTERN, 4);
    gain(REWARD_TYPE::DECAL, 3);
    gain(REWARD_TYPE::COMPOSED_PATTERN, 3);
    gain(REWARD_TYPE::TANK_SKIN, LongWinter);
    EXPECT_EQ(looks(), others);

    game.press("top/back_button");
    game.press("show_pattern");
    game.settle();
    // The four addresses follow each other in the order of looks(). The skin gives the first, and
    // the second belongs to pattern 4, which was gained after pattern 3.
    EXPECT_EQ(looks(),
              "assets/texture/tank/lupus/skin_5.atf"
              "assets/texture/tank/splinters_4.atf"
              "assets/texture/tank/Decal_3.atf"
              "assets/texture/tank/Clouds.atf");
}

TEST(ExteriorPage, ATankAssembledInTheLibraryReplacesTheShownOne) {
    Game game;
    enterExterior(game, "skin");
    const uint32_t before = OwnedTanks::defaultTankId();
    choose(game, "skin_button03");
    game.press("search_button");
    game.press("market_library/tank_piece");
    game.press("item_1/buyButton");
    dismissPrize(game);
    // The following checks would prove nothing if the default tank were still the old one.
    ASSERT_NE(OwnedTanks::defaultTankId(), before);
    EXPECT_EQ(lobby().world()->lastTank(), OwnedTanks::defaultTankId());
    for (const auto& card : Hands::view("scrollbar")->children()) {
        const auto* skin = dynamic_cast<const StripCard*>(card.get());
        // tank() is the new tank here, so a card left over from the old one would not be found
        // among its skins. Children that aren't cards are skipped.
        if (skin) EXPECT_TRUE(findBy(tank().tank_skins(), &LookInfo::modelID, skin->id));
    }
}

TEST(ExteriorPage, RemembersWhatWasTriedOnUntilItIsLeft) {
    Game game;
    enterExterior(game);
    choose(game, "pattern_button_03");
    game.press("pattern_decal/decal");
    game.settle();
    // Changing to the decals takes the tried pattern off the tank. It comes back below without
    // being chosen again.
    EXPECT_FALSE(lobby().previewedLooks.pattern);

    lobby().enterTankExteriroUI(TANK_EXTERIOR_TYPE::PATTERN);  // a gift opens the page again in this way
    game.settle();
    EXPECT_EQ(lobby().previewedLooks.pattern, Heath);
    EXPECT_FALSE(lobby().has(ExhibitionUI::DECAL_UI_STR));
    game.see("bars");

    lobby().enterGarageUI();  // a link calls this, too; the new page keeps the top and bottom bars
    game.settle();
    game.see("bars");
    EXPECT_FALSE(lobby().has(ExhibitionUI::PATTERN_UI_STR));
    // Entering the garage leaves the page for good, so the remembered choice must be cleared, too.
    EXPECT_EQ(garage().preSelectPatternID, 0u);
}

TEST(ExteriorPage, ALiveryThatRunsOutLeavesTheTankOnAnyPage) {
    Game game(
        {.prepare = [](Game& game) { game.role().change(REWARD_TYPE::COMPOSED_PATTERN, CoalFire, 5); }});
    // Goes to the upgrades, so that the livery runs out while the page for looks isn't open.
    enterUpgrades(game);
    ASSERT_EQ(lobby().world()->lastComposedPattern(), CoalFire);
    game.skip(Hour / 10);
    EXPECT_EQ(lobby().world()->lastComposedPattern(), 0u);
}

TEST(ExteriorPage, ABoughtPatternFadesIsRenewedAndRunsOut) {
    Game game;
    enterExterior(game);
    choose(game, "pattern_button_03");
    game.press("buy_button");
    game.press("yes");
    game.see("GARAGE_EQUIPPED");
    // Leaves the worn pattern the given number of milliseconds and starts the game again. The cast
    // keeps the subtraction signed. A pattern must be worn, since it is dereferenced.
    const auto passAllBut = [&](int64_t ms) {
        game.hall().advance(int64_t(tank().defaultPattern()->remnantMillisecond()) - ms);
        game.restart();
        game.press("next_button");
    };
    passAllBut(Hour / 4);
    game.press("pattern_cd_button");
    game.press("bottom_btn/buy_button");
    game.see("GARAGE_EQUIPPED");
    ASSERT_EQ(tank().defaultPatternID(), Heath);
    EXPECT_GT(tank().defaultPattern()->remnantMillisecond(), Hour);

    // Leaves one minute and then skips two, so that the pattern runs out while the hub is open.
    passAllBut(Hour / 60);
    game.see("pattern_cd_button");
    game.skip(Hour / 30);
    game.waitUntilGone("pattern_cd_button");
    EXPECT_NE(tank().defaultPatternID(), Heath);
}

TEST(ExteriorPage, APatternThatIsWonMeanwhileJoinsTheOthers) {
    // The player owns all packages, so none is offered.
    Game game({.prepare = [](Game& game) { game.role().profile.package_flag = UINT32_MAX; }});
    enterExterior(game);
    choose(game, "pattern_button_05");
    // Kept for comparison, since the prize must not replace what the player is just trying on.
    const auto previewed = lobby().previewedLooks.pattern;
    XMO_Resources_Change prize;
    prize.type = num(REWARD_TYPE::PATTERN);
    prize.id = 14;
    prize.tank_model = tank().model_id;
    prize.remnant_second = 7200;
    rewards().setbonus(prize, 4'000'000, false);
    game.settle();
    EXPECT_EQ(lobby().previewedLooks.pattern, previewed);
    // The prize has got a card of its own and is already worn, although the preview still showed
    // another pattern.
    choose(game, "pattern_button_16");
    game.see("GARAGE_EQUIPPED");
}
