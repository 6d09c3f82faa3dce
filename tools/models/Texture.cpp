#include "Texture.h"

#include <cairo.h>
#include <png.h>

#include <algorithm>
#include <cmath>

#include "runtime/Error.h"
#include "runtime/Image.h"

vec4 Texture::sample(vec2 uv) const {
    if (uv.x < 0 || uv.y < 0 || uv.x >= 1 || uv.y >= 1) return vec4(0);
    return pixels[size_t(uv.y * height) * width + size_t(uv.x * width)];
}

// Running means along the rows, then the columns.
void Texture::blur(int radius) {
    const auto run = [&](int lines, int length, int line, int step) {
        std::vector<vec4> source(length);
        const auto at = [&](int k) { return source[std::clamp(k, 0, length - 1)]; };
        for (int i = 0; i < lines; ++i) {
            vec4* first = &pixels[size_t(i) * line];
            for (int k = 0; k < length; ++k) source[k] = first[size_t(k) * step];
            vec4 sum(0);
            for (int k = -radius; k <= radius; ++k) sum += at(k);
            for (int k = 0; k < length; ++k) {
                first[size_t(k) * step] = sum / float(2 * radius + 1);
                sum += at(k + radius + 1) - at(k - radius);
            }
        }
    };
    run(height, width, width, 1);
    run(width, height, 1, width);
}

Bytes Texture::png(bool alpha) const {
    const int channels = alpha ? 4 : 3;
    Bytes raw;
    raw.reserve(pixels.size() * channels);
    for (const vec4& pixel : pixels) {
        for (int i = 0; i < channels; ++i) raw.push_back(std::lround(255 * std::clamp(pixel[i], 0.f, 1.f)));
    }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = width;
    image.height = height;
    image.format = alpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    Bytes file(size);
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, raw.data(), 0, nullptr))
        throw Error(image.message);
    file.resize(size);
    return file;
}

Texture Texture::lettering(const std::string& text, int width, int height) {
    Image image(width, height);
    image.paint([&](cairo_t* cairo) {
        cairo_select_font_face(cairo, "Bebas Neue", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_BOLD);
        cairo_set_font_size(cairo, height * 1.3);
        cairo_text_extents_t extents;
        cairo_text_extents(cairo, text.c_str(), &extents);
        cairo_move_to(cairo, (width - extents.width) / 2 - extents.x_bearing,
                      (height - extents.height) / 2 - extents.y_bearing);
        cairo_set_source_rgb(cairo, 1, 1, 1);
        cairo_show_text(cairo, text.c_str());
    });
    Texture result(width, height);
    for (size_t i = 0; i < result.pixels.size(); ++i)
        result.pixels[i] = vec4(image.pixels()[4 * i + 3] / 255.f);
    return result;
}
