#pragma once
#include <string>
#include <vector>

#include "runtime/base/Ref.h"

struct XMO_Join_Battlefield_map_ids_map_info;
struct XMO_Map_Id;

// The maps that this client can load, and the question before the others are downloaded.
struct PlayableMaps {
    static std::vector<Ref<XMO_Map_Id>> getCanPlayMaps();
    static std::vector<Ref<XMO_Join_Battlefield_map_ids_map_info>> getCanPlayBattleMaps();
    static bool canLoad(uint32_t map_id);
    // Packages are not fetched for the lowest levels, so a map in one opens no sooner than they are.
    static uint32_t unlockLevel(uint32_t map_id, uint32_t required);
    static bool isDownloadingMap(uint32_t map_id, uint32_t unlockLevel);

    static void updateDownload();  // each frame while the battle page is open
    static void show3GDialog();
    static void setCanDownLoad(bool flag);
    static std::string sizeText(int64_t bytes);  // "3.34M", "512K"
};
