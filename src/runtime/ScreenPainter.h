#pragma once
#include <array>
#include <vector>

#include "runtime/Atlas.h"
#include "runtime/Painter.h"
#include "runtime/Shape.h"

class Window;

// Draws the 3D picture and the display list over it into the window's framebuffer. It changes GL state
// freely: whoever else draws in this context must set its own again afterwards.
class ScreenPainter : public Painter {
public:
    explicit ScreenPainter(Window& window);
    ~ScreenPainter() override;

    // The picture is a texture whose first row is its top, 0 for none. The caller swaps.
    void draw(NodeGroup& root, uint32_t picture = 0);
    Image read();  // what has been drawn, before the swap

    void image(const Image& image, const Box& source, const Box& target, uint32_t tint, bool smooth) override;
    void shape(const Shape& shape) override;
    void kept(KeptPicture& picture, const Box& area, const std::function<void(cairo_t*)>& paint) override;

protected:
    void pushMask(const Shape& mask, const glm::dmat3& matrix) override;
    void popMask() override;

private:
    struct Vertex {
        float x, y;                     // pixels
        float u, v;                     // texels
        std::array<uint16_t, 4> clamp;  // the texels that may show, in halves: left, top, right, bottom
        uint32_t colour;                // multiplies, premultiplied: red, green, blue, alpha in memory
    };
    struct Area {  // of the window, in whole pixels
        int left, top, right, bottom;
        bool empty() const { return left >= right || top >= bottom; }
        bool holds(const Box& box) const;
        bool meets(const Box& box) const;
        friend bool operator==(const Area&, const Area&) = default;
    };
    struct Mask {
        Area before;
        bool stencil;
    };
    using Corners = std::array<glm::dvec2, 4>;  // from the top left clockwise, in pixels

    void open();
    void begin();
    void flush();
    void scissor(const Area& area);
    void use(uint32_t texture, int width, int height, bool smooth);
    void use(const Atlas::Page& page, bool smooth);
    void usePlain();  // for plain colours
    void useClip(const Box& drawn);

    void quad(const Corners& corners, const Box& texels, uint32_t colour);
    uint32_t corner(glm::dvec2 at, uint32_t colour);
    void plain(const Corners& corners, uint32_t colour);
    void fan(const std::vector<glm::dvec2>& points, uint32_t colour);
    void arc(glm::dvec2 middle, glm::dvec2 from, double angle, uint32_t colour);
    void stroke(const Shape::Outline& outline, double reach, uint32_t colour);

    // What is gathered in between marks the stencil only.
    void beginMarks(bool windings);
    void endMarks();
    void markFill(const Shape::Part& part, const std::vector<Shape::Outline>& outlines);
    void fillMarked(const Box& area, uint32_t colour);
    void keepToMasks();

    Window& _window;
    Atlas _atlas;
    uint32_t _generation = 0;  // of the context that the names below belong to
    uint32_t _program = 0, _vertices = 0, _buffers[2]{}, _samplers[2]{};
    int _size = -1, _texel = -1;  // places of the program's constants

    std::vector<Vertex> _corners;
    std::vector<uint32_t> _indices;
    std::vector<glm::dvec2> _points;  // of the stroke in work
    uint32_t _texture = 0;
    int _textureWidth = 0, _textureHeight = 0;
    bool _smooth = true, _hasDot = false;
    Area _screen{}, _clip{}, _scissor{};
    int _depth = 0;  // masks in the stencil
    std::vector<Mask> _masks;
};
