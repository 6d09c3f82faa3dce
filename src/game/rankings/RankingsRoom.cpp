#include "game/player/Rooms.h"
#include "game/rankings/CupManager.h"
#include "game/rankings/HOFManager.h"
#include "game/rankings/TankSeasonManager.h"
#include "game/rankings/TopListManager.h"
#include "net/messages/RankingMessages.h"

void addRankingsRoom(Rooms& rooms) {
    rooms.manager<HOFManager>(10);
    rooms.manager<TopListManager>(11, 1);
    rooms.manager<TankSeasonManager>(24, 9);
    rooms.manager<CupManager>(36, 16);

    rooms.route(&HOFManager::handlerHOFlist);

    rooms.startUp(1, [](Callback<> done) { TopListManager::instance()->getLegionVsLgeionTime(done); });
    rooms.startUp(5, [](Callback<> done) { TopListManager::instance()->getPersonSeasonTopList(done); });
    rooms.startUp(10, [](Callback<> done) { TankSeasonManager::instance()->getSeasonInfo(done); });
}
