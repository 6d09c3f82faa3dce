#pragma once
#include "tools/models/Recipes.h"
#include "tools/models/Texture.h"

Texture paintBackdrop(const Json& plan);
// Paints a backdrop of the given size for a page without a loading bar.
Texture paintBackdrop(const Json& plan, vec2 pixels);

// Makes the background of a loading screen or of a battle's result: an atlas with one frame, or with one for
// each of the plan's `pictures`, which all have the same size.
void makeBackdrop(const std::string& name, const Json& plan, const FileSink& ship);
