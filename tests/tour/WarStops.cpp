/*
 * Shows the land war from its headquarters to the final. The `.prepare` setting puts the war into
 * the stage that a page needs, and a stop then opens the headquarters or the land war and presses
 * on. Two stops also send messages to the role, one before its page opens and one while it is
 * open.
 */
#include "net/messages/LandWarMessages.h"
#include "peers/hall/Standings.h"
#include "tests/fixture/Tour.h"
#include "tests/fixture/WarWays.h"

namespace {

using enum LAND_WAR_STAGE_TYPE;

void openReports(Game& game) {
    openLandWar(game);
    game.press("log_button");
}

}  // namespace

STOP(war_medal) { openHeadquarters(game); }
STOP(war_no_locks) { openHeadquarters(game, "lock_button"); }
STOP(war_reports) { openReports(game); }
STOP(war_reports_east) { openReports(game), game.press("zone_3"); }
STOP(war_reports_other) { openReports(game), game.press("other"); }

STOP(war_garrison) {
    openHeadquarters(game, "command_button");
    game.press("member_button");
}

STOP(war_locks, .prepare = warAt<KNOCKOUT>) {
    // Gives one tank a long rest and one a short rest: 7500 seconds are 2 hours and 5 minutes, 59
    // seconds are less than a minute. Only the first pair names its type, from which the loop
    // deduces the type of the second.
    for (const auto& [model, seconds] : {std::pair{2u, 7500u}, {3u, 59u}}) {
        XMO_Land_War_Tank resting;
        resting.model_id = model;
        resting.end_time = seconds;
        game.role().send(resting);
    }
    openHeadquarters(game, "lock_button");
}

STOP(war_command, .prepare = warAt<FINAL>) { openHeadquarters(game, "command_button"); }

STOP(war_fighters, .prepare = warAt<KNOCKOUT>) {
    openHeadquarters(game, "command_button");
    game.press("member_button");
}

STOP(war_knockout_ranking, .prepare = warAt<KNOCKOUT>) {
    openLandWar(game);
    game.press("entry/tip");
}

STOP(war_tank_choice, .prepare = warAt<KNOCKOUT>) {
    openLandWar(game);
    dragToCard(game, 1);
    game.press("battle_button[1]");
}

STOP(war_final, .prepare = warAt<FINAL>) { openLandWar(game); }

STOP(war_final_team, .prepare = warAt<FINAL>) {
    openLandWar(game);
    game.press("left/members_1");
    game.wait(5500);
}

// `.toLobby` gives this page a game of its own. In a shared game, the land would soon be lost, and a notice
// about that would cover the other pages.
STOP(war_defence, .toLobby = true) { reachTheDefence(game); }

STOP(war_final_decided, .prepare = warAt<FINAL>) {
    openLandWar(game);
    // The page is already open when the change arrives, so this shows an update and not a first
    // display.
    XMO_Land_War_Vs_Info_Change change;
    change.land_id = 203;
    // The two sides must differ in state, 1 for legion 1 and 2 for legion 7. Both legions must
    // exist in the hall, as find is followed unchecked.
    for (const auto& [legion, state] : {std::pair{1u, 1u}, {7u, 2u}}) {
        auto& side = hall::append(change.army_infos);
        hall::describe(side, *game.hall().part<hall::Legions>().find(legion));
        side.army_state = state;
    }
    game.role().send(change);
    game.see("BETNER_FINAL_ABSENT");
}
