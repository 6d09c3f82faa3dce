#pragma once
#include "data/Rows.h"

struct DB_TANK_GROUP;

// The tiers of tanks and their price factors. A tier without a row has an empty name and factors of 1.
struct TankGroupManager {
    enum class Factor {
        PATTERN,
        DECAL,
        UPGRADE,
        ENERGY_COST,
        ENERGY_FILL,
        BATTLE,
        CHALLENGE,
        PATTERN_COMPOSED
    };
    static constexpr uint32_t UnknownModelsGroup = 10;

    static const Rows<DB_TANK_GROUP>& TANK_GROUP();
    static Row<DB_TANK_GROUP> getTankGroup(uint32_t group_id);
    static uint32_t getTankGroupID(uint32_t model_id);
    static uint32_t getDefaultTankGroupID();  // the tier of the tank in use
    static bool allowsComposedPatterns();  // whether the tier of the tank in use may have composed patterns

    static std::string getTankGroupNameByGroupId(uint32_t group_id);  // a text key
    static std::string getTierText(uint32_t group_id);                // "TIER II"

    static int32_t byGroupId(Factor factor, uint32_t group_id);
    static int32_t byModelId(Factor factor, uint32_t model_id) {
        return byGroupId(factor, getTankGroupID(model_id));
    }
    static int32_t getTankPatternGroupByModelId(uint32_t id) { return byModelId(Factor::PATTERN, id); }
    static int32_t getTankDecalGroupByModelId(uint32_t id) { return byModelId(Factor::DECAL, id); }
    static int32_t getTankEnergyCostGroupByModelId(uint32_t id) { return byModelId(Factor::ENERGY_COST, id); }
};
