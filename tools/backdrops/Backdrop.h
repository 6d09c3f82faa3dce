#pragma once
#include "tools/models/Recipes.h"
#include "tools/models/Texture.h"

Texture paintBackdrop(const Json& plan);
// The same on a card of the battle page, all of which is seen.
Texture paintCard(const Json& plan);

// What lies behind the bar of a loading or the result of a battle: an atlas with one frame, or with one for
// each of the plan's `pictures`, which are equally large.
void makeBackdrop(const std::string& name, const Json& plan, const Ship& ship);
