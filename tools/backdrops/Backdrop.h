#pragma once
#include "tools/models/Recipes.h"

// A picture behind the bar of a loading, as an atlas of one frame.
void makeBackdrop(const std::string& name, const Json& plan, const Ship& ship);
