/*
 * Plays the first two lessons through the whole client, as a desktop and as an Android device,
 * with `Pupil` doing what the player would do.
 */
#include <gtest/gtest.h>

#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "tests/Game.h"
#include "tests/fixture/Pupil.h"

namespace {

struct Lessons : testing::TestWithParam<DeviceKind> {};

}  // namespace

TEST_P(Lessons, TheFirstIsPlayedByItsTips) {
    Game game({.role = hall::Role::Newcomer, .device = GetParam(), .toLobby = false});
    game.press("PICK_NAME_LATER");
    Pupil(game).firstLesson();
    game.see("GAMESTEP_AVATA_V6");
}

TEST_P(Lessons, TheSecondIsPlayedByItsTips) {
    Game game({.role = hall::Role::Newcomer, .device = GetParam(), .prepare = [](Game& game) {
                   // A newcomer would begin with the first lesson, so both the role's status and
                   // the current step are set for the second one before he joins.
                   game.role().new_status = GAMESTEP::NEW_TO_SECOND_BATTLE;
               }});
    GameStepManager::instance()->setCurrentRookieStepName(GAMESTEP::NEW_SECONDBATTLE);
    hub().joinBattle();
    Pupil(game).secondLesson();
    game.see("GAMESTEP_TO_THIRD_BATTLE_V6");
}

INSTANTIATE_TEST_SUITE_P(ByKeysAndThumbs, Lessons, testing::Values(DeviceKind::Desktop, DeviceKind::Android));
