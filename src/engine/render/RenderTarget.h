#pragma once
#include <cstdint>

#include "runtime/base/Ref.h"

class TextureResource;

// A texture that a pass renders into instead of the back buffer. It is cleared whenever the renderer switches
// to it from another target.
struct RenderTarget {
    int width = 0, height = 0;
    Ref<TextureResource> texture;
    uint32_t backgroundColor = 0;  // 0xRRGGBBAA
    int samples = 0;               // samples per pixel, for anti-aliasing
};
