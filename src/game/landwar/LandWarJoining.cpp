/*
 * Takes the player from a chosen land to a team that fights for it. The entry check comes first;
 * then a tank locked to the land leads straight to joinTeam, and without one the player gets a
 * tank choice, after at most one warning. joinTeam runs the entry check itself before it joins or
 * creates the team, so it can also be called alone.
 */
#include "game/landwar/LandWarJoining.h"

#include "content/LT.h"
#include "data/BattleKind.h"
#include "game/garage/TankManager.h"
#include "game/landwar/LandWarManager.h"
#include "game/matching/BattleEntryCheck.h"
#include "game/matching/TeamManager.h"
#include "game/player/OwnedTanks.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LandWarMessages.h"
#include "runtime/base/Strings.h"
#include "ui/core/UIViewManager.h"

namespace {

void showTeam() {
    ExhibitionUI* lobby = ExhibitionUI::instance();
    if (!lobby) return;
    if (UIView* chat = lobby->view("ExclamationUI")) chat->removeFromParent(true);
    lobby->enterBattleUI(BATTLE_PLAY_MODE::LAND_WAR);
}

}  // namespace

void LandWarJoining::joinTeamSelectTank(uint32_t battle_type, uint32_t land_id, uint32_t team_id,
                                        bool warns) {
    LandWarManager& war = landWar();
    // Repeats this call with the same arguments. They are captured by value, since the callback
    // may run after this function has returned.
    const Callback<> again(&war, [=] { joinTeamSelectTank(battle_type, land_id, team_id, warns); });
    const BattleEntryCheck check{.battle_type = battle_type, .land_id = land_id};
    if (!check.isAllowed(again)) return;
    if (const uint32_t locked = war.hasLockTankByLandID(land_id)) {
        const auto join = [=](uint32_t) { joinTeam(battle_type, land_id, team_id); };
        if (locked == OwnedTanks::defaultTankId()) return join(locked);
        // Checks the fuel before it changes the tank in use: without enough fuel, the player can't join.
        return check.run({&war, [=, &war] { TankManager::instance()->useTank(locked, {&war, join}); }});
    }

    // Outside the knockout stages this list is empty, so nothing is refused here. A `leader_max`
    // of 0 means no limit. With 4 of 4 leaders, a player who isn't among them can't create a team
    // (id 0) but may still join an existing one.
    for (const LandWarBattleInfo& land : war.getLandWarKnockoutBattleInfo()) {
        const bool isFull = land.leader_max && land.leader_number >= land.leader_max && !land.in_team;
        if (land.land_id == land_id && isFull && !team_id)
            return alertByAdviser("SERVER_ERROR_LAND_WAR_FULL");
    }

    const Callback<> chooseTank(&war, [=] { enterBattleSelectTank(battle_type, land_id, team_id); });
    if (!warns) return chooseTank();
    const auto warn = [&](const std::string& key, const std::string& text) {
        views().createDialog(key, DialogModes::ALERT_MODE, "", text, {.callback1 = chooseTank});
    };
    const auto battle = war.battleOn(land_id);
    if (is3TeamBattleType(battle_type) && battle && battle->army_count == 1)
        return warn("EW_TIPS_TB_NOENEMY", "EW_TIPS_TB_NOENEMY");
    // The player already stands in the team of a land that the legion owns. The first such land is
    // named, and confirming goes on to the tank choice.
    for (const LandWarBattleInfo& own : war.getLandWarArmyBattleInfo()) {
        if (!own.in_team) continue;
        const std::string land = LTString(war.getLandNameById(own.land_id));
        return warn("EW_TIPS_TB_OWNER", replaceFirst(LTString("EW_TIPS_TB_OWNER"), "#{landname}", land));
    }
    chooseTank();
}

void LandWarJoining::joinTeam(uint32_t battle_type, uint32_t land_id, uint32_t team_id) {
    const Callback<> enter(LandWarManager::instance(), [=] {
        team_id ? teams().joinTeam(static_cast<int32_t>(team_id), &showTeam)
                : teams().createTeam(0, 0, battle_type, land_id);
    });
    BattleEntryCheck{.battle_type = battle_type, .land_id = land_id}.run(enter);
}
