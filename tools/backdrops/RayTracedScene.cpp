#include "RayTracedScene.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtx/norm.hpp>
#include <span>

#include "tools/effects/EffectPictures.h"
#include "tools/models/AllCores.h"
#include "tools/models/Film.h"
#include "tools/models/ModelRenderer.h"
#include "tools/models/TankShape.h"

namespace {

struct Hit {
    float distance = INFINITY, u = 0, v = 0;
    int triangle = -1;
};

// A fast random generator, since it is called a hundred million times.
struct Noise {
    uint32_t state;
    float operator()() {
        state = state * 747796405u + 2891336453u;
        uint32_t word = ((state >> ((state >> 28) + 4)) ^ state) * 277803737u;
        word = (word >> 22) ^ word;
        return (word >> 8) / 16777216.f;
    }
};

vec3 sphere(vec2 dice) {
    const float z = 1 - 2 * dice.x, r = std::sqrt(std::max(0.f, 1 - z * z)),
                turn = glm::two_pi<float>() * dice.y;
    return {r * std::cos(turn), r * std::sin(turn), z};
}

}  // namespace

// The triangles in a tree of bounding boxes, which are tested four at a time.
class RayTracedScene::World {
public:
    struct Triangle {
        vec3 a, ab, ac;
        vec3 normal, ownNormal;  // in the coordinates of the world, and of the solid
        const Face* face;
        // This is a part of the triangle of the face's corners 0, `corner` and `corner` + 1, or all of it if
        // the face is flat. `begin` is a corner of this part, and `along` and `aside` are two of its sides,
        // as shares of the sides of that triangle.
        int corner;
        vec2 begin, along, aside;
        FaceAxes axes;
        bool edge;  // whether `face` is narrow, like those along the edges of a body
        int thing;
    };
    struct Thing {
        Solid solid;
        mat4 place;
        Look look;
        bool seen;
    };
    std::vector<Thing> things;
    std::vector<Triangle> triangles;

    void grow() {
        _nodes.clear();
        _leaves.clear();
        _root = branch(0, static_cast<int>(triangles.size()));
    }

    Hit hit(vec3 from, vec3 way) const { return cast<false>(from, way, INFINITY); }
    Hit seen(vec3 from, vec3 way) const {
        float gone = 0;
        for (;;) {
            Hit next = hit(from + gone * way, way);
            next.distance += gone;
            if (next.triangle < 0 || things[triangles[next.triangle].thing].seen) return next;
            gone = next.distance + 1e-3f;
        }
    }
    bool isFree(vec3 from, vec3 way, float reach) const { return cast<true>(from, way, reach).triangle < 0; }
    // Returns the light of a lamp in a direction, which depends on its cone.
    static vec3 shining(const Lamp& lamp, vec3 light) {
        if (lamp.cone >= 360) return lamp.color;
        const float off = glm::degrees(std::acos(std::clamp(light.z, -1.f, 1.f))) * 2 / lamp.cone;
        return lamp.color * glm::smoothstep(0.f, .4f, 1 - off);
    }

private:
    using Four = float __attribute__((vector_size(16)));
    using Marks = int __attribute__((vector_size(16)));  // -1 for true
    struct Fours {
        Four x, y, z;
        void set(int i, vec3 v) { x[i] = v.x, y[i] = v.y, z[i] = v.z; }
        Fours operator-(const Fours& o) const { return {x - o.x, y - o.y, z - o.z}; }
    };
    static Fours four(vec3 v) { return {Four{} + v.x, Four{} + v.y, Four{} + v.z}; }
    static Four dot(const Fours& a, const Fours& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
    static Fours cross(const Fours& a, const Fours& b) {
        return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    }
    static Four larger(Four a, Four b) { return a > b ? a : b; }
    static Four smaller(Four a, Four b) { return a < b ? a : b; }
    static bool any(Marks marks) {
        const auto halves = reinterpret_cast<long long __attribute__((vector_size(16)))>(marks);
        return halves[0] | halves[1];
    }

    struct Node {
        Fours ends[2];  // the low and the high corners of the boxes
        int next[4];    // index of a node, or ~index of a leaf
    };
    struct Leaf {
        Fours a, ab, ac;
        int first;
    };
    std::vector<Node> _nodes;
    std::vector<Leaf> _leaves;
    int _root = 0;

    template <bool Any>
    Hit cast(vec3 from, vec3 way, float reach) const {
        Hit hit;
        hit.distance = reach;
        const Fours start = four(from), ahead = four(way), inverse = four(1.f / way);
        const bool backX = way.x < 0, backY = way.y < 0, backZ = way.z < 0;
        const Node* const nodes = _nodes.data();
        const Leaf* const leaves = _leaves.data();
        int open[128], top = 1;  // a stack of nodes to visit, with the nearest on top
        float enters[128];
        open[0] = _root, enters[0] = 0;
        while (top) {
            const int next = open[--top];
            if (enters[top] > hit.distance) continue;
            if (next < 0) {
                if (meet(leaves[~next], start, ahead, hit) && Any) return hit;
                continue;
            }
            const Node& node = nodes[next];
            const auto& ends = node.ends;
            const Four enter = larger((ends[backX].x - start.x) * inverse.x,
                                      larger((ends[backY].y - start.y) * inverse.y,
                                             larger((ends[backZ].z - start.z) * inverse.z, Four{})));
            const Four leave =
                smaller((ends[!backX].x - start.x) * inverse.x,
                        smaller((ends[!backY].y - start.y) * inverse.y,
                                smaller((ends[!backZ].z - start.z) * inverse.z, Four{} + hit.distance)));
            const Marks met = enter <= leave;
            if (!any(met)) continue;
            const int bottom = top;
            for (int i = 0; i < 4; ++i) {
                if (!met[i]) continue;
                int place = top++;
                for (; !Any && place > bottom && enters[place - 1] < enter[i]; --place)
                    open[place] = open[place - 1], enters[place] = enters[place - 1];
                open[place] = node.next[i], enters[place] = enter[i];
            }
        }
        return hit;
    }

    static bool meet(const Leaf& leaf, const Fours& from, const Fours& way, Hit& hit) {
        const Fours p = cross(way, leaf.ac), s = from - leaf.a, q = cross(s, leaf.ab);
        const Four share = 1.f / dot(leaf.ab, p);  // infinite if the ray is parallel to the triangle
        const Four u = dot(s, p) * share, v = dot(way, q) * share, distance = dot(leaf.ac, q) * share;
        const Marks met = (u >= 0.f) & (v >= 0.f) & (u + v <= 1.f) & (distance >= 1e-4f) &
                          (distance < Four{} + hit.distance);
        if (!any(met)) return false;
        for (int i = 0; i < 4; ++i) {
            if (met[i] && distance[i] < hit.distance) hit = {distance[i], u[i], v[i], leaf.first + i};
        }
        return true;
    }

    int branch(int from, int to) {
        if (to - from <= 4) {
            Leaf leaf{};  // unused entries have no area, so no ray hits them
            leaf.first = from;
            for (int i = from; i < to; ++i) {
                leaf.a.set(i - from, triangles[i].a);
                leaf.ab.set(i - from, triangles[i].ab);
                leaf.ac.set(i - from, triangles[i].ac);
            }
            _leaves.push_back(leaf);
            return ~static_cast<int>(_leaves.size() - 1);
        }
        const int self = static_cast<int>(_nodes.size());
        _nodes.emplace_back();
        const int half = cut(from, to);
        const int edges[]{from, cut(from, half), half, cut(half, to), to};
        for (int i = 0; i < 4; ++i) {
            Box box;
            for (int k = edges[i]; k < edges[i + 1]; ++k) box.add(boxOf(triangles[k]));
            const int next = box.count ? branch(edges[i], edges[i + 1]) : 0;
            Node& node = _nodes[self];
            node.ends[0].set(i, box.low);
            node.ends[1].set(i, box.high);
            node.next[i] = next;
        }
        return self;
    }

    struct Box {
        vec3 low{INFINITY}, high{-INFINITY};
        int count = 0;
        void add(const Box& o) {
            low = glm::min(low, o.low), high = glm::max(high, o.high), count += o.count;
        }
        float cost() const {
            const vec3 d = high - low;
            return count ? count * (d.x * d.y + d.y * d.z + d.z * d.x) : 0;
        }
    };
    static Box boxOf(const Triangle& t) {
        const vec3 b = t.a + t.ab, c = t.a + t.ac;
        return {glm::min(t.a, glm::min(b, c)), glm::max(t.a, glm::max(b, c)), 1};
    }

    // Partitions the triangles so that the boxes on both sides have the least cost: their surface times the
    // number of triangles.
    int cut(int from, int to) {
        if (to - from <= 4) return to;
        const auto middle = [](const Triangle& t) { return t.a + (t.ab + t.ac) / 3.f; };
        vec3 low(INFINITY), high(-INFINITY);
        for (int i = from; i < to; ++i) {
            low = glm::min(low, middle(triangles[i]));
            high = glm::max(high, middle(triangles[i]));
        }
        constexpr int Bins = 16;
        float best = INFINITY;
        int axis = 0, bin = 0;
        const auto binOf = [&](const Triangle& t, int axis) {
            return std::min(Bins - 1, int(Bins * (middle(t)[axis] - low[axis]) / (high[axis] - low[axis])));
        };
        for (int along = 0; along < 3; ++along) {
            if (high[along] <= low[along]) continue;
            std::array<Box, Bins> bins;
            for (int i = from; i < to; ++i) bins[binOf(triangles[i], along)].add(boxOf(triangles[i]));
            std::array<float, Bins> after{};
            Box sum;
            for (int i = Bins - 1; i > 0; --i) {
                sum.add(bins[i]);
                after[i] = sum.cost();
            }
            sum = {};
            for (int i = 1; i < Bins; ++i) {
                sum.add(bins[i - 1]);
                if (sum.cost() + after[i] < best) best = sum.cost() + after[i], axis = along, bin = i;
            }
        }
        if (!bin) return (from + to) / 2;  // triangles in the same place can't be separated
        const auto edge = std::partition(triangles.begin() + from, triangles.begin() + to,
                                         [&](const Triangle& t) { return binOf(t, axis) < bin; });
        return static_cast<int>(edge - triangles.begin());
    }
};

namespace {

// The triangle of a face's corners 0, `i` and `i` + 1, curved by its normals, so that round things have no
// visible corners.
struct Bow {
    Bow(const Face& face, const mat4& place, int i) {
        const int corners[]{0, i, i + 1};
        for (int k = 0; k < 3; ++k) {
            points[k] = transformPoint(place, face.points[corners[k]]);
            if (!face.normals.empty())
                normals[k] = glm::normalize(transformDirection(place, face.normals[corners[k]]));
        }
        constexpr float Flat = .99f;
        const bool isFlat = std::min({glm::dot(normals[0], normals[1]), glm::dot(normals[1], normals[2]),
                                      glm::dot(normals[2], normals[0])}) > Flat;
        parts = face.normals.empty() || isFlat ? 1 : 3;
    }
    vec3 at(vec2 spot) const {
        const float shares[]{1 - spot.x - spot.y, spot.x, spot.y};
        vec3 flat(0), off(0);
        for (int k = 0; k < 3; ++k) flat += shares[k] * points[k];
        for (int k = 0; k < 3; ++k) off += shares[k] * glm::dot(points[k] - flat, normals[k]) * normals[k];
        return parts == 1 ? flat : flat + .75f * off;
    }
    vec3 points[3], normals[3]{};
    int parts;  // each side is split into this many parts
};

}  // namespace

RayTracedScene::RayTracedScene() : _world(std::make_unique<World>()) {}
RayTracedScene::~RayTracedScene() = default;

void RayTracedScene::add(const Solid& solid, const mat4& place, Look look, bool seen) {
    _world->things.push_back({solid, place, std::move(look), seen});
    const int thing = static_cast<int>(_world->things.size()) - 1;
    for (const Face& face : _world->things.back().solid.faces) {
        vec2 low(INFINITY), high(-INFINITY);
        for (const vec2& flat : face.flat) low = glm::min(low, flat), high = glm::max(high, flat);
        const bool edge = std::min(high.x - low.x, high.y - low.y) < .075f && !face.isRound;
        const FaceAxes axes(face, face.normal());
        const vec3 out = transformDirection(place, face.normal());
        for (int i = 1; i + 1 < int(face.points.size()); ++i) {
            const Bow bow(face, place, i);
            const float step = 1.f / bow.parts;
            const auto add = [&](vec2 begin, float way) {
                const vec2 along(way, 0), aside(0, way);
                const vec3 a = bow.at(begin), ab = bow.at(begin + along) - a, ac = bow.at(begin + aside) - a;
                vec3 normal = glm::cross(ab, ac);
                if (glm::length(normal) < 1e-9f) return;
                // In a concave face, the normals of some triangles point inwards.
                if (glm::dot(normal, out) < 0) normal = -normal;
                _world->triangles.push_back({a, ab, ac, glm::normalize(normal), face.normal(), &face, i,
                                             begin, along, aside, axes, edge, thing});
            };
            for (int x = 0; x < bow.parts; ++x) {
                for (int y = 0; x + y < bow.parts; ++y) {
                    add(step * vec2(x, y), step);
                    if (x + y + 1 < bow.parts) add(step * vec2(x + 1, y + 1), -step);
                }
            }
        }
    }
}

namespace {

// The sums over all rays of a pixel. Indirect light is noisy, and is smoothed later with the neighbours on
// the same surface.
struct Pixel {
    vec3 sharp{0}, light{0}, albedo{0}, normal{0};
    vec3 dyed{0};       // sum of the surfaces' colours, by which `light` is divided for smoothing
    vec3 veil{0};       // light of the haze in front of the surface
    float squares = 0;  // sum of the squares of `sharp` over all rays
    float distance = 0, nearest = INFINITY, furthest = 0;
    int count = 0;  // number of rays
};

class Camera {
public:
    Camera(vec3 eye, vec3 look, float degrees, vec2 shift) : eye(eye), _shift(shift) {
        ahead = glm::normalize(look - eye);
        right = glm::normalize(glm::cross(ahead, vec3(0, 0, 1)));
        up = glm::cross(right, ahead);
        _zoom = .5f / std::tan(glm::radians(degrees) / 2);
    }
    // Returns the direction of a ray. `at` is measured from the upper left corner, in units of the picture's
    // height.
    vec3 way(vec2 at, float ratio) const {
        return glm::normalize(ahead * _zoom + right * (at.x - ratio / 2 - _shift.x) -
                              up * (at.y - .5f - _shift.y));
    }
    const vec3 eye;
    vec3 ahead, right, up;

private:
    float _zoom;
    vec2 _shift;
};

float power8(float x) {
    x *= x;
    x *= x;
    return x * x;
}

// Smooths noisy light between pixels on the same surface, weighted by the `likeness` of two pixels.
void smooth(const std::vector<Pixel>& pixels, int width, int height, std::vector<vec3>& light,
            std::initializer_list<int> steps, const auto& likeness) {
    std::vector<vec3> next(pixels.size());
    // The weights of pixels that are 0, 1 and 2 steps away.
    const float shares[]{1, std::exp(-.25f), std::exp(-1.f)};
    for (const int step : steps) {
        onAllCores(height, [&](int y) {
            for (int x = 0; x < width; ++x) {
                const size_t here = size_t(y) * width + x;
                const Pixel& pixel = pixels[here];
                const float depth = 1 / (8 * (.02f * pixel.distance + .01f));
                vec3 sum(0);
                float weights = 0;
                for (int dy = -2; dy <= 2; ++dy) {
                    for (int dx = -2; dx <= 2; ++dx) {
                        const int i = x + dx * step, k = y + dy * step;
                        if (i < 0 || k < 0 || i >= width || k >= height) continue;
                        const size_t there = size_t(k) * width + i;
                        const Pixel& other = pixels[there];
                        const float turned = std::max(0.f, glm::dot(pixel.normal, other.normal));
                        const float near =
                            std::max(0.f, 1 - std::abs(pixel.distance - other.distance) * depth);
                        const float alike = turned * turned * turned * near;
                        const float weight = power8(alike) * shares[std::abs(dx)] * shares[std::abs(dy)] *
                                             likeness(here, there);
                        sum += weight * light[there];
                        weights += weight;
                    }
                }
                next[here] = weights > 1e-20f ? sum / weights : light[here];
            }
        });
        std::swap(light, next);
    }
}

void smoothAround(std::vector<Pixel>& pixels, int width, int height) {
    std::vector<vec3> light(pixels.size());
    for (size_t i = 0; i < pixels.size(); ++i) light[i] = pixels[i].light;
    smooth(pixels, width, height, light, {1, 2, 4}, [](size_t, size_t) { return 1.f; });
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i].light = light[i];
}

// Soft shadows are grainy, since some rays reach the lamp and others don't. The more the rays of a pixel
// differ, the more it is smoothed, so sharp edges stay sharp.
void smoothShadows(std::vector<Pixel>& pixels, int width, int height) {
    std::vector<vec3> light(pixels.size());
    std::vector<float> doubt(pixels.size());
    const auto paint = [](const Pixel& pixel) { return glm::max(pixel.albedo, .01f); };
    for (size_t i = 0; i < pixels.size(); ++i) {
        const Pixel& pixel = pixels[i];
        const float spread = pixel.squares / pixel.count - glm::dot(pixel.sharp, pixel.sharp);
        light[i] = pixel.sharp / paint(pixel);
        doubt[i] = 3 * std::sqrt(std::max(0.f, spread) / pixel.count) / glm::length(paint(pixel));
    }
    // If the normals of a pixel's rays differ, the pixel is at an edge. It isn't mixed with its neighbours.
    const auto isEdge = [](const Pixel& pixel) { return glm::length2(pixel.normal) < .9f; };
    smooth(pixels, width, height, light, {1, 2}, [&](size_t here, size_t there) {
        if (here == there) return 1.f;
        if (isEdge(pixels[there])) return 0.f;
        const float off = glm::distance(light[here], light[there]) / (doubt[here] + doubt[there] + 1e-6f);
        return std::max(0.f, 1 - off);
    });
    for (size_t i = 0; i < pixels.size(); ++i) {
        if (!isEdge(pixels[i])) pixels[i].sharp = light[i] * paint(pixels[i]);
    }
}

// Smooths the parts of the picture that are out of focus, which are grainy because they got few rays.
Texture withoutGrain(const Texture& picture, const std::vector<Pixel>& pixels, float focus) {
    Texture even = picture;
    onAllCores(picture.height, [&](int y) {
        for (int x = 0; x < picture.width; ++x) {
            if (pixels[size_t(y) * picture.width + x].nearest < focus) continue;
            vec4 sum(0);
            for (int k = std::max(0, y - 2); k <= std::min(picture.height - 1, y + 2); ++k) {
                for (int i = std::max(0, x - 2); i <= std::min(picture.width - 1, x + 2); ++i) {
                    const size_t there = size_t(k) * picture.width + i;
                    if (pixels[there].nearest >= focus) sum += picture.pixels[there];
                }
            }
            even.at(x, y) = sum / sum.a;
        }
    });
    return even;
}

// The light that dusty air scatters from the beams of lamps towards the camera. It changes slowly across the
// picture, so it is computed only for a coarse grid of directions. But each pixel adds only the light in
// front of the surface that it shows; otherwise, the outlines of objects would have visible steps.
class DustyAir {
public:
    DustyAir(const auto& world, const RayTracedScene& scene, const Camera& camera,
             const std::vector<Pixel>& pixels, int width, int height)
        : _size(width / Coarse, height / Coarse) {
        std::vector<RayTracedScene::Lamp> beams;
        std::ranges::copy_if(scene.lamps, std::back_inserter(beams),
                             [](auto& lamp) { return lamp.beam > 0; });
        if (beams.empty()) return;
        _ways.resize(size_t(_size.x) * _size.y);
        onAllCores(_size.y, [&](int row) {
            for (int column = 0; column < _size.x; ++column) {
                Way& made = _ways[size_t(row) * _size.x + column];
                const int x = column * Coarse, y = row * Coarse, around = Coarse / 2;
                for (int k = std::max(0, y - around); k < std::min(height, y + Coarse + around); ++k) {
                    for (int i = std::max(0, x - around); i < std::min(width, x + Coarse + around); ++i)
                        made.far = std::max(made.far, std::min(pixels[size_t(k) * width + i].distance, 60.f));
                }
                const vec3 way =
                    camera.way((vec2(x, y) + Coarse / 2.f) / float(height), float(width) / height);
                const float step = made.far / (Parts * Steps);
                vec3 sum(0);
                for (int i = 0; i < Parts * Steps; ++i) {
                    const vec3 at = scene.eye + way * step * (i + .5f);
                    for (const RayTracedScene::Lamp& lamp : beams) {
                        const vec3 to = lamp.at - at, near = lamp.at - scene.look;
                        const float far = glm::length(to),
                                    share = step * lamp.beam * glm::dot(near, near) / (far * far + .2f);
                        const vec3 light = world.shining(lamp, to / far);
                        if (light != vec3(0) && world.isFree(at, to / far, far)) sum += share * light;
                    }
                    made.light[i / Steps + 1] = sum;
                }
            }
        });
    }

    vec3 before(int x, int y, const Pixel& pixel) const {
        if (_ways.empty()) return vec3(0);
        const vec2 at = glm::clamp((vec2(x, y) + .5f) / float(Coarse) - .5f, vec2(0), vec2(_size - 1));
        const float deep = pixel.furthest - pixel.nearest;
        if (deep < .1f) return upTo(pixel.distance, at);
        // At an outline, the pixel shows a near and a far surface, so their values are mixed.
        return glm::mix(upTo(pixel.nearest, at), upTo(pixel.furthest, at),
                        (pixel.distance - pixel.nearest) / deep);
    }

private:
    vec3 upTo(float distance, vec2 at) const {
        const glm::ivec2 low(at), high = glm::min(low + 1, _size - 1);
        const vec2 share = at - vec2(low);
        const auto light = [&](int x, int y) { return _ways[size_t(y) * _size.x + x].upTo(distance); };
        return glm::mix(glm::mix(light(low.x, low.y), light(high.x, low.y), share.x),
                        glm::mix(light(low.x, high.y), light(high.x, high.y), share.x), share.y);
    }

    // The light is computed along one ray for every `Coarse` pixels in each direction. A ray is divided into
    // `Parts`, each with `Steps` samples.
    static constexpr int Coarse = 4, Parts = 18, Steps = 4;
    struct Way {
        float far = 0;
        vec3 light[Parts + 1]{};  // the sum up to the end of each part
        vec3 upTo(float distance) const {
            const float at = Parts * std::min(distance / far, 1.f);
            const int part = std::min(int(at), Parts - 1);
            return glm::mix(light[part], light[part + 1], at - part);
        }
    };
    glm::ivec2 _size;
    std::vector<Way> _ways;
};

}  // namespace

// Traces light backwards, from the camera to its sources.
class RayTracedScene::Light {
public:
    struct Seen {
        vec3 at, normal;
        Surface surface;
    };
    explicit Light(const RayTracedScene& scene) : _scene(scene), _world(*scene._world) {}

    Seen see(vec3 from, vec3 way, const Hit& hit) const {
        const auto& t = _world.triangles[hit.triangle];
        const vec2 spot = t.begin + hit.u * t.along + hit.v * t.aside;
        const auto on = [&](const std::vector<vec3>& corners) {
            const vec3& first = corners[0];
            return first + spot.x * (corners[t.corner] - first) + spot.y * (corners[t.corner + 1] - first);
        };
        const vec3 own = on(t.face->points);
        vec3 normal = t.normal;
        if (const auto& smooth = t.face->normals; !smooth.empty())
            normal = glm::normalize(transformDirection(_world.things[t.thing].place, on(smooth)));
        const float front = glm::dot(t.normal, way) > 0 ? -1 : 1;
        return {
            from + way * hit.distance + t.normal * front * 2e-3f, normal * front,
            _world.things[t.thing].look({own, t.ownNormal, *t.face->paint, t.face->rim(own), t.edge, vec3(1),
                                         vec3(1), vec3(0), vec3(0), t.axes.on(own), t.axes.half})};
    }
    // Returns the direct light of the lamps, with the highlights of a smooth surface. `spot` selects the
    // point of each lamp from which its light comes.
    vec3 lit(const Seen& seen, vec3 way, vec2 spot, std::span<const Lamp> some) const {
        constexpr float Faint = .01f;
        vec3 sum(0);
        const vec3 off = sphere(spot);
        for (const Lamp& lamp : some) {
            const vec3 to = lamp.at + lamp.radius * off - seen.at;
            float slope = glm::dot(to, seen.normal);
            if (seen.surface.leafy) slope = std::abs(slope) * .7f;
            if (slope <= 0) continue;
            const float far = glm::length(to);
            const vec3 light = to / far;
            vec3 share = slope / far * seen.surface.color;
            if (seen.surface.gloss > 0) {
                const vec3 half = glm::normalize(light - way);
                const float shine = power8(std::max(0.f, glm::dot(half, seen.normal)));
                share += seen.surface.gloss * (.25f * shine * shine + .35f * power8(shine));
            }
            share *= World::shining(lamp, light) *
                     std::min(glm::distance2(lamp.at, _scene.look) / (far * far), 9.f);
            // To save time, only some rays test whether faint light is blocked. Their result is scaled up to
            // replace the others.
            const float asked = std::min(1.f, std::max({share.x, share.y, share.z}) / Faint);
            if (glm::fract(29 * spot.x + .618f * float(&lamp - _scene.lamps.data())) < asked &&
                _world.isFree(seen.at, light, far))
                sum += share / asked;
        }
        return sum;
    }
    vec3 lit(const Seen& seen, vec3 way, vec2 spot) const { return lit(seen, way, spot, _scene.lamps); }
    // Returns the light that arrives from a direction: from the sky, or from another surface.
    vec3 by(const Seen& seen, vec3 way, vec2 spot, std::span<const Lamp> some) const {
        const Hit hit = _world.hit(seen.at, way);
        if (hit.triangle < 0) return _scene.sky(way);
        const Seen other = see(seen.at, way, hit);
        const vec3 dim =
            _scene.sky(glm::normalize(other.normal + vec3(0, 0, .6f))) * other.surface.color * .25f;
        return glm::min(other.surface.glow, vec3(4)) + dim +
               lit(other, way, spot, some) * (float(_scene.lamps.size()) / some.size());
    }
    vec3 by(const Seen& seen, vec3 way, vec2 spot) const { return by(seen, way, spot, _scene.lamps); }
    vec3 around(const Seen& seen, vec3 way, Noise& dice) const {
        const size_t one = static_cast<size_t>(dice() * _scene.lamps.size());  // a random lamp represents all
        return by(seen, way, {dice(), dice()}, std::span(_scene.lamps).subspan(one, 1));
    }

private:
    const RayTracedScene& _scene;
    const World& _world;
};

// The rendering of a picture, with at most `rays` rays for each pixel.
class RayTracedScene::Exposure {
public:
    Exposure(const RayTracedScene& scene, int width, int height, int rays)
        : _scene(scene),
          _light(scene),
          _camera(scene.eye, scene.look, scene.degrees, scene.shift),
          _width(width),
          _height(height),
          _rays(rays),
          _few(std::max(3, rays / 4)),
          _pixels(size_t(width) * height) {}

    void shoot() {
        forAll([this](int x, int y) { shoot(x, y, _few); });
    }

    // Traces more rays if a pixel differs from its neighbours: in a soft shadow, its first rays may agree by
    // chance.
    void shootRough() {
        if (_rays <= _few) return;
        std::vector<int> rough(_pixels.size());
        forAll([&](int x, int y) { rough[size_t(y) * _width + x] = isRough(x, y); });
        forAll([&](int x, int y) {
            if (rough[size_t(y) * _width + x]) shoot(x, y, _rays);
        });
    }

    void smooth() {
        forAll([this](int x, int y) {
            Pixel& pixel = at(x, y);
            for (vec3* sum : {&pixel.sharp, &pixel.albedo, &pixel.normal, &pixel.veil})
                *sum /= float(pixel.count);
            pixel.distance /= pixel.count;
            pixel.light /= glm::max(pixel.dyed, .01f);
        });
        smoothAround(_pixels, _width, _height);
        smoothShadows(_pixels, _width, _height);
    }

    // Returns the picture, with smoke, flames and beams.
    Texture picture() const {
        const DustyAir air(*_scene._world, _scene, _camera, _pixels, _width, _height);
        Texture picture(_width, _height);
        onAllCores(_height, [&](int y) {
            const std::vector<Puff> near = puffsAt(y);
            for (int x = 0; x < _width; ++x) {
                const Pixel& pixel = _pixels[size_t(y) * _width + x];
                const vec3 way = wayTo({x + .5f, y + .5f});
                vec3 color = pixel.sharp + pixel.light * pixel.albedo + pixel.veil + air.before(x, y, pixel);
                for (const Puff& puff : near) color = behind(puff, color, way, pixel.distance);
                for (const Flame& flame : _scene.flames) {
                    const vec4 seen = flame.seen(_scene.eye, way, pixel.distance);
                    color = color * seen.a + vec3(seen);
                }
                picture.at(x, y) = vec4(color, 1);
            }
        });
        return std::isinf(_scene.focus) ? picture : withoutGrain(picture, _pixels, _scene.focus);
    }

private:
    struct Ray {
        float start, turn;  // random numbers, the same for all rays of a pixel
        int number = 0;
        vec3 way{0};
        Hit hit{};
        // Returns points that are evenly spread over the rays of a pixel, but differ between pixels.
        vec2 spot(float a, float b) const {
            const vec2 place(start + number * a, turn + number * b);
            return place - glm::floor(place);
        }
    };
    struct Shine {
        vec3 sharp, rest{0};  // `rest` estimates what indirect light will add
    };
    struct Range {
        vec3 darkest{INFINITY}, brightest{0};
        void add(vec3 color) { darkest = glm::min(darkest, color), brightest = glm::max(brightest, color); }
        // Returns false if the colours are so similar that few rays are enough.
        bool isWide(float wider = 0) const {
            constexpr float Alike = .25f;
            const vec3 top = brightest + wider * (brightest - darkest),
                       off = top - darkest - Alike * (top + .05f);
            return std::max({off.x, off.y, off.z}) > 0;
        }
    };

    Pixel& at(int x, int y) { return _pixels[size_t(y) * _width + x]; }
    vec3 wayTo(vec2 at) const { return _camera.way(at / float(_height), float(_width) / _height); }
    void forAll(const auto& visit) const {
        onAllCores(_height, [&](int y) {
            for (int x = 0; x < _width; ++x) visit(x, y);
        });
    }

    bool isRough(int x, int y) const {
        Range around;
        for (int k = std::max(0, y - 1); k <= std::min(_height - 1, y + 1); ++k) {
            for (int i = std::max(0, x - 1); i <= std::min(_width - 1, x + 1); ++i) {
                const Pixel& near = _pixels[size_t(k) * _width + i];
                around.add((near.sharp + .3f * near.albedo) / float(near.count));
            }
        }
        return around.isWide(.5f);
    }

    // Traces rays for a pixel. Stops after `few` rays if their colours are similar.
    void shoot(int x, int y, int few) {
        Pixel& pixel = at(x, y);
        Noise dice{uint32_t(y * _width + x) * 9781u + 7u};
        Ray ray{dice(), dice()};
        dice.state += pixel.count;
        Range seen;
        while (pixel.count < _rays) {
            ray.number = pixel.count++;
            aim(ray, wayTo(vec2(x, y) + ray.spot(.7548777f, .5698403f)));
            const auto [sharp, rest] = ray.hit.triangle < 0 ? beyond(pixel, ray) : gather(pixel, ray, dice);
            pixel.sharp += sharp;
            pixel.squares += glm::dot(sharp, sharp);
            seen.add(sharp + rest);
            if (pixel.count == few && !seen.isWide()) break;
        }
    }

    // If a ray hits something out of focus, bends the ray at random, which blurs the picture there.
    void aim(Ray& ray, vec3 way) const {
        const World& world = *_scene._world;
        const float focus = _scene.focus;
        ray.way = way, ray.hit = world.seen(_scene.eye, way);
        if (ray.hit.distance <= focus) return;
        ray.way = glm::normalize(way + .006f * (1 - focus / ray.hit.distance) *
                                           sphere(ray.spot(.7323112f, .3611030f)));
        ray.hit = world.seen(_scene.eye + ray.way * focus, ray.way);  // starts behind what is in focus
        ray.hit.distance += focus;
    }

    Shine beyond(Pixel& pixel, const Ray& ray) const {
        constexpr float Sky = 2000;  // metres
        pixel.distance += Sky, pixel.furthest = Sky;
        return {_scene.sky(ray.way)};
    }

    Shine gather(Pixel& pixel, const Ray& ray, Noise& dice) const {
        const vec3 way = ray.way;
        const float distance = ray.hit.distance,
                    clearness = std::exp(-std::max(0.f, distance - 8) / _scene.clear);
        const auto seen = _light.see(_scene.eye, way, ray.hit);
        const Surface& surface = seen.surface;
        const vec2 lamp = ray.spot(.8191725f, .6710436f), rough = ray.spot(.5545497f, .3085170f);
        Shine shine{clearness * (surface.glow + _light.lit(seen, way, lamp))};
        if (surface.mirror > 0) {
            const float edgeOn = std::pow(1 + glm::dot(way, seen.normal), 5.f);
            const vec3 share = surface.mirror * (.04f + .96f * edgeOn) + surface.metal;
            // The surface is uneven, which stretches reflections towards the viewer.
            const vec3 tilt = (.06f - .05f * surface.mirror) * sphere(rough);
            const vec3 back = glm::reflect(way, glm::normalize(seen.normal + tilt));
            shine.sharp += clearness * share * _light.by(seen, back, lamp);
        }
        // On a dull surface, every second ray is enough to estimate the indirect light.
        if (ray.number % 2 == 0 || surface.gloss > .5f || pixel.dyed == vec3(0)) {
            pixel.dyed += clearness * surface.color;
            const vec3 any = glm::normalize(seen.normal * 1.001f + sphere(ray.spot(.618034f, .4142136f)));
            pixel.light += clearness * surface.color * glm::min(_light.around(seen, any, dice), vec3(8));
            const float edgeOn = std::pow(1 + glm::dot(way, seen.normal), 4.f);
            const float mirror = surface.gloss * (.04f + .5f * edgeOn);
            if (mirror > .01f) {
                const vec3 back =
                    glm::reflect(way, seen.normal) + (.25f - .2f * surface.gloss) * sphere(rough);
                const vec3 gloss =
                    clearness * mirror * glm::min(_light.around(seen, glm::normalize(back), dice), vec3(6));
                pixel.light += gloss;
                shine.rest += gloss;
            }
        }
        pixel.albedo += surface.color * clearness;
        pixel.normal += seen.normal;
        pixel.distance += distance;
        pixel.nearest = std::min(pixel.nearest, distance);
        pixel.furthest = std::max(pixel.furthest, distance);
        pixel.veil += (1 - clearness) * _scene.haze;
        shine.rest += clearness * surface.color * (.3f + .15f * seen.normal.z);
        return shine;
    }

    // Returns the puffs of smoke that a row of pixels can see: those that touch the plane of its rays.
    std::vector<Puff> puffsAt(int y) const {
        const vec3 out = glm::normalize(glm::cross(wayTo({.5f, y + .5f}), wayTo({_width + .5f, y + .5f})));
        std::vector<Puff> near;
        std::ranges::copy_if(_scene.puffs, std::back_inserter(near), [&](const Puff& puff) {
            return std::abs(glm::dot(puff.at - _scene.eye, out)) < puff.radius;
        });
        return near;
    }

    // Returns `color` as seen through a puff, which has the same picture as smoke or fire in a battle. The
    // light in these pictures comes from the right, so they are mirrored if the sun is on the left.
    vec3 behind(const Puff& puff, vec3 color, vec3 way, float distance) const {
        static const Texture smoke = effectPicture("puff"), fire = effectPicture("fire");
        const vec3 from = puff.at - _scene.eye;
        const float along = glm::dot(from, way);
        const vec3 off = from - way * along;
        const float side = glm::dot(off, off) / (puff.radius * puff.radius);
        if (along < 0 || side > 1) return color;
        const float front = std::clamp((distance - along) / puff.radius + .5f, 0.f, 1.f);
        const vec2 spot = .5f + .49f * vec2(glm::dot(off, _sunwards), -off.z) / puff.radius;
        const Texture& look = puff.burns ? fire : smoke;
        const vec4 seen =
            look.pixels[size_t(spot.y * look.height) * look.width + size_t(spot.x * look.width)];
        const float dense = std::min(1.f, 6 * seen.a) * (1 - side) * front;
        const float cover = 1 - std::exp(-3 * puff.thickness * dense);
        return glm::mix(color, 2.f * puff.color * vec3(puff.burns ? seen * seen : seen), cover);
    }
    static vec3 sunwards(const RayTracedScene& scene) {
        const vec3 right = glm::normalize(glm::cross(scene.look - scene.eye, vec3(0, 0, 1)));
        return scene.lamps.empty() || glm::dot(scene.lamps[0].at - scene.look, right) > 0 ? right : -right;
    }

    const RayTracedScene& _scene;
    const Light _light;
    const Camera _camera;
    const vec3 _sunwards = sunwards(_scene);
    const int _width, _height, _rays, _few;
    std::vector<Pixel> _pixels;
};

Texture RayTracedScene::render(int width, int height, int rays) {
    _world->grow();
    Exposure exposure(*this, width, height, rays);
    exposure.shoot();
    exposure.shootRough();
    exposure.smooth();
    return exposure.picture();
}

RayTracedScene::Look lookOf(const TankShape& tank, float lights) {
    return [&tank, lights](const Atlas::Spot& spot) {
        RayTracedScene::Surface surface{linear(glm::min(tank.color(spot), vec3(1))), vec3(0),
                                        spot.paint.gloss};
        if (spot.paint.color == rgb(0xFFF1D0)) surface.glow = lights * vec3(16, 12.5f, 8);
        const bool isHub = std::abs(std::abs(spot.at.y) - 1.77f) < .004f && spot.at.z < 1.1f;
        if (isHub) surface.color *= .5f, surface.gloss = .2f;
        if (spot.paint.color == rgb(0xF0640A))
            surface.color = linear(rgb(0xF07D1A));  // as this paint looks in the light of the game's hangar
        // Makes the edge of a gun's muzzle bright, as if it were worn. The front of the muzzle stays dark.
        if (spot.paint.color == rgb(0x191B1C) && spot.normal.x > .25f) {
            surface.color *= spot.normal.x > .9f ? 1.f : 3.5f;
            surface.gloss = .15f;
        }
        return surface;
    };
}

void develop(Texture& picture) {
    const int width = picture.width, height = picture.height;
    // Adds a glow to what is brighter than white, with a small and a large radius.
    Texture glare(width, height, vec4(0));
    for (const auto& [reach, share] : {std::pair(height / 90, .35f), {height / 18, .3f}}) {
        Texture light(width, height, vec4(0));
        for (size_t i = 0; i < picture.pixels.size(); ++i) {
            // Limits the colour as a whole: if each channel were limited by itself, the glow would be red.
            const vec3 color(picture.pixels[i]);
            const float brightness = std::max(1.f, (color.x + color.y + color.z) / 3);
            light.pixels[i] = vec4(glm::min(color * (1 - 1 / brightness), 5.f), 0);
        }
        for (int round = 0; round < 6; ++round) {  // blurs three times along the rows and along the columns
            const bool rows = round % 2 == 0;
            const int lines = rows ? height : width, length = rows ? width : height;
            std::vector<vec4> line(length);
            for (int k = 0; k < lines; ++k) {
                const auto at = [&](int i) -> vec4& { return rows ? light.at(i, k) : light.at(k, i); };
                vec4 sum(0);
                for (int i = -reach; i < length; ++i) {
                    if (i + reach < length) sum += at(i + reach);
                    if (i - reach - 1 >= 0) sum -= at(i - reach - 1);
                    if (i >= 0) line[i] = sum / float(2 * reach + 1);
                }
                for (int i = 0; i < length; ++i) at(i) = line[i];
            }
        }
        for (size_t i = 0; i < glare.pixels.size(); ++i) glare.pixels[i] += share * light.pixels[i];
    }
    for (size_t i = 0; i < picture.pixels.size(); ++i) {
        picture.pixels[i] = vec4(film(vec3(picture.pixels[i] + glare.pixels[i])), 1);
    }
}
