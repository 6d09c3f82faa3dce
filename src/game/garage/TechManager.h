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

// The player's technologies, which tank uses them, and the store's daily offer of their parts. Whenever a
// technology changes, it gets a new TechInfo. So store the technology's type, not its TechInfo.
class TechManager : public Single<TechManager>, public Tracked {
public:
    void update();  // requests a new daily offer when the last one has expired

    // Raised when the player wants to see the running development that blocks a new one. The parameter is the
    // type of the running one.
    Signal<uint32_t> signalShowDeveloping{"TechManager.signalShowDeveloping"};

    static const Rows<DB_TECH>& TECH_TYPE();
    static const Rows<DB_TECH_UPGRADE>& TECH_UPGRADE();

    const std::vector<Ref<TechInfo>>& techInfos() const { return _techInfos; }
    const std::vector<Ref<TechInfo>>& getTechnologyList();  // sorts techInfos() for display, and returns it
    Ref<TechInfo> getThisTechnologyInfo(uint32_t type) const;
    std::vector<uint32_t> getTechnologyEquippedList() const;  // types fitted to the tank in use, by slot

    static bool canBuyTech(uint32_t cost_type, uint32_t id, Amount amount);
    static bool isFull(const TechInfo& info);  // the player has more parts than the remaining levels cost
    bool isAllFull() const;

    void requestDynamicTechInfo(Callback<> callback = {});
    void upgradeTech(uint32_t type, uint32_t level);
    void deliverTech(uint32_t type, uint32_t level);  // finishes the research at once, for diamonds
    void obtainTech(uint32_t type, uint32_t level);
    void equipTech(uint32_t type);
    void unloadTech(uint32_t type);
    void changeTech(uint32_t lastType, uint32_t type);

    void creatTankTechInfos(const Ref<XMO_Tech_Info>& xmo);
    void updateInfo(const XMO_Tech_Update& xmo);
    void loadEquippedDataByTank(uint32_t tank_model_id);
    void setTechNotification() const;

    // The store's daily offer of parts for one technology.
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
    // After the player has seen the hint, it stays hidden until this server time.
    int64_t _showTechPartHintTime = 0;
};

inline TechManager& techs() { return *TechManager::instance(); }
