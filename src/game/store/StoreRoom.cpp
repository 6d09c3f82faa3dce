#include "game/player/Rooms.h"
#include "game/store/ExchangeManager.h"
#include "game/store/IAPManager.h"
#include "game/store/MarketManager.h"
#include "net/messages/MarketMessages.h"
#include "shell/Configuration.h"

void addStoreRoom(Rooms& rooms) {
    rooms.manager<IAPManager>(2, 15);
    rooms.manager<MarketManager>(34, 12);
    rooms.manager<ExchangeManager>(44);

    rooms.route(&MarketManager::setMarketBoxQuest);

    // Elsewhere the market's season is the land war's, and that room asks.
    if (Configuration::isAndroidCN())
        rooms.startUp(13, [](Callback<> done) { MarketManager::instance()->getOpentime(done); });
    rooms.startUp(14, [](Callback<> done) {
        MarketManager::instance()->requestMarketBox(done);
        IAPManager::instance()->onSignedIn();
    });
}
