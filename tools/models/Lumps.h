#pragma once
#include <functional>
#include <vector>

#include "Dice.h"

// Has 20 facets, or 80 if it is fine.
struct Lump {
    vec3 at, size;
    bool fine = false;
};

// Builds the crown of a tree from lumps that overlap: calls `facet` for each facet that isn't inside another
// lump. `down` is the part of its size that a lump reaches down.
void heap(const std::vector<Lump>& lumps, float down, Dice& dice,
          const std::function<void(const Lump&, vec3 a, vec3 b, vec3 c, vec3 normal)>& facet);
