#pragma once
#include <cstdint>

// The hints of the legion and the land war that the player has seen: a second word of bits in the profile.
struct RoleFlags2Manager {
    enum Flag : uint32_t {
        SHOW_LAND_WAR_SEARCH_TIPS = 1,
        SHOW_LEGION_ICON_TIPS = 2,
        SHOW_LEGION_LAND_COLOR_TIPS = 4
    };

    static bool hasFlag(Flag flag);  // false without a profile
    static void setFlag(Flag flag);  // and sends the whole word

    static void setLandWarSearchTipsTrue() { setFlag(SHOW_LAND_WAR_SEARCH_TIPS); }
    static void setLegionIconTipsTrue() { setFlag(SHOW_LEGION_ICON_TIPS); }
    static void setLegionLandColorTipsTrue() { setFlag(SHOW_LEGION_LAND_COLOR_TIPS); }
};
