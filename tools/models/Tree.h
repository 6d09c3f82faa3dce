#pragma once
#include "Foliage.h"

// Broad ones have a forked trunk under a crown of lumps, and far ones little but their outline; a poplar is
// tall, narrow and far, too; of a burnt one little more than the trunk is left.
enum class Tree { Broad, Far, Poplar, Burnt };

// No leaf of a broad one hangs lower than `clear` metres, for which the trunk grows as needed.
void grow(Foliage& plants, Tree kind, vec3 at, float height, float clear, Dice& dice);

// One that hides what is within its radius.
void shrub(Foliage& plants, vec3 at, float radius, Dice& dice);
void undergrowth(Foliage& plants, vec3 at, float radius, Dice& dice);  // rings of boughs round it
void scrub(Foliage& plants, vec3 at, vec2 towards, Dice& dice);        // low, and seen only from one side
