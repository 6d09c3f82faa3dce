/*
 * Records drawing commands as parts, each with the style that was set when it began, and converts
 * them to polygons on demand. Lines and curves go through segment(), which appends to `_parts` and
 * calls changed() to invalidate the cached bounds and outlines. moveTo() and line() only set the
 * pen or the style and a flag, `_newPath` or `_newPart`, on which the next segment acts. flatten()
 * replaces curves by lines and has each outline triangulated; outlines(), drawnBounds() and hit()
 * use it at different scales.
 */
#include "runtime/display/Shape.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vector_relational.hpp>

#include "runtime/base/Error.h"
#include "runtime/display/Painter.h"

namespace {

constexpr double Deviation = 0.25;  // largest distance between a curve and its lines, in pixels
constexpr double Hairline = 0.001;  // a thinner line is treated as this wide when the bounds are computed
constexpr double ArcControl = 0.5522847498;  // for replacing a quarter circle by a cubic curve

// The number of pieces follows from the largest distance between a curve and its chords, 0.75 *
// bend / pieces², where `bend` is the larger second difference of the control points. A quarter
// circle of radius 100 at scale 1 has a bend of about 46, and sqrt(0.75 * 46 / 0.25) = 11.7 gives
// 12 pieces. A straight curve still gets one piece, which adds its end.
void addCurve(std::vector<glm::dvec2>& points, const Shape::Segment& curve, double scale) {
    const glm::dvec2 from = points.back();
    const double bend = std::max(glm::length(from - 2.0 * curve.a + curve.b),
                                 glm::length(curve.a - 2.0 * curve.b + curve.to));
    const int pieces =
        static_cast<int>(std::clamp(std::ceil(std::sqrt(0.75 * bend * scale / Deviation)), 1.0, 200.0));
    for (int i = 1; i <= pieces; ++i) {
        const double t = double(i) / pieces, u = 1 - t;
        points.push_back(u * u * u * from + 3 * u * u * t * curve.a + 3 * u * t * t * curve.b +
                         t * t * t * curve.to);
    }
}

// True if the outline turns to one side only, and goes round only once (a pentagram goes round twice).
bool isConvex(const std::vector<glm::dvec2>& points) {
    const size_t count = points.size();
    int left = 0, right = 0, reversals = 0;
    double run = 0;
    glm::dvec2 before = points[0] - points[count - 1];
    for (size_t i = 0; i < count; ++i) {
        const glm::dvec2 side = points[(i + 1) % count] - points[i];
        if (side == glm::dvec2{0, 0}) continue;
        const double turn = before.x * side.y - before.y * side.x;
        left += turn < 0;
        right += turn > 0;
        // A loop that turns to one side changes its x direction twice per round. The change at the
        // starting point may go uncounted, so two rounds still give at least three. Upright sides
        // keep the last direction.
        if (side.x * run < 0) ++reversals;
        if (side.x != 0) run = side.x;
        before = side;
    }
    return (left == 0 || right == 0) && reversals <= 2;
}

// Triangulates the outline by ear clipping. A software renderer fills triangles in half the time that the
// stencil takes.
void triangulate(Shape::Outline& outline) {
    constexpr size_t MaxCorners = 256;  // limited, since all pairs of sides are compared
    const auto& points = outline.points;
    const auto turn = [&](uint16_t a, uint16_t b, uint16_t c) {
        const glm::dvec2 side = points[b] - points[a], to = points[c] - points[a];
        return side.x * to.y - side.y * to.x;
    };
    std::vector<uint16_t> left;
    for (size_t i = 0; i < points.size() && left.size() <= MaxCorners; ++i) {
        if (points[i] != points[i ? i - 1 : points.size() - 1]) left.push_back(i);
    }
    if (isConvex(points)) {
        // Makes a fan round the first corner: a square becomes the triangles 0, 1, 2 and 0, 2, 3.
        for (size_t i = 2; i < left.size(); ++i)
            outline.triangles.insert(outline.triangles.end(), {left[0], left[i - 1], left[i]});
        return;
    }
    // Assumed until the end: the early returns below leave the outline without triangles and
    // marked as crossing.
    outline.crosses = true;
    if (left.size() > MaxCorners) return;
    const auto next = [&](size_t i) { return left[(i + 1) % left.size()]; };
    double area = 0;
    for (size_t i = 0; i < left.size(); ++i) {
        const uint16_t a = left[i], b = next(i);
        area += turn(left[0], a, b);
        // Skips the neighbours, which share a corner with side i. The last side is a neighbour of
        // side 0, so of five sides, side 0 is compared with 2 and 3 only.
        for (size_t k = i + 2; k < left.size() - (i == 0); ++k) {
            const uint16_t c = left[k], d = next(k);
            // This also decides for sides on one line: all four turns are then 0, and only the
            // boxes show whether the sides are apart.
            const bool apart =
                glm::any(glm::lessThan(glm::max(points[a], points[b]), glm::min(points[c], points[d]))) ||
                glm::any(glm::lessThan(glm::max(points[c], points[d]), glm::min(points[a], points[b])));
            if (!apart && turn(a, b, c) * turn(a, b, d) <= 0 && turn(c, d, a) * turn(c, d, b) <= 0) return;
        }
    }
    // Ears are recognised by a positive turn below, so the corners have to run in the direction
    // that gives a positive area.
    if (area < 0) std::ranges::reverse(left);
    for (size_t at = 0, tried = 0; left.size() > 2; ++tried) {
        // Corner after corner gave no ear, so the triangles cut so far are dropped, and `crosses`
        // stays true.
        if (tried == left.size()) return outline.triangles.clear();
        at %= left.size();
        const uint16_t a = left[(at + left.size() - 1) % left.size()], b = left[at], c = next(at);
        const bool isFree = std::ranges::none_of(left, [&](uint16_t p) {
            return p != a && p != b && p != c && turn(a, b, p) >= 0 && turn(b, c, p) >= 0 &&
                   turn(c, a, p) >= 0;
        });
        if (turn(a, b, c) > 0 && isFree) {
            outline.triangles.insert(outline.triangles.end(), {a, b, c});
        } else if (turn(a, b, c) != 0) {
            ++at;
            continue;
        }
        // A corner on a straight line is removed here without a triangle. `at` then skips the next
        // corner, which spreads the ears round the outline: once corner 1 of 0 to 5 is cut, corner
        // 3 is tried next.
        left.erase(left.begin() + at++);
        tried = 0;
    }
    outline.crosses = false;
}

std::vector<Shape::Outline> flatten(const std::vector<Shape::Segment>& path, double scale) {
    std::vector<Shape::Outline> outlines;
    for (const auto& segment : path) {
        switch (segment.kind) {
            case Shape::Segment::Kind::Move:
                outlines.push_back({{segment.to}});
                break;
            case Shape::Segment::Kind::Line:
                // Skips points that are too close: a map shown as a whole has thousands of them on one pixel.
                if (glm::distance(outlines.back().points.back(), segment.to) * scale > Deviation) {
                    // The distance is measured from the last point kept, so short steps add up: at
                    // scale 1, the third of several steps of 0.1 is kept.
                    outlines.back().points.push_back(segment.to);
                }
                break;
            case Shape::Segment::Kind::Cubic:
                addCurve(outlines.back().points, segment, scale);
                break;
            case Shape::Segment::Kind::Close:
                outlines.back().closed = true;
                break;
        }
    }
    for (auto& outline : outlines) triangulate(outline);
    return outlines;
}

int winding(const std::vector<Shape::Outline>& outlines, glm::dvec2 p) {
    int count = 0;
    for (const auto& outline : outlines) {
        // Starting from the last point treats an open outline as closed.
        glm::dvec2 a = outline.points.back();
        for (const glm::dvec2 b : outline.points) {
            // Counts the sides at greater x than p, +1 if y grows along them and -1 if it falls,
            // so opposite rings cancel out and leave a hole. Only one end of a side's y range is
            // included: level sides don't count, and a corner where two sides meet isn't counted
            // twice.
            if ((a.y <= p.y) != (b.y <= p.y)) {
                const double side = (b.x - a.x) * (p.y - a.y) - (p.x - a.x) * (b.y - a.y);
                if (b.y > a.y ? side > 0 : side < 0) count += b.y > a.y ? 1 : -1;
            }
            a = b;
        }
    }
    return count;
}

}  // namespace

std::optional<Box> Shape::Part::rectangle() const {
    if (path.size() != 5 || path[4].kind != Segment::Kind::Close) return std::nullopt;
    for (size_t i = 0; i < 4; ++i) {
        const glm::dvec2 side = path[(i + 1) % 4].to - path[i].to,
                         next = path[(i + 2) % 4].to - path[(i + 1) % 4].to;
        const bool lies = side.y == 0 && next.x == 0, stands = side.x == 0 && next.y == 0;
        if ((!lies && !stands) || path[i].kind == Segment::Kind::Cubic) return std::nullopt;
    }
    // Corners 0 and 2 are opposite in either direction, so rect(10, 0, -4, 5) gives x 6 and width
    // 4.
    const glm::dvec2 a = glm::min(path[0].to, path[2].to), b = glm::max(path[0].to, path[2].to);
    return Box{a.x, a.y, b.x - a.x, b.y - a.y};
}

void Shape::changed() {
    _revision.change();
    _bounds.reset();
    _outlinesScale = 0;
}

void Shape::clear() {
    _parts.clear();
    _fill.reset();
    _stroke.reset();
    _pen = {0, 0};
    _newPart = _newPath = true;
    changed();
}

void Shape::segment(Segment::Kind kind, glm::dvec2 to, glm::dvec2 a, glm::dvec2 b) {
    if (_newPart) {
        // The part keeps its own copy of the style, so a later line() or beginFill() doesn't
        // recolour it.
        _parts.push_back({{}, _fill, _stroke, _width});
        _newPart = false;
        _newPath = true;
    }
    auto& path = _parts.back().path;
    if (_newPath) path.push_back({Segment::Kind::Move, {}, {}, _pen});
    _newPath = false;
    path.push_back({kind, a, b, to});
    _pen = to;
    changed();
}

// Closes the path with a line, and moves the pen back to the path's start.
void Shape::close() {
    if (_newPart || _newPath) return;
    auto& path = _parts.back().path;
    // The search finds a Move, since segment() begins each piece of path with one.
    const auto begin = std::find_if(path.rbegin(), path.rend(),
                                    [](const Segment& s) { return s.kind == Segment::Kind::Move; });
    const glm::dvec2 start = begin->to;
    segment(Segment::Kind::Close, start);
    _newPath = true;
}

void Shape::beginFill(uint32_t rgb, double alpha) {
    endFill();
    _fill = Colour{rgb, alpha};
    _newPart = true;
}

void Shape::endFill() {
    if (!_fill) return;
    close();
    _fill.reset();
    _newPart = true;
}

void Shape::line(double width, uint32_t rgb, double alpha) {
    _stroke = Colour{rgb, alpha};
    _width = width;
    // In the middle of a fill this splits it: what follows becomes a part of its own with the same
    // fill.
    _newPart = true;
}

void Shape::noLine() {
    _stroke.reset();
    _newPart = true;
}

void Shape::moveTo(double x, double y) {
    _pen = {x, y};
    _newPath = true;
}

void Shape::lineTo(double x, double y) { segment(Segment::Kind::Line, {x, y}); }

void Shape::quadTo(double controlX, double controlY, double x, double y) {
    const glm::dvec2 control{controlX, controlY}, to{x, y};
    // A quadratic curve equals a cubic one whose control points lie two thirds of the way from
    // each end to `control`. From (0, 0) over (3, 6) to (6, 0), they are (2, 4) and (4, 4).
    segment(Segment::Kind::Cubic, to, (_pen + 2.0 * control) / 3.0, (to + 2.0 * control) / 3.0);
}

void Shape::cubicTo(double x1, double y1, double x2, double y2, double x, double y) {
    segment(Segment::Kind::Cubic, {x, y}, {x1, y1}, {x2, y2});
}

void Shape::rect(double x, double y, double width, double height) {
    polygon(std::array<glm::dvec2, 4>{{{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}}});
}

void Shape::roundRect(double x, double y, double width, double height, double radius) {
    roundRect(x, y, width, height, {radius, radius, radius, radius});
}

void Shape::roundRect(double x, double y, double width, double height, std::array<double, 4> radii) {
    // Half the shorter side is the limit, so that two corners can't overlap: a rectangle of 100 by
    // 20 allows a radius of 10.
    const double most = std::min(width, height) / 2;
    const std::array<glm::dvec2, 4> corners{
        {{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}}};
    constexpr std::array<glm::dvec2, 4> Along{{{1, 0}, {0, 1}, {-1, 0}, {0, -1}}};
    for (size_t i = 0; i < 4; ++i) {
        const double radius = std::clamp(radii[i], 0.0, most);
        // The directions of the sides after and before the corner.
        const glm::dvec2 out = Along[i], in = Along[(i + 3) % 4];
        const glm::dvec2 from = corners[i] - in * radius, to = corners[i] + out * radius;
        i == 0 ? moveTo(from.x, from.y) : lineTo(from.x, from.y);
        if (radius == 0) continue;
        // The control points' distance from the corner: about 4.48 for a radius of 10, which puts
        // them 5.52 from the ends of the arc.
        const double rest = radius * (1 - ArcControl);
        segment(Segment::Kind::Cubic, to, corners[i] - in * rest, corners[i] + out * rest);
    }
    close();
}

void Shape::circle(double x, double y, double radius) {
    ellipse(x - radius, y - radius, 2 * radius, 2 * radius);
}

void Shape::ellipse(double x, double y, double width, double height) {
    const glm::dvec2 middle{x + width / 2, y + height / 2}, radius{width / 2, height / 2};
    constexpr std::array<glm::dvec2, 4> Ends{{{1, 0}, {0, 1}, {-1, 0}, {0, -1}}};
    moveTo(middle.x + radius.x, middle.y);
    for (size_t i = 0; i < 4; ++i) {
        const glm::dvec2 from = Ends[i], to = Ends[(i + 1) % 4];
        segment(Segment::Kind::Cubic, middle + radius * to, middle + radius * (from + to * ArcControl),
                middle + radius * (to + from * ArcControl));
    }
    close();
}

void Shape::polygon(std::span<const glm::dvec2> points) {
    if (points.empty()) return;
    moveTo(points[0].x, points[0].y);
    for (const glm::dvec2 point : points.subspan(1)) lineTo(point.x, point.y);
    close();
}

void Shape::path(std::span<const int> commands, std::span<const double> coordinates) {
    for (const int command : commands) {
        const size_t count = command == CubicTo ? 6 : command == QuadTo ? 4 : 2;
        // An unknown command is given a count of 2 above, but is rejected here before it takes any
        // coordinates. The commands before it have already been added to the shape by then.
        if (command < MoveTo || command > CubicTo || coordinates.size() < count) {
            throw Error("[Shape] a path with an unknown command or too few coordinates");
        }
        const auto c = coordinates.first(count);
        coordinates = coordinates.subspan(count);
        if (command == MoveTo) moveTo(c[0], c[1]);
        if (command == LineTo) lineTo(c[0], c[1]);
        if (command == QuadTo) quadTo(c[0], c[1], c[2], c[3]);
        if (command == CubicTo) cubicTo(c[0], c[1], c[2], c[3], c[4], c[5]);
    }
}

Box Shape::drawnBounds() const {
    if (_bounds) return *_bounds;
    Box all;
    for (const auto& part : _parts) {
        if (!part.fill && !part.stroke) continue;
        constexpr double Far = std::numeric_limits<double>::max();
        glm::dvec2 low{Far, Far}, high{-Far, -Far};
        for (const auto& outline : flatten(part.path, 16)) {
            for (const glm::dvec2 point : outline.points) {
                low = glm::min(low, point);
                high = glm::max(high, point);
            }
        }
        // Half of the stroke lies on each side of the path. The minimum gives the box of a level
        // line of width 0 a height of 0.001.
        const double reach = part.stroke ? std::max(part.width, Hairline) / 2 : 0;
        all = unite(all,
                    {low.x - reach, low.y - reach, high.x - low.x + 2 * reach, high.y - low.y + 2 * reach});
    }
    _bounds = all;
    return all;
}

void Shape::draw(Painter& painter) { painter.shape(*this); }

bool Shape::hit(glm::dvec2 own) const {
    if (!drawnBounds().contains(own)) return false;
    return std::any_of(_parts.begin(), _parts.end(), [&](const Part& part) {
        // Flattens anew, since calling outlines(4) could replace the outlines that are cached for
        // drawing.
        return part.fill && winding(flatten(part.path, 4), own) != 0;
    });
}

const std::vector<std::vector<Shape::Outline>>& Shape::outlines(double scale) const {
    // Uses powers of two, so that a zooming shape is not flattened anew in each frame.
    const double step = std::exp2(std::ceil(std::log2(std::max(scale, 1e-6))));
    if (step != _outlinesScale) {
        // Callers hold a reference to this cache, so a call with another step changes what they
        // see.
        _outlines.clear();
        for (const auto& part : _parts) _outlines.push_back(flatten(part.path, step));
        _outlinesScale = step;
    }
    return _outlines;
}
