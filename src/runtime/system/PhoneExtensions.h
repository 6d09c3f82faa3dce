#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "runtime/base/Json.h"
#include "runtime/system/Extensions.h"

// Extensions that only phones have; desktops register none of them. Callbacks and status events come on a
// later turn of the event loop. Some native functions take further arguments that are always the same. These
// are not parameters here; comments give their values for the developer who implements the call on a phone.

// The SDK of a company that distributes the game in its own app store, registered under the full name of the
// company's extension. Each SDK has different functions, so they are called by name, with the arguments in
// the SDK's order, and report their results under different event codes. Return values are only logged.
//
//     sdk->call("quessa_function_init", {appid, appkey, true});  // sends "QuessaInit"
struct StoreSdk : Extension {
    virtual std::string call(const std::string& function, const Json::Array& arguments = {}) = 0;
};

// The system's store. On Android, sends "PurchasesEnabled" when a store that wasn't ready at first becomes
// ready, and "PurchasesUpdated" when the player's purchases have changed.
struct Billing : Extension {
    static constexpr const char* Name = "Billing";

    struct Product {
        std::string id, title, description;
        double price = 0;         // only on iOS
        std::string priceLocale;  // only on iOS; the currency code follows its first "="
        std::string priceText;    // only on Android: the price as the store writes it
        double priceAmount = 0;   // only on Android: the price in millionths of the currency unit
        std::string priceCode;    // only on Android: the currency code
    };
    enum class State { Purchasing, Purchased, Failed, Restored };
    struct Transaction {
        State state = State::Purchasing;
        std::string productIdentifier;
        // May be empty on Android, where the receipt identifies the purchase.
        std::string transactionIdentifier;
        std::string transactionReceipt;
        std::string signature;   // only on Android
        std::string appReceipt;  // only on iOS
    };
    using Products =
        std::function<void(const std::vector<Product>& found, const std::vector<std::string>& unknown)>;

    std::function<void(const std::vector<Transaction>&)> onTransactions;

    // Only for Android. An implementation also passes `false` to the native function.
    virtual void start(const std::string& publicKey) = 0;
    virtual bool paymentsAllowed() = 0;
    virtual void findProducts(const std::vector<std::string>& ids, Products done) = 0;
    // The payload is the order id on Android, the role id on iOS. An implementation passes 1 as
    // the quantity to the native function.
    virtual void buy(const std::string& productId, const std::string& payload) = 0;
    virtual bool finish(const Transaction& transaction) = 0;
    virtual void restore() = 0;  // only on Android; owned products arrive as restored transactions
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

    // startAtLaunch() and signIn() send "ON_SIGN_IN_SUCCESS" or "ON_SIGN_IN_FAIL"; startAtLaunch() does so
    // only if its argument is true.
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
    virtual int versionName() = 0;     // the version of the operating system

    // The functions below exist only on iOS.
    virtual void loadAchievements(Achievements done) = 0;  // calls `done` with nullopt on failure
    virtual bool getCanShowRate() = 0;
    virtual void showRate() = 0;
    virtual std::string IDFA() = 0;
};

// Push notifications, sent by the game server or scheduled by the game. Sends the event "Token" with the
// token by which the game server reaches this device. Other events, such as an opened notification, are only
// logged.
struct PushNotices : Extension {
    static constexpr const char* Name = "PushNotices";

    virtual bool isSupported() = 0;
    virtual void registerDevice(const std::string& senderId) = 0;  // the id is empty on iOS
    // Recurrence: 0 none, 1 daily, 2 weekly, 3 monthly, 4 yearly.
    virtual void schedule(const std::string& text, uint32_t secondsSince1970, const std::string& title,
                          int recurrence, uint32_t id) = 0;
    virtual void cancel(uint32_t id) = 0;  // only on Android
    virtual void cancelAll() = 0;          // only on iOS
    virtual void setBadge(int number) = 0;
    // An implementation also passes "" to the native function.
    virtual void setIsAppInForeground(bool inForeground) = 0;
};

// The permission to use the phone's storage.
struct StoragePermission : Extension {
    static constexpr const char* Name = "StoragePermission";

    virtual std::string status() = 0;  // "granted", "denied" or "unknown"
};

// The publisher's terms and age check. Sends "Pending" when the panel should be shown, and "CriteriaMet" or
// "CriteriaNotMet" at the end. It also sends "RealNameCountry", which the game ignores.
struct TermsPanel : Extension {
    static constexpr const char* Name = "TermsPanel";

    // An implementation passes these arguments to the native function: false, false, the SDK's constant for
    // fully compliant adult content, and false.
    virtual void open() = 0;
    virtual void show() = 0;
    virtual void close() = 0;
};

// The publisher's "offer wall", which shows advertised offers. The game opens it on the result page.
struct OffersWall : Extension {
    static constexpr const char* Name = "OffersWall";

    // An implementation passes these arguments to the native function: the layout "universal", all portrait
    // orientations, and Android's store (even on iOS).
    virtual void open() = 0;
    virtual void show() = 0;  // an implementation shows it in the bottom left corner
    virtual void hide() = 0;
    virtual void close() = 0;
};

struct SocialNetwork : Extension {
    static constexpr const char* Name = "SocialNetwork";

    using Done = std::function<void(bool success, bool cancelled, const std::string& error)>;
    using Answer = std::function<void(const Json&)>;

    // An implementation also passes these settings to the native function: logging on, share dialog
    // automatic, posts visible to friends, and sign-in native (on Android "native with fallback").
    virtual void init(const std::string& appId) = 0;
    virtual bool isLogin() = 0;  // true if it has an access token
    virtual void login(const std::vector<std::string>& permissions, Done done) = 0;
    virtual void logout() = 0;
    virtual void get(const std::string& path, const Json& parameters, Answer done) = 0;
    virtual void share(const std::string& description, const std::string& title, const std::string& image,
                       const std::string& link, Done done) = 0;
    // On Android the answer is a text: "CANCELLED" and "ERROR" mean that no invitation was sent. On iOS it is
    // an object, whose "didComplete" is true if an invitation was sent. Null or empty means no result.
    virtual void invite(const std::string& link, const std::string& image, Answer done) = 0;
};

// Third-party analytics: what players do, what they buy, and where they came from. Parameters and variables
// are objects of numbers and texts, or null.
struct EventAnalytics : Extension {
    static constexpr const char* Name = "EventAnalytics";

    // The native SDK has a key for iOS and one for Android; both are set to this one.
    virtual void start(const std::string& key, const std::string& appVersion) = 0;
    virtual void logEvent(const std::string& name, const Json& parameters) = 0;
};

struct PurchaseAnalytics : Extension {
    static constexpr const char* Name = "PurchaseAnalytics";

    // `state` is 1 if the purchase is valid, 0 if the check has failed, and -1 if it was not checked.
    using Validated = std::function<void(int state, const std::string& transactionId)>;

    virtual void start(const std::string& appId) = 0;
    virtual void logEvent(const std::string& name, const Json& parameters, const Json& variables) = 0;
    // An implementation passes "1" to the native function before the price.
    virtual void logPurchase(Validated done, const std::string& price, const std::string& currency,
                             const std::string& productId, const std::string& transactionId,
                             const std::string& receipt) = 0;
};

struct Attribution : Extension {
    static constexpr const char* Name = "Attribution";

    // The native SDK has two fields for the id. An implementation sets the one for its system.
    virtual void configure(const std::string& appId) = 0;
    virtual bool isAvailable() = 0;
    virtual void logEvent(const std::string& name, const Json& value) = 0;  // `value` is an object or a text
    // The signature is for Android only. An implementation also passes the name "Purchase" and
    // the data "myData" to the native function.
    virtual void logReceipt(const std::string& receipt, const std::string& signature) = 0;
};
