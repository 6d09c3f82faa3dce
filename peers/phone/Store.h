#pragma once
#include "runtime/system/PhoneExtensions.h"

namespace phone {

// Simulates the phone's app store. It sells the goods of the merchandise table, and keeps a payment in a file
// until the game finishes it.
class Store {
public:
    virtual ~Store() = default;
    Ref<Billing> extension();  // creates the extension for the next run of the game

    bool sheetIsOpen() const { return _open.has_value(); }
    void pay(bool tellTheClient = true);
    void cancel();
    void deliverAgain();  // reports all unfinished payments, as a store may do at any time

    std::vector<std::string> withheld;  // product codes that the store doesn't know
    std::optional<double> priceOfAll;   // replaces the prices of the table
    bool silent = false;                // never answers
    int payments = 0;
    std::vector<Billing::Transaction> unfinished;

protected:
    virtual void ask(const Billing::Product& product);  // asks the player to pay or cancel

private:
    struct StoreBilling;
    struct PurchaseRequest {
        std::string code, payload;
    };

    std::optional<Billing::Product> productOf(const std::string& code) const;
    void tell(std::vector<Billing::Transaction> transactions);
    std::string appReceipt() const;
    void load();
    void save() const;

    std::weak_ptr<Billing> _extension;
    std::optional<PurchaseRequest> _open;
};

}  // namespace phone
