#pragma once
#include <vector>

#include "engine/render/Space.h"
#include "runtime/base/Bytes.h"

// A picture under the brush, in the colours that one sees. Its alpha is no transparency but a value of its
// own, so it is not multiplied into the colour.
struct Texture {
    int width, height;
    std::vector<vec4> pixels;

    Texture(int width, int height, vec4 color = vec4(0, 0, 0, 1))
        : width(width), height(height), pixels(size_t(width) * height, color) {}
    vec4& at(int x, int y) { return pixels[size_t(y) * width + x]; }
    Texture reduced(int by = 2) const;  // each pixel the mean of so many, both ways
    Bytes png(bool alpha = false) const;
};
