#pragma once
#include "engine/render/Space.h"

// What a gun throws out of its muzzle as it fires: white gas within, and tongues that tear as they get
// further.
struct Flame {
    vec3 muzzle, way;  // a direction
    float reach;       // metres

    // What is seen of it from `eye` in that direction, up to a distance: its light, and how much of what lies
    // behind it is left.
    vec4 seen(vec3 eye, vec3 toward, float distance) const;
};
