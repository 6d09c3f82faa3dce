/*
 * Shows the market's boxes, reels, conversion and library. shopping::enter opens the timed side
 * and shopping::enterRegular the regular one, after which presses lead on. The helpers build on
 * each other: openMore continues from openBox. withSuperBox and withLockedTanks are given to
 * prepare, so the player's state is changed before the market opens.
 */
#include "net/messages/MarketMessages.h"
#include "tests/fixture/Market.h"
#include "tests/fixture/Tour.h"

namespace {

void openLibrary(Game& game) {
    shopping::enter(game);
    game.press("library_button");
}

void openBox(Game& game) {
    shopping::enterRegular(game);
    game.press("box_3/button_open");
    shopping::awaitSpin(game);
}

// Needs the first spin of openBox, because moreButton belongs to its result.
void openMore(Game& game) {
    openBox(game);
    game.press("moreButton");
    shopping::awaitSpin(game);
}

void withSuperBox(Game& game) {
    // The saved record must hold at least one box for front(); a count of 1 makes the super box
    // ready.
    game.role().savedRecord<XMO_Market_Box>().sub_market_boxs.front()->super_market_box_count = 1;
}

void withLockedTanks(Game& game) {
    // Level and rank are high but the cups are zero, so the cups are what is lacking.
    game.role().setLevelAndRank(20, 7);
    game.role().profile.tank_toplist_cup = 0;
    game.role().change(REWARD_TYPE::TANK_ELEMENT, 6, 90);
}

}  // namespace

STOP(market_timed) { shopping::enter(game); }
STOP(market_regular) { shopping::enterRegular(game); }
STOP(market_box_detail) {
    shopping::enterRegular(game), game.press("box_1/boxButton"), game.press("switch_1");
}
STOP(market_box_detail_end) {
    shopping::enter(game), game.press("box_1/boxButton"), game.press("switch_1");
    game.drag("detail1", {0, -200});
}
STOP(market_super_box) { shopping::enter(game), game.press("super_box"); }
STOP(market_convert) { shopping::enterRegular(game), game.press("convert_button"); }
STOP(market_convert_timed) { shopping::enter(game), game.press("convert_button"); }
STOP(market_library) { openLibrary(game); }
STOP(market_library_skins) { openLibrary(game), game.press("skin_piece"); }
STOP(market_library_skins_end) {
    // The rows have to be there before item_3 can be dragged, so the page settles first.
    openLibrary(game), game.press("skin_piece"), game.settle(), game.drag("item_3", {0, -300});
}
STOP(market_sale) {
    openLibrary(game);
    game.settle();
    game.drag("item_3", {0, -400});
    game.press("item_5/delete");
}
STOP(market_library_locks, .prepare = withLockedTanks) { openLibrary(game); }

STOP(market_welcome, .prepare = shopping::firstVisit) { shopping::enter(game); }
STOP(market_first_box, .prepare = shopping::firstVisit) {
    shopping::enter(game);
    game.press("confirm");
    game.wait(3500);
}

STOP(market_super_box_ready, .prepare = withSuperBox) {
    shopping::enterRegular(game);
    game.press("button_free");
    // Waits out the reel, so that the way back starts from its result.
    game.see("oneButton");
    game.press("top/back_button");
    game.settle();
    game.press("right_button");
    game.wait(1000);
}
STOP(market_reel_super, .prepare = withSuperBox) {
    shopping::enterRegular(game);
    game.press("super_box");
    game.see("super_oneButton");
}
// Caught during the second reel; the next two stops catch the first one at its highlight and at
// its end.
STOP(market_reel_spinning, .toLobby = true) { openMore(game), game.wait(1000); }
STOP(market_reel_prize, .toLobby = true) { openBox(game), game.see("highlight"); }
STOP(market_reel_done, .toLobby = true) { openBox(game), game.see("oneButton"); }
STOP(market_summary, .toLobby = true) { openMore(game), shopping::touchAnywhere(game); }
