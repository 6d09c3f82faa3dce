#pragma once
#include <string>

#include "tools/models/Solid.h"
#include "tools/models/Texture.h"

// Goods are built in 3D and photographed, as crates are, for the pictures that show them large.
constexpr int GoodDensity = 3;  // pixels a unit of those pictures
constexpr uint32_t GoodGold = 0xF2B413;
const Texture& goodPicture(const std::string& name, uint32_t metal = GoodGold);
Solid goodSolid(const std::string& name);

// Where a sign stands on a good, as the picture shows it: a unit to its right, down, and out towards the eye,
// in units of the picture from its middle.
struct SignPlace {
    vec2 middle, right, down, out;
};
SignPlace signPlace(const std::string& name);
