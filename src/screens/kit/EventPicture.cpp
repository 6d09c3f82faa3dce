/*
 * Chooses a picture path for a battle: some battle types have a fixed picture, the others use the
 * picture of their map.
 */
#include "screens/kit/EventPicture.h"

#include "data/BattleCodes.h"
#include "data/BattleInfo.h"
#include "data/rows/BattleRows.h"
#include "game/player/GameTables.h"
#include "net/messages/BattleEntryMessages.h"
#include "runtime/base/Strings.h"

std::string mapPicture(const DB_MAP_INFO& map) {
    // The path goes without the extension, so "Desert.png" becomes "matching/Desert".
    return "matching/" + replaceFirst(map.resource_conf, ".png", "");
}

std::string eventPicture(const BattleActivityInfo* slot) {
    constexpr const char* General = "matching/BattleTeam";
    if (!slot) return General;
    switch (BATTLE_TYPE(slot->date->battle_type)) {
        case BATTLE_TYPE::LEGION_VS_LEGION_TYPE:
            return "matching/LVsL_Map";
        case BATTLE_TYPE::TANK_SEASON:
            return "matching/Death";
        case BATTLE_TYPE::DOMINATION:
            return "matching/Domination";
        default:
            const auto map = GameTables::MAP_INFO().find(&DB_MAP_INFO::map_id, slot->map_id());
            // An unknown map, or one without a picture name, falls back to the general picture.
            return map && !map->resource_conf.empty() ? mapPicture(*map) : General;
    }
}
