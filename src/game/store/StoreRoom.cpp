#include "game/player/Rooms.h"
#include "game/store/IAPManager.h"
#include "game/store/MarketManager.h"
#include "net/messages/MarketMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "shell/Configuration.h"

void addStoreRoom(Rooms& rooms) {
    rooms.route(&MarketManager::setMarketBoxQuest);
    rooms.route(&IAPManager::onPaid);
    rooms.route(&IAPManager::onPaidFailed);
    rooms.route(&IAPManager::onBought);
    rooms.route(&IAPManager::onBuyFailed);

    // In other editions the market uses the season of the land war, whose room requests it.
    if (Configuration::isAndroidCN())
        rooms.startUp(StartUp::MarketOpenTime, [](Callback<> done) { market().getOpentime(done); });
    rooms.startUp(StartUp::MarketBoxes, [](Callback<> done) {
        market().requestMarketBox(done);
        IAPManager::instance()->onSignedIn();
    });
}
