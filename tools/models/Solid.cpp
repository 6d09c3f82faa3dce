/*
 * Builds models by appending polygons, each stored as points in space, the same points on a chart
 * and a pointer to its paint. box, slab and turn only compute rings of points; loft joins these
 * into a skin, closes the ends through face and makes the result look outwards. put copies faces
 * but shares their charts, so all copies show the same piece of texture. smooth, sharpen and
 * useChartsOf change only faces that exist when they are called, so they follow the shapes they
 * are meant for. A paint must outlive the faces that point to it.
 */
#include "Solid.h"

#include <algorithm>
#include <array>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_inverse.hpp>
#include <map>
#include <set>

// Adds up the triangles of a fan around the first point. The sum points along the normal and is
// twice as long as the area: a unit square gives (0, 0, 2). With fewer than three points it is
// zero.
static vec3 spanned(const std::vector<vec3>& points) {
    vec3 sum(0);
    for (size_t i = 2; i < points.size(); ++i)
        sum += glm::cross(points[i - 1] - points[0], points[i] - points[0]);
    return sum;
}

vec3 Face::normal() const {
    const vec3 way = spanned(points);
    // A face without area has no direction, and normalizing zero would give NaN.
    return way == vec3(0) ? vec3(0, 0, 1) : glm::normalize(way);
}

float Face::area() const { return glm::length(spanned(points)) / 2; }

Face::Rim Face::rim(vec3 at) const {
    Rim nearest{.away = INFINITY};
    const vec3 up = normal();
    for (size_t i = 0; i < points.size(); ++i) {
        // For counter-clockwise points, `out` leads away from the face, so `away` is positive for
        // places inside it. Sides of length zero get an infinite distance and are never chosen.
        const vec3 &a = points[i], &b = points[(i + 1) % points.size()], out = glm::cross(b - a, up);
        const float length = glm::length(out), away = length > 0 ? glm::dot(a - at, out) / length : INFINITY;
        if (away < nearest.away)
            nearest = {length, glm::dot(at - (a + b) / 2.f, b - a) / length, away, out / length};
    }
    return nearest;
}

void Solid::face(std::vector<vec3> points, const Paint& paint) {
    Face face{std::move(points), {}, make<Chart>(), &paint};
    // Projects the points to the plane of the face. The chart's x axis is parallel to the longest side.
    vec3 along(0);
    for (size_t i = 0; i < face.points.size(); ++i) {
        const vec3 side = face.points[(i + 1) % face.points.size()] - face.points[i];
        if (glm::length(side) > glm::length(along)) along = side;
    }
    // The longest side may have no length if all points coincide. `v` is at right angles to `u`
    // within the plane.
    const vec3 u = along == vec3(0) ? vec3(1, 0, 0) : glm::normalize(along), v = glm::cross(face.normal(), u);
    vec2 low(INFINITY), high(-INFINITY);
    for (const vec3& point : face.points) {
        face.flat.emplace_back(glm::dot(point, u), glm::dot(point, v));
        low = glm::min(low, face.flat.back());
        high = glm::max(high, face.flat.back());
    }
    // Moves the outline so that its chart begins at (0, 0).
    for (vec2& place : face.flat) place -= low;
    face.chart->size = high - low;
    faces.push_back(std::move(face));
}

// Needs at least one ring, and point i of each ring must belong to point i of the next. The order
// of the new faces matters to callers: row by row with one face for each side, then the cap of the
// first ring, then that of the last.
void Solid::loft(const std::vector<std::vector<vec3>>& rings, const Paint& paint) {
    const size_t first = faces.size(), corners = rings[0].size();
    // The skin is one chart, with a column for each side and a row for each pair of neighbouring rings.
    std::vector<float> u(corners + 1), v(rings.size());
    for (size_t i = 0; i < corners; ++i) {
        float width = 0;
        // A column is as wide as its side is in the widest ring, so narrower rings are stretched
        // on the chart, not cut off.
        for (const auto& ring : rings)
            width = std::max(width, glm::distance(ring[i], ring[(i + 1) % corners]));
        u[i + 1] = u[i] + width;
    }
    for (size_t row = 1; row < rings.size(); ++row) {
        float height = 0;
        for (size_t i = 0; i < corners; ++i)
            height = std::max(height, glm::distance(rings[row - 1][i], rings[row][i]));
        v[row] = v[row - 1] + height;
    }
    const auto chart = make<Chart>(vec2(u.back(), v.back()));
    // A large solid has a chart for each plate instead, so that hidden plates take no place on the texture.
    constexpr float Large = .6f;
    const auto widest = [](const std::vector<float>& ends) {
        float width = 0;
        for (size_t i = 1; i < ends.size(); ++i) width = std::max(width, ends[i] - ends[i - 1]);
        return width;
    };
    // Both directions must be large. A box of 2 x 1 x 1 m is split, but a long thin barrel keeps
    // one chart because its columns are narrow.
    const bool apart = std::min(widest(u), widest(v)) > Large;
    for (size_t row = 1; row < rings.size(); ++row) {
        const auto &a = rings[row - 1], &b = rings[row];
        for (size_t i = 0; i < corners; ++i) {
            const size_t j = (i + 1) % corners;
            if (apart) {
                face({a[i], a[j], b[j], b[i]}, paint);
                continue;
            }
            faces.push_back({{a[i], a[j], b[j], b[i]},
                             {{u[i], v[row - 1]}, {u[i + 1], v[row - 1]}, {u[i + 1], v[row]}, {u[i], v[row]}},
                             chart,
                             &paint});
        }
    }
    // The first ring is reversed because its cap looks the opposite way to the last one.
    face({rings[0].rbegin(), rings[0].rend()}, paint);
    face(rings.back(), paint);

    // If the volume is negative, the faces point inwards and are turned around.
    float volume = 0;
    for (size_t i = first; i < faces.size(); ++i) {
        const auto& p = faces[i].points;
        // Each term is six times the signed volume of a tetrahedron with its tip at the origin.
        // Only the sign of the sum is used, and it is meaningful because the caps close the skin.
        for (size_t k = 2; k < p.size(); ++k) volume += glm::dot(p[0], glm::cross(p[k - 1], p[k]));
    }
    if (volume >= 0) return;
    for (size_t i = first; i < faces.size(); ++i) {
        std::reverse(faces[i].points.begin(), faces[i].points.end());
        // Reversed along with the points, so that each corner keeps its place on the chart.
        std::reverse(faces[i].flat.begin(), faces[i].flat.end());
    }
}

void Solid::box(Extent x, Extent y, Extent z, const Paint& paint, float cut) {
    // Keeps the two middle rings in order on thin boxes: at a thickness of .04 the cut is .018
    // instead of .03.
    for (const Extent& s : {x, y, z}) cut = std::min(cut, (s.high - s.low) * 0.45f);
    const auto ring = [&](float in, float height) -> std::vector<vec3> {
        const float a = x.low + in, b = x.high - in, c = y.low + in, d = y.high - in;
        // Without a cut, eight points would coincide in pairs and give sides of length zero.
        if (cut == 0) return {{a, c, height}, {b, c, height}, {b, d, height}, {a, d, height}};
        return {{a + cut, c, height}, {b - cut, c, height}, {b, c + cut, height}, {b, d - cut, height},
                {b - cut, d, height}, {a + cut, d, height}, {a, d - cut, height}, {a, c + cut, height}};
    };
    if (cut == 0) return loft({ring(0, z.low), ring(0, z.high)}, paint);
    loft({ring(cut, z.low), ring(0, z.low + cut), ring(0, z.high - cut), ring(cut, z.high)}, paint);
}

void Solid::slab(const Side& side, Extent y, const Paint& paint, float cut) {
    vec2 middle(0);
    for (const vec2& p : side) middle += p / float(side.size());
    // Moves each edge of the side view inwards. The new corners are where the moved lines meet.
    struct Line {
        vec2 normal;
        float place;
    };
    std::vector<Line> lines;
    for (size_t i = 0; i < side.size(); ++i) {
        const vec2 a = side[i], b = side[(i + 1) % side.size()];
        vec2 normal = glm::normalize(vec2(a.y - b.y, b.x - a.x));
        // The middle of a convex outline is inside it, so this makes the normal point inwards
        // whichever way the outline runs.
        if (glm::dot(normal, middle - a) < 0) normal = -normal;
        // A line holds all points p with dot(normal, p) == place. Adding `cut` shifts it inwards:
        // an edge at x = 0 moves to x = .04.
        lines.push_back({normal, glm::dot(normal, a) + cut});
    }
    std::vector<vec3> inner, outer;
    for (size_t i = 0; i < side.size(); ++i) {
        const Line &m = lines[(i + side.size() - 1) % side.size()], &n = lines[i];
        // Zero if both edges are parallel, so the outline must not have a point in the middle of a
        // straight side.
        const float area = m.normal.x * n.normal.y - m.normal.y * n.normal.x;
        inner.emplace_back((m.place * n.normal.y - n.place * m.normal.y) / area, 0,
                           (m.normal.x * n.place - n.normal.x * m.place) / area);
        outer.emplace_back(side[i].x, 0, side[i].y);
    }
    const auto at = [](std::vector<vec3> ring, float height) {
        for (vec3& p : ring) p.y = height;
        return ring;
    };
    if (cut == 0) return loft({at(outer, y.low), at(outer, y.high)}, paint);
    loft({at(inner, y.low), at(outer, y.low + cut), at(outer, y.high - cut), at(inner, y.high)}, paint);
}

Solid& Solid::turn(const Side& side, vec3 at, int axis, const Paint& paint, int corners) {
    const size_t first = faces.size();
    std::vector<std::vector<vec3>> rings;
    for (const vec2& place : side) {
        auto& ring = rings.emplace_back();
        for (int i = 0; i < corners; ++i) {
            // The half step turns flat sides, not corners, towards the axes. Four corners lie at
            // 45, 135, 225 and 315 degrees and form an upright square, whose sides are only .71 of
            // the radius away from the middle.
            const float angle = glm::two_pi<float>() * (i + 0.5f) / corners;
            vec3 point;
            point[axis] = place.x;
            point[axis == 0 ? 1 : 0] = place.y * std::cos(angle);
            point[axis == 2 ? 1 : 2] = place.y * std::sin(angle);
            ring.push_back(at + point);
        }
    }
    loft(rings, paint);
    // Relies on the order in which loft adds faces. Rows up to .2 m long stay unmarked, and so do
    // the caps.
    for (size_t row = 1; row < side.size(); ++row) {
        const bool isLong = glm::distance(side[row - 1], side[row]) > .2f;
        for (int i = 0; i < corners; ++i) faces[first + (row - 1) * corners + i].isRound = isLong;
    }
    return *this;
}

Solid& Solid::useChartsOf(const Solid& other) {
    for (size_t i = 0; i < faces.size(); ++i) {
        // Faces are matched by index, so both solids must be built by the same steps. at() throws
        // if `other` has fewer faces.
        faces[i].flat = other.faces.at(i).flat;
        faces[i].chart = other.faces[i].chart;
    }
    return *this;
}

Solid& Solid::sharpen(float times) {
    std::set<const Chart*> known;
    for (Face& face : faces) {
        if (face.normal().z < -.9f) continue;  // nobody looks from below
        // Faces can share a chart, which must grow only once: doubling it for each of 12 sides
        // would make it 4096 times as large. Copies in other solids share the chart but not
        // `flat`, so sharpen a solid before copying it.
        if (known.insert(face.chart.get()).second) face.chart->size *= times;
        for (vec2& place : face.flat) place *= times;
    }
    return *this;
}

Solid& Solid::smooth(float degrees, bool keepsPlates) {
    const float least = std::cos(glm::radians(degrees));
    // At each corner: the normals of its faces, longer for larger faces.
    std::map<std::array<float, 3>, std::vector<vec3>> around;
    for (const Face& face : faces) {
        const vec2 size = face.chart->size;
        // Weighting by area lets a plate of 1 square metre outweigh a bevel of .03, so the bevel's
        // normals bend to the plate and the plate stays flat.
        const vec3 normal = face.normal() * (keepsPlates ? face.area() : std::sqrt(size.x * size.y));
        for (const vec3& p : face.points) around[{p.x, p.y, p.z}].push_back(normal);
    }
    for (Face& face : faces) {
        const vec3 own = face.normal();
        face.normals.clear();
        for (const vec3& p : face.points) {
            // A small share of the face's own normal keeps the sum from being zero when no normal
            // counts, as on a face without area.
            vec3 sum = .001f * own;
            for (const vec3& other : around[{p.x, p.y, p.z}]) {
                // Compares cosines. At 37 degrees the limit is .8, so faces that meet at 45
                // degrees (.71) keep their edge, while a limit of 50 degrees (.64) joins them.
                if (glm::dot(own, other) > least * glm::length(other)) sum += other;
            }
            face.normals.push_back(glm::normalize(sum));
        }
    }
    return *this;
}

void Solid::sheet(vec2 half, float cell, const Paint& paint) {
    const auto chart = make<Chart>(half * 2.f);
    // `cell` must be positive, and the size should be a multiple of it, since cells aren't cut at
    // the border.
    for (float x = -half.x; x < half.x; x += cell) {
        for (float y = -half.y; y < half.y; y += cell) {
            Face face{{}, {}, chart, &paint};
            for (const vec2 corner :
                 {vec2(x, y), vec2(x + cell, y), vec2(x + cell, y + cell), vec2(x, y + cell)}) {
                face.points.emplace_back(corner, 0);
                face.flat.push_back(corner + half);
            }
            faces.push_back(std::move(face));
        }
    }
}

Solid& Solid::put(const Solid& other, vec3 at, float yaw, float size, float pitch) {
    mat4 matrix = glm::translate(mat4(1), at);
    matrix = glm::rotate(matrix, yaw, vec3(0, 0, 1));
    // The angle is negated so that a positive pitch raises the front. Points are scaled first,
    // then pitched, turned and moved.
    matrix = glm::rotate(matrix, -pitch, vec3(0, 1, 0));
    return put(other, glm::scale(matrix, vec3(size)));
}

Solid& Solid::put(const Solid& other, const mat4& matrix) {
    // Keeps normals at right angles to surfaces under uneven scaling, for which the matrix itself
    // would tilt them. It must be invertible.
    const glm::mat3 turned = glm::inverseTranspose(glm::mat3(matrix));
    // `other` must not be this solid, since appending to the list would invalidate the loop. A
    // mirroring matrix would turn the faces inwards.
    for (Face face : other.faces) {
        for (vec3& point : face.points) point = transformPoint(matrix, point);
        for (vec3& normal : face.normals) normal = glm::normalize(turned * normal);
        faces.push_back(std::move(face));
    }
    return *this;
}
