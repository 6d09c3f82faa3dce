#include "runtime/display/ChangeFinder.h"

#include <algorithm>
#include <cmath>

#include "runtime/display/FadingMask.h"

namespace {

constexpr double MinShadeAlpha = 0.5;  // a dark layer with at least this alpha hides most movement below it

Hasher& add(Hasher& hash, const Box& box) {
    return hash.add(box.x).add(box.y).add(box.width).add(box.height);
}

Hasher& add(Hasher& hash, const glm::dmat3& m) {
    return hash.add(m[0][0]).add(m[0][1]).add(m[1][0]).add(m[1][1]).add(m[2][0]).add(m[2][1]);
}

// Returns all pixels that drawing in `own` may change: painters round edges to whole pixels, and smoothing
// reaches a little further.
Box pixels(const glm::dmat3& matrix, const Box& own) {
    constexpr double Reach = 2;
    const Box box = transform(matrix, own);
    const double left = std::floor(box.x - Reach), top = std::floor(box.y - Reach);
    return {left, top, std::ceil(box.x + box.width + Reach) - left,
            std::ceil(box.y + box.height + Reach) - top};
}

// Returns the lowest alpha of a very small image, which layouts stretch to fill an area with one colour.
// Returns 0 for a larger image, since that is a picture and no plain area.
double alphaOfPlain(const Image& image, const Box& source) {
    constexpr double MaxPixels = 64;
    const Box pixels = intersect(source, {0, 0, double(image.width()), double(image.height())});
    if (pixels.empty() || pixels.width * pixels.height > MaxPixels) return 0;
    uint32_t least = 255;
    for (int y = int(pixels.y); y < pixels.y + pixels.height; ++y) {
        for (int x = int(pixels.x); x < pixels.x + pixels.width; ++x)
            least = std::min(least, image.at(x, y) >> 24);
    }
    return least / 255.0;
}

}  // namespace

ChangeFinder::Changes ChangeFinder::find(NodeGroup& root, const Box& stage) {
    std::swap(_now, _before);
    _now.parts.clear();
    _now.shade = 0;
    _stage = stage;
    _masks.assign(1, {stage});
    _matrix = glm::dmat3(1);
    _alpha = 1;
    child(root);

    const std::span now(_now.parts), before(_before.parts);
    return {difference(before.subspan(_before.shade), now.subspan(_now.shade)),
            difference(before.first(_before.shade), now.first(_now.shade)), _now.shade > 0};
}

// Returns the area where the two lists look different. If parts were added or removed, the equal parts at the
// start and at the end of the lists are skipped.
Box ChangeFinder::difference(std::span<const Part> before, std::span<const Part> now) {
    const auto same = [](const Part& a, const Part& b) { return a.hash == b.hash; };
    if (before.size() != now.size()) {
        const auto [a, b] = std::ranges::mismatch(before, now, same);
        before = {a, before.end()};
        now = {b, now.end()};
        while (!before.empty() && !now.empty() && same(before.back(), now.back())) {
            before = before.first(before.size() - 1);
            now = now.first(now.size() - 1);
        }
    }
    Box all;
    const size_t both = before.size() == now.size() ? now.size() : 0;
    for (size_t i = 0; i < both; ++i) {
        if (!same(before[i], now[i])) all = unite(all, unite(before[i].area, now[i].area));
    }
    for (const Part& part : before.subspan(both)) all = unite(all, part.area);
    for (const Part& part : now.subspan(both)) all = unite(all, part.area);
    return all;
}

void ChangeFinder::note(Hasher hash, const Box& own, const glm::dmat3& matrix) {
    const Box area = intersect(_masks.back().clip, pixels(matrix, own));
    if (area.empty()) return;
    add(hash, matrix).add(_alpha).add(_masks.back().hash);
    _now.parts.push_back({hash.number(), area});
}

void ChangeFinder::image(const Image& image, const Box& source, const Box& target, uint32_t tint,
                         bool smooth) {
    if (image.empty()) return;
    Hasher hash;
    hash.add(image.shared()->revision.number()).add(tint).add(smooth);
    add(hash, source);
    note(add(hash, target), target, _matrix);
    shade(target, alphaOfPlain(image, source));
}

void ChangeFinder::shape(const Shape& shape) {
    if (shape.parts().empty()) return;
    note(Hasher().add(shape.revision().number()), shape.drawnBounds(), _matrix);

    const auto& part = shape.parts().front();
    const auto rectangle = part.fill ? part.rectangle() : std::nullopt;
    if (rectangle) shade(*rectangle, part.fill->alpha);
}

void ChangeFinder::shade(const Box& own, double alpha) {
    const bool upright = _matrix[0][1] == 0 && _matrix[1][0] == 0;
    if (_masks.size() > 1 || !upright || alpha * _alpha < MinShadeAlpha) return;
    if (intersect(transform(_matrix, own), _stage) == _stage) _now.shade = _now.parts.size() - 1;
}

void ChangeFinder::cachedDrawing(CachedDrawing& picture, const Box& area,
                                 const std::function<void(cairo_t*)>&) {
    if (area.empty()) return;
    Hasher hash;
    hash.add(picture.revision().number());
    note(add(hash, area), area, _matrix);
}

void ChangeFinder::pushMask(const Shape& mask, const glm::dmat3& matrix) {
    const Mask& outer = _masks.back();
    Hasher hash;
    hash.add(outer.hash).add(mask.revision().number());
    if (const auto fading = FadingMask::of(mask))
        hash.add(fading->start).add(fading->end).add(fading->startGap).add(fading->endGap);
    const Mask inner{intersect(outer.clip, pixels(matrix, mask.drawnBounds())), add(hash, matrix).number()};
    _masks.push_back(inner);
}

void ChangeFinder::popMask() { _masks.pop_back(); }
