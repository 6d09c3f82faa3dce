/*
 * Takes the game through the pages for upgrading a tank and for getting new ones.
 * hangar::enterUpgrades and hangar::enterGarage open a page, hangar::choose selects something on
 * it, and presses do the rest. Stops about development first call startTurret, then askLegion,
 * because what follows needs an upgrade already under way. Conditions such as a low level are set
 * in prepare, so they hold before the page is opened.
 */
#include "tests/fixture/Hangar.h"
#include "tests/fixture/Tour.h"

STOP(upgrades) { hangar::enterUpgrades(game); }

STOP(upgrades_developing, .toLobby = true) {
    hangar::startTurret(game);
    hangar::askLegion(game);
    // 20 * 60'000 is 1,200,000 milliseconds: twenty minutes of the development pass without
    // waiting for them.
    game.skip(20 * 60'000);
}

STOP(speed_up, .toLobby = true) {
    hangar::startTurret(game);
    hangar::askLegion(game);
    game.press("buy_button");
}

STOP(speed_up_use, .toLobby = true) {
    hangar::startTurret(game);
    hangar::askLegion(game);
    game.press("buy_button");
    game.press("item_2/button");
}

STOP(garage) { hangar::enterGarage(game); }

STOP(garage_shards) {
    hangar::enterGarage(game);
    hangar::choose(game, "garage_button_08");
}

STOP(garage_delivery, .toLobby = true) {
    hangar::enterGarage(game);
    hangar::choose(game, "garage_button_03");
    game.press("buy_button");
    game.press("yes");
    hangar::dismissPrize(game);
    // Comes after the purchase, so these three minutes count towards the delivery.
    game.skip(3 * 60'000);
}

STOP(garage_locked, .prepare = [](Game& game) { game.role().setLevelAndRank(4, 2); }) {
    hangar::enterGarage(game);
}

STOP(garage_wide_phone, .device = DeviceKind::Android, .width = 1480, .height = 720) {
    hangar::enterGarage(game);
    hangar::choose(game, "garage_button_07");
}

STOP(upgrades_level_required, .prepare = [](Game& game) { game.role().setLevelAndRank(4, 2); }) {
    hangar::enterUpgrades(game);
    hangar::choose(game, "upgrade_button_02");
}

STOP(upgrades_fitted) {
    hangar::enterUpgrades(game);
    hangar::choose(game, "upgrade_button_04");
    game.press("levelbutton_left");
}

STOP(upgrades_assist, .toLobby = true) {
    hangar::enterUpgrades(game);
    hangar::choose(game, "upgrade_button_05");
    game.press("use_button");
    game.see("help_button");
}

// With zero cups, the tank behind garage_button_10 is one whose cup requirement isn't met.
STOP(garage_cup_required, .prepare = [](Game& game) { game.role().profile.tank_toplist_cup = 0; }) {
    hangar::enterGarage(game);
    hangar::choose(game, "garage_button_10");
}

STOP(garage_notched_phone, .device = DeviceKind::IOS, .width = 2436, .height = 1125) {
    hangar::enterGarage(game);
}

STOP(upgrades_notched_phone, .device = DeviceKind::IOS, .width = 2436, .height = 1125) {
    hangar::enterUpgrades(game);
}
