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
    pages.add<MarketBuyVoucherUI>(MarketBuyVoucherDialog);
    pages.add<MarketBoxDetailUI>(MarketBoxDetailDialog);
    pages.add<MarketMoreRewardUI>(MarketMoreRewardDialog);
    pages.add<MarketUnLockUI>(MarketUnLockDialog);
    pages.add<MarketSuperBoxUI>(MarketSuperBoxDialog);
    pages.add<MarketBoxConvertUI>(MarketBoxConvertDialog);
    pages.add<MarketLibraryUI>(MarketLibraryDialog);
    pages.add<MarketSaleTankPieceUI>(MarketSaleTankPieceDialog);
    pages.add<MarketSaleSkinPieceUI>(MarketSaleSkinPieceDialog);
    pages.add<ExchangeBuyUI>(ExchangeBuyDialog);
    pages.add<ExchangeRuleUI>(ExchangeRuleDialog);
}
