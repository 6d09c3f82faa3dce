#pragma once
#include "Texture.h"

// What one sees of the ground from near, in grey, which lightens and darkens its colours as a light map does:
// half grey changes nothing. It goes on without a seam. `grown` is how much of it is grass, `stony` how many
// pebbles lie there, both from 0 to 1; `sun` is the way to it.
Texture closeUp(float grown, float stony, vec2 sun);

// In metres. Most look along the field and see the ground foreshortened, so it is sharper across.
constexpr vec2 CloseUpSize(7, 14);
