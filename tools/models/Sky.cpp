#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/noise.hpp>

#include "Cloud.h"
#include "Dice.h"
#include "ModelFile.h"
#include "Mountains.h"
#include "Outdoors.h"

// Here, as in the model, x is to the right, y up and z forward. The land round the map is made of facets;
// clouds and smoke are painted into the air behind it.

namespace {

constexpr int Cell = 4;  // pixels of the picture, for the colours of a facet

vec3 way(float turn, float elevation) {  // in degrees, from the front to the right
    turn = glm::radians(turn), elevation = glm::radians(elevation);
    return {std::cos(elevation) * std::sin(turn), std::sin(elevation), std::cos(elevation) * std::cos(turn)};
}

// As light adds up, without the grey that lies between warm and blue.
vec3 blend(vec3 a, vec3 b, float share) {
    return glm::pow(glm::mix(glm::pow(a, vec3(2.2f)), glm::pow(b, vec3(2.2f)), share), vec3(1 / 2.2f));
}

// Where one sees the sun.
vec3 disc(const Hour& hour) { return way(glm::degrees(std::atan2(-hour.sun.y, hour.sun.x)), hour.disc); }

class Heaven {
public:
    Heaven(Texture& air, Texture& land, const Hour& hour)
        : _air(air), _land(land), _hour(hour), _sun(-hour.sun.y, hour.sun.z, hour.sun.x), _disc(disc(hour)) {
        for (ModelFile::Mesh& mesh : meshes) mesh.name = "sky";
    }

    // What stands in each eighth of the horizon, and the air. The game draws only those in view, in this
    // order.
    std::vector<ModelFile::Mesh> meshes = std::vector<ModelFile::Mesh>(9);

    void air(const std::vector<Cloud>& clouds, Hills kind) {
        const int rows = _air.height / 2;
        const vec2 pixel = vec2(180, High - Low) / vec2(_air.width, rows);
        const Mountains mountains(kind, _hour, 2 * _air.width);
        for (int y = 0; y < _air.height; ++y) {
            const float elevation = glm::mix(High, Low, (y % rows) / (rows - 1.f));
            const auto turnAt = [&](int x) { return 180 * (x / (_air.width - 1.f) + y / rows); };
            constexpr int Step = 8;  // within which the air hardly changes
            vec3 left, right = airAt(way(turnAt(0), elevation));
            for (int x = 0; x < _air.width; ++x) {
                if (x % Step == 0) left = right, right = airAt(way(turnAt(x + Step), elevation));
                vec3 color = glm::mix(left, right, float(x % Step) / Step);
                for (const Cloud& cloud : clouds) color = cloud.before(color, {turnAt(x), elevation}, pixel);
                color = mountains.before(color, x + y / rows * _air.width, elevation, pixel.y);
                _air.at(x, y) = vec4(color, 1);
            }
        }
        for (const int strip : {0, 1}) dome(strip);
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

    // Round the map, with fields on them.
    void hills(float radius, float height, vec3 color, float haze) {
        constexpr int Columns = 120, Rows = 5;
        const auto at = [&](int column, int row) {
            const vec3 out = way(column * 360.f / Columns, 0);
            const vec2 there = vec2(out.x, out.z) * (2.6f + .35f * row);
            const float up = float(row) / (Rows - 1), swell = .62f + .38f * glm::simplex(there);
            return out * radius * glm::mix(.62f, 1.f, up) +
                   vec3(0, height * swell * glm::smoothstep(-.1f, 1.1f, up) - 14 * (1 - up), 0);
        };
        const auto seen = [&](int column, int row) {
            const vec3 here = at(column, row),
                       normal = glm::normalize(glm::cross(at(column, row + 1) - at(column, row - 1),
                                                          at(column + 1, row) - at(column - 1, row)));
            const float field = glm::simplex(vec2(here.x, here.z) / 26.f);
            const vec3 crop = glm::mix(color * .86f, rgb(0xC8A860), .5f * glm::smoothstep(0.f, .3f, field));
            return shown(crop, normal, here, haze);
        };
        _ridge.clear();
        for (int column = 0; column < Columns; ++column) {
            for (int row = 1; row < Rows; ++row) {
                const vec3 a = at(column, row - 1), b = at(column + 1, row - 1), c = at(column, row),
                           d = at(column + 1, row),
                           colors[]{seen(column, row - 1), seen(column + 1, row - 1), seen(column, row),
                                    seen(column + 1, row)};
                facet(a, b, c, -a, {colors[0], colors[1], colors[2]});
                facet(b, d, c, -a, {colors[1], colors[3], colors[2]});
            }
            _ridge.push_back(at(column, Rows - 1));
        }
    }

    // Houses round a church, or a works with its chimneys.
    void village(float turn, uint32_t seed) {
        Dice dice(seed);
        const vec3 wall = rgb(0xB8A890), roof = rgb(0x8A5844);
        for (int i = 0; i < 9; ++i)
            house(turn + (i - 4) * .9f + dice(-.3f, .3f), dice(0, 4),
                  {dice(4, 7), dice(3, 4.5f), dice(2, 3.5f)}, wall * dice(.85f, 1.1f), roof);
        house(turn + .35f, 5, {8, 6, 4.5f}, wall, roof);
        house(turn - .6f, 6, {3, 14, 10}, wall, rgb(0x5A6068));
    }
    void works(float turn) {
        const vec3 wall = rgb(0x8C7468), roof = rgb(0x605A5C);
        for (int i = 0; i < 5; ++i) house(turn + (i - 2) * 1.5f, 1, {8, 7, 4}, wall, roof);
        for (int i = 0; i < 3; ++i) house(turn - 1.2f + i * 1.4f, 3, {1.2f, 24 - 3.f * i, 0}, wall, roof);
    }

    void sun() {
        const vec3 right = glm::normalize(glm::cross(vec3(0, 1, 0), _disc)), up = glm::cross(_disc, right);
        constexpr int Corners = 24;
        const auto rim = [&](int i) {
            const float turn = i * glm::two_pi<float>() / Corners;
            return (_disc + (right * std::cos(turn) + up * std::sin(turn)) * glm::radians(1.3f)) * 980.f;
        };
        const vec3 color = glm::mix(_hour.glow, vec3(1), .6f);
        for (int i = 0; i < Corners; ++i)
            facet(_disc * 980.f, rim(i), rim(i + 1), -_disc, {color, color, color});
    }

private:
    // The air's picture goes round in two strips, one above the other, from and to these degrees: more one
    // does not see from a tank.
    static constexpr float Low = -.4f, High = 13;

    void dome(int strip) {
        constexpr int Columns = 12;
        const float elevations[]{-1, Low, High, 90};
        const int rows = _air.height / 2;
        ModelFile::Mesh& mesh = meshes.back();
        const uint16_t first = mesh.vertices.size();
        for (size_t i = 0; i < std::size(elevations); ++i) {
            const float down = std::clamp((High - elevations[i]) / (High - Low), 0.f, 1.f);
            for (int k = 0; k <= Columns; ++k) {
                const float along = float(k) / Columns;
                const vec3 there = way(180 * (strip + along), elevations[i]);
                const vec2 uv(along * (_air.width - 1), strip * rows + down * (rows - 1));
                mesh.vertices.push_back(
                    {there * 1000.f, -there, (uv + .5f) / vec2(_air.width, _air.height), vec2(0)});
                if (i == 0 || k == 0) continue;
                const uint16_t d = first + i * (Columns + 1) + k, c = d - 1, b = d - Columns - 1, a = b - 1;
                mesh.indices.insert(mesh.indices.end(), {a, b, c, b, d, c});
            }
        }
    }

    vec3 airAt(vec3 way) const { return ::airAt(_hour, way); }

    vec3 onRidge(float turn) const {
        const auto turnOf = [](vec3 p) {
            const float t = glm::degrees(std::atan2(p.x, p.z));
            return t < 0 ? t + 360 : t;
        };
        turn = turn - 360 * std::floor(turn / 360);
        for (size_t i = 0; i < _ridge.size(); ++i) {
            const vec3 a = _ridge[i], b = _ridge[(i + 1) % _ridge.size()];
            float from = turnOf(a), to = turnOf(b);
            if (to < from) turn > 180 ? to += 360 : from -= 360;
            if (turn >= from && turn <= to) return glm::mix(a, b, (turn - from) / (to - from));
        }
        return _ridge.front();
    }

    // Seen over a corner, so that one side of it is lit. `size` is its width, and how high its walls and its
    // roof are.
    void house(float turn, float nearer, vec3 size, vec3 wall, vec3 roof) {
        constexpr float Buried = 3;
        const vec3 right = way(turn + 90, 0) * size.x, to = -way(turn, 0), foot = onRidge(turn) + to * nearer,
                   up(0, size.y, 0), left = foot - right * .5f - vec3(0, Buried, 0),
                   corner = left + right * .38f + to * size.x * .3f, end = left + right,
                   walls = up + vec3(0, Buried, 0);
        const auto side = [&](vec3 a, vec3 b, vec3 high, vec3 color) {
            slope(a, b, a + high, color, .4f);
            slope(b, a + high, b + high, color, .4f);
        };
        side(left, corner, walls, wall);
        side(corner, end, walls, wall);
        if (size.z == 0) return;
        const bool isSpire = size.z > size.x;
        const vec3 top = (left + corner) / 2.f + walls + vec3(0, size.z, 0),
                   tip = foot + up + vec3(0, size.z, 0);
        slope(left + walls, corner + walls, isSpire ? tip : top, isSpire ? roof : wall, .4f);
        slope(corner + walls, end + walls, isSpire ? tip : top, roof, .4f);
        if (!isSpire) slope(end + walls, top, top + end - corner, roof, .4f);
    }

    void slope(vec3 a, vec3 b, vec3 c, vec3 color, float mist) {
        const vec3 inside(0, 300, 0);
        vec3 normal = glm::normalize(glm::cross(b - a, c - a));
        if (glm::dot(normal, inside - a) < 0) normal = -normal;
        facet(a, b, c, normal,
              {shown(color, normal, a, mist), shown(color, normal, b, mist), shown(color, normal, c, mist)});
    }

    vec3 shown(vec3 color, vec3 normal, vec3 at, float mist) const {
        return ::slope(_hour, color, glm::smoothstep(.1f, .95f, glm::dot(normal, _sun)), at, mist);
    }

    // With a colour at each corner.
    void facet(vec3 a, vec3 b, vec3 c, vec3 normal, std::array<vec3, 3> colors) {
        if (glm::dot(glm::cross(b - a, c - a), normal) > 0) std::swap(b, c), std::swap(colors[1], colors[2]);
        const int across = _land.width / Cell, x = _cells % across * Cell, y = _cells / across * Cell;
        ++_cells;
        for (int i = 0; i < Cell * Cell; ++i) {
            const vec2 share = vec2(i % Cell, i / Cell) / float(Cell - 1);
            _land.at(x + i % Cell, y + i / Cell) =
                vec4(colors[0] + (colors[1] - colors[0]) * share.x + (colors[2] - colors[0]) * share.y, 1);
        }
        const vec3 middle = (a + b + c) / 3.f;
        const float turn = std::atan2(-middle.x, -middle.z) / glm::two_pi<float>() + .5f;
        ModelFile::Mesh& mesh = meshes[std::min(7, int(turn * 8))];
        const std::pair<vec3, vec2> corners[]{{a, {0, 0}}, {b, {Cell - 1, 0}}, {c, {0, Cell - 1}}};
        for (const auto& [place, corner] : corners) {
            const vec2 uv = (vec2(x, y) + .5f + corner) / vec2(_land.width, _land.height);
            mesh.indices.push_back(mesh.vertices.size());
            mesh.vertices.push_back({place, normal, uv, vec2(0)});
        }
    }

    Texture &_air, &_land;
    const Hour& _hour;
    const vec3 _sun, _disc;  // where light comes from, and where one sees the sun
    std::vector<vec3> _ridge;
    int _cells = 0;
};

}  // namespace

vec3 airAt(const Hour& hour, vec3 way) {
    const float near = glm::dot(way, disc(hour)),
                elevation = glm::degrees(std::asin(std::clamp(way.y, -1.f, 1.f)));
    const std::pair<float, vec3> steps[]{
        {.5f, blend(hour.lee, hour.horizon, glm::smoothstep(-.8f, .7f, near))},
        {2.6f, hour.pale},
        {5, hour.middle},
        {8.5f, hour.top},
        {60, hour.top * .6f}};
    vec3 color = steps[0].second;
    for (size_t i = 1; i < std::size(steps); ++i)
        color = blend(
            color, steps[i].second,
            glm::clamp((elevation - steps[i - 1].first) / (steps[i].first - steps[i - 1].first), 0.f, 1.f));
    const float off = glm::degrees(std::acos(std::clamp(near, -1.f, 1.f))),
                glow = .75f * std::pow(.5f + .5f * near, 2.f) * std::exp(-std::max(0.f, elevation) / 9) +
                       .45f * std::exp(-off / 9) + .35f * std::exp(-off / 2.5f);
    return blend(color, hour.glow, std::min(1.f, glow));
}

vec3 hazy(const Hour& hour, vec3 color, vec3 at, float share) {
    return blend(color, airAt(hour, glm::normalize(vec3(at.x, .02f * glm::length(at), at.z))), share);
}

vec3 slope(const Hour& hour, vec3 color, float lit, vec3 at, float haze) {
    color = glm::mix(color * vec3(.56f, .66f, .86f), glm::mix(color * 1.2f, hour.glow, .3f), lit);
    const float low = 1 - glm::smoothstep(-.01f, .06f, at.y / glm::length(at));
    return hazy(hour, color, at, glm::mix(haze, 1.f, .45f * low));
}

ModelFile sky(Texture& air, Texture& land, const Hour& hour, Hills kind) {
    Heaven heaven(air, land, hour);
    heaven.hills(330, 19, hour.hills[2], .2f);
    heaven.village(-3, 3);
    heaven.village(183, 4);
    heaven.works(94);
    heaven.works(272);
    heaven.sun();
    heaven.putNearFirst();
    for (ModelFile::Mesh& mesh : heaven.meshes) {
        mesh.takeColors(land);
        // Round numbers make the file half as large.
        for (auto& vertex : mesh.vertices) vertex.position = glm::round(vertex.position * 16.f) / 16.f;
        for (vec4& color : mesh.colors) color = glm::round(color * 256.f) / 256.f;
    }
    std::vector<Cloud> clouds;
    for (const Cumulus& cloud : hour.clouds) clouds.emplace_back(cloud, hour, 20 * int(kind) + clouds.size());
    for (const float turn : {20, 205}) clouds.push_back(Cloud::smoke(turn, hour, turn));
    heaven.air(clouds, kind);
    ModelFile model;
    model.materials = {{"land", {}}, {"air", {{QXChunk::HIERARCHY_DIFFUSE, "sky.png"}}}};
    model.meshes = std::move(heaven.meshes);
    model.meshes.back().material = 1;
    return model;
}
