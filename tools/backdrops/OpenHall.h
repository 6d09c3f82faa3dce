#pragma once
#include "Photo.h"
#include "runtime/base/Json.h"

// A dark hall whose far side is open, and all its light comes from there. x is towards who looks, y to the
// right of the picture, in metres; a tank will stand in its middle, which throws its shadow here.
void addOpenHall(Photo& photo, const Json& plan);
