#pragma once
#include "ModelFile.h"
#include "Solid.h"
#include "Texture.h"

// What all battle maps share: a low warm sun from the side, and haze in the distance.
inline const vec3 sun = glm::normalize(vec3(-.25f, -.75f, .8f));
inline const vec3 grass = rgb(0x74804A), haze = rgb(0xA2AFB3);
inline const Paint turf{grass};

// What lies round a map, painted on a sphere.
ModelFile sky(Texture& picture);
