#include "data/StoreCodes.h"
#include "game/garage/TechManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/RoomPages.h"
#include "screens/store/MarketBuyVoucherUI.h"
#include "screens/store/MarketDialogs.h"
#include "screens/store/MarketLibraryUI.h"
#include "screens/store/StoreUI.h"
#include "ui/core/WaitingHold.h"

namespace {

// Opens a tab of the store. The special tab opens only when its offer has arrived. Until then, the player
// can't open anything else, since the tab would cover it.
void enter(STORE_UI_TYPE mode, std::optional<uint32_t> sub_model_id) {
    const auto page = [=] { lobby().enterStoreSpecialUI(mode, sub_model_id); };
    if (StoreUI::tabFor(mode) != STORE_UI_TYPE::SPECIAL || !TechManager::isSendGetCanBuyTechPart())
        return page();
    // Shows the waiting sign until the reply arrives or the callback is destroyed.
    const auto waiting = make<WaitingHold>();
    waiting->hold();
    techs().requestCanBuyTechPart({&lobby(), [=] {
                                       waiting->release();
                                       page();
                                   }});
}

}  // namespace

void addStorePages(Pages& pages) {
    pages.addOpener(StoreEntrance, &enter);
    pages.add<StoreUI>(StorePage);
    pages.add<MarketBuyVoucherUI>(enterMarketBuyVoucherUI);
    pages.add<MarketMoreRewardUI>(enterMarketMoreRewardUI);
    pages.add<MarketBoxConvertUI>(enterMarketBoxConvertUI);
    pages.add<MarketLibraryUI>(enterMarketLibraryUI);
}
