#pragma once
#include <optional>
#include <vector>

#include "runtime/gpu/GpuDevice.h"

// A picture in ETC2 compression, which the GPU reads without unpacking. The file, by offset:
//
//     0  "ATF"
//     6  the format: 3 for RGB, 5 for RGBA
//     7  log2 of the width
//     8  log2 of the height
//     9  number of mipmap levels, the largest first
//    10  each level: its size (32 bits, little-endian), its blocks
struct CompressedImage {
    GpuFormat format;
    int width, height;
    std::vector<Span> levels;  // these point into the bytes given to read()

    static std::optional<CompressedImage> read(Span bytes);  // nullopt if damaged
};
