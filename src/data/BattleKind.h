#pragma once
#include <array>
#include <cstdint>

#include "data/BattleCodes.h"

struct XMO_BC_DynamicGameInfo_infos_team_info;

// The rules of a battle type, shared by the client, the game hall and the battle server.
//
//     if (BattleKind::of(result.battle_type).goal == BattleKind::LAND) ...
struct BattleKind {
    using Team = XMO_BC_DynamicGameInfo_infos_team_info;

    // What counts in the battle. Determines the order of the teams, the panel on screen and, for some goals,
    // when the battle ends.
    enum Goal : uint8_t { SCORE, KILLS, LAND, STRONGHOLD, DIAMONDS, FUND };

    static constexpr BATTLE_TYPE UnknownType{UINT32_MAX};

    BATTLE_TYPE type;
    uint32_t teams, teamSize;  // 0 teams: each tank for itself
    Goal goal;
    uint32_t energySale = 0;  // the type's BATTLE_TYPE_FLAG; 0: no sale lowers its fuel cost
    bool isEveryday = false;  // open at all hours; counts for legion medals and the collection event

    static BattleKind of(uint32_t type);  // for an unknown type, returns the rules of a free-for-all
    static BattleKind of(BATTLE_TYPE type) { return of(num(type)); }
    bool isKnown() const { return type != UnknownType; }

    uint64_t points(const Team& team) const;  // the team with the most points leads
    struct TankResults {
        int64_t diamonds, fund, score, kills, deaths;
    };
    // Tanks are ranked by the first value, equal ones by the second, and so on.
    std::array<int64_t, 5> rankingKey(const TankResults& tank) const;
    bool endsAtTarget() const { return goal == KILLS || goal == LAND || goal == STRONGHOLD; }
    bool isFindAndKeep() const { return goal == DIAMONDS || goal == FUND; }
};

inline bool isTeamBattleType(uint32_t type) { return BattleKind::of(type).teams == 2; }
inline bool is3TeamBattleType(uint32_t type) { return BattleKind::of(type).teams == 3; }
