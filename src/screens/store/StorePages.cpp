#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/store/ExchangeDialogs.h"
#include "screens/store/MarketBuyVoucherUI.h"
#include "screens/store/StoreUI.h"

void addStorePages(Pages& pages) {
    pages.add<StoreUI>(StorePage);
    pages.add<MarketBuyVoucherUI>(MarketBuyVoucherDialog);
    pages.add<ExchangeBuyUI>(ExchangeBuyDialog);
    pages.add<ExchangeRuleUI>(ExchangeRuleDialog);
}
