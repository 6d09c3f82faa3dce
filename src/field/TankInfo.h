#pragma once
#include <cstdint>

// The tank that one player brings into a battle.
struct TankInfo {
    uint32_t tankModelID = 0, tankPatternID = 0, tankDecalID = 0;
    double tankPatternDurability = 0, tankDecalDurability = 0;
    uint32_t tankComposedPatternID = 0, tankSkinID = 0;
    uint32_t tankAmmo = 1;
    double tankGoldDurability = 0, tankSilverDurability = 0;
    double tankBodyLength = 0, tankBodyWidth = 0;
    double explosion_injury_ratio = 0;
    bool show_red_explosion = false;
};
