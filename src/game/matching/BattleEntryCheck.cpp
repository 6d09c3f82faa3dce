/*
 * Decides whether a battle can be entered, and shows a dialog with the first reason against it.
 * run() first deals with a team or queue, then with the rules for legion, land, map and event, and
 * last with the fuel. Where the player can remove the obstacle, the callback `again` leads back to
 * the start of run(), so `enter` is called only after one complete pass. The checks that only
 * refuse end in refuse(), whose result is passed up as the answer.
 */
#include "game/matching/BattleEntryCheck.h"

#include "content/LT.h"
#include "content/packages/PackageController.h"
#include "data/BattleInfo.h"
#include "data/BattleKind.h"
#include "data/rows/BattleRows.h"
#include "game/garage/TankGroupManager.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "game/matching/BattleActivityManager.h"
#include "game/matching/BattleManager.h"
#include "game/matching/PlayableMaps.h"
#include "game/player/Fuel.h"
#include "game/player/GameTables.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "runtime/base/Strings.h"
#include "ui/core/UIViewManager.h"

namespace {

using enum BATTLE_TYPE;

// The result is always true, so that a caller can return it directly or write `condition &&
// refuse(...)`. Without a `text`, the key also serves as the text.
bool refuse(const std::string& key, const std::string& text = {}) {
    views().createDialog(key, DialogModes::ALERT_MODE, "", text.empty() ? key : text);
    return true;
}

bool refuseMap() {
    return refuse(ControllerMaps::instance()->isChecked() ? "SERVER_ERROR_TEAM_CAN_NOT_JOIN"
                                                          : "WARNING_CHECK_MAP_RETRY");
}

// The list is read as running from the lowest group to the highest: for "3,4,5" the tier of 3
// replaces #{mintier} and that of 5 replaces #{maxtier}. A range needs two ends, so a single entry
// gets the plain message.
bool refuseTank(const std::vector<std::string>& tiers) {
    if (tiers.size() < 2) return refuse("SERVER_ERROR_TANK_NOT_FIT");
    const auto tier = [](const std::string& id) {
        return TankGroupManager::getTierText(toU32(toNumber(id)));
    };
    const std::string key = "SERVER_ERROR_TANK_NOT_FIT2";
    return refuse(key, replaceFirst(replaceFirst(LTString(key), "#{maxtier}", tier(tiers.back())),
                                    "#{mintier}", tier(tiers.front())));
}

// Legion-versus-legion battles are only for players who joined their legion before the event started.
bool hasJoinedTooLate() {
    return std::ranges::any_of(BattleActivityManager::instance()->battleActivitys(), [](const auto& slot) {
        // The seconds are widened before the multiplication, since present-day times in
        // milliseconds don't fit into 32 bits. Joining at the very moment of the start is already
        // too late.
        return slot->date->battle_type == LEGION_VS_LEGION_TYPE &&
               slot->eventState() == BATTLE_ACTIVE_EVENT_TYPE::GOING &&
               int64_t{me().joinArmyTime} * 1000 >= slot->activityStartTime;
    });
}

}  // namespace

void BattleEntryCheck::run(Callback<> enter) const {
    // Captures a copy of the check, because the player may answer a dialog long after this object,
    // often a temporary, is gone.
    const Callback<> again(BattleManager::instance(), [check = *this, enter] { check.run(enter); });
    if (!isAllowed(again)) return;
    const auto& gauge = fuel().energyPrice;  // if the fuel is unknown, the server decides
    const bool lacksFuel = gauge && fuelCost() > gauge->energy_current;
    // A refill also leads back through the whole check, not straight to `enter`, since the
    // player's situation may have changed meanwhile.
    lacksFuel ? fuel().fillEnergy(again) : enter();
}

bool BattleEntryCheck::isAllowed(Callback<> again) const {
    // The order matters: while the player is being asked to leave a team or queue, isRefused() is
    // not evaluated, so no second dialog appears.
    return !battles().checkInTeamAndOnMatch(std::move(again)) && !isRefused();
}

uint32_t BattleEntryCheck::fuelCost() const {
    uint32_t cost = fuel().energyCost(battle_type);
    const auto& schedule = BattleActivityManager::instance()->battleActivityData();
    if (!activity_id || !schedule) return cost;
    for (const auto& activity : schedule->activitys) {
        // An event's own price replaces that of the battle type, even if it is 0. An activity that
        // is not in the schedule leaves the type's price in force.
        if (activity->activity_id == activity_id) cost = activity->fuel_cost;
    }
    return cost;
}

// If the player may not enter the battle, tells him why and returns true. If the client lacks the data to
// decide, returns false, and the game server decides.
bool BattleEntryCheck::isRefused() const {
    if (withTeam && !Corps::id())
        return refuse(battle_type == LEGION_VS_LEGION_TYPE ? "LEGION_VS_LEGION_JOIN_BATTLE_NO_CORPS"
                                                           : "TEAM_ADD_LEGION_TIPS");
    if (battle_type == LEGION_VS_LEGION_TYPE && hasJoinedTooLate())
        return refuse("LEGION_VS_LEGION_JOIN_BATTLE_NEW_JOIN_ARMY");
    // For a battle over land the decision ends in this block; map_id, activity_id and the player's
    // level are not looked at.
    if (land_id) {
        if (!LandTables::allMapDownLoadFinish()) return refuseMap();
        return landWar().hasUsedItsTickets(battle_type, land_id) && refuse("SERVER_ERROR_LAND_WAR_NO_TICKET");
    }
    if (!PlayableMaps::canLoad(map_id)) return refuseMap();
    if (activity_id) return isEventRefused();
    const auto map = GameTables::MAP_INFO().find(&DB_MAP_INFO::map_id, map_id);
    return map && map->level_required > me().playerLevel() && refuseMap();
}

bool BattleEntryCheck::isEventRefused() const {
    const BattleActivityManager& events = *BattleActivityManager::instance();
    const auto slot = events.getBattleActivityInfo(activity_id);
    if (!slot) return false;
    // This must come before isOpen(). The list leaves out a slot without tickets, so `slot` may
    // already be the following one, and the player would be told that the event is closed.
    if (events.hasUsedItsTickets(activity_id)) return refuse("SERVER_ERROR_NO_TICKET");
    if (!BattleActivityManager::isOpen(*slot)) return refuse("SERVER_ERROR_ACTIVITY_CLOSED");

    const uint32_t level = PlayableMaps::unlockLevel(map_id, slot->date->min_join_level);
    if (me().playerLevel() < level)
        return refuse("BATTLE_UNLOCKED",
                      replaceFirst(LTString("BATTLE_UNLOCKED"), "#{number}", std::to_string(level)));

    const std::string& admitted = slot->date->tank_group;
    const auto tiers = split(admitted, ',');
    const uint32_t own = TankGroupManager::getDefaultTankGroupID();
    // An empty list admits every tank. Otherwise the group must match one entry as a number: with
    // "3,4" and a tank of group 5, none matches and refuseTank() gives the refusal.
    return !admitted.empty() &&
           std::ranges::none_of(tiers, [&](const std::string& id) { return toNumber(id) == own; }) &&
           refuseTank(tiers);
}
