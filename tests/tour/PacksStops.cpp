// Shows the window for each kind of package that the hall can offer at a discount.
#include "tests/fixture/PushedOffers.h"
#include "tests/fixture/Tour.h"

namespace {

using enum REWARD_TYPE;
using Kind = PACKAGE_SALE_SHOW_TYPE;

// An entry is type, model and amount: 40'000 of FUND, 48 of VIP_TIME and 10 of VOUCHER, with 0 as
// their model. Shared by the stops whose package has a group of supplies.
const std::vector<hall::Goods> Supplies{{FUND, 0, 40'000}, {VIP_TIME, 0, 48}, {VOUCHER, 0, 10}};
// The outer list holds the groups, and an inner list the goods of one group. The groups have to
// suit the kind, such as two of them for a tank with supplies; picture is given where the usual
// one doesn't fit.
void showPack(Game& game, Kind kind, const std::vector<std::vector<hall::Goods>>& groups,
              const char* picture = "Supplies.png") {
    pushed::show(game, pushed::pack(kind, groups, picture));
}

}  // namespace

STOP(pack_tech) { showPack(game, Kind::TECH, {Supplies, {{TECH_PART, 8, 20}}}); }
// Two groups of one item each; pack_big_tank instead puts its two items in a single group.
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
    // Done without showPack, because price and discount have to be zero before the package is
    // shown. The const pointer still lets the package's fields be changed.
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
