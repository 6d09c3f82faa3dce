/*
 * Brings the game to the screens of a collection event and its card game. Steps run in the written
 * order, also where commas join them. openCollection and openCardGame lead to a page, and
 * finishStage, takeAway and turn change what it shows.
 */
#include "tests/fixture/TimedEvents.h"
#include "tests/fixture/Tour.h"

using namespace events;

STOP(collection_entrance) { game.press("next_button"), game.wait(600); }
STOP(collection_goals) { openCollection(game); }
STOP(collection_help) { openCollection(game), game.press("help_button"); }
STOP(collection_prizes) { openCollection(game), game.press("button_tab_2"); }
STOP(collection_ranking) { openCollection(game), game.press("button_tab_3"); }
STOP(collection_ranking_below) {
    openCollection(game);
    game.press("button_tab_3");
    game.drag("rank_item_2", {0, -200}, 300);
}
STOP(cards_taken_away) { openCardGame(game), game.press(card(2)), game.press(card(7)); }

STOP(collection_last_offer, .toLobby = true) { openCollection(game), finishStage(game); }
STOP(collection_final_ranking, .toLobby = true) {
    openCollection(game), finishStage(game), game.press("button_tab_3");
}
STOP(collection_announced, .toLobby = true) {
    // Here the stages end before the page opens, so it first appears with their outcome.
    for (int stage = 0; stage < 3; ++stage) finishStage(game);
    openCollection(game);
}
STOP(cards_in_play, .toLobby = true) { openCardGame(game, 2), takeAway(game, 4), turn(game, 6); }
STOP(cards_turning, .toLobby = true) { openCardGame(game), takeAway(game, 3), game.press(card(6)); }
STOP(cards_all_turned, .toLobby = true) {
    openCardGame(game);
    takeAway(game, 3);
    // Starts just past the 3 given to takeAway and includes 12, so nine cards are turned.
    for (int position = 4; position <= 12; ++position) turn(game, position);
}
