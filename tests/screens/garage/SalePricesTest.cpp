/*
 * Ends sales while a page or a question is open, and checks that the player is no longer shown the
 * reduced price. Each case runs in a new game, because ending a sale changes the offers for the
 * rest of that game. Setting endTime to a countdown of -1 puts the end in the past at once, and
 * the page has to notice it by itself while the game runs on.
 */
#include <gtest/gtest.h>

#include "game/offers/SaleManager.h"
#include "net/messages/OfferMessages.h"
#include "tests/fixture/Hangar.h"
#include "tests/fixture/Loadout.h"
#include "ui/widgets/text/UIText.h"

namespace {

// Returns the label as a picture, since amounts are drawn as pictures and can't be read as text.
Bytes pictureOf(Game& game, const std::string& label) {
    game.see(label);
    // The size is fixed, so an unchanged label gives the same bytes and two pictures can be
    // compared with ==.
    Image picture(300, 100);
    picture.draw(*dynamic_cast<UIText&>(*Hands::view(label)).container());
    return picture.png();
}

}  // namespace

TEST(SalePrices, AConfirmationClosesWhenThePriceRises) {
    using namespace hangar;
    const struct {
        SALE_TYPE type;
        uint32_t model;  // the good to buy; the player owns a better one, so he is asked first
        const char* question;
        void (*open)(Game&);
    } cases[]{
        {SALE_TYPE::TANK, 4, "GARAGE_HAS_BETTER_TANK", enterGarage},
        {SALE_TYPE::PATTERN, 1, "GARAGE_HAS_BETTER_PATTERN", [](Game& game) { enterExterior(game); }},
    };
    for (const auto& [type, model, question, open] : cases) {
        Game game;
        // The running sale is turned to the good under test before the page opens, so the page
        // opens with that good chosen.
        const auto sale = sales().getSalesMessage(type);
        sale->info->sales_model_id = model;
        open(game);
        game.press("buy_button");
        game.see(question);
        sale->endTime = Countdown(-1);
        game.waitUntilGone(question);
        game.see("use_buy_button/button_text");
    }
}

TEST(SalePrices, AnOpenPageShowsTheFullPriceOnceTheSaleIsOver) {
    using namespace hangar;
    const struct {
        const char *page, *price;
        void (*open)(Game&);
    } cases[]{
        {"garage", "use_buy_button/button_text", enterGarage},
        {"upgrades", "use_buy_button/button_text", enterUpgrades},
        {"decals", "use_buy_button/button_text", [](Game& game) { enterExterior(game, "decal"); }},
        {"loadout", "buy_button/text",
         [](Game& game) {
             openLoadout(game, "decal");
             pressLook(game, 8);
         }},
    };
    for (const auto& [page, price, open] : cases) {
        Game game;
        open(game);
        const Bytes reduced = pictureOf(game, price);
        game.wait(2000);
        // Shows that the label stays the same while the sale runs, so the difference found below
        // comes from the end of the sale and not from an animation.
        ASSERT_TRUE(pictureOf(game, price) == reduced) << page;
        for (const auto& sale : sales().salesMessageOfPromotions()) sale->endTime = Countdown(-1);
        for (const auto& sale : sales().activeMessageOfPromotions()) sale->endTime = Countdown(-1);
        game.wait(2000);
        EXPECT_FALSE(pictureOf(game, price) == reduced) << page;
    }
}
