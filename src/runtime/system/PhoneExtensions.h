#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "runtime/base/Json.h"
#include "runtime/system/Extensions.h"

// What only phones have: no desktop registers any of these. What returns a value answers at once; functions
// are called and statuses told on a later turn. A value that never changes is no parameter: the comment names
// it, for whoever connects the call to a phone.

// The SDK of a store firm, found under the full name of the firm's extension. No two firms have the same
// calls, so they go by name, with the arguments in the firm's order, and tell their outcome under codes of
// their own. What they return is for the log.
//
//     sdk->call("quessa_function_init", {appid, appkey, true});  // tells "QuessaInit"
struct StoreSdk : Extension {
    virtual std::string call(const std::string& function, const Json::Array& arguments = {}) = 0;
};

// The system's store. Tells "PurchasesEnabled" when it is ready after all, and "PurchasesUpdated" (both on
// Android only).
struct Billing : Extension {
    static constexpr const char* Name = "Billing";

    struct Product {
        std::string id, title, description;
        double price = 0;         // iOS
        std::string priceLocale;  // iOS; the currency code follows its first "="
        std::string priceText;    // Android, as the store writes it
        double priceAmount = 0;   // Android, in millionths
        std::string priceCode;    // Android, the currency code
    };
    enum class State { Purchasing, Purchased, Failed, Restored };
    struct Transaction {
        State state = State::Purchasing;
        std::string productIdentifier;
        std::string transactionIdentifier;  // may be empty on Android, where the receipt tells them apart
        std::string transactionReceipt;
        std::string signature;   // Android
        std::string appReceipt;  // iOS
    };
    using Products =
        std::function<void(const std::vector<Product>& found, const std::vector<std::string>& unknown)>;

    std::function<void(const std::vector<Transaction>&)> onTransactions;

    virtual void start(const std::string& publicKey) = 0;  // Android; with the flag false
    virtual bool paymentsAllowed() = 0;
    virtual void findProducts(const std::vector<std::string>& ids, Products done) = 0;
    // In the quantity 1. The payload is the order id on Android, the role id on iOS.
    virtual void buy(const std::string& productId, const std::string& payload) = 0;
    virtual bool finish(const Transaction& transaction) = 0;
    virtual void restore() = 0;  // Android; what is owned comes as restored transactions
};

// The system's game service, and what the phone tells about itself.
struct GameServices : Extension {
    static constexpr const char* Name = "GameServices";

    struct Player {
        std::string ID, name;
    };
    struct Achievement {
        std::string id;
        double value = 0;  // percent
    };
    using Achievements = std::function<void(const std::optional<std::vector<Achievement>>&)>;

    // Both tell "ON_SIGN_IN_SUCCESS" or "ON_SIGN_IN_FAIL"; the first only if it is to sign in.
    virtual void startAtLaunch(bool signIn) = 0;
    virtual void signIn() = 0;
    virtual void signOut() = 0;  // tells "ON_SIGN_OUT_SUCCESS"
    virtual bool isLogin() = 0;
    virtual std::optional<Player> getActivePlayerName() = 0;

    // Tells "ON_SUBMIT_SCORE_SUCCESS" or "ON_SUBMIT_SCORE_FAILED".
    virtual void reportScore(const std::string& leaderboard, int32_t value) = 0;
    virtual void reportAchievemnt(const std::string& achievement, double percent) = 0;
    virtual void showStandardLeaderboard() = 0;
    virtual void showStandardAchievements() = 0;

    virtual std::string getDeviceID() = 0;
    virtual std::string getMacAddress() = 0;
    virtual std::string getBuildModel() = 0;
    virtual int getCPUNumber() = 0;
    virtual int getNetWorkType() = 0;  // 2 Wi-Fi, 1 mobile, anything else none
    virtual int versionName() = 0;     // of the operating system

    // iOS only.
    virtual void loadAchievements(Achievements done) = 0;  // nothing when it fails
    virtual bool getCanShowRate() = 0;
    virtual void showRate() = 0;
    virtual std::string IDFA() = 0;
};

// Notices of the system, from the game server or left behind by the game. Tells "Token" with the token that
// the game server reaches this device by; what else it tells (a refusal, a notice that came or was opened) is
// for the log.
struct PushNotices : Extension {
    static constexpr const char* Name = "PushNotices";

    virtual bool isSupported() = 0;
    virtual void registerDevice(const std::string& senderId) = 0;  // empty on iOS
    // Recurrence: 0 none, 1 daily, 2 weekly, 3 monthly, 4 yearly.
    virtual void schedule(const std::string& text, uint32_t secondsSince1970, const std::string& title,
                          int recurrence, uint32_t id) = 0;
    virtual void cancel(uint32_t id) = 0;  // Android
    virtual void cancelAll() = 0;          // iOS
    virtual void setBadge(int number) = 0;
    virtual void setIsAppInForeground(bool inForeground) = 0;  // with an empty text
};

// Leave to use the phone's storage.
struct StoragePermission : Extension {
    static constexpr const char* Name = "StoragePermission";

    virtual std::string status() = 0;  // "granted", "denied" or "unknown"
};

// The publisher's terms and age check. Tells "Pending" when the panel is to be shown, "CriteriaMet" or
// "CriteriaNotMet" at the end, and "RealNameCountry".
struct TermsPanel : Extension {
    static constexpr const char* Name = "TermsPanel";

    virtual void open() = 0;  // with false, false, fully compliant adult content, false
    virtual void show() = 0;
    virtual void close() = 0;
};

// The publisher's offers wall.
struct OffersWall : Extension {
    static constexpr const char* Name = "OffersWall";

    // With the layout "universal", all portrait orientations, and Android's store on every system.
    virtual void open() = 0;
    virtual void show() = 0;  // from the bottom left corner
    virtual void hide() = 0;
    virtual void close() = 0;
};

struct SocialNetwork : Extension {
    static constexpr const char* Name = "SocialNetwork";

    using Done = std::function<void(bool success, bool cancelled, const std::string& error)>;
    using Answer = std::function<void(const Json&)>;

    // With its log on, the automatic share dialog, posts for friends, and the system's own sign-in (on
    // Android with its fallback).
    virtual void init(const std::string& appId) = 0;
    virtual bool isLogin() = 0;  // it holds an access token
    virtual void login(const std::vector<std::string>& permissions, Done done) = 0;
    virtual void logout() = 0;
    virtual void get(const std::string& path, const Json& parameters, Answer done) = 0;
    virtual void share(const std::string& description, const std::string& title, const std::string& image,
                       const std::string& link, Done done) = 0;
    // Answers with a text on Android ("CANCELLED" and "ERROR": no invitation went out), on iOS with an object
    // whose "didComplete" says whether one did. Null or empty: no result.
    virtual void invite(const std::string& link, const std::string& image, Answer done) = 0;
};

// The outside analytics: of what players do, of what they buy, and of where they came from. Parameters and
// variables are objects of numbers and texts, or null.
struct EventAnalytics : Extension {
    static constexpr const char* Name = "EventAnalytics";

    // The key is set for iOS and for Android alike.
    virtual void start(const std::string& key, const std::string& appVersion) = 0;
    virtual void logEvent(const std::string& name, const Json& parameters) = 0;
};

struct PurchaseAnalytics : Extension {
    static constexpr const char* Name = "PurchaseAnalytics";

    // 1 valid, 0 failed, -1 not checked.
    using Validated = std::function<void(int state, const std::string& transactionId)>;

    virtual void start(const std::string& appId) = 0;
    virtual void logEvent(const std::string& name, const Json& parameters, const Json& variables) = 0;
    // With a "1" before the price.
    virtual void logPurchase(Validated done, const std::string& price, const std::string& currency,
                             const std::string& productId, const std::string& transactionId,
                             const std::string& receipt) = 0;
};

struct Attribution : Extension {
    static constexpr const char* Name = "Attribution";

    virtual void configure(const std::string& appId) = 0;  // under the system's own key
    virtual bool isAvailable() = 0;
    virtual void logEvent(const std::string& name, const Json& value) = 0;  // an object or a text
    // Named "Purchase", with the data "myData". The signature is Android's.
    virtual void logReceipt(const std::string& receipt, const std::string& signature) = 0;
};
