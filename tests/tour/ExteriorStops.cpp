/*
 * Walks through the pages where a tank's looks are chosen and bought. hangar::enterExterior opens
 * the page, with a key as its second argument where another kind of look is wanted, and
 * hangar::choose then picks one. Stops about looks that run out get them from withFadingLooks.
 */
#include "tests/fixture/Hangar.h"
#include "tests/fixture/Tour.h"

STOP(exterior_patterns) { hangar::enterExterior(game); }

STOP(exterior_decals) {
    hangar::enterExterior(game, "decal");
    hangar::choose(game, "pattern_button_03");
}

STOP(exterior_liveries) { hangar::enterExterior(game, "compose_pattern"); }

STOP(exterior_livery_worn, .toLobby = true) {
    hangar::enterExterior(game, "compose_pattern");
    hangar::choose(game, "pattern_button_03");
    game.press("buy_button");
    hangar::dismissPrize(game);
}

STOP(exterior_livery_locked) {
    hangar::enterExterior(game, "compose_pattern");
    hangar::choose(game, "pattern_button_07");
}

STOP(exterior_skins) {
    hangar::enterExterior(game, "skin");
    hangar::choose(game, "skin_button03");
}

STOP(exterior_renewable, .prepare = hangar::withFadingLooks) {
    hangar::enterExterior(game);
    hangar::choose(game, "pattern_button_07");
}

STOP(exterior_renewal, .prepare = hangar::withFadingLooks) {
    // The button pressed next is on this page, so the stop does without enterExterior.
    game.press("next_button");
    game.press("pattern_cd_button");
}

STOP(exterior_switches, .prepare = hangar::withFadingLooks) {
    game.press("next_button");
    game.press("show_decal");
}

STOP(exterior_notched_phone, .device = DeviceKind::IOS, .width = 2436, .height = 1125) {
    hangar::enterExterior(game);
}
