/*
 * Fills the special tab with a card for the tech-part offer and cards for the free-type packages
 * that can be bought now. The constructor records what it found, and isOutdated() runs the same
 * two queries again and compares. What can change on an existing card is redrawn by its refresh();
 * a change in which cards are needed calls for a new tab. Presses arrive at the two handlers of
 * SpecialUI, which ask for the current state again before they act.
 */
#include "screens/store/SpecialUI.h"

#include "analytics/Log.h"
#include "data/TechInfo.h"
#include "data/rows/StoreRows.h"
#include "game/garage/TechManager.h"
#include "game/matching/BattleManager.h"
#include "game/offers/Links.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/Labels.h"
#include "game/player/PlayerProfile.h"
#include "screens/kit/Kit.h"
#include "screens/kit/Reward.h"
#include "screens/store/PackCard.h"

namespace {

// Returns null while technology is locked.
const CanBuyTechPartInfo* techOffer() {
    return me().hasUnlockedTech() ? techs().canBuyTechPartInfo() : nullptr;
}

// The order is that of the table. isOutdated() depends on it, since it compares this list with the
// cards position by position.
std::vector<Row<DB_PACKAGE_SHOW_INFO_212>> packagesOnSale() {
    std::vector<Row<DB_PACKAGE_SHOW_INFO_212>> list;
    for (const auto& package : *packages().PACKAGE_SHOW_INFO_212) {
        if (package->model_type == PACKAGE_TYPE::FREE_TYPE && packages().canBuyPackage(*package))
            list.push_back(package);
    }
    return list;
}

// Pads to two digits: 7 gives merchandise_button_07 and 12 gives merchandise_button_12.
std::string cardName(size_t number) {
    return (number < 10 ? "merchandise_button_0" : "merchandise_button_") + std::to_string(number);
}

}  // namespace

// The card for the tech-part offer. It stores nothing of the offer but reads it anew in refresh(),
// so changed terms need no new card. Its number is fixed at 1 because SpecialUI puts it before the
// packages.
class TechPartCard : public UIViewContainer2D {
public:
    TechPartCard() {
        setName(cardName(1));
        Layout.build(*this);
    }
    static const ScreenLayout Layout;

    void refresh() override {
        const CanBuyTechPartInfo* offer = techOffer();
        // The offer can vanish while the card exists. The card then keeps its last look until
        // isOutdated() gets the tab replaced.
        if (!offer) return;
        const bool available = offer->canBuy && !offer->hasAllTechPart;
        const std::string type = std::to_string(offer->techType);
        _available->setVisible(available);
        _soldOut->setVisible(!available);
        // The countdown also stays on a card that is sold out; it goes only when hasAllTechPart is
        // set.
        _refresh->setVisible(!offer->hasAllTechPart);
        // The key ending in 3 is the title of an offer that can't be bought; otherwise the tech
        // type selects the title.
        _title->show(LTString("SKILL_NAME_" + (available ? type : "3")));
        _number->show("x " + std::to_string(offer->techPartNumber));
        _stock->show(LTString("SALE_PLAN_SURPLUS"), {{"number", {available ? offer->techPartStock : 0}}});
        _refreshText->show(LTString("SALE_PLAN_REFRESH_TIME"),
                           {{"time", {Labels::getShowTimeString(offer->leftSec)}}});
        if (!available) return;

        _icon->setFileName(Good(REWARD_TYPE::TECH_PART, offer->techType, 1, Good::HOURS).picture());
        if (offer->payNumber == 0)
            _price->show(LTString("STORE_MERCHANDISE_FREE_2"));
        else
            _price->setText(Good(offer->payType, 0, offer->payNumber, Good::HOURS)
                                .text({"NUMBER_COLOR_BLACK", "ALIGN_CENTER"}));
    }

private:
    Ref<UIView> _available, _soldOut, _refresh;
    Ref<UIButton2D> _buy;
    Ref<UIImage2D> _icon;
    Ref<UIText> _title, _number, _stock, _price, _refreshText;
};
// The parts named "sale" and "sale_text" hold the time until the offer's refresh here, not a
// discount.
const ScreenLayout TechPartCard::Layout{LayoutName{"special"}.row("techpart_button"),
                                        {{"available", &TechPartCard::_available},
                                         {"sold_out", &TechPartCard::_soldOut},
                                         {"sale", &TechPartCard::_refresh},
                                         {"sale_text", &TechPartCard::_refreshText},
                                         {"icon", &TechPartCard::_icon},
                                         {"merchandise_text", &TechPartCard::_title},
                                         {"techpart_number", &TechPartCard::_number},
                                         {"number_text", &TechPartCard::_stock},
                                         {"buy_button", &TechPartCard::_buy},
                                         {"buy_button/text", &TechPartCard::_price}}};

// A card for one package. Its picture and texts come from the row it holds, so they are set once
// in the constructor, and refresh() only updates the sale badge.
class FuelPackageCard : public UIViewContainer2D {
public:
    FuelPackageCard(Row<DB_PACKAGE_SHOW_INFO_212> row, size_t number) : package(std::move(row)) {
        setName(cardName(number));
        Layout.build(*this);
        _icon->setFileName("store/" + package->resource_conf);
        _title->show(LTString(package->str));
        _look->setText(packages().getPackageDecalPatternText(package->type_id, "T20"));
        _elite->setText(
            joined({LT(LTString("ELITE_PROFILE_TITLE"), "T20", {"COLOR_LIGHTKHAKI", "ALIGN_CENTER"}),
                    LT(" (" + packages().getVipTextByPackageID(package->type_id) + ")", "T20",
                       {"FONT_EN", "COLOR_LIGHTKHAKI", "ALIGN_CENTER"})}));
    }
    static const ScreenLayout Layout;

    void refresh() override {
        // Passing false keeps the discount title even for a personal sale.
        PackCard::showSale(*_sale, sales().hasFreePackageSalf(package->type_id).get(), false);
    }

    const Row<DB_PACKAGE_SHOW_INFO_212> package;

private:
    Ref<UIImage2D> _icon;
    Ref<UIText> _title, _look, _elite;
    Ref<UIView> _sale;
};
const ScreenLayout FuelPackageCard::Layout{LayoutName{"special"}.row("special_button"),
                                           {{"icon", &FuelPackageCard::_icon},
                                            {"merchandise_text", &FuelPackageCard::_title},
                                            {"decal_text", &FuelPackageCard::_look},
                                            {"vip_text", &FuelPackageCard::_elite},
                                            {"sale", &FuelPackageCard::_sale}}};

const ScreenLayout SpecialUI::Layout{LayoutName{"special"},
                                     {{"scrollbar", &SpecialUI::_scrollbar},
                                      {"empty", &SpecialUI::_empty},
                                      {"onBuyTechPartButtonClicked", &SpecialUI::onBuyTechPartButtonClicked},
                                      {"onStoreButtonClicked", &SpecialUI::onStoreButtonClicked}}};

SpecialUI::SpecialUI() : _hasTechPart(techOffer()) {
    Layout.build(*this);
    std::vector<Ref<UIView>> cards;
    if (_hasTechPart) cards.push_back(make<TechPartCard>());
    // The numbers go on from the tech card: with it, the first package is merchandise_button_02,
    // without it merchandise_button_01.
    for (const auto& package : packagesOnSale())
        cards.push_back(_packages.emplace_back(make<FuelPackageCard>(package, cards.size() + 1)));
    fillCardList(*_scrollbar, cards);
    _empty->setVisible(cards.empty());
}

// Only the presence of the tech offer is compared, as TechPartCard::refresh() shows new terms
// itself. For packages, a different count, order or row makes the tab outdated.
bool SpecialUI::isOutdated() const {
    return _hasTechPart != bool(techOffer()) ||
           !std::ranges::equal(packagesOnSale(), _packages, {}, {}, &FuelPackageCard::package);
}

void SpecialUI::onBuyTechPartButtonClicked() {
    // The offer may have gone since the card was drawn, so it is read again, and the purchase uses
    // its current terms.
    const CanBuyTechPartInfo* offer = techOffer();
    if (!offer) return;
    Log::dispatchOnStoreMerchandiseClickEvent("tech_" + std::to_string(offer->techType));
    techs().buyTechPart(offer->techType, offer->techPartNumber, offer->payType, offer->payNumber);
}

void SpecialUI::onStoreButtonClicked(FuelPackageCard& card) {
    Log::dispatchShowPackageEvent();
    // A true result stops the press here. The callback starts this method over, so the event is
    // logged again and canBuyPackage() is checked at that time.
    if (battles().checkInTeamAndOnMatch({&card, [this, &card] { onStoreButtonClicked(card); }})) return;
    if (packages().canBuyPackage(*card.package)) Links::showExtraPackageDialog(*card.package);
}
