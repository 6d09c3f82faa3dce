#pragma once
#include <optional>
#include <string>
#include <vector>

#include "data/Rows.h"
#include "runtime/system/PhoneExtensions.h"
#include "shell/Signal.h"
#include "shell/Single.h"

struct DB_MERCHANDISE_INFO;

// A merchandise in the phone's store.
struct ProductInfo {
    uint32_t id = 0;
    std::string code;
    std::optional<double> price;
    std::string currency;  // currency code on iOS, formatted price on Android
    std::string title, description;
    // Only for Android's own store: the price in millionths of the currency unit, and the currency code.
    double priceAmount = 0;
    std::string priceCode;
    bool usable = false;
    uint32_t model = 0, type = 0;

    const std::string& currencyCode() const { return priceCode.empty() ? currency : priceCode; }
};

// The phone's store: prices, payments, and transactions that the game server has not confirmed yet. Not
// supported on a desktop.
class IAP {
public:
    // Timeout in ms for a request to the game server for the id or the signature of an order.
    static constexpr int64_t ORDER_MS = 15'000;

    using Transaction = Billing::Transaction;
    using Succeeded = Callback<const Transaction&>;
    using Failed = Callback<const std::string&>;  // the text is empty if the player has cancelled

    // Kept when the game returns to the splash screen.
    struct State : OnDemand<State>, Tracked {
        bool isSupported = false;
        bool _is_get_product = false;  // the store has returned prices
        std::vector<ProductInfo> productList;
        std::vector<Transaction> purchasedList;  // paid but not finished yet
        Succeeded callbackSucceed;               // this and the next two belong to the pending purchase
        Failed callbackFailed;
        uint32_t purchaseNumber = 0;  // used to ignore late answers

        // True when the store's payment sheet opens, false when it closes. The sheet sends the game to the
        // background, and the game must not react to that.
        Signal<bool> signalPaymentSheet{"IAP.signalPaymentSheet"};
        // An app store company's payment screen has opened. The parameter is the code of the merchandise. The
        // company's SDK won't report the result.
        Signal<const std::string&> signalFirmPaymentOpened{"IAP.signalFirmPaymentOpened"};
        // The app store company's payment screen has closed. It is unknown whether the player has paid.
        Signal<> signalFirmPaymentClosed{"IAP.signalFirmPaymentClosed"};
        Signal<> signalProducts{"IAP.signalProducts"};  // the store has returned prices for the first time
        // A transaction was restored, or paid without a pending purchase. It is already in `purchasedList`.
        Signal<const Transaction&> signalUnclaimed{"IAP.signalUnclaimed"};

    private:
        friend class IAP;
        bool _useIABFromGooglePlay = false, _useIABUpdatePurchase = false;
        bool _asksForOwned = false;  // ask for undelivered purchases when the server settings arrive
    };
    static State& state() { return *State::instance(); }
    static bool isSupported() { return state().isSupported; }
    static bool _is_get_product() { return state()._is_get_product; }
    // Whether the result of a purchase is still awaited.
    static bool isPending() { return bool(state().callbackFailed); }

    static void init();
    static void onSignedIn();
    static void setServerSetting();
    static void initProducts(const Rows<DB_MERCHANDISE_INFO>& merchandise, uint32_t bundle);
    static void getPurchases();

    static const ProductInfo* getProductInfo(const std::string& code);  // null if it can't be bought
    static std::string getIAPPriceByCode(const std::string& code);      // formatted for a button

    // At most one of the callbacks is called, once. The payload is the role id on iOS, otherwise the game
    // server's order id.
    static void iosPurchase(const std::string& payload, const std::string& code, Succeeded, Failed);
    static void androidPurchase(const std::string& payload, const std::string& code, Succeeded, Failed);
    static void androidCnPurchase(const std::string& payload, const std::string& code, Succeeded, Failed);
    static void fail(const std::string& key);  // ends the pending purchase with an error
    static void clearCallbacks();              // forgets the pending purchase

    // Finishes a transaction that the game server has confirmed or refused, so that the store doesn't report
    // it again.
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
