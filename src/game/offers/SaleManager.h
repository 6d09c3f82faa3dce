#pragma once
#include <string>
#include <vector>

#include "data/OfferInfo.h"
#include "data/StoreCodes.h"
#include "data/TankCodes.h"
#include "shell/Signal.h"
#include "shell/Single.h"

struct XMO_Active_Promotion_List;
struct XMO_Pack_Discount_Buy_Failed;
struct XMO_Pack_Discount_Buy_Succeed;
struct XMO_Pack_Discount_List;
struct XMO_Sales_Promotion_List;

// The promotions that the game server pushes: sales on single goods, activities for the main page, and
// packages at a discount. Queries return the first match, or null.
class SaleManager : public Single<SaleManager>, public Tracked {
public:
    using Sales = std::vector<Ref<SaleInfo>>;
    using Activities = std::vector<Ref<ActiveInfo>>;
    using PackageSales = std::vector<Ref<PackageSaleInfo>>;
    static constexpr uint32_t ANY = UINT32_MAX;

    SaleManager();
    void update();

    // --- Sales: at most one is in effect for each good ---
    const Sales& salesMessageOfPromotions() const { return _salesMessageOfPromotions; }
    const Sales& lastSalesMessageOfPromotions() const { return _lastSalesMessageOfPromotions; }
    Ref<SaleInfo> getSalesMessage(SALE_TYPE type, uint32_t model_id = ANY) const;
    // Returns a sale even if its time is over.
    Ref<SaleInfo> getSaleLinksMessage(SALE_TYPE type, uint32_t model_id = ANY) const;
    Ref<SaleInfo> getComposedPatternSalesMessage(uint32_t model_id) const;
    // Returns the sale that adds this package for free to a purchase, or null.
    Ref<SaleInfo> hasFreePackageSalf(uint32_t type_id) const;
    uint32_t getSales(SALE_TYPE type) const;                  // counts only goods that the player lacks
    static GARAGE_TYPE saleTypeToGarageType(SALE_TYPE type);  // 0 if the garage has no such type

    // The keyword that a purchase sends, so that the game server applies the offer. Empty if there is no
    // offer.
    std::string getKeyword(SALE_TYPE type, uint32_t model_id) const;
    std::string getMerchandiseKeywrod(uint32_t merchandise_id) const;
    std::string getMerchandiseKeywrodByCode(const std::string& code) const;
    std::string getPackageLinkMerchandiseKeywrod(uint32_t merchandise_id) const;

    void delSales(SALE_TYPE type, uint32_t model_id);
    bool delPersonalSales(SALE_TYPE type, uint32_t sub_type, uint32_t model_id, bool limitReached = false);
    void delPackageSaleActive(uint32_t packageBits);

    // --- Activities ---
    const Activities& activeMessageOfPromotions() const { return _activeMessageOfPromotions; }
    const Activities& showTankActiveMessageOfPromotions() const { return _showTankActiveMessageOfPromotions; }
    Ref<ActiveInfo> getActiveMessage(SALE_TYPE type, uint32_t model_id = ANY) const;
    // Returns the activity even if its time is over.
    Ref<ActiveInfo> getEnergyActiveMessage(uint32_t flags = ANY) const;
    void delActives(SALE_TYPE type, uint32_t model_id);
    void delActivesByTankLink(uint32_t tank_model);

    // --- Packages at a discount, sorted by end time ---
    const PackageSales& packageSaleInfos() const { return _packageSaleInfos; }
    bool canPopPackageSale() const;
    void delPackageSaleByID(uint32_t id);
    void delPackageSaleByCode(const std::string& code);
    void showPackageSale();
    void buySalePackage(uint32_t id);  // for diamonds or vouchers

    uint32_t forbidden_target_marketing = 0;  // not 0: the player wants no targeted offers

    // Raised to close the package window before the store opens.
    Signal<> signalShortOfMoney{"SaleManager.signalShortOfMoney"};

    void handlerXMOSalePromotionList(const XMO_Sales_Promotion_List& message);
    void handlerXMOActivePromotionList(const XMO_Active_Promotion_List& message);
    void handlerXMOPackageList(const XMO_Pack_Discount_List& message);

private:
    void onProducts();
    void pushSales(const Ref<SaleInfo>& offer);
    void expirePromotions();
    void onBuySalePackageSucceed(const XMO_Pack_Discount_Buy_Succeed& reply);
    void onBuySalePackageFailed(const XMO_Pack_Discount_Buy_Failed& refusal);

    bool _isShowIAPTank = false;
    Activities _showTankActiveMessageOfPromotions, _activeMessageOfPromotions;
    Sales _salesMessageOfPromotions;
    Sales _lastSalesMessageOfPromotions;  // suspended while a better sale for the same good is running
    PackageSales _packageSaleInfos;
};

inline SaleManager& sales() { return *SaleManager::instance(); }
