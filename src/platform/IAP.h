#pragma once
#include <optional>
#include <string>
#include <vector>

#include "data/Rows.h"
#include "runtime/system/PhoneExtensions.h"
#include "shell/Signal.h"
#include "shell/Single.h"

struct DB_MERCHANDISE_INFO;

// A merchandise as the phone's store sells it.
struct ProductInfo {
    uint32_t id = 0;
    std::string code;
    std::optional<double> price;
    std::string currency;  // its code on iOS, the whole price text on Android
    std::string title, description;
    double priceAmount = 0;  // in millionths; Android's own store only, like the next
    std::string priceCode;
    bool usable = false;
    uint32_t model = 0, type = 0;

    const std::string& currencyCode() const { return priceCode.empty() ? currency : priceCode; }
};

// The phone's store: its prices, its payments, and the transactions that wait for the game hall's word.
// A desktop has none, and then nothing is supported.
class IAP {
public:
    static constexpr int64_t ORDER_MS = 15'000;  // for the game hall to number or sign an order

    using Transaction = Billing::Transaction;
    using Succeeded = Callback<const Transaction&>;
    using Failed = Callback<const std::string&>;  // empty when the player has cancelled

    // It outlives every return to the splash screen.
    struct State : OnDemand<State>, Tracked {
        bool isSupported = false;
        bool _is_get_product = false;  // the store has answered a question for prices
        std::vector<ProductInfo> productList;
        std::vector<Transaction> purchasedList;  // paid, and not finished yet
        Succeeded callbackSucceed;               // of the purchase that is pending, like the next two
        Failed callbackFailed;
        uint32_t wish = 0;  // its number, which an answer that comes too late no longer finds

        // The store's sheet sends the game to the background, which then means nothing.
        Signal<bool> signalPaymentSheet{"IAP.signalPaymentSheet"};
        // A firm's payment screen takes over this merchandise, and will not say how it ends.
        Signal<const std::string&> signalFirmIsPaid{"IAP.signalFirmIsPaid"};
        // Its payment screen has closed. It does not tell whether he has paid.
        Signal<> signalFirmIsDone{"IAP.signalFirmIsDone"};
        Signal<> signalProducts{"IAP.signalProducts"};  // the store has told its prices for the first time
        // Restored, or paid while no purchase was pending. It is in `purchasedList` already.
        Signal<const Transaction&> signalUnclaimed{"IAP.signalUnclaimed"};

    private:
        friend class IAP;
        bool _useIABFromGooglePlay = false, _useIABUpdatePurchase = false;
        bool _asksForOwned = false;  // once the settings have named the payment server
    };
    static State& state() { return *State::instance(); }
    static bool isSupported() { return state().isSupported; }
    static bool _is_get_product() { return state()._is_get_product; }
    // The store has still to say how a purchase ends.
    static bool isPending() { return bool(state().callbackFailed); }

    static void init();
    static void onSignedIn();
    static void setServerSetting();
    static void initProducts(const Rows<DB_MERCHANDISE_INFO>& merchandise, uint32_t bundle);
    static void getPurchases();

    static const ProductInfo* getProductInfo(const std::string& code);  // null unless it can be bought
    static std::string getIAPPriceByCode(const std::string& code);      // for a button

    // At most one of the callbacks comes, once. The payload is the role id on iOS, else the hall's order id.
    static void iosPurchase(const std::string& payload, const std::string& code, Succeeded, Failed);
    static void androidPurchase(const std::string& payload, const std::string& code, Succeeded, Failed);
    static void androidCnPurchase(const std::string& payload, const std::string& code, Succeeded, Failed);
    static void fail(const std::string& key);  // ends the purchase that is pending
    static void clearCallbacks();              // forgets it

    // The hall has confirmed, or refused: the store need not bring the transaction again.
    static void clearLocalTicket(const Transaction& transaction);
    static void clearFailedLocalTicket(const Transaction& transaction);

private:
    using Products = Callback<const std::vector<Billing::Product>&, const std::vector<std::string>&>;

    static void onGameActive();
    static void enable();
    static void onStatus(const std::string& code);
    static void onProducts(const std::vector<Billing::Product>& found,
                           const std::vector<std::string>& unknown);
    static void purchase(const std::string& payload, const std::string& code, Succeeded, Failed);
    static void onTransaction(const Transaction& transaction);
};
