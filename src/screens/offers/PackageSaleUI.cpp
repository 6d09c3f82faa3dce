#include "screens/offers/PackageSaleUI.h"

#include "game/offers/SaleManager.h"
#include "lobby/Doors.h"
#include "net/messages/OfferMessages.h"
#include "screens/kit/Kit.h"
#include "screens/offers/PackageSaleListUI.h"

PackageSaleUI::PackageSaleUI(std::optional<uint32_t> id) : _id(id) {
    SaleManager::instance()->signalPackageSalesChanged.add(this, &PackageSaleUI::enterAgain);
    SaleManager::instance()->signalShortOfMoney.add(this, [this] { closeUI(); });
    load(PackageSaleListUI::Layout);
}

void PackageSaleUI::onBuilt() {
    _title->show(LTString("POP_UP_SPECIAL_OFFER_TITLE"));
    for (const auto& offer : SaleManager::instance()->packageSaleInfos())
        addList(make<PackageSaleListUI>(offer), offer->info->id == _id);
    showDots();
}

void PackageSaleUI::enterAgain() {
    SaleManager::instance()->packageSaleInfos().empty() ? closeUI() : enterPackageSale({});
}
