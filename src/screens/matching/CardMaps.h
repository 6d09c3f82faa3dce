#pragma once
#include <string>

#include "data/Rows.h"

struct DB_MAP_INFO;

// What the cards of the battle page need to know of a map.
struct CardMaps {
    static Row<DB_MAP_INFO> row(uint32_t map_id);  // null for an unknown one
    static std::string name(const DB_MAP_INFO& map);
    static std::string lockText(uint32_t level);

    // Each of these is false for a map that comes with the game.
    static bool isMissing(uint32_t map_id);
    static bool isUnsure(uint32_t map_id);  // the packages on the device have not been checked yet
    static bool isStuck(uint32_t map_id);   // the same, or it is missing and the check has failed
};
