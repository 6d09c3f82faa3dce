#pragma once
#include "Dice.h"
#include "Solid.h"

// What a map has beside its cover. Nothing of it stops anybody.

// A stone, a plank, a tyre or shell cases, lying flat.
Solid litter(Dice& dice);
// Stands beyond the map's edge and is seen from everywhere, so that one knows where one is looking:
// "chimney", "headframe", "castle", "mast". A tenth as large as it is to be, since nobody sees it from near.
Solid landmark(const std::string& kind);

void strut(Solid& s, vec3 a, vec3 b, float thick, const Paint& paint);  // a bar between two places
