#pragma once
#include "tools/models/Recipes.h"

class Photo;

// The lobby's stage: the parked tank's pool of light, and round it a hangar in the evening, out of focus.
void makeStage(const std::string& name, const Json& plan, const Ship& ship);

// The same hangar for a photo that looks along x to its gate, or into the `workshop`. The tank's place is 11
// m before the middle.
void addStage(Photo& photo, bool workshop);
