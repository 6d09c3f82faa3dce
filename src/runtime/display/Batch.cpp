/*
 * Turns quads, gradients, outlines and lines into triangles and sends them to OpenGL in as few
 * calls as it can. begin() creates the GL objects at the first call and sets the size, use()
 * selects the texture, the drawing functions append vertices and indices, and flush() uploads and
 * draws them. use() flushes when the texture, filter or blending changes, and end() draws the
 * rest. Points are transformed before they are stored, and a fade is worked into the colours of
 * the corners, so neither a new matrix nor a new fade needs a flush.
 */
#include "runtime/display/Batch.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstddef>

#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <glm/matrix.hpp>

#include "runtime/base/Error.h"

namespace {

// Maps pixels to the range from -1 to 1. With a height of 100, y = 0 lands at 1, the top. With
// -100, as begin() passes it for textures, y = 0 lands at -1, the row that is stored first. The
// limits arrive in half texels and leave in texels.
constexpr const char* VertexProgram = R"(#version 300 es
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 clamped;
layout(location = 3) in vec4 colour;
uniform vec2 size;
out vec2 at;
flat out vec4 limits;
out vec4 tint;
void main() {
    gl_Position = vec4(2.0 * place.x / size.x - 1.0, sign(size.y) - 2.0 * place.y / size.y, 0.0, 1.0);
    at = texel;
    limits = clamped * 0.5;
    tint = colour;
})";

// Clamps the position in texels first, then scales it by `texel`, which is 1 / size of the
// texture, to the range that texture() expects.
constexpr const char* PixelProgram = R"(#version 300 es
precision highp float;
in vec2 at;
flat in vec4 limits;
in vec4 tint;
uniform sampler2D picture;
uniform vec2 texel;
out vec4 colour;
void main() {
    colour = texture(picture, clamp(at, limits.xy, limits.zw) * texel) * tint;
})";

// For plain colours. With this program, a software renderer fills an area three times as fast as with
// PixelProgram.
constexpr const char* PlainProgram = R"(#version 300 es
precision highp float;
in vec4 tint;
out vec4 colour;
void main() {
    colour = tint;
})";

GLuint compile(GLenum kind, const char* text) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return shader;
    char log[1024] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    throw Error(std::string("[Batch] ") + log);
}

GLuint link(const char* pixels) {
    const GLuint program = glCreateProgram();
    for (const GLuint shader :
         {compile(GL_VERTEX_SHADER, VertexProgram), compile(GL_FRAGMENT_SHADER, pixels)}) {
        // A shader that is deleted while attached lives on until its program is deleted, so
        // nothing else has to keep its name.
        glAttachShader(program, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(program);
    return program;
}

// Scales all four bytes, alpha included, because the colours are premultiplied.
uint32_t dimmed(uint32_t colour, double by) {
    uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8)
        result |= static_cast<uint32_t>(std::lround((colour >> shift & 255) * by)) << shift;
    return result;
}

}  // namespace

// Tells whether a box reaches into one of the fades. With `from` 0 and `start` 20, a box that
// begins at 20 doesn't touch the first fade, but one that begins at 19 does.
bool Batch::Fading::touches(const Box& drawn) const {
    const double first = axis ? drawn.y : drawn.x, last = first + (axis ? drawn.height : drawn.width);
    return (start > 0 && first < from + start) || (end > 0 && last > to - end);
}

uint32_t Batch::shown(uint32_t colour, glm::dvec2 at) const {
    if (!_fading) return colour;
    const double place = at[_fading.axis];
    // The strength grows from 0 at the outer end of a fade to 1 at its inner end: with `from` 0
    // and `start` 20, place 5 gets 0.25. An end without a fade counts as 1, which also avoids a
    // division by zero. Where both fades overlap, the weaker value wins.
    const double first = _fading.start > 0 ? (place - _fading.from) / _fading.start : 1,
                 last = _fading.end > 0 ? (_fading.to - place) / _fading.end : 1;
    return dimmed(colour, std::clamp(std::min(first, last), 0.0, 1.0));
}

Corners corners(const glm::dmat3& matrix, const Box& box) {
    const double right = box.x + box.width, bottom = box.y + box.height;
    return {transform(matrix, glm::dvec2{box.x, box.y}), transform(matrix, glm::dvec2{right, box.y}),
            transform(matrix, glm::dvec2{right, bottom}), transform(matrix, glm::dvec2{box.x, bottom})};
}

void Batch::open(const GlContext& context) {
    const auto deleteProgram = [](uint32_t name) { glDeleteProgram(name); };
    _program = GlName(context, link(PixelProgram), deleteProgram);
    _plainProgram = GlName(context, link(PlainProgram), deleteProgram);
    _texel = glGetUniformLocation(_program, "texel");

    _array = makeGlName<glGenVertexArrays, glDeleteVertexArrays>(context);
    _corners = makeGlName<glGenBuffers, glDeleteBuffers>(context);
    _order = makeGlName<glGenBuffers, glDeleteBuffers>(context);
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _corners);
    // The vertex array remembers this binding, so flush() needs no binding for the indices. It
    // doesn't remember GL_ARRAY_BUFFER, which begin() therefore binds again.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _order);
    // The places match the locations in VertexProgram. The colour's bytes are scaled to 0 to 1,
    // while the limits keep their values and only become floats.
    const auto part = [](GLuint place, GLint count, GLenum type, GLboolean fraction, size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, fraction, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    part(0, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, x));
    part(1, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, u));
    part(2, 4, GL_UNSIGNED_SHORT, GL_FALSE, offsetof(Vertex, clamp));
    part(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, colour));

    // A bound sampler overrides the texture's own filter settings, so one texture can be drawn
    // with both filters.
    for (const int smooth : {0, 1}) {
        _samplers[smooth] = makeGlName<glGenSamplers, glDeleteSamplers>(context);
        const GLint filter = smooth ? GL_LINEAR : GL_NEAREST;
        glSamplerParameteri(_samplers[smooth], GL_TEXTURE_MIN_FILTER, filter);
        glSamplerParameteri(_samplers[smooth], GL_TEXTURE_MAG_FILTER, filter);
        glSamplerParameteri(_samplers[smooth], GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glSamplerParameteri(_samplers[smooth], GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }
}

void Batch::begin(const GlContext& context, int width, int height, bool intoTexture) {
    if (!_program) open(context);
    _vertices.clear();
    _indices.clear();
    _texture = 0;
    _solid = false;
    _fading = {};
    glActiveTexture(GL_TEXTURE0);
    for (const uint32_t program : {uint32_t(_program), uint32_t(_plainProgram)}) {
        // glUniform2f() sets the value in the current program only, so each program is made
        // current to get the size.
        glUseProgram(program);
        glUniform2f(glGetUniformLocation(program, "size"), static_cast<float>(width),
                    static_cast<float>(intoTexture ? -height : height));
    }
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _corners);
}

void Batch::end() {
    flush();
    glBindVertexArray(0);
    // Without this, the sampler would also override the settings of textures that other code binds
    // to this unit.
    glBindSampler(0, 0);
}

void Batch::flush() {
    if (_indices.empty()) return;
    // Texture 0 stands for plain colours. `_texel` is a location in `_program`, so it may only be
    // set while that program is current.
    glUseProgram(_texture ? _program : _plainProgram);
    if (_texture) {
        glBindTexture(GL_TEXTURE_2D, _texture);
        glBindSampler(0, _samplers[_smooth]);
        glUniform2f(_texel, 1.0f / static_cast<float>(_textureWidth),
                    1.0f / static_cast<float>(_textureHeight));
    }
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(_vertices.size() * sizeof(Vertex)),
                 _vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(_indices.size() * sizeof(uint32_t)),
                 _indices.data(), GL_STREAM_DRAW);
    if (_solid) glDisable(GL_BLEND);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(_indices.size()), GL_UNSIGNED_INT, nullptr);
    // Blending is switched on again after each solid draw, so callers have to expect it to be on.
    if (_solid) glEnable(GL_BLEND);
    _vertices.clear();
    _indices.clear();
}

void Batch::use(uint32_t texture, int width, int height, bool smooth, bool solid) {
    if (texture == _texture && smooth == _smooth && solid == _solid) return;
    // The collected triangles belong to the old settings, which flush() reads, so this has to come
    // before the assignments.
    flush();
    _texture = texture;
    _textureWidth = width;
    _textureHeight = height;
    _smooth = smooth;
    _solid = solid;
}

// The first two corners are the upper ones and get `above`, the other two get `below`. The
// graphics chip interpolates between them.
void Batch::blend(const Corners& corners, uint32_t above, uint32_t below) {
    const auto first = static_cast<uint32_t>(_vertices.size());
    for (size_t i = 0; i < 4; ++i) corner(corners[i], i < 2 ? above : below);
    _indices.insert(_indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void Batch::quad(const Corners& corners, const Box& texels, uint32_t colour) {
    quad(corners, texels, texels, colour);
}

void Batch::quad(const Corners& corners, const Box& texels, const Box& readable, uint32_t colour) {
    if (!_fading) return piece(corners, texels, readable, colour);
    const glm::dvec2 across = corners[1] - corners[0], down = corners[3] - corners[0];
    const int axis = _fading.axis;
    // True if the fade runs along the quad's upper edge, false if it runs along the left edge.
    // Each strip is then cut across that direction.
    const bool lying = down[axis] == 0;
    // Draws a rotated quad without fading.
    if (!lying && across[axis] != 0) return piece(corners, texels, readable, colour);
    // Colours are interpolated between corners, so the quad is cut where a fade begins or ends.
    const glm::dvec2 way = lying ? across : down;
    if (way[axis] == 0) return;  // the quad has no length, like an empty progress bar
    // Gives a place as a fraction of the quad's length. Places outside the quad become 0 or 1, so
    // their strips have no length and are skipped below.
    const auto part = [&](double place) {
        return std::clamp((place - corners[0][axis]) / way[axis], 0.0, 1.0);
    };
    // For a quad from 0 to 200 and a range from 0 to 200 with fades of 20, the sorted cuts are 0,
    // 0, 0.1, 0.9, 1, 1. That leaves three strips: one fading in, one at full strength, one fading
    // out. Sorting also handles mirrored quads, where the places come in reverse.
    std::array<double, 6> cuts{0,
                               1,
                               part(_fading.from),
                               part(_fading.from + _fading.start),
                               part(_fading.to - _fading.end),
                               part(_fading.to)};
    std::ranges::sort(cuts);
    for (size_t i = 1; i < cuts.size(); ++i) {
        const double first = cuts[i - 1], last = cuts[i], length = last - first;
        if (length == 0) continue;
        // `in` moves the two corners at the beginning forward, and `out` moves those at the end
        // back. For the strip from 0.1 to 0.9, these are 0.1 and -0.1 of the length.
        const glm::dvec2 in = way * first, out = way * (last - 1);
        if (lying) {
            // The texels are divided by the same fractions, but `readable` stays whole, so that
            // filtering reads across a cut and no seam shows.
            piece({corners[0] + in, corners[1] + out, corners[2] + out, corners[3] + in},
                  {texels.x + texels.width * first, texels.y, texels.width * length, texels.height}, readable,
                  colour);
        } else {
            piece({corners[0] + in, corners[1] + in, corners[2] + out, corners[3] + out},
                  {texels.x, texels.y + texels.height * first, texels.width, texels.height * length},
                  readable, colour);
        }
    }
}

void Batch::piece(const Corners& corners, const Box& texels, const Box& readable, uint32_t colour) {
    const double right = texels.x + texels.width, bottom = texels.y + texels.height;
    const auto half = [](double value) { return static_cast<uint16_t>(std::lround(2 * value)); };
    // Keeps the samples half a texel inside the readable area, so that linear filtering doesn't
    // mix in texels beyond it. For x = 0 and a width of 10, the limits are 0.5 and 9.5, stored as
    // 1 and 19. Half texels in 16 bits reach up to 32767 texels.
    const std::array<uint16_t, 4> clamp{half(readable.x + 0.5), half(readable.y + 0.5),
                                        half(readable.x + readable.width - 0.5),
                                        half(readable.y + readable.height - 0.5)};
    const std::array<glm::dvec2, 4> at{
        {{texels.x, texels.y}, {right, texels.y}, {right, bottom}, {texels.x, bottom}}};
    const auto first = static_cast<uint32_t>(_vertices.size());
    for (size_t i = 0; i < 4; ++i) {
        _vertices.push_back({static_cast<float>(corners[i].x), static_cast<float>(corners[i].y),
                             static_cast<float>(at[i].x), static_cast<float>(at[i].y), clamp,
                             shown(colour, corners[i])});
    }
    for (const uint32_t i : {0, 1, 2, 0, 2, 3}) _indices.push_back(first + i);
}

// Adds a vertex that reads the middle of the first texel, and returns its index for building
// triangles.
uint32_t Batch::corner(glm::dvec2 at, uint32_t colour) {
    _vertices.push_back(
        {static_cast<float>(at.x), static_cast<float>(at.y), 0.5f, 0.5f, {1, 1, 1, 1}, shown(colour, at)});
    return static_cast<uint32_t>(_vertices.size() - 1);
}

void Batch::triangles(const glm::dmat3& matrix, const Shape::Outline& outline, uint32_t colour) {
    // The outline's indices count from its own first point, so they are moved behind the vertices
    // already collected.
    const auto first = static_cast<uint32_t>(_vertices.size());
    for (const glm::dvec2 point : outline.points) corner(transform(matrix, point), colour);
    for (const uint16_t index : outline.triangles) _indices.push_back(first + index);
}

void Batch::fan(const glm::dmat3& matrix, const std::vector<glm::dvec2>& points) {
    const auto first = static_cast<uint32_t>(_vertices.size());
    for (const glm::dvec2 point : points) corner(transform(matrix, point), 0);
    // All triangles share the first point. Fewer than three points give none.
    for (uint32_t i = 2; i < points.size(); ++i)
        _indices.insert(_indices.end(), {first, first + i - 1, first + i});
}

// Draws a sector of a disc. `from` is the vector from the middle to the point where the arc begins.
void Batch::arc(const glm::dmat3& matrix, glm::dvec2 middle, glm::dvec2 from, double angle, uint32_t colour) {
    // The square root of the determinant is the mean scale of the matrix, so this is the radius in
    // pixels.
    const double radius = glm::length(from) * std::sqrt(std::abs(glm::determinant(matrix)));
    // Chooses the angle at which a straight piece strays 0.2 pixels from the arc. A radius of 10
    // gives about 0.4, so a full circle gets 16 pieces. The inner maximum keeps the division valid
    // for tiny radii.
    const double step = 2 * std::acos(std::max(0.0, 1 - 0.2 / std::max(radius, 0.2)));
    const int pieces = std::max(1, static_cast<int>(std::ceil(std::abs(angle) / step)));
    const uint32_t hub = corner(transform(matrix, middle), colour);
    uint32_t before = corner(transform(matrix, middle + from), colour);
    for (int i = 1; i <= pieces; ++i) {
        // Each point is turned from the first one rather than from the one before, so rounding
        // errors don't add up.
        const double cos = std::cos(angle * i / pieces), sin = std::sin(angle * i / pieces);
        const glm::dvec2 to{cos * from.x - sin * from.y, sin * from.x + cos * from.y};
        const uint32_t next = corner(transform(matrix, middle + to), colour);
        _indices.insert(_indices.end(), {hub, before, next});
        before = next;
    }
}

// Draws a line along the outline, with round ends and corners.
void Batch::stroke(const glm::dmat3& matrix, const Shape::Outline& outline, double width, uint32_t colour) {
    const double reach = width / 2;
    std::vector<glm::dvec2>& points = _points;
    points.clear();
    // Repeated points are dropped, because a segment without length has no direction and
    // normalize() would divide by zero.
    for (const glm::dvec2 point : outline.points) {
        if (points.empty() || point != points.back()) points.push_back(point);
    }
    // The closing segment is added below, so a last point equal to the first would make it a
    // segment without length.
    if (outline.closed && points.size() > 1 && points.front() == points.back()) points.pop_back();
    const size_t count = points.size();
    // A single point becomes a round dot. Without points, the loop below doesn't run and nothing
    // is drawn.
    if (count == 1) return arc(matrix, points[0], {reach, 0}, 2 * glm::pi<double>(), colour);

    // Adds the two edge points of the line at a place. The right one directly follows the left
    // one, which is why band() gets by with the left index of each pair.
    const auto pair = [&](glm::dvec2 at, glm::dvec2 side) {
        const uint32_t left = corner(transform(matrix, at + side), colour);
        corner(transform(matrix, at - side), colour);
        return left;
    };
    const auto band = [&](uint32_t a, uint32_t b) {
        _indices.insert(_indices.end(), {a, a + 1, b, b, a + 1, b + 1});
    };
    // The vector from the middle of the line to its edge, at a right angle to the segment that
    // begins at this point. The remainder leads from the last point back to the first.
    const auto sideOf = [&](size_t from) {
        const glm::dvec2 along = glm::normalize(points[(from + 1) % count] - points[from]);
        return glm::dvec2{-along.y, along.x} * reach;
    };
    const bool closed = outline.closed && count > 2;
    glm::dvec2 before = closed ? sideOf(count - 1) : glm::dvec2{};
    uint32_t last = 0, start = 0;
    for (size_t i = 0; i < count; ++i) {
        if (!closed && (i == 0 || i == count - 1)) {
            const glm::dvec2 side = i == 0 ? sideOf(0) : before;
            // A half disc as the round end. Turning by +180 degrees, it passes behind the first
            // point when it starts at `side`, and ahead of the last point when it starts at
            // `-side`.
            arc(matrix, points[i], i == 0 ? side : -side, glm::pi<double>(), colour);
            const uint32_t end = pair(points[i], side);
            if (i > 0) band(last, end);
            last = end;
            before = side;
            continue;
        }
        const glm::dvec2 side = sideOf(i);
        // Both vectors are `reach` long, so this is the cosine of the angle between the segments.
        const double cos = glm::dot(before, side) / (reach * reach);
        uint32_t in, out;
        // Dividing by 1 + cos lengthens the shared vector so that both bands keep their full
        // width. At the limit of 0.8 it is about 5% longer than `reach`.
        if (cos > 0.8) {  // nearly straight: the two segments share a pair of corners
            in = out = pair(points[i], (before + side) / (1 + cos));
        } else {
            // The signed angle of the bend. The gap opens on the outer side, which is `-before`
            // for a positive turn, and the arc fills it up to the next segment's edge.
            const double turn = std::atan2(before.x * side.y - before.y * side.x, glm::dot(before, side));
            arc(matrix, points[i], turn > 0 ? -before : before, turn, colour);
            in = pair(points[i], before);
            out = pair(points[i], side);
        }
        if (i > 0) band(last, in);
        // The first point has no band leading to it yet. Its incoming pair is kept for the band
        // that closes the outline after the loop.
        if (i == 0) start = in;
        last = out;
        before = side;
    }
    if (closed) band(last, start);
}
