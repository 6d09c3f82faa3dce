#include "lobby/Doors.h"
#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/store/ExchangeDialogs.h"
#include "screens/store/MarketBoxDetailUI.h"
#include "screens/store/MarketBuyVoucherUI.h"
#include "screens/store/MarketDialogs.h"
#include "screens/store/MarketLibraryUI.h"
#include "screens/store/MarketSalePieceBaseUI.h"
#include "screens/store/StoreUI.h"

void addStorePages(Pages& pages) {
    pages.add<StoreUI>(StorePage);
    pages.add<MarketBuyVoucherUI>(enterMarketBuyVoucherUI);
    pages.add<MarketMoreRewardUI>(enterMarketMoreRewardUI);
    pages.add<MarketBoxConvertUI>(enterMarketBoxConvertUI);
    pages.add<MarketLibraryUI>(enterMarketLibraryUI);
}
