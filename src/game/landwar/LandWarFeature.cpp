#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "game/player/FeatureRegistry.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionMessages.h"
#include "shell/Configuration.h"

void addLandWarFeature(FeatureRegistry& registry) {
    registry.route(&LandWarManager::setBattleInfo);
    registry.route(&LandWarManager::setTicket);
    registry.route(&LandWarManager::setFinalTicket);
    registry.route(&LandWarManager::handlerAuctionNotice);
    registry.route(&LandWarManager::handlerAuctionFailedNotice);
    registry.route(&LandWarManager::handleLandWarNotice);
    registry.route(&LandWarManager::handleLandWarLockTank);
    registry.route(&LandWarManager::handleLandWarVsInfoChange);

    // The world map shows the name, badge and colour of each legion, so it is loaded again when those of the
    // player's legion change.
    registry.route<XMO_Army_Info>([](const XMO_Army_Info& legion) {
        if (legion.army_id == Corps::id()) landWar().invalidateLands();
    });
    registry.route<XMO_New_LegionName>([](const XMO_New_LegionName&) { landWar().invalidateLands(); });

    // If isAndroidCN() is true, the market's season is requested instead (StoreFeature.cpp).
    if (!Configuration::isAndroidCN())
        registry.startUp(StartUp::LandWarStage, [](Callback<> done) { landWar().getStage(done); });
}
