#pragma once
#include <string>

#include "tools/models/Texture.h"

// Returns the picture of a particle, whose colours are multiplied by those of the effect. All pictures fade
// out before the border, since they lie side by side in one texture.
constexpr int EffectPictureSize = 256;
Texture effectPicture(const std::string& name);
