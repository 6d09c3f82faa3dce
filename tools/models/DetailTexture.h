#pragma once
#include "Texture.h"

// Kinds of ground, stored in the alpha of the ground's colours. Values in between are mixtures.
constexpr float Turf = 0, Earth = 1 / 3.f, Stone = 2 / 3.f, Smooth = 1;
enum class Paving { Slabs, Setts, Rock };  // the kind of stone on a map

// Returns the detail texture of the ground: turf in red, earth in green and stone in blue. Each channel makes
// the ground's colours lighter or darker; a value of one half changes nothing. The alpha is how far stone
// rises above the earth. `sun` is the direction to the sun.
Texture detailTexture(Paving paving, vec2 sun);
vec3 seenFromNear(vec4 color, vec4 detail);  // applies the texture as the game's shader does

constexpr float DetailSize = 14;  // width of the texture on the ground in metres; it repeats without a seam

// A slab of paving. No joint runs along the middle line of the field, where a map may have a road.
struct Slab {
    glm::ivec2 cell;
    vec2 joint;  // distances to the nearest joint on either axis
    vec2 in;     // place in the slab, from -1 to 1
};
Slab slabAt(vec2 place);

// Returns a random number from 0 to 1 that is always the same for a cell of a grid.
float chance(glm::ivec2 cell, uint32_t seed);
