/*
 * Shrinks float images by averaging blocks of pixels and encodes them as 8-bit PNG data in memory.
 */
#include "Texture.h"

#include <png.h>

#include <algorithm>
#include <cmath>

#include "runtime/base/Error.h"

Texture Texture::reduced(int by) const {
    Texture small(width / by, height / by, vec4(0));
    // Columns and rows that don't fill a whole block are dropped: width 10 reduced by 4 gives 2,
    // ignoring columns 8 and 9.
    for (int y = 0; y < by * small.height; ++y) {
        for (int x = 0; x < by * small.width; ++x)
            small.at(x / by, y / by) += pixels[size_t(y) * width + x] / float(by * by);
    }
    return small;
}

Bytes Texture::png(bool alpha) const {
    const int channels = alpha ? 4 : 3;
    Bytes raw;
    raw.reserve(pixels.size() * channels);
    for (const vec4& pixel : pixels) {
        // Clamping keeps each value within a byte; 0.5 becomes 127.5, rounded to 128.
        for (int i = 0; i < channels; ++i) raw.push_back(std::lround(255 * std::clamp(pixel[i], 0.f, 1.f)));
    }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = width;
    image.height = height;
    image.format = alpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
    // This is an upper bound; the write call replaces it with the actual length, to which the
    // buffer is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    Bytes file(size);
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, raw.data(), 0, nullptr))
        throw Error(image.message);
    file.resize(size);
    return file;
}
