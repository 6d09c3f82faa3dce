#include "game/garage/ComposedPatternManager.h"
#include "game/garage/GarageManager.h"
#include "game/garage/ItemManager.h"
#include "game/garage/PatternDecalManager.h"
#include "game/garage/SpeedUpManager.h"
#include "game/garage/TankElementManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/garage/TechManager.h"
#include "game/player/Rooms.h"
#include "net/messages/LookMessages.h"
#include "net/messages/TankMessages.h"
#include "net/messages/TechMessages.h"

void addGarageRoom(Rooms& rooms) {
    rooms.manager<ItemManager>(1);
    rooms.manager<GarageManager>(4);
    rooms.manager<TechManager>(8, 14);
    rooms.manager<ComposedPatternManager>(26);
    rooms.manager<TankManager>(27, 19);
    rooms.manager<PatternManager>(28);
    rooms.manager<DecalManager>(29);
    rooms.manager<TankElementManager>(35);
    rooms.manager<TankSkinManager>(41);
    rooms.manager<TankSkinPieceManager>(42);
    rooms.manager<SpeedUpManager>(43);

    rooms.route(&TechManager::updateInfo);
    rooms.route(&TankManager::handlerXMOGotSuperTank);
    rooms.route(&ComposedPatternManager::setBuyInfo);

    rooms.startUp(6, [](Callback<> done) { TechManager::instance()->requestDynamicTechInfo(done); });
    rooms.startUp(7, [](Callback<> done) { TechManager::instance()->requestCanBuyTechPart(done); });
    rooms.startUp(16, [](Callback<> done) { TankManager::instance()->getTankSaleList(done); });
}
