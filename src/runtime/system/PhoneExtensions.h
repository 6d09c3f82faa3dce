#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "runtime/base/Json.h"
#include "runtime/system/Extensions.h"

// Extensions that only phones have; desktops register none of them. Return values are immediate; callbacks
// and status events come on a later turn. Arguments of the native call that never change are no parameters
// here: a comment names them ("native: …"), for whoever connects the call to a phone.

// The SDK of a store firm, registered under the full name of the firm's extension. Every firm has other
// calls, so they go by name, with the arguments in the firm's order, and report their outcome under event
// codes of their own. Return values are only logged.
//
//     sdk->call("quessa_function_init", {appid, appkey, true});  // sends "QuessaInit"
struct StoreSdk : Extension {
    virtual std::string call(const std::string& function, const Json::Array& arguments = {}) = 0;
};

// The system's store. Sends "PurchasesEnabled" when it becomes ready only later, and "PurchasesUpdated" (both
// on Android only).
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
        // May be empty on Android, where the receipt identifies the purchase.
        std::string transactionIdentifier;
        std::string transactionReceipt;
        std::string signature;   // Android
        std::string appReceipt;  // iOS
    };
    using Products =
        std::function<void(const std::vector<Product>& found, const std::vector<std::string>& unknown)>;

    std::function<void(const std::vector<Transaction>&)> onTransactions;

    virtual void start(const std::string& publicKey) = 0;  // Android; native: the flag is false
    virtual bool paymentsAllowed() = 0;
    virtual void findProducts(const std::vector<std::string>& ids, Products done) = 0;
    // Native: the quantity 1. The payload is the order id on Android, the role id on iOS.
    virtual void buy(const std::string& productId, const std::string& payload) = 0;
    virtual bool finish(const Transaction& transaction) = 0;
    virtual void restore() = 0;  // Android; owned products arrive as restored transactions
};

// The system's game service, and information about the phone.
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

    // Both send "ON_SIGN_IN_SUCCESS" or "ON_SIGN_IN_FAIL"; startAtLaunch only if `signIn` is true.
    virtual void startAtLaunch(bool signIn) = 0;
    virtual void signIn() = 0;
    virtual void signOut() = 0;  // sends "ON_SIGN_OUT_SUCCESS"
    virtual bool isLogin() = 0;
    virtual std::optional<Player> getActivePlayerName() = 0;

    // Sends "ON_SUBMIT_SCORE_SUCCESS" or "ON_SUBMIT_SCORE_FAILED".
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
    virtual void loadAchievements(Achievements done) = 0;  // nullopt on failure
    virtual bool getCanShowRate() = 0;
    virtual void showRate() = 0;
    virtual std::string IDFA() = 0;
};

// Push notifications, sent by the game server or scheduled by the game. Sends "Token" with the token by which
// the game server reaches this device; its other events (a refusal, a notification that came or was opened)
// are only logged.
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
    virtual void setIsAppInForeground(bool inForeground) = 0;  // native: an empty text
};

// The permission to use the phone's storage.
struct StoragePermission : Extension {
    static constexpr const char* Name = "StoragePermission";

    virtual std::string status() = 0;  // "granted", "denied" or "unknown"
};

// The publisher's terms and age check. Sends "Pending" when the panel should be shown, "CriteriaMet" or
// "CriteriaNotMet" at the end, and "RealNameCountry".
struct TermsPanel : Extension {
    static constexpr const char* Name = "TermsPanel";

    virtual void open() = 0;  // native: false, false, fully compliant adult content, false
    virtual void show() = 0;
    virtual void close() = 0;
};

// The publisher's offers wall.
struct OffersWall : Extension {
    static constexpr const char* Name = "OffersWall";

    // Native: the layout "universal", all portrait orientations, and Android's store on every system.
    virtual void open() = 0;
    virtual void show() = 0;  // native: placed from the bottom left corner
    virtual void hide() = 0;
    virtual void close() = 0;
};

struct SocialNetwork : Extension {
    static constexpr const char* Name = "SocialNetwork";

    using Done = std::function<void(bool success, bool cancelled, const std::string& error)>;
    using Answer = std::function<void(const Json&)>;

    // Native: logging on, the automatic share dialog, posts for friends, and the system's own sign-in (on
    // Android with its fallback).
    virtual void init(const std::string& appId) = 0;
    virtual bool isLogin() = 0;  // true if it has an access token
    virtual void login(const std::vector<std::string>& permissions, Done done) = 0;
    virtual void logout() = 0;
    virtual void get(const std::string& path, const Json& parameters, Answer done) = 0;
    virtual void share(const std::string& description, const std::string& title, const std::string& image,
                       const std::string& link, Done done) = 0;
    // On Android the answer is a text ("CANCELLED" and "ERROR" mean that no invitation was sent), on iOS an
    // object whose "didComplete" tells whether one was. Null or empty means no result.
    virtual void invite(const std::string& link, const std::string& image, Answer done) = 0;
};

// Third-party analytics: what players do, what they buy, and where they came from. Parameters and variables
// are objects of numbers and texts, or null.
struct EventAnalytics : Extension {
    static constexpr const char* Name = "EventAnalytics";

    // Native: the same key is set for iOS and Android.
    virtual void start(const std::string& key, const std::string& appVersion) = 0;
    virtual void logEvent(const std::string& name, const Json& parameters) = 0;
};

struct PurchaseAnalytics : Extension {
    static constexpr const char* Name = "PurchaseAnalytics";

    // 1 valid, 0 failed, -1 not checked.
    using Validated = std::function<void(int state, const std::string& transactionId)>;

    virtual void start(const std::string& appId) = 0;
    virtual void logEvent(const std::string& name, const Json& parameters, const Json& variables) = 0;
    // Native: a "1" before the price.
    virtual void logPurchase(Validated done, const std::string& price, const std::string& currency,
                             const std::string& productId, const std::string& transactionId,
                             const std::string& receipt) = 0;
};

struct Attribution : Extension {
    static constexpr const char* Name = "Attribution";

    virtual void configure(const std::string& appId) = 0;  // native: set under the key for this system
    virtual bool isAvailable() = 0;
    virtual void logEvent(const std::string& name, const Json& value) = 0;  // an object or a text
    // Native: the name "Purchase" and the data "myData". The signature is for Android only.
    virtual void logReceipt(const std::string& receipt, const std::string& signature) = 0;
};
