#pragma once
#include <cstdint>

// Flags for the hints about the legion and the land war that the player has seen. They are stored in the
// profile's `role_flags2`.
struct RoleFlags2Manager {
    enum Flag : uint32_t {
        SHOW_LAND_WAR_SEARCH_TIPS = 1,
        SHOW_LEGION_ICON_TIPS = 2,
        SHOW_LEGION_LAND_COLOR_TIPS = 4
    };

    static bool hasFlag(Flag flag);  // false without a profile
    static void setFlag(Flag flag);  // also sends all flags to the game server

    static void setLandWarSearchTipsTrue() { setFlag(SHOW_LAND_WAR_SEARCH_TIPS); }
    static void setLegionIconTipsTrue() { setFlag(SHOW_LEGION_ICON_TIPS); }
    static void setLegionLandColorTipsTrue() { setFlag(SHOW_LEGION_LAND_COLOR_TIPS); }
};
