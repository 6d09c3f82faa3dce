/*
 * Shows the battle page in its modes, and the waits for opponents. openBattlePage, openLandWar and
 * openLegionTeam open a page, and dragToCard moves to a card further along. Where a stop needs
 * slow matching or a knockout stage, prepare sets the hall to it beforehand.
 */
#include "game/matching/TeamManager.h"
#include "game/player/Labels.h"
#include "net/messages/LegionTeamMessages.h"
#include "peers/hall/LandWarFeature.h"
#include "peers/hall/Matching.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "tests/fixture/BattlePage.h"
#include "tests/fixture/Tour.h"

namespace {

using enum BATTLE_PLAY_MODE;

// Ten minutes in milliseconds, far longer than these stops wait, so that a battle doesn't cut the
// queue short.
void slowMatching(Game& game) { game.hall().part<hall::Matching>().matchMs = 600'000; }
void knockout(Game& game) { hall::startLandWar(game.hall(), LAND_WAR_STAGE_TYPE::KNOCKOUT, 1000); }

}  // namespace

STOP(battle_ffa) { openBattlePage(game, FFA); }
STOP(battle_team) { openBattlePage(game, TEAM); }
STOP(battle_team_preview) { openLegionTeam(game); }
STOP(battle_events) { openBattlePage(game, EVENT); }
STOP(battle_events_more) { openBattlePage(game, EVENT), dragToCard(game, 2); }
STOP(battle_events_to_come) { openBattlePage(game, EVENT), dragToCard(game, 4); }
STOP(battle_land_war_tips) { openLandWar(game); }

STOP(battle_ffa_locked, .prepare = [](Game& game) { game.role().setLevelAndRank(3, 1); }) {
    openBattlePage(game, FFA);
    dragToCard(game, 2);
}

STOP(battle_land_war_maps, .prepare = [](Game& game) { game.role().setLevelAndRank(3, 1); }) {
    // Static configuration, written before the page opens so that it finds maps 2 and 3 as the
    // available ones.
    Configuration::serverSetting.land_avai_map = {"2", "3"};
    openBattlePage(game, LAND_WAR);
}

STOP(battle_map_download, .device = DeviceKind::Android) {
    offerThirdMap(game);
    openBattlePage(game, FFA);
    // Declining the download leaves the page open with the map still missing.
    game.press("no");
    dragToCard(game, 2);
}

STOP(battle_knockout, .prepare = knockout) { openLandWar(game); }

STOP(battle_knockout_team, .prepare = knockout) {
    openLandWar(game);
    game.press("battle_button");
    game.wait(6000);
}

STOP(battle_queue, .prepare = slowMatching) {
    openBattlePage(game, TEAM);
    game.press("battle_button");
    game.see(Labels::getShowTimeString(3000));
}

STOP(battle_team_queue, .prepare = slowMatching) {
    openLegionTeam(game);
    game.press("invite_button");
    // More than one member means that the invited comrade has joined, and the team can go into
    // battle together.
    game.until([] { return teams().team->members.size() > 1; }, "a comrade");
    game.press("team_join_battle");
    game.see("matching");
}
