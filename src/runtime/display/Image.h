#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include <glm/mat3x3.hpp>

#include "runtime/base/Bytes.h"
#include "runtime/base/Revision.h"
#include "runtime/display/Node.h"

typedef struct _cairo cairo_t;

// A picture. Its pixels are premultiplied, in memory as blue, green, red, alpha, row by row from the top.
// Copies share them until one is modified. Our own pictures may have several pixels per unit, so that they
// stay sharp on high-resolution screens; all others have one.
class Image {
public:
    Image() = default;  // no pixels: draws nothing
    Image(int width, int height);

    static std::optional<Image> decode(Span pngOrJpeg, bool premultiply = true);
    // Decodes on the runtime's worker. Calls `done` on a later turn, in the order of the calls, with nullopt
    // for a damaged file.
    static void decodeLater(Bytes pngOrJpeg, bool premultiply,
                            std::function<void(std::optional<Image>)> done);
    Bytes png() const;

    int width() const;
    int height() const;
    bool empty() const { return width() == 0; }
    int density() const { return _pixels ? _pixels->density : 1; }  // pixels per unit, in each direction
    void setDensity(int density);                                   // also for copies that share the pixels
    Box units() const { return {0, 0, double(width()) / density(), double(height()) / density()}; }
    const uint8_t* pixels() const;    // width * 4 bytes per row
    uint8_t* edit();                  // copies shared pixels first
    uint32_t at(int x, int y) const;  // 0xAARRGGBB, premultiplied

    void clear(const Box& area);
    void clear() { clear({0, 0, double(width()), double(height())}); }
    void paint(const std::function<void(cairo_t*)>& paint);
    void draw(Node& node, const glm::dmat3& matrix = glm::dmat3(1), bool smooth = true);
    void draw(const Image& image, const glm::dmat3& matrix = glm::dmat3(1), bool smooth = true);
    Image scaled(int width, int height, bool smooth) const;
    void release();  // also for copies that share the pixels: their nodes then draw nothing

    struct Pixels {
        int width = 0, height = 0, density = 1;
        Bytes data;
        Revision revision;  // changes with the pixels
        Ref<void> kept;     // ScreenPainter's data for them
    };
    const Ref<Pixels>& shared() const { return _pixels; }  // null without pixels

private:
    Ref<Pixels> _pixels;
};
