#pragma once
#include <string>

#include "tools/models/Texture.h"

// What particles look like, in white: each effect gives its own colours. All fade out before their border,
// since they lie side by side in one texture.
constexpr int EffectPictureSize = 256;
Texture effectPicture(const std::string& name);
