#pragma once
#include <string>

#include "tools/models/Solid.h"
#include "tools/models/Texture.h"

// Goods are 3D models. They are rendered, like crates, for the pictures that show them large.
constexpr int GoodDensity = 3;  // pixels per unit in those pictures
constexpr uint32_t GoodGold = 0xF2B413;
const Texture& pictureOfGood(const std::string& name, uint32_t metal = GoodGold);
Solid solidOfGood(const std::string& name);

// The place of a sign on a good, in units of the picture from its centre: the sign's position, and the
// vectors of one unit to its right, down, and towards the viewer.
struct SignPlace {
    vec2 middle, right, down, out;
};
SignPlace signPlace(const std::string& name);
