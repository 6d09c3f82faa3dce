#pragma once
#include "tools/models/Recipes.h"
#include "tools/models/Texture.h"

Texture paintBackdrop(const Json& plan);
// In another size, without the part below a loading's bar.
Texture paintBackdrop(const Json& plan, vec2 pixels);

// What lies behind the bar of a loading or the result of a battle: an atlas with one frame, or with one for
// each of the plan's `pictures`, which are equally large.
void makeBackdrop(const std::string& name, const Json& plan, const Ship& ship);
