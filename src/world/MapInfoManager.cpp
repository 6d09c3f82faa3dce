/*
 * Fills the map records from their table and builds the paths of their files, which for a map in a
 * package lead into that package's folder.
 */
#include "world/MapInfoManager.h"

#include "content/ResourceController.h"
#include "content/packages/PackageController.h"
#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "shell/Configuration.h"

std::string MapInfo::getPackagesPath(std::string path) const {
    // Cuts off as many characters as RES_PATH has, so `path` must start with it.
    const std::string_view root = ResourceController::RES_PATH;
    return inPackages ? path.replace(0, root.size(), ResourceController::RES_PACKAGES + name + "/") : path;
}

std::string MapInfo::folder() const { return getPackagesPath(ResourceController::MAP_PATH) + name + "/"; }
std::string MapInfo::mapTexturePath() const { return getPackagesPath("assets/texture/scene/") + name + "/"; }
bool MapInfo::isDownLoadComplete() const { return ControllerMaps::instance()->isPackageUseable(name); }
double MapInfo::getDownLoadPercentage() const { return ControllerMaps::instance()->getProgressRate(name); }
bool MapInfo::isFailed() const { return ControllerMaps::instance()->getFailedTaskNumber(name) > 0; }

MapInfoManager::MapInfoManager() {
    for (const auto& row : *table<DB_MAP_INFO>()) {
        // Flags of 0 mean ALL (15). A later row with the same id replaces the earlier one.
        _maps[row->map_id] = {.id = row->map_id,
                              .name = row->name,
                              .flags = row->flags ? row->flags : MapInfo::ALL,
                              .inPackages = row->is_package && Configuration::isMobileDevice()};
    }
}

// The pointer stays valid as long as the manager lives, since only the constructor fills the map.
const MapInfo* MapInfoManager::getMapInfo(uint32_t id) const {
    const auto found = _maps.find(id);
    return found == _maps.end() ? nullptr : &found->second;
}
