/*
 * Shows the main page, the hub behind next_button, and a few windows over them. What a page
 * depends on, such as rank, energy or the season's end, is set in prepare, before the body runs.
 * The body then presses controls or waits for one that tells that the page is there.
 */
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "peers/hall/WarClock.h"
#include "screens/home/BottomUITest.h"
#include "tests/fixture/PopUps.h"
#include "tests/fixture/Tour.h"

STOP(main_page) { game.see("next_button"); }

STOP(
    main_page_newly_ranked, .prepare = [](Game& game) {
        withPopUps(game);
        game.role().setLevelAndRank(4, 2);
        game.role().profile.energy = 2;
    }) {
    // The windows lie in the way at the start, so they are closed in this order: offers, login
    // gift, achievements.
    closeOffers(game);
    game.press("login_bouns/bottom_btn");
    game.press("yes");  // closes the window about achievements
    game.wait(6000);    // until the carousels have moved once
}

STOP(
    main_page_between_seasons,
    .prepare = [](Game& game) { game.hall().part<hall::WarClock>().endSeasonIn(19 * 60); }) {
    game.see("next_button");
}

STOP(garage_hub) { game.press("next_button"); }

STOP(garage_hub_camera, .toLobby = true) {
    game.press("next_button");
    game.press("full_button");
    game.see("logo");
}

STOP(
    garage_hub_rank_tip, .prepare = [](Game& game) {
        game.role().setLevelAndRank(2, 1);
        game.role().profile.total_war_count = 3;  // after so few battles, the tutorial's hand still appears
    }) {
    game.press("next_button");
    game.press("technology_button");
    game.see("avatar_small");
}

STOP(show_room) { game.press("showroom_button"); }

STOP(chat_overlay) { game.press("exclamation_button"); }

STOP(tip_dialog) { enterDialogTipUI("AVATAR_FIRST_CUSTOM"); }

STOP(main_page_wide_phone, .device = DeviceKind::Android, .width = 1480, .height = 720) {
    game.see("next_button");
}

STOP(garage_hub_for_artists, .toLobby = true) {
    // Put in before the hub opens, so that the effect_desk buttons pressed below exist.
    Pages::instance()->add<BottomUITest>(BottomPage);
    game.press("next_button");
    for (const char* key : {"effect", "tank", "remove", "lightning"})
        game.press(std::string("effect_desk/") + key);
}
