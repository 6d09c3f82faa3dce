#pragma once
#include <cstdint>

#include "runtime/base/Ref.h"

class Mesh;
struct TankModelInfo;

// Create the player's two-digit number on the back of the turret and on the hull's side skirts. The same
// player id always has the same number. hullNumber() returns null if the hull has no skirts.
Ref<Mesh> turretNumber(uint32_t playerId, const TankModelInfo& tank);
Ref<Mesh> hullNumber(uint32_t playerId, const TankModelInfo& tank);
