#pragma once
#include <string>

#include "tools/models/Texture.h"

// effectPicture() returns the picture of a particle. An effect multiplies the picture's colours by a colour
// of its own. All pictures fade out before their borders, since they lie side by side in one texture.
constexpr int EffectPictureSize = 256;
Texture effectPicture(const std::string& name);
