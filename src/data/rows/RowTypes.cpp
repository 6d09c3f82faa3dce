#include "data/Tables.h"

#include "shell/DescribeRecords.h"

#include "data/rows/BattleRows.h"
#include "data/rows/LegionRows.h"
#include "data/rows/LookRows.h"
#include "data/rows/PlayerRows.h"
#include "data/rows/StoreRows.h"
#include "data/rows/TankRows.h"
#include "data/rows/TextRows.h"

template <class T>
static constexpr RowType rowType(std::string_view name) {
    return {name, [] { return Ref<RowList>(make<Rows<T>>()); }};
}
#define TYPE(name) rowType<name>(#name)

std::span<const RowType> rowTypes() {
    static constexpr RowType types[]{
        TYPE(DB_TANK_MODEL),
        TYPE(DB_TANK_GROUP),
        TYPE(DB_TANK_ELEMENT_MODEL),
        TYPE(DB_TANK_PIECE_MODEL),
        TYPE(DB_TANK_WIDGET),
        TYPE(DB_TANK_SKIN),
        TYPE(DB_TANK_SKIN_PIECE),
        TYPE(DB_UPGRADE_TYPE),
        TYPE(DB_UPGRADE_MAP),
        TYPE(DB_SUPER_UPGRADE_MAP),
        TYPE(DB_ITEM_TANK_UPGRADE),
        TYPE(DB_PATTERN_MODEL),
        TYPE(DB_DECAL_MODEL),
        TYPE(DB_COMPOSED_PATTERN_MODEL),
        TYPE(DB_COMPOSED_PATTERN_DATA),
        TYPE(DB_COMPOSED_PATTERN_TEXTURE_INFO),
        TYPE(DB_COMPOSED_PATTERN_PARTICLE_INFO),
        TYPE(DB_COMPOSED_PATTERN_TANK_PARTICLE_INFO),
        TYPE(DB_TECH),
        TYPE(DB_TECH_UPGRADE),
        TYPE(DB_SKILL),
        TYPE(DB_SKILL_UPGRADE),
        TYPE(DB_SKILL_SPECIAL_EFFECT_TYPE),
        TYPE(DB_ITEM),
        TYPE(DB_MAP_INFO),
        TYPE(DB_MERCHANDISE_INFO),
        TYPE(DB_PRODUCT_INFO),
        TYPE(DB_CN_PAY_CODE),
        TYPE(DB_PACKAGE_CONTENT_INFO),
        TYPE(DB_PACKAGE_SHOW_INFO_212),
        TYPE(DB_COUPON_INFO_MAP),
        TYPE(DB_COUPON_CONTENT_INFO),
        TYPE(DB_VIP_LEVEL),
        TYPE(DB_MARKET_BOX_MODEL),
        TYPE(DB_MARKET_BOX_MODEL_SHOW),
        TYPE(DB_MARKET_BOX_MODEL_SHOW_NUMBER),
        TYPE(DB_BOX_ANIMATION),
        TYPE(DB_CARD_GAME_ACTIVITY),
        TYPE(DB_ROLE_LEVEL_MAP),
        TYPE(DB_ROLE_RANK_MAP),
        TYPE(DB_ACHIEVEMENTS),
        TYPE(DB_NEW_ACHIEVEMENT),
        TYPE(DB_NEW_ACHIEVEMENT_TYPE),
        TYPE(DB_AFK_REWARDS),
        TYPE(DB_NATIONALITY),
        TYPE(DB_ZONE),
        TYPE(DB_WORLDIP),
        TYPE(DB_LUMBRAKE_FIRST_NAME),
        TYPE(DB_REPORT),
        TYPE(DB_NEW_ARMY_ICON),
        TYPE(DB_ARMY_ICON),
        TYPE(DB_ARMY_LAND_COLOR),
        TYPE(DB_ARMY_LAND_COLOR_CONTENT),
        TYPE(DB_LEGION_MEDAL_TYPE),
        TYPE(DB_LEGION_MEDAL),
        TYPE(DB_LAND_ZONE),
        TYPE(DB_LAND_INFO),
        TYPE(DB_LAND_TYPE),
        TYPE(DB_LAND_REWARD),
        TYPE(DB_LAND_REWARD_CONTENT),
        TYPE(DB_LAND_SEASON_TOPLIST_CUP),
        TYPE(DB_GLOBAL_CLASH_ZONE),
        TYPE(DB_LANGUAGE_LIST),
        TYPE(DB_STRING),
    };
    return types;
}
