/*
 * Builds the list that ties each database table's name to the record type of its rows and says
 * whether the table is loaded at the start. Two helper templates turn a record type into an entry,
 * and rowTypes() collects the entries once and hands out the same list from then on. No table is
 * read here: an entry only holds a function that makes the row list.
 */
#include "data/Tables.h"

#include "shell/DescribeRecords.h"

#include "data/rows/BattleRows.h"
#include "data/rows/LegionRows.h"
#include "data/rows/LookRows.h"
#include "data/rows/PlayerRows.h"
#include "data/rows/StoreRows.h"
#include "data/rows/TankRows.h"
#include "data/rows/TextRows.h"

namespace {

// The table name defaults to the one derived from the record's own description. Pass a name only
// when the table is called something else, as for "super_upgrade_map", whose rows have the same
// columns as those of DB_UPGRADE_MAP.
template <class T>
RowType onDemand(std::string table = tableName(T::describe())) {
    // The lambda captures nothing, because T is fixed at compile time. Returning the list as a
    // Ref<RowList> hides T, so entries for different records fit in one vector.
    return {std::move(table), false, [] { return Ref<RowList>(make<Rows<T>>()); }};
}
// Builds the entry through onDemand() and then changes only the flag, so both kinds of entry get
// their name and row list in the same way.
template <class T>
RowType atStart(std::string table = tableName(T::describe())) {
    RowType type = onDemand<T>(std::move(table));
    type.loadedAtStart = true;
    return type;
}

}  // namespace

// A record type can occur more than once, as DB_UPGRADE_MAP does, so only the table name tells
// such entries apart.
const std::vector<RowType>& rowTypes() {
    // Being a local static, the list is built on the first call, so code that runs during static
    // initialisation can use it too. The returned reference stays valid until the program's
    // statics are destroyed.
    static const std::vector<RowType> types{
        // These tables are loaded at the start, in this order.
        atStart<DB_ARMY_ICON>(),
        atStart<DB_DECAL_MODEL>(),
        atStart<DB_LANGUAGE_LIST>(),
        atStart<DB_MAP_INFO>(),
        atStart<DB_PATTERN_MODEL>(),
        atStart<DB_ROLE_LEVEL_MAP>(),
        atStart<DB_ROLE_RANK_MAP>(),
        atStart<DB_TANK_MODEL>(),
        atStart<DB_TANK_GROUP>(),
        atStart<DB_UPGRADE_MAP>(),
        atStart<DB_UPGRADE_TYPE>(),
        atStart<DB_ACHIEVEMENTS>(),
        atStart<DB_AFK_REWARDS>(),
        atStart<DB_UPGRADE_MAP>("super_upgrade_map"),
        atStart<DB_MERCHANDISE_INFO>(),
        atStart<DB_PRODUCT_INFO>(),
        atStart<DB_PACKAGE_CONTENT_INFO>(),
        atStart<DB_PACKAGE_SHOW_INFO_212>(),
        atStart<DB_TECH>(),
        atStart<DB_TECH_UPGRADE>(),
        atStart<DB_REPORT>(),
        atStart<DB_NEW_ARMY_ICON>(),
        atStart<DB_VIP_LEVEL>(),
        atStart<DB_COUPON_CONTENT_INFO>(),
        atStart<DB_COUPON_INFO_MAP>(),
        atStart<DB_GLOBAL_CLASH_ZONE>(),
        atStart<DB_NATIONALITY>(),
        atStart<DB_SKILL>(),
        atStart<DB_SKILL_UPGRADE>(),
        atStart<DB_COMPOSED_PATTERN_MODEL>(),
        atStart<DB_TANK_PIECE_MODEL>(),
        atStart<DB_COMPOSED_PATTERN_DATA>(),
        atStart<DB_COMPOSED_PATTERN_TEXTURE_INFO>(),
        atStart<DB_COMPOSED_PATTERN_TANK_PARTICLE_INFO>(),
        atStart<DB_COMPOSED_PATTERN_PARTICLE_INFO>(),
        atStart<DB_LAND_TYPE>(),
        atStart<DB_LAND_INFO>(),
        atStart<DB_LAND_REWARD>(),
        atStart<DB_LAND_ZONE>(),
        atStart<DB_ARMY_LAND_COLOR>(),
        atStart<DB_ARMY_LAND_COLOR_CONTENT>(),
        atStart<DB_LAND_REWARD_CONTENT>(),
        atStart<DB_MARKET_BOX_MODEL>(),
        atStart<DB_MARKET_BOX_MODEL_SHOW>(),
        atStart<DB_TANK_ELEMENT_MODEL>(),
        atStart<DB_BOX_ANIMATION>(),
        atStart<DB_NEW_ACHIEVEMENT>(),
        atStart<DB_NEW_ACHIEVEMENT_TYPE>(),
        atStart<DB_MARKET_BOX_MODEL_SHOW_NUMBER>(),
        atStart<DB_CARD_GAME_ACTIVITY>(),
        atStart<DB_LEGION_MEDAL>(),
        atStart<DB_LEGION_MEDAL_TYPE>(),
        atStart<DB_LAND_SEASON_TOPLIST_CUP>(),
        atStart<DB_TANK_SKIN>(),
        atStart<DB_TANK_SKIN_PIECE>(),
        atStart<DB_TANK_WIDGET>(),
        atStart<DB_ITEM>(),
        atStart<DB_ITEM_TANK_UPGRADE>(),
        // These tables are loaded only by some editions, only for the current language, or never.
        onDemand<DB_SKILL_SPECIAL_EFFECT_TYPE>(),
        onDemand<DB_CN_PAY_CODE>(),
        onDemand<DB_ZONE>(),
        onDemand<DB_WORLDIP>(),
        onDemand<DB_LUMBRAKE_FIRST_NAME>(),
        onDemand<DB_STRING>(),
    };
    return types;
}
