#pragma once
#include <string>

#include "data/Rows.h"

struct DB_MAP_INFO;

// Facts about maps for the cards of the battle page.
struct CardMaps {
    static Row<DB_MAP_INFO> row(uint32_t map_id);  // null if there is no such map
    static std::string name(const DB_MAP_INFO& map);
    static std::string lockText(uint32_t level);

    // These return false for maps that are part of the application.
    static bool isMissing(uint32_t map_id);
    static bool isUnchecked(uint32_t map_id);        // the packages on the device have not been checked yet
    static bool isDownloadBlocked(uint32_t map_id);  // not checked yet, or missing after a failed download
};
