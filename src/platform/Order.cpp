/*
 * Collects what an app store company's SDK needs to charge for one merchandise, and builds the
 * addresses of the payment server. The constructor copies its values from the tables, the player's
 * data and the server settings, so later changes to those don't reach an existing order. A test
 * payment changes only the amounts: yuan() and fen() then return the caller's test amount.
 */
#include "platform/Order.h"

#include <cmath>

#include "content/LT.h"
#include "data/Discount.h"
#include "data/GameQueries.h"
#include "data/OfferInfo.h"
#include "data/StoreCodes.h"
#include "data/Tables.h"
#include "data/rows/StoreRows.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/PlayerMessages.h"
#include "platform/GameCenterIOS.h"
#include "platform/IAP.h"
#include "platform/StoreEdition.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/ServerSetting.h"
#include "shell/ServiceKeys.h"

namespace {

double getDBPrice(uint32_t merchandise_id) {
    const auto good =
        table<DB_MERCHANDISE_INFO>()->find(&DB_MERCHANDISE_INFO::merchandise_id, merchandise_id);
    return good ? good->price : 0;
}

uint32_t getSaleNumber(uint32_t merchandise_id, uint32_t total) {
    return discounted(total, GameQueries::current().getSalesMessage(SALE_TYPE::MERCHANDISE, merchandise_id));
}

// Funds and diamonds are described by their number, after any sale, and a unit: 60 gives "60 " and
// the text of STORE_DIAMOND. Other types, and products without a row, use the product's title.
std::string descriptionOf(const ProductInfo& product) {
    const bool fund = product.type == MERCHANDISE_TYPE::FUND_TYPE;
    if (!fund && product.type != MERCHANDISE_TYPE::DIAMOND_TYPE) return product.title;

    // While a sale adds a gift to PlainProduct, the description of ProductWithGift is used.
    constexpr uint32_t GiftMerchandise = 64, PlainProduct = 21, ProductWithGift = 22;
    const auto linked = GameQueries::current().getSaleLinksMessage(SALE_TYPE::MERCHANDISE);
    const bool withGift =
        linked && linked->info->linked_model_id == GiftMerchandise && product.model == PlainProduct;
    const auto row = table<DB_PRODUCT_INFO>()->find(&DB_PRODUCT_INFO::product_id,
                                                    withGift ? ProductWithGift : product.model);
    if (!row) return product.title;
    if (withGift) return row->introduction;
    return std::to_string(getSaleNumber(product.id, row->total_number)) + " " +
           LTString(fund ? "STORE_FUND" : "STORE_DIAMOND");
}

}  // namespace

// The player's profile must be loaded by now, since it is dereferenced below. `saleKeyword` is
// looked up with the member `code`, so `code` has to stay declared before it.
Order::Order(std::string orderId, const ProductInfo& product)
    : payload(std::move(orderId)),
      code(product.code),
      merchandise_id(product.id),
      description(descriptionOf(product)),
      saleKeyword(GameQueries::current().getMerchandiseKeywrodByCode(code)),
      price(getDBPrice(product.id)),
      test(Configuration::serverSetting.lumbrake_test_price != 0),
      roleId(std::to_string(Player::current().roleId())),
      callbackUrl(getCallbackURL()) {
    const XMO_Attribute_Info_200& profile = *GameQueries::current().xAttributeInfo();
    nickname = profile.nickname;
    diamonds = profile.money;
    level = profile.level;
    army_id = profile.army_id;
    payInfo = Json(Json::Object{{"roleId", roleId},
                                {"code", code},
                                {"type", std::to_string(Configuration::PACKAGE_PLATFORM())},
                                {"server", Configuration::serverSetting.useTestServer}})
                  .write();
}

// Rounds, because 19.99 * 100 is slightly below 1999 in binary and a plain cast would cut it to
// 1998.
int64_t Order::fen(int64_t testAmount) const { return test ? testAmount : std::llround(price * 100); }
std::string Order::head() const { return split(payload, '@').front(); }

// Takes the second part only: "a@b" and "a@b@c" both give "b".
std::string Order::tail() const {
    const auto parts = split(payload, '@');
    return parts.size() > 1 ? parts[1] : "";
}

// Both the bundle id and the merchandise code have to match. A pay code that doesn't start with a
// number also gives 0.
int64_t Order::payCode() const {
    const std::string bundle = GameCenterIOS::bundleID();
    const auto codes = table<DB_CN_PAY_CODE>();
    for (const auto& row : *codes) {
        if (row->bundle_id == bundle && row->merchandise_code == code)
            return std::strtoll(row->pay_code.c_str(), nullptr, 10);
    }
    return 0;
}

// --- The payment server ---

std::string Order::builtInHost() { return ServiceKeys::get("payment_host", "pay.brakmoor.example"); }

std::string Order::host() {
    const std::string& told = Configuration::serverSetting.android_cn_callback_url;
    return told.empty() ? builtInHost() : told;
}

std::string Order::address(const std::string& host, const std::string& firm, const std::string& page) {
    return "http://" + host + ":8080/nemmertpay/" + firm + "/" + page;
}

// Editions without NamedInAddress, and a platform without an edition, get the literal text
// "{platform}" in the firm's place.
std::string Order::getCallbackURL() {
    const StoreEdition* edition = StoreEdition::of(Configuration::PACKAGE_PLATFORM());
    const bool named = edition && edition->switches & StoreEdition::NamedInAddress;
    return address(host(), named ? edition->lowerCaseFirm() : "{platform}", "pay_callback");
}

// Derived from the payment address, so that both share the same host and firm.
std::string Order::getOwnedCallbackURL() {
    return replaceFirst(getCallbackURL(), "pay_callback", "owned_callback");
}
