/*
 * Shows the stages of the tutorial to a newcomer. Early pages are reached from the start of the
 * game, partly by a TutorialPlayer that plays the first lesson, while the upgrade step is reached
 * by setting the role's status beforehand.
 */
#include "tests/fixture/Tour.h"
#include "tests/fixture/TutorialPlayer.h"

namespace {

void learnUntil(Game& game, const std::string& tip) {
    game.press("PICK_NAME_LATER");
    TutorialPlayer player(game);
    // Returns false only for the wanted tip, which ends the lesson there. The callback must be set
    // before firstLesson, and it may hold `tip` by reference because the lesson runs within this
    // function.
    player.onTip = [&](const std::string& key) { return key != tip; };
    player.firstLesson();
}

void atUpgrade(Game& game) { game.role().new_status = "GAMESTEP_TO_UPGRADE_V6"; }

}  // namespace

STOP(tutorial_name, .role = hall::Role::Newcomer, .toLobby = false) { game.see("GAMESTEP_NAME_V6"); }
STOP(tutorial_controls, .role = hall::Role::Newcomer, .toLobby = false) {
    learnUntil(game, "NEW_TUTORIAL_CONTROL_TITLE");
}
STOP(tutorial_turn, .role = hall::Role::Newcomer, .toLobby = false) { learnUntil(game, "TUTORIAL_TURN_OBJ"); }
STOP(tutorial_speech, .role = hall::Role::Newcomer, .prepare = atUpgrade) {
    game.see("GAMESTEP_TO_UPGRADE_V6");
}
STOP(tutorial_hand, .role = hall::Role::Newcomer, .prepare = atUpgrade) { game.press("anywhere"); }
STOP(tutorial_first_loading, .role = hall::Role::Newcomer, .toLobby = false) { game.see("tips_2_left"); }
STOP(age_rating, .role = hall::Role::Newcomer, .toLobby = false) {
    game.see("tips_2_left");
    game.press("age");
    game.see("AGE_APPROPRIATE_TIPS_TITEL");
}
STOP(tutorial_second_loading, .role = hall::Role::Newcomer, .toLobby = false) {
    learnUntil(game, "");
    game.see("TUTORIAL_CONTROL_LOADING");
}
