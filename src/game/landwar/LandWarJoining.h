#pragma once
#include <cstdint>

// The steps from a land to a team that fights for it. Team 0 creates a new one.
struct LandWarJoining {
    // Joins with the tank that is locked to the land, else lets the player choose one. `warns` allows
    // warnings before that; the final's ready room doesn't need them, since it shows the situation.
    static void joinTeamSelectTank(uint32_t battle_type, uint32_t land_id, uint32_t team_id,
                                   bool warns = true);
    // Joins with the tank in use.
    static void joinTeam(uint32_t battle_type, uint32_t land_id, uint32_t team_id);
};
