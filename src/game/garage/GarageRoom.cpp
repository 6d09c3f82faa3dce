/*
 * Registers the garage's three handlers and three start-up requests with the rooms.
 */
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/TechManager.h"
#include "game/player/Rooms.h"
#include "net/messages/LookMessages.h"
#include "net/messages/TankMessages.h"
#include "net/messages/TechMessages.h"

void addGarageRoom(Rooms& rooms) {
    // The member pointers name only the handlers; the rooms get no manager objects here.
    rooms.route(&TechManager::updateInfo);
    rooms.route(&TankManager::handlerXMOGotSuperTank);
    rooms.route(&ComposedPatternManager::setBuyInfo);

    // `done` goes to the request itself, so sending it doesn't yet end the step.
    rooms.startUp(StartUp::Technologies, [](Callback<> done) { techs().requestDynamicTechInfo(done); });
    rooms.startUp(StartUp::PartsOnSale, [](Callback<> done) { techs().requestCanBuyTechPart(done); });
    rooms.startUp(StartUp::TankSales,
                  [](Callback<> done) { TankManager::instance()->getTankSaleList(done); });
}
