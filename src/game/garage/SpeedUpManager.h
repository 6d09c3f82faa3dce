#pragma once
#include "data/Rows.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct DB_ITEM;
struct DB_ITEM_TANK_UPGRADE;

// The items that shorten the development of a part of the tank in use.
class SpeedUpManager : public Single<SpeedUpManager>, public Tracked {
public:
    static const Rows<DB_ITEM_TANK_UPGRADE>& TANK_UPGRADE();
    static Row<DB_ITEM_TANK_UPGRADE> getTankUpgradeDB(uint32_t kind_id);
    static std::vector<Row<DB_ITEM>> sortUpgradeDB();  // the speed-up items, by id

    static int64_t getPartFinishTime(uint32_t type_id);       // ms left
    static uint32_t getPartFinishFullTime(uint32_t type_id);  // seconds of the whole development
    static uint32_t finishPrice(int64_t ms);                  // price in diamonds for finishing now
    // The speed of developments that players are shown: 1 without elite time. VipManager has the real speed.
    static double getUpgradeRate();
    // Returns how many items the player can use until the part is finished, at most as many as he has.
    static Amount usableCount(uint32_t kind_id, uint32_t type_id);

    void useSpeedUp(uint32_t tank_model_id, uint32_t type_id, uint32_t item_id, uint32_t number,
                    Callback<> callback = {});
};
