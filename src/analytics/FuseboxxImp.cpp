/*
 * Starts the purchase tracker on mobile devices and forwards events and purchases to it. init()
 * picks the key by platform and bundle and logs why a start didn't happen. The tracker reports the
 * check of a purchase through inAppPurchaseResponse(), which only writes it to the log.
 */
#include "analytics/FuseboxxImp.h"

#include "platform/GameCenterIOS.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/ServiceKeys.h"

namespace {

const char* appIdName() {
    if (!GameCenterIOS::isSupport()) return "fuse.default";
    // The lower case makes the search ignore how the bundle is written. It also means that the
    // constants searched for must be in lower case to match.
    const std::string bundle = lowerCase(GameCenterIOS::bundleID());
    const bool makers = bundle.find("com.yarrowingames") != bundle.npos;
    if (Configuration::isIOSDevice()) return makers ? "fuse.ios.maker" : "fuse.ios";
    // Checked before the other Android bundles, so the maker's prefix takes precedence.
    if (makers) return "fuse.android.maker";
    return bundle.find(GameCenterIOS::BUNDLE_VIZ) != bundle.npos ? "fuse.android.viz" : "fuse.android";
}

void inAppPurchaseResponse(int state, const std::string& transaction_id) {
    const char* verdict = state == 1    ? "In-App Purchase successfully validated! "
                          : state == -1 ? "In-App Purchase no validated [no attempt made] "
                          : state == 0  ? "In-App Purchase failed!"
                                        : "In-App Purchase unknown state:";
    logLine(verdict + std::to_string(state) + ", tx_id = " + transaction_id);
}

}  // namespace

void FuseboxxImp::init() {
    if (!Configuration::isMobileDevice()) return;
    instance()->_isSupported = rt().extensions.has<PurchaseAnalytics>();
    if (!instance()->_isSupported) return logLine("[FuseboxxIOS] Fuseboxx does not supported!");
    const auto start = [](PurchaseAnalytics& tracker) { tracker.start(ServiceKeys::get(appIdName())); };
    if (!rt().extensions.ask<PurchaseAnalytics>(start)) logLine("[FuseboxxIOS] Initialize Fuseboxx failed!");
}

void FuseboxxImp::logEvent(const std::string& name, const Json& parameters, const Json& variables) {
    const auto event = [&](PurchaseAnalytics& tracker) { tracker.logEvent(name, parameters, variables); };
    // Logged only if tell() reports success.
    if (tell(event)) logLine("[Fuseboxx] event name: " + name);
}

void FuseboxxImp::logInAppPurchase(const std::string& price, const std::string& currency,
                                   const std::string& product_id, const std::string& receipt,
                                   const std::string& transaction_id) {
    tell([&](PurchaseAnalytics& tracker) {
        // The tracker takes the transaction before the receipt, the reverse of this method's
        // parameters. Both are strings, so the compiler wouldn't notice a swap.
        tracker.logPurchase(&inAppPurchaseResponse, price, currency, product_id, transaction_id, receipt);
    });
}
