/*
 * Gives a Rooms object the hall-of-fame route and three start-up steps; the season leaderboard's
 * step is done at once if the list is already held.
 */
#include "game/player/Rooms.h"
#include "game/rankings/HOFManager.h"
#include "game/rankings/TankSeasonManager.h"
#include "game/rankings/TopListManager.h"
#include "net/messages/RankingMessages.h"

void addRankingsRoom(Rooms& rooms) {
    rooms.route(&HOFManager::handlerHOFlist);

    rooms.startUp(StartUp::LegionSchedule, [](Callback<> done) { topLists().getLegionVsLgeionTime(done); });
    rooms.startUp(StartUp::SeasonTopList, [](Callback<> done) { topLists().getPersonSeasonTopList(done); });
    rooms.startUp(StartUp::TankSeason, [](Callback<> done) { tankSeason().getSeasonInfo(done); });
}
