#pragma once
#include "runtime/gpu/GlName.h"

// A texture whose pixels lie as in a window's memory. Its first row on top, a processor copies it there in a
// twentieth of the time that it takes to convert another.
GlName makeWindowTexture(const GlContext& context, int width, int height);
