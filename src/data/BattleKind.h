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

    // What is fought for. It ranks the teams, has its own panel on the screen, and may end the battle.
    enum Goal : uint8_t { SCORE, KILLS, LAND, STRONGHOLD, DIAMONDS, FUND };

    static constexpr BATTLE_TYPE UnknownType{UINT32_MAX};

    BATTLE_TYPE type;
    uint32_t teams, teamSize;  // 0 teams: each tank for itself
    Goal goal;
    uint32_t energySale = 0;  // its BATTLE_TYPE_FLAG in fuel sales, 0 if none applies to it
    bool isEveryday = false;  // open at all hours: it counts for the legion's medals and the day's collection

    static BattleKind of(uint32_t type);  // an unknown type is treated as a free-for-all for score
    static BattleKind of(BATTLE_TYPE type) { return of(num(type)); }
    bool isKnown() const { return type != UnknownType; }

    uint64_t points(const Team& team) const;  // the team with the most points leads
    struct TankResults {
        int64_t diamonds, fund, score, kills, deaths;
    };
    std::array<int64_t, 5> rankingKey(const TankResults& tank) const;  // tanks are ranked by these in turn
    bool endsAtTarget() const { return goal == KILLS || goal == LAND || goal == STRONGHOLD; }
    bool isFindAndKeep() const { return goal == DIAMONDS || goal == FUND; }
};

inline bool isTeamBattleType(uint32_t type) { return BattleKind::of(type).teams == 2; }
inline bool is3TeamBattleType(uint32_t type) { return BattleKind::of(type).teams == 3; }
