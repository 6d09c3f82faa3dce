#pragma once
#include <optional>

#include "data/TankCodes.h"
#include "shell/Single.h"

class PatternDecalBaseInfo;
struct DB_TANK_MODEL;

// The tank, pattern or decal that the player looks at, as far as it decides what its button offers.
struct SelectedInfos {
    enum Status { GARAGE_UNPURCHASED, GARAGE_NOT_EQUIPPED, GARAGE_EQUIPPED, GARAGE_DEVELOPING };
    // How something that the player does not own is got.
    enum class Way { NONE, BUY, PACKAGE, SIGN_IN };
    Status status = GARAGE_UNPURCHASED;
    Way way = Way::BUY;
    uint32_t model_id = 0;
    int64_t sale_time = 0;     // ms until the sale starts
    int64_t package_time = 0;  // ms until the package is gone that brings it; 0: no end is told
    uint32_t level_required = 0, rank_required = 0, vip_level = 0;
    uint32_t cup_required = 0, cup_sub_required = 0;
    uint32_t required_tank_model_id = 0;  // owning it replaces the cup
    uint32_t package_flag = 0;
    bool tank_element = false;  // built from shards only
    uint32_t merchandise_new = 0;
    std::string merchandise_new_type = {};    // the price's number style
    std::optional<int32_t> useful_life = {};  // minutes, -1 for good; tanks have none
};

// What may be bought in the garage and on the exterior pages, and what those pages open with.
class GarageManager : public Single<GarageManager> {
public:
    // The first thing that stands between the player and something that he does not own.
    enum class Lock {
        NONE,
        SALE_TIME,
        CUP_AND_RANK,
        LEVEL,
        RANK,
        CUP,
        VIP_LEVEL,
        PACKAGE_TIME_LIMIT,
        TANK_ELEMENT
    };
    static Lock lockOf(const SelectedInfos& selected);
    // Lists show what has a way, the button says it, and its press takes it.
    using Way = SelectedInfos::Way;
    static Way wayOf(const DB_TANK_MODEL& tank);
    static Way wayOf(const PatternDecalBaseInfo& look);
    // For the lock masks of lists: knows nothing of sale times, packages and shards.
    static bool isUnlock(GARAGE_TYPE type, uint32_t model_id);

    // `discount` is the percentage that is paid.
    static std::string getDiscountString(uint32_t discount, const std::string& salesStr = "SALES_SALE");

    std::optional<uint32_t> prevSelected;         // the tank model that the garage is on, or opens on
    std::optional<uint32_t> currentTimeMode = 1;  // a composed pattern's purchase option, from 1
    uint32_t preSelectPatternID = 0, preSelectDecalID = 0;
};

inline GarageManager& garage() { return *GarageManager::instance(); }
