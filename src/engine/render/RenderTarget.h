#pragma once
#include <cstdint>

#include "runtime/base/Ref.h"

class TextureResource;

// What a pass draws into instead of the back buffer. It is cleared whenever another target was drawn into
// before.
struct RenderTarget {
    int width = 0, height = 0;
    Ref<TextureResource> texture;
    uint32_t backgroundColor = 0;  // 0xRRGGBBAA
    int samples = 0;               // of a pixel, for smooth edges
};
