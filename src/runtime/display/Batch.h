#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "runtime/display/Shape.h"
#include "runtime/gpu/GlName.h"

// The corners of a rectangle, clockwise from the top left one, after a transform.
using Corners = std::array<glm::dvec2, 4>;
Corners corners(const glm::dmat3& matrix, const Box& box);

// Collects triangles with the same texture into one draw call. Positions are pixels of the window. Colours
// are premultiplied, in memory as red, green, blue, alpha, and multiply the texture's.
class Batch {
public:
    // The size is the window's, in pixels. In a texture the top row comes first.
    void begin(const GlContext& context, int width, int height, bool intoTexture = false);
    void end();
    void flush();

    // `solid`: opaque, so drawn without blending.
    void use(uint32_t texture, int width, int height, bool smooth, bool solid = false);
    void useNone() { use(0, 1, 1, _smooth); }  // for plain colours only

    // Makes everything drawn from now on fade out towards both ends of a range, in pixels along one axis. No
    // fading if both lengths are 0.
    struct Fading {
        int axis = 0;
        double from = 0, to = 0;
        double start = 0, end = 0;  // length of the fade at each end
        explicit operator bool() const { return start > 0 || end > 0; }
        bool touches(const Box& drawn) const;
    };
    void fade(const Fading& fading) { _fading = fading; }
    const Fading& fading() const { return _fading; }

    void quad(const Corners& corners, const Box& texels, uint32_t colour);
    // Texture filtering may read beyond `texels`, up to `readable`.
    void quad(const Corners& corners, const Box& texels, const Box& readable, uint32_t colour);
    // The functions below use only the texture's first texel, which shared pages keep white for them.
    void plain(const Corners& corners, uint32_t colour) { quad(corners, {0, 0, 1, 1}, colour); }
    // A gradient from the first side to the opposite one.
    void blend(const Corners& corners, uint32_t above, uint32_t below);
    void triangles(const glm::dmat3& matrix, const Shape::Outline& outline, uint32_t colour);
    void fan(const glm::dmat3& matrix, const std::vector<glm::dvec2>& points);  // for the stencil only
    void stroke(const glm::dmat3& matrix, const Shape::Outline& outline, double width, uint32_t colour);

private:
    struct Vertex {
        float x, y;
        float u, v;                     // texels
        std::array<uint16_t, 4> clamp;  // limits in half texels: left, top, right, bottom
        uint32_t colour;
    };
    void open(const GlContext& context);
    void piece(const Corners& corners, const Box& texels, const Box& readable, uint32_t colour);
    uint32_t shown(uint32_t colour, glm::dvec2 at) const;
    uint32_t corner(glm::dvec2 at, uint32_t colour);
    void arc(const glm::dmat3& matrix, glm::dvec2 middle, glm::dvec2 from, double angle, uint32_t colour);

    GlName _program, _plainProgram, _array, _corners, _order;
    std::array<GlName, 2> _samplers;  // nearest and linear
    int _texel = -1;                  // the uniform's location

    std::vector<Vertex> _vertices;
    std::vector<uint32_t> _indices;
    uint32_t _texture = 0;
    int _textureWidth = 1, _textureHeight = 1;
    bool _smooth = true, _solid = false;
    Fading _fading;
    std::vector<glm::dvec2> _points;  // scratch memory of stroke()
};
