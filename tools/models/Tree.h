#pragma once
#include "Foliage.h"

// The first three grow on the field; a burnt tree is little more than a trunk. Distant trees, poplars and
// firs are little more than an outline.
enum class Tree { Broad, Pine, Birch, Burnt, Far, Poplar, Fir };

// Adds a tree. On the field, no leaf is lower than `clear` metres; the trunk gets as long as that needs.
void grow(Foliage& plants, Tree kind, vec3 at, float height, float clear, Dice& dice);

// Adds a bush that hides what is within its radius.
void shrub(Foliage& plants, vec3 at, float radius, Dice& dice);
void undergrowth(Foliage& plants, vec3 at, float radius, Dice& dice);  // a ring of low boughs around a bush
void scrub(Foliage& plants, vec3 at, vec2 towards, Dice& dice);        // low, and visible only from one side
