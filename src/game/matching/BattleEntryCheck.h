#pragma once
#include <cstdint>

#include "runtime/base/Callback.h"

// Checks whether the player may enter a battle, alone or with a team. Everything that leads into a battle
// has to use it:
//
//     BattleEntryCheck{.battle_type = type, .map_id = map}.run({this, &Card::joinBattle});
struct BattleEntryCheck {
    uint32_t battle_type, map_id = 0, activity_id = 0, land_id = 0;  // 0: any map, no activity, no land
    // True if the player enters with a team of his legion.
    bool withTeam = false;

    // Calls `enter` once the player has left any team or queue, may enter this battle, and has enough fuel.
    void run(Callback<> enter) const;
    // Returns whether the player may enter, without checking the fuel. If not, tells him why. If the reason
    // is that he is in a team or queue, `again` is called after he has left it.
    bool isAllowed(Callback<> again) const;
    uint32_t fuelCost() const;  // for the tank in use, after discounts

private:
    bool isRefused() const;
    bool isEventRefused() const;
};
