#pragma once
#include <optional>
#include <vector>

#include "runtime/gpu/GpuDevice.h"

// A picture in the card's own compression (ETC2), which it reads without unpacking:
//
//     0  "ATF"            7  log2 of the width    9  how many levels are stored, the largest first
//     6  3 RGB, 5 RGBA    8  log2 of the height  10  each level: its size (32 bits, little-endian), its
//     blocks
struct CompressedImage {
    GpuFormat format;
    int width, height;
    std::vector<Span> levels;  // inside the bytes it was read from

    static std::optional<CompressedImage> read(Span bytes);  // nothing for a damaged file
};
