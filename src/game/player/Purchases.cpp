/*
 * Carries out paid purchases and chooses what the store offers. Payment messages wait in two
 * lists, and each call of a handler takes the oldest one, but only once the profile has arrived.
 * The handler then counts the purchase, stores the new totals, grants bonuses and withdraws offers
 * that no longer apply. A withdrawn personal sale sets needEnterStore, which updateEnterStore()
 * later uses to refresh the store. The remaining functions pick the product, bundle and code that
 * suit this build.
 */
#include "game/player/Purchases.h"

#include "analytics/Log.h"
#include "analytics/Trackers.h"
#include "data/StoreCodes.h"
#include "data/rows/StoreRows.h"
#include "game/garage/TechManager.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameTables.h"
#include "game/player/PlayerProfile.h"
#include "game/player/PlayerRequests.h"
#include "game/player/Rewards.h"
#include "game/player/RoleFlagsManager.h"
#include "game/player/SignCalendar.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/OpenStoreTab.h"
#include "net/messages/SharedMessages.h"
#include "platform/GameCenterIOS.h"
#include "shell/Configuration.h"
#include "ui/core/UIViewManager.h"

namespace {

// The limit itself is excluded: a price of 9.99 counts as small, a price of 10 doesn't.
constexpr double SMALL_PURCHASE_BELOW = 10;

template <class Message>
Ref<Message> takeOldest(std::deque<Ref<Message>>& list) {
    // An empty list gives null, which the handlers take as nothing to do.
    if (list.empty()) return nullptr;
    Ref<Message> oldest = std::move(list.front());
    list.pop_front();
    return oldest;
}

// A package may have changed the fuel's maximum, the tanks and the calendar's rewards.
void fetchWhatAPackageChanges() {
    GameDataManager::requestData<ops::ENERGY_REQUEST_TYPE>();
    Purchases::refetchProfile();
    SignCalendar::checkSignIn();
}

void rename(const std::string& nickname, const std::string& nationality) {
    // Writes the name directly instead of sending ops::USERINFO_CHANGE_TYPE. Its free change is
    // used up by now, so that request would only start another purchase.
    me().setUserInfo({{.role_nickname = nickname, .nationality = nationality}});
    views().playSound("buy_succeed");
}

}  // namespace

// Starts with an empty record, because countPurchase() may raise the counts before the server has
// sent any.
Purchases::Purchases() : iap_buy_info(make<XMO_Iap_Buy_info>()) {}

void Purchases::refetchProfile() { GameDataManager::requestData<ops::ATTRIBUTE_TYPE>(); }

// Doesn't count merchandise that is missing in this client's table. The player gets it nevertheless.
template <class Paid>
void Purchases::countPurchase(const Paid& paid) {
    const auto row =
        GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_id, paid.merchandise_id);
    if (!row) return logLine("[Purchases] unknown merchandise " + std::to_string(paid.merchandise_id));
    // Stands before the filter below, so name changes and expensive purchases are logged too,
    // though they don't raise the counts.
    logIapSuncced(*row, paid.total_number);
    const bool newName = paid.merchandise_type_id == MERCHANDISE_TYPE::CHANGE_NAME_TYPE ||
                         paid.merchandise_type_id == MERCHANDISE_TYPE::CHANGE_LEGION_NAME_TYPE;
    if (newName || row->price >= SMALL_PURCHASE_BELOW) return;
    ++iap_buy_info->role_buy_count;
    ++iap_buy_info->device_buy_count;
}

template <class Paid>
void Purchases::withdrawOffers(const Paid& paid) {
    if (paid.package_flag != 0) packages().addPackage(paid.package_flag);
    // The flag is only ever raised here. With several purchases in one message, a single withdrawn
    // sale is enough to refresh the store, and a later purchase without one doesn't undo it.
    if (sales().delPersonalSales(SALE_TYPE::MERCHANDISE, 0, paid.merchandise_id)) needEnterStore = true;
}

void Purchases::handlerXMOTradeMerchandiseBuySucceed() {
    PlayerProfile& player = me();
    // The profile is tested first, so that without one the message stays in the list for a later
    // call instead of being lost.
    const auto paid = player.xAttributeInfo() ? takeOldest(iapSucceedList) : nullptr;
    if (!paid) return;
    const uint32_t serial = paid->role_message_id;
    countPurchase(*paid);
    if (paid->has_double_pay) player.xAttributeInfo()->has_double_pay = 1;

    using enum MERCHANDISE_TYPE;
    const MERCHANDISE_TYPE type{paid->merchandise_type_id};
    // The totals are stored only for the types that change them. A purchase of diamonds leaves the
    // fund untouched, whatever fund_current holds.
    if (type == FUND_TYPE || type == PACKAGE_TYPE) player.setFund(paid->fund_current, serial, true);
    if (type == DIAMOND_TYPE || type == PACKAGE_TYPE) player.setDiamond(paid->money_current, serial, true);
    if (type == PACKAGE_TYPE) refetchProfile();
    if (type == CHANGE_NAME_TYPE) rename(paid->nickname, paid->nationality);

    for (const auto& part : paid->tech_part_list) {
        // cur_number is the total after the purchase, so it replaces the old number and isn't
        // added to it.
        player.setTechPart(part->tech_type, part->cur_number, serial);
        techs().requestCanBuyTechPart();
    }
    if (paid->has_new_package) fetchWhatAPackageChanges();
    rewards().setbonuses(paid->resources_change_list, serial);
    withdrawOffers(*paid);
    rewards().setRankExpLevelUp(paid->level_up_bonus_list, serial);
}

// One message can hold several payments. Names and totals belong to the message as a whole, while
// bonuses, packages and level rewards belong to the single payment.
void Purchases::handlerXMOiOSPaidSucceed() {
    PlayerProfile& player = me();
    const auto receipts = player.xAttributeInfo() ? takeOldest(iapIosSucceedList) : nullptr;
    if (!receipts) return;
    const uint32_t serial = receipts->role_message_id;
    for (const auto& paid : receipts->paid_succeed_list) {
        countPurchase(*paid);
        if (paid->merchandise_type_id == MERCHANDISE_TYPE::CHANGE_NAME_TYPE)
            rename(receipts->nickname, receipts->nationality);
        if (paid->merchandise_type_id == MERCHANDISE_TYPE::PACKAGE_TYPE) refetchProfile();
        rewards().setbonuses(paid->resources_change_list, serial);
        if (paid->has_new_package) fetchWhatAPackageChanges();
        withdrawOffers(*paid);
        rewards().setRankExpLevelUp(paid->level_up_bonus_list, serial);
    }
    // The totals already include all the payments above, so they are set once, after the loop.
    player.setFund(receipts->fund_current, serial, true);
    player.setDiamond(receipts->money_current, serial, true);
    player.setVoucher(receipts->voucher_current, serial);
}

void Purchases::updateEnterStore() {
    // The flag is cleared even when the lobby isn't open, so a request made then is dropped and
    // not kept for the next visit.
    auto* lobby = std::exchange(needEnterStore, false) ? ExhibitionUI::instance() : nullptr;
    if (!lobby) return;
    signalEnterStoreAgain.execute();
    if (lobby->has("MarketBuyVoucherUI")) enterMarketBuyVoucherUI();
}

void Purchases::logIapSuncced(const DB_MERCHANDISE_INFO& merchandise_db, uint32_t total_number) {
    Trackers::logIapComplete(merchandise_db, total_number);
    RoleFlagsManager::setIapMade();
}

// --- What this build sells ---

uint32_t Purchases::productCovering(MERCHANDISE_TYPE type, uint64_t shortfall) {
    // Finds the smallest product that covers the shortfall, or else the last one in the table's
    // order. With products of 100, 500 and 1000, a shortfall of 300 gives 500, and one of 2000
    // gives the 1000, as it comes last. A shortfall of 0 gives the 100. The result is the
    // product's serial_number, or 0 if this bundle sells nothing of the type.
    const uint32_t bundle = getMerchandiseBundle();
    Row<DB_PRODUCT_INFO> covering, last;
    for (const auto& good : GameTables::MERCHANDISE_INFO()) {
        if (good->merchandise_bundle != bundle || good->merchandise_type != type) continue;
        // For this merchandise, merchandise_model holds a product_id. Rows without a matching
        // product are passed over.
        const auto product =
            GameTables::PRODUCT_INFO().find(&DB_PRODUCT_INFO::product_id, good->merchandise_model);
        if (!product) continue;
        last = product;
        if (product->total_number >= shortfall &&
            (!covering || product->total_number < covering->total_number))
            covering = product;
    }
    return covering ? covering->serial_number : last ? last->serial_number : 0;
}

void Purchases::showGarageNoMerchandiseDialog(const std::string& currency, uint32_t needed) {
    auto* lobby = ExhibitionUI::instance();
    if (!lobby) return;
    // Cleared first, so that an unknown currency leaves no old selection behind. It is set again
    // before the store tab opens.
    lobby->prevSelectedStore = 0;
    const bool diamonds = currency == "number.diamond";
    if (!diamonds && currency != "number.fund") return;
    const uint64_t owned = diamonds ? me().diamonds() : me().fund().value();
    lobby->prevSelectedStore =
        productCovering(diamonds ? MERCHANDISE_TYPE::DIAMOND_TYPE : MERCHANDISE_TYPE::FUND_TYPE,
                        needed > owned ? needed - owned : 0);
    openStoreTab(diamonds ? STORE_UI_TYPE::DIAMOND : STORE_UI_TYPE::FUND);
    Log::dispatchEnterStoreEvent(StoreEvent::ENTER_FORM_NO_MONEY_BUTTON);
}

uint32_t Purchases::getMerchandiseBundle() {
    using enum MERCHANDISE_BUNDLE_TYPE;
    // The order of the tests matters: without Game Center support the device isn't looked at, and
    // on iOS the Korean launch wins over the bundle. The result filters the merchandise table in
    // productCovering() and for paid name changes, so a wrong bundle hides goods.
    if (!GameCenterIOS::isSupport()) return num(IOS);
    if (Configuration::isIOSDevice()) {
        if (Configuration::isApplicationKoreaLaunch()) return num(IOS_KO);
        return num(GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_IOS) ? IOS : IOS_YARROWINGAMES);
    }
    if (GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_VIZ)) return num(ANDROID_VIZ);
    if (GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_ROW)) return num(ANDROID_ROW);
    return num(Configuration::isAndroidCN() ? ANDROID_CN : IOS);
}

// Desktop builds use Android's product code.
uint32_t Purchases::getExtraPackageMerchandiseCodeIndex() {
    // The Chinese Android edition is tested first, because the next line would otherwise give it 2
    // or 3. The codes 0, 1 and 5 are reached only on iOS devices.
    if (Configuration::isAndroidCN()) return 4;
    if (!Configuration::isIOSDevice()) return Configuration::isApplicationVIZLaunch() ? 3 : 2;
    if (Configuration::isApplicationKoreaLaunch()) return 1;
    return GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_IOS) ? 0 : 5;
}
