/*
 * Decides which maps this client may offer to the server and drives the download of those that
 * come in packages. The map lists filter the map table by sale state and canLoad(), which asks the
 * package controller whether a packaged map has arrived. updateDownload() feeds that controller
 * with the maps that battle results asked for and may open the size dialog. The answer to the
 * dialog returns through setCanDownLoad(). What was already started or shown is kept in the lobby
 * memory, not here.
 */
#include "game/matching/PlayableMaps.h"

#include <ranges>

#include "content/packages/PackageController.h"
#include "data/rows/BattleRows.h"
#include "game/player/BattleResults.h"
#include "game/player/GameTables.h"
#include "game/player/LobbyMemory.h"
#include "game/player/PlayerProfile.h"
#include "game/player/SaleRules.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "ui/core/UIViewManager.h"
#include "world/MapInfoManager.h"

namespace {

constexpr int64_t RetryMs = 15'000;

// The result types differ only in the record that holds `map_id`, so one template fills both kinds
// of list.
template <class Entry>
std::vector<Ref<Entry>> declaredMaps() {
    std::vector<Ref<Entry>> maps;
    // The first row is the hangar, not a battle map.
    for (const auto& row : GameTables::MAP_INFO().all() | std::views::drop(1)) {
        if (SaleRules::onSale(row->sale_in) && PlayableMaps::canLoad(row->map_id))
            maps.emplace_back(make<Entry>())->map_id = row->map_id;
    }
    return maps;
}

}  // namespace

std::vector<Ref<XMO_Map_Id>> PlayableMaps::getCanPlayMaps() { return declaredMaps<XMO_Map_Id>(); }

std::vector<Ref<XMO_Join_Battlefield_map_ids_map_info>> PlayableMaps::getCanPlayBattleMaps() {
    return declaredMaps<XMO_Join_Battlefield_map_ids_map_info>();
}

bool PlayableMaps::canLoad(uint32_t map_id) {
    const MapInfo* map = MapInfoManager::instance()->getMapInfo(map_id);
    // Unknown maps, maps outside packages and non-mobile devices count as loadable. Just a
    // packaged map on a mobile device has to pass the check below.
    if (!map || !map->inPackages || !Configuration::isMobileDevice()) return true;
    const ControllerMaps& packages = *ControllerMaps::instance();
    return packages.isChecked() && map->isDownLoadComplete();
}

uint32_t PlayableMaps::unlockLevel(uint32_t map_id, uint32_t required) {
    const MapInfo* map = MapInfoManager::instance()->getMapInfo(map_id);
    // With a required level of 3 and a download level of 5, a packaged map unlocks at 5 and
    // another map at 3. If the required level is 8, both unlock at 8.
    return map && map->inPackages ? std::max<uint32_t>(required, Configuration::ENALBE_DOWNLOAD_LEVEL)
                                  : required;
}

bool PlayableMaps::isDownloadingMap(uint32_t map_id, uint32_t unlockLevel) {
    const MapInfo* map = MapInfoManager::instance()->getMapInfo(map_id);
    return map && map->inPackages && me().playerLevel() >= unlockLevel &&
           ControllerMaps::instance()->isChecked() && !map->isDownLoadComplete();
}

void PlayableMaps::updateDownload() {
    ControllerMaps& packages = *ControllerMaps::instance();
    // The level is tested first, so the flag stays unset until the player reaches it; after that
    // the restart happens once for as long as the flag is kept.
    if (me().playerLevel() >= Configuration::ENALBE_DOWNLOAD_LEVEL &&
        !std::exchange(lobbyMemory().isMapDownloaded, true)) {
        packages.stop();
        packages.start();
    }
    packages.tryAgain(RetryMs);
    if (packages.getCurrentStatus() == ControllerMaps::STATE::CHECKING) return;
    const std::vector<std::string> needed = battleResults().getNeedDownLoadMap();
    std::vector<std::string>& wanted = packages.needDownLoadPackages();
    const size_t before = wanted.size();
    for (const std::string& name : needed) {
        if (std::ranges::find(wanted, name) == wanted.end()) wanted.push_back(name);
    }
    // Names are added without duplicates, so the size grows just for new maps. Otherwise the
    // dialog opens only if it hasn't been shown yet.
    if (!needed.empty() && (wanted.size() != before || !lobbyMemory().show_3g_download)) show3GDialog();
}

void PlayableMaps::show3GDialog() {
    const int32_t bytes = ControllerMaps::instance()->getUnfinishSize();
    // Returning before the flag is set lets a later update try again once a size is known.
    if (bytes <= 0) return;
    lobbyMemory().show_3g_download = true;
    const std::string key = "MENU_DOWNLOAD_MAP_POPUP_TIPS";
    views().createDialog(
        key, DialogModes::DIALOG_YES_MODE, "", replaceFirst(LTString(key), "#{value}", sizeText(bytes)),
        {.callback1 = +[] { setCanDownLoad(true); }, .callback2 = +[] { setCanDownLoad(false); }});
}

void PlayableMaps::setCanDownLoad(bool flag) {
    ControllerMaps& packages = *ControllerMaps::instance();
    if (flag) packages.start();  // does nothing during a download
    packages.canDownLoad(flag);
}

std::string PlayableMaps::sizeText(int64_t bytes) {
    constexpr int64_t K = 1024;
    // Below 1 MB the division drops the remainder: 1,048,575 bytes give "1023K" and 1,023 bytes
    // give "0K".
    return bytes >= K * K ? twoDecimals(static_cast<double>(bytes) / K / K) + "M"
                          : std::to_string(bytes / K) + "K";
}
