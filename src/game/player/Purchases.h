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

// Credits what has been paid for in real money, and leads into the store.
class Purchases : public Single<Purchases> {
public:
    Purchases();

    bool onIAPing = false;  // a purchase of vouchers runs on the platform

    // The game hall's confirmations. The tick takes one of each a frame, by these three in their order.
    std::deque<Ref<XMO_Trade_Merchandise_Buy_Succeed_200>> iapSucceedList;
    std::deque<Ref<XMO_iOS_Paid_Succeed>> iapIosSucceedList;
    void handlerXMOTradeMerchandiseBuySucceed();
    void handlerXMOiOSPaidSucceed();
    void updateEnterStore();

    Ref<XMO_Iap_Buy_info> iap_buy_info;  // the small purchases so far; never null

    // What is on offer has changed. With the next tick the signal tells the open store and sale pages to
    // enter again.
    bool needEnterStore = false;
    Signal<> signalEnterStoreAgain{"Purchases.signalEnterStoreAgain"};

    // Opens the store on the product that covers what is missing of "number.diamond" or "number.fund".
    void showGarageNoMerchandiseDialog(const std::string& currency, uint32_t needed);

    // Its serial number: the smallest that is enough, else the last. 0 when this build sells none of the
    // type.
    static uint32_t productCovering(MERCHANDISE_TYPE type, uint64_t shortfall);
    static void refetchProfile();  // after goods that only a whole profile tells of

    static uint32_t getMerchandiseBundle();  // the MERCHANDISE_BUNDLE_TYPE that this build sells
    static uint32_t getExtraPackageMerchandiseCodeIndex();  // its place among a package's product codes

private:
    void logIapSuncced(const DB_MERCHANDISE_INFO& merchandise_db, uint32_t total_number);
    template <class Paid>
    void countPurchase(const Paid& paid);
    template <class Paid>
    void withdrawOffers(const Paid& paid);
};

inline Purchases& purchases() { return *Purchases::instance(); }
