#include "game/landwar/LandWarManager.h"
#include "game/player/Rooms.h"
#include "net/messages/LandWarMessages.h"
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

    // A store edition asks for its market's season instead.
    if (!Configuration::isAndroidCN())
        rooms.startUp(StartUp::LandWarStage,
                      [](Callback<> done) { LandWarManager::instance()->getStage(done); });
}
