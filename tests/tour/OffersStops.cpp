#include "lobby/Doors.h"
#include "lobby/ExhibitionUI.h"
#include "tests/fixture/PhoneStore.h"
#include "tests/fixture/PushedOffers.h"
#include "tests/fixture/Tour.h"

namespace {

using enum REWARD_TYPE;
using Kind = PACKAGE_SALE_SHOW_TYPE;

void openSale(SALE_TYPE type, uint32_t model) { enterSaleUI(SaleMode::Sale_Mode, num(type), 0, model); }
void openPackage(uint32_t type_id) { enterSaleUI(SaleMode::Package_Mode, {}, {}, type_id); }

const std::vector<hall::Goods> Supplies{{FUND, 0, 40'000}, {VIP_TIME, 0, 48}, {VOUCHER, 0, 10}};
void showPack(Game& game, Kind kind, const std::vector<std::vector<hall::Goods>>& groups,
              const char* picture = "Supplies.png") {
    pushed::show(game, pushed::pack(kind, groups, picture));
}

// A recruit on a phone, whose store tells prices.
GameSetup recruitOnAPhone() {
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

STOP(pack_tech) { showPack(game, Kind::TECH, {Supplies, {{TECH_PART, 8, 20}}}); }
STOP(pack_tank) { showPack(game, Kind::TANK, {{{DIAMOND, 0, 300}}, {{TANK, 6, 1}}}); }
STOP(pack_tank_tech) { showPack(game, Kind::TANK_TECH, {Supplies, {{TANK, 7, 1}, {TECH_PART, 17, 12}}}); }
STOP(pack_look) { showPack(game, Kind::PATTERN_DECAL, {Supplies, {{PATTERN, 7, 168}}}); }
STOP(pack_two_techs) {
    showPack(game, Kind::TECH_DOUBLE, {Supplies, {{TECH_PART, 3, 20}, {TECH_PART, 12, 8}}});
}
STOP(pack_two_looks) {
    showPack(game, Kind::PATTERN_DECAL_DOUBLE, {Supplies, {{PATTERN, 5, 72}, {DECAL, 6, 72}}});
}
STOP(pack_big_tank) { showPack(game, Kind::BIG_TANK, {{{TECH_PART, 8, 20}, {TANK, 10, 1}}}); }
STOP(pack_three_techs) {
    showPack(game, Kind::THREE_TECH, {{{TECH_PART, 1, 30}, {TECH_PART, 9, 20}, {TECH_PART, 20, 10}}});
}
STOP(pack_big_looks) { showPack(game, Kind::PATTERN_DECAL_BIG, {{{PATTERN, 7, 168}, {DECAL, 6, 168}}}); }
STOP(pack_free_supplies) {
    const auto gift = pushed::pack(Kind::NORMAL, {Supplies});
    gift->discount = gift->price = 0;
    pushed::show(game, gift);
}
STOP(pack_card_and_tank) { showPack(game, Kind::IAP_TANK, {{{CARD, 3, 1}}, {{TANK, 5, 1}}}); }
STOP(pack_shards_and_techs) {
    showPack(game, Kind::TANK_ELEMENT_BLUEPRINT,
             {{{TECH_PART, 8, 5}, {TANK_ELEMENT, 3, 25}, {TECH_PART, 4, 5}}});
}
STOP(pack_two_shards) {
    showPack(game, Kind::TANK_ELEMENT_DOUBLE, {{{TANK_ELEMENT, 2, 20}}, {{TANK_ELEMENT, 5, 15}}});
}
STOP(pack_card_and_diamonds) {
    showPack(game, Kind::CARD_FUND_DIAMOND, {{{CARD, 1, 1}}, {{DIAMOND, 0, 300}}});
}
STOP(pack_card) { showPack(game, Kind::ONLY_CARD, {{{CARD, 2, 1}}}, "Card.png"); }

STOP(sale_more_kinds, .toLobby = true) {
    using enum SALE_TYPE;
    pushed::sales(game, {pushed::sale(MERCHANDISE, 1002, 120), pushed::sale(MERCHANDISE, 702, 150),
                         pushed::sale(MERCHANDISE, 704, 150), pushed::sale(COMPOSE_PATTERN_PICEC, 42, 50),
                         pushed::sale(MERCHANDISE, 1001, 150)});
    openSale(COMPOSE_PATTERN_PICEC, 42);
}
STOP(sale_page_on_its_way, .toLobby = true) {
    pushed::sales(game, {pushed::sale(SALE_TYPE::BATTLE, 1, 100, "https://slow.brakmoor.example/page.xml")});
    openSale(SALE_TYPE::BATTLE, 1);
}
