#pragma once
#include "data/Rows.h"
#include "data/TankCodes.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

class TankData;
struct DB_UPGRADE_MAP;
struct XMO_Got_Super_Tank;
struct XMO_Set_Tank_Show_Succeed;
struct XMO_Tank_Sale_List;

using Refused = Callback<const std::string&>;  // gets the text key of the game server's refusal

// Buys tanks, pays for their immediate delivery, chooses the one in use and upgrades its parts. The tanks
// themselves are in `ownedTanks()`.
class TankManager : public Single<TankManager>, public Tracked {
public:
    static TankData* getTankData(uint32_t model_id);  // also if not owned; null for an unknown model
    static bool hasTank(uint32_t model_id);
    static std::string getTankName(uint32_t model_id);  // localised; empty for an unknown model
    static bool useSuperUpgrade(uint32_t model_id);
    static const Rows<DB_UPGRADE_MAP>& getUpgradeMap();  // the table that applies to the tank in use
    // Returns what an upgrade of the tank in use costs if its price in the table is `fund`.
    static uint32_t getUpgradeFund(uint32_t fund);
    int64_t getTankSaleTime(uint32_t model_id) const;  // ms until the tank goes on sale; 0 if unknown

    // The success callbacks get the model's id.
    void buyTank(uint32_t model_id, Callback<uint32_t> callbackSucceed = {}, Refused callbackFailed = {});
    void useTank(uint32_t model_id, Callback<uint32_t> callbackSucceed = {}, Refused callbackFailed = {});
    void haulTank(uint32_t model_id, Callback<uint32_t> callbackSucceed = {}, Refused callbackFailed = {});
    void setTankShow(TANK_SHOW_TYPE type, bool show, uint32_t model_id,
                     Callback<const XMO_Set_Tank_Show_Succeed&> callbackSucceed = {},
                     Refused callbackFailed = {});
    void getTankSaleList(Callback<> callbackSucceed = {});
    void requestUpgradePrice();
    // CURRENCY_FUND starts the development of the part's next level. CURRENCY_MONEY finishes a running
    // development at once, or collects a finished one. `number` is the displayed price.
    void buyUpgrade(uint32_t type_id, UPGRADE currency, uint32_t number, Callback<> succeedCallback = {},
                    Refused failedCallback = {});

    // Doesn't change the record of a tank that the player already owns.
    void addNewTank(uint32_t model_id, uint32_t haul_seconds, uint32_t haul_off, bool needEquip = true);
    void handlerXMOGotSuperTank(const Ref<XMO_Got_Super_Tank>& xmo);
    void update(double dt = 0);

    static void showCheckBuyVipTime(const std::string& text, Callback<> callback = {});
    static void gotoStoreVipTime();

private:
    void putInUse(uint32_t model_id);
    void onBuyTankSucceed(uint32_t model_id, uint32_t haul_seconds, uint32_t haul_off);

    Ref<XMO_Tank_Sale_List> _saleTankXMO;
};
