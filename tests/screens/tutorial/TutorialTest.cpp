#include <gtest/gtest.h>

#include <set>

#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/RoleFlagsManager.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/PlayerMessages.h"
#include "peers/hall/Battles.h"
#include "tests/Game.h"
#include "tests/fixture/Pupil.h"

namespace {

const std::string& step() { return GameStepManager::instance()->currentRookieStepName(); }

void obeyUntil(Game& game, const std::function<bool()>& done) {
    for (int acts = 0; !done(); ++acts) {
        if (acts == 200) throw Error("stuck at " + step() + "\n" + game.screen());
        EXPECT_FALSE(game.sees("LEVEL_UP_UNLOCK") && (game.sees("anywhere") || game.sees("tutorial_hand")))
            << "a new level lies below the guide at " << step();
        Pupil(game).obey();
        game.wait(600);
    }
}

void shortenBattles(Game& game) { game.hall().part<hall::Battles>().limitTo(20); }

GameSetup newcomer(DeviceKind device = DeviceKind::Desktop) {
    return {.role = hall::Role::Newcomer, .device = device, .toLobby = false, .prepare = shortenBattles};
}

void expectFree(Game& game) {
    game.see("GAMESTEP_FINISHED_V6");
    game.press("anywhere");
    game.settle();
    EXPECT_EQ(game.role().new_status, GAMESTEP::NEW_FINISHED);
    EXPECT_EQ(game.heard<XMO_Get_Rookie_Money>().size(), 2u);
}

struct Tutorial : testing::TestWithParam<DeviceKind> {};

}  // namespace

TEST_P(Tutorial, ANewcomerOnlyHasToDoWhatTheScreenSays) {
    Game game(newcomer(GetParam()));
    obeyUntil(game, GameStepManager::isOutOfGamestep);
    expectFree(game);
}

INSTANTIATE_TEST_SUITE_P(ByKeysAndThumbs, Tutorial,
                         testing::Values(DeviceKind::Desktop, DeviceKind::Android));

TEST(RookieGuide, ItGoesOnAfterAnEndAtEveryStep) {
    Game game(newcomer());
    std::set<std::string> ended{""};
    for (;;) {
        obeyUntil(game, [&] { return !ended.contains(step()); });
        if (GameStepManager::isOutOfGamestep()) break;
        ended.insert(step());
        game.wait(500);
        game.restart();
    }
    EXPECT_GE(ended.size(), 14u);
    expectFree(game);
}

TEST(RookieGuide, ARefusedGiftIsOfferedAgain) {
    Game game({.role = hall::Role::Newcomer,
               .prepare = [](Game& game) { game.role().new_status = GAMESTEP::NEW_GIVE_TANK; }});
    game.role().profile.has_rookie_fund = 1;  // behind the client's back
    game.press("anywhere");
    game.press("yes");
    game.role().profile.has_rookie_fund = 0;
    game.see("GAMESTEP_GIVE_TANK_V6");
    obeyUntil(game, GameStepManager::isToUpgrade);
    EXPECT_EQ(hub().xAttributeInfo()->has_rookie_fund, 1u);
}

TEST(RookieGuide, TheTechnologiesAreShownOnce) {
    Game game({.prepare = [](Game& game) {
        game.role().profile.role_flags &= ~RoleFlagsManager::IS_SHOW_TECH_GAME_STEP;
    }});
    game.press("next_button");
    game.see(std::string(GAMESTEP::TECH_1));
    obeyUntil(game, GameStepManager::isOutTechGameStep);
    game.settle();
    EXPECT_EQ(ExhibitionUI::instance()->currentUIName(), ExhibitionUI::TECHNOLOGY_UI_STR);
    game.press("top/back_button");
    game.see("upgrade_button");
    EXPECT_FALSE(game.sees("anywhere"));
}
