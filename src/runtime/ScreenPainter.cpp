/*
 * Draws the display list with OpenGL ES by gathering triangles into a batch that goes out in one
 * call. draw() has begin() set all GL state and empty the stencil, then walks the tree; images,
 * kept pictures and shapes each settle clip and texture first, then add corners in screen pixels.
 * A batch has one texture, filter, scissor and stencil state, so whatever changes one of these
 * must flush() before. Upright rectangular masks only narrow the clip, while other masks also
 * raise a count in the stencil, which popMask() lowers again.
 */
#include "runtime/ScreenPainter.h"

#include <GLES3/gl3.h>
#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <cstddef>

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>

#include "runtime/Error.h"
#include "runtime/Shape.h"
#include "runtime/Window.h"

// The stencil holds two numbers a pixel: how often the shape being drawn winds round it, and how many masks
// let it through.
namespace {

// The low five bits count windings and the high three count masks, so seven is the deepest mask
// they can hold. A winding below zero wraps to 31 and still differs from zero.
constexpr uint32_t WindingBits = 0x1F, DepthBits = 0xE0;
constexpr int DepthShift = 5, DeepestMask = 7;

// Places come in pixels from the top left, so y is turned over for GL. The limits come as whole
// numbers of half texels, hence the 0.5.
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
    gl_Position = vec4(2.0 * place.x / size.x - 1.0, 1.0 - 2.0 * place.y / size.y, 0.0, 1.0);
    at = texel;
    limits = clamped * 0.5;
    tint = colour;
})";

// The clamp keeps smooth filtering from reaching into neighbours on the same atlas page. It works
// in texels, and `texel` then brings the result to the range 0 to 1.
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

GLuint compile(GLenum kind, const char* text) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return shader;
    char log[1024] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    throw Error(std::string("[ScreenPainter] ") + log);
}

GLuint link() {
    const GLuint program = glCreateProgram();
    for (const GLuint shader :
         {compile(GL_VERTEX_SHADER, VertexProgram), compile(GL_FRAGMENT_SHADER, PixelProgram)}) {
        glAttachShader(program, shader);
        // A shader that is still attached is only marked here, and goes when the program does.
        glDeleteShader(shader);
    }
    glLinkProgram(program);
    return program;
}

// Gives premultiplied colour with red in the lowest byte, as the vertex attribute reads it.
// 0xFF8000 at alpha 0.5 becomes 128, 64, 0, 128, that is 0x80004080. An alpha that rounds to zero
// gives 0, which shape() takes as nothing to draw.
uint32_t packed(uint32_t rgb, double alpha) {
    const auto byte = [&](uint32_t part) {
        return static_cast<uint32_t>(std::lround(part * std::clamp(alpha, 0.0, 1.0)));
    };
    return byte(rgb >> 16 & 255) | byte(rgb >> 8 & 255) << 8 | byte(rgb & 255) << 16 | byte(255) << 24;
}

bool opaque(uint32_t colour) { return colour >> 24 == 255; }

// True for a matrix that keeps edges level or plumb, quarter turns and mirrorings included. The
// comparison with zero is exact.
bool upright(const glm::dmat3& m) { return (m[0][1] == 0 && m[1][0] == 0) || (m[0][0] == 0 && m[1][1] == 0); }

// The corners go round the box from its own top left, then top right, bottom right and bottom
// left. quad() pairs them with texels in this order.
std::array<glm::dvec2, 4> corners(const glm::dmat3& matrix, const Box& box) {
    const double right = box.x + box.width, bottom = box.y + box.height;
    return {transform(matrix, glm::dvec2{box.x, box.y}), transform(matrix, glm::dvec2{right, box.y}),
            transform(matrix, glm::dvec2{right, bottom}), transform(matrix, glm::dvec2{box.x, bottom})};
}

// Where nothing is turned, edges lie between pixels: they are crisp, and neighbours meet without a seam.
std::array<glm::dvec2, 4> crisp(const glm::dmat3& matrix, const Box& box) {
    auto result = corners(matrix, box);
    if (!upright(matrix)) return result;
    // Two opposite corners are rounded to whole pixels and the other two are put together from
    // them, so an edge from 10.4 to 20.6 becomes 10 to 21.
    const glm::dvec2 first = glm::floor(result[0] + 0.5);
    glm::dvec2 last = glm::floor(result[2] + 0.5);
    for (int i = 0; i < 2; ++i) {
        // What would round away to nothing keeps one pixel, in the direction it ran: 3.1 to 3.3
        // becomes 3 to 4, and 3.3 to 3.1 becomes 3 to 2.
        if (first[i] == last[i]) last[i] += result[2][i] < result[0][i] ? -1 : 1;
    }
    // After a quarter turn the box's own top edge stands upright on the screen, so the second and
    // fourth corners change places.
    const bool turned = matrix[0][0] == 0;
    const glm::dvec2 lying{last.x, first.y}, standing{first.x, last.y};
    return {first, turned ? standing : lying, last, turned ? lying : standing};
}

Box around(const std::array<glm::dvec2, 4>& c) {
    const glm::dvec2 low = glm::min(glm::min(c[0], c[1]), glm::min(c[2], c[3]));
    const glm::dvec2 high = glm::max(glm::max(c[0], c[1]), glm::max(c[2], c[3]));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Box grown(const Box& box, double by) {
    return {box.x - by, box.y - by, box.width + 2 * by, box.height + 2 * by};
}

struct KeptImage {
    Atlas::Spot spot;
    uint32_t version = 0;
};

struct KeptDrawing {
    Atlas::Spot spot;
    uint32_t version = 0;
    Box area;                    // in the node's units
    glm::dvec2 scale{0, 0};      // it was made at
    glm::dvec2 lastScale{0, 0};  // it was shown at
    int steadyFrames = 0;
    int left = 0, top = 0, width = 0, height = 0;  // in pixels at its scale, from the node's origin

    // Call it once for each showing, since it counts how often the same scale came in a row. A
    // drawing made at 1 and shown at 1.2 is stretched three times, and the fourth showing at 1.2
    // asks for a new one. One shown at 1.3 asks at once, and so does a new drawing, whose scale of
    // 0 makes the ratio infinite.
    bool fits(glm::dvec2 wanted) {
        steadyFrames = wanted == lastScale ? steadyFrames + 1 : 0;
        lastScale = wanted;
        if (wanted == scale) return true;
        // Something that grows or shrinks is stretched for a while rather than drawn anew in each frame.
        const glm::dvec2 off = glm::max(wanted / scale, scale / wanted);
        return std::max(off.x, off.y) <= 1.25 && steadyFrames < 3;
    }
};

// The cast is unchecked, so one `kept` must be used with the same T throughout.
template <class T>
T& keptIn(Ref<void>& kept) {
    if (!kept) kept = make<T>();
    return *static_cast<T*>(kept.get());
}

}  // namespace

// Shared edges count as inside here, whereas in meets() boxes that merely touch do not meet.
bool ScreenPainter::Area::holds(const Box& box) const {
    return box.x >= left && box.y >= top && box.x + box.width <= right && box.y + box.height <= bottom;
}

bool ScreenPainter::Area::meets(const Box& box) const {
    return box.x < right && box.y < bottom && box.x + box.width > left && box.y + box.height > top;
}

ScreenPainter::ScreenPainter(Window& window) : _window(window), _atlas([this] { flush(); }) {}

ScreenPainter::~ScreenPainter() {
    // The names belong to a context that is gone. Deleting them now could hit objects of the one
    // that took its place.
    if (_generation != _window.generation()) {
        _atlas.contextLost();
        return;
    }
    glDeleteProgram(_program);
    glDeleteVertexArrays(1, &_vertices);
    glDeleteBuffers(2, _buffers);
    glDeleteSamplers(2, _samplers);
}

// Makes all GL objects for the current context. The old names are overwritten and not deleted,
// because they went with their context.
void ScreenPainter::open() {
    _atlas.contextLost();
    _generation = _window.generation();
    _program = link();
    _size = glGetUniformLocation(_program, "size");
    _texel = glGetUniformLocation(_program, "texel");

    glGenVertexArrays(1, &_vertices);
    glBindVertexArray(_vertices);
    glGenBuffers(2, _buffers);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    // The vertex array remembers this binding but not that of GL_ARRAY_BUFFER, which is why
    // begin() binds the latter again.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    const auto part = [](GLuint place, GLint count, GLenum type, GLboolean fraction, size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, fraction, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    part(0, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, x));
    part(1, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, u));
    // Not scaled to fractions, unlike the colours below: the shader needs the half texels as they
    // are.
    part(2, 4, GL_UNSIGNED_SHORT, GL_FALSE, offsetof(Vertex, clamp));
    part(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, colour));

    // A bound sampler overrides the texture's own filter, so one texture can be drawn both ways
    // without being altered. The index is `_smooth`.
    glGenSamplers(2, _samplers);
    for (const int smooth : {0, 1}) {
        const GLint filter = smooth ? GL_LINEAR : GL_NEAREST;
        glSamplerParameteri(_samplers[smooth], GL_TEXTURE_MIN_FILTER, filter);
        glSamplerParameteri(_samplers[smooth], GL_TEXTURE_MAG_FILTER, filter);
        glSamplerParameteri(_samplers[smooth], GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glSamplerParameteri(_samplers[smooth], GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }
}

void ScreenPainter::begin() {
    if (_generation != _window.generation()) open();
    _screen = _clip = {0, 0, _window.width(), _window.height()};
    _matrix = glm::dmat3(1);
    _alpha = 1;
    _depth = 0;
    _masks.clear();
    _corners.clear();
    _indices.clear();
    // No texture is chosen yet, so the first use() of a real one cannot take the early way out.
    _texture = 0;
    _hasDot = false;

    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, _screen.right, _screen.bottom);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_RASTERIZER_DISCARD);
    glDisable(GL_POLYGON_OFFSET_FILL);
    glDisable(GL_SAMPLE_ALPHA_TO_COVERAGE);
    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    glBlendEquation(GL_FUNC_ADD);
    // Colours are premultiplied, so the source is added as it is.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glStencilMask(0xFF);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    glActiveTexture(GL_TEXTURE0);
    glUseProgram(_program);
    glUniform2f(_size, static_cast<float>(_screen.right), static_cast<float>(_screen.bottom));
    glBindVertexArray(_vertices);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    // Clearing obeys the scissor and the colour and stencil masks, so all three must be wide open
    // before glClear.
    scissor(_screen);
    glClearColor(0, 0, 0, 1);
    glClearStencil(0);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    _atlas.frame();
}

void ScreenPainter::draw(NodeGroup& root, uint32_t picture) {
    begin();
    if (picture) {
        const Box all{0, 0, double(_screen.right), double(_screen.bottom)};
        // Passing the screen's size as the texture's makes the quad run over the whole picture,
        // whatever its real size.
        use(picture, _screen.right, _screen.bottom, true);
        quad(corners(glm::dmat3(1), all), all, ~0u);
        glDisable(GL_BLEND);  // it may have left holes in its alpha
        flush();
        glEnable(GL_BLEND);
    }
    child(root);
    flush();
    glDisable(GL_SCISSOR_TEST);
    glBindVertexArray(0);
    // A sampler left bound would override the filters of textures that others draw later.
    glBindSampler(0, 0);
}

// Copies the window as last sized by begin(). GL gives rows from the bottom up with red first; the
// image gets them from the top down with blue first.
Image ScreenPainter::read() {
    Image image(_screen.right, _screen.bottom);
    if (image.empty()) return image;
    // The window holds several samples a pixel; only a copy makes one of them. It wants the same format.
    GLint alphaBits = 0;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glGetIntegerv(GL_ALPHA_BITS, &alphaBits);
    GLuint frame = 0, colours = 0;
    glGenFramebuffers(1, &frame);
    glGenRenderbuffers(1, &colours);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
    glBindRenderbuffer(GL_RENDERBUFFER, colours);
    glRenderbufferStorage(GL_RENDERBUFFER, alphaBits > 0 ? GL_RGBA8 : GL_RGB8, image.width(), image.height());
    glFramebufferRenderbuffer(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, colours);
    glBlitFramebuffer(0, 0, image.width(), image.height(), 0, 0, image.width(), image.height(),
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);

    const size_t row = size_t{4} * image.width();
    Bytes pixels(row * image.height());
    glReadPixels(0, 0, image.width(), image.height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDeleteFramebuffers(1, &frame);
    glDeleteRenderbuffers(1, &colours);

    uint8_t* to = image.edit();
    for (size_t y = 0; y < size_t(image.height()); ++y) {
        // With three rows, y = 0 reads row 2 and y = 2 reads row 0.
        const uint8_t* from = pixels.data() + row * (image.height() - 1 - y);
        for (size_t x = 0; x < row; x += 4, to += 4) {
            to[0] = from[x + 2], to[1] = from[x + 1], to[2] = from[x], to[3] = from[x + 3];
        }
    }
    return image;
}

// Sends the waiting triangles under the GL state that stands now, then empties the batch. With no
// triangles waiting it does nothing, so it can be called before any change of state.
void ScreenPainter::flush() {
    if (_indices.empty()) return;
    glBindTexture(GL_TEXTURE_2D, _texture);
    glBindSampler(0, _samplers[_smooth]);
    glUniform2f(_texel, 1.0f / static_cast<float>(_textureWidth), 1.0f / static_cast<float>(_textureHeight));
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(_corners.size() * sizeof(Vertex)), _corners.data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(_indices.size() * sizeof(uint32_t)),
                 _indices.data(), GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(_indices.size()), GL_UNSIGNED_INT, nullptr);
    _corners.clear();
    _indices.clear();
}

// GL counts from the bottom edge: on a screen 600 high, an area from 100 to 250 starts at 350 and
// is 150 high. This does not flush, so the batch must be empty or already sent.
void ScreenPainter::scissor(const Area& area) {
    _scissor = area;
    glScissor(area.left, _screen.bottom - area.bottom, area.right - area.left, area.bottom - area.top);
}

void ScreenPainter::use(uint32_t texture, int width, int height, bool smooth) {
    if (texture == _texture && smooth == _smooth) return;
    // The waiting triangles still need the old texture and filter, so they go out before the
    // fields change.
    flush();
    _texture = texture;
    _textureWidth = width;
    _textureHeight = height;
    _smooth = smooth;
    // An arbitrary texture has no dot for plain colours. The overload for atlas pages sets this
    // again afterwards.
    _hasDot = false;
}

void ScreenPainter::use(const Atlas::Page& page, bool smooth) {
    use(page.texture, page.width, page.height, smooth);
    _hasDot = page.shared;
}

void ScreenPainter::usePlain() {
    // Any shared page will do, and the filter stays as it is, so plain shapes can join a batch of
    // images from that page.
    if (!_hasDot) use(_atlas.sharedPage(), _smooth);
}

// What lies inside the mask anyway goes with the batch, whatever that is clipped to.
void ScreenPainter::useClip(const Box& drawn) {
    // Call this before adding corners, because a change of scissor sends only what was added
    // earlier. With a clip from 100 to 200, something lying within 120 to 150 goes along under the
    // full screen's scissor, while something reaching 210 needs the clip itself.
    const bool inside = _clip.holds(drawn);
    if (_scissor == _clip || (inside && _scissor == _screen)) return;
    flush();
    scissor(inside ? _screen : _clip);
}

void ScreenPainter::quad(const Corners& corners, const Box& texels, uint32_t colour) {
    const double right = texels.x + texels.width, bottom = texels.y + texels.height;
    // Limits lie half a texel inside the edges and are doubled to fit whole numbers. Texels 10 to
    // 30 give 10.5 and 29.5, stored as 21 and 59. Sixteen bits hold positions up to 32767.5.
    const auto half = [](double value) { return static_cast<uint16_t>(std::lround(2 * value)); };
    const std::array<uint16_t, 4> clamp{half(texels.x + 0.5), half(texels.y + 0.5), half(right - 0.5),
                                        half(bottom - 0.5)};
    const std::array<glm::dvec2, 4> at{
        {{texels.x, texels.y}, {right, texels.y}, {right, bottom}, {texels.x, bottom}}};
    const auto first = static_cast<uint32_t>(_corners.size());
    for (size_t i = 0; i < 4; ++i) {
        _corners.push_back({static_cast<float>(corners[i].x), static_cast<float>(corners[i].y),
                            static_cast<float>(at[i].x), static_cast<float>(at[i].y), clamp, colour});
    }
    for (const uint32_t i : {0, 1, 2, 0, 2, 3}) _indices.push_back(first + i);
}

// Every plain corner points at the middle of the page's first texel, so the colour comes out
// unaltered only if that texel is white. The limits of 1 are 0.5 once halved.
uint32_t ScreenPainter::corner(glm::dvec2 at, uint32_t colour) {
    _corners.push_back(
        {static_cast<float>(at.x), static_cast<float>(at.y), 0.5f, 0.5f, {1, 1, 1, 1}, colour});
    return static_cast<uint32_t>(_corners.size() - 1);
}

// Takes screen pixels, unlike fan(), which applies the node's matrix itself.
void ScreenPainter::plain(const Corners& corners, uint32_t colour) {
    const auto first = static_cast<uint32_t>(_corners.size());
    for (const glm::dvec2 at : corners) corner(at, colour);
    for (const uint32_t i : {0, 1, 2, 0, 2, 3}) _indices.push_back(first + i);
}

// Triangles all start at the first point: five points give 0 1 2, 0 2 3 and 0 3 4, and fewer than
// three give none. The result is the outline itself only if that is convex; otherwise the overlaps
// must be counted in the stencil.
void ScreenPainter::fan(const std::vector<glm::dvec2>& points, uint32_t colour) {
    const auto first = static_cast<uint32_t>(_corners.size());
    for (const glm::dvec2 point : points) corner(transform(_matrix, point), colour);
    for (uint32_t i = 2; i < points.size(); ++i)
        _indices.insert(_indices.end(), {first, first + i - 1, first + i});
}

// A slice of a disc, in the node's units.
void ScreenPainter::arc(glm::dvec2 middle, glm::dvec2 from, double angle, uint32_t colour) {
    const double radius = glm::length(from) * scale();
    // Chosen so that the straight pieces stray at most 0.2 pixels from the true curve. At a radius
    // of 10 pixels a step is about 0.4 radians, and a full circle takes 16 pieces. The inner limit
    // keeps the division and the arc cosine in range for tiny radii.
    const double step = 2 * std::acos(std::max(0.0, 1 - 0.2 / std::max(radius, 0.2)));
    const int pieces = std::max(1, static_cast<int>(std::ceil(std::abs(angle) / step)));
    const uint32_t hub = corner(transform(_matrix, middle), colour);
    uint32_t before = corner(transform(_matrix, middle + from), colour);
    for (int i = 1; i <= pieces; ++i) {
        const double cos = std::cos(angle * i / pieces), sin = std::sin(angle * i / pieces);
        const glm::dvec2 to{cos * from.x - sin * from.y, sin * from.x + cos * from.y};
        const uint32_t next = corner(transform(_matrix, middle + to), colour);
        _indices.insert(_indices.end(), {hub, before, next});
        before = next;
    }
}

// A band along the outline with round ends and corners.
void ScreenPainter::stroke(const Shape::Outline& outline, double reach, uint32_t colour) {
    std::vector<glm::dvec2>& points = _points;
    points.clear();
    for (const glm::dvec2 point : outline.points) {
        // Equal neighbours would make a piece without length, which cannot be normalized in
        // sideOf().
        if (points.empty() || point != points.back()) points.push_back(point);
    }
    if (outline.closed && points.size() > 1 && points.front() == points.back()) points.pop_back();
    const size_t count = points.size();
    // A single point becomes a full disc.
    if (count == 1) return arc(points[0], {reach, 0}, 2 * glm::pi<double>(), colour);

    // Adds both edges of the band at one place. The second corner always follows the first, and
    // band() relies on that.
    const auto pair = [&](glm::dvec2 at, glm::dvec2 side) {
        const uint32_t left = corner(transform(_matrix, at + side), colour);
        corner(transform(_matrix, at - side), colour);
        return left;
    };
    const auto band = [&](uint32_t a, uint32_t b) {
        _indices.insert(_indices.end(), {a, a + 1, b, b, a + 1, b + 1});
    };
    const auto sideOf = [&](size_t from) {
        const glm::dvec2 along = glm::normalize(points[(from + 1) % count] - points[from]);
        return glm::dvec2{-along.y, along.x} * reach;
    };
    // Two points enclose nothing, so they are drawn as an open line with two round ends.
    const bool closed = outline.closed && count > 2;
    glm::dvec2 before = closed ? sideOf(count - 1) : glm::dvec2{};
    uint32_t last = 0, start = 0;
    for (size_t i = 0; i < count; ++i) {
        if (!closed && (i == 0 || i == count - 1)) {
            const glm::dvec2 side = i == 0 ? sideOf(0) : before;
            // A positive half turn from `side` at the start, and from its opposite at the end,
            // bulges away from the line both times.
            arc(points[i], i == 0 ? side : -side, glm::pi<double>(), colour);
            const uint32_t end = pair(points[i], side);
            if (i > 0) band(last, end);
            last = end;
            before = side;
            continue;
        }
        const glm::dvec2 side = sideOf(i);
        const double cos = glm::dot(before, side) / (reach * reach);
        uint32_t in, out;
        // Dividing by 1 + cos puts the shared end on both edges. At the limit of 0.8, a bend of
        // about 37 degrees, the corner lies only 1.054 times the reach away, so no rounding is
        // missed.
        if (cos > 0.8) {  // nearly straight on: both pieces share a slanted end
            in = out = pair(points[i], (before + side) / (1 + cos));
        } else {
            const double turn = std::atan2(before.x * side.y - before.y * side.x, glm::dot(before, side));
            // Only the outer side of the bend has a gap. Going right and then down, `before`
            // points down and the turn is positive, so the slice runs from up round to right.
            arc(points[i], turn > 0 ? -before : before, turn, colour);
            in = pair(points[i], before);
            out = pair(points[i], side);
        }
        if (i > 0) band(last, in);
        if (i == 0) start = in;
        last = out;
        before = side;
    }
    if (closed) band(last, start);
}

void ScreenPainter::keepToMasks() {
    if (_depth == 0) return glDisable(GL_STENCIL_TEST);
    glEnable(GL_STENCIL_TEST);
    // Only the mask count is compared, so a pixel passes when every stencil mask now open lets it
    // through.
    glStencilFunc(GL_EQUAL, _depth << DepthShift, DepthBits);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
}

void ScreenPainter::beginMarks(bool windings) {
    flush();
    glEnable(GL_STENCIL_TEST);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glStencilMask(WindingBits);
    // Front faces count up and back faces down, so overlapping triangles of a fan cancel outside
    // the outline. Which way is front does not matter, since only zero or not zero is asked later.
    // Culling must be off.
    if (windings) {
        glStencilFunc(GL_EQUAL, _depth << DepthShift, DepthBits);
        glStencilOpSeparate(GL_FRONT, GL_KEEP, GL_KEEP, GL_INCR_WRAP);
        glStencilOpSeparate(GL_BACK, GL_KEEP, GL_KEEP, GL_DECR_WRAP);
    } else {
        // The test ignores the low 1, but the write stores it: however often a pixel is covered,
        // its mark stays 1.
        glStencilFunc(GL_EQUAL, _depth << DepthShift | 1, DepthBits);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    }
}

void ScreenPainter::endMarks() {
    // The marks must go out while colours are still off.
    flush();
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

// Colours what is marked, and wipes the marks.
void ScreenPainter::fillMarked(const Box& area, uint32_t colour) {
    // Marks were only set where the masks let them, so they need no second test. The write mask
    // from beginMarks() still stands, so zeroing spares the mask count. The area must cover every
    // mark, or leftovers would show up in the next fill.
    glStencilFunc(GL_NOTEQUAL, 0, WindingBits);
    glStencilOp(GL_KEEP, GL_KEEP, GL_ZERO);
    plain(corners(glm::dmat3(1), area), colour);
    flush();
    glStencilMask(0xFF);
    keepToMasks();
}

void ScreenPainter::image(const Image& image, const Box& source, const Box& target, uint32_t tint,
                          bool smooth) {
    if (image.empty()) return;
    const Corners place = crisp(_matrix, target);
    const Box covered = around(place);
    if (!_clip.meets(covered)) return;
    auto& pixels = *image.shared();
    auto& kept = keptIn<KeptImage>(pixels.kept);
    // Uploads again when the atlas no longer holds the pixels or they have changed since.
    if (!kept.spot.stands() || kept.version != pixels.version) {
        _atlas.put(kept.spot, pixels.width, pixels.height, pixels.data.data());
        kept.version = pixels.version;
    }
    _atlas.seen(kept.spot);
    useClip(covered);
    use(*kept.spot.page, smooth);
    quad(place, {source.x + kept.spot.x, source.y + kept.spot.y, source.width, source.height},
         packed(tint, _alpha));
}

void ScreenPainter::kept(KeptPicture& picture, const Box& area, const std::function<void(cairo_t*)>& paint) {
    if (area.empty() || !_clip.meets(grown(transform(_matrix, area), 2))) return;
    // The lengths of the matrix's columns are the pixels a unit along each axis, whatever the
    // rotation.
    glm::dvec2 scale{std::hypot(_matrix[0][0], _matrix[0][1]), std::hypot(_matrix[1][0], _matrix[1][1])};
    // Rounding outward below can add nearly two pixels a side length, so the limit stays four
    // short of the longest side the atlas takes.
    scale = glm::min(scale, (_atlas.longestSide() - 4.0) / glm::dvec2{area.width, area.height});

    auto& kept = keptIn<KeptDrawing>(picture._kept);
    const bool fits = kept.fits(scale);
    if (!fits || !kept.spot.stands() || kept.version != picture._version || kept.area != area) {
        kept.version = picture._version;
        kept.area = area;
        kept.scale = scale;
        // Rounds outward to whole pixels: from -1.3, 10 wide, at scale 2 it runs from -3 to 18 and
        // is 21 wide.
        kept.left = static_cast<int>(std::floor(area.x * scale.x));
        kept.top = static_cast<int>(std::floor(area.y * scale.y));
        kept.width = static_cast<int>(std::ceil((area.x + area.width) * scale.x)) - kept.left;
        kept.height = static_cast<int>(std::ceil((area.y + area.height) * scale.y)) - kept.top;
        Image drawing(kept.width, kept.height);
        drawing.paint([&](cairo_t* canvas) {
            // The shift comes first in the code but acts last, so it is in pixels while `paint`
            // works in the node's units.
            cairo_translate(canvas, -kept.left, -kept.top);
            cairo_scale(canvas, scale.x, scale.y);
            paint(canvas);
        });
        _atlas.put(kept.spot, kept.width, kept.height, drawing.pixels());
    }
    _atlas.seen(kept.spot);
    // Uses the scale the drawing was made at, not the wanted one. A picture 100 pixels wide made
    // at 1 stays 100 units wide, and the matrix stretches it to 120 pixels at 1.2.
    const Corners place = crisp(_matrix, {kept.left / kept.scale.x, kept.top / kept.scale.y,
                                          kept.width / kept.scale.x, kept.height / kept.scale.y});
    useClip(around(place));
    use(*kept.spot.page, true);
    quad(place, {double(kept.spot.x), double(kept.spot.y), double(kept.width), double(kept.height)},
         packed(0xFFFFFF, _alpha));
}

void ScreenPainter::shape(const Shape& shape) {
    // The extra pixel leaves room for edges that crisp() rounds outward. fillMarked() also uses
    // this box to colour and wipe the marks.
    const Box covered = grown(transform(_matrix, shape.drawnBounds()), 1);
    if (shape.parts().empty() || !_clip.meets(covered)) return;
    useClip(covered);
    usePlain();
    const auto& outlines = shape.outlines(scale());
    for (size_t i = 0; i < outlines.size(); ++i) {
        const auto& part = shape.parts()[i];
        const uint32_t fill = part.fill ? packed(part.fill->rgb, part.fill->alpha * _alpha) : 0;
        // Only a rectangle without a stroke is moved to whole pixels; otherwise its edge would
        // shift against its line.
        const auto rectangle = fill && !part.stroke ? part.rectangle() : std::nullopt;
        if (rectangle) {
            if (!rectangle->empty()) plain(crisp(_matrix, *rectangle), fill);
        } else if (fill && outlines[i].size() == 1 && outlines[i][0].convex) {
            // One convex outline covers no pixel twice, so it needs no stencil and stays in the
            // batch.
            fan(outlines[i][0].points, fill);
        } else if (fill) {
            beginMarks(true);
            for (const auto& outline : outlines[i]) fan(outline.points, 0);
            endMarks();
            fillMarked(covered, fill);
        }
        const uint32_t line = part.stroke ? packed(part.stroke->rgb, part.stroke->alpha * _alpha) : 0;
        if (!line) continue;
        // Half the width, with the line at least one pixel wide: 0.5 units at a scale of 1 is
        // drawn as 1, a reach of 0.5.
        const double reach = std::max(part.width, 1 / scale()) / 2;
        if (!opaque(line)) beginMarks(false);  // where it crosses itself it must not show twice
        for (const auto& outline : outlines[i]) stroke(outline, reach, line);
        if (!opaque(line)) {
            endMarks();
            fillMarked(covered, line);
        }
    }
}

void ScreenPainter::pushMask(const Shape& mask, const glm::dmat3& matrix) {
    // Pushed before any early return, so each pushMask() has its popMask().
    _masks.push_back({_clip, false});
    const auto& parts = mask.parts();
    // A scissor can only be an upright rectangle, so a turned one goes through the stencil like
    // any other shape.
    const auto rectangle =
        parts.size() == 1 && parts[0].fill && upright(matrix) ? parts[0].rectangle() : std::nullopt;
    const Box box =
        rectangle ? around(crisp(matrix, *rectangle)) : grown(transform(matrix, mask.drawnBounds()), 1);
    if (box.empty() || (rectangle && rectangle->empty())) {
        // An empty mask hides everything below it.
        _clip = {0, 0, 0, 0};
        return;
    }
    // Far away it might not fit into an int.
    const Box seen = intersect(box, {0, 0, double(_screen.right), double(_screen.bottom)});
    _clip = {std::max(_clip.left, static_cast<int>(std::floor(seen.x))),
             std::max(_clip.top, static_cast<int>(std::floor(seen.y))),
             std::min(_clip.right, static_cast<int>(std::ceil(seen.x + seen.width))),
             std::min(_clip.bottom, static_cast<int>(std::ceil(seen.y + seen.height)))};
    // Past seven stencil masks only the surrounding box of a further one still clips.
    if (rectangle || _clip.empty() || _depth == DeepestMask) return;

    // fan() places points by `_matrix`, so the mask's own matrix stands in while it is marked.
    const glm::dmat3 before = std::exchange(_matrix, matrix);
    useClip(box);
    usePlain();
    const auto& outlines = mask.outlines(scale());
    for (size_t i = 0; i < outlines.size(); ++i) {
        if (!parts[i].fill) continue;
        beginMarks(true);
        for (const auto& outline : outlines[i]) fan(outline.points, 0);
        flush();
        // One mask deeper where the part is, the marks wiped.
        glStencilFunc(GL_NOTEQUAL, (_depth + 1) << DepthShift, WindingBits);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
        glStencilMask(0xFF);
        plain(corners(glm::dmat3(1), box), 0);
        endMarks();
    }
    _matrix = before;
    _masks.back().stencil = true;
    ++_depth;
    keepToMasks();
}

void ScreenPainter::popMask() {
    const Mask mask = _masks.back();
    _masks.pop_back();
    if (mask.stencil) {
        // What was drawn inside the mask must go out before its count is taken back.
        flush();
        --_depth;
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        // Passes where the count is above the outer depth and writes that depth: leaving the first
        // mask turns 0x20 into 0.
        glStencilFunc(GL_LESS, _depth << DepthShift, DepthBits);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
        // The clip is still the mask's own here and covers every pixel it raised, so it must not
        // be restored before this.
        const Box all{double(_clip.left), double(_clip.top), double(_clip.right - _clip.left),
                      double(_clip.bottom - _clip.top)};
        scissor(_clip);
        plain(corners(glm::dmat3(1), all), 0);
        endMarks();
        keepToMasks();
    }
    // The scissor may still be the old one; the next useClip() sets it right.
    _clip = mask.before;
}
