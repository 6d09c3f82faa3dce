/*
 * Shows the legion's pages: members, badge, founding, search, history and territory. openLegion
 * goes to the page and, given a second argument, presses on to a button there. A player without a
 * legion is made by withoutLegion, either in prepare or in the body. On the store edition,
 * signInAtTheFirm has to come first.
 */
#include "tests/fixture/LegionPage.h"
#include "tests/fixture/StoreEdition.h"
#include "tests/fixture/Tour.h"

namespace {

// Without a button, the stop stays on the edit page; a name presses one more control there, as
// "browse" does for the badge.
void edit(Game& game, const char* button = nullptr) {
    openLegion(game, "information_board/edit_button");
    if (button) game.press(button);
}

void asRecruit(Game& game) {
    withoutLegion(game);
    game.role().profile.rank_level = 2;
    game.role().profile.has_join_army_bonus = 0;
}

}  // namespace

STOP(legion_members) { openLegion(game); }
STOP(legion_member_actions) {
    openLegion(game);
    // The row is found by its member's access, so the stop doesn't depend on the order of the
    // list.
    game.press(rowOf(game, memberWith(ARMY_ACCESS::MEMBER)) + "/edit_button");
}
STOP(legion_store_edition, storeEdition(1480, 720)) {
    signInAtTheFirm(game);
    openLegion(game);
    game.waitUntilGone("land_button");
}
STOP(legion_create_store_edition, storeEdition(1280, 720)) {
    signInAtTheFirm(game);
    withoutLegion(game);
    // Here the legion is taken away while the game runs, so the game must hear of it before the
    // page opens.
    game.settle();
    openLegion(game);
    game.see("name_text");
}
STOP(legion_edit) { edit(game); }
STOP(legion_badge, .toLobby = true) {
    edit(game, "browse");
    game.press("part_112");
    game.press("background_button");
    game.press("part_127");
}
STOP(legion_badge_confirm, .toLobby = true) {
    edit(game, "browse");
    game.press("part_112");
    game.press("pattern_button");
    // Brings part_140 into view before it is pressed.
    scroll(game, "list", 200);
    game.press("part_140");
    game.press("edit_ok");
}
STOP(legion_colors, .toLobby = true) {
    edit(game, "change_color");
    game.press("color_5");
}
STOP(legion_create, .prepare = withoutLegion) {
    openLegion(game);
    game.press("name_text");
    game.type("Moorhens");
}
STOP(legion_create_advice, .prepare = asRecruit) { openLegion(game); }
STOP(legion_create_locked, .prepare = asRecruit) {
    openLegion(game);
    game.press("anywhere");
}
STOP(legion_search) { openLegion(game, "search_button"); }
STOP(legion_search_nothing) {
    openLegion(game, "search_button");
    // Puts the cursor in the field, so that the typed name reaches it.
    game.press("search_text");
    game.type("Zeppelin");
    game.press("search");
}
STOP(legion_history_tab) {
    openLegion(game, "history_button");
    game.press("normal_mode[1]");
}
STOP(legion_territory) { openLegion(game, "land_button"); }
STOP(legion_territory_lands) {
    openLegion(game, "land_button");
    scroll(game, "content_group", 2000);
}
STOP(legion_territory_none, .prepare = withoutLegion) { openLegion(game, "land_button"); }
STOP(legion_medal) {
    openLegion(game, "land_button");
    game.press("victory_dot/query");
}
STOP(legion_land_medal) {
    openLegion(game, "land_button");
    scroll(game, "content_group", 200);
    game.press("territory_score/query");
}
STOP(legion_auction_rules) {
    openLegion(game, "land_button");
    game.press("btn_auction");
}
