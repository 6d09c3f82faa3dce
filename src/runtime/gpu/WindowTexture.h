#pragma once
#include "runtime/gpu/GlName.h"

// Makes a texture with the pixel format of a window's memory. A software renderer copies it to the window
// 20 times faster than other textures, provided that its first row is the top one.
GlName makeWindowTexture(const GlContext& context, int width, int height);
