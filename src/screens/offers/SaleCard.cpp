/*
 * Fills a sale card according to the type of its sale. The constructor builds the layout and calls
 * one of the set methods, which looks the good up in the tables and writes the picture and texts,
 * mostly through the shared show methods; if the lookup fails, it returns early. Only
 * setMerchandise can fill _deal. That decides what comes later: refresh updates the price on the
 * button only for a card with a deal, and the others keep the text that their set method wrote.
 */
#include "screens/offers/SaleCard.h"

#include "data/Discount.h"
#include "data/LookInfo.h"
#include "data/OfferInfo.h"
#include "data/rows/LookRows.h"
#include "data/rows/StoreRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/GarageManager.h"
#include "game/goals/CardGameManager.h"
#include "game/offers/PackageManager.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/player/Rewards.h"
#include "game/store/MarketManager.h"
#include "net/messages/MarketMessages.h"
#include "net/messages/OfferMessages.h"
#include "platform/IAP.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PackKind.h"
#include "screens/kit/Reward.h"
#include "screens/kit/Struck.h"
#include "screens/kit/TimeLeft.h"
#include "screens/offers/OfferParts.h"

namespace {

const LTOptions OnButton{"NUMBER_COLOR_BLACK", "ALIGN_CENTER"};
const LTOptions Struck{"NUMBER_MODE_SMALL", "ALIGN_CENTER"};

Good pictureOf(REWARD_TYPE type, uint32_t model) { return {type, model, 1, Good::MINUTES}; }

}  // namespace

const ScreenLayout SaleCard::Layout{LayoutName{"sale_list_item"}.row("sale_button"),
                                    {{"icon", &SaleCard::_icon},
                                     {"stand", &SaleCard::_stand},
                                     {"product", &SaleCard::_product},
                                     {"red_line", &SaleCard::_line},
                                     {"name_text", &SaleCard::_name},
                                     {"detail_text", &SaleCard::_detail},
                                     {"old_money_text", &SaleCard::_oldPrice},
                                     {"buy_button/text", &SaleCard::_price},
                                     {"time_text", &SaleCard::_time},
                                     {"sale", &SaleCard::_badge},
                                     {"sale/text", &SaleCard::_badgeText},
                                     {"sale1", &SaleCard::_tab},
                                     {"sale1/text", &SaleCard::_tabText}}};

SaleCard::SaleCard(Ref<SaleInfo> offer) : sale(std::move(offer)) {
    // The set methods write into the parts that are bound here, so the layout comes first.
    Layout.build(*this);
    using enum SALE_TYPE;
    // clang-format off
    switch (SALE_TYPE{sale->info->sales_type}) {
        case TANK: setTank(); break;
        case PATTERN: case DECAL: setPatternDecal(); break;
        case COMPOSE_PATTERN_ALL: case COMPOSE_PATTERN_DIAMOND: case COMPOSE_PATTERN_PICEC: setComposedPattern(); break;
        case CARD_ACTIVITY: setCardGame(); break;
        case LIMIT_TIME_MARKET_BOX: setLimitTimeMarketBox(); break;
        case MERCHANDISE: setMerchandise(); break;
        case PAKEAGE: setOil(); break;
        default: break;
    }
    // clang-format on
}

uint32_t SaleCard::model() const { return sale->info->sales_model_id; }

void SaleCard::refresh() {
    showTimeLeft(*_time, LTString("SALE_END_TIME") + LTString("COLON"), sale->endTime);
    if (!_deal) return;
    _deal.price = IAP::getIAPPriceByCode(_deal.merchandise_code);  // the store may supply the price late
    _price->show(_deal.price);
}

void SaleCard::showGood(const Good& good) {
    _icon->show(good);
    _stand->setFileName(good.stand());
}

void SaleCard::showBadge(const std::string& label, bool tight) {
    _badge->setVisible(true);
    showSaleLabel(*_badgeText, replaceAll(label, "\n", " "), *sale, tight);
}

void SaleCard::showPrices(const PriceInfo& full, const PriceInfo& reduced) {
    _oldPrice->setText(LT(full.number, full.type, Struck));
    strikeThrough(*_oldPrice, *_line);
    _price->setText(LT(reduced.number, reduced.type, OnButton));
    showBadge(GarageManager::getDiscountString(sale->info->discount));
}

void SaleCard::setTank() {
    const auto tank = GameTables::tankModel(model());
    if (!tank) return;
    showGood(pictureOf(REWARD_TYPE::TANK, model()));
    _name->show(LTString(Labels::getTankNameByModelId(model())));
    // A tank with a price in diamonds is sold for them, even if it also has a price in funds. The
    // reduced price takes over the type of the full one, so both are in the same currency.
    const PriceInfo full = tank->price_money ? PriceInfo{uint32_t(tank->price_money), "number.diamond"}
                                             : PriceInfo{uint32_t(tank->price_fund), "number.fund"};
    showPrices(full, {discounted(full.number, sale), full.type});
}

void SaleCard::setPatternDecal() {
    const auto look = rewards().getPatternDecalInfoByTypeAndID(sale->info->sales_type, model());
    if (!look) return;
    showGood(pictureOf(look->type(), model()));
    _name->show(Labels::getPatternDecalStrByInfo(*look) + " (" + Labels::getPatternDecalUsefulLife(*look) +
                ")");
    // Both prices come from the look itself. The sale's discount only goes into the badge, in
    // showPrices.
    showPrices(look->priceInfo(), look->nowPriceInfo());
}

// The price can have two parts, diamonds and pieces of a tank, and a sale may reduce only one of
// them. The other part then keeps its full price on the button and isn't struck through in the old
// price.
void SaleCard::setComposedPattern() {
    using Patterns = ComposedPatternManager;
    const auto pattern = Patterns::getComposedPatternInfoByDataId(model());
    const auto option = Patterns::getDbComposedPatternDataId(model());
    if (!pattern || !option) return;
    showGood(pictureOf(REWARD_TYPE::COMPOSED_PATTERN, pattern->modelID));
    _name->setText(LT(Labels::getComposedPatternStrByInfo(*pattern), "T18", {"COLOR_WHITE", "ALIGN_CENTER"}));
    _detail->show("(" + Labels::getComposedPatternUsefulLife(option->useful_life) + ")");

    const double priceClass = Patterns::onIsSupportTank(model())
                                  ? Patterns::getPatternClassId()
                                  : Patterns::getPromotionPatternClassId(pattern->modelID);
    const double diamonds = option->price_diamond * priceClass, pieces = option->price_piece_num * priceClass;
    const auto diamondPart = [&](double amount, const LTOptions& look) {
        // The table's price decides whether the part appears, not the amount passed in, so a part
        // that is reduced to 0 still shows.
        return option->price_diamond ? LT(amount, "number.diamond", look) : LTPieces();
    };
    const auto piecePart = [&](double amount, LTOptions look) {
        // look is a copy, since an option is added to it. The part needs both a piece model and a
        // number; if either is 0, it is left out.
        look.emplace_back("NUMBER_ICON_LAST");
        if (!option->price_piece_model_id || !option->price_piece_num) return LTPieces();
        return LT("+" + numberText(amount), LTOption::getNumberTankPiece(option->price_piece_model_id), look);
    };
    // The flags name the part that stays whole, so each goes with the sale type of the other part:
    // COMPOSE_PATTERN_PICEC reduces the pieces and keeps all the diamonds.
    const bool allDiamonds = sale->info->sales_type == SALE_TYPE::COMPOSE_PATTERN_PICEC;
    const bool allPieces = sale->info->sales_type == SALE_TYPE::COMPOSE_PATTERN_DIAMOND;
    const auto asked = [&](double amount, bool whole) {
        // The fraction is dropped before the discount: 25 diamonds at a factor of 1.5 make 37.5,
        // and 37 is passed to discounted. A part that stays whole passes 100 in place of the
        // sale's discount.
        return double(discounted(std::trunc(amount), whole ? 100 : sale->info->discount));
    };
    _price->setText(joined({diamondPart(asked(diamonds, allDiamonds), OnButton),
                            piecePart(asked(pieces, allPieces), OnButton)}));

    // Strikes through only the part of the price that is reduced.
    _oldPrice->setText(diamondPart(diamonds, Struck));
    // The diamond part is set alone for a moment to measure where the pieces begin. If it is 60
    // wide and the whole text 100, the line runs from 60 to 100 when only the pieces are reduced,
    // from 0 to 60 when only the diamonds are, and otherwise from 0 to 100.
    const double seam = _oldPrice->textWidth();
    _oldPrice->setText(joined({diamondPart(diamonds, Struck), piecePart(pieces, Struck)}));
    strikeThrough(*_oldPrice, *_line, allDiamonds ? seam : 0, allPieces ? seam : _oldPrice->textWidth());

    const char* key = allPieces     ? "OPERATION_AFTERGLOW_DISCOUNT1"
                      : allDiamonds ? "OPERATION_AFTERGLOW_DISCOUNT2"
                                    : "SALES_SALE";
    showBadge(GarageManager::getDiscountString(sale->info->discount, key), true);
}

// An event has no price: the tab is shown instead of the badge, and as _deal stays empty, a press
// follows the sale's link.
void SaleCard::showEvent(const Good& prize, const std::string& titleKey, const std::string& tabKey) {
    showGood(prize);
    _name->show(LTString(titleKey));
    _tab->setVisible(true);
    _tabText->show(LTString(tabKey));
}

void SaleCard::setCardGame() {
    if (const auto game = cardGames().getCardDB(model()))
        showEvent(pictureOf(REWARD_TYPE(game->target_type), game->target_model), game->topic_title,
                  game->introduction);
}

void SaleCard::setLimitTimeMarketBox() {
    if (const auto box = market().getMarketBoxActiveInfo(model()))
        showEvent(pictureOf(REWARD_TYPE::TANK, box->tank_id), box->activity_title,
                  "TIME_LIMITED_MARKET_BOX_ACTIVITY_DES");
}

void SaleCard::setMerchandise() {
    const auto good = offers::merchandise(model());
    // Only goods of a kind that PackKind knows are bought from the card. For the rest _deal stays
    // empty, and the button leads to another screen.
    if (good && PackKind::of(MERCHANDISE_TYPE(good->merchandise_type))) _deal = *good;
    const auto product =
        good ? GameTables::PRODUCT_INFO().find(&DB_PRODUCT_INFO::product_id, good->merchandise_model)
             : nullptr;
    const PackKind* kind = product ? PackKind::of(MERCHANDISE_TYPE(product->merchandise_type)) : nullptr;
    // A missing good gives no product, and a missing product gives no kind, so beyond this line
    // good, product and kind are all set.
    if (!kind) return;
    _product->setFileName(kind->folder + product->resource_conf);
    showBadge(LTString(sale->isPersonalSale() ? "ONE_MONEY_TIPS" : "DISCOUNT_TITLE_2"));

    const uint32_t total = product->total_number, discount = sale->info->discount;
    // A kind without a number style is shown as a span of elite time, with the bonus in the detail
    // text, which isn't set if the bonus is 0. The other kinds show amount and bonus together in
    // the name.
    if (!kind->numberStyle) {
        _name->show(LTString("SALE_ELITE_USABLE_DAY_NEW"), {{"day", {Rewards::getVipText(total, true)}}});
        if (const uint64_t bonus = PackKind::bonusOf(total, discount))
            _detail->showIn("COLOR_GREEN", " + " + Rewards::getVipText(uint32_t(bonus), true));
        return;
    }
    _name->setText(PackKind::withBonus(total, discount, kind->numberStyle));
    if (kind->bringsEliteExp)
        _detail->setText(
            PackKind::withBonus(std::max(good->vip_exp, 0), discount, "number.vip_exp", "NUMBER_MODE_SMALL"));
}

void SaleCard::setOil() {
    const auto package = packages().PACKAGE_SHOW_INFO_212->find(&DB_PACKAGE_SHOW_INFO_212::type_id, model());
    if (!package) return;
    _product->setFileName("store/Package_1");
    _name->show(LTString(package->str), {{"TankName", {packages().getPackageTankName(model())}}});
    _detail->show(LTString("ELITE_PROFILE_TITLE") + " (" + packages().getVipTextByPackageID(model()) + ")");
    // Here _oldPrice holds a text about the package's decal and pattern rather than a price, and
    // nothing is struck through. The card has no deal, so refresh doesn't overwrite the caption of
    // the button.
    _oldPrice->setText(packages().getPackageDecalPatternText(model(), "T20"));
    _badge->setVisible(true);
    _badgeText->show(LTString("DISCOUNT_TITLE_2"));
    _price->show(LTString("LEADERBOARD_CHECK_LEVEL"));
}
