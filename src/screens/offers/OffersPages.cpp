/*
 * Registers the offer and elite windows under their page ids; the package sale gets its own
 * opener, which does nothing while there are no sales.
 */
#include "game/offers/SaleManager.h"
#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/offers/EliteWindows.h"
#include "screens/offers/PackageSaleUI.h"
#include "screens/offers/SaleUI.h"

void addOffersPages(Pages& pages) {
    pages.add<SaleUI>(enterSaleUI);
    pages.addOpener(enterPackageSale, [](std::optional<uint32_t> id) {
        if (!sales().packageSaleInfos().empty()) openDialog<PackageSaleUI>(id);
    });
    pages.add<VipInfoUI>(enterVipInfoUI);
    pages.add<VipLevelUpUI>(enterVipLevelUpUI);
}
