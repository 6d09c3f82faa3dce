/*
 * Opens the tabs of the store and the exchange, and buys until offers are sold out. openTab
 * presses the store button, then the tab, and lets the page settle, so a stop can press on at
 * once. The voucher page is entered directly, without the store.
 */
#include "game/player/Purchases.h"
#include "lobby/DialogOpeners.h"
#include "tests/fixture/Tour.h"

namespace {

void openTab(Game& game, const char* tab) {
    game.press("store_button");
    game.press(tab);
    game.settle();
}
void openExchange(Game& game) { openTab(game, "tab_button_07"); }

}  // namespace

STOP(store_special) { openTab(game, "tab_button_02"); }
STOP(store_diamonds) { openTab(game, "tab_button_03"); }
STOP(store_fund) { openTab(game, "tab_button_04"); }
STOP(store_fund_more) { openTab(game, "tab_button_04"), game.drag("merchandise_button_04", {-600, 0}); }
STOP(store_elite_experience) { openTab(game, "tab_button_05"); }
STOP(store_elite_time) { openTab(game, "tab_button_06"); }
STOP(store_vouchers) { enterMarketBuyVoucherUI(); }
STOP(exchange_tanks) { openExchange(game); }
STOP(exchange_skins) { openExchange(game), game.press("skin_button"); }
STOP(exchange_buy) { openExchange(game), game.press("item_1"), game.press("add"); }
STOP(exchange_rules) { openExchange(game), game.press("rule_button"); }

STOP(exchange_sold_out, .toLobby = true) {
    openExchange(game);
    // The order is fixed: the item opens the purchase, speed_add raises the amount and buy
    // completes it.
    for (const char* sign : {"item_5", "speed_add", "buy"}) game.press(sign);
    game.settle();
    game.wait(3000);
    game.drag("item_7", {-400, 0});
}

STOP(store_paying, .toLobby = true) {
    openTab(game, "tab_button_03");
    // Set only after the tab is open, so the page has to react to a payment that begins while it
    // is shown.
    purchases().onIAPing = true;
    game.drag("merchandise_button_04", {-600, 0});
}

STOP(store_market_locked, .prepare = [](Game& game) { game.role().setLevelAndRank(3, 1); }) {
    openTab(game, "tab_button_01");
}

STOP(store_special_sold_out, .toLobby = true) {
    openTab(game, "tab_button_02");
    // Buys until the sign appears, however many purchases that takes. The limit of ten ends the
    // loop if it never does.
    for (int bought = 0; bought < 10 && !game.sees("sold_out"); ++bought) {
        game.press("merchandise_button_01/buy_button");
        game.settle();
        game.wait(3000);
    }
}
