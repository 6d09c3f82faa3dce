/*
 * Gives typed access to the static tables, which table<>() finds by their row type. sortTables()
 * orders six of them in place, so it has to run before code that relies on their order.
 */
#include "game/player/GameTables.h"

#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "data/rows/LookRows.h"
#include "data/rows/PlayerRows.h"
#include "data/rows/StoreRows.h"
#include "data/rows/TankRows.h"
#include "data/rows/TextRows.h"

// TABLE(MAP_INFO) defines GameTables::MAP_INFO(), returning Rows<DB_MAP_INFO>. Each name also
// needs its declaration in the header.
#define TABLE(NAME) \
    const Rows<DB_##NAME>& GameTables::NAME() { return *table<DB_##NAME>(); }
TABLE(ROLE_LEVEL_MAP)
TABLE(ROLE_RANK_MAP)
TABLE(TANK_MODEL)
TABLE(UPGRADE_TYPE)
TABLE(PATTERN_MODEL)
TABLE(DECAL_MODEL)
TABLE(PRODUCT_INFO)
TABLE(MAP_INFO)
TABLE(UPGRADE_MAP)
TABLE(LANGUAGE_LIST)
TABLE(AFK_REWARDS)
TABLE(MERCHANDISE_INFO)
TABLE(REPORT)
TABLE(LUMBRAKE_FIRST_NAME)
#undef TABLE
const Rows<DB_UPGRADE_MAP>& GameTables::SUPER_UPGRADE_MAP() {
    // Shares its row type with UPGRADE_MAP, so only the explicit name tells the two apart.
    return *table<DB_UPGRADE_MAP>("super_upgrade_map");
}

Row<DB_TANK_MODEL> GameTables::tankModel(uint32_t model_id) {
    return TANK_MODEL().find(&DB_TANK_MODEL::model_id, model_id);
}

void GameTables::sortTables() {
    table<DB_TANK_MODEL>()->sort(&DB_TANK_MODEL::serial_number);
    table<DB_UPGRADE_TYPE>()->sort(&DB_UPGRADE_TYPE::serial_number);
    table<DB_PATTERN_MODEL>()->sort(&DB_PATTERN_MODEL::serial_number);
    table<DB_DECAL_MODEL>()->sort(&DB_DECAL_MODEL::serial_number);
    table<DB_PRODUCT_INFO>()->sort(&DB_PRODUCT_INFO::serial_number);
    table<DB_MAP_INFO>()->sort(&DB_MAP_INFO::level_required);
}
