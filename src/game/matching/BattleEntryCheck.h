#pragma once
#include <cstdint>

#include "runtime/base/Callback.h"

// Checks whether the player may enter a battle, alone or with a team. Everything that leads into a battle
// has to use it:
//
//     BattleEntryCheck{.battle_type = type, .map_id = map}.run({this, &Card::joinBattle});
struct BattleEntryCheck {
    uint32_t battle_type, map_id = 0, activity_id = 0, land_id = 0;  // 0: none, or any map
    bool withTeam = false;                                           // with a team of the legion

    // Calls `enter` once the player is in no team or queue, may fight there, and has enough fuel.
    void run(Callback<> enter) const;
    // Checks the same except for the fuel. If it returns false, the player has been told why, and `again` is
    // called once he has left the team or queue.
    bool isAllowed(Callback<> again) const;
    uint32_t fuelCost() const;  // for the tank in use, including current sales

private:
    bool isRefused() const;
    bool isEventRefused() const;
};
