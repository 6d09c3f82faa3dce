#pragma once
#include <string>
#include <vector>

#include "shell/Signal.h"
#include "shell/Single.h"

struct Order;
struct RoleData;
struct XMO_Anti_Addiction;

// The SDK of the store firm whose edition this is. In the game's own edition, and wherever the SDK is
// missing, nothing happens and every question has its empty answer. README.md tells how an edition works.
struct Platform {
    // ---- What the edition is like, whether or not its SDK is there
    static bool haveSwitchAccount();
    static bool haveLogout();
    static bool haveQuitUI();
    static bool useChannelLogoFirst();
    static bool useChannelLogoDelay();  // the splash screen signs in, not the SDK's first answer
    static bool useWithLocalLogo();
    static bool usesubmitExendData();
    static bool useUploadUserInfo();

    // ---- The store's account
    static void preCallNative();  // looks for the SDK
    static void init();
    static void login();
    static void logout();
    static void switchAccount();
    static void quit();  // opens the firm's own way out, where it has one

    static bool InitSuccess();
    static bool LoginSuccess();
    static void setLoginSuccess(bool signedIn);
    static bool ToBeSwitch();  // the player wants another account
    static void setToBeSwitch(bool wanted);
    static std::string open_id();
    static std::string getAccountInfo();  // for the game hall, and never for a log

    // ---- Payments. Only the game hall tells how one has ended.
    static void pay(const Order& order);  // one that cannot start fails through IAP
    static void finishPay(const std::string& data);
    static void ownedPay(const std::string& url);
    static bool gamePaying();  // the firm's payment screen is open, and nothing is drawn
    static void setGamePaying(bool paying);

    // ---- What the player does in the firm's own screens
    struct Events : OnDemand<Events> {
        Signal<> signalAccountChanged{"Platform.signalAccountChanged"};  // the social network signs out, too
        Signal<> signalStartOver{"Platform.signalStartOver"};  // the splash screen has to sign in anew
    };
    static Events& events() { return *Events::instance(); }

    // ---- While the game is played
    static void update();
    static void showFloatView();
    static void hideFloatView();
    static void doAddictionQuery();
    static void onAntiAddiction(const XMO_Anti_Addiction& verdict);
    static void submitExtendData(const RoleData& role);
    static void uploadUserinfo(const std::vector<std::string>& texts);
};
