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

// Pixels: premultiplied, blue, green, red, alpha in memory, row by row from the top. Copies share them until
// one is drawn on. Our own pictures may have several pixels for each unit of a node, so that they stay sharp
// on fine screens; everybody else's have one.
class Image {
public:
    Image() = default;  // no pixels: draws nothing
    Image(int width, int height);

    static std::optional<Image> decode(Span pngOrJpeg, bool premultiply = true);
    // On the runtime's worker; answers on a later turn in the order of asking, nothing for a damaged file.
    static void decodeLater(Bytes pngOrJpeg, bool premultiply,
                            std::function<void(std::optional<Image>)> done);
    Bytes png() const;

    int width() const;
    int height() const;
    bool empty() const { return width() == 0; }
    int density() const { return _pixels ? _pixels->density : 1; }  // pixels a unit, each way
    void setDensity(int density);                                   // for everybody who shares them
    Box units() const { return {0, 0, double(width()) / density(), double(height()) / density()}; }
    const uint8_t* pixels() const;    // width * 4 bytes a row
    uint8_t* edit();                  // makes the pixels this image's own first
    uint32_t at(int x, int y) const;  // 0xAARRGGBB, premultiplied

    void clear(const Box& area);
    void clear() { clear({0, 0, double(width()), double(height())}); }
    void paint(const std::function<void(cairo_t*)>& paint);
    void draw(Node& node, const glm::dmat3& matrix = glm::dmat3(1), bool smooth = true);
    void draw(const Image& image, const glm::dmat3& matrix = glm::dmat3(1), bool smooth = true);
    Image scaled(int width, int height, bool smooth) const;
    void release();  // for everybody who shares them: their nodes draw nothing any more

    struct Pixels {
        int width = 0, height = 0, density = 1;
        Bytes data;
        Revision revision;  // changes with the pixels
        Ref<void> kept;     // what the screen's painter keeps for them
    };
    const Ref<Pixels>& shared() const { return _pixels; }  // null without pixels

private:
    Ref<Pixels> _pixels;
};
