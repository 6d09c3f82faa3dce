/*
 * Answers questions about maps from the map table and from the state of the downloadable packages.
 * The download checks go through packaged(), which returns null for an unknown map as well as for
 * one outside the packages, so they are false for both.
 */
#include "screens/matching/CardMaps.h"

#include "content/LT.h"
#include "content/packages/PackageController.h"
#include "data/rows/BattleRows.h"
#include "game/player/GameTables.h"
#include "runtime/base/Strings.h"
#include "world/MapInfoManager.h"

namespace {

const MapInfo* packaged(uint32_t map_id) {
    const MapInfo* map = MapInfoManager::instance()->getMapInfo(map_id);
    return map && map->inPackages ? map : nullptr;
}

const PackageController& packages() { return *ControllerMaps::instance(); }

}  // namespace

Row<DB_MAP_INFO> CardMaps::row(uint32_t map_id) {
    return GameTables::MAP_INFO().find(&DB_MAP_INFO::map_id, map_id);
}

std::string CardMaps::name(const DB_MAP_INFO& map) { return LTString("MAP_" + upperCase(map.name)); }

std::string CardMaps::lockText(uint32_t level) {
    return replaceFirst(LTString("BATTLE_UNLOCKED"), "#{number}", std::to_string(level));
}

bool CardMaps::isMissing(uint32_t map_id) {
    const MapInfo* map = packaged(map_id);
    return map && !map->isDownLoadComplete();
}

bool CardMaps::isUnchecked(uint32_t map_id) { return packaged(map_id) && !packages().isChecked(); }

bool CardMaps::isDownloadBlocked(uint32_t map_id) {
    // Once the packages are checked, a failure blocks only maps that are still incomplete; a map
    // that has been downloaded completely stays available.
    return packaged(map_id) && (!packages().isChecked() || (packages().isFailed() && isMissing(map_id)));
}
