#pragma once
#include <functional>
#include <vector>

#include "Dice.h"

// Of 20 facets, or of 80 when it is fine.
struct Lump {
    vec3 at, size;
    bool fine = false;
};

// The crowns of trees: lumps grown into each other, facet by facet, without those that lie inside another
// lump. Each reaches only a part of its size down.
void heap(const std::vector<Lump>& lumps, float down, Dice& dice,
          const std::function<void(const Lump&, vec3 a, vec3 b, vec3 c, vec3 normal)>& facet);
