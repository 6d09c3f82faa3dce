#pragma once
#include "peers/hall/Role.h"

namespace hall {

constexpr uint32_t FuelForABattle = 1, FuelForALandBattle = 3;

// Adds the points regained since the last call. Call it before fuel is read or spent.
void addRegainedFuel(Role& role);
uint32_t fillUpFuel(Role& role);  // returns the points added

}  // namespace hall
