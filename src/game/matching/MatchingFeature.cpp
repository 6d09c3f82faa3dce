/*
 * Gives the feature registry the member functions of three managers that take battle activity,
 * battle server, legion arena and team messages. MatchingRoom.cpp passes the same functions to
 * Rooms, so a handler added to just one list is missing from the other.
 */
#include "game/matching/BattleActivityManager.h"
#include "game/matching/BattleManager.h"
#include "game/matching/TeamManager.h"
#include "game/player/FeatureRegistry.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/SeasonMessages.h"

void addMatchingFeature(FeatureRegistry& registry) {
    registry.route(&BattleActivityManager::setBattleActivityData);
    registry.route(&BattleActivityManager::setBattleActivityTicket);
    registry.route(&BattleManager::handlerXMOSingleBattleServerInfo);
    registry.route(&BattleManager::handlerXMOTeamBattleServerInfo);
    registry.route(&BattleManager::setLegionArenaFightInfo);
    registry.route(&TeamManager::handlerXMOLegionTeamInfo);
    registry.route(&TeamManager::handlerXMOLegionTeamRemove);
}
