/*
 * Sells merchandise through the phone's store, or through Platform in an app store company's
 * edition. init() connects to the store and enable() registers the listener for transactions;
 * initProducts() builds the product list, which onProducts() completes with titles and prices. One
 * purchase at a time can be pending: its two callbacks sit in the shared State until a
 * transaction, fail() or clearCallbacks() removes them. A paid transaction goes to that purchase's
 * callback, or to signalUnclaimed if none waits, and stays open in the store until
 * clearLocalTicket() or clearFailedLocalTicket() finishes it.
 */
#include "platform/IAP.h"

#include "content/LT.h"
#include "data/rows/StoreRows.h"
#include "net/ServerLog.h"
#include "platform/GameCenterIOS.h"
#include "platform/Order.h"
#include "platform/Platform.h"
#include "runtime/base/Find.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "shell/ServiceKeys.h"

namespace {

void log(const char* type, const std::string& description, const std::string& remark = {}) {
    ServerLog::pushLog(type, "In-App Purchase", description, remark);
    ServerLog::pushRunTimeLog(type, "In-App Purchase", description, remark);
}

std::string ticket(const IAP::Transaction& transaction) {
    return "(Ticket: " + transaction.transactionIdentifier + ")";
}

template <class Question>
auto ask(const Question& question) {
    return rt().extensions.ask<Billing>(question);
}

// The pointer leads into `productList`, so it must not be kept across initProducts(), which
// rebuilds the list. Unlike getProductInfo(), this also finds products that can't be bought.
ProductInfo* findProduct(const std::string& code) {
    return findBy(IAP::state().productList, &ProductInfo::code, code);
}

}  // namespace

// --- Start ---

void IAP::init() {
    State& own = state();
    own.isSupported |= Configuration::isAndroidCN();  // the app store company's SDK handles the payments
    if (!rt().extensions.has<Billing>()) return;
    if (Configuration::isAndroidDevice()) {
        const Callback<const std::string&> status(&own, &IAP::onStatus);
        ask([&](Billing& store) {
            store.onStatus = [status](const std::string& code, const std::string&) { status(code); };
        });
        rt().app.activate.add(&own, &IAP::onGameActive);
        onGameActive();
    }
    if (ask(&Billing::paymentsAllowed)) enable();
}

// Runs at the start and again whenever the game becomes active on Android, so the store is started
// repeatedly. Bundles other than the two named ones use "billing_key".
void IAP::onGameActive() {
    const std::string bundle = GameCenterIOS::bundleID();
    const std::string key = ServiceKeys::get(bundle == GameCenterIOS::BUNDLE_VIZ   ? "billing_key_viz"
                                             : bundle == GameCenterIOS::BUNDLE_ROW ? "billing_key_row"
                                                                                   : "billing_key");
    ask([&](Billing& store) { store.start(key); });
}

// Can run more than once, from init() and from onStatus(). The listener is assigned rather than
// added, so a repeat replaces it and transactions aren't handled twice.
void IAP::enable() {
    State& own = state();
    own.isSupported = true;
    const Callback<const std::vector<Transaction>&> told(&own, [](const auto& transactions) {
        for (const Transaction& transaction : transactions) onTransaction(transaction);
    });
    ask([&](Billing& store) { store.onTransactions = told; });
}

void IAP::onStatus(const std::string& code) {
    if (code == "PurchasesEnabled") enable();
    if (code == "PurchasesUpdated" && state()._useIABUpdatePurchase) {
        // The listener has to be in place before the restore, whose transactions arrive through
        // onTransaction().
        enable();
        ask(&Billing::restore);
    }
}

// Only sets a flag, because the query needs the callback address, whose host may come from the
// server settings. setServerSetting() sends the query and clears the flag, so a sign-in leads to
// one query at most.
void IAP::onSignedIn() { state()._asksForOwned = Configuration::isAndroidCN(); }

void IAP::setServerSetting() {
    State& own = state();
    const ServerSetting& told = Configuration::serverSetting;
    own._useIABFromGooglePlay = told.force_use_iab_from_google_play.value_or(own._useIABFromGooglePlay);
    own._useIABUpdatePurchase = told.force_use_iab_update_purchase.value_or(own._useIABUpdatePurchase);
    // Asks the app store company for purchases that were paid but not delivered.
    if (std::exchange(own._asksForOwned, false)) Platform::ownedPay(Order::getOwnedCallbackURL());
}

void IAP::getPurchases() {
    const State& own = state();
    if (own.isSupported && own._useIABFromGooglePlay) ask(&Billing::restore);
}

// --- Products and prices ---

void IAP::initProducts(const Rows<DB_MERCHANDISE_INFO>& merchandise, uint32_t bundle) {
    State& own = state();
    if (!own.isSupported) return;
    own.productList.clear();
    std::vector<std::string> codes;
    // The list takes in all merchandise, but only codes of the given bundle are sent to the store.
    // An app store company's edition asks no store, so goods priced in CNY get their title, price
    // text and `usable` from the table here.
    for (const auto& good : merchandise) {
        ProductInfo& product = own.productList.emplace_back();
        product.id = good->merchandise_id;
        product.code = good->merchandise_code;
        product.model = good->merchandise_model;
        if (Configuration::isAndroidCN() && good->price_unit == "CNY") {
            product.type = good->merchandise_type;
            product.title = good->merchandise_name;
            product.currency = "¥ " + numberText(good->price);
            product.usable = good->usable == 1;
        }
        if (good->merchandise_bundle == bundle) codes.push_back(good->merchandise_code);
    }
    // Without codes there is nothing to ask on iOS. On Android the store is asked even then, since
    // its answer makes onProducts() restore earlier purchases.
    if (Configuration::isAndroidCN() || (codes.empty() && !Configuration::isAndroidDevice())) return;
    ask([&](Billing& store) { store.findProducts(codes, Products(&own, &IAP::onProducts)); });
}

void IAP::onProducts(const std::vector<Billing::Product>& found, const std::vector<std::string>& unknown) {
    const bool isFirst = !std::exchange(state()._is_get_product, true);
    if (!unknown.empty()) {
        std::string codes;
        for (const std::string& code : unknown) codes += (codes.empty() ? "" : ", ") + code;
        const std::string system(Configuration::osName());
        log(ServerLog::TYPE_WRONG, "<" + system + "> " + codes, system);
    }
    for (const Billing::Product& sold : found) {
        ProductInfo* product = findProduct(sold.id);
        if (!product) continue;
        product->usable = true;
        product->title = sold.title;
        product->description = sold.description;
        if (Configuration::isAndroidDevice()) {
            // Takes the price from `priceAmount`, since the text can't be parsed: "1,200" is 1.2 in one
            // country and 1200 in another.
            product->price = sold.priceAmount / 1e6;
            product->currency = sold.priceText;
            product->priceAmount = sold.priceAmount;
            product->priceCode = sold.priceCode;
        } else {
            product->price = sold.price;
            // Takes the part after "=": "en_US@currency=USD" gives "USD". Without a "=", find()
            // returns npos, npos + 1 wraps to 0 and the whole text is kept.
            product->currency = sold.priceLocale.substr(sold.priceLocale.find('=') + 1);
        }
    }
    // Signalled after the loop, so that listeners find the prices filled in.
    if (isFirst) state().signalProducts.execute();
    if (Configuration::isAndroidDevice()) ask(&Billing::restore);
}

const ProductInfo* IAP::getProductInfo(const std::string& code) {
    const ProductInfo* product = findProduct(code);
    return product && product->usable ? product : nullptr;
}

// Android's text is already formatted. On iOS it is built from the currency code and the price:
// "CNY" and 6 give "CNY 6.00", which becomes "¥ 6.00".
std::string IAP::getIAPPriceByCode(const std::string& code) {
    const ProductInfo* product = code.empty() ? nullptr : getProductInfo(code);
    if (!product) return LTString("STORE_BUY");
    if (Configuration::isAndroidDevice()) return product->currency;
    return replaceFirst(product->currency + " " + twoDecimals(product->price.value_or(0)), "CNY", "¥");
}

// --- Payments ---

void IAP::iosPurchase(const std::string& payload, const std::string& code, Succeeded succeeded,
                      Failed failed) {
    purchase(payload, code, std::move(succeeded), std::move(failed));
}

void IAP::androidPurchase(const std::string& payload, const std::string& code, Succeeded succeeded,
                          Failed failed) {
    purchase(payload, code, std::move(succeeded), std::move(failed));
}

void IAP::androidCnPurchase(const std::string& payload, const std::string& code, Succeeded succeeded,
                            Failed failed) {
    // The callbacks are stored before Platform::pay(), which calls fail() at once if no SDK is
    // supported.
    state().callbackSucceed = std::move(succeeded);
    state().callbackFailed = std::move(failed);
    const ProductInfo* product = findProduct(code);
    product ? Platform::pay(Order(payload, *product)) : fail("ILLEGAL_PRODUCT");
}

// Buys at once if the product is usable. Otherwise it first asks the store for the code, so a
// product missing from the list can still be sold. An earlier pending purchase is dropped without
// a call to its callbacks.
void IAP::purchase(const std::string& payload, const std::string& code, Succeeded succeeded, Failed failed) {
    State& own = state();
    clearCallbacks();
    own.callbackSucceed = std::move(succeeded);
    own.callbackFailed = std::move(failed);
    // If the store can't start the purchase, no transaction will follow, so the player is told here.
    const auto failUnless = [](bool begun) {
        if (!begun) fail("STORE_MERCHANDISE_ALERT");
    };
    // Captures by value, because the store may answer after purchase() has returned and its
    // parameters are gone.
    const auto buy = [=](const std::string& id) {
        failUnless(ask([&](Billing& store) { store.buy(id, payload); }));
    };
    const ProductInfo* product = findProduct(code);
    if (product && product->usable) return buy(code);
    if (!product)
        log(ServerLog::TYPE_WRONG,
            "The IAP product code of <" + code + "> does not exist in Merchandise List.");
    // Takes the number after clearCallbacks() has raised it. If this purchase has number 5 and is
    // cleared before the store answers, the number is 6 by then and the answer is ignored.
    const auto asked = [buy, number = own.purchaseNumber](const std::vector<Billing::Product>& found,
                                                          const std::vector<std::string>&) {
        if (number != state().purchaseNumber) return;  // too late: this purchase is no longer pending
        found.empty() ? fail("ILLEGAL_PRODUCT") : buy(found.front().id);
    };
    failUnless(ask([&](Billing& store) { store.findProducts({code}, Products(&own, asked)); }));
}

void IAP::clearCallbacks() {
    ++state().purchaseNumber;
    state().callbackSucceed = {};
    state().callbackFailed = {};
}

// The callback is copied and the state cleared before the call, so isPending() is already false
// inside it and a purchase that it starts isn't wiped afterwards.
void IAP::fail(const std::string& key) {
    const Failed failed = state().callbackFailed;
    clearCallbacks();
    failed(key);
}

void IAP::onTransaction(const Transaction& transaction) {
    State& own = state();
    const std::string product = "[" + transaction.productIdentifier + "] ";
    switch (transaction.state) {
        case Billing::State::Purchasing:
            own.signalPaymentSheet.execute(true);
            return log(ServerLog::TYPE_INFO, product + "Starting payment.");
        case Billing::State::Purchased: {
            own.signalPaymentSheet.execute(false);
            // Listed before the callback or the signal runs, since listeners of signalUnclaimed
            // expect to find it there.
            own.purchasedList.push_back(transaction);
            const Succeeded succeeded = own.callbackSucceed;
            clearCallbacks();
            succeeded ? succeeded(transaction) : own.signalUnclaimed.execute(transaction);
            return log(ServerLog::TYPE_INFO, product + "Finish payment. " + ticket(transaction));
        }
        case Billing::State::Failed:
            own.signalPaymentSheet.execute(false);
            // No confirmation by the game server is needed here, so the transaction is finished at
            // once. The empty text tells the callback that the player has cancelled.
            ask([&](Billing& store) { store.finish(transaction); });
            fail("");
            return log(ServerLog::TYPE_INFO, product + "Cancel payment. " + ticket(transaction));
        case Billing::State::Restored:
            // A restored transaction isn't matched with the pending purchase, whose callbacks stay
            // in place.
            own.purchasedList.push_back(transaction);
            return own.signalUnclaimed.execute(transaction);
    }
}

void IAP::clearLocalTicket(const Transaction& transaction) {
    if (!ask([&](Billing& store) { return store.finish(transaction); })) return;
    log(ServerLog::TYPE_INFO,
        "<" + transaction.productIdentifier + "> Payment succeed and full completed. " + ticket(transaction));
}

void IAP::clearFailedLocalTicket(const Transaction& transaction) {
    ask([&](Billing& store) { store.finish(transaction); });
    log(ServerLog::TYPE_INFO,
        "<" + transaction.productIdentifier + "> Payment refused. " + ticket(transaction));
}
