/*
 * Shows a package that is bought through the IAPManager, with one layout for oil packages and
 * another for tank packages. The constructor builds the layout that suits the package and fills in
 * the texts that stay the same; refresh then finds the merchandise again, stores it in _deal and
 * shows its price. A press buys _deal as it stands, so refresh leaves it alone while the button is
 * held down.
 */
#include "screens/offers/SalePackagePage.h"

#include "data/OfferInfo.h"
#include "data/rows/StoreRows.h"
#include "game/garage/GarageManager.h"
#include "game/offers/CouponManager.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameTables.h"
#include "game/player/Purchases.h"
#include "game/store/IAPManager.h"
#include "net/messages/OfferMessages.h"
#include "platform/IAP.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PackKind.h"
#include "screens/kit/Reward.h"
#include "screens/kit/TimeLeft.h"
#include "screens/offers/OfferParts.h"

namespace {

// ReferenceProduct is a pack of diamonds. Its price is shown as the former price of a tank package.
constexpr uint32_t ReferenceProduct = 24, AdvertisedDiscount = 30;

// All three conditions must hold: a row of the right type and model doesn't count if it belongs to
// another bundle than the current one.
Row<DB_MERCHANDISE_INFO> findMerchandise(MERCHANDISE_TYPE type, uint32_t model) {
    using Good = DB_MERCHANDISE_INFO;
    return GameTables::MERCHANDISE_INFO().find(&Good::merchandise_bundle, Purchases::getMerchandiseBundle(),
                                               &Good::merchandise_type, num(type), &Good::merchandise_model,
                                               model);
}

// Returns the amount in the pack and the elite experience for the payment, such as "+2,400 +200".
LTPieces gainsOf(const DB_MERCHANDISE_INFO& good) {
    const auto gain = [](int64_t amount, const char* style) {
        // An amount of 0 or less gives no text at all rather than "+0".
        return amount > 0 ? LT("+" + std::to_string(amount), style, {"NUMBER_ICON_LAST", "ALIGN_CENTER"})
                          : LTPieces{};
    };
    const PackKind* kind = PackKind::of(MERCHANDISE_TYPE(good.merchandise_type));
    const auto product =
        GameTables::PRODUCT_INFO().find(&DB_PRODUCT_INFO::product_id, good.merchandise_model);
    LTPieces own;
    // If the kind has no number style or the product isn't found, neither the amount nor the gap
    // after it is added, and the experience stands alone.
    if (kind && kind->numberStyle && product)
        own = joined({gain(product->total_number, kind->numberStyle), LT("  ", "T20")});
    return joined({own, gain(good.vip_exp, "number.vip_exp")});
}

}  // namespace

const ScreenLayout SalePackagePage::Parts{
    LayoutName{},
    {{"package_background", &SalePackagePage::_background},
     {"line", &SalePackagePage::_line},
     {"buy_button", &SalePackagePage::_buy},
     {"buy_button/text", &SalePackagePage::_price},
     {"onBuyPackageButtonClicked", &SalePackagePage::onBuyPackageButtonClicked}}};
const ScreenLayout SalePackagePage::OilLayout{Parts, LayoutName{"sale_list_item"}.row("oil"), {}};
// end_time is bound only here, so _endTime stays null on an oil page and refresh must test it.
const ScreenLayout SalePackagePage::TankLayout{
    Parts, LayoutName{"sale_list_item"}.row("tank"), {{"end_time", &SalePackagePage::_endTime}}};

// Ask this before making a page: the constructor takes any type other than FREE_TYPE for a tank
// package.
bool SalePackagePage::hasPage(const DB_PACKAGE_SHOW_INFO_212& package) {
    return package.model_type == PACKAGE_TYPE::FREE_TYPE || package.model_type == PACKAGE_TYPE::IAP_TANK_TYPE;
}

SalePackagePage::SalePackagePage(Row<DB_PACKAGE_SHOW_INFO_212> package) : _packageInfo(std::move(package)) {
    (isOil() ? OilLayout : TankLayout).build(*this);
    _background->setFileName("package/" + _packageInfo->resource_conf);
    isOil() ? showOil() : showTank();
}

bool SalePackagePage::isOil() const { return _packageInfo->model_type == PACKAGE_TYPE::FREE_TYPE; }

// The name must be that of a text in the layout in use, because the result is dereferenced.
UIText& SalePackagePage::label(const char* name) const { return *find<UIText>(name); }

void SalePackagePage::showOil() {
    const uint32_t id = _packageInfo->type_id;
    label("oil_text").show(LTString("FREE_OIL"));
    label("vip_text")
        .show(LTString("ELITE_PROFILE_TITLE") + " (" + packages().getVipTextByPackageID(id) + ")");
    const auto looks = packages().getLooks(id);
    const std::string cards[] = {"decal", "second_decal"};
    // There are two places for looks. With one look, "decal" is shown and "second_decal" hidden; a
    // third look would be left out.
    for (size_t i = 0; i < std::size(cards); ++i) {
        find(cards[i])->setVisible(i < looks.size());
        if (i >= looks.size()) continue;
        find<RewardView>(cards[i] + "_icon")
            ->show({looks[i]->content_type, looks[i]->content_model, 1, Good::HOURS});
        find<UIText>(cards[i] + "_text")->setText(PackageManager::getLookText(*looks[i], "T24", true));
    }
}

// During a sale, the button buys the sale's own merchandise, which includes the package. The game server
// recognises the sale by its keyword. Without a sale or a keyword, the button buys the package itself.
void SalePackagePage::showOilPrice() {
    const auto sale = sales().hasFreePackageSalf(_packageInfo->type_id);
    const auto linked =
        sale && !sale->info->keyword.empty() ? offers::merchandise(sale->info->linked_model_id) : nullptr;
    const auto own = findMerchandise(MERCHANDISE_TYPE::PACKAGE_TYPE, _packageInfo->type_id);
    const auto good = linked ? linked : own;
    _deal = offers::dealOn(good);
    label("gains").setText(good ? gainsOf(*good) : LTPieces{});

    const auto codes = split(_packageInfo->merchandise_code, '|');
    // merchandise_code lists codes separated by |. For "a|b", place 1 gives "b", while place 2 is
    // out of range and asks for the price of an empty code instead of reading past the end.
    const size_t place = Purchases::getExtraPackageMerchandiseCodeIndex();
    const std::string ownPrice =
        IAP::getIAPPriceByCode(place < codes.size() ? std::string(codes[place]) : "");
    // The package's own price becomes the former price of the sale's merchandise.
    if (linked)
        offers::showFormerPrice(label("old_text"), *_line, ownPrice);
    else
        _line->setVisible(false);
    label("new_text").show(_deal.price);
    // The sale mark follows the line, so it appears only together with a struck price.
    find("sale")->setVisible(_line->visible());
    const std::string tips = LTString("OIL_PACKAGE_TIPS");
    // The line break in the tips is kept only for a sale. Otherwise the first one becomes a blank.
    label("title").show(linked ? tips : replaceFirst(tips, "\n", " "),
                        {{"money", {_deal.price, "T35", LTOptions{"COLOR_LIGHTYELLOW"}}}});
}

void SalePackagePage::showTank() {
    const uint32_t id = _packageInfo->type_id;
    if (packages().getPackageReward(id, REWARD_TYPE::TANK)) {
        label("tank_name")
            .show(LTString("STARTER_PACK_TAURUS_FREE_NAME"), {{"tank", {packages().getPackageTankName(id)}}});
        label("tank_detail").show(LTString("STARTER_PACK_TAURUS_DETAIL"));
    }
    const auto content = packages().getPackageReward(id, REWARD_TYPE::CARD);
    const auto& cards = *CouponManager::instance()->COUPON_INFO_MAP;
    // The package's card reward names a row among the coupons. If the package has no card or the
    // row isn't there, the bonus stays as the layout has it.
    if (const auto card = content ? cards.find(&DB_COUPON_INFO_MAP::id, content->content_model) : nullptr) {
        find("bonus")->setVisible(true);
        label("bonus_text").show(LTString("STARTER_PACK_ROOKIECOLLECT"), {{"day", {card->reward_times}}});
    }
    offers::showFormerPrice(
        label("sale_text"), *_line,
        offers::storePrice(findMerchandise(MERCHANDISE_TYPE::DIAMOND_TYPE, ReferenceProduct)));
    label("sale_off").show(replaceAll(GarageManager::getDiscountString(AdvertisedDiscount), "\n", " "));
}

void SalePackagePage::refresh() {
    // The offer doesn't change during a press, even if its sale ends: the player gets what the button showed.
    if (_buy->isPressed()) return;
    if (isOil())
        showOilPrice();
    else
        _deal = offers::dealOn(findMerchandise(MERCHANDISE_TYPE::PACKAGE_TYPE, _packageInfo->type_id));
    // Both branches set _deal, so the button shows the price of exactly what a press buys.
    _price->show(_deal.price);
    const int64_t left = packages().getTaurusRemainingTime();
    if (_endTime && left > 0) showTimeLeft(*_endTime, LTString("BATTLE_FAK_END"), left);
}

void SalePackagePage::onBuyPackageButtonClicked() {
    // A press does nothing if canBuyPackage refuses the package at that moment.
    if (packages().canBuyPackage(*_packageInfo)) IAPManager::instance()->buyMerchandise(_deal);
}
