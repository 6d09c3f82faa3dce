#pragma once
#include <optional>

#include "data/TankCodes.h"
#include "shell/Single.h"

class PatternDecalBaseInfo;
struct DB_TANK_MODEL;

// The properties of the selected tank, pattern or decal that determine what its button offers.
struct SelectedInfos {
    enum Status { GARAGE_UNPURCHASED, GARAGE_NOT_EQUIPPED, GARAGE_EQUIPPED, GARAGE_DEVELOPING };
    // How the player can get something that he doesn't own.
    enum class Acquisition { NONE, BUY, PACKAGE, SIGN_IN };
    Status status = GARAGE_UNPURCHASED;
    Acquisition acquisition = Acquisition::BUY;
    uint32_t model_id = 0;
    int64_t sale_time = 0;     // ms until the sale starts
    int64_t package_time = 0;  // ms until the package with this item ends; 0 if there is no end
    uint32_t level_required = 0, rank_required = 0, vip_level = 0;
    uint32_t cup_required = 0, cup_sub_required = 0;
    uint32_t required_tank_model_id = 0;  // a player who owns this tank needs no cup
    uint32_t package_flag = 0;
    bool tank_element = false;  // the tank can only be built from tank elements
    uint32_t merchandise_new = 0;
    std::string merchandise_new_type = {};    // the text style of the price, such as "number.diamond"
    std::optional<int32_t> useful_life = {};  // minutes, -1 if permanent; tanks have none
};

// Determines what can be bought in the garage and on the pages for patterns and decals, and stores which item
// these pages select when they open.
class GarageManager : public Single<GarageManager> {
public:
    // The first condition for a purchase that the player doesn't meet.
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
    static Lock unmetRequirement(const SelectedInfos& selected);
    // How the player can get a tank, pattern or decal. Lists leave out items with NONE. The button's text and
    // action depend on this value.
    using Acquisition = SelectedInfos::Acquisition;
    static Acquisition acquisitionOf(const DB_TANK_MODEL& tank);
    static Acquisition acquisitionOf(const PatternDecalBaseInfo& look);
    // Returns true if lists show the item without a lock symbol. Ignores sale times, packages and tank
    // elements.
    static bool isUnlock(GARAGE_TYPE type, uint32_t model_id);

    // `discount` is the percentage of the price that remains to be paid.
    static std::string getDiscountString(uint32_t discount, const std::string& salesStr = "SALES_SALE");

    // The tank model that the garage shows now or, if it is closed, will show first.
    std::optional<uint32_t> prevSelected;
    // The selected purchase option of a composed pattern, counted from 1.
    std::optional<uint32_t> currentTimeMode = 1;
    uint32_t preSelectPatternID = 0, preSelectDecalID = 0;
};

inline GarageManager& garage() { return *GarageManager::instance(); }
