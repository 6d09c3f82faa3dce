/*
 * Sells the goods of the merchandise table and reports each step to the game as a transaction.
 * buy() keeps the request in _open and asks the player; pay() or cancel() then consumes it. A
 * payment stays in `unfinished`, and in the saved copy, until finish() removes it. Reports go
 * through tell(), which needs the extension that extension() has created.
 */
#include "peers/phone/Store.h"

#include <cmath>

#include "data/rows/StoreRows.h"
#include "game/player/GameTables.h"
#include "net/Feature.h"
#include "peers/phone/Sheet.h"
#include "runtime/base/Codecs.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"

namespace phone {
namespace {

bool onIOS() { return rt().app.device() == DeviceKind::IOS; }

}  // namespace

struct Store::StoreBilling : Billing {
    Store& store;
    explicit StoreBilling(Store& store) : store(store) {}

    void start(const std::string&) override {}
    // On iOS this question has a side effect: the unfinished payments are reported again shortly
    // afterwards.
    bool paymentsAllowed() override {
        if (onIOS()) store.deliverAgain();  // as iOS does at every start
        return true;
    }
    void findProducts(const std::vector<std::string>& ids, Products done) override {
        if (store.silent) return;
        std::vector<Product> found;
        std::vector<std::string> unknown;
        for (const std::string& id : ids) {
            const auto product = store.productOf(id);
            product ? found.push_back(*product) : unknown.push_back(id);
        }
        // The answer comes later from the loop, so the lambda copies both lists, which are gone by
        // then.
        rt().loop.after(20, [=] { done(found, unknown); });
    }
    void buy(const std::string& code, const std::string& payload) override {
        if (store.silent) return;
        store.tell({{.state = State::Purchasing, .productIdentifier = code}});
        // Must be set before the next step, since both pay() and cancel() take the product code
        // from it. A product that can't be sold fails at once, without a dialog.
        store._open = PurchaseRequest{code, payload};
        const auto product = store.productOf(code);
        product ? store.ask(*product) : store.cancel();
    }
    bool finish(const Transaction& done) override {
        // Compares receipts and not product codes, because the same product can be paid for twice.
        // Returns false if no payment matched.
        const bool held = std::erase_if(store.unfinished, [&](const Transaction& paid) {
            return paid.transactionReceipt == done.transactionReceipt;
        });
        store.save();
        return held;
    }
    void restore() override { store.deliverAgain(); }
};

Ref<Billing> Store::extension() {
    const auto billing = make<StoreBilling>(*this);
    _extension = billing;
    // A purchase that was still open in the previous run is dropped, while paid ones come back
    // through load().
    _open.reset();
    load();
    return billing;
}

std::optional<Billing::Product> Store::productOf(const std::string& code) const {
    const auto good = GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_code, code);
    if (!good || std::ranges::count(withheld, code)) return {};
    const double price = priceOfAll.value_or(good->price);
    // The comma goes six characters before the end: 1234.5 becomes "1234.50", then "1,234.50".
    // priceAmount counts millionths, so 4.99 becomes 4990000.
    std::string text = twoDecimals(price);
    if (price >= 1000) text.insert(text.size() - std::string_view("000.00").size(), ",");
    return Billing::Product{.id = code,
                            .title = good->merchandise_name,
                            .price = price,
                            .priceLocale = "en_US@currency=USD",
                            .priceText = "$" + text,
                            .priceAmount = std::round(price * 1e6),
                            .priceCode = "USD"};
}

// An override must also lead to pay() or cancel(), as only these end the open purchase.
void Store::ask(const Billing::Product& product) {
    Sheet{product.title, "This store is a stand-in: no money changes hands.", "Pay " + product.priceText,
          "Cancel"}
        .ask([this](bool pays) { pays ? pay() : cancel(); });
}

void Store::cancel() {
    // Needs an open purchase: value() throws if there is none. The same holds for pay().
    tell({{.state = Billing::State::Failed, .productIdentifier = std::exchange(_open, {}).value().code}});
}

// With tellTheClient false, the payment is kept but not reported, and the game learns of it from a
// later deliverAgain().
void Store::pay(bool tellTheClient) {
    const PurchaseRequest purchase = std::exchange(_open, {}).value();
    // The hall credits each token only once, so it must be unique among all phones.
    const std::string token = Feature::getMacAddress() + "-" + std::to_string(rt().clock.wallMs()) + "-" +
                              std::to_string(++payments);
    Billing::Transaction& paid = unfinished.emplace_back();
    paid.state = Billing::State::Purchased;
    paid.productIdentifier = purchase.code;
    paid.transactionReceipt = Json(Json::Object{{"productId", purchase.code},
                                                {"purchaseToken", token},
                                                {"developerPayload", purchase.payload}})
                                  .write();
    // The identifier must be set before appReceipt() runs, because that lists all of `unfinished`,
    // including this payment. If one payment was already waiting, the new receipt has two entries.
    if (onIOS()) {
        paid.transactionIdentifier = token;
        paid.appReceipt = appReceipt();
    } else {
        paid.signature = "signed";
    }
    // Saved before it is reported, so that the payment outlasts a run that ends in between.
    save();
    if (tellTheClient) tell({paid});
}

void Store::deliverAgain() {
    // Works on a copy, so that the state Restored doesn't get into `unfinished`.
    auto transactions = unfinished;
    for (auto& transaction : transactions) {
        if (!onIOS()) transaction.state = Billing::State::Restored;
    }
    if (!transactions.empty()) tell(transactions);
}

void Store::tell(std::vector<Billing::Transaction> transactions) {
    rt().loop.after(20, [this, transactions] {
        // Looked up only when the report is due. Without an extension or a handler the report is
        // lost, but a payment remains in `unfinished` and can be delivered again.
        const auto extension = _extension.lock();
        if (extension && extension->onTransactions) extension->onTransactions(transactions);
    });
}

// Returns a receipt that lists all unfinished purchases. It contains the answer that the payment server will
// give: this server only decodes the receipt and sends it back.
std::string Store::appReceipt() const {
    Json::Array purchases;
    for (const auto& paid : unfinished) {
        purchases.emplace_back(Json::Object{{"product_id", paid.productIdentifier},
                                            {"transaction_id", paid.transactionIdentifier}});
    }
    return base64(
        span(Json(Json::Object{{"status", 0}, {"receipt", Json::Object{{"in_app", purchases}}}}).write()));
}

// The fields are stored by position, so load() must read them in the same order. The state isn't
// stored, and load() sets it to Purchased.
void Store::save() const {
    Json::Array kept;
    for (const auto& paid : unfinished) {
        kept.emplace_back(Json::Array{paid.productIdentifier, paid.transactionIdentifier,
                                      paid.transactionReceipt, paid.signature, paid.appReceipt});
    }
    rt().store.set("PHONE", "unfinished", Json(kept).write());
}

void Store::load() {
    unfinished.clear();
    const Json kept = Json::parse(rt().store.get("PHONE", "unfinished").value_or("")).value_or(Json());
    for (const Json& paid : kept.array()) {
        const auto text = [&](size_t place) { return paid[place].text(); };
        unfinished.push_back({Billing::State::Purchased, text(0), text(1), text(2), text(3), text(4)});
    }
}

}  // namespace phone
