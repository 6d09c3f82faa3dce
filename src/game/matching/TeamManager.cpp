/*
 * Sends the player's team requests and keeps the team record that the server pushes. Creating and
 * joining attach the list from PlayableMaps. A reply doesn't touch `team`:
 * handlerXMOLegionTeamInfo() replaces it and handlerXMOLegionTeamRemove() clears it. Both handlers
 * also pass the matching state on to BattleManager, and the first can open the battle page.
 */
#include "game/matching/TeamManager.h"

#include "data/BattleKind.h"
#include "data/LegionCodes.h"
#include "game/landwar/LandWarManager.h"
#include "game/matching/BattleManager.h"
#include "game/matching/PlayableMaps.h"
#include "game/player/OwnedTanks.h"
#include "game/player/RoleManager.h"
#include "game/requests/Request.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LegionTeamMessages.h"
#include "shell/StateController.h"
#include "ui/core/UIViewManager.h"

namespace ops {
// These types tie each request message to its result message, so that requestData() can be called
// with the operation alone.
struct LegionTeamCreate : CodedOp<XMO_Team_Base_Create, XMO_Team_Base_Create_Result> {};
struct LegionTeamJoin : CodedOp<XMO_Team_Base_Join, XMO_Team_Base_Join_Result> {};
struct LegionTeamLeave : CodedOp<XMO_Team_Base_Leave, XMO_Team_Base_Leave_Result> {};
struct LegionTeamPrepare : CodedOp<XMO_Team_Base_Prepare, XMO_Team_Base_Prepare_Result> {};
struct LegionTeamUnPrepare : CodedOp<XMO_Team_Base_Unprepare, XMO_Team_Base_Unprepare_Result> {};
struct LegionTeamRefuse : CodedOp<XMO_Team_Base_Refuse_Join, XMO_Team_Base_Refuse_Join_Result> {};
}  // namespace ops

void TeamManager::createTeam(uint32_t activity_id, uint32_t cur_map_id, uint32_t battle_type,
                             uint32_t land_id, Callback<> callback) {
    GameDataManager::requestData<ops::LegionTeamCreate>({.activity_id = activity_id,
                                                         .battle_type = battle_type,
                                                         .cur_map_id = cur_map_id,
                                                         .land_id = land_id,
                                                         .map_ids = PlayableMaps::getCanPlayMaps()},
                                                        callback);
}

void TeamManager::joinTeam(int32_t team_id, Callback<> callback) {
    GameDataManager::requestData<ops::LegionTeamJoin>(
        {.team_id = team_id, .map_ids = PlayableMaps::getCanPlayMaps()}, callback);
}

void TeamManager::leaveTeam(Callback<> callback) {
    // Matching is switched off before the caller's callback runs, so the callback already sees the
    // new state. `team` is still set at this point unless a removal message has come.
    GameDataManager::requestData<ops::LegionTeamLeave>({}, {this, [callback] {
                                                                battles().onMatching = false;
                                                                callback();
                                                            }});
}

void TeamManager::prepareTeam(Callback<> callback) {
    GameDataManager::requestData<ops::LegionTeamPrepare>({}, callback);
}
void TeamManager::unPrepareTeam(Callback<> callback) {
    GameDataManager::requestData<ops::LegionTeamUnPrepare>({}, callback);
}

void TeamManager::refuseTeam(int32_t team_id, Callback<> callback) {
    GameDataManager::requestData<ops::LegionTeamRefuse>({.team_id = team_id}, callback);
}

void TeamManager::inviteTeam() { ops::post(XMO_Team_Base_Invite{}); }

bool TeamManager::isLedByPlayer(const XMO_Team_Base_Info& team) {
    // Both conditions must hold for the same member; being in a team that someone else leads is
    // not enough.
    return std::ranges::any_of(team.members, [](const auto& member) {
        return member->is_team_leader && member->role_id == RoleManager::currentRoleID();
    });
}

uint32_t TeamManager::minTeamStarNumber(const XMO_Team_Base_Info& team) {
    // Types without three teams need 2 members for a team battle and 1 otherwise. For three-team
    // types the land decides: 2 on a big land, 1 on others.
    if (!is3TeamBattleType(team.battle_type)) return isTeamBattleType(team.battle_type) ? 2 : 1;
    return LandWarManager::getLandTypeByLandID(team.land_id) == LAND_TYPE::BIG ? 2 : 1;
}

void TeamManager::showQuitTeamDialog(Callback<> callback) {
    // `team` is tested first because the dialog can be requested without one. A nonzero status in
    // a 4v4 land war selects the special warning.
    const bool finalMatching = team && team->battle_type == BATTLE_TYPE::LAND_WAR_4V4 && team->team_status;
    // The condition reads `team` afresh at each call, so it turns false as soon as a removal
    // message clears the team.
    confirmWhile([this] { return team != nullptr; },
                 finalMatching ? "BETNER_FINAL_POP_QUIT" : "BATTLE_OUT_TEAM",
                 {this, [=, this] { leaveTeam(callback); }});
}

void TeamManager::handlerXMOLegionTeamInfo(const Ref<XMO_Team_Base_Info>& record) {
    // Sorting comes before the record is stored, so readers of `team` find the members in joining
    // order. Members with equal `join_idx` keep the order in which they arrived.
    std::ranges::stable_sort(record->members, {}, &XMO_Team_Base_Member::join_idx);
    team = record;
    const uint32_t type = record->battle_type;
    // In three-team battles the default tank is registered as locked for the record's land on each
    // such message.
    if (is3TeamBattleType(type)) landWar().addLockTank(OwnedTanks::defaultTankId(), record->land_id);
    if (BattleKind::of(type).teams) battles().setMatching(record->team_status, record->activity_id);
    // The record is stored and the matching state updated even if it doesn't include the player;
    // only the page change below is skipped.
    if (!record->has_self) return;
    // The battle page needs the profile, which is missing while the lobby is loading. The lobby object exists
    // already, so the state is checked, too.
    if (auto* lobby = ExhibitionUI::instance();
        lobby && StateController::instance()->currentType() == StateType::ExhibitionState &&
        record->team_status && !lobby->has(ExhibitionUI::BATTLE_UI_STR))
        lobby->enterBattleUI();
}

void TeamManager::handlerXMOLegionTeamRemove(const XMO_Team_Base_Remove& record) {
    // A removal for another team is ignored, so a late message about a former team can't clear the
    // current one or stop its matching.
    if (!team || team->team_id != record.team_id) return;
    battles().onMatching = false;
    team = nullptr;
}
