#pragma once
#include <cstdint>

#include "runtime/base/Callback.h"

// The one way into a battle, alone or with a team: whatever leads there says where to, and passes.
//
//     BattleGate{.battle_type = type, .map_id = map}.pass({this, &Card::joinBattle});
struct BattleGate {
    uint32_t battle_type, map_id = 0, activity_id = 0, land_id = 0;  // 0: none, or any map
    bool withTeam = false;                                           // his legion's

    // `enter` comes once nothing holds the player, he may fight there, and his fuel suffices.
    void pass(Callback<> enter) const;
    // The same without the fuel. Else he has been told why; `again` comes once he has left what holds him.
    bool isOpen(Callback<> again) const;
    uint32_t fuelCost() const;  // with the tank in use, and the sales of now

private:
    bool isShut() const;
    bool isEventShut() const;
};
