#pragma once
#include "Foliage.h"

// Broad ones have a forked trunk under a crown of lumps; a poplar is tall and narrow; of a burnt one little
// more than the trunk is left.
enum class Tree { Broad, Poplar, Burnt };

// No leaf hangs lower than `clear` metres, for which the trunk grows as needed. A fine one is seen from near.
void grow(Foliage& plants, Tree kind, vec3 at, float height, float clear, bool fine, Dice& dice);

// One that hides what is within its radius.
void shrub(Foliage& plants, vec3 at, float radius, Dice& dice);
