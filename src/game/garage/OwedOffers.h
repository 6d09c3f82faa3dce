/*
 * Offers the interfaces of the sale, VIP, package and challenge managers with fixed, neutral
 * answers: no sales, VIP level 0 and no time limits. Each type gets its instance() from a common
 * base, which reports the access through unbuilt. The using declaration at the end lets callers
 * write the names without the namespace.
 */
#pragma once
#include "data/OfferInfo.h"
#include "data/StoreCodes.h"
#include "runtime/base/Callback.h"
#include "runtime/base/Error.h"

// What the garage and the matching ask of the offers and the goals. This file goes when those managers are
// there.
namespace owed {

// The derived class is the parameter, so each manager has its own static object and instance()
// returns its exact type.
template <class T>
struct Nobody {
    static T* instance() {
        static T nobody;
        // The comma operator makes the report come first and the pointer the result.
        return unbuilt("economy: game/garage/OwedOffers.h"), &nobody;
    }
};

struct SaleManager : Nobody<SaleManager> {
    // Lookups of a single sale give null, so callers must test the result before they use it.
    std::vector<Ref<SaleInfo>> salesMessageOfPromotions() const { return {}; }
    Ref<SaleInfo> getSalesMessage(SALE_TYPE, uint32_t) const { return nullptr; }
    Ref<SaleInfo> getComposedPatternSalesMessage(uint32_t) const { return nullptr; }
    Ref<ActiveInfo> getActiveMessage(SALE_TYPE) const { return nullptr; }
    std::string getKeyword(SALE_TYPE, uint32_t) const { return {}; }
    void delSales(SALE_TYPE, uint32_t) {}
    void delPersonalSales(SALE_TYPE, uint32_t, uint32_t) {}
    void delActivesByTankLink(uint32_t) {}
    void enterSale() {}
};
struct VipManager : Nobody<VipManager> {
    uint32_t vip_level() const { return 0; }
    int64_t leftTime() const { return 0; }
    uint32_t vipUpgradeShowRate() const { return 0; }
};
struct PackageManager : Nobody<PackageManager> {
    bool hasTimeLimitPackage(uint32_t) const { return false; }
    int64_t getTimeLimitByPackage(uint32_t) const { return 0; }
};
struct ActiveChallengeManager : Nobody<ActiveChallengeManager> {
    void getChallenge() {}
};

}  // namespace owed

using owed::ActiveChallengeManager, owed::PackageManager, owed::SaleManager, owed::VipManager;
