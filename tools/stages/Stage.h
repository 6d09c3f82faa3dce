#pragma once
#include "tools/models/Recipes.h"

// The lobby's stage: the parked tank's pool of light, and round it a hangar in the evening, out of focus.
void makeStage(const std::string& name, const Json& plan, const Ship& ship);
