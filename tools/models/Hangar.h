#pragma once
#include "Atlas.h"

// The hangar, for the lobby's stage and for photos of it: x is forward, y to the left, in metres.
Solid hangarWalls();  // with all that stands at them
vec3 hangarColor(const Atlas::Spot& spot);
vec3 hangarGlow(const Atlas::Spot& spot);  // the light of its tubes, and of the evening behind its door
// Of the floor; lines fade over `soft` metres.
vec3 hangarFloor(vec2 at, float soft);
float underTank(vec2 at);  // how much light its shadow leaves
