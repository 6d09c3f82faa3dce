#include "game/store/IAPManager.h"

#include "analytics/Log.h"
#include "analytics/Trackers.h"
#include "data/StoreCodes.h"
#include "data/Tables.h"
#include "data/rows/StoreRows.h"
#include "game/goods/Good.h"
#include "game/offers/Links.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameManager.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/player/NotificationManager.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/player/RoleManager.h"
#include "game/requests/Request.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "platform/IAPReceipt.h"
#include "platform/Platform.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"
#include "shell/ServerSetting.h"

namespace ops {
struct GetUid : BackgroundOp<XMO_Trade_Google_GetUid, XMO_Trade_Google_Uid, XMO_Trade_Google_Uid> {
    // The timeout is short, since all purchases are blocked while this request is pending.
    int64_t timeoutMs() const override { return IAP::ORDER_MS; }
};
}  // namespace ops

namespace {

// The iOS receipts, and for each merchandise the `Deal::keyword` of the last payment. They outlive the
// manager, like the store's transactions.
struct Receipts : OnDemand<Receipts> {
    // The keywords are also stored on the device, since the app may end during a payment.
    static constexpr const char* Stored = "PAID_KEYWORDS";
    Json keywords = Json::parse(LocalData::loadString(Stored)).value_or(Json());
    std::vector<Ref<IAPReceipt>> _receiptList;       // to be checked
    std::vector<Ref<IAPReceipt>> _rightReceiptList;  // genuine, and to be sent to the server
    int64_t lastCheckPaiedTime = rt().clock.ms();
};
Receipts& receipts() { return *Receipts::instance(); }

// Removes the offers for this merchandise, without waiting for the game server to confirm the payment.
void withdrawOffers(const std::string& code) {
    if (auto* packages = PackageManager::instance()) packages->pushPackageBuyInfoByCode(code);
    if (auto* sales = SaleManager::instance()) sales->delPackageSaleByCode(code);
}

// Returns the text that describes a package on the payment screen: a list of its contents.
std::string packageTitle(uint32_t package_id) {
    std::string title;
    const auto contents = table<DB_PACKAGE_CONTENT_INFO>();
    for (const auto& content : contents->where(&DB_PACKAGE_CONTENT_INFO::package_id, package_id)) {
        if (content->content_type == REWARD_TYPE::TANK) {
            title += LTString(Labels::getTankNameByModelId(content->content_model));
        } else if (content->content_type == REWARD_TYPE::VIP_TIME) {
            title += replaceFirst(LTString("SALE_PACKAGE_MESSAGE_TYPE_14_NEW"), "#{number}",
                                  Rewards::getVipText(content->content_number, true));
        } else {
            const std::string key = "SALE_PACKAGE_MESSAGE_TYPE_" + std::to_string(content->content_type);
            title += LTString(key) == key
                         ? Good(content->content_type, content->content_model, content->content_number,
                                Good::HOURS)
                               .name()
                         : replaceFirst(LTString(key), "#{number}", std::to_string(content->content_number));
        }
        title += ';';
    }
    if (!title.empty()) title.pop_back();
    return title;
}

// Returns true if the check itself has failed, which says nothing about the receipt.
bool isTemporaryError(double status) {
    return status == 21005 || status == 21009 || (status >= 21100 && status <= 21199);
}

bool provenByAppReceipt(const IAP::Transaction& transaction) {
    return Configuration::isIOSDevice() && transaction.state != Billing::State::Restored;
}

template <class Test>
bool finishHeld(void (*finish)(const IAP::Transaction&), Test test) {
    auto& held = IAP::state().purchasedList;
    const auto matches = std::stable_partition(held.begin(), held.end(), std::not_fn(test));
    const std::vector<IAP::Transaction> finished(matches, held.end());
    held.erase(matches, held.end());
    for (const auto& transaction : finished) finish(transaction);
    return !finished.empty();
}

}  // namespace

IAPManager::IAPManager() {
    IAP::state().signalPaymentSheet.add(this, &IAPManager::onPaymentSheet);
    rt().app.activate.add(this, &IAPManager::onGameActive);
    rt().app.deactivate.add(this, [this] { rt().loop.cancel(std::exchange(_storeTimeout, 0)); });
    IAP::state().signalUnclaimed.add(this, &IAPManager::onUnclaimed);
    IAP::state().signalFirmPaymentOpened.add(this, &withdrawOffers);
    IAP::state().signalFirmPaymentClosed.add(this, [this] {
        purchases().onIAPing = false;
        clearCallback();
    });
}

void IAPManager::initProducts() {
    IAP::initProducts(GameTables::MERCHANDISE_INFO(), Purchases::getMerchandiseBundle());
    if (!Configuration::isAndroidCN()) return;
    for (ProductInfo& product : IAP::state().productList) {
        if (product.type == MERCHANDISE_TYPE::PACKAGE_TYPE) product.title = packageTitle(product.model);
    }
}

// --- Paying ---

std::string IAPManager::keywordOf(const std::string& merchandise_code) {
    const Json& paid = receipts().keywords[merchandise_code];
    return paid.isText() ? paid.text() : sales().getMerchandiseKeywrodByCode(merchandise_code);
}

void IAPManager::buyMerchandise(const Deal& deal) {
    if (!deal) return;
    const auto succeeded = [] { purchases().onIAPing = false; };
    const auto failed = [](const std::string& key) {
        purchases().onIAPing = false;
        Links::onBuyMerchandiseFailed(key);
    };
    if (std::exchange(purchases().onIAPing, true)) return;  // two buttons were pressed at once
    buy(deal, {this, succeeded}, {this, failed});
}

void IAPManager::buy(const Deal& deal, Callback<> callbackSucceed,
                     Callback<const std::string&> callbackFailed) {
    if (Configuration::IS_COMMIT_CULTURE) return refuse("购买失败!", callbackFailed);
    if (_callbackSucceed || _callbackFailed) return refuse("IAP_BUSYING", callbackFailed);
    if (isSmallBuyLimit(deal.merchandise_code)) return refuse("ERR_STR_TIME_TOO_SHORT", callbackFailed);

    _callbackSucceed = std::move(callbackSucceed);
    _callbackFailed = std::move(callbackFailed);
    // An earlier payment for the same merchandise may not be credited yet, and its keyword is in the same
    // entry. An empty keyword must not replace it, or else the player would lose that offer's bonus.
    if (!deal.keyword.empty() ||
        !std::ranges::count(purchasedList(), deal.merchandise_code, &Transaction::productIdentifier)) {
        receipts().keywords.set(deal.merchandise_code, deal.keyword);
        LocalData::saveString(Receipts::Stored, receipts().keywords.write());
    }
    if (IAP::isSupported() && Configuration::isIOSDevice()) {
        startStoreTimeout(SHEET_MS);
        IAP::iosPurchase(std::to_string(RoleManager::currentRoleID()), deal.merchandise_code,
                         {this, &IAPManager::completedPayment}, {this, &IAPManager::cancelPayment});
    } else if (IAP::isSupported() && Configuration::isAndroidDevice()) {
        androidBuy(deal);
    } else {
        cancelPayment("STORE_MERCHANDISE_ALERT");
    }
}

bool IAPManager::isSmallBuyLimit(const std::string& code) {
    const uint32_t limit = Configuration::serverSetting.iap_limit;
    const auto good = GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_code, code);
    if (limit == 0 || !good || good->price >= 10 ||
        good->merchandise_type == MERCHANDISE_TYPE::CHANGE_NAME_TYPE ||
        good->merchandise_type == MERCHANDISE_TYPE::CHANGE_LEGION_NAME_TYPE)
        return false;
    return std::max(purchases().iap_buy_info->device_buy_count, purchases().iap_buy_info->role_buy_count) >=
           limit;
}

void IAPManager::androidBuy(const Deal& deal) {
    const auto ordered = [this, code = deal.merchandise_code](const XMO_Trade_Google_Uid& order) {
        if (!Configuration::isAndroidCN()) startStoreTimeout(SHEET_MS);
        (Configuration::isAndroidCN() ? IAP::androidCnPurchase : IAP::androidPurchase)(
            order.pay_uid, code, {this, &IAPManager::completedPayment}, {this, &IAPManager::cancelPayment});
    };
    _order = GameDataManager::requestData<ops::GetUid>({.role_id = RoleManager::currentRoleID(),
                                                        .sale_keyword = deal.keyword,
                                                        .product_code = deal.merchandise_code},
                                                       {this, ordered}, {this, &IAPManager::cancelPayment});
}

void IAPManager::clearCallback() {
    _callbackSucceed = {};
    _callbackFailed = {};
    Request::cancel(_order);
    rt().loop.cancel(std::exchange(_storeTimeout, 0));
    _isPaying = false;
}

void IAPManager::cancelPayment(const std::string& key) { refuse(key, {}); }

// Tells the player why a purchase isn't possible, and also ends the current purchase. Otherwise a purchase
// whose answer was lost would block all later ones.
void IAPManager::refuse(const std::string& key, const Callback<const std::string&>& callbackFailed) {
    const auto failed = callbackFailed ? callbackFailed : _callbackFailed;
    clearCallback();
    failed(key);
    GameDataManager::errorHandling(key == ops::TIMEOUT ? networkErrorText(key) : key);
}

std::string IAPManager::networkErrorText(const std::string& key) {
    const bool paid = IAP::isPending() || !purchasedList().empty();
    return paid ? LTString(key) + "\n" + LTString("IAP_ARRIVES") : key;
}

void IAPManager::onPaymentSheet(bool open) {
    _isPaying = open;
    rt().loop.cancel(std::exchange(_storeTimeout, 0));
    GameManager& game = *GameManager::instance();
    if (!open) return game.addGameShowHideHandler();
    // If the game is already in the background, its handlers are still needed, to notice the return.
    if (!game.inBackground()) game.removeGameShowHideHandler();
}

// Limits how long the game waits for the store's result. If a parent has to approve the payment, or if it is
// made in cash, the result may come days later; then `onUnclaimed` handles it.
void IAPManager::onGameActive() {
    if (!_isPaying && !IAP::isPending()) return;
    _isPaying = true;
    startStoreTimeout(OUTCOME_MS);
}

void IAPManager::startStoreTimeout(int64_t ms) {
    rt().loop.cancel(_storeTimeout);
    _storeTimeout = rt().loop.after(ms, Callback<>(this, &IAPManager::onStoreTimeout));
}

void IAPManager::onStoreTimeout() {
    const bool mayHavePaid = _isPaying;
    onPaymentSheet(false);
    IAP::fail(mayHavePaid ? "IAP_PENDING" : "STORE_SDK_UNAVAILABLE");
}

void IAPManager::completedPayment(const Transaction& transaction) {
    const std::string& code = transaction.productIdentifier;
    withdrawOffers(code);
    if (const ProductInfo* product = IAP::getProductInfo(code)) {
        const std::string price = twoDecimals(product->price.value_or(0));
        Trackers::logInAppPurchase(price, product->currencyCode(), code, transaction.transactionIdentifier,
                                   transaction.transactionReceipt);
    }
    sendProof(transaction);
    receipts().lastCheckPaiedTime = rt().clock.ms();
    const auto succeeded = _callbackSucceed;
    clearCallback();
    succeeded();
}

void IAPManager::onUnclaimed(const Transaction& transaction) {
    withdrawOffers(transaction.productIdentifier);
    sendProof(transaction);
}

// --- Sending proofs ---

// Before the sign-in the game server would not know whom to credit.
bool IAPManager::canSendProof() const { return _signedIn && ops::online(); }

void IAPManager::onSignedIn() {
    _signedIn = true;
    const auto held = purchasedList();
    for (auto transaction = held.begin(); transaction != held.end(); ++transaction) {
        const bool repeated = std::any_of(held.begin(), transaction, [&](const Transaction& earlier) {
            return earlier.transactionIdentifier == transaction->transactionIdentifier &&
                   earlier.transactionReceipt == transaction->transactionReceipt;
        });
        if (!repeated) sendProof(*transaction);
    }
}

void IAPManager::sendProof(const Transaction& transaction) {
    provenByAppReceipt(transaction) ? pushReceipt(transaction.appReceipt) : sendPaid(transaction);
}

void IAPManager::sendPaid(const Transaction& transaction) {
    if (canSendProof()) {
        ops::post(XMO_Trade_Merchandise_Paied({.trade_code = transaction.productIdentifier,
                                               .trade_info = transaction.transactionReceipt,
                                               .google_signature = transaction.signature,
                                               .keyword = keywordOf(transaction.productIdentifier)}));
    }
    Log::dispatchIAPEvent(transaction.productIdentifier);
}

void IAPManager::update() {
    if (!Configuration::isIOSDevice() || !IAP::_is_get_product()) return;
    const int64_t now = rt().clock.ms();
    if (now - receipts().lastCheckPaiedTime <= RETRY_MS) return;
    receipts().lastCheckPaiedTime = now;
    updatePurchased();
    updateRecipet();
    updateRightRecipet();
}

void IAPManager::updatePurchased() {
    for (const Transaction& transaction : purchasedList()) pushReceipt(transaction.appReceipt);
}

void IAPManager::pushReceipt(const std::string& key) {
    auto& queue = receipts()._receiptList;
    // An empty receipt would be judged invalid, and the payment would be lost.
    if (key.empty() || std::ranges::count(queue, key, &IAPReceipt::receiptKey) > 0) return;
    queue.push_back(make<IAPReceipt>(key));
    updateRecipet();
}

void IAPManager::updateRecipet() {
    const std::string& address = Configuration::serverSetting.iOSIapUrl;
    if (address.empty()) return;
    for (const auto& receipt : receipts()._receiptList) {
        // This manager may have been replaced when the answer arrives. Then the new manager gets the answer.
        const auto answered = [&receipt = *receipt] {
            instance() ? instance()->receiptFinish(receipt) : receipt.discardAnswer();
        };
        receipt->sendReceipt(address, {receipt.get(), answered});
    }
}

void IAPManager::receiptFinish(IAPReceipt& answered) {
    const Json status = Json::parse(answered.receiptJson()).value_or(Json())["status"];
    // An error page from a proxy, or a truncated answer, says nothing about the receipt. The player must not
    // lose the payment because of it.
    if (!status.isNumber() || isTemporaryError(status.number())) return answered.discardAnswer();

    auto& queue = receipts()._receiptList;
    const auto place = std::ranges::find(queue, &answered, &Ref<IAPReceipt>::get);
    const Ref<IAPReceipt> receipt = *place;
    queue.erase(place);
    const std::string& key = receipt->receiptKey();
    if (status.number() != 0) {
        if (finishHeld(IAP::clearLocalTicket,
                       [&](const Transaction& held) { return held.appReceipt == key; }))
            tellRefusal("");
        return;
    }

    auto& genuine = receipts()._rightReceiptList;
    std::erase_if(genuine, [&](const auto& earlier) { return earlier->receiptKey() == key; });
    genuine.push_back(receipt);
    updateRightRecipet();
}

void IAPManager::updateRightRecipet() {
    auto& genuine = receipts()._rightReceiptList;
    if (genuine.empty() || !canSendProof()) return;
    sendIosPaid(*genuine.back());
    genuine.pop_back();
}

void IAPManager::sendIosPaid(const IAPReceipt& receipt) {
    Json answer = Json::parse(receipt.receiptJson()).value_or(Json());
    Json contents = answer["receipt"];
    if (contents["in_app"].isArray()) {
        Json::Array purchases = contents["in_app"].array();
        for (Json& purchase : purchases) purchase.set("keyword", keywordOf(purchase["product_id"].text()));
        contents.set("in_app", std::move(purchases));
        answer.set("receipt", std::move(contents));
    }
    ops::post(XMO_iOS_Paid({.receipt = receipt.receiptKey(), .receipt_json = answer.write()}));
}

// --- Answers of the game server ---

void IAPManager::onPaid(const Ref<XMO_iOS_Paid_Succeed>& paid) {
    purchases().iapIosSucceedList.push_back(paid);
    for (const auto& entry : paid->paid_succeed_list) finishLocalTicket(entry->transaction_id);
}

void IAPManager::onPaidFailed(const XMO_iOS_Paid_Failed& refused) {
    for (const auto& entry : refused.paid_failed_list) {
        if (finishLocalTicket(entry->transaction_id)) tellRefusal("");
    }
}

void IAPManager::onBought(const Ref<XMO_Trade_Merchandise_Buy_Succeed_200>& bought) {
    purchases().iapSucceedList.push_back(bought);
    endRepeatedOrder(bought->merchandise_id);
    Configuration::isAndroidCN() ? Platform::finishPay(bought->iap_trade_info)
                                 : void(finishLocalTicket(bought->iap_trade_info));
}

// If the goods for a payment are late, the player may press the button again. When they arrive, this cancels
// the second order, because its payment window or its timeout would invite the player to pay twice.
void IAPManager::endRepeatedOrder(uint32_t merchandise_id) {
    const auto order = std::static_pointer_cast<ops::GetUid>(_order.lock());
    const auto good =
        GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_id, merchandise_id);
    if (order && good && order->sent.product_code == good->merchandise_code) cancelPayment("");
}

void IAPManager::onBuyFailed(const XMO_Trade_Merchandise_Buy_Failed& failed) {
    if (Configuration::isAndroidCN()) {
        Platform::finishPay(failed.iap_transaction_id);
    } else if (!finishFailedLocalTicket(failed.iap_transaction_id)) {
        return;  // the proof was sent twice, and this is the second refusal
    }
    tellRefusal(failed.failed_description);
}

// Tells the player why he got nothing for a payment. Uses a notification, which doesn't interrupt a battle.
void IAPManager::tellRefusal(const std::string& description) {
    const auto notice = make<XMO_Server_Notice>();
    notice->description = LTString("IAP_REFUSED");
    if (!description.empty()) notice->description += "\n" + LTString(description);
    notifications().pushNotification({Notification::SERVER_NOTICE, Notification::PRIORITY_TOP, notice});
}

bool IAPManager::finishLocalTicket(const std::string& idOrToken) {
    // An empty id would match every transaction without an id.
    if (idOrToken.empty()) return false;
    return finishHeld(IAP::clearLocalTicket, [&](const Transaction& held) {
        if (!held.transactionIdentifier.empty()) return held.transactionIdentifier == idOrToken;
        return Configuration::isAndroidDevice() &&
               Json::parse(held.transactionReceipt).value_or(Json())["purchaseToken"].text() == idOrToken;
    });
}

// The refusal names only the product. The game server handles proofs in the order in which they were sent, so
// the refusal is about the oldest one.
bool IAPManager::finishFailedLocalTicket(const std::string& code) {
    auto& held = IAP::state().purchasedList;
    const auto oldest = std::ranges::find(held, code, &Transaction::productIdentifier);
    if (oldest == held.end()) return false;
    const Transaction refused = *oldest;
    held.erase(oldest);
    IAP::clearFailedLocalTicket(refused);
    return true;
}
