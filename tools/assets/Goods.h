#pragma once
#include <string>

#include "tools/models/Solid.h"
#include "tools/models/Texture.h"

constexpr int GoodDensity = 3;  // pixels per layout unit in the pictures of goods
constexpr uint32_t GoodGold = 0xF2B413;
// Renders a good, such as a diamond or a cup, from its 3D model.
const Texture& pictureOfGood(const std::string& name, uint32_t metal = GoodGold);
Solid solidOfGood(const std::string& name);

// Where an icon is drawn on a good: `middle` is the icon's centre, measured from the centre of the picture.
// The other vectors are steps of one layout unit, as seen in the picture: to the icon's right, down, and out
// of the good.
struct SignPlace {
    vec2 middle, right, down, out;
};
SignPlace signPlace(const std::string& name);
