#pragma once
#include <array>
#include <cstdint>

#include "data/BattleCodes.h"

struct XMO_BC_DynamicGameInfo_infos_team_info;

// What a battle type is: a row each, which client, hall and battle server share.
//
//     if (BattleKind::of(result.battle_type).goal == BattleKind::LAND) ...
struct BattleKind {
    using Team = XMO_BC_DynamicGameInfo_infos_team_info;

    // What is fought for: it ranks the teams, has its panel on the screen and may end the battle.
    enum Goal : uint8_t { SCORE, KILLS, LAND, STRONGHOLD, DIAMONDS, FUND };

    static constexpr BATTLE_TYPE Nobodys{UINT32_MAX};

    BATTLE_TYPE type;
    uint32_t teams, teamSize;  // no teams: each tank for itself
    Goal goal;
    uint32_t energySale = 0;  // its bit in the sales of fuel, a BATTLE_TYPE_FLAG; 0: none applies to it
    bool isEveryday = false;  // open at all hours: it counts for the legion's medals and the day's collection

    static BattleKind of(uint32_t type);  // one that nobody knows is a free-for-all for score
    static BattleKind of(BATTLE_TYPE type) { return of(num(type)); }
    bool isKnown() const { return type != Nobodys; }

    uint64_t points(const Team& team) const;  // the team with most of them leads
    struct Deeds {
        int64_t diamonds, fund, score, kills, deaths;
    };
    std::array<int64_t, 5> merits(const Deeds& tank) const;  // rank tanks, the weightiest first
    bool endsAtTarget() const { return goal == KILLS || goal == LAND || goal == STRONGHOLD; }
    bool findsAndKeeps() const { return goal == DIAMONDS || goal == FUND; }
};

inline bool isTeamBattleType(uint32_t type) { return BattleKind::of(type).teams == 2; }
inline bool is3TeamBattleType(uint32_t type) { return BattleKind::of(type).teams == 3; }
