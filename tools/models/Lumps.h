#pragma once
#include <functional>
#include <vector>

#include "Dice.h"

struct Lump {
    vec3 at, size;
};

// The crowns of trees: lumps of 20 facets grown into each other, facet by facet, without those that lie
// inside another lump. Each reaches only a part of its size down.
void heap(const std::vector<Lump>& lumps, float down, Dice& dice,
          const std::function<void(const Lump&, vec3 a, vec3 b, vec3 c, vec3 normal)>& facet);
