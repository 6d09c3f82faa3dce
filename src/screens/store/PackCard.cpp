/*
 * Pairs products with their merchandise rows and turns each pair into a card that shows its price,
 * amount and sale. allOf() takes the pairs from onSale(), and the constructor picks a layout that
 * stays for the card's life. refresh() stores the current sale in _sale, and the badge, stand,
 * bonus and free share are drawn from that. When a sale begins or ends, fitsSale() turns false,
 * and the owner has to build a new card to get the other layout.
 */
#include "screens/store/PackCard.h"

#include <cmath>

#include "data/rows/StoreRows.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameTables.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/player/SaleRules.h"
#include "net/messages/OfferMessages.h"
#include "platform/IAP.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TimeLeft.h"
#include "shell/QXUtility.h"

static std::string eliteTime(uint64_t hours) {
    return Rewards::getVipText(static_cast<uint32_t>(hours), true);
}

// Parts must stay above StoreParts, and both above the layouts built on them, because objects in
// one source file are initialised in the order of their definitions.
const ScreenLayout PackCard::Parts{LayoutName{},
                                   {{"icon", &PackCard::_icon},
                                    {"buy_button", &PackCard::_buy},
                                    {"buy_button/text", &PackCard::_price},
                                    {"merchandise_text", &PackCard::_amount},
                                    {"stand", &PackCard::_stand},
                                    {"sale", &PackCard::_saleBadge}}};
const ScreenLayout PackCard::StoreParts{Parts,
                                        LayoutName{},
                                        {{"merchandise_text_1", &PackCard::_bonusTime},
                                         {"vip_text", &PackCard::_eliteExp},
                                         {"sale_icon", &PackCard::_saleIcon},
                                         {"free", &PackCard::_free},
                                         {"free/text", &PackCard::_freeText}}};
const ScreenLayout PackCard::Layout{StoreParts, LayoutName{"store_diamond_fund"}.row("pack"), {}};
const ScreenLayout PackCard::WideLayout{StoreParts, LayoutName{"store_diamond_fund"}.row("lead"), {}};
// Vouchers build on Parts alone, so _bonusTime, _eliteExp, _saleIcon, _free and _freeText stay
// unset on them, while _timeLeft and _cover are set on no other card.
const ScreenLayout PackCard::VoucherLayout{
    Parts,
    LayoutName{"market_buy_voucher"}.row("voucher"),
    {{"time_text", &PackCard::_timeLeft}, {"bg_gray", &PackCard::_cover}}};

std::vector<PackCard::Pack> PackCard::onSale(MERCHANDISE_TYPE type) {
    using Good = DB_MERCHANDISE_INFO;
    std::vector<Pack> packs;
    for (const auto& product :
         GameTables::PRODUCT_INFO().where(&DB_PRODUCT_INFO::merchandise_type, num(type))) {
        // A matching id isn't enough: the row must also have the same type and the bundle that
        // Purchases reports.
        const auto good = GameTables::MERCHANDISE_INFO().find(
            &Good::merchandise_model, product->product_id, &Good::merchandise_type, num(type),
            &Good::merchandise_bundle, Purchases::getMerchandiseBundle());
        if (good && SaleRules::onSale(product->sale_in)) packs.push_back({product, good});
    }
    return packs;
}

std::vector<Ref<PackCard>> PackCard::allOf(MERCHANDISE_TYPE type) {
    static constexpr const char* Stands[]{"Plain", "Rare", "Epic", "Prize"};
    constexpr size_t Dearest = std::size(Stands) - 1;
    std::vector<Ref<PackCard>> cards;
    std::vector<Pack> packs = onSale(type);
    // Spreads the four stands over the cards, rounding up so that better ones come early. With 6
    // packs, steps is 5 and the indexes are 0, 1, 2, 2, 3, 3. The minimum of 1 avoids a division
    // by zero for a single pack, which gets "Plain". With no packs the subtraction wraps around,
    // but then the loop doesn't run.
    const size_t steps = std::max<size_t>(1, packs.size() - 1);
    for (Pack& pack : packs) {
        cards.push_back(make<PackCard>(*PackKind::of(type), std::move(pack), cards.size() + 1));
        cards.back()->_standName = Stands[((cards.size() - 1) * Dearest + steps - 1) / steps];
    }
    return cards;
}

void PackCard::showSale(UIView& badge, const SaleInfo* sale, bool tellsPersonal) {
    badge.setVisible(sale);
    if (!sale) return;
    const auto text = badge.find<UIText>("text");
    text->setOutline(Glow{.rgb = 0x720F12, .alpha = 1, .blurX = 4, .blurY = 4, .strength = 16});
    const bool personal = tellsPersonal && sale->isPersonalSale();
    showSaleLabel(*text, LTString(personal ? "ONE_MONEY_TIPS" : "DISCOUNT_TITLE_2"), *sale);
}

// sale() reads merchandise, so merchandise must stay declared before _isWide in the class: members
// are initialised in that order.
PackCard::PackCard(const PackKind& kind, Pack pack, size_t number)
    : merchandise(std::move(pack.merchandise)),
      _kind(kind),
      _product(std::move(pack.product)),
      _isWide(sale()) {
    setName((isVoucher()   ? "voucher_item_"
             : number < 10 ? "merchandise_button_0"
                           : "merchandise_button_") +
            std::to_string(number));
    (isVoucher() ? VoucherLayout : _isWide ? WideLayout : Layout).build(*this);
    _icon->setFileName(kind.folder + _product->resource_conf);
}

Ref<SaleInfo> PackCard::sale() const {
    return sales().getSalesMessage(SALE_TYPE::MERCHANDISE, merchandise->merchandise_id);
}

bool PackCard::fitsSale() const { return _isWide == bool(sale()); }

bool PackCard::isPressed() const { return _buy->isPressed(); }

void PackCard::refresh() {
    // Keeps _deal and _sale from the last refresh, so the terms can't change under the player's
    // finger.
    if (isPressed()) return;
    setBlocked(purchases().onIAPing);
    _deal = *merchandise;
    _price->show(_deal.price);
    _sale = sale();
    showSale(*_saleBadge, _sale.get());
    _stand->setFileName(std::string("store/Stand_") + (_sale ? "Sale" : _standName));
    const std::string button = _sale ? "kit/Button_Main" : "store/Button";
    _buy->find<UIImage2D>("default")->setFileName(button);
    _buy->find<UIImage2D>("pressed")->setFileName(button + "_Pressed");
    // A kind without a number style sells time, so its total_number is shown through eliteTime()
    // instead of as a count.
    if (_kind.numberStyle)
        _amount->setText(PackKind::withBonus(_product->total_number, discount(), _kind.numberStyle));
    else
        showEliteTime();
    // The rest uses parts that VoucherLayout doesn't bind, so a voucher has to leave here.
    if (isVoucher()) return showTimeLeft();

    if (_kind.bringsEliteExp)
        _eliteExp->setText(
            PackKind::withBonus(std::max(merchandise->vip_exp, 0), discount(), "number.vip_exp"));
    showFreeShare();
    _saleIcon->setVisible(_sale && !_sale->info->resource_conf.empty());
    if (!_saleIcon->visible()) return;
    const std::string url = QXUtility::getUrlForLanguageSince1_8_0(_sale->info->resource_conf);
    _saleIcon->loadImage(url, url, true);
}

uint32_t PackCard::discount() const { return _sale ? _sale->info->discount : 100; }

void PackCard::showEliteTime() {
    _amount->show(LTString("SALE_ELITE_USABLE_DAY_NEW"), {{"day", {eliteTime(_product->total_number)}}});
    const uint64_t bonus = PackKind::bonusOf(_product->total_number, discount());
    _bonusTime->setVisible(bonus);
    if (bonus) _bonusTime->show(" + " + eliteTime(bonus));
}

void PackCard::showFreeShare() {
    const uint32_t total = _product->total_number, free = _product->free_number;
    // Requiring free < total keeps the divisor below above zero. The share is measured against the
    // paid part: 20 free out of 120 gives 100 * 20 / 100, shown as "20%".
    _free->setVisible(!_sale && free > 0 && free < total);
    if (!_free->visible()) return;
    const std::string share = _kind.numberStyle
                                  ? std::to_string(std::llround(100.0 * free / (total - free))) + "%"
                                  : LTCapitals(eliteTime(free));  // the text on the ribbon is in capitals
    _freeText->show(LTString("STORE_FREE_PERCENT"), {{"number", {share}}});
}

void PackCard::showTimeLeft() {
    _timeLeft->setVisible(bool(_sale));
    // The :: is needed to reach the free function, since the member of the same name hides it.
    if (_sale) ::showTimeLeft(*_timeLeft, LTString("SALE_END_TIME") + LTString("COLON"), _sale->endTime);
}

void PackCard::setBlocked(bool blocked) {
    _buy->setEnabled(!blocked);
    // Only vouchers have a cover. On the other cards it is null, and their texts are disabled
    // instead.
    if (_cover) return _cover->setVisible(blocked);
    for (const auto& text : {_amount, _bonusTime, _eliteExp}) text->setDisable(blocked);
}
