#include "game/player/Rooms.h"
#include "game/rankings/HOFManager.h"
#include "game/rankings/TankSeasonManager.h"
#include "game/rankings/TopListManager.h"
#include "net/messages/RankingMessages.h"

void addRankingsRoom(Rooms& rooms) {
    rooms.route(&HOFManager::handlerHOFlist);

    rooms.startUp(StartUp::LegionSchedule,
                  [](Callback<> done) { TopListManager::instance()->getLegionVsLgeionTime(done); });
    rooms.startUp(StartUp::SeasonTopList,
                  [](Callback<> done) { TopListManager::instance()->getPersonSeasonTopList(done); });
    rooms.startUp(StartUp::TankSeason,
                  [](Callback<> done) { TankSeasonManager::instance()->getSeasonInfo(done); });
}
