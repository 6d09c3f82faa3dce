/*
 * Ties each of the three ranking page ids to the screen class that the lobby builds for it.
 */
#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/rankings/LeaderBoardUI.h"
#include "screens/rankings/TankSeasonLBUI.h"
#include "screens/rankings/UserStatisticsUI.h"

void addRankingsPages(Pages& pages) {
    pages.add<LeaderBoardUI>(LeaderBoardPage);
    pages.add<TankSeasonLBUI>(TankSeasonLBPage);
    pages.add<UserStatisticsUI>(UserStatisticsPage);
}
