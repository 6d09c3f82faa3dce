/*
 * Serves a downloaded sale page built around one widget of each registered type, without the
 * pieces that such a widget may look for, and checks that the sale window survives a tap and a
 * drag on it.
 */
#include <gtest/gtest.h>

#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "screens/offers/SaleUI.h"
#include "tests/fixture/PushedOffers.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIWindow.h"

namespace {

TEST(SaleWindow, OutlivesAPageOfAnyWidgetWithoutItsPieces) {
    Game game;
    game.expectsErrors = true;
    for (const auto& [type, make] : UIViewFactory::types()) {
        const std::string page =
            R"(<view name="page" type="sprite2d" width="800" height="350"><view name="all")"
            R"( width="800" height="350" type=")" +
            type + "\"/></view>";
        const std::string address = "https://content.brakmoor.example/" + type + ".xml";
        game.runtime().http.pages[address] = {Bytes(page.begin(), page.end()), 200};
        pushed::sales(game, {pushed::sale(SALE_TYPE::UPGRADE, 0, 20, address)});
        enterSaleUI(SaleMode::Sale_Mode, num(SALE_TYPE::UPGRADE), 0, 0);
        game.wait(700);
        ASSERT_TRUE(SaleUI::instance()) << type;
        game.pressAt(uiWindow().absCenterPos());
        game.drag("sale", {50, 50});
        game.wait(200);
        ASSERT_TRUE(SaleUI::instance()) << type;
        // The window must be gone before the next round, or its instance could pass for the new
        // one.
        SaleUI::instance()->closeUI();
        game.wait(500);
    }
}

}  // namespace
