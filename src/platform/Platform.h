#pragma once
#include <string>
#include <vector>

#include "shell/Signal.h"
#include "shell/Single.h"

struct Order;
struct RoleData;
struct XMO_Anti_Addiction;

// The SDK of the app store company that publishes this edition. In the game's own edition, or if the SDK is
// missing, commands do nothing and queries return empty values. See README.md for how an edition works.
struct Platform {
    // --- Features of the edition, whether or not its SDK is there ---
    static bool haveSwitchAccount();
    static bool haveLogout();
    static bool haveQuitUI();
    static bool useChannelLogoFirst();
    // True if the splash screen starts the sign-in. Otherwise the SDK's first answer starts it.
    static bool useChannelLogoDelay();
    static bool useWithLocalLogo();
    static bool usesubmitExendData();
    static bool useUploadUserInfo();

    // --- The store's account ---
    static void preCallNative();  // must come first: looks for the SDK
    static void init();
    static void login();
    static void logout();
    static void switchAccount();
    static void quit();  // opens the SDK's own exit dialog, if it has one

    static bool InitSuccess();
    static bool LoginSuccess();
    static void setLoginSuccess(bool signedIn);
    static bool ToBeSwitch();  // the player wants to switch the account
    static void setToBeSwitch(bool wanted);
    static std::string open_id();
    static std::string getAccountInfo();  // for the game server; must never be logged

    // --- Payments. Only the game server reports their results ---
    static void pay(const Order& order);  // if the payment can't start, IAP reports the error
    static void finishPay(const std::string& data);
    static void ownedPay(const std::string& url);
    static bool gamePaying();  // the SDK's payment screen is open, so nothing is drawn
    static void setGamePaying(bool paying);

    // --- Actions of the player in the firm's own screens ---
    struct Events : OnDemand<Events> {
        // The player has switched the account. The game then also signs out of the social network.
        Signal<> signalAccountChanged{"Platform.signalAccountChanged"};
        Signal<> signalStartOver{"Platform.signalStartOver"};  // the splash screen must sign in again
    };
    static Events& events() { return *Events::instance(); }

    // --- During the game ---
    static void update();
    static void showFloatView();
    static void hideFloatView();
    static void doAddictionQuery();
    static void onAntiAddiction(const XMO_Anti_Addiction& verdict);
    static void submitExtendData(const RoleData& role);
    static void uploadUserinfo(const std::vector<std::string>& texts);
};
