#include "game/player/GameTables.h"

#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "data/rows/LookRows.h"
#include "data/rows/PlayerRows.h"
#include "data/rows/StoreRows.h"
#include "data/rows/TankRows.h"
#include "data/rows/TextRows.h"

#define TABLE(NAME, name) \
    const Rows<DB_##NAME>& GameTables::NAME() { return *table<DB_##NAME>(name); }
TABLE(ROLE_LEVEL_MAP, "role_level_map")
TABLE(ROLE_RANK_MAP, "role_rank_map")
TABLE(TANK_MODEL, "tank_model")
TABLE(UPGRADE_TYPE, "upgrade_type")
TABLE(PATTERN_MODEL, "pattern_model")
TABLE(DECAL_MODEL, "decal_model")
TABLE(PRODUCT_INFO, "product_info")
TABLE(MAP_INFO, "map_info")
TABLE(UPGRADE_MAP, "upgrade_map")
TABLE(SUPER_UPGRADE_MAP, "super_upgrade_map")
TABLE(LANGUAGE_LIST, "language_list")
TABLE(AFK_REWARDS, "afk_rewards")
TABLE(MERCHANDISE_INFO, "merchandise_info")
TABLE(REPORT, "report")
TABLE(LUMBRAKE_FIRST_NAME, "lumbrake_first_name")
#undef TABLE

Row<DB_TANK_MODEL> GameTables::tankModel(uint32_t model_id) {
    return TANK_MODEL().find(&DB_TANK_MODEL::model_id, model_id);
}

void GameTables::sortTables() {
    table<DB_TANK_MODEL>("tank_model")->sort(&DB_TANK_MODEL::serial_number);
    table<DB_UPGRADE_TYPE>("upgrade_type")->sort(&DB_UPGRADE_TYPE::serial_number);
    table<DB_PATTERN_MODEL>("pattern_model")->sort(&DB_PATTERN_MODEL::serial_number);
    table<DB_DECAL_MODEL>("decal_model")->sort(&DB_DECAL_MODEL::serial_number);
    table<DB_PRODUCT_INFO>("product_info")->sort(&DB_PRODUCT_INFO::serial_number);
    table<DB_MAP_INFO>("map_info")->sort(&DB_MAP_INFO::level_required);
}
