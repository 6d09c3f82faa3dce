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
// are premultiplied and stored as red, green, blue, alpha. The texture's colours are multiplied by them.
class Batch {
public:
    // The size is the window's, in pixels. If `intoTexture` is true, the top row is stored first, as in all
    // textures.
    void begin(const GlContext& context, int width, int height, bool intoTexture = false);
    void end();
    void flush();

    // `solid` turns off blending, for opaque pictures.
    void use(uint32_t texture, int width, int height, bool smooth, bool solid = false);
    void useNone() { use(0, 1, 1, _smooth); }  // draws without a texture, for plain colours

    // A range of pixels along one axis. What is drawn after a call of fade() becomes transparent towards both
    // ends of the range.
    struct Fading {
        int axis = 0;
        double from = 0, to = 0;
        double start = 0, end = 0;  // lengths of the fades at both ends; 0 for no fade
        explicit operator bool() const { return start > 0 || end > 0; }
        bool touches(const Box& drawn) const;
    };
    void fade(const Fading& fading) { _fading = fading; }
    const Fading& fading() const { return _fading; }

    void quad(const Corners& corners, const Box& texels, uint32_t colour);
    // Texture filtering may read beyond `texels`, up to `readable`.
    void quad(const Corners& corners, const Box& texels, const Box& readable, uint32_t colour);
    // The functions below draw plain colours. They read only the texture's first texel, so it must be white,
    // as on the shared pages of PictureCache.
    void plain(const Corners& corners, uint32_t colour) { quad(corners, {0, 0, 1, 1}, colour); }
    // A vertical gradient between two colours.
    void blend(const Corners& corners, uint32_t above, uint32_t below);
    void triangles(const glm::dmat3& matrix, const Shape::Outline& outline, uint32_t colour);
    // Overlapping triangles, to be drawn only into the stencil.
    void fan(const glm::dmat3& matrix, const std::vector<glm::dvec2>& points);
    void stroke(const glm::dmat3& matrix, const Shape::Outline& outline, double width, uint32_t colour);

private:
    struct Vertex {
        float x, y;
        float u, v;  // position in the texture, in texels
        // The texture is read only within these limits, in half texels: left, top, right, bottom.
        std::array<uint16_t, 4> clamp;
        uint32_t colour;
    };
    void open(const GlContext& context);
    void piece(const Corners& corners, const Box& texels, const Box& readable, uint32_t colour);
    uint32_t shown(uint32_t colour, glm::dvec2 at) const;
    uint32_t corner(glm::dvec2 at, uint32_t colour);
    void arc(const glm::dmat3& matrix, glm::dvec2 middle, glm::dvec2 from, double angle, uint32_t colour);

    GlName _program, _plainProgram, _array, _corners, _order;
    std::array<GlName, 2> _samplers;  // for nearest and linear filtering
    int _texel = -1;                  // location of the shader's uniform `texel`

    std::vector<Vertex> _vertices;
    std::vector<uint32_t> _indices;
    uint32_t _texture = 0;
    int _textureWidth = 1, _textureHeight = 1;
    bool _smooth = true, _solid = false;
    Fading _fading;
    std::vector<glm::dvec2> _points;  // scratch memory of stroke()
};
