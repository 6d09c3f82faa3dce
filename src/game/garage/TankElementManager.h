#pragma once
#include <optional>

#include "data/Rows.h"
#include "data/StoreCodes.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct DB_TANK_ELEMENT_MODEL;
struct DB_TANK_MODEL;

// Tank elements: the shards that a tank is built from.
class TankElementManager : public Single<TankElementManager>, public Tracked {
public:
    static const Rows<DB_TANK_ELEMENT_MODEL>& TANK_ELEMENT_MODEL();
    static Row<DB_TANK_ELEMENT_MODEL> getTankElementDB(uint32_t element_id);
    static Row<DB_TANK_ELEMENT_MODEL> getTankElementByTankModelID(uint32_t tank_model_id);
    static Row<DB_TANK_MODEL> getTankModelByElementID(uint32_t element_id);
    static uint32_t getTankElementPrice(uint32_t tank_model_id);  // 0 if the tank isn't built from elements

    static uint32_t getTankElement(uint32_t element_id);
    static void setTankElement(uint32_t element_id, std::optional<uint32_t> number,
                               std::optional<uint32_t> serialNumber = {});
    static bool canBuyTank(uint32_t tank_model_id);
    static MARKET_LIBRARY_LOCK_TYPE getLockTypeByModelID(const DB_TANK_MODEL& tank);
    // Returns the elements of all tanks, in the order in which MarketLibraryUI shows them.
    static std::vector<Row<DB_TANK_ELEMENT_MODEL>> sortElementBySerial();

    void useTankElement(uint32_t element_id, Callback<> callback = {});
    void saleTankElement(uint32_t element_id, uint32_t count, Callback<> callback = {});
};
