/*
 * Builds the pages of a window that shows sales, events or one package, depending on the mode
 * given to the constructor. For sales and events, addPages copies the manager's current lists, and
 * the methods it calls make pages from these copies, with one page per offer or per group of
 * cards. isOutdated later compares the copies with the manager's lists to tell whether the pages
 * still match. A package skips this path: onBuilt adds its page straight from the package table.
 */
#include "screens/offers/SaleUI.h"

#include "analytics/Log.h"
#include "analytics/Trackers.h"
#include "data/rows/StoreRows.h"
#include "engine/resource/ResourceNetLibrary.h"
#include "game/offers/PackageManager.h"
#include "game/offers/SaleManager.h"
#include "game/offers/SmallItemSales.h"
#include "game/player/Purchases.h"
#include "net/messages/OfferMessages.h"
#include "screens/kit/Kit.h"
#include "screens/offers/SaleListUI.h"
#include "screens/offers/SalePackagePage.h"

namespace {

bool isCard(const Ref<SaleInfo>& sale) { return isSmallItemSalesType(sale->info->sales_type); }

Row<DB_PACKAGE_SHOW_INFO_212> packageOf(SaleUI::Id type_id) {
    const auto& shown = *packages().PACKAGE_SHOW_INFO_212;
    // An absent id gives null without a lookup, so callers check the result before they use it.
    return type_id ? shown.find(&DB_PACKAGE_SHOW_INFO_212::type_id, *type_id) : nullptr;
}

}  // namespace

SaleUI::SaleUI(SaleMode mode, Id selectType, Id selectSubType, Id selectModelId)
    : _mode(mode), _selectType(selectType), _selectSubType(selectSubType), _selectModelId(selectModelId) {
    // Closes the window of a package after a purchase, since the package may not be for sale any more. In the
    // other modes, the list of offers changes by itself.
    if (mode == Package_Mode) purchases().signalEnterStoreAgain.add(this, [this] { closeUI(); });
    load(SaleListUI::Layout);
}

bool SaleUI::isActiveBySales(const SaleInfo& sale) {
    const auto& info = *sale.info;
    return info.sales_type == SALE_TYPE::PAKEAGE && info.linked_type == SALE_TYPE::MERCHANDISE &&
           info.keyword.empty();
}

// Joins the three ids into a name for the page: type 3, subtype 1 and model 20 give "3/1/20".
template <class Offer>
static std::string nameOf(const Offer& offer) {
    const auto& info = *offer.info;
    return std::to_string(info.sales_type) + "/" + std::to_string(info.sales_sub_type) + "/" +
           std::to_string(info.sales_model_id);
}

template <class Offer>
bool SaleUI::isSelected(const Offer& offer) const {
    // An id that wasn't given is an empty optional, which equals no number. So an offer is
    // selected only if all three ids were given and match.
    const auto& info = *offer.info;
    return info.sales_type == _selectType && info.sales_sub_type == _selectSubType &&
           info.sales_model_id == _selectModelId;
}

void SaleUI::onBuilt() {
    if (_mode == Package_Mode) return addPackage();
    _title->show(LTString(_mode == Sale_Mode ? "BATTLE_EVENT_GAME" : "EVENT_TITLE"));
}

bool SaleUI::hasOffers() const {
    // A package window reports offers without looking for the package. Outside Sale_Mode, only
    // activities count, even though addEvents can also show some sales.
    return _mode == Package_Mode || (_mode == Sale_Mode ? !sales().salesMessageOfPromotions().empty()
                                                        : !sales().activeMessageOfPromotions().empty());
}

bool SaleUI::isOutdated() const {
    // The sales are compared for events too, since addEvents makes cards from some of them.
    return _mode != Package_Mode &&
           (_sales != sales().salesMessageOfPromotions() ||
            (_mode == Active_Mode && _activities != sales().activeMessageOfPromotions()));
}

void SaleUI::addPages() {
    _sales = sales().salesMessageOfPromotions();
    _activities = sales().activeMessageOfPromotions();
    if (_mode == Active_Mode) return addEvents();
    // The kind of the first sale decides which pages come first. front() needs a list that isn't
    // empty, which is what hasOffers tests in Sale_Mode.
    const bool cardsFirst = isCard(_sales.front());
    if (cardsFirst) addSmallList();
    addBigList();
    if (!cardsFirst) addSmallList();
}

void SaleUI::addSmallList() {
    SaleManager::Sales cards;
    std::ranges::copy_if(_sales, std::back_inserter(cards), isCard);
    // Cuts the cards into pages, and the last page takes what is left. With 6 cards a page, 14
    // cards would give pages of 6, 6 and 2.
    for (size_t first = 0; first < cards.size(); first += SaleListUI::CardsAPage) {
        const auto page =
            std::span(cards).subspan(first, std::min(SaleListUI::CardsAPage, cards.size() - first));
        // A page counts as selected if any of its cards is the requested offer.
        addList(make<SaleListUI>(*this, page),
                std::ranges::any_of(page, [&](const auto& sale) { return isSelected(*sale); }),
                "cards from " + std::to_string(first));
    }
}

void SaleUI::addBigList() {
    for (const auto& sale : _sales) {
        if (!isCard(sale) && !sale->info->xml_conf.empty())
            addList(make<SaleListUI>(*this, sale, nullptr), isSelected(*sale), nameOf(*sale));
    }
}

void SaleUI::addEvents() {
    for (const auto& active : _activities)
        addList(make<SaleListUI>(*this, nullptr, active), isSelected(*active), nameOf(*active));
    for (const auto& sale : _sales) {
        // Each such sale gets a page with a single card. It isn't marked as selected, and the
        // prefix keeps its name different from that of an activity with the same ids.
        if (isActiveBySales(*sale) && !sale->info->xml_conf.empty())
            addList(make<SaleListUI>(*this, std::span(&sale, 1)), false, "card " + nameOf(*sale));
    }
}

void SaleUI::addPackage() {
    constexpr double HeightWithoutDots = 429;
    // Set before the lookup, so the height also applies if no package is found.
    setPanelHeight(HeightWithoutDots);
    const auto package = packageOf(_selectModelId);
    if (!package) return;
    _title->show(LTString(package->str), {{"TankName", {packages().getPackageTankName(package->type_id)}}});
    if (SalePackagePage::hasPage(*package)) addList(make<SalePackagePage>(package), false, "package");
}

void SaleUI::closeUI() {
    if (_mode == Active_Mode)
        Trackers::logClickActivityClose(uint32_t(ResourceNetLibrary::instance()->remainXmlNetImage()));
    // Looks for a package in Package_Mode only, because `_selectModelId` isn't a package's
    // `type_id` in the other modes.
    const auto package = _mode == Package_Mode ? packageOf(_selectModelId) : nullptr;
    if (package && package->model_type == PACKAGE_TYPE::FREE_TYPE) Log::dispatchLeaveShowPackageEvent();
    PopUI::closeUI();
}
