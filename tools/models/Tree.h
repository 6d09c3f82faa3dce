#pragma once
#include "Foliage.h"

// Broad, pine and birch trees grow on the field, and burnt ones, which are little more than a trunk. The
// others are seen from afar and are little more than an outline.
enum class Tree { Broad, Pine, Birch, Burnt, Far, Poplar, Fir };

// Adds a tree. On the field, its leaves begin at least `clear` metres above the ground; if necessary, the
// trunk gets longer.
void grow(Foliage& plants, Tree kind, vec3 at, float height, float clear, Dice& dice);

// Adds a bush that hides what is within its radius.
void shrub(Foliage& plants, vec3 at, float radius, Dice& dice);
void undergrowth(Foliage& plants, vec3 at, float radius, Dice& dice);  // a ring of low boughs around a bush
void scrub(Foliage& plants, vec3 at, vec2 towards, Dice& dice);        // low, and visible only from one side
