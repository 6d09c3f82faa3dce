#pragma once
#include "tools/models/Recipes.h"

class RayTracedScene;

// Makes the lobby's stage: the light on the parked tank, and around it a hangar in the evening, out of focus.
void makeStage(const std::string& name, const Json& plan, const FileSink& ship);

// Adds the lobby's hangar to a scene whose camera looks along x to the gate, or into the `workshop`. The
// tank's place is at x = -11.
void addStage(RayTracedScene& scene, bool workshop);
