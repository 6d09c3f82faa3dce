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

// Purchases for real money. The phone's store takes the payment, its proof goes to the game hall, and only
// the hall's answer finishes the store's transaction: until then the store brings it back at every start.
class IAPManager : public Single<IAPManager>, public Tracked {
public:
    static constexpr int64_t RETRY_MS = 15'000;
    static constexpr int64_t SHEET_MS = 15'000;    // for the phone's store to open its payment sheet
    static constexpr int64_t OUTCOME_MS = 10'000;  // from the game's return, for it to tell how that ended

    IAPManager();
    void update();

    // What a screen's button does: a purchase during which `purchases().onIAPing` is set.
    void buyMerchandise(const Deal& deal);
    // Success means paid, not yet credited. A failure brings a text key, which has been shown unless empty.
    void buy(const Deal& deal, Callback<> callbackSucceed = {},
             Callback<const std::string&> callbackFailed = {});
    // Of the offer that held when the merchandise was last paid for; else of the one that holds now.
    static std::string keywordOf(const std::string& merchandise_code);
    void clearCallback();

    static void initProducts();
    void onSignedIn();  // proofs are sent from now on, first of all those that wait
    static const std::vector<IAP::Transaction>& purchasedList() { return IAP::state().purchasedList; }

    void updateRecipet();  // posts the iOS receipts that wait for their check
    void receiptFinish(IAPReceipt& answered);

    // What the hall says to a proof.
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
    void awaitStore(int64_t ms);
    void endWithoutOutcome();
    static void tellRefusal(const std::string& description);
    void onUnclaimed(const Transaction& transaction);
    void prove(const Transaction& transaction);
    bool canProve() const;
    void sendPaid(const Transaction& transaction);

    void pushReceipt(const std::string& key);
    void updatePurchased();
    void updateRightRecipet();
    static void sendIosPaid(const IAPReceipt& receipt);

    static bool finishLocalTicket(const std::string& idOrToken);  // false: none is held
    static bool finishFailedLocalTicket(const std::string& code);

    Callback<> _callbackSucceed;
    Callback<const std::string&> _callbackFailed;
    std::weak_ptr<Request> _order;  // that the purchase in flight waits for
    bool _isPaying = false;         // the phone's store has the player, or may have had him
    TimerId _outcome = 0;
    bool _signedIn = false;
    IAPCache _cache;
};
