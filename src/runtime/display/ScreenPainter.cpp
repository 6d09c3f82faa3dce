#include "runtime/display/ScreenPainter.h"

#include <GLES3/gl3.h>
#include <cairo.h>

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>
#include <glm/matrix.hpp>

#include "runtime/display/FadingMask.h"
#include "runtime/gpu/WindowTexture.h"
#include "runtime/system/Window.h"

// The stencil holds two numbers per pixel: the winding number of the shape being drawn, and how many masks
// let the pixel through.
namespace {

constexpr uint32_t WindingBits = 0x1F, DepthBits = 0xE0;
constexpr int DepthShift = 5, DeepestMask = 7;
constexpr int HighestWhole = 1024, TileSide = 344;

uint32_t packed(uint32_t rgb, double alpha) {
    const auto byte = [&](uint32_t part) {
        return static_cast<uint32_t>(std::lround(part * std::clamp(alpha, 0.0, 1.0)));
    };
    return byte(rgb >> 16 & 255) | byte(rgb >> 8 & 255) << 8 | byte(rgb & 255) << 16 | byte(255) << 24;
}

// Multiplies an image's pixel by a packed colour.
uint32_t multiplied(uint32_t bgra, uint32_t colour) {
    const auto part = [&](int from, int to) {
        return ((bgra >> from & 255) * (colour >> to & 255) + 127) / 255 << to;
    };
    return part(16, 0) | part(8, 8) | part(0, 16) | part(24, 24);
}

bool opaque(uint32_t colour) { return colour >> 24 == 255; }

bool isOpaque(const Image& image, const Box& area) {
    for (int y = int(area.y); y < area.y + area.height; ++y) {
        const auto* const row = reinterpret_cast<const uint32_t*>(image.pixels()) + size_t(y) * image.width();
        if (!std::all_of(row + int(area.x), row + int(area.x + area.width), opaque)) return false;
    }
    return true;
}

// Returns the parts of `box` that are outside of `other`.
std::array<Box, 4> beside(const Box& box, const Box& other) {
    const Box both = intersect(box, other);
    if (both.empty()) return {box};
    const double right = both.x + both.width, bottom = both.y + both.height;
    return {{{box.x, box.y, box.width, both.y - box.y},
             {box.x, both.y, both.x - box.x, both.height},
             {right, both.y, box.x + box.width - right, both.height},
             {box.x, bottom, box.width, box.y + box.height - bottom}}};
}

Box grown(const Box& box, double by) {
    return {box.x - by, box.y - by, box.width + 2 * by, box.height + 2 * by};
}

// Returns boxes that contain all visible pixels of a picture, so that large transparent areas, such as the
// inside of a frame, needn't be drawn. Pixels next to visible ones are included, since smoothing uses them.
std::vector<Box> visibleParts(const Image& image) {
    constexpr int Side = 16;
    const Box whole{0, 0, double(image.width()), double(image.height())};
    const auto isClear = [&](const Box& area) {
        for (int y = int(area.y); y < area.y + area.height; ++y) {
            const auto* const row =
                reinterpret_cast<const uint32_t*>(image.pixels()) + size_t(y) * image.width();
            if (std::any_of(row + int(area.x), row + int(area.x + area.width), std::identity())) return false;
        }
        return true;
    };
    std::vector<Box> parts;
    size_t above = 0;  // index of the first part in the previous row
    for (double y = 0; y < whole.height; y += Side) {
        const size_t first = parts.size();
        for (double x = 0; x < whole.width; x += Side) {
            const Box cell = intersect({x, y, Side, Side}, whole);
            if (isClear(intersect(grown(cell, 1), whole))) continue;
            if (parts.size() > first && parts.back().x + parts.back().width == x)
                parts.back().width += cell.width;
            else
                parts.push_back(cell);
        }
        const auto goesOn = [](const Box& a, const Box& b) {
            return a.x == b.x && a.width == b.width && a.y + a.height == b.y;
        };
        const std::span last(parts.begin() + above, parts.begin() + first),
            row(parts.begin() + first, parts.end());
        if (!row.empty() && std::ranges::equal(last, row, goesOn)) {
            for (Box& part : last) part.height += row.front().height;
            parts.resize(first);
        } else {
            above = first;
        }
    }
    return parts;
}

bool upright(const glm::dmat3& m) { return (m[0][1] == 0 && m[1][0] == 0) || (m[0][0] == 0 && m[1][1] == 0); }

// Unless the box is rotated, rounds its edges to whole pixels, so that they are sharp and adjacent pictures
// meet without a gap.
Corners snapToPixels(const glm::dmat3& matrix, const Box& box) {
    auto result = corners(matrix, box);
    if (!upright(matrix)) return result;
    // Many edges lie on half pixels. Slightly more than 0.5 is added, so that all of these are rounded up, in
    // spite of small errors.
    constexpr double Half = 0.5 + 1.0 / 1024;
    const glm::dvec2 first = glm::floor(result[0] + Half);
    glm::dvec2 last = glm::floor(result[2] + Half);
    for (int i = 0; i < 2; ++i) {
        if (first[i] == last[i]) last[i] += result[2][i] < result[0][i] ? -1 : 1;
    }
    const bool turned = matrix[0][0] == 0;
    const glm::dvec2 lying{last.x, first.y}, standing{first.x, last.y};
    return {first, turned ? standing : lying, last, turned ? lying : standing};
}

// Returns the transform from an upright box to the given corners.
glm::dmat3 between(const Box& box, const Corners& place) {
    const glm::dvec2 across = (place[1] - place[0]) / box.width, down = (place[3] - place[0]) / box.height;
    return {{across, 0}, {down, 0}, {place[0] - across * box.x - down * box.y, 1}};
}

Box around(const Corners& c) {
    const glm::dvec2 low = glm::min(glm::min(c[0], c[1]), glm::min(c[2], c[3]));
    const glm::dvec2 high = glm::max(glm::max(c[0], c[1]), glm::max(c[2], c[3]));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool contains(const Box& area, const Box& box) {
    return box.x >= area.x && box.y >= area.y && box.x + box.width <= area.x + area.width &&
           box.y + box.height <= area.y + area.height;
}

bool overlap(const Box& area, const Box& box) {
    return !area.empty() && box.x < area.x + area.width && box.y < area.y + area.height &&
           box.x + box.width > area.x && box.y + box.height > area.y;
}

// The mipmap levels of an image: smaller copies, each made when it is first needed. Without them, the GPU
// would skip most of the pixels of an image that is shown much smaller than it is.
struct ImageTextures {
    struct Level {
        PictureCache::Spot spot;
        uint64_t revision = 0;
        bool opaque = false;
        std::vector<Box> parts;  // the areas that contain visible pixels
    };
    std::array<Level, 5> levels;
    std::vector<Level> tiles;  // the tiles of a picture that is higher than HighestWhole, row by row

    // Caches which parts of the image are opaque: a nine-slice image is drawn in nine parts, and its corners
    // may be transparent.
    std::vector<std::pair<Box, bool>> opaque;
    uint64_t opaqueRevision = 0;
};

struct DrawingTexture {
    PictureCache::Spot spot;
    uint64_t revision = 0;
    Box area;                    // in the node's units
    glm::dvec2 scale{0, 0};      // the scale at which the texture was drawn
    glm::dvec2 lastScale{0, 0};  // the scale at which the drawing was last shown
    int steadyFrames = 0;
    // The texture's area in pixels, relative to the node's origin.
    int left = 0, top = 0, width = 0, height = 0;

    bool fits(glm::dvec2 wanted) {
        steadyFrames = wanted == lastScale ? steadyFrames + 1 : 0;
        lastScale = wanted;
        if (wanted == scale) return true;
        // While its scale changes, a drawing is stretched instead of being redrawn in each frame.
        const glm::dvec2 off = glm::max(wanted / scale, scale / wanted);
        return std::max(off.x, off.y) <= 1.25 && steadyFrames < 3;
    }
};

template <class T>
T& keptIn(Ref<void>& kept) {
    if (!kept) kept = make<T>();
    return *static_cast<T*>(kept.get());
}

bool isOpaquePart(const Image& image, const Box& source) {
    auto& pixels = *image.shared();
    auto& [levels, tiles, known, revision] = keptIn<ImageTextures>(pixels.kept);
    constexpr size_t MaxParts = 9;
    if (std::exchange(revision, pixels.revision.number()) != revision || known.size() > MaxParts)
        known.clear();
    const auto found = std::ranges::find(known, source, &std::pair<Box, bool>::first);
    if (found != known.end()) return found->second;
    const double left = std::floor(source.x), top = std::floor(source.y);
    const Box area{left, top, std::ceil(source.x + source.width) - left,
                   std::ceil(source.y + source.height) - top};
    const bool inside = contains({0, 0, double(image.width()), double(image.height())}, area);
    return known.emplace_back(source, inside && isOpaque(image, area)).second;
}

// Finds the last large opaque image, such as a window's background. Earlier images needn't be drawn where it
// covers them.
class CoverFinder : public Painter {
public:
    CoverFinder(NodeGroup& root, const Box& stage) : _stage(stage) { child(root); }
    Box covered;
    size_t number = 0;  // position of the covering image in the drawing order

    void image(const Image& image, const Box& source, const Box& target, uint32_t, bool) override {
        ++_images;
        if (image.empty() || _masks > 0 || _alpha < 1 || !upright(_matrix)) return;
        const Box drawn = intersect(_stage, around(snapToPixels(_matrix, target)));
        const bool large = 4 * drawn.width * drawn.height > _stage.width * _stage.height;
        if (large && isOpaquePart(image, source)) covered = drawn, number = _images;
    }
    void shape(const Shape&) override {}
    void cachedDrawing(CachedDrawing&, const Box&, const std::function<void(cairo_t*)>&) override {}

protected:
    void pushMask(const Shape&, const glm::dmat3&) override { ++_masks; }
    void popMask() override { --_masks; }

private:
    const Box _stage;
    size_t _images = 0;
    int _masks = 0;
};

// Copies the 3D picture into the framebuffer. With a software renderer, this is much faster than drawing it.
// `top` is the stage's top row in the framebuffer, and `down` the step to the next row.
void copyPicture(const GpuPicture& picture, GLint stageLeft, GLint top, GLint down) {
    GLuint frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture.texture, 0);
    const Box& place = picture.place;
    const auto left = stageLeft + GLint(place.x), first = top + down * GLint(place.y),
               width = GLint(place.width), height = GLint(place.height);
    glBlitFramebuffer(0, 0, width, height, left, first, left + width, first + down * height,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glDeleteFramebuffers(1, &frame);
}

}  // namespace

ScreenPainter::ScreenPainter(Window& window) : _window(window), _pictures([this] { _batch.flush(); }) {}

glm::ivec4 ScreenPainter::stageInWindow() const {
    const Box stage = _window.stageArea();
    const auto height = int(stage.height);
    return {int(stage.x), _window.height() - int(stage.y) - height, int(stage.width), height};
}

bool ScreenPainter::canBlitToWindow() const {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    GLint samples = 0;
    glGetIntegerv(GL_SAMPLES, &samples);
    return samples == 0;
}

void ScreenPainter::draw(NodeGroup& root, uint32_t picture, const Box& place) {
    const glm::ivec4 stage = stageInWindow();
    _canvas = 0;
    _corner = {stage.x, stage.y};
    _screen = _area = {0, 0, double(stage.z), double(stage.w)};
    paint(root, {picture, place});
}

void ScreenPainter::draw(NodeGroup& root, const GpuPicture& picture, const Box& part, uint32_t framebuffer) {
    const glm::ivec4 stage = stageInWindow();
    _canvas = framebuffer;
    _corner = {0, 0};
    _screen = {0, 0, double(stage.z), double(stage.w)};
    _area = part;
    paint(root, picture);
}

void ScreenPainter::paint(NodeGroup& root, const GpuPicture& picture) {
    const bool drawsEverything = evictsNextFrame();
    begin();
    if (picture.texture && _canvas) {
        copyPicture(picture, 0, 0, 1);
    } else if (picture.texture && canBlitToWindow()) {
        copyPicture(picture, _corner.x, _corner.y + int(_screen.height), -1);
    } else if (picture.texture) {
        const Box& place = picture.place;
        _batch.use(picture.texture, static_cast<int>(place.width), static_cast<int>(place.height), true);
        _batch.quad(corners(_matrix, place), {0, 0, place.width, place.height}, ~0u);
        glDisable(GL_BLEND);  // the 3D picture's alpha is meaningless
        _batch.flush();
        glEnable(GL_BLEND);
    }
    _ground.open = _area == _screen;
    if (!drawsEverything) {
        const CoverFinder found(root, _screen);
        _covered = found.covered;
        _beforeCover = found.number;
    }
    child(root);
    endGround();
    _batch.end();
    glDisable(GL_SCISSOR_TEST);
}

// Draws the ground: the large pictures with which the display list begins. They mostly stay the same while
// something moves over them, so a copy of the result is kept, which a software renderer copies much faster
// than it draws the pictures.
void ScreenPainter::endGround() {
    if (!std::exchange(_ground.open, false)) return;
    const bool isUnchanged = _ground.canvas == _canvas && _ground.area == _area &&
                             _ground.covered == _covered && _ground.layers == _ground.before;
    if (!isUnchanged) _ground.copy = {};
    if (_ground.copy) {
        copyGround(true);
    } else {
        drawGround();
        if (isUnchanged && _ground.hides && (_canvas || canBlitToWindow())) {
            _batch.flush();
            _ground.copy = makeWindowTexture(_window.context(), int(_area.width), int(_area.height));
            copyGround(false);
        }
    }
    _ground.canvas = _canvas;
    _ground.area = _area;
    _ground.covered = _covered;
    _ground.before.swap(_ground.layers);
    _ground.layers.clear();
}

void ScreenPainter::drawGround() {
    _ground.hides = false;
    const glm::dmat3 matrix = _matrix;
    const double alpha = _alpha;
    for (const Layer& layer : _ground.layers) {
        _matrix = layer.matrix;
        _alpha = layer.alpha;
        picture(*layer.image, layer.source, layer.target, layer.tint, layer.smooth);
    }
    _matrix = matrix;
    _alpha = alpha;
}

void ScreenPainter::copyGround(bool back) {
    GLuint frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _ground.copy, 0);
    glBindFramebuffer(back ? GL_DRAW_FRAMEBUFFER : GL_READ_FRAMEBUFFER, _canvas);
    glDisable(GL_SCISSOR_TEST);
    const glm::ivec2 size(_screen.width, _screen.height), none(0);
    const glm::ivec2 from = back ? none : _corner, to = back ? _corner : none;
    glBlitFramebuffer(from.x, from.y, from.x + size.x, from.y + size.y, to.x, to.y, to.x + size.x,
                      to.y + size.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, _canvas);
    glDeleteFramebuffers(1, &frame);
}

void ScreenPainter::begin() {
    _clip = _area;
    _matrix = glm::dmat3(1);
    _alpha = 1;
    _depth = 0;
    _masks.clear();
    _covered = {};
    _beforeCover = 0;
    _hasWhitePixel = false;

    const auto width = static_cast<int>(_screen.width), height = static_cast<int>(_screen.height);
    glBindFramebuffer(GL_FRAMEBUFFER, _canvas);
    glViewport(_corner.x, _corner.y, width, height);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_RASTERIZER_DISCARD);
    glDisable(GL_POLYGON_OFFSET_FILL);
    glDisable(GL_SAMPLE_ALPHA_TO_COVERAGE);
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    glBlendEquation(GL_FUNC_ADD);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glStencilMask(0xFF);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    _batch.begin(_window.context(), width, height, _canvas != 0);
    glClearColor(0, 0, 0, 1);
    glClearStencil(0);
    scissor(_area);
    // If the whole stage is drawn, the scissor stays off, so that the bars beside the stage are cleared, too.
    if (_area != _screen) glEnable(GL_SCISSOR_TEST);
    // Depth and stencil share a buffer: a software renderer clears both faster than one of them.
    glDepthMask(GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
    _pictures.begin(_window.context());
}

Image ScreenPainter::read(Image image) {
    const glm::ivec4 stage = stageInWindow();
    const int width = stage.z, height = stage.w;
    if (image.width() != width || image.height() != height) image = Image(width, height);
    if (image.empty()) return image;
    GlName frame, colours;
    if (!canBlitToWindow()) {  // multisampled pixels can only be read from a copy of the same format
        const glm::ivec2 far(stage.x + width, stage.y + height);
        GLint alphaBits = 0;
        glGetIntegerv(GL_ALPHA_BITS, &alphaBits);
        frame = makeGlName<glGenFramebuffers, glDeleteFramebuffers>(_window.context());
        colours = makeGlName<glGenRenderbuffers, glDeleteRenderbuffers>(_window.context());
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
        glBindRenderbuffer(GL_RENDERBUFFER, colours);
        glRenderbufferStorage(GL_RENDERBUFFER, alphaBits > 0 ? GL_RGBA8 : GL_RGB8, far.x, far.y);
        glFramebufferRenderbuffer(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, colours);
        glBlitFramebuffer(0, 0, far.x, far.y, 0, 0, far.x, far.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    }
    uint8_t* const pixels = image.edit();
    glReadPixels(stage.x, stage.y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);

    // GL begins with the bottom row and with red, an image with the top row and with blue. All pixels become
    // opaque, since the alpha of a copied 3D picture is meaningless.
    const auto turned = [](uint32_t pixel) {
        return 0xFF000000 | (pixel & 0xFF) << 16 | (pixel & 0xFF00) | (pixel >> 16 & 0xFF);
    };
    auto* const colors = reinterpret_cast<uint32_t*>(pixels);
    for (int y = 0; y < (height + 1) / 2; ++y) {
        uint32_t *const top = colors + size_t(y) * width, *const bottom =
                                                              colors + size_t(height - 1 - y) * width;
        for (int x = 0; x < width; ++x) {
            const uint32_t above = turned(bottom[x]);
            bottom[x] = turned(top[x]);
            top[x] = above;
        }
    }
    return image;
}

void ScreenPainter::scissor(const Box& area) {
    _scissor = area;
    const double bottom = _canvas ? area.y : _screen.height - area.y - area.height;
    glScissor(_corner.x + static_cast<int>(area.x), _corner.y + static_cast<int>(bottom),
              static_cast<int>(area.width), static_cast<int>(area.height));
}

void ScreenPainter::use(const PictureCache::Page& page, bool smooth, bool solid) {
    _batch.use(page.texture, page.width, page.height, smooth, solid);
    _hasWhitePixel = page.shared && !solid;
}

bool ScreenPainter::shows(const Box& drawn) const {
    return overlap(_clip, drawn) && !contains(_covered, intersect(_clip, drawn));
}

// True if an area is so large that drawing it without a texture, or without blending, is worth a separate
// draw call.
bool ScreenPainter::isLarge(const Box& drawn) const {
    constexpr double Pixels = 20'000;
    const Box seen = intersect(_clip, drawn);
    return !seen.empty() && seen.width * seen.height > Pixels;
}

// Returns whether an opaque picture can be drawn in this colour without blending, which is faster.
bool ScreenPainter::hides(const Box& drawn, uint32_t colour) const {
    return opaque(colour) && !_batch.fading().touches(drawn) && isLarge(drawn);
}

void ScreenPainter::usePlain(const Box& drawn) {
    if (isLarge(drawn)) {
        _batch.useNone();
        _hasWhitePixel = true;
    } else if (!_hasWhitePixel) {
        use(_pictures.sharedPage(), true);
    }
}

// Clips what is drawn next. A drawing completely inside the clip needs no scissor, so it can join a batch
// that isn't clipped.
void ScreenPainter::useClip(const Box& drawn) {
    const bool inside = contains(_clip, drawn);
    if (_scissor == _clip || (inside && _scissor == _area)) return;
    _batch.flush();
    scissor(inside ? _area : _clip);
}

void ScreenPainter::limitToMasks() {
    if (_depth == 0) return glDisable(GL_STENCIL_TEST);
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, _depth << DepthShift, DepthBits);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
}

void ScreenPainter::beginMarks(bool windings) {
    _batch.flush();
    glEnable(GL_STENCIL_TEST);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glStencilMask(WindingBits);
    if (windings) {
        glStencilFunc(GL_EQUAL, _depth << DepthShift, DepthBits);
        glStencilOpSeparate(GL_FRONT, GL_KEEP, GL_KEEP, GL_INCR_WRAP);
        glStencilOpSeparate(GL_BACK, GL_KEEP, GL_KEEP, GL_DECR_WRAP);
    } else {
        glStencilFunc(GL_EQUAL, _depth << DepthShift | 1, DepthBits);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    }
}

void ScreenPainter::endMarks() {
    _batch.flush();
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

// Fills the pixels that have been marked in the stencil since beginMarks(), and clears the marks.
void ScreenPainter::fillMarked(const Box& area, uint32_t colour) {
    glStencilFunc(GL_NOTEQUAL, 0, WindingBits);
    glStencilOp(GL_KEEP, GL_KEEP, GL_ZERO);
    _batch.plain(corners(glm::dmat3(1), area), colour);
    _batch.flush();
    glStencilMask(0xFF);
    limitToMasks();
}

void ScreenPainter::image(const Image& image, const Box& source, const Box& target, uint32_t tint,
                          bool smooth) {
    if (_beforeCover > 0 && --_beforeCover == 0) _covered = {};
    if (image.empty()) return;
    const Box covered = around(snapToPixels(_matrix, target));
    if (!shows(covered)) return;
    if (_ground.open && isLarge(covered)) {
        _ground.layers.push_back(
            {&image, image.shared()->revision.number(), source, target, tint, smooth, _alpha, _matrix});
        return;
    }
    endGround();
    picture(image, source, target, tint, smooth);
}

void ScreenPainter::picture(const Image& image, const Box& source, const Box& target, uint32_t tint,
                            bool smooth) {
    const Corners place = snapToPixels(_matrix, target);
    const Box covered = around(place);
    if (smooth && isLarge(covered) && rows(image, source, place, packed(tint, _alpha))) return;
    const double shrunk = std::min({source.width / target.width / std::hypot(_matrix[0][0], _matrix[0][1]),
                                    source.height / target.height / std::hypot(_matrix[1][0], _matrix[1][1]),
                                    source.width / 2, source.height / 2});
    int halvings = smooth ? std::clamp(std::ilogb(shrunk * 1.01), 0, 4) : 0;
    while (std::max(image.width(), image.height()) >> halvings > _pictures.longestSide()) ++halvings;
    if (halvings == 0 && image.height() > HighestWhole)
        return tiles(image, source, place, packed(tint, _alpha), smooth);
    const int width = std::max(1, image.width() >> halvings),
              height = std::max(1, image.height() >> halvings);
    auto& pixels = *image.shared();
    auto& [spot, revision, hidesAll, parts] = keptIn<ImageTextures>(pixels.kept).levels[halvings];
    if (!spot.isValid() || revision != pixels.revision.number()) {
        const Image shown = halvings ? image.scaled(width, height, true) : image;
        parts = visibleParts(shown);
        _pictures.put(spot, width, height, shown.pixels());
        revision = pixels.revision.number();
        hidesAll = isOpaque(shown, {0, 0, double(width), double(height)});
    }
    _pictures.markDrawn(spot);
    useClip(covered);
    const uint32_t colour = packed(tint, _alpha);
    const bool solid = hides(covered, colour) && (hidesAll || (halvings == 0 && isOpaquePart(image, source)));
    if (solid && contains(covered, _screen)) _ground.hides = true;
    use(*spot.page, smooth, solid);
    const double x = double(width) / image.width(), y = double(height) / image.height();
    const Box from{source.x * x, source.y * y, source.width * x, source.height * y};
    const auto onPage = [&, &spot = spot](const Box& box) {
        return Box{spot.x + box.x, spot.y + box.y, box.width, box.height};
    };
    const glm::dmat3 toStage = between(from, place);
    const Box hidden = upright(toStage) ? transform(glm::inverse(toStage), _covered) : Box();
    for (const Box& part : parts) {
        for (const Box& shown : beside(intersect(part, from), hidden)) {
            if (!shown.empty()) _batch.quad(corners(toStage, shown), onPage(shown), onPage(from), colour);
        }
    }
}

// Draws an image that is only a few pixels large and has one colour per row, such as a dark layer or a plain
// background. This is faster without a texture. Returns false for any other image.
bool ScreenPainter::rows(const Image& image, const Box& source, const Corners& place, uint32_t tint) {
    constexpr int MaxSide = 64;
    const int left = int(source.x), top = int(source.y), width = int(source.width),
              height = int(source.height);
    const Box whole{double(left), double(top), double(width), double(height)};
    const Box covered = around(place);
    if (_batch.fading().touches(covered) || source != whole || whole.empty() ||
        std::max(width, height) > MaxSide)
        return false;
    if (intersect(whole, {0, 0, double(image.width()), double(image.height())}) != whole) return false;
    const auto* const pixels = reinterpret_cast<const uint32_t*>(image.pixels());
    std::array<uint32_t, MaxSide> colours;
    bool clear = true, even = true;
    for (int y = 0; y < height; ++y) {
        const uint32_t* const row = pixels + size_t(top + y) * image.width() + left;
        if (std::any_of(row, row + width, [&](uint32_t pixel) { return pixel != *row; })) return false;
        colours[y] = multiplied(*row, tint);
        clear &= *row == 0;
        even &= *row == pixels[size_t(top) * image.width() + left];
    }
    if (clear) return true;
    constexpr double ThinnestRow = 4;  // pixels; with thinner rows, drawing the texture is faster
    if (!even && glm::distance(place[0], place[3]) < ThinnestRow * height) return false;
    useClip(covered);
    usePlain(covered);
    if (even && upright(_matrix)) {
        for (const Box& shown : beside(covered, _covered)) {
            if (!shown.empty()) _batch.plain(corners(glm::dmat3(1), shown), colours[0]);
        }
        return true;
    }
    if (even) return _batch.plain(place, colours[0]), true;
    // Draws gradients that look like a smoothed texture: each row has its own colour in its middle, and
    // blends into the next row.
    const glm::dvec2 down = (place[3] - place[0]) / double(height);
    for (int i = 0; i <= height; ++i) {
        const glm::dvec2 from = down * std::max(i - 0.5, 0.0), to = down * std::min(i + 0.5, double(height));
        _batch.blend({place[0] + from, place[1] + from, place[1] + to, place[0] + to},
                     colours[std::max(i - 1, 0)], colours[std::min(i, height - 1)]);
    }
    return true;
}

// Uploads only the visible tiles of a picture that is scrolled, since all of it at once would delay a frame.
// Each tile has a border of its neighbours' pixels, so that smoothing leaves no seam.
void ScreenPainter::tiles(const Image& image, const Box& source, const Corners& place, uint32_t colour,
                          bool smooth) {
    const int columns = (image.width() + TileSide - 1) / TileSide,
              rows = (image.height() + TileSide - 1) / TileSide;
    const Box whole{0, 0, double(image.width()), double(image.height())};
    const glm::dmat3 toStage = between(source, place);
    auto& pixels = *image.shared();
    auto& kept = keptIn<ImageTextures>(pixels.kept).tiles;
    kept.resize(columns * rows);
    for (int i = 0; i < columns * rows; ++i) {
        const Box tile{double(i % columns * TileSide), double(i / columns * TileSide), TileSide, TileSide};
        const Box shown = intersect(tile, source), stored = intersect(grown(tile, 1), whole);
        const Corners quad = corners(toStage, shown);
        if (shown.empty() || !shows(around(quad))) continue;
        auto& [spot, revision, hidesAll, parts] = kept[i];
        if (!spot.isValid() || revision != pixels.revision.number()) {
            glPixelStorei(GL_UNPACK_ROW_LENGTH, image.width());
            _pictures.put(spot, int(stored.width), int(stored.height),
                          image.pixels() + 4 * size_t(stored.y * whole.width + stored.x));
            glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
            revision = pixels.revision.number();
            hidesAll = isOpaque(image, stored);
        }
        _pictures.markDrawn(spot);
        useClip(around(quad));
        use(*spot.page, smooth, hidesAll && hides(around(quad), colour));
        const auto onPage = [&, &spot = spot](const Box& box) {
            return Box{spot.x + box.x - stored.x, spot.y + box.y - stored.y, box.width, box.height};
        };
        _batch.quad(quad, onPage(shown), onPage(intersect(stored, source)), colour);
    }
}

void ScreenPainter::cachedDrawing(CachedDrawing& picture, const Box& area,
                                  const std::function<void(cairo_t*)>& paint) {
    if (area.empty() || !shows(grown(transform(_matrix, area), 2))) return;
    endGround();
    glm::dvec2 scale{std::hypot(_matrix[0][0], _matrix[0][1]), std::hypot(_matrix[1][0], _matrix[1][1])};
    scale = glm::min(scale, (_pictures.longestSide() - 4.0) / glm::dvec2{area.width, area.height});

    auto& kept = keptIn<DrawingTexture>(picture._kept);
    const bool fits = kept.fits(scale);
    if (!fits || !kept.spot.isValid() || kept.revision != picture.revision().number() || kept.area != area) {
        kept.revision = picture.revision().number();
        kept.area = area;
        kept.scale = scale;
        kept.left = static_cast<int>(std::floor(area.x * scale.x));
        kept.top = static_cast<int>(std::floor(area.y * scale.y));
        kept.width = static_cast<int>(std::ceil((area.x + area.width) * scale.x)) - kept.left;
        kept.height = static_cast<int>(std::ceil((area.y + area.height) * scale.y)) - kept.top;
        Image drawing(kept.width, kept.height);
        drawing.paint([&](cairo_t* canvas) {
            cairo_translate(canvas, -kept.left, -kept.top);
            cairo_scale(canvas, scale.x, scale.y);
            paint(canvas);
        });
        _pictures.put(kept.spot, kept.width, kept.height, drawing.pixels());
    }
    _pictures.markDrawn(kept.spot);
    const Corners place = snapToPixels(_matrix, {kept.left / kept.scale.x, kept.top / kept.scale.y,
                                                 kept.width / kept.scale.x, kept.height / kept.scale.y});
    if (kept.scale != scale) _stretchedArea = unite(_stretchedArea, grown(around(place), 2));
    useClip(around(place));
    use(*kept.spot.page, true);
    _batch.quad(place, {double(kept.spot.x), double(kept.spot.y), double(kept.width), double(kept.height)},
                packed(0xFFFFFF, _alpha));
}

// Returns the bounds of one part of a shape. Filling is limited to them, since a shape may have many small
// parts.
static Box boundsOf(const std::vector<Shape::Outline>& part) {
    glm::dvec2 low(INFINITY), high(-INFINITY);
    for (const auto& outline : part) {
        for (const glm::dvec2 point : outline.points)
            low = glm::min(low, point), high = glm::max(high, point);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void ScreenPainter::shape(const Shape& shape) {
    const Box covered = grown(transform(_matrix, shape.drawnBounds()), 1);
    if (shape.parts().empty() || !shows(covered)) return;
    endGround();
    useClip(covered);
    usePlain(covered);
    const auto& outlines = shape.outlines(scale());
    for (size_t i = 0; i < outlines.size(); ++i) {
        const auto& part = shape.parts()[i];
        const uint32_t fill = part.fill ? packed(part.fill->rgb, part.fill->alpha * _alpha) : 0;
        const auto rectangle = fill && !part.stroke ? part.rectangle() : std::nullopt;
        if (rectangle) {
            if (!rectangle->empty()) _batch.plain(snapToPixels(_matrix, *rectangle), fill);
        } else if (fill && outlines[i].size() == 1 && !outlines[i][0].crosses) {
            _batch.triangles(_matrix, outlines[i][0], fill);
        } else if (fill) {
            beginMarks(true);
            for (const auto& outline : outlines[i]) _batch.fan(_matrix, outline.points);
            endMarks();
            fillMarked(grown(transform(_matrix, boundsOf(outlines[i])), 1), fill);
        }
        const uint32_t line = part.stroke ? packed(part.stroke->rgb, part.stroke->alpha * _alpha) : 0;
        if (!line) continue;
        const double width = std::max(part.width, 1 / scale());
        // The pixels of a translucent line are marked first, so that none is drawn twice where the line
        // crosses itself.
        if (!opaque(line)) beginMarks(false);
        for (const auto& outline : outlines[i]) _batch.stroke(_matrix, outline, width, line);
        if (!opaque(line)) {
            endMarks();
            fillMarked(covered, line);
        }
    }
}

void ScreenPainter::pushMask(const Shape& mask, const glm::dmat3& matrix) {
    endGround();
    _masks.push_back({_clip, _batch.fading(), false});
    const auto& parts = mask.parts();
    const auto rectangle =
        parts.size() == 1 && parts[0].fill && upright(matrix) ? parts[0].rectangle() : std::nullopt;
    const auto fading = rectangle ? FadingMask::of(mask) : nullptr;
    Box box = rectangle ? around(snapToPixels(matrix, *rectangle))
                        : grown(transform(matrix, mask.drawnBounds()), 1);
    if (fading) {
        const int axis = fading->sideways ? 0 : 1;
        const double pixels = std::abs(matrix[axis][axis]), gap = std::round(fading->startGap * pixels);
        (axis ? box.y : box.x) += gap;
        (axis ? box.height : box.width) -= gap + std::round(fading->endGap * pixels);
        _batch.fade({axis, axis ? box.y : box.x, axis ? box.y + box.height : box.x + box.width,
                     fading->start * pixels, fading->end * pixels});
    }
    const double left = std::floor(box.x), top = std::floor(box.y);
    _clip = intersect(_clip,
                      {left, top, std::ceil(box.x + box.width) - left, std::ceil(box.y + box.height) - top});
    if (rectangle && rectangle->empty()) _clip = {};
    if (rectangle || _clip.empty() || _depth == DeepestMask) return;

    const glm::dmat3 before = std::exchange(_matrix, matrix);
    useClip(box);
    usePlain(box);
    const auto& outlines = mask.outlines(scale());
    for (size_t i = 0; i < outlines.size(); ++i) {
        if (!parts[i].fill) continue;
        beginMarks(true);
        for (const auto& outline : outlines[i]) _batch.fan(_matrix, outline.points);
        _batch.flush();
        // Adds 1 to the number of masks that the stencil holds for each marked pixel, and clears the marks.
        glStencilFunc(GL_NOTEQUAL, (_depth + 1) << DepthShift, WindingBits);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
        glStencilMask(0xFF);
        _batch.plain(corners(glm::dmat3(1), box), 0);
        endMarks();
    }
    _matrix = before;
    _masks.back().stencil = true;
    ++_depth;
    limitToMasks();
}

void ScreenPainter::popMask() {
    const Mask mask = _masks.back();
    _masks.pop_back();
    if (mask.stencil) {
        _batch.flush();
        --_depth;
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        glStencilFunc(GL_LESS, _depth << DepthShift, DepthBits);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
        scissor(_clip);
        _batch.plain(corners(glm::dmat3(1), _clip), 0);
        endMarks();
        limitToMasks();
    }
    _clip = mask.before;
    _batch.fade(mask.fading);
}
