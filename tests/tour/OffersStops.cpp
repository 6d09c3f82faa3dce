/*
 * Opens sale, event and package windows directly through enterSaleUI, without pressing through the
 * lobby. Stops with pushed sales first have the hall send offers, then open the window on one of
 * them. Two package stops are built as Stop objects, which take recruitOnAPhone as the function
 * that makes their setup.
 */
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "tests/fixture/PhoneStore.h"
#include "tests/fixture/PushedOffers.h"
#include "tests/fixture/Tour.h"

namespace {

// The model is the fourth argument, and the third is 0. openPackage passes its type_id in that
// same fourth place.
void openSale(SALE_TYPE type, uint32_t model) { enterSaleUI(SaleMode::Sale_Mode, num(type), 0, model); }
void openPackage(uint32_t type_id) { enterSaleUI(SaleMode::Package_Mode, {}, {}, type_id); }

// Returns the setup of a game on a phone, where prices are in real money.
GameSetup recruitOnAPhone() {
    // Made at the first call and kept until the program ends, so both stops share one store and
    // their setups may go on using it.
    static PhoneStore store(DeviceKind::Android);
    return store.setup([](Game& game) {
        game.role().setLevelAndRank(12, 4);
        game.hall().part<hall::Economy>().popUps = false;
    });
}
void showTankPackage(Game& game, uint32_t type_id) {
    XMO_Active_Promotion_List list;
    auto& show = *list.active_map.emplace_back(make<XMO_Active_Promotion_List_active_map_active_info>());
    show.sales_type = num(SALE_TYPE::TANK_SHOW);
    show.sales_model_id = type_id;
    show.end_seconds = 30 * hall::Hour;
    game.role().send(list);
    // Lets the promotion arrive, so that the window finds it when it opens.
    game.settle();
    openPackage(type_id);
}
const Stop taurus("package_taurus", __FILE__, false, recruitOnAPhone,
                  [](Game& game) { showTankPackage(game, 4); });
const Stop fuel("package_fuel_on_sale", __FILE__, false, recruitOnAPhone, [](Game&) { openPackage(1); });

}  // namespace

STOP(sale_first_page) { enterSaleUI(SaleMode::Sale_Mode, {}, {}, {}); }
STOP(sale_looks) { openSale(SALE_TYPE::PATTERN, 9); }
STOP(sale_goods) { openSale(SALE_TYPE::COMPOSE_PATTERN_ALL, 52); }
STOP(sale_fuel_card) { openSale(SALE_TYPE::PAKEAGE, 1); }
STOP(sale_remote_page) { openSale(SALE_TYPE::UPGRADE, 0); }
STOP(event_workshop) { enterSaleUI(SaleMode::Active_Mode, {}, {}, {}); }
STOP(event_draco) { enterSaleUI(SaleMode::Active_Mode, 101, 0, 9); }
STOP(package_fuel) { openPackage(1); }
STOP(package_corvus) { openPackage(8); }
STOP(elite_comparison) { enterVipInfoUI(5); }
STOP(elite_level_up) { enterVipLevelUpUI(4); }

STOP(sale_more_kinds, .toLobby = true) {
    using enum SALE_TYPE;
    pushed::sales(game, {pushed::sale(MERCHANDISE, 1002, 120), pushed::sale(MERCHANDISE, 702, 150),
                         pushed::sale(MERCHANDISE, 704, 150), pushed::sale(COMPOSE_PATTERN_PICEC, 42, 50),
                         pushed::sale(MERCHANDISE, 1001, 150)});
    // Opens on the fourth of the five pushed sales, so the window has to find it among the others.
    openSale(COMPOSE_PATTERN_PICEC, 42);
}
STOP(sale_page_on_its_way, .toLobby = true) {
    pushed::sales(game, {pushed::sale(SALE_TYPE::BATTLE, 1, 100, "https://slow.brakmoor.example/page.xml")});
    // Opened at once, while the page named by the sale is still on its way.
    openSale(SALE_TYPE::BATTLE, 1);
}
