#include <gtest/gtest.h>

#include "game/matching/BattleManager.h"
#include "game/matching/TeamManager.h"
#include "game/player/GameManager.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "tests/Game.h"
#include "tests/fixture/BattlePage.h"

namespace {

using enum BATTLE_PLAY_MODE;

TEST(BattlePage, ACardStartsItsBattle) {
    Game game;
    game.press("next_button");
    game.press("battle_button");
    game.press("MAP_HARROW");
    game.awaitState(StateType::GameplayState);
    ASSERT_EQ(game.heard<XMO_Join_Battlefield>().size(), 1u);
    EXPECT_EQ(game.heard<XMO_Join_Battlefield>()[0]->map_id, 2u);
}

}  // namespace
