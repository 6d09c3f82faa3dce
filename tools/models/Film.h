#pragma once
#include "engine/render/Space.h"

// Converts a display colour to linear light. Paints, textures and pictures have display colours, but only
// linear light can be added up.
vec3 linear(vec3 seen);
// Converts linear light to a display colour. As on photographic film, dark parts keep their colour, and
// bright parts don't turn white.
vec3 film(vec3 light);
