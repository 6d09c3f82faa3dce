/*
 * Renders solids to a picture by casting rays. add() cuts faces into triangles; take() sorts them
 * into a tree of boxes, then follows several rays per pixel to a surface, from there to every
 * lamp, and on to one more surface for the light from around. That indirect light is noisy, so it
 * is gathered apart, smoothed, and only then joined with the direct light, the haze and the puffs.
 * The solids, camera, lamps and sky have to be set before take(). Its result is linear light,
 * which develop() turns into colours for the screen.
 */
#include "Photo.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <span>
#include <thread>

namespace {

// `u` and `v` are the weights of the triangle's second and third corner. A `triangle` of -1 means
// that nothing was hit.
struct Hit {
    float distance = INFINITY, u = 0, v = 0;
    int triangle = -1;
};

// Cheap, for it is thrown a hundred million times.
struct Noise {
    uint32_t state;
    float operator()() {
        state = state * 747796405u + 2891336453u;
        uint32_t word = ((state >> ((state >> 28) + 4)) ^ state) * 277803737u;
        word = (word >> 22) ^ word;
        // Keeps the upper 24 bits, which a float holds exactly, so the result is at least 0 and
        // always below 1. The choice of a lamp by index relies on that.
        return (word >> 8) / 16777216.f;
    }
};

vec3 sphere(vec2 dice) {
    // An even spread of z gives an even spread over the sphere's surface, so the points do not
    // crowd at the poles.
    const float z = 1 - 2 * dice.x, r = std::sqrt(std::max(0.f, 1 - z * z)),
                turn = glm::two_pi<float>() * dice.y;
    return {r * std::cos(turn), r * std::sin(turn), z};
}

}  // namespace

// The triangles in a tree of boxes.
class Photo::World {
public:
    // Corner and edges are in the scene's coordinates, ready for cast(). `face` leads back to the
    // unplaced points and the paint; it points into the solid kept in `things`, whose faces must
    // not change after add().
    struct Triangle {
        vec3 a, ab, ac;
        vec3 normal;
        const Face* face;
        int corner;  // the second of its face
        int thing;
    };
    struct Thing {
        Solid solid;
        Look look;
    };
    std::vector<Thing> things;
    std::vector<Triangle> triangles;

    // Has to run after the last add() and before cast(). It reorders `triangles`, so indices from
    // before are worthless.
    void grow() {
        _nodes.clear();
        _nodes.reserve(triangles.size());
        split(0, static_cast<int>(triangles.size()));
    }

    // Returns the nearest hit closer than `reach`. With `any` it stops at the first one found,
    // which is enough for shadows and cheaper. Triangles count from both sides.
    Hit cast(vec3 from, vec3 way, float reach = INFINITY, bool any = false) const {
        Hit hit;
        hit.distance = reach;
        const vec3 inverse = 1.f / way;
        // A branch takes one entry off and puts two on, so the stack grows by one per level at
        // most; 64 entries do for 63 levels of branches.
        int stack[64], top = 0;
        stack[top++] = 0;
        while (top) {
            const Node& node = _nodes[stack[--top]];
            const vec3 p = (node.low - from) * inverse, q = (node.high - from) * inverse;
            const vec3 in = glm::min(p, q), out = glm::max(p, q);
            // Starting at 0 leaves out boxes behind the ray; ending at the best hit so far leaves
            // out those that cannot improve on it.
            const float enter = std::max({in.x, in.y, in.z, 0.f}),
                        leave = std::min({out.x, out.y, out.z, hit.distance});
            // Negated on purpose: a NaN, which comes from zero times infinity when a ray runs
            // within a box's side, makes the comparison false and skips the box.
            if (!(enter <= leave)) continue;
            if (node.count == 0) {
                const int first = static_cast<int>(&node - _nodes.data()) + 1;
                const bool back = way[node.axis] < 0;
                // The nearer branch goes on last and is taken off first. A hit in it often spares
                // the other one. The first branch holds the lower side of the axis, so a ray going
                // down starts with the second.
                stack[top++] = back ? first : node.start;
                stack[top++] = back ? node.start : first;
                continue;
            }
            for (int i = node.start; i < node.start + node.count; ++i) {
                const Triangle& t = triangles[i];
                // The Möller–Trumbore test: it solves for u, v and the distance together, without
                // the triangle's plane. A tiny `area` means that the ray runs along the triangle.
                const vec3 p = glm::cross(way, t.ac);
                const float area = glm::dot(t.ab, p);
                if (std::abs(area) < 1e-12f) continue;
                const vec3 s = from - t.a;
                const float u = glm::dot(s, p) / area;
                if (u < 0 || u > 1) continue;
                const vec3 q = glm::cross(s, t.ab);
                const float v = glm::dot(way, q) / area;
                if (v < 0 || u + v > 1) continue;
                const float distance = glm::dot(t.ac, q) / area;
                // The lower limit keeps a ray from hitting the surface it starts on.
                if (distance < 1e-4f || distance >= hit.distance) continue;
                hit = {distance, u, v, i};
                if (any) return hit;
            }
        }
        return hit;
    }

private:
    struct Node {
        vec3 low, high;
        int start, count;  // of a leaf; else `start` is its second branch, and the first one follows it
        int axis;
    };
    std::vector<Node> _nodes;

    // Adds the node for the triangles from `from` up to but not including `to`, and then its
    // branches. The node starts as a leaf and becomes a branch only if it is worth dividing.
    void split(int from, int to) {
        Node node{vec3(INFINITY), vec3(-INFINITY), from, to - from, 0};
        vec3 low(INFINITY), high(-INFINITY);  // of the middles
        const auto middle = [](const Triangle& t) { return t.a + (t.ab + t.ac) / 3.f; };
        for (int i = from; i < to; ++i) {
            const Triangle& t = triangles[i];
            for (const vec3& p : {t.a, t.a + t.ab, t.a + t.ac}) {
                node.low = glm::min(node.low, p);
                node.high = glm::max(node.high, p);
            }
            low = glm::min(low, middle(t));
            high = glm::max(high, middle(t));
        }
        const vec3 size = high - low;
        const int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
        const size_t self = _nodes.size();
        _nodes.push_back(node);
        // With all middles in one place there is nothing to divide, and binOf would divide by
        // zero.
        if (to - from <= 4 || size[axis] <= 0) return;
        // Where boxes on both sides, by their surface and what they hold, cost the least.
        constexpr int Bins = 16;
        struct Bin {
            vec3 low{INFINITY}, high{-INFINITY};
            int count = 0;
            void add(vec3 l, vec3 h, int n) { low = glm::min(low, l), high = glm::max(high, h), count += n; }
            // Half the box's surface times its triangles, as a measure of how often rays will have
            // to test them. An empty bin must return 0 early, since its infinite corners would
            // spoil the sum.
            float cost() const {
                const vec3 d = high - low;
                return count ? count * (d.x * d.y + d.y * d.z + d.z * d.x) : 0;
            }
        };
        std::array<Bin, Bins> bins;
        const auto binOf = [&](const Triangle& t) {
            // The highest middle would land in bin 16, so it is held in the last one. With low 0
            // and size 8, a middle at 3 goes to bin 6.
            return std::min(Bins - 1, int(Bins * (middle(t)[axis] - low[axis]) / size[axis]));
        };
        for (int i = from; i < to; ++i) {
            const Triangle& t = triangles[i];
            const vec3 b = t.a + t.ab, c = t.a + t.ac;
            bins[binOf(t)].add(glm::min(t.a, glm::min(b, c)), glm::max(t.a, glm::max(b, c)), 1);
        }
        std::array<float, Bins> after{};
        Bin sum;
        // Sweeps from the right to note what bins i to 15 cost together. The sweep from the left
        // then adds the cost of the bins below i, so that all 15 cuts are compared in two passes.
        for (int i = Bins - 1; i > 0; --i) {
            sum.add(bins[i].low, bins[i].high, bins[i].count);
            after[i] = sum.cost();
        }
        sum = {};
        float best = INFINITY;
        int cut = 1;
        for (int i = 1; i < Bins; ++i) {
            sum.add(bins[i - 1].low, bins[i - 1].high, bins[i - 1].count);
            if (sum.cost() + after[i] < best) best = sum.cost() + after[i], cut = i;
        }
        const auto edge = std::partition(triangles.begin() + from, triangles.begin() + to,
                                         [&](const Triangle& t) { return binOf(t) < cut; });
        int half = static_cast<int>(edge - triangles.begin());
        // If all triangles fell on one side, halves the range by count; otherwise the recursion
        // would not end.
        if (half == from || half == to) half = (from + to) / 2;
        // The first branch is built right behind its parent, where cast() expects it. Only after
        // that is the place of the second one known. The parent is reached by index, since the
        // vector may move while it grows.
        split(from, half);
        _nodes[self].start = static_cast<int>(_nodes.size());
        _nodes[self].count = 0;
        _nodes[self].axis = axis;
        split(half, to);
    }
};

Photo::Photo() : _world(std::make_unique<World>()) {}
// Defined here, where World is complete, as the unique_ptr needs it to delete one.
Photo::~Photo() = default;

void Photo::add(const Solid& solid, const mat4& place, Look look) {
    _world->things.push_back({solid, std::move(look)});
    const int thing = static_cast<int>(_world->things.size()) - 1;
    // Goes through the stored copy, not the argument, because the triangles keep pointers to these
    // faces.
    for (const Face& face : _world->things.back().solid.faces) {
        const auto at = [&](size_t corner) { return vec3(place * vec4(face.points[corner], 1)); };
        // Cuts the face into a fan around its first point: four points give the triangles 0, 1, 2
        // and 0, 2, 3. Slivers without area are left out, as they have no normal.
        for (size_t i = 2; i < face.points.size(); ++i) {
            const vec3 a = at(0), ab = at(i - 1) - a, ac = at(i) - a, normal = glm::cross(ab, ac);
            if (glm::length(normal) < 1e-9f) continue;
            _world->triangles.push_back({a, ab, ac, glm::normalize(normal), &face, int(i) - 1, thing});
        }
    }
}

namespace {

// What is gathered for a pixel. Light that comes from all round is rough and smoothed later, by its
// neighbours on the same surface.
struct Pixel {
    // `sharp` holds glow, direct light and sky, `rough` what came by way of a second surface,
    // reflections included. `albedo`, `normal` and `distance` guide the smoothing.
    vec3 sharp{0}, rough{0}, albedo{0}, normal{0};
    float distance = 0;
};

class Camera {
public:
    Camera(vec3 eye, vec3 look, float degrees, vec2 shift) : eye(eye), _shift(shift) {
        ahead = glm::normalize(look - eye);
        right = glm::normalize(glm::cross(ahead, vec3(0, 0, 1)));
        up = glm::cross(right, ahead);
        // Distance of the picture plane in heights of the picture, for an upright angle of view:
        // .5 at 90 degrees.
        _zoom = .5f / std::tan(glm::radians(degrees) / 2);
    }
    // From the upper left corner, in heights of the picture.
    vec3 way(vec2 at, float ratio) const {
        // The point looked at appears in the middle, moved right and down by the shift. `at`
        // counts downwards, hence the minus before `up`.
        return glm::normalize(ahead * _zoom + right * (at.x - ratio / 2 - _shift.x) -
                              up * (at.y - .5f - _shift.y));
    }
    const vec3 eye;
    vec3 ahead, right, up;

private:
    float _zoom;
    vec2 _shift;
};

// Evens out the rough light over what lies on the same surface.
void smooth(std::vector<Pixel>& pixels, int width, int height) {
    std::vector<vec3> light(pixels.size()), next(pixels.size());
    // Takes the surface's colour out, so that only light is blurred and patterns stay crisp; the
    // last line puts it back with the same lower limit.
    for (size_t i = 0; i < pixels.size(); ++i) light[i] = pixels[i].rough / glm::max(pixels[i].albedo, .01f);
    // Three passes of 5 by 5 samples, spaced ever wider, reach 14 pixels at little cost.
    for (const int step : {1, 2, 4}) {
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                const size_t here = size_t(y) * width + x;
                const Pixel& pixel = pixels[here];
                vec3 sum(0);
                float weights = 0;
                for (int dy = -2; dy <= 2; ++dy) {
                    for (int dx = -2; dx <= 2; ++dx) {
                        const int i = x + dx * step, k = y + dy * step;
                        if (i < 0 || k < 0 || i >= width || k >= height) continue;
                        const size_t there = size_t(k) * width + i;
                        const Pixel& other = pixels[there];
                        // Neighbours count less the more their normals or distances differ. At 10
                        // m, a step of .42 m leaves a weight of about .14. Pixels of pure sky have
                        // a zero normal, so they neither give nor take light.
                        const float turned = std::max(0.f, glm::dot(pixel.normal, other.normal));
                        const float away =
                            std::abs(pixel.distance - other.distance) / (.02f * pixel.distance + .01f);
                        const float weight =
                            std::pow(turned, 24.f) * std::exp(-away - (dx * dx + dy * dy) * .25f);
                        sum += weight * light[there];
                        weights += weight;
                    }
                }
                next[here] = weights > 1e-4f ? sum / weights : light[here];
            }
        }
        std::swap(light, next);
    }
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i].rough = light[i] * glm::max(pixels[i].albedo, .01f);
}

void onAllCores(int rows, const std::function<void(int row)>& work) {
    std::atomic<int> next = 0;
    // Declared after `next`, so it is destroyed first: the threads are joined while the counter
    // still exists, and the function returns only when all rows are done. hardware_concurrency()
    // may return 0, hence the max.
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (auto& worker : workers) {
        worker = std::jthread([&] {
            for (int row; (row = next++) < rows;) work(row);
        });
    }
}

}  // namespace

Texture Photo::take(int width, int height, int rays) {
    World& world = *_world;
    world.grow();
    const Camera camera(eye, look, degrees, shift);

    struct Seen {
        vec3 at, normal;
        Surface surface;
    };
    const auto see = [&](vec3 from, vec3 way, const Hit& hit) {
        const auto& t = world.triangles[hit.triangle];
        const auto& points = t.face->points;
        // The same weights applied to the unplaced points give the hit in the solid's own
        // coordinates, so a pattern stays fixed to its solid.
        const vec3 own =
            points[0] + hit.u * (points[t.corner] - points[0]) + hit.v * (points[t.corner + 1] - points[0]);
        vec2 low(INFINITY), high(-INFINITY);
        for (const vec2& flat : t.face->flat) low = glm::min(low, flat), high = glm::max(high, flat);
        // A face narrower than 7.5 cm counts as an edge, which a look may brighten.
        const bool edge = std::min(high.x - low.x, high.y - low.y) < .075f;
        // Turned towards the ray, so both sides of a face can be lit. The start of further rays is
        // lifted 2 mm along it, clear of the surface.
        const vec3 normal = glm::dot(t.normal, way) > 0 ? -t.normal : t.normal;
        return Seen{
            from + way * hit.distance + normal * 2e-3f, normal,
            world.things[t.thing].look({own, t.face->normal(), *t.face->paint, edge, vec3(1), vec3(1)})};
    };
    // What the lamps give, and what of it a smooth surface throws towards the eye.
    const auto lit = [&](const Seen& seen, vec3 way, Noise& dice, std::span<const Lamp> lamps) {
        vec3 sum(0);
        for (const Lamp& lamp : lamps) {
            // Aims at a random point of the lamp's ball; over many rays this gives soft shadows.
            const vec3 to = lamp.at + lamp.radius * sphere({dice(), dice()}) - seen.at;
            // A lamp's colour is its light at the point looked at. From 6 m there, a surface 3 m
            // from the lamp gets four times as much, and the limit below stops at nine times.
            const float far = glm::length(to), near = glm::distance(lamp.at, look);
            const vec3 light = to / far;
            float slope = glm::dot(light, seen.normal);
            if (seen.surface.leafy) slope = std::abs(slope) * .7f;
            if (slope <= 0) continue;
            float open = 1;
            if (lamp.cone < 360) {
                // The cone points straight down and `cone` is its full angle. At 44 degrees the
                // light is full up to 13.2 degrees from the middle and gone at 22.
                const float off = glm::degrees(std::acos(std::clamp(light.z, -1.f, 1.f))) * 2 / lamp.cone;
                open = std::clamp((1 - off) * 2.5f, 0.f, 1.f);
                open *= open * (3 - 2 * open);
            }
            // The shadow ray is the costly part, so it comes after the cheap reasons to skip.
            if (open <= 0 || world.cast(seen.at, light, far, true).triangle >= 0) continue;
            const vec3 half = glm::normalize(light - way);
            const float shine =
                std::pow(std::max(0.f, glm::dot(half, seen.normal)), 40.f) * seen.surface.gloss;
            sum += lamp.color * open * std::min(near * near / (far * far), 9.f) *
                   (slope * seen.surface.color + shine * .35f);
        }
        return sum;
    };
    // Light by the way of one more surface.
    const auto around = [&](const Seen& seen, vec3 way, Noise& dice) {
        const Hit hit = world.cast(seen.at, way);
        if (hit.triangle < 0) return sky(way);
        const Seen other = see(seen.at, way, hit);
        // A rough guess at the light of all further bounces, which are not followed.
        const vec3 dim = sky(glm::normalize(other.normal + vec3(0, 0, .6f))) * other.surface.color * .25f;
        // One lamp by chance, multiplied by their number, gives on average the same as all of
        // them, for a single shadow ray.
        const size_t one = static_cast<size_t>(dice() * lamps.size());  // stands for all
        return glm::min(other.surface.glow, vec3(4)) + dim +
               lit(other, way, dice, std::span(lamps).subspan(one, 1)) * float(lamps.size());
    };

    std::vector<Pixel> pixels(size_t(width) * height);
    std::vector<vec3> beyond(pixels.size());  // the haze
    onAllCores(height, [&](int y) {
        for (int x = 0; x < width; ++x) {
            Pixel& pixel = pixels[size_t(y) * width + x];
            // Each pixel seeds its own noise, so the picture does not depend on which thread draws
            // which row.
            Noise dice{uint32_t(y * width + x) * 9781u + 7u};
            const float start = dice(), turn = dice();
            vec3 veil(0);
            for (int i = 0; i < rays; ++i) {
                // Fixed steps that wrap at 1 spread the rays evenly over the pixel, from a start
                // that differs by pixel so that no pattern repeats.
                const vec2 at(x + std::fmod(start + i * .7548777f, 1.f),
                              y + std::fmod(turn + i * .5698403f, 1.f));
                const vec3 way = camera.way(at / float(height), float(width) / height);
                const Hit hit = world.cast(eye, way);
                float clearness = 1;
                if (hit.triangle < 0) {
                    pixel.sharp += sky(way);
                    pixel.distance += 2000;
                    if (i == 3 && pixel.albedo == vec3(0)) {  // nothing but sky
                        // Four rays are enough for plain sky. The scale makes up for the division
                        // by `rays` below: with 64 rays the sum is taken 16 times.
                        pixel.sharp *= rays / 4.f, pixel.distance *= rays / 4.f;
                        break;
                    }
                } else {
                    // The first 8 m are free of haze. With `clear` at 70, about 37 percent of the
                    // light remains at 78 m.
                    clearness = std::exp(-std::max(0.f, hit.distance - 8) / clear);
                    const Seen seen = see(eye, way, hit);
                    const Surface& surface = seen.surface;
                    const float edgeOn = std::pow(1 + glm::dot(way, seen.normal), 4.f);
                    pixel.sharp += clearness * (surface.glow + lit(seen, way, dice, lamps));
                    // Reflection grows from 4 percent of the gloss head-on to 54 percent at a
                    // grazing angle. Faint ones are dropped to save a ray.
                    const float mirror = surface.gloss * (.04f + .5f * edgeOn);
                    if (mirror > .01f) {
                        const vec3 back = glm::reflect(way, seen.normal);
                        const vec3 rough = back + (.25f - .2f * surface.gloss) * sphere({dice(), dice()});
                        pixel.rough +=
                            clearness * mirror * glm::min(around(seen, glm::normalize(rough), dice), vec3(6));
                    }
                    const vec2 spread(std::fmod(start + i * .618034f, 1.f),
                                      std::fmod(turn + i * .4142136f, 1.f));
                    // Normal plus a point on the unit sphere favours steep directions just as
                    // matte surfaces do, so no cosine is needed. The 1.001 keeps the sum from
                    // being zero. The limits on `around` hold back single bright specks that
                    // smoothing would spread.
                    const vec3 any = glm::normalize(seen.normal * 1.001f + sphere(spread));
                    pixel.rough += clearness * surface.color * glm::min(around(seen, any, dice), vec3(8));
                    pixel.albedo += surface.color * clearness;
                    pixel.normal += seen.normal;
                    pixel.distance += hit.distance;
                }
                veil += (1 - clearness) * haze;
            }
            for (vec3* sum : {&pixel.sharp, &pixel.rough, &pixel.albedo, &pixel.normal, &veil})
                *sum /= float(rays);
            pixel.distance /= rays;
            beyond[size_t(y) * width + x] = veil;
        }
    });
    smooth(pixels, width, height);

    Texture picture(width, height);
    onAllCores(height, [&](int y) {
        for (int x = 0; x < width; ++x) {
            const size_t here = size_t(y) * width + x;
            const Pixel& pixel = pixels[here];
            vec3 color = pixel.sharp + pixel.rough + beyond[here];
            const vec3 way = camera.way(vec2(x + .5f, y + .5f) / float(height), float(width) / height);
            for (const Puff& puff : puffs) {  // the furthest first
                const float along = glm::dot(puff.at - eye, way);
                const vec3 off = puff.at - eye - way * along;
                const float side = glm::dot(off, off) / (puff.radius * puff.radius);
                if (along < 0 || side > 1) continue;
                // Share of the puff that lies before the surface: half if the surface cuts its
                // middle, all of it from half a radius behind.
                const float front = std::clamp((pixel.distance - along) / puff.radius + .5f, 0.f, 1.f);
                const float cover = 1 - std::exp(-puff.thickness * (1 - side) * (1 - side) * front);
                const float top = .8f - .35f * off.z / puff.radius;
                color = glm::mix(color, puff.color * top, cover);
            }
            picture.at(x, y) = vec4(color, 1);
        }
    });
    return picture;
}

vec3 linear(vec3 seen) { return glm::pow(seen, vec3(2.2f)); }

// Works in place and expects linear light, so it must run once only. Glare is gathered from the
// untouched picture before the curve is applied.
void develop(Texture& picture) {
    const int width = picture.width, height = picture.height;
    // What is brighter than white bleeds, near and far.
    Texture glare(width, height, vec4(0));
    for (const auto& [reach, share] : {std::pair(height / 90, .35f), {height / 18, .3f}}) {
        Texture light(width, height, vec4(0));
        // The upper limit keeps a very bright lamp from flooding the picture.
        for (size_t i = 0; i < picture.pixels.size(); ++i)
            light.pixels[i] = glm::clamp(picture.pixels[i] - 1.f, 0.f, 5.f);
        // Three box blurs each way come close to a Gaussian.
        for (int round = 0; round < 6;
             ++round) {  // three times along the rows, three times along the columns
            const bool rows = round % 2 == 0;
            const int lines = rows ? height : width, length = rows ? width : height;
            std::vector<vec4> line(length);
            for (int k = 0; k < lines; ++k) {
                const auto at = [&](int i) -> vec4& { return rows ? light.at(i, k) : light.at(k, i); };
                vec4 sum(0);
                // A running sum: one pixel enters and one leaves, so the cost does not grow with
                // `reach`. It begins early to fill the window, and what lies outside counts as
                // black. Results go to `line` first, since the old values are still to be
                // subtracted.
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
        const vec3 x = glm::max(vec3(picture.pixels[i] + glare.pixels[i]), 0.f);
        // A film curve that rolls off highlights: 1 becomes about .80 here and .91 after the
        // gamma, which leaves room for brighter light.
        const vec3 film = x * (2.51f * x + .03f) / (x * (2.43f * x + .59f) + .14f);
        picture.pixels[i] = vec4(glm::pow(glm::clamp(film, 0.f, 1.f), vec3(1 / 2.2f)), 1);
    }
}
