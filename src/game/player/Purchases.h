#pragma once
#include <deque>
#include <string>
#include <vector>

#include "shell/Signal.h"

struct DB_MERCHANDISE_INFO;
struct XMO_Iap_Buy_info;
struct XMO_iOS_Paid_Succeed;
struct XMO_Trade_Merchandise_Buy_Succeed_200;

// Credits what has been paid for in real money, and leads into the store. A piece of GameManager.
class Purchases {
public:
    Purchases();

    // The game hall's confirmations. The tick takes one of each a frame, by these three in their order.
    std::deque<Ref<XMO_Trade_Merchandise_Buy_Succeed_200>> iapSucceedList;
    std::deque<Ref<XMO_iOS_Paid_Succeed>> iapIosSucceedList;
    void handlerXMOTradeMerchandiseBuySucceed();
    void handlerXMOiOSPaidSucceed();
    void updateEnterStore();

    Ref<XMO_Iap_Buy_info> iap_buy_info;  // the small purchases so far; never null

    // What is on offer has changed. With the next tick the open store, sale and voucher pages are told to enter
    // again, and then the lobby refreshes its billboard and its special offer.
    bool needEnterStore = false;
    Signal<> signalEnterStoreAgain{"Purchases.signalEnterStoreAgain"};

    // Opens the store on the product that covers what is missing of "number.diamond" or "number.fund".
    void showGarageNoMerchandiseDialog(const std::string& currency, uint32_t needed);

    static uint32_t getMerchandiseBundle();                 // the MERCHANDISE_BUNDLE_TYPE that this build sells
    static uint32_t getExtraPackageMerchandiseCodeIndex();  // its place among a package's product codes

private:
    void logIapSuncced(const DB_MERCHANDISE_INFO& merchandise_db, uint32_t total_number);
    template <class Paid>
    void countPurchase(const Paid& paid);
    template <class Paid>
    void withdrawOffers(const Paid& paid);
};
