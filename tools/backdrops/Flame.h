#pragma once
#include "engine/render/Space.h"

// The muzzle flash of a gun: white-hot gas inside, and tongues that get more ragged with the distance.
struct Flame {
    vec3 muzzle, way;  // position of the muzzle, and direction of the shot
    float reach;       // length of the flame in metres

    // Returns the light of the flame as seen from `eye` in a direction, up to a distance. The alpha is the
    // share of the background that remains visible.
    vec4 seen(vec3 eye, vec3 toward, float distance) const;
};
