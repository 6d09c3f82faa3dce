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
// Copies share them until one is modified. The client's own pictures may have several pixels per layout unit,
// so that they stay sharp on high-resolution screens. Downloaded pictures have one.
class Image {
public:
    Image() = default;  // no pixels: draws nothing
    Image(int width, int height);

    static std::optional<Image> decode(Span pngOrJpeg, bool premultiply = true);
    // Decodes on the runtime's worker. Calls `done` on a later turn of the event loop, in the order of the
    // calls, with nullopt for a damaged file.
    static void decodeLater(Bytes pngOrJpeg, bool premultiply,
                            std::function<void(std::optional<Image>)> done);
    Bytes png() const;

    int width() const;
    int height() const;
    bool empty() const { return width() == 0; }
    int density() const { return _pixels ? _pixels->density : 1; }  // pixels per layout unit
    void setDensity(int density);  // also applies to copies that share the pixels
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
    // Frees the pixels, also for copies that share them; nodes with this image then draw nothing.
    void release();

    struct Pixels {
        int width = 0, height = 0, density = 1;
        Bytes data;
        Revision revision;  // changes with the pixels
        Ref<void> kept;     // the textures that ScreenPainter has made from the pixels
    };
    const Ref<Pixels>& shared() const { return _pixels; }  // null without pixels

private:
    Ref<Pixels> _pixels;
};
