#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "game/player/Rooms.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionMessages.h"
#include "shell/Configuration.h"

void addLandWarRoom(Rooms& rooms) {
    rooms.route(&LandWarManager::setBattleInfo);
    rooms.route(&LandWarManager::setTicket);
    rooms.route(&LandWarManager::setFinalTicket);
    rooms.route(&LandWarManager::handlerAuctionNotice);
    rooms.route(&LandWarManager::handlerAuctionFailedNotice);
    rooms.route(&LandWarManager::handleLandWarNotice);
    rooms.route(&LandWarManager::handleLandWarLockTank);
    rooms.route(&LandWarManager::handleLandWarVsInfoChange);

    // The map shows the name, badge and colour of each legion, and the player's own has changed.
    rooms.route<XMO_Army_Info>([](const XMO_Army_Info& legion) {
        if (legion.army_id == Corps::id()) landWar().outdateLands();
    });
    rooms.route<XMO_New_LegionName>([](const XMO_New_LegionName&) { landWar().outdateLands(); });

    // Store editions request the market's season instead.
    if (!Configuration::isAndroidCN())
        rooms.startUp(StartUp::LandWarStage, [](Callback<> done) { landWar().getStage(done); });
}
