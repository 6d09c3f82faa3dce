#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "runtime/display/Shape.h"
#include "runtime/gpu/GlName.h"

// The corners of a rectangle from the top left clockwise, wherever it has been moved and turned to.
using Corners = std::array<glm::dvec2, 4>;
Corners corners(const glm::dmat3& matrix, const Box& box);

// Gathers triangles and gives them to the GPU at once, as long as they show the same texture. Places are
// pixels of the window; colours are premultiplied, red, green, blue, alpha in memory, and multiply the
// texture's.
class Batch {
public:
    // The size is the window's, in pixels. Into a texture the highest row goes first.
    void begin(const GlContext& context, int width, int height, bool intoTexture = false);
    void end();
    void flush();

    // What is `solid` hides all that lies below it.
    void use(uint32_t texture, int width, int height, bool smooth, bool solid = false);
    void useNone() { use(0, 1, 1, _smooth); }  // for plain colours alone

    // From now on what is shown fades out towards both ends of a stretch, here in pixels. Without lengths it
    // doesn't.
    struct Fading {
        int axis = 0;
        double from = 0, to = 0;
        double start = 0, end = 0;  // how long each end is
        explicit operator bool() const { return start > 0 || end > 0; }
        bool touches(const Box& drawn) const;
    };
    void fade(const Fading& fading) { _fading = fading; }
    const Fading& fading() const { return _fading; }

    void quad(const Corners& corners, const Box& texels, uint32_t colour);
    // Smoothing may reach beyond the texels, as far as `readable`.
    void quad(const Corners& corners, const Box& texels, const Box& readable, uint32_t colour);
    // These show the first texel alone, which shared pages keep white for them.
    void plain(const Corners& corners, uint32_t colour) { quad(corners, {0, 0, 1, 1}, colour); }
    // From one colour at the first side to another at the opposite one.
    void blend(const Corners& corners, uint32_t above, uint32_t below);
    void triangles(const glm::dmat3& matrix, const Shape::Outline& outline, uint32_t colour);
    void fan(const glm::dmat3& matrix, const std::vector<glm::dvec2>& points);  // for marks alone
    void stroke(const glm::dmat3& matrix, const Shape::Outline& outline, double width, uint32_t colour);

private:
    struct Vertex {
        float x, y;
        float u, v;                     // texels
        std::array<uint16_t, 4> clamp;  // the texels that may show, in halves: left, top, right, bottom
        uint32_t colour;
    };
    void open(const GlContext& context);
    void piece(const Corners& corners, const Box& texels, const Box& readable, uint32_t colour);
    uint32_t shown(uint32_t colour, glm::dvec2 at) const;
    uint32_t corner(glm::dvec2 at, uint32_t colour);
    void arc(const glm::dmat3& matrix, glm::dvec2 middle, glm::dvec2 from, double angle, uint32_t colour);

    GlName _program, _plainProgram, _array, _corners, _order;
    std::array<GlName, 2> _samplers;  // sharp and smooth
    int _texel = -1;                  // place of the program's constant

    std::vector<Vertex> _vertices;
    std::vector<uint32_t> _indices;
    uint32_t _texture = 0;
    int _textureWidth = 1, _textureHeight = 1;
    bool _smooth = true, _solid = false;
    Fading _fading;
    std::vector<glm::dvec2> _points;  // of the stroke in work
};
