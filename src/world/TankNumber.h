#pragma once
#include <cstdint>

#include "runtime/base/Ref.h"

class Mesh;
struct TankModelInfo;

// Two digits that stay a player's own: behind on his tank's turret, and on the skirts of its hull, where it
// has any; else null.
Ref<Mesh> turretNumber(uint32_t playerId, const TankModelInfo& tank);
Ref<Mesh> hullNumber(uint32_t playerId, const TankModelInfo& tank);
