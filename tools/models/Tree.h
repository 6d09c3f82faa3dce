#pragma once
#include "Foliage.h"

// The first three stand on the field; of a burnt one little more than the trunk is left. Far ones, poplars
// and firs are little but their outline.
enum class Tree { Broad, Pine, Birch, Burnt, Far, Poplar, Fir };

// No leaf of one on the field hangs lower than `clear` metres, for which the trunk grows as needed.
void grow(Foliage& plants, Tree kind, vec3 at, float height, float clear, Dice& dice);

// One that hides what is within its radius.
void shrub(Foliage& plants, vec3 at, float radius, Dice& dice);
void undergrowth(Foliage& plants, vec3 at, float radius, Dice& dice);  // a ring of low boughs round it
void scrub(Foliage& plants, vec3 at, vec2 towards, Dice& dice);        // low, and seen only from one side
