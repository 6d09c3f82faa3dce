/*
 * Paints images, shapes and drawings on a cairo canvas, using the painter's current matrix and
 * alpha. The painting functions save the canvas, set the matrix, paint and restore it, so that no
 * setting leaks into the next call. Masks are the exception: pushMask() leaves the canvas saved,
 * and popMask() restores it, so the calls have to be paired and nested.
 */
#include "runtime/display/CairoPainter.h"

#include <cairo.h>

#include <algorithm>

#include "runtime/display/Shape.h"

namespace {

// Both libraries store the columns one after another; cairo leaves out the constant last row. The
// matrix replaces the canvas's own, which is why the constructor reads that one as its starting
// value.
void setMatrix(cairo_t* canvas, const glm::dmat3& m) {
    const cairo_matrix_t matrix{m[0][0], m[0][1], m[1][0], m[1][1], m[2][0], m[2][1]};
    cairo_set_matrix(canvas, &matrix);
}

void addPath(cairo_t* canvas, const std::vector<Shape::Segment>& path) {
    for (const auto& [kind, a, b, to] : path) {
        switch (kind) {
            case Shape::Segment::Kind::Move:
                cairo_move_to(canvas, to.x, to.y);
                break;
            case Shape::Segment::Kind::Line:
                cairo_line_to(canvas, to.x, to.y);
                break;
            case Shape::Segment::Kind::Cubic:
                cairo_curve_to(canvas, a.x, a.y, b.x, b.y, to.x, to.y);
                break;
            case Shape::Segment::Kind::Close:
                cairo_close_path(canvas);
                break;
        }
    }
}

// Multiplies a copy, so the caller's image stays as it is. The tint's lowest byte applies to the
// first byte of each pixel, and alpha is kept. Adding 127 rounds to the nearest value: 200 * 127 /
// 255 is 99.6 and gives 100.
Image tinted(const Image& image, uint32_t tint) {
    Image copy = image;
    uint8_t* pixels = copy.edit();
    for (size_t i = 0; i < size_t{4} * copy.width() * copy.height(); ++i) {
        const uint32_t part = i % 4 == 3 ? 255 : tint >> (8 * (i % 4)) & 255;
        pixels[i] = static_cast<uint8_t>((pixels[i] * part + 127) / 255);
    }
    return copy;
}

}  // namespace

void setColour(cairo_t* canvas, uint32_t rgb, double alpha) {
    cairo_set_source_rgba(canvas, (rgb >> 16 & 255) / 255.0, (rgb >> 8 & 255) / 255.0, (rgb & 255) / 255.0,
                          alpha);
}

CairoPainter::CairoPainter(cairo_t* canvas) : _canvas(canvas) {
    cairo_matrix_t m;
    cairo_get_matrix(canvas, &m);
    _matrix = {m.xx, m.yx, 0, m.xy, m.yy, 0, m.x0, m.y0, 1};
}

void CairoPainter::image(const Image& image, const Box& source, const Box& target, uint32_t tint,
                         bool smooth) {
    if (image.empty() || source.empty() || target.empty()) return;
    // The surfaces below use these pixels without copying them, so `shown` has to live until both
    // are destroyed.
    const Image shown = (tint & 0xFFFFFF) == 0xFFFFFF ? image : tinted(image, tint);
    cairo_surface_t* whole =
        cairo_image_surface_create_for_data(const_cast<uint8_t*>(shown.pixels()), CAIRO_FORMAT_ARGB32,
                                            shown.width(), shown.height(), shown.width() * 4);
    cairo_surface_t* part =
        cairo_surface_create_for_rectangle(whole, source.x, source.y, source.width, source.height);
    cairo_save(_canvas);
    setMatrix(_canvas, _matrix);
    // The padded source has no end, so the clip confines it to the target.
    cairo_rectangle(_canvas, target.x, target.y, target.width, target.height);
    cairo_clip(_canvas);
    cairo_translate(_canvas, target.x, target.y);
    cairo_scale(_canvas, target.width / source.width, target.height / source.height);
    cairo_set_source_surface(_canvas, part, 0, 0);
    // At the border, the smooth filter repeats the edge pixels instead of mixing in transparency.
    cairo_pattern_set_extend(cairo_get_source(_canvas), CAIRO_EXTEND_PAD);
    cairo_pattern_set_filter(cairo_get_source(_canvas), smooth ? CAIRO_FILTER_GOOD : CAIRO_FILTER_NEAREST);
    cairo_paint_with_alpha(_canvas, _alpha);
    cairo_restore(_canvas);
    cairo_surface_destroy(part);
    cairo_surface_destroy(whole);
}

void CairoPainter::shape(const Shape& shape) {
    cairo_save(_canvas);
    setMatrix(_canvas, _matrix);
    cairo_set_line_cap(_canvas, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(_canvas, CAIRO_LINE_JOIN_ROUND);
    for (const auto& part : shape.parts()) {
        cairo_new_path(_canvas);
        addPath(_canvas, part.path);
        if (part.fill) {
            setColour(_canvas, part.fill->rgb, part.fill->alpha * _alpha);
            // Keeps the path, since the stroke follows the same one.
            cairo_fill_preserve(_canvas);
        }
        if (part.stroke) {
            setColour(_canvas, part.stroke->rgb, part.stroke->alpha * _alpha);
            // Thin lines are widened: if scale() is 2, a width of 0.2 becomes 0.5.
            cairo_set_line_width(_canvas, std::max(part.width, 1 / scale()));
            cairo_stroke_preserve(_canvas);
        }
    }
    // The path isn't part of what cairo_restore() resets, so it is cleared here.
    cairo_new_path(_canvas);
    cairo_restore(_canvas);
}

void CairoPainter::cachedDrawing(CachedDrawing&, const Box&, const std::function<void(cairo_t*)>& paint) {
    cairo_save(_canvas);
    setMatrix(_canvas, _matrix);
    // A translucent drawing is first painted as a group, so that its overlapping parts fade as one
    // picture and don't show through each other.
    if (_alpha < 1) cairo_push_group(_canvas);
    paint(_canvas);
    if (_alpha < 1) {
        cairo_pop_group_to_source(_canvas);
        cairo_paint_with_alpha(_canvas, _alpha);
    }
    cairo_restore(_canvas);
}

void CairoPainter::pushMask(const Shape& mask, const glm::dmat3& matrix) {
    cairo_save(_canvas);
    setMatrix(_canvas, matrix);
    cairo_new_path(_canvas);
    // The filled parts form one path, so the mask is their union under cairo's fill rule. The clip
    // intersects with the one before, so nested masks narrow each other. A mask without filled
    // parts hides everything.
    for (const auto& part : mask.parts()) {
        if (part.fill) addPath(_canvas, part.path);
    }
    cairo_clip(_canvas);
}

void CairoPainter::popMask() { cairo_restore(_canvas); }
