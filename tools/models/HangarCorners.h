#pragma once
#include "Solid.h"

// What stands in the hangar's four corners, out of focus and out of the camera's way: a tank under its cover,
// an engine on a hoist, a fuel trailer, and a turret on its stand.
Solid hangarCorners();
