/*
 * Gives Rooms the same battle activity, battle server, legion arena and team handlers that
 * addMatchingFeature() gives the feature registry. The two lists are separate calls, so a
 * handler's signature must suit both route() functions.
 */
#include "game/matching/BattleActivityManager.h"
#include "game/matching/BattleManager.h"
#include "game/matching/TeamManager.h"
#include "game/player/Rooms.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/SeasonMessages.h"

void addMatchingRoom(Rooms& rooms) {
    rooms.route(&BattleActivityManager::setBattleActivityData);
    rooms.route(&BattleActivityManager::setBattleActivityTicket);
    rooms.route(&BattleManager::handlerXMOSingleBattleServerInfo);
    rooms.route(&BattleManager::handlerXMOTeamBattleServerInfo);
    rooms.route(&BattleManager::setLegionArenaFightInfo);
    rooms.route(&TeamManager::handlerXMOLegionTeamInfo);
    rooms.route(&TeamManager::handlerXMOLegionTeamRemove);
}
