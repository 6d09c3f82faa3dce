#include "data/BattleKind.h"

#include <algorithm>

#include "net/messages/BattleInfoMessages.h"

namespace {

using enum BATTLE_TYPE;
using enum BattleKind::Goal;

constexpr uint32_t Free = num(BATTLE_TYPE_FLAG::FREE_MULTI_PLAY_TYPE),
                   Teams = num(BATTLE_TYPE_FLAG::TEAM_MULTI_PLAY_TYPE),
                   Finds = num(BATTLE_TYPE_FLAG::FREE_FAK_TYPE),
                   Encounter = num(BATTLE_TYPE_FLAG::LEGION_ENCOUNTER_TYPE),
                   Clash = num(BATTLE_TYPE_FLAG::LEGION_VS_LEGION_TYPE);

constexpr BattleKind Kinds[]{
    {FREE_MULTI_PLAY_TYPE, 0, 8, SCORE, Free, true},
    {ROOKIE_TYPE, 0, 8, SCORE},
    {TEAM_MULTI_PLAY_TYPE, 2, 4, SCORE, Teams, true},
    {LEGION_ENCOUNTER_TYPE, 2, 4, SCORE, Encounter, true},
    {LEGION_VS_LEGION_TYPE, 2, 4, SCORE, Clash},
    {FREE_FAK_DIAMOND_TYPE, 0, 8, DIAMONDS, Finds},
    {FREE_FAK_FUND_TYPE, 0, 8, FUND, Finds},
    {TANK_SEASON, 2, 4, KILLS},
    {LAND_WAR_3V3V3, 3, 3, LAND},
    {LAND_WAR_4V4, 2, 4, LAND},
    {DOMINATION, 2, 4, STRONGHOLD},
};
constexpr BattleKind Unknown{BATTLE_TYPE(UINT32_MAX), 0, 8, SCORE};

}  // namespace

const BattleKind& BattleKind::of(uint32_t type) {
    const auto* kind = std::ranges::find(Kinds, BATTLE_TYPE(type), &BattleKind::type);
    return kind == std::end(Kinds) ? Unknown : *kind;
}

std::span<const BattleKind> BattleKind::all() { return Kinds; }

bool BattleKind::isKnown() const { return this != &Unknown; }

uint64_t BattleKind::points(const Team& team) const {
    switch (goal) {
        case KILLS:
            return team.killed_cnt;
        case LAND:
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

std::array<int64_t, 5> BattleKind::merits(const Deeds& tank) const {
    if (findsAndKeeps()) return {tank.diamonds, tank.fund, tank.score, tank.kills, -tank.deaths};
    if (goal == KILLS) return {tank.kills, -tank.deaths, tank.score};
    if (goal == STRONGHOLD) return {tank.kills, -tank.deaths};
    return {tank.score, tank.kills, -tank.deaths};
}
