#pragma once
#include <cstdint>

// The steps from a land to a team that fights for it. Team 0 is a new one.
struct LandWarJoining {
    // Warns where that is due and opens the choice of a tank, unless one is locked to the land.
    static void joinTeamSelectTank(uint32_t battle_type, uint32_t land_id, uint32_t team_id);
    // With the tank in use. Offers a refill first if the fuel does not suffice.
    static void joinTeam(uint32_t battle_type, uint32_t land_id, uint32_t team_id);
};
