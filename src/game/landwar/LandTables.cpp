/*
 * Answers questions about the lands of the land war from the game tables and the server settings.
 * A land leads through its type_id to a land type, which in turn limits the tank groups. Lookups
 * with an unknown id give an empty row, an empty text or 0, so callers have to check the result.
 */
#include "game/landwar/LandTables.h"

#include "content/LT.h"
#include "content/packages/PackageController.h"
#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "data/rows/LegionRows.h"
#include "game/player/GameTables.h"
#include "game/player/PlayerProfile.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "world/MapInfoManager.h"

namespace {

// A reference, not a copy, so the functions below read the values that the settings hold at the
// time of the call.
const ServerSetting& setting = Configuration::serverSetting;

}  // namespace

const Rows<DB_LAND_INFO>& LandTables::LAND_INFO() { return *table<DB_LAND_INFO>(); }
const Rows<DB_LAND_ZONE>& LandTables::LAND_ZONE() { return *table<DB_LAND_ZONE>(); }
const Rows<DB_LAND_TYPE>& LandTables::landTypes() { return *table<DB_LAND_TYPE>(); }

Row<DB_LAND_INFO> LandTables::getLandDBById(uint32_t land_id) {
    return LAND_INFO().find(&DB_LAND_INFO::id, land_id);
}

// Returns a text key, not the text itself: the land_name "A1" gives LAND_NAME_A1.
std::string LandTables::getLandNameById(uint32_t land_id) {
    const Row<DB_LAND_INFO> land = getLandDBById(land_id);
    return land ? "LAND_NAME_" + std::string(land->land_name) : std::string();
}

Row<DB_LAND_ZONE> LandTables::getZoneDBByZoneID(uint32_t zone_id) {
    return LAND_ZONE().find(&DB_LAND_ZONE::zone_id, zone_id);
}

Row<DB_LAND_TYPE> LandTables::getLandType(uint32_t level) {
    return landTypes().find(&DB_LAND_TYPE::id, level);
}

uint32_t LandTables::getLandTypeByLandID(uint32_t land_id) {
    const Row<DB_LAND_INFO> land = getLandDBById(land_id);
    return land ? land->type_id : 0;
}

std::string LandTables::getTankGroupLimitByLandType(uint32_t level) {
    const Row<DB_LAND_TYPE> type = getLandType(level);
    return type ? std::string(type->tank_group_limit) : std::string();
}

// The limit is a list with commas: "1,3" gives 1 and 3. Empty parts are skipped, so an empty limit
// or an unknown level gives no groups.
std::vector<uint32_t> LandTables::tankGroupsOfLandType(uint32_t level) {
    std::vector<uint32_t> groups;
    for (const std::string& group : split(getTankGroupLimitByLandType(level), ',')) {
        if (!group.empty()) groups.push_back(toU32(toNumber(group)));
    }
    return groups;
}

bool LandTables::canShowMainEntrance() { return setting.show_land_war_entrance; }
uint32_t LandTables::getLandWarKnockoutDefaultTicket() { return setting.land_war_knockout_ticket_number; }
uint32_t LandTables::getLandWarFinalDefaultTicket() { return setting.land_war_final_ticket_number; }
uint32_t LandTables::getLandWarFinalKnockoutMax() { return setting.land_war_knockout_max_number; }
uint32_t LandTables::getLandWarAuctionMax() { return setting.land_war_auction_max_number; }

bool LandTables::allMapDownLoadFinish() {
    const ControllerMaps& packages = *ControllerMaps::instance();
    // Until the packages have been checked, the answer is no.
    if (!packages.isChecked()) return false;
    return std::ranges::all_of(setting.land_avai_map, [](const std::string& text) {
        const uint32_t id = toU32(toNumber(text));
        const Row<DB_MAP_INFO> row = GameTables::MAP_INFO().find(&DB_MAP_INFO::map_id, id);
        const MapInfo* map = MapInfoManager::instance()->getMapInfo(id);
        // Besides the download, each map needs a table row, a MapInfo and a high enough player
        // level. Row and map are tested first because the rest dereferences them. Maps outside the
        // packages need no download.
        return row && map && int64_t{me().playerLevel()} >= row->level_required &&
               (!map->inPackages || map->isDownLoadComplete());
    });
}

std::string LandTables::calculationRate(uint32_t battle_win_num, uint32_t battle_num) {
    // Rates of 0.01% or less are shown as "0%": 1 win in 10,000 battles fails the test, 1 in 9,999
    // passes. The product is taken in 64 bits, as it would overflow 32 bits from 429,497 wins on.
    const bool shows = battle_num != 0 && uint64_t{battle_win_num} * 10'000 > battle_num;
    return shows ? LTNumber(twoDecimals(100.0 * battle_win_num / battle_num)) + "%" : "0%";
}
