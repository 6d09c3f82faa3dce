#pragma once
#include <cstdint>

#include "runtime/base/Ref.h"

class Mesh;
struct TankModelInfo;

// Creates the two-digit number of a player, which never changes: on the back of the turret, and on the side
// skirts of the hull. Returns null if the hull has no skirts.
Ref<Mesh> turretNumber(uint32_t playerId, const TankModelInfo& tank);
Ref<Mesh> hullNumber(uint32_t playerId, const TankModelInfo& tank);
