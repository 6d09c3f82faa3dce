#pragma once
#include "data/Rows.h"

struct DB_AFK_REWARDS;
struct DB_DECAL_MODEL;
struct DB_LANGUAGE_LIST;
struct DB_LUMBRAKE_FIRST_NAME;
struct DB_MAP_INFO;
struct DB_MERCHANDISE_INFO;
struct DB_PATTERN_MODEL;
struct DB_PRODUCT_INFO;
struct DB_REPORT;
struct DB_ROLE_LEVEL_MAP;
struct DB_ROLE_RANK_MAP;
struct DB_TANK_MODEL;
struct DB_UPGRADE_MAP;
struct DB_UPGRADE_TYPE;

// The static tables that most of the game reads:
//
//     GameTables::TANK_MODEL().find(&DB_TANK_MODEL::model_id, id)
struct GameTables {
    static const Rows<DB_ROLE_LEVEL_MAP>& ROLE_LEVEL_MAP();
    static const Rows<DB_ROLE_RANK_MAP>& ROLE_RANK_MAP();
    static const Rows<DB_TANK_MODEL>& TANK_MODEL();  // this and the next four: sorted by serial number
    static const Rows<DB_UPGRADE_TYPE>& UPGRADE_TYPE();
    static const Rows<DB_PATTERN_MODEL>& PATTERN_MODEL();
    static const Rows<DB_DECAL_MODEL>& DECAL_MODEL();
    static const Rows<DB_PRODUCT_INFO>& PRODUCT_INFO();
    static const Rows<DB_MAP_INFO>& MAP_INFO();  // sorted by required level
    static const Rows<DB_UPGRADE_MAP>& UPGRADE_MAP();
    static const Rows<DB_UPGRADE_MAP>& SUPER_UPGRADE_MAP();
    static const Rows<DB_LANGUAGE_LIST>& LANGUAGE_LIST();
    static const Rows<DB_AFK_REWARDS>& AFK_REWARDS();
    static const Rows<DB_MERCHANDISE_INFO>& MERCHANDISE_INFO();
    static const Rows<DB_REPORT>& REPORT();
    // Random player names; only used if `Configuration::isAndroidCN()`.
    static const Rows<DB_LUMBRAKE_FIRST_NAME>& LUMBRAKE_FIRST_NAME();

    static Row<DB_TANK_MODEL> tankModel(uint32_t model_id);  // null if unknown

    static void sortTables();
};
