#pragma once
#include "Dice.h"
#include "Solid.h"

// Objects on and around a map that don't stop tanks.

// Returns a stone, a plank, a tyre or shell cases, lying flat.
Solid litter(Dice& dice);
// Returns something that stands outside the map and is visible from everywhere, for orientation: "chimney",
// "headframe", "castle", "windmill" or "mast". The model has a tenth of its final size, so that it
// takes little space on the texture: nobody sees it from near.
Solid landmark(const std::string& kind);

void strut(Solid& s, vec3 a, vec3 b, float thick, const Paint& paint);  // a bar between two places
