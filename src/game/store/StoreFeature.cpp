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

    // In other editions the market uses the season of the land war, whose manager requests it.
    if (Configuration::isAndroidCN())
        registry.startUp(StartUp::MarketOpenTime, [](Callback<> done) { market().getOpentime(done); });
    registry.startUp(StartUp::MarketBoxes, [](Callback<> done) {
        market().requestMarketBox(done);
        IAPManager::instance()->onSignedIn();
    });
}
