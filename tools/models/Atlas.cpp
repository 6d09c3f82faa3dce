/*
 * Finds the faces of solids that can be seen, packs their charts into one square texture, and adds
 * up the light on each covered pixel. The constructor works in a fixed order: it drops hidden
 * faces, settles the layout, makes a dot for each covered pixel and then lights the dots. What is
 * hidden or in shadow is decided by depth pictures, one for each direction. Afterwards paint()
 * turns the dots into colours, and mesh() writes vertices whose texture coordinates come from the
 * same layout.
 */
#include "Atlas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <glm/geometric.hpp>
#include <map>
#include <set>

#include "runtime/base/Error.h"

namespace {

float cross(vec2 a, vec2 b) { return a.x * b.y - a.y * b.x; }

// Calls `visit` for every pixel whose centre is in the triangle, with the weights of the second and third
// corner.
template <class Visit>
void fill(vec2 a, vec2 b, vec2 c, int size, Visit visit) {
    // Twice the signed area. The weights are divided by it, so its sign cancels out and corners
    // may go round either way, as they do once a piece is turned in the atlas.
    const float area = cross(b - a, c - a);
    if (std::abs(area) < 1e-9f) return;
    const vec2 low = glm::min(a, glm::min(b, c)), high = glm::max(a, glm::max(b, c));
    // Pixel x has its centre at x + 0.5. If a triangle reaches from 2.3 to 5.7, this gives the
    // columns 2 to 5, with centres from 2.5 to 5.5.
    const int left = std::max(0, int(std::ceil(low.x - 0.5f))),
              right = std::min(size - 1, int(high.x - 0.5f));
    const int top = std::max(0, int(std::ceil(low.y - 0.5f))),
              bottom = std::min(size - 1, int(high.y - 0.5f));
    const vec2 ab = (b - a) / area, ac = (c - a) / area;
    const float du = ac.y, dv = -ab.y;
    const vec3 steps(du, dv, -du - dv), widths = 1.f / steps;  // each weight changes by 1 in `widths` pixels
    for (int y = top; y <= bottom; ++y) {
        const vec2 p = vec2(left + 0.5f, y + 0.5f) - a;
        const float u = cross(p, ac), v = cross(ab, p);
        // Finds the part of this row in which none of the three weights is negative.
        float from = 0, to = right - left;
        // The small surplus keeps centres that lie right on an edge, where rounding could
        // otherwise leave holes between neighbours. Two triangles may thus both visit such a
        // pixel.
        const vec3 shares = vec3(u, v, 1 - u - v) + 1e-4f;
        for (int i = 0; i < 3; ++i) {
            // The column, counted from `left`, at which this weight crosses zero. With a share of
            // -0.5 and a step of 0.25 it is 2, so the row starts there. If the step is 0, the
            // value is not used, and the sign of the share decides about the whole row.
            const float zero = -shares[i] * widths[i];
            if (steps[i] > 0) from = std::max(from, zero);
            if (steps[i] < 0) to = std::min(to, zero);
            if (steps[i] == 0 && shares[i] < 0) to = -1;
        }
        if (from > to) continue;
        for (int x = std::ceil(from); x <= to; ++x) visit(left + x, y, u + x * du, v + x * dv);
    }
}

// Returns the directions in space in which the two coordinates of a face's chart increase.
std::array<vec3, 2> chartWays(const Face& face) {
    // Combines two edges so that their changes in the other chart coordinate cancel out. What
    // remains is `cross(a, b)` along the wanted coordinate, so a mirrored chart needs the sign
    // flipped. A zero vector is left as it is, since normalizing it would give NaN.
    const vec2 a = face.flat[1] - face.flat[0], b = face.flat[2] - face.flat[0];
    const vec3 p = face.points[1] - face.points[0], q = face.points[2] - face.points[0];
    const float area = cross(a, b) < 0 ? -1 : 1;
    const auto unit = [](const vec3& way) { return way == vec3(0) ? way : glm::normalize(way); };
    return {unit(area * (b.y * p - a.y * q)), unit(area * (a.x * q - b.x * p))};
}

// Returns one normal per corner. A face without normals of its own is flat, and its single normal
// is repeated.
std::vector<vec3> cornerNormals(const Face& face) {
    return face.normals.empty() ? std::vector(face.points.size(), face.normal()) : face.normals;
}

// The faces as seen from far away in one direction.
class View {
public:
    // Draws all faces into a parallel projection that keeps, for each pixel, the depth of the
    // surface nearest to the viewer. `from` points towards the viewer, so a larger depth is
    // nearer.
    View(vec3 from, const std::vector<const Face*>& faces, int size)
        : _from(glm::normalize(from)), _size(size) {
        // The helper axis changes for steep directions, since the cross product with a nearly
        // parallel axis would be close to zero.
        _right = glm::normalize(glm::cross(_from, std::abs(_from.z) < 0.9f ? vec3(0, 0, 1) : vec3(1, 0, 0)));
        _up = glm::cross(_right, _from);
        vec2 low(INFINITY), high(-INFINITY);
        for (const Face* face : faces) {
            for (const vec3& point : face->points) {
                const vec2 place(glm::dot(point, _right), glm::dot(point, _up));
                low = glm::min(low, place);
                high = glm::max(high, place);
            }
        }
        // The larger extent fills all but two pixels, and moving `_low` by one pixel leaves a
        // margin on each side.
        _scale = (size - 2) / std::max(high.x - low.x, high.y - low.y);
        _low = low - vec2(1 / _scale);
        _near.assign(size_t(size) * size, -INFINITY);
        for (const Face* face : faces) {
            const auto& p = face->points;
            for (size_t i = 2; i < p.size(); ++i) {
                const float a = glm::dot(p[0], _from), b = glm::dot(p[i - 1], _from),
                            c = glm::dot(p[i], _from);
                fill(place(p[0]), place(p[i - 1]), place(p[i]), size, [&](int x, int y, float u, float v) {
                    float& near = _near[size_t(y) * _size + x];
                    near = std::max(near, a + u * (b - a) + v * (c - a));
                });
            }
        }
    }
    const vec3& from() const { return _from; }
    // Tells whether nothing lies in front of a point. The slack of 2.5 pixels keeps a slanted
    // surface from hiding itself, because the stored depth belongs to the centre of the pixel and
    // not to the point. At 100 pixels per unit the slack is 0.025.
    bool sees(const vec3& point) const {
        const vec2 at = place(point);
        const int x = std::clamp(int(at.x), 0, _size - 1), y = std::clamp(int(at.y), 0, _size - 1);
        return glm::dot(point, _from) > _near[size_t(y) * _size + x] - 2.5f / _scale;
    }

private:
    vec2 place(const vec3& point) const {
        return (vec2(glm::dot(point, _right), glm::dot(point, _up)) - _low) * _scale;
    }
    vec3 _from, _right, _up;
    vec2 _low;
    int _size;
    float _scale;
    std::vector<float> _near;
};

// The pointers are valid only as long as `faces` is neither changed nor destroyed.
std::vector<const Face*> pointers(const std::vector<Face>& faces) {
    std::vector<const Face*> all;
    for (const Face& face : faces) all.push_back(&face);
    return all;
}

// Returns the faces that can be seen, except those that are visible only from below.
std::vector<Face> visible(const std::vector<Face>& faces, int size) {
    std::vector<bool> seen(faces.size());
    // The colour serves only as a mark here: directions that come from further below get 0 and are
    // skipped.
    for (const Ray& ray : skyLight(64, [](vec3 from) { return vec3(from.z > -0.25f); })) {
        if (ray.color.x == 0) continue;
        const View view(ray.from, pointers(faces), size);
        for (size_t i = 0; i < faces.size(); ++i) {
            const auto& points = faces[i].points;
            const vec3 normal = faces[i].normal();
            if (seen[i] || glm::dot(normal, view.from()) < 0.03f) continue;
            vec3 middle(0);
            for (const vec3& point : points) middle += point / float(points.size());
            // Corners are moved 15% towards the middle and slightly off the surface, so that
            // adjoining faces don't hide them. From below, places lower than 1 count as hidden.
            const auto sees = [&](const vec3& point) {
                if (ray.from.z < 0 && point.z < 1) return false;
                return view.sees(glm::mix(point, middle, 0.15f) + normal * 0.01f);
            };
            // One visible place is enough to keep a face. The middle is tried first, and the
            // corners catch faces that are partly covered.
            seen[i] = sees(middle) || std::any_of(points.begin(), points.end(), sees);
        }
    }
    std::vector<Face> result;
    for (size_t i = 0; i < faces.size(); ++i) {
        if (seen[i]) result.push_back(faces[i]);
    }
    return result;
}

}  // namespace

// Spreads directions evenly over the whole sphere: equal steps in height cut it into bands of
// equal area, and the golden angle turns each ray away from the last. The factor 4 makes up for
// the cosine, whose mean over the sphere is 1/4 if the far side counts as 0. An open surface under
// a uniform sky thus gets just about that sky's colour.
std::vector<Ray> skyLight(int rays, const std::function<vec3(vec3 from)>& color) {
    std::vector<Ray> light;
    for (int i = 0; i < rays; ++i) {
        const float z = 1 - (2 * i + 1.f) / rays, r = std::sqrt(1 - z * z), turn = i * 2.3999632f;
        const vec3 from(r * std::cos(turn), r * std::sin(turn), z);
        light.push_back({from, color(from) * 4.f / float(rays)});
    }
    return light;
}

// Spreads the rays over a disc around the direction of the sun, which softens the edges of
// shadows. The square root gives each ray an equal area of the disc. The colour is divided among
// the rays, so their number doesn't change the brightness. The directions are not of unit length,
// but View normalizes them.
std::vector<Ray> sunLight(vec3 from, vec3 color, int rays, float radius) {
    std::vector<Ray> light;
    from = glm::normalize(from);
    const vec3 a = glm::normalize(glm::cross(from, vec3(0, 0, 1))), b = glm::cross(from, a);
    for (int i = 0; i < rays; ++i) {
        const float r = radius * std::sqrt((i + 0.5f) / rays), turn = i * 2.3999632f;
        light.push_back({from + r * (std::cos(turn) * a + std::sin(turn) * b), color / float(rays)});
    }
    return light;
}

Atlas::Atlas(const std::vector<const Solid*>& solids, int size, const std::vector<Ray>& light,
             const std::vector<const Solid*>& others, const Atlas* like)
    : _size(size) {
    for (const Solid* solid : solids) _solids.push_back(visible(solid->faces, std::min(1024, 2 * size)));
    // With `like`, this atlas takes over a finished layout, so the same chart lies at the same
    // place in both textures. Faces whose charts have no place there must go, since pixel() needs
    // a piece for every face.
    if (like) {
        _scale = like->_scale;
        _pieces = like->_pieces;
        for (auto& faces : _solids) std::erase_if(faces, [this](const Face& face) { return !piece(face); });
    } else {
        pack();
    }
    // Pointers to the faces are taken only now, because erasing faces above would have moved them.
    std::vector<const Face*> all = faces();
    std::vector<bool> taken(size_t(size) * size);
    _dots.reserve(taken.size());
    for (const Face* face : all) {
        const auto& p = face->points;
        const std::vector<vec3> n = cornerNormals(*face);
        const size_t from = _dots.size();
        for (size_t i = 2; i < p.size(); ++i) {
            fill(pixel(*face, 0), pixel(*face, i - 1), pixel(*face, i), size,
                 [&](int x, int y, float u, float v) {
                     // The first triangle to reach a pixel owns it. This matters on the common
                     // edges of triangles and for faces that share a chart, and it keeps the dots
                     // from outgrowing the reserved space.
                     if (taken[size_t(y) * size + x]) return;
                     taken[size_t(y) * size + x] = true;
                     _dots.push_back({x, y, p[0] + u * (p[i - 1] - p[0]) + v * (p[i] - p[0]),
                                      glm::normalize(n[0] + u * (n[i - 1] - n[0]) + v * (n[i] - n[0]))});
                 });
        }
        // The dots of a face lie next to each other, so a side needs only their range. A face that
        // got no pixel gets no side.
        if (_dots.size() > from) _sides.push_back({face, face->normal(), from, _dots.size()});
    }
    // These solids only cast shadows: they are drawn into the views but have no dots.
    for (const Solid* other : others) {
        for (const Face& face : other->faces) all.push_back(&face);
    }
    shine(light, all);
}

std::vector<const Face*> Atlas::faces() const {
    std::vector<const Face*> all;
    for (const auto& faces : _solids) {
        for (const Face& face : faces) all.push_back(&face);
    }
    return all;
}

// Reuses layout and dots, and clears the old light first because shine() adds to what is there.
// Only the atlas's own faces cast shadows here, not the `others` of the constructor.
Atlas Atlas::inLight(const std::vector<Ray>& light) const {
    Atlas other = *this;
    for (Side& side : other._sides) side.whole = vec3(0);
    for (Dot& dot : other._dots) dot.light = vec3(0);
    other.shine(light, faces());
    return other;
}

void Atlas::shine(const std::vector<Ray>& light, const std::vector<const Face*>& faces) {
    for (const Ray& ray : light) {
        if (ray.color == vec3(0)) continue;
        // Aims at 1024 pixels but stays between one and two times the size of the atlas: 256 gives
        // 512, and 2048 gives 2048.
        const View view(ray.from, faces, std::clamp(1024, _size, 2 * _size));
        for (Side& side : _sides) {
            const float share = glm::dot(side.normal, view.from());
            if (share <= 0) continue;
            // `whole` leaves out shadows, while a dot gets the same share only if it sees the
            // light. Comparing the two tells how much of a dot's light is blocked.
            side.whole += share * ray.color;
            for (size_t i = side.from; i < side.to; ++i) {
                if (view.sees(_dots[i].at + side.normal * 0.01f)) _dots[i].light += share * ray.color;
            }
        }
    }
}

void Atlas::pack() {
    std::set<const Chart*> known;
    for (const auto& faces : _solids) {
        for (const Face& face : faces) {
            if (known.insert(face.chart.get()).second) _pieces.push_back({face.chart.get(), {}});
        }
    }
    // The shorter side counts, since pack(float) lays each piece on its longer side.
    const auto height = [](const auto& piece) { return std::min(piece.first->size.x, piece.first->size.y); };
    // Being stable, the sort keeps pieces of equal height in the order of the faces, so the layout
    // doesn't depend on addresses in memory.
    std::stable_sort(_pieces.begin(), _pieces.end(),
                     [&](const auto& a, const auto& b) { return height(a) > height(b); });
    // Starts with a generous scale and shrinks it by 2% until everything fits. Each try places all
    // pieces anew.
    for (_scale = 1000; !pack(_scale); _scale *= 0.98f) {
        if (_scale < 1) throw Error("This is too much for one texture");
    }
    // piece() searches by address, so this order is needed from here on. It must come after
    // packing, which needs the highest pieces first.
    std::sort(_pieces.begin(), _pieces.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
}

// Places the highest pieces first, each as far up as there is room. One pixel around each stays free.
bool Atlas::pack(float scale) {
    std::vector<int> filled(_size);  // how far down each column is filled
    for (auto& [chart, piece] : _pieces) {
        piece.turned = chart->size.y > chart->size.x;
        const glm::ivec2 space(
            glm::ceil((piece.turned ? vec2(chart->size.y, chart->size.x) : chart->size) * scale) + 2.f);
        // One more than the lowest row at which the piece still fits. With a size of 256 and a
        // height of 20 it is 237, so a place must start at row 236 or above.
        int left = -1, top = _size - space.y + 1;
        for (int x = 0; x + space.x <= _size;) {
            int last = x + space.x - 1, y = 0;
            // Checks the columns from right to left. If one is filled too far down, no place that
            // includes it can be better, so the search goes on just behind it. Otherwise `y` is
            // the lowest filled edge under the piece and becomes the new limit, which later places
            // must beat.
            for (; last >= x && filled[last] < top; --last) y = std::max(y, filled[last]);
            if (last < x) left = x, top = y;
            x = std::max(last, x) + 1;
        }
        if (left < 0) return false;
        std::fill_n(filled.begin() + left, space.x, top + space.y);
        piece.place = vec2(left, top) + 1.f;
    }
    return true;
}

// Returns null if the face's chart has no place in this atlas.
const Atlas::Piece* Atlas::piece(const Face& face) const {
    const auto found =
        std::lower_bound(_pieces.begin(), _pieces.end(), face.chart.get(),
                         [](const auto& piece, const Chart* chart) { return piece.first < chart; });
    return found != _pieces.end() && found->first == face.chart.get() ? &found->second : nullptr;
}

// Turning a piece swaps its two coordinates, which also mirrors it.
vec2 Atlas::pixel(const Face& face, int corner) const {
    const Piece& at = *piece(face);
    const vec2 flat = face.flat[corner] * _scale;
    return at.place + (at.turned ? vec2(flat.y, flat.x) : flat);
}

FaceAxes::FaceAxes(const Face& face, vec3 normal) {
    // On walls and slopes this axis is horizontal. On nearly level faces that direction would be
    // almost zero or arbitrary, so the first edge is used instead.
    _right = std::abs(normal.z) > .99f ? glm::normalize(face.points[1] - face.points[0])
                                       : glm::normalize(vec3(-normal.y, normal.x, 0));
    _up = glm::cross(normal, _right);
    vec2 least(INFINITY), most(-INFINITY);
    for (const vec3& point : face.points) {
        const vec2 place(glm::dot(point, _right), glm::dot(point, _up));
        least = glm::min(least, place);
        most = glm::max(most, place);
    }
    _middle = (least + most) / 2.f;
    half = (most - least) / 2.f;
}

Texture Atlas::paint(const std::function<vec4(const Spot&)>& color) const {
    Texture texture(_size, _size, vec4(0));
    std::vector<bool> done(texture.pixels.size());
    vec4 mean(0);
    for (const Side& side : _sides) {
        vec2 low(INFINITY), high(-INFINITY);
        for (const vec2& place : side.face->flat) {
            low = glm::min(low, place);
            high = glm::max(high, place);
        }
        const vec2 size = high - low;
        const float width = std::min(size.x, size.y);
        const bool edge = width < 0.075f && !side.face->isRound;
        const auto ways = chartWays(*side.face);
        // `along` is the direction in space in which x grows in the texture, which is the chart's
        // second coordinate if the piece is turned. `narrow` runs across the shorter side of the
        // chart.
        const vec3 along = ways[piece(*side.face)->turned], narrow = ways[size.x > size.y];
        vec3 middle(0);
        for (const vec3& point : side.face->points) middle += point / float(side.face->points.size());
        const FaceAxes axes(*side.face, side.normal);
        for (size_t i = side.from; i < side.to; ++i) {
            const Dot& dot = _dots[i];
            // Grows from zero in the middle of a narrow flat face to length 1 at its long borders.
            // With a width of 0.06, a dot 0.015 from the middle gets 0.5.
            const vec3 aside =
                edge && side.face->normals.empty()
                    ? narrow * std::clamp(glm::dot(dot.at - middle, narrow) * 2 / width, -1.f, 1.f)
                    : vec3(0);
            // Removes the part along the normal, so the direction lies in the surface even where
            // normals are bent.
            const vec3 level = along - dot.normal * glm::dot(along, dot.normal);
            const vec4 value = color({dot.at, dot.normal, *side.face->paint, side.face->rim(dot.at), edge,
                                      dot.light, side.whole, level, aside, axes.on(dot.at), axes.half});
            texture.at(dot.x, dot.y) = value;
            done[size_t(dot.y) * _size + dot.x] = true;
            mean += value / float(_dots.size());
        }
    }
    // Extends the pieces into the gaps between them, since the smaller mipmaps mix the gaps into the pieces.
    for (int round = 0; round < 4; ++round) {
        // Reading from a copy makes each round grow the pieces by just one pixel on all sides.
        // Otherwise, colours would smear to the right and down within a single round.
        const auto before = done;
        for (int y = 0; y < _size; ++y) {
            for (int x = 0; x < _size; ++x) {
                if (before[size_t(y) * _size + x]) continue;
                vec4 sum(0);
                int count = 0;
                for (const auto& [dx, dy] : {std::pair(-1, 0), {1, 0}, {0, -1}, {0, 1}}) {
                    const int i = x + dx, k = y + dy;
                    if (i < 0 || k < 0 || i >= _size || k >= _size || !before[size_t(k) * _size + i])
                        continue;
                    sum += texture.at(i, k);
                    ++count;
                }
                if (!count) continue;
                texture.at(x, y) = sum / float(count);
                done[size_t(y) * _size + x] = true;
            }
        }
    }
    // Pixels that are still empty get the mean colour of all dots, which stands out least in small
    // mipmaps.
    for (size_t i = 0; i < done.size(); ++i) {
        if (!done[i]) texture.pixels[i] = mean;
    }
    return texture;
}

ModelFile::Mesh Atlas::mesh(int solid, const std::string& name,
                            const std::function<vec2(const Face&, int corner)>& st) const {
    ModelFile::Mesh mesh;
    mesh.name = name;
    // Corners that agree in position, normal and both pairs of coordinates share one vertex. The
    // key holds these ten floats, so it must grow along with the vertex.
    std::map<std::array<float, 10>, uint16_t> known;
    // Changes from z as the upward axis to y: (1, 2, 3) becomes (-2, 3, 1).
    const auto turned = [](const vec3& v) { return vec3(-v.y, v.z, v.x); };
    for (const Face& face : _solids[solid]) {
        const std::vector<vec3> normals = cornerNormals(face);
        std::vector<uint16_t> corners;
        for (size_t i = 0; i < face.points.size(); ++i) {
            const ModelFile::Vertex vertex{turned(face.points[i]), turned(normals[i]),
                                           pixel(face, i) / float(_size), st ? st(face, i) : vec2(0)};
            std::array<float, 10> key;
            std::memcpy(key.data(), &vertex, sizeof vertex);
            const auto [place, fresh] = known.try_emplace(key, mesh.vertices.size());
            if (fresh) mesh.vertices.push_back(vertex);
            corners.push_back(place->second);
        }
        // Splits the face into the same fan around its first corner that the constructor used to
        // make the dots, so the texture fits the triangles.
        for (size_t i = 2; i < corners.size(); ++i)
            mesh.indices.insert(mesh.indices.end(), {corners[0], corners[i - 1], corners[i]});
    }
    return mesh;
}
