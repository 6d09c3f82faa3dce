#include "data/LandWarInfo.h"
#include "game/player/GameManager.h"
#include "lobby/ExhibitionUI.h"
#include "peers/hall/Matching.h"
#include "tests/fixture/Tour.h"

namespace {

void openBattles(Game& game, BATTLE_PLAY_MODE mode) {
    hub().last_select_battle_play_mode = num(mode);
    ExhibitionUI::instance()->enterBattleUI();
    game.see("help_text");
}

void openTeam(Game& game) {
    openBattles(game, BATTLE_PLAY_MODE::TEAM);
    game.drag("scrollbar", {-400, 0});
    game.press("legion_team_button");
}

void slowMatching(Game& game) { game.hall().part<hall::Matching>().matchMs = 600'000; }

}  // namespace

STOP(battle_ffa) { openBattles(game, BATTLE_PLAY_MODE::FFA); }
STOP(battle_team) { openBattles(game, BATTLE_PLAY_MODE::TEAM); }
STOP(battle_team_preview) { openTeam(game); }
STOP(battle_events) { openBattles(game, BATTLE_PLAY_MODE::EVENT); }
STOP(battle_land_war) { openBattles(game, BATTLE_PLAY_MODE::LAND_WAR); }

STOP(battle_queue, .prepare = slowMatching) {
    openBattles(game, BATTLE_PLAY_MODE::TEAM);
    game.press("battle_button");
    game.see("3s");
}

STOP(battle_team_queue, .prepare = slowMatching) {
    openTeam(game);
    game.press("invite_button");
    game.see("~has joined");
    game.press("team_join_battle");
    game.see("matching");
}
