/*
 * Paints a drawing into a separate Cairo group, lets each filter change the group's pixels in turn
 * and then paints the group on the canvas. Glow and shadow share underlay(), which blurs the
 * drawing's alpha and puts the result behind it. reach() calculates how far the result extends;
 * paintFiltered() cuts off whatever lies outside the area it is given.
 */
#include "runtime/display/Filters.h"

#include <cairo.h>

#include <glm/trigonometric.hpp>

namespace {

// The y axis points down, so the default distance 4 and angle 45 move the shadow by about 2.83 to
// the right and 2.83 down.
glm::dvec2 offset(const Shadow& shadow) {
    const double angle = glm::radians(shadow.angle);
    return {shadow.distance * std::cos(angle), shadow.distance * std::sin(angle)};
}

// A box filter reaches half its width to each side: with blurX 4, a box from 0 to 10 becomes one
// from -2 to 12.
Box spread(const Box& box, double blurX, double blurY, glm::dvec2 by = {0, 0}) {
    return {box.x - blurX / 2 + by.x, box.y - blurY / 2 + by.y, box.width + blurX, box.height + blurY};
}

// One channel of a picture.
struct Plane {
    int width, height;
    std::vector<float> values;
};

// Blurs every row with a box filter and transposes the plane, so that two calls blur both directions.
Plane blurRows(const Plane& from, double box) {
    Plane to{from.height, from.width, std::vector<float>(from.values.size())};
    // A box narrower than a pixel counts as one pixel, which leaves the values as they are and
    // avoids a division by 0.
    const double half = std::max(box, 1.0) / 2;
    // sums[x] is the total of the row's first x values, so the cost per pixel doesn't grow with
    // the box.
    std::vector<double> sums(from.width + 1);
    const auto sumUpTo = [&](double x) {
        // Positions outside the row are clamped while the divisor stays the full box, so
        // everything beyond the edge counts as 0. With box 2, the row 0, 255, 0 becomes 63.75,
        // 127.5, 63.75.
        const double inside = std::clamp(x, 0.0, double(from.width));
        const int whole = std::min(int(inside), from.width - 1);
        return sums[whole] + (sums[whole + 1] - sums[whole]) * (inside - whole);
    };
    for (int y = 0; y < from.height; ++y) {
        const float* row = &from.values[size_t(y) * from.width];
        for (int x = 0; x < from.width; ++x) sums[x + 1] = sums[x] + row[x];
        for (int x = 0; x < from.width; ++x) {
            to.values[size_t(x) * to.width + y] =
                static_cast<float>((sumUpTo(x + 0.5 + half) - sumUpTo(x + 0.5 - half)) / (2 * half));
        }
    }
    return to;
}

// The canvas's pixels, to which the filters are applied. Lengths are in pixels.
struct Pixels {
    int width, height, stride;
    uint8_t* data;
    glm::dvec2 scale;
    uint8_t* at(int x, int y) const { return data + size_t(y) * stride + 4 * x; }

    // Draws a glow or a shadow behind the picture: the picture's shape in one colour, blurred and moved by
    // `by`.
    void underlay(uint32_t rgb, double alpha, double strength, double blurX, double blurY,
                  glm::dvec2 by = {0, 0}) const {
        Plane shape{width, height, std::vector<float>(size_t(width) * height)};
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) shape.values[size_t(y) * width + x] = at(x, y)[3];
        }
        // The inner call blurs along x and transposes; the outer one blurs along y and turns the
        // plane back.
        shape = blurRows(blurRows(shape, blurX * scale.x), blurY * scale.y);
        const int dx = int(std::lround(by.x * scale.x)), dy = int(std::lround(by.y * scale.y));
        // The bounds keep both the pixel and its source, which lies dx and dy away, inside the
        // picture.
        for (int y = std::max(0, dy); y < std::min(height, height + dy); ++y) {
            for (int x = std::max(0, dx); x < std::min(width, width + dx); ++x) {
                uint8_t* pixel = at(x, y);
                const double cover =
                    std::min(shape.values[size_t(y - dy) * width + x - dx] * strength, 255.0);
                // Only what the picture leaves transparent is filled. With full cover and alpha 1,
                // a pixel of alpha 55 gets 200 more, and an opaque one stays unchanged.
                const double below = cover * alpha * (255 - pixel[3]) / (255 * 255);
                for (int k = 0; k < 4; ++k) {
                    const double part = k == 3 ? 255 : rgb >> (8 * k) & 255;
                    pixel[k] = static_cast<uint8_t>(std::min(pixel[k] + part * below + 0.5, 255.0));
                }
            }
        }
    }

    void apply(const Glow& glow) const {
        underlay(glow.rgb, glow.alpha, glow.strength, glow.blurX, glow.blurY);
    }
    void apply(const Shadow& shadow) const {
        underlay(shadow.rgb, shadow.alpha, 1, shadow.blurX, shadow.blurY, offset(shadow));
    }
    void apply(const Grey&) const {
        for (int y = 0; y < height; ++y) {
            for (uint8_t* pixel = at(0, y); pixel != at(width, y); pixel += 4) {
                // The weights of blue, green and red add up to 1. The result is limited to the
                // pixel's alpha, as colours multiplied by alpha can't exceed it.
                const double grey = 0.082 * pixel[0] + 0.6094 * pixel[1] + 0.3086 * pixel[2];
                pixel[0] = pixel[1] = pixel[2] = static_cast<uint8_t>(std::min(grey + 0.5, double(pixel[3])));
            }
        }
    }
};

}  // namespace

Box reach(const std::vector<Filter>& filters, const Box& ink) {
    Box area = ink;
    // Each filter sees the result of the one before, so a shadow after a glow must also make room
    // for the glow's shadow. The moved shadow may miss the drawing itself, hence the union.
    for (const Filter& filter : filters) {
        if (const auto* glow = std::get_if<Glow>(&filter)) area = spread(area, glow->blurX, glow->blurY);
        if (const auto* shadow = std::get_if<Shadow>(&filter)) {
            area = unite(area, spread(area, shadow->blurX, shadow->blurY, offset(*shadow)));
        }
    }
    return area;
}

void paintFiltered(cairo_t* canvas, const std::vector<Filter>& filters, const Box& area,
                   const std::function<void()>& paint) {
    cairo_save(canvas);
    // cairo_save() doesn't cover the path, so a leftover one would otherwise become part of the
    // clip. The caller's current path is lost.
    cairo_new_path(canvas);
    cairo_rectangle(canvas, area.x, area.y, area.width, area.height);
    cairo_clip(canvas);
    cairo_push_group(canvas);
    paint();
    cairo_surface_t* group = cairo_get_group_target(canvas);
    // Cairo must finish its drawing before the pixels are accessed directly, and must be told
    // afterwards that they changed.
    cairo_surface_flush(group);
    cairo_matrix_t m;
    // The lengths of the transformed unit vectors are the pixels per unit. They are read after
    // paint(), which must therefore leave the transform as it was.
    cairo_get_matrix(canvas, &m);
    const Pixels pixels{cairo_image_surface_get_width(group),
                        cairo_image_surface_get_height(group),
                        cairo_image_surface_get_stride(group),
                        cairo_image_surface_get_data(group),
                        {std::hypot(m.xx, m.yx), std::hypot(m.xy, m.yy)}};
    // There is no data if the group isn't an image surface; the drawing then appears without
    // filters.
    if (pixels.data) {
        for (const Filter& filter : filters) std::visit([&](const auto& f) { pixels.apply(f); }, filter);
    }
    cairo_surface_mark_dirty(group);
    cairo_pop_group_to_source(canvas);
    cairo_paint(canvas);
    cairo_restore(canvas);
}
