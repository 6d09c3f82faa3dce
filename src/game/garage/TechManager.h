#pragma once
#include "data/Rows.h"
#include "shell/Signal.h"
#include "shell/Single.h"

class TechInfo;
struct CanBuyTechPartInfo;
struct DB_TECH;
struct DB_TECH_UPGRADE;
struct XMO_CanBuyTechPart;
struct XMO_Tech_Info;
struct XMO_Tech_Info_tank_techs_tank_tech_info;
struct XMO_Tech_Info_techs_tech_info;
struct XMO_Tech_Update;
struct XMO_Tech_Upgrade_Succeed;

// The player's technologies, which tank uses them, and the store's daily offer of their parts. A TechInfo is
// replaced whenever its technology changes, so remember its type instead.
class TechManager : public Single<TechManager>, public Tracked {
public:
    void update();  // requests the next daily offer when one has expired

    // Raised when the player wants to see the development (by its type) that blocks another one.
    Signal<uint32_t> signalShowDeveloping{"TechManager.signalShowDeveloping"};

    static const Rows<DB_TECH>& TECH_TYPE();
    static const Rows<DB_TECH_UPGRADE>& TECH_UPGRADE();

    const std::vector<Ref<TechInfo>>& techInfos() const { return _techInfos; }
    const std::vector<Ref<TechInfo>>& getTechnologyList();  // the same list, which this sorts for display
    Ref<TechInfo> getThisTechnologyInfo(uint32_t type) const;
    std::vector<uint32_t> getTechnologyEquippedList() const;  // the types on the tank in use, in their order

    static bool canBuyTech(uint32_t cost_type, uint32_t id, Amount amount);
    static bool isFull(const TechInfo& info);  // the player has parts to spare
    bool isAllFull() const;

    void requestDynamicTechInfo(Callback<> callback = {});
    void upgradeTech(uint32_t type, uint32_t level);
    void deliverTech(uint32_t type, uint32_t level);  // finishes it at once, for diamonds
    void obtainTech(uint32_t type, uint32_t level);
    void equipTech(uint32_t type);
    void unloadTech(uint32_t type);
    void changeTech(uint32_t lastType, uint32_t type);

    void creatTankTechInfos(const Ref<XMO_Tech_Info>& xmo);
    void updateInfo(const XMO_Tech_Update& xmo);
    void loadEquippedDataByTank(uint32_t tank_model_id);
    void setTechNotification() const;

    // The daily offer.
    void requestCanBuyTechPart(Callback<> callback = {});
    static bool isSendGetCanBuyTechPart();
    void setCanBuyTechPart(const XMO_CanBuyTechPart& offer);
    const CanBuyTechPartInfo* canBuyTechPartInfo() const { return _canBuyTechPartInfo.get(); }
    void buyTechPart(uint32_t tech_type, uint32_t tech_part_number, uint32_t pay_type, uint32_t pay_number);
    bool showTechPartHint() const;
    void setTechPartHint(bool refresh);

private:
    XMO_Tech_Info_tank_techs_tank_tech_info* tankTechInfo(uint32_t tank_model_id) const;
    void replaceInfo(const XMO_Tech_Info_techs_tech_info& record);
    void upgradeTechSucceed(const XMO_Tech_Upgrade_Succeed& xmo);
    void onTechUpgradeFailed(const std::string& key, const std::string& currency, uint32_t price);
    void refit(uint32_t off, uint32_t on);

    Ref<XMO_Tech_Info> _dynamicTechInfo;
    std::vector<Ref<TechInfo>> _techInfos;

    Ref<CanBuyTechPartInfo> _canBuyTechPartInfo;
    bool _showTechPartHint = true;
    int64_t _showTechPartHintTime = 0;  // server time until which a hint that was seen stays hidden
};

inline TechManager& techs() { return *TechManager::instance(); }
