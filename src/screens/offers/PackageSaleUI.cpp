/*
 * Supplies the pages of the offer pager from sales(). addPages keeps the list from which it made
 * them, and isOutdated compares that copy with the current list to tell when they no longer match.
 */
#include "screens/offers/PackageSaleUI.h"

#include "game/offers/SaleManager.h"
#include "net/messages/OfferMessages.h"
#include "screens/kit/Kit.h"
#include "screens/offers/PackageSaleListUI.h"

PackageSaleUI::PackageSaleUI(std::optional<uint32_t> id) : _id(id) {
    sales().signalShortOfMoney.add(this, [this] { closeUI(); });
    load(PackageSaleListUI::Layout);
}

void PackageSaleUI::onBuilt() { _title->show(LTString("POP_UP_SPECIAL_OFFER_TITLE")); }
bool PackageSaleUI::hasOffers() const { return !sales().packageSaleInfos().empty(); }
bool PackageSaleUI::isOutdated() const { return _offers != sales().packageSaleInfos(); }

void PackageSaleUI::addPages() {
    _offers = sales().packageSaleInfos();
    for (const auto& offer : _offers) {
        const uint32_t id = offer->info->id;
        // An empty _id equals no id, so without one no page is marked as the first.
        addList(make<PackageSaleListUI>(offer), id == _id, std::to_string(id));
    }
}
