/*
 * Holds the rules of the battle types as one table row per type. The code that scores teams and
 * ranks tanks then decides by the row's goal instead of the type, so a new type with an existing
 * goal needs only a row.
 */
#include "data/BattleKind.h"

#include "net/messages/BattleInfoMessages.h"

namespace {

using enum BATTLE_TYPE;
using enum BattleKind::Goal;

constexpr uint32_t Free = num(BATTLE_TYPE_FLAG::FREE_MULTI_PLAY_TYPE),
                   Teams = num(BATTLE_TYPE_FLAG::TEAM_MULTI_PLAY_TYPE),
                   Finds = num(BATTLE_TYPE_FLAG::FREE_FAK_TYPE),
                   Encounter = num(BATTLE_TYPE_FLAG::LEGION_ENCOUNTER_TYPE),
                   Clash = num(BATTLE_TYPE_FLAG::LEGION_VS_LEGION_TYPE);

}  // namespace

// The switch has no default, so that the compiler warns if a new battle type has no row.
BattleKind BattleKind::of(uint32_t type) {
    // clang-format off
    switch (BATTLE_TYPE(type)) {
        // The columns follow the order of the members in BattleKind. A row that ends early gets
        // the defaults: no fuel sale, not open at all hours.
        case FREE_MULTI_PLAY_TYPE:  return {FREE_MULTI_PLAY_TYPE, 0, 8, SCORE, Free, true};
        case ROOKIE_TYPE:           return {ROOKIE_TYPE, 0, 8, SCORE};
        case TEAM_MULTI_PLAY_TYPE:  return {TEAM_MULTI_PLAY_TYPE, 2, 4, SCORE, Teams, true};
        case LEGION_ENCOUNTER_TYPE: return {LEGION_ENCOUNTER_TYPE, 2, 4, SCORE, Encounter, true};
        case LEGION_VS_LEGION_TYPE: return {LEGION_VS_LEGION_TYPE, 2, 4, SCORE, Clash};
        // Both find-and-keep types share one flag, so a fuel sale covers both or neither.
        case FREE_FAK_DIAMOND_TYPE: return {FREE_FAK_DIAMOND_TYPE, 0, 8, DIAMONDS, Finds};
        case FREE_FAK_FUND_TYPE:    return {FREE_FAK_FUND_TYPE, 0, 8, FUND, Finds};
        case TANK_SEASON:           return {TANK_SEASON, 2, 4, KILLS};
        case LAND_WAR_3V3V3:        return {LAND_WAR_3V3V3, 3, 3, LAND};
        case LAND_WAR_4V4:          return {LAND_WAR_4V4, 2, 4, LAND};
        case DOMINATION:            return {DOMINATION, 2, 4, STRONGHOLD};
    }
    // clang-format on
    return {UnknownType, 0, 8, SCORE};
}

uint64_t BattleKind::points(const Team& team) const {
    switch (goal) {
        case KILLS:
            return team.killed_cnt;
        case LAND:
            // Widened before adding, so that the sum can't wrap around at 32 bits.
            return uint64_t{team.battle_score} + team.picked_battle_score;
        case STRONGHOLD:
            return team.domination_win_point;
        case SCORE:
        case DIAMONDS:
        case FUND:
            break;
    }
    return team.score;
}

// Deaths are negated because larger values rank higher: with 5 kills each, 2 deaths (-2) beat 3
// deaths (-3). Values left out are 0 for every tank and so don't affect the order.
std::array<int64_t, 5> BattleKind::rankingKey(const TankResults& tank) const {
    // Fund decides only between tanks with equal diamonds, in both types.
    if (isFindAndKeep()) return {tank.diamonds, tank.fund, tank.score, tank.kills, -tank.deaths};
    if (goal == KILLS) return {tank.kills, -tank.deaths, tank.score};
    if (goal == STRONGHOLD) return {tank.kills, -tank.deaths};
    return {tank.score, tank.kills, -tank.deaths};
}
