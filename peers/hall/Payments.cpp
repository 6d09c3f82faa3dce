// Purchases for real money. The same proof of payment may arrive any number of times: each time it is
// confirmed, but only the first time the goods are credited.
#include "data/Discount.h"
#include "data/StoreCodes.h"
#include "data/rows/StoreRows.h"
#include "net/messages/PurchaseMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/StoreFirms.h"
#include "shell/DescribeRecords.h"

// An order keeps the product code and sale keyword it was placed with, so that the payment can be
// settled on those terms later.
RECORD(PaymentOrder, (text, id), (text, product_code), (text, keyword));
// An id ends in its order's position in this list, so entries must stay once added. If the first
// of two were removed, the next order would end in 2 again, and creditOrder() would take its
// payment for one already made.
RECORD(PaymentOrders, (list<PaymentOrder>, orders));

namespace hall {
namespace {

using enum REWARD_TYPE;
using Kind = MERCHANDISE_TYPE;

constexpr uint32_t HasPaid = 16;  // a flag in the profile's `role_flags`

// The result is null for an unknown code, so a code that comes from a client has to be checked
// before the row is used.
Row<DB_MERCHANDISE_INFO> goodOf(const std::string& code) {
    return table<DB_MERCHANDISE_INFO>().find(&DB_MERCHANDISE_INFO::merchandise_code, code);
}

// The result of a payment. Bought diamonds and fund are not in `changes`, since the confirmation contains
// their totals.
struct Credit {
    // `total` is the amount of a single product and stays 0 for packages and name changes.
    // `package` holds the flags newly set by this payment. A repeated proof leaves both at 0 and
    // the list empty.
    uint32_t total = 0, package = 0;
    std::vector<Change> changes;
};

// `bit` is both the package's id in the tables and its mask in `package_flag`, so a package that
// is remembered needs an id with a single bit of its own.
void givePackage(Role& role, uint32_t bit, Credit& credit) {
    for (const auto& part : table<DB_PACKAGE_CONTENT_INFO>().where(&DB_PACKAGE_CONTENT_INFO::package_id, bit))
        credit.changes.push_back(
            role.change(REWARD_TYPE(part->content_type), part->content_model, part->content_number));
    const auto& packages = table<DB_PACKAGE_SHOW_INFO_212>();
    // The contents are already given here. A package that can be bought repeatedly only skips the
    // flag, and so isn't reported as a new package either.
    if (packages.find(&DB_PACKAGE_SHOW_INFO_212::type_id, bit)->can_double_pay) return;
    role.profile.package_flag |= bit;
    credit.package |= bit;
}

// Gives the goods of one payment and returns what the confirmation has to show. `transaction`
// identifies the payment, and its count is saved with the hall.
Credit credit(Role& role, const std::string& transaction, const DB_MERCHANDISE_INFO& good,
              const std::string& keyword) {
    Credit credit;
    // The count is raised while it is tested: the first call sees 0 and goes on, the second sees 1
    // and returns an empty credit. This comes before redeemOffers(), so that a repeated proof
    // can't redeem an offer again.
    if (role.hall.savedNumber("paid " + transaction)++ > 0) return credit;

    const PaymentTerms terms = redeemOffers(role, good, keyword);
    // The percentage applies to a product's amount and to the VIP experience that comes with a
    // good, but not to the contents of packages.
    const auto withBonus = [&](uint32_t amount) { return ::discounted(amount, terms.percent); };
    // These kinds add an amount of one resource. The other kinds are handled by the branches
    // below.
    static const std::map<Kind, REWARD_TYPE> products{{Kind::FUND_TYPE, FUND},
                                                      {Kind::DIAMOND_TYPE, DIAMOND},
                                                      {Kind::VIP_EXP, VIP_EXP},
                                                      {Kind::VIP_TIME, VIP_TIME},
                                                      {Kind::VOUCHER_TYPE, VOUCHER}};
    const auto kind = Kind(good.merchandise_type);
    // A legion's new name has no branch here. The kind is listed only to keep it out of the count
    // of small purchases.
    const bool renames = kind == Kind::CHANGE_NAME_TYPE || kind == Kind::CHANGE_LEGION_NAME_TYPE;
    if (const auto product = products.find(kind); product != products.end()) {
        const auto& amounts = table<DB_PRODUCT_INFO>();
        credit.total =
            withBonus(amounts.find(&DB_PRODUCT_INFO::product_id, good.merchandise_model)->total_number);
        const Change change = role.change(product->second, 0, credit.total);
        if (product->second != FUND && product->second != DIAMOND) credit.changes.push_back(change);
    } else if (kind == Kind::PACKAGE_TYPE) {
        givePackage(role, good.merchandise_model, credit);
    } else if (kind == Kind::CHANGE_NAME_TYPE) {
        // The wish must be saved before the payment arrives. Taking it out of the record keeps a
        // later name change from applying it again, and an empty field leaves the profile as it
        // is.
        const auto wish = std::exchange(role.savedRecord<XMO_UserInfo_Change>(), {});
        if (!wish.role_nickname.empty()) role.profile.nickname = wish.role_nickname;
        if (!wish.nationality.empty()) role.profile.nationality = wish.nationality;
    }
    // The result is nonzero only if the package's flag is not yet set: 4 & ~2 is 4, but 4 & ~6 is
    // 0. The test comes after the purchase itself, so a package that was just bought and flagged
    // isn't given a second time for free.
    if (terms.freePackage & ~role.profile.package_flag) givePackage(role, terms.freePackage, credit);
    // A good of kind VIP_EXP has already given its experience as the product above.
    if (good.vip_exp > 0 && kind != Kind::VIP_EXP)
        credit.changes.push_back(role.change(VIP_EXP, 0, withBonus(good.vip_exp)));

    if (good.price < 10 && !renames) {
        auto& small = role.savedRecord<XMO_Iap_Buy_info>();
        small.device_buy_count = ++small.role_buy_count;
    }
    role.profile.role_flags |= HasPaid;
    // The listeners run after the goods are credited, and only for the first proof of a payment.
    role.hall.part<Economy>().onPaid.tell(role, good);
    role.hall.touch();
    return credit;
}

// Serves both the Android confirmation and the single entries of the iOS one, which share these
// fields.
template <class Confirmation>
void describe(Confirmation& into, const DB_MERCHANDISE_INFO& good, Credit credit) {
    into.merchandise_id = good.merchandise_id;
    into.merchandise_type_id = good.merchandise_type;
    into.total_number = credit.total;
    into.package_flag = credit.package;
    into.has_new_package = credit.package != 0;
    into.resources_change_list = std::move(credit.changes);
}

// Call this after credit(), because it copies the balances and the name from the profile as they
// are now.
template <class Confirmation>
void sendWithTotals(Role& role, Confirmation& reply) {
    reply.money_current = role.profile.money;
    reply.fund_current = role.profile.fund;
    reply.nickname = role.profile.nickname;
    reply.nationality = role.profile.nationality;
    reply.role_message_id = role.serial();
    role.send(reply);
}

// --- Android ---

// The order's id is the role's id, "@", and the order's position in the role's list, from 1.
void order(Role& role, const XMO_Trade_Google_GetUid& request) {
    require(goodOf(request.product_code) != nullptr, "ILLEGAL_PRODUCT");
    auto& orders = role.savedRecord<PaymentOrders>().orders;
    XMO_Trade_Google_Uid reply;
    // The size is read before the order is added, so role 7 with two orders gets "7@3".
    reply.pay_uid = std::to_string(role.id()) + "@" + std::to_string(orders.size() + 1);
    orders.push_back(make<PaymentOrder>(reply.pay_uid, request.product_code, request.sale_keyword));
    role.send(reply);
}

// Searches only this role's orders and returns null if none has the id.
Ref<PaymentOrder> orderOf(Role& role, const std::string& id) {
    const auto& orders = role.savedRecord<PaymentOrders>().orders;
    const auto found = std::ranges::find(orders, id, &PaymentOrder::id);
    return found == orders.end() ? nullptr : *found;
}

void confirm(Role& role, const std::string& transaction, const DB_MERCHANDISE_INFO& good,
             const std::string& keyword) {
    XMO_Trade_Merchandise_Buy_Succeed_200 reply;
    describe(reply, good, credit(role, transaction, good, keyword));
    reply.iap_trade_info = transaction;
    reply.merchandise_name = good.merchandise_name;
    sendWithTotals(role, reply);
}

void takeProof(Role& role, const XMO_Trade_Merchandise_Paied& proof) {
    const Json receipt = Json::parse(proof.trade_info).value_or(Json());
    const std::string& token = receipt["purchaseToken"].text();
    const auto good = goodOf(proof.trade_code);
    // The token is the key under which the payment is counted, so proofs without one would all
    // count as the same payment. The receipt must also name the product that is about to be
    // credited.
    if (!good || token.empty() || receipt["productId"].text() != proof.trade_code) {
        XMO_Trade_Merchandise_Buy_Failed refusal;
        refusal.failed_description = "ILLEGAL_PRODUCT";
        refusal.iap_transaction_id = proof.trade_code;
        return role.send(refusal);
    }
    // The payload is expected to hold the id that order() gave out. The keyword saved with the
    // order takes precedence, and the proof's own is used only if no such order exists.
    const auto ordered = orderOf(role, receipt["developerPayload"].text());
    confirm(role, token, *good, ordered ? ordered->keyword : proof.keyword);
}

void sign(Role& role, const XMO_Pay_Kestiv_Sign_Request& request) {
    XMO_Pay_Kestiv_Sign_Response reply;
    reply.accountId = std::to_string(role.id());
    reply.amount = request.amount;
    reply.callbackInfo = request.callbackInfo;
    reply.notifyUrl = request.notifyUrl;
    reply.roleId = request.roleId;
    reply.roleName = request.roleName;
    reply.sign = "signed for " + request.roleId;
    role.send(reply);
}

// --- iOS ---

void takeReceipt(Role& role, const XMO_iOS_Paid& proof) {
    // A receipt can list several purchases. Each is judged separately, so one receipt can lead to
    // both messages, and one without purchases leads to neither.
    XMO_iOS_Paid_Succeed paid;
    XMO_iOS_Paid_Failed refused;
    const Json verdict = Json::parse(proof.receipt_json).value_or(Json());
    for (const Json& purchase : verdict["receipt"]["in_app"].array()) {
        const std::string& transaction = purchase["transaction_id"].text();
        if (const auto good = goodOf(purchase["product_id"].text())) {
            auto& entry = *paid.paid_succeed_list.emplace_back(make<XMO_iOS_Paid_Succeed_Ceil>());
            describe(entry, *good, credit(role, transaction, *good, purchase["keyword"].text()));
            entry.transaction_id = transaction;
        } else {
            refused.paid_failed_list.push_back(make<XMO_iOS_Paid_Failed_Ceil>(transaction));
        }
    }
    if (!refused.paid_failed_list.empty()) role.send(refused);
    if (paid.paid_succeed_list.empty()) return;
    // The totals are filled in once, after the loop, so that they include every purchase credited
    // from this receipt.
    paid.voucher_current = role.profile.current_voucher;
    sendWithTotals(role, paid);
}

const Feature payments(42, [](Hall& hall) {
    hall.on<XMO_Trade_Google_GetUid, XMO_Trade_Google_Uid>(order);
    hall.on<XMO_Trade_Merchandise_Paied>(takeProof);
    hall.on<XMO_Pay_Kestiv_Sign_Request>(sign);
    hall.on<XMO_iOS_Paid>(takeReceipt);
    hall.ignore<XMO_Pay_Price_Info>();
    // The client learns the counts of small purchases, which credit() keeps, at sign-in.
    hall.onSignedIn.add([](Role& role) { role.send(role.savedRecord<XMO_Iap_Buy_info>()); });
});

}  // namespace

// Does nothing if the role has no orders. A second call for the same order confirms it again
// without crediting it.
void creditNewestOrder(Role& role) {
    const auto& orders = role.savedRecord<PaymentOrders>().orders;
    if (!orders.empty()) creditOrder(role.hall, orders.back()->id);
}

void creditOrder(Hall& hall, const std::string& orderId) {
    // The role's id is the part before "@": "7@3" leads to role 7, in whose list the whole id is
    // then looked up.
    Role* role = hall.find(Amount::decimal(orderId.substr(0, orderId.find('@'))).value_or(0).toU32());
    // The row is used without a test because order() saves only codes it has found. A product must
    // therefore stay in the table as long as saved orders name it.
    if (const auto ordered = role ? orderOf(*role, orderId) : nullptr)
        confirm(*role, orderId, *goodOf(ordered->product_code), ordered->keyword);
}

}  // namespace hall
