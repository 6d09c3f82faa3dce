#pragma once
#include "Solid.h"

// The floor of the hangar, for the lobby's stage and for rendered pictures of it. x is forward, y to the
// left, in metres.
vec3 hangarFloor(vec2 at, float soft);  // lines fade over `soft` metres
float tankShadow(vec2 at);              // how much light the shadow of a tank leaves
