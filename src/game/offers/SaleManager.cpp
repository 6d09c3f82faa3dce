/*
 * Sorts the offers that the server pushes into separate lists and answers queries from them. For
 * each good, one sale is in force in `_salesMessageOfPromotions`; a weaker one that arrives
 * meanwhile is parked in `_lastSalesMessageOfPromotions` and moves up when the first one ends or
 * is used up. Activities and packages have no such contest: a new record replaces the one with the
 * same key. `update()` drops what has run out, so between two updates a list may still hold an
 * ended offer, and several queries test `endTime` themselves. Buying a package is a request whose
 * reply books the goods and takes the package off the list.
 */
#include "game/offers/SaleManager.h"

#include "analytics/Trackers.h"
#include "data/rows/StoreRows.h"
#include "game/garage/TankGroupManager.h"
#include "game/player/GameTables.h"
#include "game/player/LobbyMemory.h"
#include "game/player/NotificationManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/requests/Request.h"
#include "game/store/IAPManager.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SharedMessages.h"
#include "shell/Configuration.h"

namespace ops {
// Ties the purchase request to its success and refusal messages, so one type serves both for
// sending and for asking whether a purchase is still pending.
struct BUY_SALE_PACKAGE
    : PurchaseOp<XMO_Pack_Discount_Buy, XMO_Pack_Discount_Buy_Succeed, XMO_Pack_Discount_Buy_Failed> {};
}  // namespace ops

namespace {

constexpr uint32_t ACTIVITY_OF_A_TANK = 101;  // the `sales_type` of activities about one tank
// Inclusive: at rank 5 the tank shows stay, from rank 6 on expirePromotions() drops them.
constexpr uint32_t LAST_RANK_OF_TANK_SHOWS = 5;

// Returns the earliest match in list order, or null, so the order in which a list is filled
// decides which of several matches a query sees.
template <class Offer, class Test>
Ref<Offer> first(const std::vector<Ref<Offer>>& list, Test test) {
    const auto found = std::ranges::find_if(list, [&](const Ref<Offer>& offer) { return test(*offer); });
    return found == list.end() ? nullptr : *found;
}

// Hands the removed entry to the caller, who can still read it. Without a match, `found` is null
// and the erase finds nothing to remove, because the lists hold only objects, no null entries.
template <class Offer, class Test>
Ref<Offer> takeFirst(std::vector<Ref<Offer>>& list, Test test) {
    Ref<Offer> found = first(list, test);
    std::erase(list, found);
    return found;
}

template <class Offer, class Test>
bool removeAll(std::vector<Ref<Offer>>& list, Test test) {
    return std::erase_if(list, [&](const Ref<Offer>& offer) { return test(*offer); }) > 0;
}

bool costsMoney(const PackageSaleInfo& offer) {
    return offer.info->type == PACK_DISCOUNT_TYPE::EPackDiscountTypeIap;
}

// These functions return predicates that work for both sales and activities.
auto ofGood(uint32_t type, uint32_t model) {
    // Captured by value, because the predicate is called after this function has returned and its
    // parameters are gone.
    return [=](const auto& offer) {
        return offer.info->sales_type == type && offer.info->sales_model_id == model;
    };
}
auto ofGood(uint32_t type, uint32_t subType, uint32_t model) {
    return [=](const auto& offer) {
        return ofGood(type, model)(offer) && offer.info->sales_sub_type == subType;
    };
}
// ANY as the model accepts every good of the type. The test of endTime leaves out offers that
// ended since the last update().
auto runningOn(SALE_TYPE type, uint32_t model) {
    return [=](const auto& offer) {
        return offer.info->sales_type == type && offer.endTime > 0 &&
               (model == SaleManager::ANY || offer.info->sales_model_id == model);
    };
}

// Three sale types map to this one garage type, so comparing with a single sale type would miss
// the other two.
bool isComposedPatternSale(uint32_t type) {
    return SaleManager::saleTypeToGarageType(SALE_TYPE(type)) == GARAGE_TYPE::COMPOSE_PATTERN;
}

// A discount above 100 is a bonus in goods, so a higher one is better. Otherwise it is the percentage of the
// price that remains to be paid, so a lower one is better.
bool beats(const SaleInfo& offer, const SaleInfo& held) {
    // The held sale decides which scale applies, so a bonus and a price cut never displace each
    // other: with 80 held and 120 offered, 120 < 80 fails, and with 120 held and 80 offered, 80 >
    // 120 fails. On the same scale, 70 beats 80 and 150 beats 120.
    const uint32_t offered = offer.info->discount, inForce = held.info->discount;
    // With equal discounts the sale that ends later wins. If the end times are equal too, the held
    // one stays.
    if (offered == inForce) return held.endTime < offer.endTime;
    return inForce > 100 ? offered > inForce : offered < inForce;
}

Row<DB_MERCHANDISE_INFO> merchandise(uint32_t id) {
    return GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_id, id);
}
Row<DB_MERCHANDISE_INFO> merchandise(const std::string& code) {
    return GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_code, code);
}

// Returns the price for the tank in use. Patterns and decals cost more for tanks of a higher tier.
uint32_t priceNow(const SaleInfo& sale) {
    const uint32_t tank = OwnedTanks::defaultTankId(), price = sale.info->current_price_money;
    // The group number of the tank is the factor itself: a price of 200 becomes 600 for a tank in
    // group 3.
    if (sale.info->sales_type == SALE_TYPE::PATTERN)
        return price * TankGroupManager::getTankPatternGroupByModelId(tank);
    return sale.info->sales_type == SALE_TYPE::DECAL
               ? price * TankGroupManager::getTankDecalGroupByModelId(tank)
               : price;
}

}  // namespace

// Packages may be listed before the store's prices are known. This subscription lets onProducts()
// bring them up again when the prices come in.
SaleManager::SaleManager() { IAP::state().signalProducts.add(this, &SaleManager::onProducts); }

void SaleManager::update() {
    expirePromotions();
    removeAll(_packageSaleInfos, [](const PackageSaleInfo& offer) { return offer.endTime < 0; });
}

// --- Sales ---

void SaleManager::handlerXMOSalePromotionList(const XMO_Sales_Promotion_List& message) {
    lobbyMemory().needShowMainUISale = false;
    for (const auto& record : message.sales_map) {
        const auto offer = make<SaleInfo>(record);
        // Logged before any filtering, so the log also contains sales that are dropped below.
        Trackers::logSale(*offer, priceNow(*offer));
        // Ownership is checked only for tanks here. Sales on other goods are stored even if the
        // player has them, and getSales() leaves those out when it counts.
        const bool owned =
            record->sales_type == SALE_TYPE::TANK && OwnedTanks::hasTank(record->sales_model_id);
        // A limited sale at, say, 3 of 3 is taken out instead of stored. Passing true removes it
        // even if it is not a personal sale, and a parked sale for the same good and sub type
        // takes its place.
        if (offer->hasTimeLimit() && record->lmt_act_cur_count >= record->lmt_act_max_count) {
            delPersonalSales(SALE_TYPE(record->sales_type), record->sales_sub_type, record->sales_model_id,
                             true);
        } else if (!owned) {
            pushSales(offer);
        }
    }
}

void SaleManager::pushSales(const Ref<SaleInfo>& offer) {
    Sales& sales = _salesMessageOfPromotions;
    // The sub type is not compared, so two sales on one good compete for a single place even if
    // their sub types differ.
    const auto held = first(sales, ofGood(offer->info->sales_type, offer->info->sales_model_id));
    // The same keyword means the same sale with fresh data. It replaces the old record at the same
    // position, without a comparison of discounts.
    if (held && held->info->keyword == offer->info->keyword) {
        std::ranges::replace(sales, held, offer);
    } else if (held && !beats(*offer, *held)) {
        _lastSalesMessageOfPromotions.push_back(offer);
    } else {
        std::erase(sales, held);
        sales.push_back(offer);
    }
}

Ref<SaleInfo> SaleManager::getSalesMessage(SALE_TYPE type, uint32_t model_id) const {
    return first(_salesMessageOfPromotions, runningOn(type, model_id));
}

// Searches by the good that a sale is linked to, not by the good that is on sale.
Ref<SaleInfo> SaleManager::getSaleLinksMessage(SALE_TYPE type, uint32_t model_id) const {
    return first(_salesMessageOfPromotions, [&](const SaleInfo& sale) {
        return sale.info->linked_type == type && (model_id == ANY || sale.info->linked_model_id == model_id);
    });
}

Ref<SaleInfo> SaleManager::getComposedPatternSalesMessage(uint32_t model_id) const {
    return first(_salesMessageOfPromotions, [&](const SaleInfo& sale) {
        return isComposedPatternSale(sale.info->sales_type) && sale.info->sales_model_id == model_id &&
               sale.endTime > 0;
    });
}

Ref<SaleInfo> SaleManager::hasFreePackageSalf(uint32_t type_id) const {
    auto sale = getSalesMessage(SALE_TYPE::PAKEAGE, type_id);
    // The link to merchandise is what marks the package as an extra to a purchase. A running
    // package sale without that link gives null.
    return sale && sale->info->linked_type == SALE_TYPE::MERCHANDISE ? sale : nullptr;
}

// Does not test endTime, so a sale that ended since the last update() is still counted.
uint32_t SaleManager::getSales(SALE_TYPE type) const {
    return static_cast<uint32_t>(std::ranges::count_if(_salesMessageOfPromotions, [&](const auto& sale) {
        return sale->info->sales_type == type &&
               !ownedTanks().hasEquip(num(saleTypeToGarageType(type)), sale->info->sales_model_id);
    }));
}

GARAGE_TYPE SaleManager::saleTypeToGarageType(SALE_TYPE type) {
    switch (type) {
        case SALE_TYPE::TANK:
            return GARAGE_TYPE::TANK;
        case SALE_TYPE::PATTERN:
            return GARAGE_TYPE::PATTERN;
        case SALE_TYPE::DECAL:
            return GARAGE_TYPE::DECAL;
        case SALE_TYPE::COMPOSE_PATTERN_ALL:
        case SALE_TYPE::COMPOSE_PATTERN_DIAMOND:
        case SALE_TYPE::COMPOSE_PATTERN_PICEC:
            return GARAGE_TYPE::COMPOSE_PATTERN;
        default:
            return {};
    }
}

std::string SaleManager::getKeyword(SALE_TYPE type, uint32_t model_id) const {
    const auto sale = getSalesMessage(type, model_id);
    return sale ? sale->info->keyword : std::string();
}

std::string SaleManager::getMerchandiseKeywrod(uint32_t merchandise_id) const {
    // An offer of a free package goes before a sale on the merchandise itself; the latter is
    // looked up only if no package offer supplies a keyword.
    const std::string linked = getPackageLinkMerchandiseKeywrod(merchandise_id);
    return linked.empty() ? getKeyword(SALE_TYPE::MERCHANDISE, merchandise_id) : linked;
}

std::string SaleManager::getMerchandiseKeywrodByCode(const std::string& code) const {
    const auto good = merchandise(code);
    return good ? getMerchandiseKeywrod(good->merchandise_id) : std::string();
}

std::string SaleManager::getPackageLinkMerchandiseKeywrod(uint32_t merchandise_id) const {
    const auto good = merchandise(merchandise_id);
    if (!good) return {};
    // The linked merchandise is the smallest purchase that earns the package. If its price_serial
    // is 3, merchandise with 3 or 5 qualifies and merchandise with 2 does not.
    const auto sale = first(_salesMessageOfPromotions, [&](const SaleInfo& sale) {
        // A sale without a keyword is passed over, so that a later sale that has one can still be
        // found.
        if (!runningOn(SALE_TYPE::PAKEAGE, ANY)(sale) || sale.info->linked_type != SALE_TYPE::MERCHANDISE ||
            sale.info->keyword.empty())
            return false;
        const auto cheapest = merchandise(sale.info->linked_model_id);
        return cheapest && good->price_serial >= cheapest->price_serial;
    });
    return sale ? sale->info->keyword : std::string();
}

void SaleManager::delSales(SALE_TYPE type, uint32_t model_id) {
    removeAll(_salesMessageOfPromotions, [&](const SaleInfo& sale) {
        return ofGood(num(type), model_id)(sale) ||
               (sale.info->linked_type == type && sale.info->linked_model_id == model_id);
    });
    // Parked sales for the good go as well, and none moves up as in delPersonalSales(): afterwards
    // the good has no sale at all.
    removeAll(_lastSalesMessageOfPromotions, ofGood(num(type), model_id));
}

bool SaleManager::delPersonalSales(SALE_TYPE type, uint32_t sub_type, uint32_t model_id, bool limitReached) {
    const auto same = ofGood(num(type), sub_type, model_id);
    const auto used = takeFirst(_salesMessageOfPromotions, [&](const SaleInfo& sale) {
        // Unless the limit is reached, a sale that is not personal stays in force and the function
        // returns false.
        return same(sale) && (limitReached || sale.isPersonalSale());
    });
    if (!used) return false;
    // The parked sale must have the same sub type, too. Its end time is not tested here; if it has
    // expired, the next expirePromotions() removes it.
    if (auto parked = takeFirst(_lastSalesMessageOfPromotions, same))
        _salesMessageOfPromotions.push_back(std::move(parked));
    return true;
}

void SaleManager::delPackageSaleActive(uint32_t packageBits) {
    removeAll(_salesMessageOfPromotions, [&](const SaleInfo& sale) {
        // The model id is read as a set of bits, and one common bit is enough: with packageBits 6,
        // a sale with id 4 is removed and one with id 8 stays.
        return sale.info->sales_type == SALE_TYPE::PAKEAGE && (sale.info->sales_model_id & packageBits);
    });
}

// --- Activities ---

void SaleManager::handlerXMOActivePromotionList(const XMO_Active_Promotion_List& message) {
    for (const auto& record : message.active_map) {
        const bool tankShow = record->sales_type == SALE_TYPE::TANK_SHOW;
        // The exchange runs only for tank shows, so other activities leave the flag alone. Once
        // set, it stays set, and later lists cause no second notification.
        if (tankShow && !std::exchange(_isShowIAPTank, true)) {
            notifications().pushNotification({Notification::SHOW_IAP_TANK, Notification::PRIORITY_VERY_HIGH});
        }
        Activities& list = tankShow ? _showTankActiveMessageOfPromotions : _activeMessageOfPromotions;
        // The old record goes out and the new one is appended, so a repeated list creates no
        // duplicates. Records that differ only in sub type are kept side by side.
        takeFirst(list, ofGood(record->sales_type, record->sales_sub_type, record->sales_model_id));
        list.push_back(make<ActiveInfo>(record));
    }
}

Ref<ActiveInfo> SaleManager::getActiveMessage(SALE_TYPE type, uint32_t model_id) const {
    return first(_activeMessageOfPromotions, runningOn(type, model_id));
}

Ref<ActiveInfo> SaleManager::getEnergyActiveMessage(uint32_t flags) const {
    return first(_activeMessageOfPromotions, [&](const ActiveInfo& activity) {
        // The model id holds bits here. The default ANY has all bits set and so matches every id
        // except 0.
        return activity.info->sales_type == SALE_TYPE::ENERGY && (activity.info->sales_model_id & flags);
    });
}

void SaleManager::delActives(SALE_TYPE type, uint32_t model_id) {
    removeAll(_activeMessageOfPromotions, ofGood(num(type), model_id));
}

void SaleManager::delActivesByTankLink(uint32_t tank_model) {
    removeAll(_activeMessageOfPromotions, [&](const ActiveInfo& activity) {
        // These activities name their tank in the linked fields, which ofGood() does not look at.
        const auto& info = *activity.info;
        return info.sales_type == ACTIVITY_OF_A_TANK && info.linked_type == SALE_TYPE::TANK &&
               info.linked_model_id == tank_model;
    });
}

// Each round removes one sale for good and moves up at most one parked sale. Since the parked list
// only shrinks here, the loop ends.
void SaleManager::expirePromotions() {
    // A suspended sale that comes back may have expired, too. Then a later iteration removes it.
    while (const auto ended =
               takeFirst(_salesMessageOfPromotions, [](const SaleInfo& sale) { return sale.endTime < 0; })) {
        if (auto parked = takeFirst(_lastSalesMessageOfPromotions,
                                    ofGood(ended->info->sales_type, ended->info->sales_model_id)))
            _salesMessageOfPromotions.push_back(std::move(parked));
    }
    // These lists lose an entry at exactly 0 already, whereas a sale in force is taken out only
    // below 0.
    const auto over = [](const auto& offer) { return offer.endTime <= 0; };
    removeAll(_lastSalesMessageOfPromotions, over);
    removeAll(_activeMessageOfPromotions, over);
    removeAll(_showTankActiveMessageOfPromotions, [&](const ActiveInfo& show) {
        return over(show) || me().rankLevel() > LAST_RANK_OF_TANK_SHOWS;
    });
}

// --- Packages at a discount ---

void SaleManager::handlerXMOPackageList(const XMO_Pack_Discount_List& message) {
    for (const auto& record : message.discount_list) {
        takeFirst(_packageSaleInfos,
                  [&](const PackageSaleInfo& held) { return held.info->id == record->id; });
        _packageSaleInfos.push_back(make<PackageSaleInfo>(record));
    }
    // The package that ends soonest comes first, and equal end times keep their order. Replaced
    // records were appended at the end, so the list has to be sorted again after each message.
    std::ranges::stable_sort(_packageSaleInfos, {},
                             [](const auto& offer) { return int64_t(offer->endTime); });
    // The game server still lists packages whose payment it has not received yet. They must not be offered
    // again.
    for (const auto& paid : IAPManager::purchasedList()) delPackageSaleByCode(paid.productIdentifier);
    // Queued even if the list is now empty or prices are missing; canPopPackageSale() covers both
    // cases.
    showPackageSale();
}

void SaleManager::showPackageSale() {
    notifications().pushUnlessQueued({Notification::SHOW_PACKAGE_SALE, Notification::PRIORITY_TOP});
}

// Offers for real money are shown only when their prices are known. If isAndroidCN(), the prices are in the
// tables; otherwise the phone's store sends them.
bool SaleManager::canPopPackageSale() const {
    const bool knowsPrices = IAP::_is_get_product() || Configuration::isAndroidCN();
    // A single offer for real money without a known price holds back the whole list, including
    // packages for diamonds or vouchers.
    return !_packageSaleInfos.empty() && (knowsPrices || !first(_packageSaleInfos, costsMoney));
}

// Shows the offers again: an earlier notification may have been dropped because the prices were unknown.
void SaleManager::onProducts() {
    if (first(_packageSaleInfos, costsMoney)) showPackageSale();
}

void SaleManager::delPackageSaleByID(uint32_t id) {
    if (id == 0) return;
    removeAll(_packageSaleInfos, [&](const PackageSaleInfo& offer) { return offer.info->id == id; });
}

void SaleManager::delPackageSaleByCode(const std::string& code) {
    const auto good = merchandise(code);
    // An id of 0 must not reach the search, where it would match an offer whose `price` is 0.
    if (!good || good->merchandise_id == 0) return;
    // The `price` of an offer for real money is a merchandise id.
    removeAll(_packageSaleInfos, [&](const PackageSaleInfo& offer) {
        // The type has to be tested as well: in other offers `price` is an amount, so 300 diamonds
        // could be mistaken for merchandise 300.
        return costsMoney(offer) && offer.info->price == good->merchandise_id;
    });
}

void SaleManager::buySalePackage(uint32_t id) {
    if (ops::pending<ops::BUY_SALE_PACKAGE>()) return;  // otherwise its reply would be applied twice
    GameDataManager::requestData<ops::BUY_SALE_PACKAGE>({.id = id},
                                                        {this, &SaleManager::onBuySalePackageSucceed},
                                                        {this, &SaleManager::onBuySalePackageFailed});
}

void SaleManager::onBuySalePackageSucceed(const XMO_Pack_Discount_Buy_Succeed& reply) {
    rewards().applyChanges(reply.resource_change_list, reply.role_message_id);
    // Removed at once, without waiting for the server's next list, so the package is not offered
    // again in the meantime.
    delPackageSaleByID(reply.id);
}

void SaleManager::onBuySalePackageFailed(const XMO_Pack_Discount_Buy_Failed& refusal) {
    // Other refusals end here without a message to the player, and the package stays on the list.
    if (refusal.failed_description != ops::NOT_ENOUGH_OF_MONEY) return;
    // May be null if the package has left the list since the request. Then the diamond dialog
    // below opens with a price of 0.
    const auto offer =
        first(_packageSaleInfos, [&](const PackageSaleInfo& held) { return held.info->id == refusal.id; });
    signalShortOfMoney.execute();
    if (offer && offer->info->type == PACK_DISCOUNT_TYPE::EPackDiscountTypeVoucher) {
        enterMarketBuyVoucherUI();
    } else {
        purchases().showGarageNoMerchandiseDialog("number.diamond", offer ? offer->info->price : 0);
    }
}
