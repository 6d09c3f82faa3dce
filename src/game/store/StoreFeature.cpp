#include "game/player/FeatureRegistry.h"
#include "game/store/IAPManager.h"
#include "game/store/MarketManager.h"
#include "net/messages/MarketMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "shell/Configuration.h"

void addStoreFeature(FeatureRegistry& registry) {
    registry.route(&MarketManager::setMarketBoxQuest);
    registry.route(&IAPManager::onPaid);
    registry.route(&IAPManager::onPaidFailed);
    registry.route(&IAPManager::onBought);
    registry.route(&IAPManager::onBuyFailed);

    // If `isAndroidCN()`, the market has its own season. Otherwise it uses the season of the land war.
    if (Configuration::isAndroidCN())
        registry.startUp(StartUp::MarketOpenTime, [](Callback<> done) { market().getOpentime(done); });
    registry.startUp(StartUp::MarketBoxes, [](Callback<> done) {
        market().requestMarketBox(done);
        IAPManager::instance()->onSignedIn();
    });
}
