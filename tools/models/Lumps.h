#pragma once
#include <functional>
#include <vector>

#include "Dice.h"

// A round body with 20 facets, or 80 if it is fine.
struct Lump {
    vec3 at, size;
    bool fine = false;
};

// Builds the crown of a tree from lumps that overlap: calls `facet` for each facet that isn't inside another
// lump. `down` is how far a lump reaches below its middle, as a fraction of its size.
void heap(const std::vector<Lump>& lumps, float down, Dice& dice,
          const std::function<void(const Lump&, vec3 a, vec3 b, vec3 c, vec3 normal)>& facet);
