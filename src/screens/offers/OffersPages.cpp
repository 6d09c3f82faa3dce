#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/offers/EliteWindows.h"
#include "screens/offers/PackageSaleUI.h"
#include "screens/offers/SaleUI.h"

void addOffersPages(Pages& pages) {
    pages.add<SaleUI>(SaleDialog);
    pages.add<PackageSaleUI>(PackageSaleDialog);
    pages.add<VipInfoUI>(VipInfoDialog);
    pages.add<VipLevelUpUI>(VipLevelUpDialog);
}
