#pragma once
#include <string>

#include "tools/models/Texture.h"

// Goods are built in 3D and photographed, as crates are, for the pictures that show them large.
constexpr int GoodDensity = 3;  // pixels a unit of those pictures
constexpr uint32_t GoodGold = 0xF2B413;
const Texture& goodPicture(const std::string& name, uint32_t metal = GoodGold);
