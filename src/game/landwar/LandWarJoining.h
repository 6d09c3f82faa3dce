#pragma once
#include <cstdint>

// Lets the player join a team that fights for a land. Team id 0 creates a new team.
struct LandWarJoining {
    // Joins with the tank that is locked to the land, else lets the player choose one. If `warns` is true,
    // the player is first warned about problems, such as a land without enemies. The ready room of a final
    // needs no warnings, since it shows the teams.
    static void joinTeamSelectTank(uint32_t battle_type, uint32_t land_id, uint32_t team_id,
                                   bool warns = true);
    // Joins with the tank in use.
    static void joinTeam(uint32_t battle_type, uint32_t land_id, uint32_t team_id);
};
