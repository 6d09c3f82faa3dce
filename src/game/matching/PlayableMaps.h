#pragma once
#include <string>
#include <vector>

#include "runtime/base/Ref.h"

struct XMO_Join_Battlefield_map_ids_map_info;
struct XMO_Map_Id;

// The maps that this client can load, and the download of the others.
struct PlayableMaps {
    static std::vector<Ref<XMO_Map_Id>> getCanPlayMaps();
    static std::vector<Ref<XMO_Join_Battlefield_map_ids_map_info>> getCanPlayBattleMaps();
    static bool canLoad(uint32_t map_id);
    // The level that unlocks a map. Packages are not downloaded at the lowest levels, so maps in packages are
    // unlocked later.
    static uint32_t unlockLevel(uint32_t map_id, uint32_t required);
    static bool isDownloadingMap(uint32_t map_id, uint32_t unlockLevel);

    static void updateDownload();  // called each frame while the battle page is open
    static void show3GDialog();
    static void setCanDownLoad(bool flag);
    static std::string sizeText(int64_t bytes);  // "3.34M", "512K"
};
