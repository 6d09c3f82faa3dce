#pragma once
#include <deque>
#include <string>

#include "shell/Signal.h"
#include "shell/Single.h"

enum class MERCHANDISE_TYPE : uint32_t;
struct DB_MERCHANDISE_INFO;
struct XMO_Iap_Buy_info;
struct XMO_iOS_Paid_Succeed;
struct XMO_Trade_Merchandise_Buy_Succeed_200;

// Credits purchases for real money, and opens the store.
class Purchases : public Single<Purchases> {
public:
    Purchases();

    bool onIAPing = false;  // a purchase in the phone's store is in progress

    // The game server's confirmations. GameManager::update calls the next three functions in this order. They
    // handle one confirmation of each list per frame.
    std::deque<Ref<XMO_Trade_Merchandise_Buy_Succeed_200>> iapSucceedList;
    std::deque<Ref<XMO_iOS_Paid_Succeed>> iapIosSucceedList;
    void handlerXMOTradeMerchandiseBuySucceed();
    void handlerXMOiOSPaidSucceed();
    void updateEnterStore();

    Ref<XMO_Iap_Buy_info> iap_buy_info;  // counts the purchases with a price below 10; never null

    // Set when the offers have changed. The next tick raises signalEnterStoreAgain, and open store and sale
    // pages reload.
    bool needEnterStore = false;
    Signal<> signalEnterStoreAgain{"Purchases.signalEnterStoreAgain"};

    // Opens the store at the product that covers the missing amount. `currency` is "number.diamond" or
    // "number.fund".
    void showGarageNoMerchandiseDialog(const std::string& currency, uint32_t needed);

    // Returns the serial number of the smallest product that is enough, else that of the last one. Returns 0
    // if this build sells none of the type.
    static uint32_t productCovering(MERCHANDISE_TYPE type, uint64_t shortfall);
    static void refetchProfile();  // call it if the bought goods arrive only with a new profile

    static uint32_t getMerchandiseBundle();  // the MERCHANDISE_BUNDLE_TYPE that this build sells
    static uint32_t getExtraPackageMerchandiseCodeIndex();  // this build's index in a package's product codes

private:
    void logIapSuncced(const DB_MERCHANDISE_INFO& merchandise_db, uint32_t total_number);
    template <class Paid>
    void countPurchase(const Paid& paid);
    template <class Paid>
    void withdrawOffers(const Paid& paid);
};

inline Purchases& purchases() { return *Purchases::instance(); }
