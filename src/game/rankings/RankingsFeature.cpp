/*
 * Connects the rankings to a FeatureRegistry: hall-of-fame lists go to HOFManager, and three
 * start-up steps load the legion schedule, the season leaderboard and the tank season, each
 * passing `done` on to its request.
 */
#include "game/player/FeatureRegistry.h"
#include "game/rankings/HOFManager.h"
#include "game/rankings/TankSeasonManager.h"
#include "game/rankings/TopListManager.h"
#include "net/messages/RankingMessages.h"

void addRankingsFeature(FeatureRegistry& registry) {
    registry.route(&HOFManager::handlerHOFlist);

    registry.startUp(StartUp::LegionSchedule,
                     [](Callback<> done) { topLists().getLegionVsLgeionTime(done); });
    registry.startUp(StartUp::SeasonTopList,
                     [](Callback<> done) { topLists().getPersonSeasonTopList(done); });
    registry.startUp(StartUp::TankSeason, [](Callback<> done) { tankSeason().getSeasonInfo(done); });
}
