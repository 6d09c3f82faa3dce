#pragma once
#include <algorithm>

#include "runtime/base/Error.h"
#include "runtime/base/Unbuilt.h"
#include "shell/Configuration.h"

struct ProductInfo;

// The SDK of the store firm whose edition this is. The game's own edition has none, and nothing happens.
class Platform {
public:
    static bool haveSwitchAccount() { return isOneOf({1, 6, 16, 19}); }
    static bool haveLogout() { return isOneOf({2, 5, 6, 13, 16, 19}); }
    static bool useChannelLogoFirst() { return isOneOf({2, 6}); }
    static bool useChannelLogoDelay() { return isOneOf({2, 6, 7}); }
    static bool useWithLocalLogo() { return isOneOf({5, 16}); }

    static bool haveQuitUI() {
        ask("Platform.haveQuitUI");
        return false;
    }

    static void quit() { ask("Platform.quit"); }
    static void preCallNative() { ask("Platform.preCallNative"); }
    static void init() { ask("Platform.init"); }
    static void login() { ask("Platform.login"); }
    static void logout() { ask("Platform.logout"); }
    static void switchAccount() { ask("Platform.switchAccount"); }
    static void pay(const std::string& /*orderId*/, const ProductInfo&) { ask("Platform.pay"); }
    static void finishPay(const std::string& /*tradeInfo*/) { ask("Platform.finishPay"); }
    static void hideFloatView() { ask("Platform.hideFloatView"); }

    static inline bool InitSuccess = false, LoginSuccess = false;
    static inline bool ToBeSwitch = false;  // the player wants another account
    static inline bool gamePaying = false;  // the firm's payment screen is open

    static void showFloatView() { ask("Platform.showFloatView"); }
    static void update() { ask("Platform.update"); }
    static void onLogin() { ask("Platform.onLogin"); }    // at the game hall
    static void ownedPay() { ask("Platform.ownedPay"); }  // to IAP.getOwnedCallbackURL
    static void doAddictionQuery() { ask("Platform.doAddictionQuery"); }
    static std::string open_id() { return ask("Platform.open_id"), ""; }
    static std::string getAccountInfo() { return ask("Platform.getAccountInfo"), ""; }

private:
    static bool isOneOf(std::initializer_list<uint32_t> editions) {
        return std::ranges::find(editions, Configuration::PACKAGE_PLATFORM()) != editions.end();
    }
    static void ask(const char* what) {
        if (Configuration::PACKAGE_PLATFORM() == 0) return;
        unbuilt(what);
        InitSuccess = LoginSuccess = true;  // or the start would wait for ever
    }
};
