#pragma once
#include "engine/render/Space.h"

// Light adds up only while it is linear. Paints, textures and pictures hold colours as one sees them.
vec3 linear(vec3 seen);
// Light as one sees it: like on film, shade keeps its colour and what is bright does not burn out.
vec3 film(vec3 light);
