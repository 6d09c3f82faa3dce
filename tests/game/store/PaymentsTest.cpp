/*
 * Follows payments from the button to the credit on both kinds of phone and checks that the player
 * gets what he paid for exactly once. buy() starts an order in IAPManager, the PhoneStore plays
 * the payment sheet and keeps a transaction in `unfinished` until the client has ended it, and the
 * client sends a proof to the hall, which credits the diamonds. Tests break this path at a chosen
 * point by a fault, a lost connection or a restart, and then wait for `unfinished` to become
 * empty. The last test covers the file cache in which purchases outlive the client.
 */
#include <gtest/gtest.h>

#include "data/rows/StoreRows.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/offers/VipManager.h"
#include "game/player/GameManager.h"
#include "game/player/GameTables.h"
#include "game/player/PlayerProfile.h"
#include "game/player/PlayerRequests.h"
#include "game/player/Purchases.h"
#include "game/player/RoleManager.h"
#include "game/requests/Request.h"
#include "game/store/IAPManager.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "runtime/base/Codecs.h"
#include "runtime/display/Stage.h"
#include "shell/AssetFile.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "tests/fixture/PhoneStore.h"
#include "tests/fixture/PopUps.h"
#include "ui/core/UIViewManager.h"

namespace {

using Fault = hall::Hall::Fault;
using Sheet = PhoneStore::Sheet;

constexpr uint32_t Diamonds100 = 201, DiamondsOnSale = 203, DiamondsWithFuelPack = 204, WeekendPack = 5016;

// The product's number is completed with the bundle: with bundle 3, 201 becomes 30,201. The number
// must be in the table, as the row found is dereferenced.
const DB_MERCHANDISE_INFO& good(uint32_t number) {
    const uint32_t id = Purchases::getMerchandiseBundle() * 10'000 + number;
    return *GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_id, id);
}
void buy(uint32_t number) { IAPManager::instance()->buyMerchandise(good(number)); }

HttpAnswer page(std::string_view body) { return {Bytes(body.begin(), body.end()), 200}; }

void failProof(Game& game, Fault fault) {
    if (game.setup.device == DeviceKind::IOS) return game.hall().fault<XMO_iOS_Paid>(fault);
    game.hall().fault<XMO_Trade_Merchandise_Paied>(fault);
}
size_t proofs(Game& game) {
    return game.requestsOf<XMO_iOS_Paid>().size() + game.requestsOf<XMO_Trade_Merchandise_Paied>().size();
}

// Starts a new session, as when the player confirms the dialog about a lost connection.
void signInAgain(Game& game) {
    GameManager::back2Root();
    // Waits for the old session to leave this state first; otherwise the next line would be
    // content with the old one.
    game.until([&] { return game.state() != StateType::ExhibitionState; });
    game.awaitState(StateType::ExhibitionState);
}

void openSheet(Game& game, PhoneStore& store) {
    store.sheet = Sheet::Waits;
    buy(Diamonds100);
    game.until([&] { return store.sheetIsOpen(); }, "the payment sheet");
}

// Simulates a failure just before the client would send the proof of payment to the hall. On Android, the
// order fails, before the player pays. On iOS, the check of the receipt fails, after he has paid. Then calls
// `mend`, and lets the player pay if he hasn't.
void failBeforeTheProof(Game& game, PhoneStore& store, Fault fault, void (*mend)(Game&)) {
    const bool android = game.setup.device == DeviceKind::Android;
    const size_t orders = game.requestsOf<XMO_Trade_Google_GetUid>().size();
    if (android) game.hall().fault<XMO_Trade_Google_GetUid>(fault);
    // The client's next check of a receipt gets this answer. The list is empty once the client has
    // taken it, which the loop below waits for.
    if (!android) store.verdicts = {{{}, 503, "Service Unavailable"}};
    buy(Diamonds100);
    game.until([&] {
        return android ? game.requestsOf<XMO_Trade_Google_GetUid>().size() > orders : store.verdicts.empty();
    });
    game.wait(500);
    EXPECT_EQ(store.unfinished.size(), android ? 0u : 1u);
    mend(game);
    // On iOS the payment is already made and is retried by the client itself. Buying again there
    // would make a second payment.
    if (android) buy(Diamonds100);
}

// One way in which a payment can go wrong. `payments` is how often the store must take money
// during `play`, and each payment is worth 100 diamonds.
struct Mishap {
    const char* name;
    int payments;
    void (*play)(Game&, PhoneStore&);
};

// The entries are played one after another in the same Game, so a transaction that one of them
// left open would disturb the next.
const Mishap Mishaps[] = {
    {"nothing goes wrong", 1, [](Game&, PhoneStore&) { buy(Diamonds100); }},
    {"the player cancels, and then pays", 1,
     [](Game& game, PhoneStore& store) {
         store.sheet = Sheet::Cancels;
         buy(Diamonds100);
         // A new order is turned away while onIAPing is set, so the cancelled one has to be over
         // first.
         game.until([] { return !purchases().onIAPing; });
         store.sheet = Sheet::Pays;
         buy(Diamonds100);
     }},
    {"it is refused before the proof", 1,
     [](Game& game, PhoneStore& store) { failBeforeTheProof(game, store, Fault::Refuse, [](Game&) {}); }},
    {"the client ends before the proof", 1,
     [](Game& game, PhoneStore& store) {
         failBeforeTheProof(game, store, Fault::Silent, [](Game& game) { game.restart(); });
     }},
    {"the line breaks before the proof", 1,
     [](Game& game, PhoneStore& store) {
         failBeforeTheProof(game, store, Fault::HangUp, [](Game& game) {
             game.hall().hangUpAll();
             game.wait(500);
             signInAgain(game);
         });
     }},
    {"the client ends on the sheet", 0,
     [](Game& game, PhoneStore& store) {
         openSheet(game, store);
         game.restart();
     }},
    {"the client ends before the store has told it", 1,
     [](Game& game, PhoneStore& store) {
         openSheet(game, store);
         // Pays without telling the client, so the transaction first turns up after the restart.
         store.pay(false);
         game.restart();
     }},
    {"the line breaks on the sheet", 1,
     [](Game& game, PhoneStore& store) {
         openSheet(game, store);
         game.hall().hangUpAll();
         game.see("~You will receive your purchase once you are connected again.");
         store.pay();
         game.wait(500);
         signInAgain(game);
     }},
    {"the game signs in anew behind the sheet", 1,
     [](Game& game, PhoneStore& store) {
         openSheet(game, store);
         signInAgain(game);
         store.pay();
     }},
    {"the line breaks on the proof", 1,
     [](Game& game, PhoneStore&) {
         failProof(game, Fault::HangUp);
         buy(Diamonds100);
         // The count is captured after buy(), which works because the proof isn't sent within that
         // call but only once the order and the sheet are done.
         game.until([&, before = proofs(game)] { return proofs(game) > before; });
         game.wait(500);
         signInAgain(game);
     }},
    {"the hall is deaf, and the client ends", 1,
     [](Game& game, PhoneStore&) {
         failProof(game, Fault::Silent);
         buy(Diamonds100);
         game.until([&, before = proofs(game)] { return proofs(game) > before; });
         game.restart();
     }},
    {"the client ends between the credit and its confirmation", 1,
     [](Game& game, PhoneStore& store) {
         // Slows the messages down, so that there is a gap between the credit in the hall and the
         // client's learning of it. The restart falls into this gap: the store still has the
         // transaction, the client proves it again, and the hall must not credit it twice.
         game.setup.delayMs = 200;
         buy(Diamonds100);
         game.until([&, before = game.role().profile.money] { return game.role().profile.money != before; });
         ASSERT_EQ(store.unfinished.size(), 1u);
         game.setup.delayMs = 0;
         game.restart();
     }},
    {"the hall is slow, and the store repeats itself", 1,
     [](Game& game, PhoneStore& store) {
         // The first answer is held back for 4,000 ms, and the store delivers the same transaction
         // again in the meantime. Two proofs for one payment then reach the hall.
         game.hall().lateMs = 4'000;
         failProof(game, Fault::Late);
         const size_t before = proofs(game);
         buy(Diamonds100);
         game.until([&] { return proofs(game) > before; });
         store.deliverAgain();
         game.until([&] { return proofs(game) > before + 1; }, "the second proof");
     }},
    {"a second payment overtakes the first", 2,
     [](Game& game, PhoneStore&) {
         // Only the first proof is left unanswered. The second payment for the same product goes
         // through, and the new sign-in has to bring the first one's 100 as well.
         failProof(game, Fault::Silent);
         buy(Diamonds100);
         game.until([&, before = proofs(game)] { return proofs(game) > before; });
         buy(Diamonds100);
         game.wait(1'000);
         signInAgain(game);
     }},
};

class Payments : public testing::TestWithParam<DeviceKind> {};
INSTANTIATE_TEST_SUITE_P(, Payments, testing::Values(DeviceKind::Android, DeviceKind::IOS),
                         [](const auto& info) { return info.param == DeviceKind::IOS ? "iOS" : "Android"; });

TEST_P(Payments, AreCreditedExactlyOnceWhateverGoesWrong) {
    PhoneStore store(GetParam());
    Game game(store.setup());
    for (const Mishap& mishap : Mishaps) {
        SCOPED_TRACE(mishap.name);
        // Worked out before each mishap from the hall's money: a mishap with 2 payments must add
        // 200, and the one that ends on the sheet nothing.
        const uint32_t expected = game.role().profile.money + 100 * mishap.payments;
        const int paidBefore = store.payments;
        store.sheet = Sheet::Pays;
        mishap.play(game, store);
        game.wait(500);
        game.until([&] { return store.unfinished.empty(); }, "the end of every transaction");
        // Long enough to notice if the diamonds are credited twice.
        game.skip(2 * IAPManager::RETRY_MS + 1'000);

        EXPECT_EQ(store.payments - paidBefore, mishap.payments);
        EXPECT_EQ(game.role().profile.money, expected);
        EXPECT_EQ(me().diamonds(), expected);
        EXPECT_TRUE(IAPManager::purchasedList().empty());
        EXPECT_FALSE(purchases().onIAPing);
    }
    EXPECT_EQ(game.hall().unanswered, std::vector<std::string>{});
}

TEST_P(Payments, ThatTheHallRefusesEndWithoutCreditAndSpoilNoOther) {
    PhoneStore store(GetParam());
    Game game(store.setup());
    const uint32_t before = me().diamonds();

    // A payment for another product is still waiting for the hall's answer.
    failProof(game, Fault::Silent);
    buy(DiamondsWithFuelPack);
    game.until([&] { return proofs(game) == 1; });

    // The second payment's proof names a product that the hall doesn't sell.
    openSheet(game, store);
    store.pay(false);
    const Billing::Transaction honest = store.unfinished[0];
    Billing::Transaction forged = store.unfinished[1];
    if (GetParam() == DeviceKind::IOS) {
        forged.appReceipt = base64(
            span(R"({"status": 0, "receipt": {"in_app": [{"product_id": "forged", "transaction_id": ")" +
                 forged.transactionIdentifier + R"("}]}})"));
    } else {
        forged.transactionReceipt = R"({"productId": "forged", "purchaseToken": "made up"})";
    }
    // The forged one is delivered on its own, so this delivery doesn't prove the honest one again.
    // That one returns to the list afterwards, because it is still to be ended.
    store.unfinished = {forged};
    store.deliverAgain();
    store.unfinished.push_back(honest);
    game.until([&] { return store.unfinished.size() == 1; }, "the end of the refused transaction");
    EXPECT_EQ(store.unfinished[0].productIdentifier, good(DiamondsWithFuelPack).merchandise_code);
    EXPECT_EQ(IAPManager::purchasedList().size(), 1u);
    EXPECT_EQ(game.role().profile.money, before);

    signInAgain(game);
    game.until([&] { return store.unfinished.empty(); }, "the end of the honest one");
    game.skip(2 * IAPManager::RETRY_MS + 1'000);
    // The honest proof that got no answer, the refused one, and the honest one again after the new
    // sign-in.
    EXPECT_EQ(proofs(game), 3u);  // the refused proof is not sent again
    EXPECT_EQ(me().diamonds(), before + 2'400);
}

TEST_P(Payments, BringWhatTheOffersPromise) {
    PhoneStore store(GetParam());
    Game game(store.setup(withPopUps));
    const auto paid = [&](uint32_t number) {
        const uint32_t before = me().diamonds();
        buy(number);
        game.wait(1'000);
        return me().diamonds() - before;
    };
    EXPECT_EQ(IAP::getIAPPriceByCode(good(DiamondsOnSale).merchandise_code),
              GetParam() == DeviceKind::IOS ? "USD 9.99" : "$9.99");

    // The personal sale applies only once.
    const uint32_t eliteExp = vip().exp();
    // With the sale, the product brings half as many diamonds again: 1,150 and 575 make 1,725. The
    // second purchase gets the plain 1,150.
    EXPECT_EQ(paid(DiamondsOnSale), 1'725u);
    EXPECT_FALSE(sales().getSalesMessage(SALE_TYPE::MERCHANDISE, good(DiamondsOnSale).merchandise_id));
    EXPECT_GT(vip().exp(), eliteExp);
    EXPECT_EQ(paid(DiamondsOnSale), 1'150u);

    ASSERT_TRUE(packages().canBuyOilPackage());
    EXPECT_EQ(paid(DiamondsWithFuelPack), 2'400u);
    EXPECT_FALSE(packages().canBuyOilPackage());
    EXPECT_FALSE(sales().hasFreePackageSalf(1));
    EXPECT_EQ(me().xAttributeInfo()->energy_max, 12u);

    const size_t offered = sales().packageSaleInfos().size();
    const uint32_t vouchers = me().xAttributeInfo()->current_voucher;
    paid(WeekendPack);
    EXPECT_EQ(sales().packageSaleInfos().size(), offered - 1);
    EXPECT_EQ(me().xAttributeInfo()->current_voucher, vouchers + 10);
    EXPECT_EQ(me().fund(), game.role().profile.fund);
}

TEST_P(Payments, BringWhatTheOfferPromisedThatEndedOnTheSheet) {
    PhoneStore store(GetParam());
    Game game(store.setup(withPopUps));
    const uint32_t before = me().diamonds();
    store.sheet = Sheet::Waits;
    buy(DiamondsOnSale);
    game.until([&] { return store.sheetIsOpen(); });
    // The sale ends while the sheet is open. What counts is the offer at the moment of the order,
    // 1,725 diamonds and not 1,150.
    sales().delSales(SALE_TYPE::MERCHANDISE, good(DiamondsOnSale).merchandise_id);
    store.pay();
    game.until([&] { return store.unfinished.empty(); });
    game.wait(500);
    EXPECT_EQ(me().diamonds(), before + 1'725);
}

TEST_P(Payments, BringWhatTheOfferPromisedThatEndedWithTheClient) {
    PhoneStore store(GetParam());
    Game game(store.setup(withPopUps));
    const uint32_t before = me().diamonds();
    store.sheet = Sheet::Waits;
    buy(DiamondsOnSale);
    game.until([&] { return store.sheetIsOpen(); });
    store.pay(false);
    // Simulates that the sale has ended.
    game.hall().distort = [](const XMO_Interface& told) -> Ref<XMO_Interface> {
        // Every list of sales is replaced by an empty one, also after the restart, so the client
        // can't look up the sale again and has to know from before what was promised.
        return dynamic_cast<const XMO_Sales_Promotion_List*>(&told) ? make<XMO_Sales_Promotion_List>()
                                                                    : nullptr;
    };
    game.restart();
    game.until([&] { return store.unfinished.empty(); });
    game.wait(500);
    EXPECT_EQ(me().diamonds(), before + 1'725);
}

TEST_P(Payments, BringWhatTheOfferPromisedThoughHePressesAgainBeforeTheyAreCredited) {
    PhoneStore store(GetParam());
    Game game(store.setup(withPopUps));
    const uint32_t before = me().diamonds();
    failProof(game, Fault::Silent);
    buy(DiamondsOnSale);
    game.until([&] { return proofs(game) == 1; });
    sales().delSales(SALE_TYPE::MERCHANDISE, good(DiamondsOnSale).merchandise_id);
    store.sheet = Sheet::Cancels;
    // The same product is ordered again after the sale has ended, and cancelled. This order
    // without the sale must not overwrite the promise that belongs to the payment still waiting
    // for its credit.
    buy(DiamondsOnSale);
    game.until([] { return !purchases().onIAPing; });
    game.restart();
    game.until([&] { return store.unfinished.empty(); });
    game.wait(500);
    EXPECT_EQ(me().diamonds(), before + 1'725);
}

TEST_P(Payments, CanBeMadeOnceASilentStoreAnswersAgain) {
    PhoneStore store(GetParam());
    // Set before the game starts, so in the first round the client hasn't learned the prices. In
    // the second round it knows them, and the silence hits the purchase itself.
    store.silent = true;
    Game game(store.setup());
    const uint32_t before = me().diamonds();
    for (const bool knowsPrices : {false, true}) {
        store.silent = true;
        buy(Diamonds100);
        game.wait(IAPManager::SHEET_MS);
        game.see("STORE_SDK_UNAVAILABLE");
        game.press("dialog/yes");
        EXPECT_FALSE(purchases().onIAPing);
        store.silent = false;
        if (!knowsPrices) IAPManager::initProducts();  // the main page calls this when it opens
        game.wait(500);
    }
    buy(Diamonds100);
    game.until([&] { return store.payments == 1 && store.unfinished.empty(); });
    game.wait(500);
    EXPECT_EQ(me().diamonds(), before + 100);
}

// The system deactivates the game before the store reports that its sheet has opened.
TEST_P(Payments, LeaveTheGameAwake) {
    struct Hasty : PhoneStore {
        using PhoneStore::PhoneStore;
        // Runs before the sheet counts as open, so the client must put the deactivation down to
        // its own purchase and not to the player's leaving.
        void ask(const Billing::Product&) override { rt().stage->activate(false); }
    } store(GetParam());
    Game game(store.setup());
    buy(Diamonds100);
    game.until([&] { return store.sheetIsOpen(); });
    game.wait(3'000);
    rt().stage->activate(true);
    store.pay();
    game.until([&] { return store.unfinished.empty(); });
    EXPECT_FALSE(GameManager::instance()->inBackground());
}

// The payment may need a parent's consent, or cash that has not arrived yet.
TEST_P(Payments, ThatNobodyDecidesBlockNoOtherAndAreCreditedWhenTheyCome) {
    PhoneStore store(GetParam());
    Game game(store.setup());
    const uint32_t before = me().diamonds();
    openSheet(game, store);
    rt().stage->activate(false);
    game.wait(60'000);
    rt().stage->activate(true);
    // The 60,000 ms in which the game was inactive must not count against OUTCOME_MS, so after
    // half of it the order is still open. Pressing the dialog's button then ends the order, but
    // not the payment: the later pay() is still credited.
    game.wait(IAPManager::OUTCOME_MS / 2);
    EXPECT_TRUE(purchases().onIAPing);
    game.press("dialog/yes");
    EXPECT_FALSE(purchases().onIAPing);
    store.pay();
    game.until([&] { return store.unfinished.empty(); });
    game.wait(500);
    EXPECT_EQ(me().diamonds(), before + 100);
}

TEST(Purchase, ARefusalIsToldAndEndsOnlyOneOfAProduct) {
    PhoneStore store(DeviceKind::Android);
    Game game(store.setup());
    const uint32_t before = game.role().profile.money;
    game.hall().fault<XMO_Trade_Merchandise_Paied>(Fault::Silent, 2);
    for (int payment = 1; payment <= 2; ++payment) {
        buy(Diamonds100);
        game.until([&] { return proofs(game) == size_t(payment); });
    }
    XMO_Trade_Merchandise_Buy_Failed refusal;
    refusal.failed_description = "SERVER_ERROR_REFUSED";
    // The refusal names the product and not the transaction, and two payments for that product are
    // open. It may end one of them; the other is credited after the restart, hence 100 and not
    // 200.
    refusal.iap_transaction_id = good(Diamonds100).merchandise_code;
    game.role().send(refusal);
    game.see("~A payment was not accepted");
    game.see("~That is not possible right now");
    EXPECT_EQ(store.unfinished.size(), 1u);
    game.restart();
    game.until([&] { return store.unfinished.empty(); });
    EXPECT_EQ(game.role().profile.money, before + 100);
}

// The first purchase isn't confirmed for a while, so the player presses the button again.
TEST(Purchase, ThatArrivesLateEndsTheOrderThatRepeatsIt) {
    PhoneStore store(DeviceKind::Android);
    Game game(store.setup());
    const uint32_t before = me().diamonds();
    // Pays once with the given fault on the proof, and presses the button again while the purchase
    // is open. The second order gets no answer from the hall, so it doesn't reach the sheet: two
    // calls make two payments.
    const auto buyInVain = [&](Fault proof) {
        game.hall().fault<XMO_Trade_Merchandise_Paied>(proof);
        buy(Diamonds100);
        game.until([&, sent = proofs(game)] { return proofs(game) > sent; });
        game.hall().fault<XMO_Trade_Google_GetUid>(Fault::Silent);
        buy(Diamonds100);
    };
    game.hall().lateMs = 10'000;
    buyInVain(Fault::Late);
    game.until([&] { return me().diamonds() == before + 100; });
    // The late credit has to end the repeated order too. Otherwise its time limit ORDER_MS would
    // later bring a dialog about a purchase that the player already has.
    EXPECT_FALSE(purchases().onIAPing);
    game.wait(IAP::ORDER_MS);
    EXPECT_FALSE(views().haveDialog()) << game.screen();

    buyInVain(Fault::Silent);
    game.see("~You will receive your purchase once you are connected again.");
    game.press("dialog/yes");
    signInAgain(game);
    game.until([&] { return me().diamonds() == before + 200; });
    EXPECT_EQ(store.payments, 2);
}

TEST(Purchase, AReceiptIsGivenUpOnlyOnAClearRefusal) {
    PhoneStore store(DeviceKind::IOS);
    Game game(store.setup());
    game.patienceMs = 120'000;
    const uint32_t before = me().diamonds();

    // None of these answers says clearly that the receipt is bad, so the client has to keep the
    // transaction and ask again until a check succeeds.
    store.verdicts = {page("<html>Sign in to this network</html>"),
                      page("{}"),
                      page(R"({"status": "busy"})"),
                      page(R"({"status": 21005})"),
                      page(R"({"status": 21009})"),
                      page(R"({"status": 21199})"),
                      {{}, 503, "Service Unavailable"}};
    buy(Diamonds100);
    game.until([&] { return me().diamonds() != before; });
    EXPECT_TRUE(store.verdicts.empty());
    EXPECT_EQ(me().diamonds(), before + 100);

    store.verdicts = {page(R"({"status": 21003})")};
    buy(Diamonds100);
    game.until([&] { return store.payments == 2 && store.unfinished.empty(); });
    // The count stays at one from the first payment: a receipt that is clearly refused ends its
    // transaction without a proof and without credit.
    EXPECT_EQ(proofs(game), 1u);
    EXPECT_EQ(game.role().profile.money, before + 100);
}

TEST(Purchase, ThatCannotBeginSayWhyAndBlockNothing) {
    PhoneStore store(DeviceKind::Android);
    store.withheld = {"com.yarrowingames.brakmoor.3.101"};
    Game game(store.setup());
    const auto refusal = [&](uint32_t number) {
        // Empty until one of the two callbacks has run, so it also serves as the sign that the
        // order is over.
        std::optional<std::string> key;
        IAPManager::instance()->buy(good(number), {&me(), [&] { key = "paid"; }},
                                    {&me(), [&](const std::string& why) { key = why; }});
        game.until([&] { return key.has_value(); });
        game.wait(500);
        return *key;
    };
    EXPECT_EQ(refusal(101), "ILLEGAL_PRODUCT");
    game.hall().fault<XMO_Trade_Google_GetUid>(Fault::Refuse);
    EXPECT_EQ(refusal(Diamonds100), "SERVER_ERROR_REFUSED");

    game.hall().fault<XMO_Trade_Google_GetUid>(Fault::Silent);
    buy(Diamonds100);
    game.wait(500);
    EXPECT_EQ(refusal(Diamonds100), "IAP_BUSYING");
    EXPECT_EQ(store.payments, 0);

    game.restart();
    // With the limit on, a second cheap purchase right after the first is turned away, but the
    // larger pack isn't.
    Configuration::serverSetting.iap_limit = 1;
    EXPECT_EQ(refusal(Diamonds100), "paid");
    EXPECT_EQ(refusal(DiamondsOnSale), "ERR_STR_TIME_TOO_SHORT");
    EXPECT_EQ(refusal(DiamondsWithFuelPack), "paid");
    EXPECT_EQ(refusal(301), "paid");  // the limit for cheap purchases doesn't apply to a new name
}

TEST(Purchase, ASecondNewNameIsPaidFor) {
    PhoneStore store(DeviceKind::Android);
    Game game(store.setup());
    // The first change of the name is free. The second one starts a payment by itself from within
    // the request.
    for (const auto& [name, payments] : {std::pair{"Ferrule", 0}, {"Gudgeon", 1}}) {
        XMO_UserInfo_Change wish;
        wish.role_nickname = name;
        GameDataManager::requestData<ops::USERINFO_CHANGE_TYPE>(wish);
        game.wait(1'000);
        EXPECT_EQ(me().xAttributeInfo()->nickname, name);
        EXPECT_EQ(store.payments, payments);
    }
}

TEST(Purchase, ADesktopHasNoStore) {
    // The default setup has no store, so a text stands in place of the price, and the purchase
    // ends in an alert without leaving onIAPing set.
    Game game;
    EXPECT_EQ(IAP::getIAPPriceByCode(good(Diamonds100).merchandise_code), LTString("STORE_BUY"));
    buy(Diamonds100);
    EXPECT_FALSE(purchases().onIAPing);
    game.see("STORE_MERCHANDISE_ALERT");
}

TEST(Purchase, TheCacheOutlastsARestartAndADamagedFile) {
    Game game({.toLobby = false});
    // What can't be read counts as an empty list, so the purchases added below are the whole
    // content afterwards.
    assetFiles().syncSaveString(IAPCache::CACHE_PURCHASE, "not what it should be");
    IAPCache cache;
    // The empty code is dropped. Of the others, "a" is deleted, "c" becomes "paid", and "b" stays,
    // because the second deletion gives "8" and not "7" as its first argument.
    for (const char* code : {"a", "b", "", "c"}) cache.addPurchase("7", code, "new");
    cache.updatePurchase("7", "c", "paid");
    cache.delPurchase("7", "a");
    cache.delPurchase("8", "b");
    EXPECT_EQ(assetFiles().syncLoadString(IAPCache::CACHE_PURCHASE),
              base64(span(R"([["7","b","new"],["7","c","paid"]])")));
    EXPECT_EQ(IAPCache().list(), cache.list());
    cache.clear();
    EXPECT_TRUE(IAPCache().list().empty());
}

}  // namespace
