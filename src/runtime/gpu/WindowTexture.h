#pragma once
#include "runtime/gpu/GlName.h"

// Makes a texture with the pixel format of a window's memory. If its first row is the top one, a software
// renderer copies it to the window 20 times faster than a texture that has to be converted.
GlName makeWindowTexture(const GlContext& context, int width, int height);
