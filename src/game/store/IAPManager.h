#pragma once
#include <string>
#include <vector>

#include "game/store/Deal.h"
#include "game/store/IAPCache.h"
#include "platform/IAP.h"
#include "runtime/base/EventLoop.h"

class IAPReceipt;
class Request;
struct XMO_Trade_Merchandise_Buy_Failed;
struct XMO_Trade_Merchandise_Buy_Succeed_200;
struct XMO_iOS_Paid_Failed;
struct XMO_iOS_Paid_Succeed;

// Purchases for real money. The phone's store takes the payment, its proof goes to the game server, and only
// the server's answer finishes the store's transaction: until then the store reports it again at every start.
class IAPManager : public Single<IAPManager>, public Tracked {
public:
    static constexpr int64_t RETRY_MS = 15'000;
    // Time limit for the phone's store to open its payment sheet.
    static constexpr int64_t SHEET_MS = 15'000;
    // Time limit for the store's result, after the game has returned to the foreground.
    static constexpr int64_t OUTCOME_MS = 10'000;

    IAPManager();
    void update();

    // Called by a screen's button. Sets `purchases().onIAPing` while the purchase is in progress.
    void buyMerchandise(const Deal& deal);
    // `callbackSucceed` is called after the payment, before the goods are credited. `callbackFailed` gets a
    // text key, for which a dialog is also shown unless it is empty.
    void buy(const Deal& deal, Callback<> callbackSucceed = {},
             Callback<const std::string&> callbackFailed = {});
    // Returns the keyword of the offer that applied to the last payment for the merchandise. If it was never
    // paid for, returns the keyword of the current offer.
    static std::string keywordOf(const std::string& merchandise_code);
    void clearCallback();
    // Returns the text for a network error. If a payment is pending, the text also says that the goods will
    // arrive, so that the player doesn't pay again.
    static std::string networkErrorText(const std::string& key);

    static void initProducts();
    void onSignedIn();  // sends all waiting proofs, and allows sending new ones
    static const std::vector<IAP::Transaction>& purchasedList() { return IAP::state().purchasedList; }

    void updateRecipet();  // posts the iOS receipts that have not been checked yet
    void receiptFinish(IAPReceipt& answered);

    // Called when the game server answers a proof of payment.
    void onPaid(const Ref<XMO_iOS_Paid_Succeed>& paid);
    void onPaidFailed(const XMO_iOS_Paid_Failed& refused);
    void onBought(const Ref<XMO_Trade_Merchandise_Buy_Succeed_200>& bought);
    void onBuyFailed(const XMO_Trade_Merchandise_Buy_Failed& failed);

private:
    using Transaction = IAP::Transaction;

    static bool isSmallBuyLimit(const std::string& code);
    void androidBuy(const Deal& deal);
    void cancelPayment(const std::string& key);
    void refuse(const std::string& key, const Callback<const std::string&>& callbackFailed);
    void completedPayment(const Transaction& transaction);
    void onPaymentSheet(bool open);
    void onGameActive();
    void startStoreTimeout(int64_t ms);
    void onStoreTimeout();
    void endRepeatedOrder(uint32_t merchandise_id);
    static void tellRefusal(const std::string& description);
    void onUnclaimed(const Transaction& transaction);
    void sendProof(const Transaction& transaction);
    bool canSendProof() const;
    void sendPaid(const Transaction& transaction);

    void pushReceipt(const std::string& key);
    void updatePurchased();
    void updateRightRecipet();
    static void sendIosPaid(const IAPReceipt& receipt);

    static bool finishLocalTicket(const std::string& idOrToken);  // false if there is no such transaction
    static bool finishFailedLocalTicket(const std::string& code);

    Callback<> _callbackSucceed;
    Callback<const std::string&> _callbackFailed;
    std::weak_ptr<Request> _order;  // request for the order id of the current purchase
    bool _isPaying = false;         // the payment window is open, or its result is awaited
    TimerId _storeTimeout = 0;
    bool _signedIn = false;
    IAPCache _cache;
};
