/*
 * Shows the loadout by category, the choice of a country and the technology pages. The numbers
 * passed to openTechnology are technology types, picked for the state they show, such as locked,
 * developing or at an earlier level. Stops that buy something change the role, and they ask for
 * `.toLobby`.
 */
#include "data/TechInfo.h"
#include "game/garage/TechManager.h"
#include "game/player/Labels.h"
#include "screens/kit/CountryUI.h"
#include "tests/fixture/Loadout.h"
#include "tests/fixture/Tour.h"

STOP(loadout_tanks, .toLobby = true) { openLoadout(game, "tank"); }

STOP(loadout_patterns, .toLobby = true) { openLoadout(game, "pattern"); }

STOP(loadout_decal_on_sale, .toLobby = true) {
    openLoadout(game, "decal");
    pressLook(game, 8);
}

STOP(loadout_liveries, .toLobby = true) {
    openLoadout(game, "composedpattern");
    game.press("look_1");
}

STOP(loadout_skins, .toLobby = true) {
    openLoadout(game, "skin");
    game.press("fight_ready_facade/button[1]");
}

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

// Selects one technology after the other, which shows each description.
STOP(technology, .toLobby = true) {
    const auto& tiers = techs().techInfos();
    // Opens on the last tier, so that the first press in the loop selects a neighbour of what is
    // already shown or the same one. There must be at least one tier.
    openTechnology(game, tiers.back()->type());
    // Counts down to 1: with five tiers it presses 4, 3, 2 and 1. Stopping above 0 also keeps the
    // unsigned counter from wrapping round.
    for (size_t place = tiers.size() - 1; place > 0; --place) {
        game.press("tech_button_" + Labels::addZero(static_cast<int64_t>(place)));
        game.settle();
    }
}

STOP(technology_to_unlock, .toLobby = true) { openTechnology(game, 12); }

STOP(technology_highest, .toLobby = true) { openTechnology(game, 7); }

STOP(technology_earlier_level, .toLobby = true) {
    openTechnology(game, 8);
    game.press("levelbutton_left");
}

STOP(technology_developing, .toLobby = true) {
    openTechnology(game, 3);
    game.press("buy_button");
    // Moves on after the purchase, so that the development is shown under way and not at its very
    // start.
    game.skip(200'000);
}

STOP(technology_legion_may_help, .toLobby = true) {
    openTechnology(game, 1);
    game.press("buy_button");
    // The request for help belongs to a running development, so the purchase comes first and the
    // prompt must be there before the button is pressed.
    game.see("UPGRADE_REQUEST_DONATE");
    game.press("assist_button");
}

STOP(technology_rank_lock, .prepare = [](Game& game) { game.role().setLevelAndRank(20, 4); }) {
    openTechnology(game, 21);
}

STOP(technology_wide_phone, .device = DeviceKind::Android, .width = 1480, .height = 720) {
    openTechnology(game, 13);
}
