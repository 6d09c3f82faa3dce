/*
 * Shows the world map, its lands and the pages of rules. openLand and openRules both build on
 * openMap, which makes sure that the map's tab is showing before anything is pressed on it. The
 * stage of the war, set by `.prepare`, decides what a land offers, such as an auction.
 */
#include "lobby/ExhibitionUI.h"
#include "peers/hall/Legions.h"
#include "tests/fixture/Tour.h"
#include "tests/fixture/WarWays.h"

namespace {

using enum LAND_WAR_STAGE_TYPE;

void openMap(Game& game) {
    lobby().enterLandWarUI();
    game.see("button_map");
    // Settling comes first, since a map that is still loading would be taken for another tab.
    if (game.settle(); !game.sees("svg_MID")) game.press("button_map");  // the page may open with another tab
    game.see("svg_MID");
}

void openLand(Game& game, uint32_t land_id) {
    openMap(game);
    selectLand(game, land_id);
}

void openRules(Game& game, const std::string& page) {
    openMap(game);
    game.press("button_desc");
    game.see("page_card");
    // The rules open with the card page, so that one needs no press.
    if (page != "card") game.press("buttonlayer/" + page);
}

void shortOfGlory(Game& game) {
    // The stage is set first, so that the values below are the last to be written. The role must
    // belong to a legion, since the pointer is followed unchecked.
    warAt<AUCTION>(game);
    hall::Legion& legion = *game.hall().part<hall::Legions>().of(game.role());
    legion.military_glory = 3600;
    legion.activity_military_glory = 900;
}

}  // namespace

STOP(map_zones) { openMap(game); }
STOP(map_west) { openMap(game), game.press("svg_WEST"); }
STOP(map_middle) { openMap(game), game.press("svg_MID"); }
STOP(map_east) { openMap(game), game.press("svg_EAST"); }
STOP(map_land, .prepare = warAt<AUCTION>) { openLand(game, 210); }
STOP(map_land_free, .prepare = warAt<KNOCKOUT>) { openLand(game, 115); }
STOP(map_owner, .toLobby = true) { openLand(game, 310), game.press("button2"); }
STOP(map_search, .prepare = warAt<KNOCKOUT>) {
    openLand(game, 203);
    game.press("search");
    game.drag("world_map_search/list", {0, -200}, 300);
}
STOP(map_search_none, .toLobby = true) {
    openMap(game);
    for (const char* button : {"search", "type3", "level3"}) game.press(button);
}
STOP(map_notched_phone, .device = DeviceKind::IOS, .width = 2436, .height = 1125) { openLand(game, 120); }
STOP(map_knockout, .prepare = warAt<KNOCKOUT_CALCULATE>) { openMap(game); }
STOP(map_closed, .prepare = warAt<FREEZE>) { openMap(game); }
STOP(map_bid, .prepare = shortOfGlory) { openLand(game, 210), game.press("auction"); }
// Goes one step beyond map_bid: confirming a bid that the legion cannot pay leads to the offer to
// convert glory.
STOP(map_convert, .prepare = shortOfGlory) {
    openLand(game, 210);
    game.press("auction");
    game.press("confirmButton");
    game.see("world_map_land_conver");
}

STOP(rules_schedule) { openRules(game, "card"); }
STOP(rules_overview) { openRules(game, "process"); }
STOP(rules_auction) { openRules(game, "auction"); }
STOP(rules_battles) { openRules(game, "rule"); }
STOP(rules_stages) { openRules(game, "stage"); }
STOP(rules_rewards) { openRules(game, "reward"); }
