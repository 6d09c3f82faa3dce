#pragma once
#include <vector>

#include "engine/render/Space.h"
#include "runtime/base/Bytes.h"

// A picture that is being painted, in display colours. The alpha is a separate value and not always the
// opacity, so the colour isn't multiplied by it.
struct Texture {
    int width, height;
    std::vector<vec4> pixels;

    Texture(int width, int height, vec4 color = vec4(0, 0, 0, 1))
        : width(width), height(height), pixels(size_t(width) * height, color) {}
    vec4& at(int x, int y) { return pixels[size_t(y) * width + x]; }
    Texture reduced(int by = 2) const;  // each pixel is the mean of `by` x `by` pixels
    Bytes png(bool alpha = false) const;
};
