#include "lobby/ExhibitionUI.h"
#include "screens/kit/CountryUI.h"
#include "tests/fixture/Tour.h"

namespace {

void openLoadout(Game& game, const std::string& button) {
    game.press("next_button");
    game.press("battle_button");
    game.press(button);
}

}  // namespace

STOP(loadout_tanks, .toLobby = true) { openLoadout(game, "tank"); }

STOP(loadout_looks, .toLobby = true) { openLoadout(game, "decal"); }

STOP(loadout_technologies, .toLobby = true) { openLoadout(game, "unactive_1"); }

STOP(loadout_empty_slot, .toLobby = true) {
    openLoadout(game, "active_1");
    game.press("tech_list_8");
}

STOP(country_zones, .toLobby = true) { CountryUI::open("de", "Ironfox", 3); }

STOP(country_chosen, .toLobby = true) {
    CountryUI::open("de", "Ironfox", 3);
    game.press("country_button_0");
    game.press("country_button_3");
}
