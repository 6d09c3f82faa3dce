#pragma once
#include <cstdint>

// The steps from a land to a team that fights for it. Team 0 is a new one.
struct LandWarJoining {
    // With the tank that is locked to the land; without one he chooses. Before that he may need a warning,
    // but not in the final's ready room, where he sees how things stand.
    static void joinTeamSelectTank(uint32_t battle_type, uint32_t land_id, uint32_t team_id,
                                   bool warns = true);
    // With the tank in use.
    static void joinTeam(uint32_t battle_type, uint32_t land_id, uint32_t team_id);
};
