/*
 * Maps a tank model to its tier and the tier to its name and price factors. Lookups go from model
 * id to group id to the group's row, and an unknown id gives a neutral result at each step instead
 * of an error.
 */
#include "game/garage/TankGroupManager.h"

#include "content/LT.h"
#include "data/Tables.h"
#include "data/rows/TankRows.h"
#include "game/player/GameTables.h"
#include "game/player/OwnedTanks.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

const Rows<DB_TANK_GROUP>& TankGroupManager::TANK_GROUP() { return *table<DB_TANK_GROUP>(); }

Row<DB_TANK_GROUP> TankGroupManager::getTankGroup(uint32_t group_id) {
    return TANK_GROUP().find(&DB_TANK_GROUP::group_id, group_id);
}

uint32_t TankGroupManager::getTankGroupID(uint32_t model_id) {
    const auto model = GameTables::tankModel(model_id);
    return model ? model->group_id : UnknownModelsGroup;
}

uint32_t TankGroupManager::getDefaultTankGroupID() { return getTankGroupID(OwnedTanks::defaultTankId()); }

// The minimum itself is enough: with a setting of 5, tier 5 passes and tier 4 doesn't.
bool TankGroupManager::allowsComposedPatterns() {
    return getDefaultTankGroupID() >= Configuration::serverSetting.min_use_composed_pattern_tier;
}

std::string TankGroupManager::getTankGroupNameByGroupId(uint32_t group_id) {
    const auto group = getTankGroup(group_id);
    return group ? group->group_name : "";
}

std::string TankGroupManager::getTierText(uint32_t group_id) {
    return LTString("TANKSHOWROOM_TIER") + " " + LTString(getTankGroupNameByGroupId(group_id));
}

int32_t TankGroupManager::byGroupId(Factor factor, uint32_t group_id) {
    const auto group = getTankGroup(group_id);
    if (!group) return 1;
    // The order must match the enum `Factor`, whose value is the index: UPGRADE is 2 and picks
    // `upgrade_group`. A new factor needs its column at the same position, or the read goes past
    // the array's end.
    const int64_t factors[] = {group->pattern_group,     group->decal_group,           group->upgrade_group,
                               group->energy_cost_group, group->energy_fill_group,     group->battle_group,
                               group->challenge_group,   group->pattern_composed_group};
    return static_cast<int32_t>(factors[static_cast<size_t>(factor)]);
}
