/*
 * Connects the garage to the rest of the program: routes are registered for three handlers, and
 * three start-up steps each send one request through a manager.
 */
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/TechManager.h"
#include "game/player/FeatureRegistry.h"
#include "net/messages/LookMessages.h"
#include "net/messages/TankMessages.h"
#include "net/messages/TechMessages.h"

void addGarageFeature(FeatureRegistry& registry) {
    registry.route(&TechManager::updateInfo);
    registry.route(&TankManager::handlerXMOGotSuperTank);
    registry.route(&ComposedPatternManager::setBuyInfo);

    // Each step hands `done` on to its request rather than calling it when the request has merely
    // been sent.
    registry.startUp(StartUp::Technologies, [](Callback<> done) { techs().requestDynamicTechInfo(done); });
    registry.startUp(StartUp::PartsOnSale, [](Callback<> done) { techs().requestCanBuyTechPart(done); });
    registry.startUp(StartUp::TankSales,
                     [](Callback<> done) { TankManager::instance()->getTankSaleList(done); });
}
