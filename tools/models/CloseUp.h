#pragma once
#include "Texture.h"

// What covers the ground. Its colours say so in their alpha, and in between is some of both.
constexpr float Turf = 0, Earth = 1 / 3.f, Stone = 2 / 3.f, Smooth = 1;
enum class Paving { Slabs, Setts, Rock };  // a map has one kind of stone

// What one sees of it from near: turf in red, earth in green and stone in blue. Each lightens and darkens the
// ground's colours, and half of it changes nothing. The alpha is how far stone stands out of the earth. `sun`
// is the way to it.
Texture closeUp(Paving paving, vec2 sun);
vec3 seenFromNear(vec4 color, vec4 closeUp);  // as the game's shader does

constexpr float CloseUpSize = 14;  // in metres, after which it goes on without a seam

// Laid across the field, and symmetrical about its middle, so that no road has a joint along its line.
struct Slab {
    glm::ivec2 cell;
    vec2 joint;  // how far the nearest two are
    vec2 in;     // how far into it, from -1 to 1
};
Slab slabAt(vec2 place);

// From 0 to 1, always the same for a cell of a grid.
float chance(glm::ivec2 cell, uint32_t seed);
