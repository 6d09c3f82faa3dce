#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/constants.hpp>

#include "Lumps.h"
#include "ModelFile.h"
#include "Outdoors.h"

// Here, as in the model, x is to the right, y up and z forward. Hills, clouds and smoke are flat facets in
// one colour each; only the air behind them passes softly from one to the next.

namespace {

constexpr int Cell = 4;  // pixels of the picture, for each colour of a facet

vec3 way(float turn, float elevation) {  // in degrees, from the front to the right
    turn = glm::radians(turn), elevation = glm::radians(elevation);
    return {std::cos(elevation) * std::sin(turn), std::sin(elevation), std::cos(elevation) * std::cos(turn)};
}

// As light adds up, without the grey that lies between warm and blue.
vec3 blend(vec3 a, vec3 b, float share) {
    return glm::pow(glm::mix(glm::pow(a, vec3(2.2f)), glm::pow(b, vec3(2.2f)), share), vec3(1 / 2.2f));
}

class Heaven {
public:
    Heaven(Texture& picture, const Hour& hour)
        : _picture(picture), _hour(hour), _sun(-hour.sun.y, hour.sun.z, hour.sun.x) {
        for (ModelFile::Mesh& mesh : meshes) mesh.name = "sky";
    }

    // The near hills, what stands far off in each eighth of the horizon, and the air. The game draws only
    // those in view, in this order.
    std::vector<ModelFile::Mesh> meshes = std::vector<ModelFile::Mesh>(10);

    // The upper half of the picture, with more of it for what is near the horizon.
    void air() {
        const int rows = _picture.height / 2;
        for (int y = 0; y < rows; ++y) {
            const float elevation = std::pow(1 - (y + .5f) / rows, 1 / .55f) * 98 - 8;
            for (int x = 0; x < _picture.width; ++x)
                _picture.at(x, y) = vec4(airAt(way((x + .5f) / _picture.width * 360, elevation)), 1);
        }
        constexpr int columns = 32;
        const float elevations[]{-8, -4, 0, 2, 4, 7, 11, 17, 26, 40, 60, 90};
        ModelFile::Mesh& mesh = meshes.back();
        const uint16_t first = mesh.vertices.size();
        for (size_t i = 0; i < std::size(elevations); ++i) {
            const float row = (1 - std::pow((elevations[i] + 8) / 98, .55f)) * (rows - 1) + .5f;
            for (int k = 0; k <= columns; ++k) {
                const vec3 there = way(k * 360.f / columns, elevations[i]);
                mesh.vertices.push_back(
                    {there * 1000.f, -there, {float(k) / columns, row / _picture.height}, vec2(0)});
                if (i == 0 || k == 0) continue;
                const uint16_t d = first + i * (columns + 1) + k, c = d - 1, b = d - columns - 1, a = b - 1;
                mesh.indices.insert(mesh.indices.end(), {a, b, c, b, d, c});
            }
        }
    }

    // So that nothing is drawn which the nearer hills then cover.
    void putNearFirst() {
        for (ModelFile::Mesh& mesh : meshes) {
            std::vector<std::array<uint16_t, 3>> facets;
            for (size_t i = 0; i < mesh.indices.size(); i += 3)
                facets.push_back({mesh.indices[i], mesh.indices[i + 1], mesh.indices[i + 2]});
            std::ranges::stable_sort(facets, {}, [&](const auto& facet) {
                vec3 sum(0);
                for (const uint16_t corner : facet) sum += mesh.vertices[corner].position;
                return glm::length(sum);
            });
            mesh.indices.clear();
            for (const auto& facet : facets)
                mesh.indices.insert(mesh.indices.end(), facet.begin(), facet.end());
        }
    }

    // Round the map. From each peak a spur comes down towards it, with a light and a dark side.
    void hills(Hills kind, float radius, float height, int peaks, vec3 color, uint32_t seed,
               bool snow = false) {
        Dice dice(seed);
        struct Rib {
            vec3 crest, middle, foot;
        };
        // Of a peak, the shoulder to its right, the saddle, and the next one's left shoulder.
        struct Step {
            float crest, middle, near;
        };
        const Step steps[3][4]{{{1, .62f, .8f}, {.84f, .4f, .87f}, {.52f, .26f, .92f}, {.7f, .42f, .86f}},
                               {{1, .5f, .8f}, {.6f, .3f, .87f}, {.42f, .16f, .92f}, {.72f, .36f, .88f}},
                               {{1, .6f, .93f}, {.98f, .55f, .96f}, {.3f, .12f, .9f}, {.34f, .16f, .93f}}};
        std::vector<Rib> ribs;
        float big = 1;
        for (int i = 0; i < 4 * peaks; ++i) {
            const auto& [crest, middle, near] = steps[int(kind)][i % 4];
            const float turn = (i + dice(-.32f, .32f)) * 90 / peaks, lean = dice(-43, 43) / peaks;
            if (i % 4 == 3) big = dice(.45f, 1.1f);
            if (i + 1 == 4 * peaks) big = 1;
            const float top = height * big * crest * (kind == Hills::Tables ? 1 : dice(.92f, 1.08f));
            const auto at = [&](float t, float far, float up) { return way(t, 0) * far + vec3(0, up, 0); };
            ribs.push_back({at(turn, radius, top), at(turn + lean, radius * near, height * big * middle),
                            at(turn + 1.6f * lean, radius * .72f, -radius * .03f)});
        }
        for (size_t i = 0; i < ribs.size(); ++i) {
            const Rib &a = ribs[i], &b = ribs[(i + 1) % ribs.size()];
            const auto quad = [&](vec3 p, vec3 q, vec3 r, vec3 s, float mist) {  // p and q above
                const bool falls = i % 4 < 2;
                slope(p, q, falls ? r : s, color, mist);
                slope(falls ? q : p, r, s, color, mist);
            };
            if (snow && i % 4 == 0) {
                const vec3 left = ribs[(i + ribs.size() - 1) % ribs.size()].crest;
                const auto below = [&](vec3 p, float share) { return glm::mix(a.crest, p, share) * .997f; };
                slope(below(left, 0), below(left, .5f), below(a.middle, .55f), rgb(0xDCE4EC), 0);
                slope(below(left, 0), below(a.middle, .55f), below(b.crest, .42f), rgb(0xDCE4EC), 0);
            }
            quad(a.crest, b.crest, a.middle, b.middle, 0);
            quad(a.middle, b.middle, a.foot, b.foot, .16f);
        }
    }

    // Flat below, with a lit upper side. It is in degrees, as is smoke.
    void cloud(float turn, float elevation, float wide, uint32_t seed) {
        Dice dice(seed);
        const float far = 930, half = far * glm::radians(wide) / 2, peak = dice(-.4f, .4f);
        const vec3 middle = way(turn, elevation) * far, right = way(turn + 90, 0), back = way(turn, 0);
        std::vector<Lump> lumps;
        for (float off = -1; off <= 1; off += 4 / (wide + 6)) {
            const float near = std::exp(-4 * (off - peak) * (off - peak)),
                        size = far * glm::radians(.65f + .75f * near) * dice(.8f, 1.2f);
            lumps.push_back({middle + right * (off * half) - back * dice(0, size),
                             size * vec3(1.4f, .45f + .6f * near, 1.2f), near > .5f});
        }
        // The sun is so low that it reaches below them: on its side only their lower rims glow.
        const float before = std::max(0.f, glm::dot(back, sunwards()));
        heap(lumps, .12f, dice, [&](vec3 normal, vec3 at) {
            const float up = (at.y - middle.y) / (far * glm::radians(.8f)),
                        lit = std::max(glm::dot(normal, vec3(_sun.x, -.1f, _sun.z)) - .25f * normal.y,
                                       before * (.75f - .8f * up));
            return glm::mix(_hour.shade, _hour.cloud,
                            lit > .5f     ? 1
                            : lit > .2f   ? .6f
                            : lit > -.15f ? .25f
                                          : 0);
        });
    }

    // Where others fight.
    void smoke(float turn, float height, uint32_t seed) {
        Dice dice(seed);
        const float far = 760, degree = far * glm::radians(1.f);
        const vec3 foot = way(turn, 0) * far, right = way(turn + 90, 0);
        std::vector<Lump> lumps;
        for (float up = 0; up < 1; up += .034f) {
            const float size = degree * (.3f + 1.2f * std::pow(up, .8f)) * dice(.7f, 1.15f) *
                               std::min(1.f, 3.2f - 2.6f * up);
            const float off = degree * 4.5f * up * up + dice(-.8f, .8f) * size;
            lumps.push_back({foot + right * off + vec3(0, degree * height * up, 0), vec3(size), true});
        }
        heap(lumps, 2, dice, [&](vec3 normal, vec3 at) {
            const float lit = glm::smoothstep(-.1f, .8f, glm::dot(normal, _sun) + .15f * normal.y);
            return glm::mix(glm::mix(rgb(0x3E363A), rgb(0xC09A78), lit), _hour.middle,
                            .3f + .4f * at.y / (degree * height));
        });
    }

private:
    vec3 airAt(vec3 way) const {
        // Towards the sun, the horizon's light reaches higher.
        const float near = std::max(0.f, glm::dot(way, _sun));
        const float elevation =
            glm::degrees(std::asin(std::clamp(way.y, -1.f, 1.f))) * (1 - .6f * std::pow(near, 8.f));
        const std::pair<float, vec3> steps[]{{2.5f, _hour.horizon},
                                             {4.8f, _hour.pale},
                                             {7.5f, _hour.middle},
                                             {12, _hour.top},
                                             {60, _hour.top * .6f}};
        vec3 color = steps[0].second;
        for (size_t i = 1; i < std::size(steps); ++i)
            color = blend(color, steps[i].second,
                          glm::clamp((elevation - steps[i - 1].first) / (steps[i].first - steps[i - 1].first),
                                     0.f, 1.f));
        const float below = std::max(0.f, glm::dot(way, sunwards()));
        return blend(color, _hour.glow,
                     std::min(1.f, .35f * std::pow(near, 20.f) + .5f * std::pow(near, 90.f) +
                                       .7f * std::pow(below, 14.f)));
    }
    vec3 sunwards() const { return glm::normalize(vec3(_sun.x, 0, _sun.z)); }  // on the horizon

    void slope(vec3 a, vec3 b, vec3 c, vec3 color, float mist) {
        const vec3 inside(0, 300, 0);
        vec3 normal = glm::normalize(glm::cross(b - a, c - a));
        if (glm::dot(normal, inside - a) < 0) normal = -normal;
        const float lit = glm::dot(normal, _sun);
        color = glm::mix(color * vec3(.87f, .93f, 1.04f), glm::mix(color * 1.06f, rgb(0xFFDCA6), .3f),
                         glm::smoothstep(0.f, .75f, lit));
        facet(a, b, c, normal, glm::mix(color, _hour.haze, mist));
    }

    template <class Color>
    void heap(const std::vector<Lump>& lumps, float down, Dice& dice, Color color) {
        ::heap(lumps, 1, down, dice, [&](const Lump&, vec3 a, vec3 b, vec3 c, vec3 normal) {
            const vec3 middle = (a + b + c) / 3.f;
            if (glm::dot(normal, glm::normalize(middle)) < .15f)
                facet(a, b, c, normal, color(normal, middle));
        });
    }

    void facet(vec3 a, vec3 b, vec3 c, vec3 normal, vec3 color) {
        if (glm::dot(glm::cross(b - a, c - a), normal) > 0) std::swap(b, c);
        const int across = _picture.width / Cell;
        const int x = _cells % across * Cell, y = _picture.height / 2 + _cells / across * Cell;
        ++_cells;
        for (int i = 0; i < Cell * Cell; ++i) _picture.at(x + i % Cell, y + i / Cell) = vec4(color, 1);
        const vec2 uv = (vec2(x, y) + Cell / 2.f) / vec2(_picture.width, _picture.height);
        const vec3 middle = (a + b + c) / 3.f;
        const float turn = std::atan2(-middle.x, -middle.z) / glm::two_pi<float>() + .5f;
        ModelFile::Mesh& mesh = meshes[glm::length(middle) < 360 ? 0 : 1 + std::min(7, int(turn * 8))];
        for (const vec3& p : {a, b, c}) {
            mesh.indices.push_back(mesh.vertices.size());
            mesh.vertices.push_back({p, normal, uv, vec2(0)});
        }
    }

    Texture& _picture;
    const Hour& _hour;
    const vec3 _sun;
    int _cells = 0;
};

}  // namespace

ModelFile sky(Texture& picture, const Hour& hour, Hills kind) {
    Heaven heaven(picture, hour);
    heaven.hills(Hills::Rolling, 330, 13, 13, hour.hills[2], 31);
    heaven.hills(kind, 560, 29, 12, hour.hills[1], 57);
    heaven.hills(kind, 850, kind == Hills::Peaks ? 80 : 60, kind == Hills::Peaks ? 14 : 10, hour.hills[0], 13,
                 kind == Hills::Peaks);
    heaven.smoke(20, 13, 3);
    heaven.smoke(205, 11, 4);
    const vec3 clouds[]{{-21, 5, 7},    {3, 5.7f, 11},   {34, 5, 7},  {63, 6.5f, 13},
                        {97, 5.2f, 8},  {128, 6, 11},    {159, 5, 7}, {187, 5.7f, 11},
                        {224, 5.2f, 9}, {256, 6.5f, 13}, {300, 5, 9}};
    uint32_t seed = 20 * int(kind);
    for (const vec3& at : clouds) heaven.cloud(at.x, at.y, at.z, ++seed);
    heaven.putNearFirst();
    for (ModelFile::Mesh& mesh : heaven.meshes) mesh.takeColors(picture);
    heaven.air();
    ModelFile model;
    model.materials = {{"land", {}}, {"air", {{QXChunk::HIERARCHY_DIFFUSE, "sky.png"}}}};
    model.meshes = std::move(heaven.meshes);
    model.meshes.back().material = 1;
    return model;
}
