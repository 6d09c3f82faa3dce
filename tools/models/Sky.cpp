#include <algorithm>
#include <cmath>

#include "Cloud.h"
#include "Countryside.h"
#include "ModelFile.h"
#include "Mountains.h"
#include "Outdoors.h"

// x is to the right, y up and z forward, as in ModelFile. Sky, clouds, hills and fields around a map are all
// painted on one picture.

namespace {

vec3 way(float turn, float elevation) {  // in degrees; `turn` goes from the front to the right
    turn = glm::radians(turn), elevation = glm::radians(elevation);
    return {std::cos(elevation) * std::sin(turn), std::sin(elevation), std::cos(elevation) * std::cos(turn)};
}

// Mixes colours in linear light, which avoids grey between warm tones and blue.
vec3 blend(vec3 a, vec3 b, float share) {
    return glm::pow(glm::mix(glm::pow(a, vec3(2.2f)), glm::pow(b, vec3(2.2f)), share), vec3(1 / 2.2f));
}

// Returns the direction in which the sun is visible. Its light comes from higher up.
vec3 disc(const Daylight& daylight) {
    return way(glm::degrees(std::atan2(-daylight.sun.y, daylight.sun.x)), daylight.disc);
}

// The part of the sky that is painted, in degrees above the horizon. Players in a tank see no more of it.
constexpr float Low = -.4f, High = 13;

void paintAir(const Panorama& air, const Daylight& daylight, Hills kind, const std::vector<Cloud>& clouds) {
    const vec3 sun = disc(daylight), shine = glm::mix(daylight.glow, vec3(1), .6f);
    const Mountains mountains(kind, daylight, 2 * air.picture.width);
    for (int row = 0; row < air.rows(); ++row) {
        const float elevation = air.elevation(row);
        constexpr int Step = 8;  // in columns; the air hardly changes within a step
        vec3 left, right = airAt(daylight, way(0, elevation));
        for (int column = 0; column < 2 * air.picture.width; ++column) {
            const float turn = air.turn(column);
            if (column % Step == 0)
                left = right, right = airAt(daylight, way(air.turn(column + Step), elevation));
            vec3 color = glm::mix(left, right, float(column % Step) / Step);
            for (const Cloud& cloud : clouds) color = cloud.before(color, {turn, elevation}, air.pixel());
            const float off = glm::degrees(glm::distance(way(turn, elevation), sun));
            color = glm::mix(color, shine, std::clamp(.5f + (1.3f - off) / air.pixel().y, 0.f, 1.f));
            air.at(column, row) = vec4(mountains.before(color, column, elevation, air.pixel().y), 1);
        }
    }
}

void addDome(ModelFile::Mesh& mesh, const Panorama& air, int strip) {
    constexpr int Columns = 12;
    // Below the horizon, the picture is mirrored. This looks like water where a river leaves the field.
    const float elevations[]{2 * air.low - air.high, air.low, air.high, 90};
    const uint16_t first = mesh.vertices.size();
    for (size_t i = 0; i < std::size(elevations); ++i) {
        const float shown = std::max(elevations[i], 2 * air.low - elevations[i]),
                    down = std::max((air.high - shown) / (air.high - air.low), 0.f);
        for (int k = 0; k <= Columns; ++k) {
            const float along = float(k) / Columns;
            const vec3 there = way(180 * (strip + along), elevations[i]);
            // Moves the edges inwards by half a pixel, so that they don't show the other end of the strip.
            const vec2 uv(.5f + along * (air.picture.width - 2),
                          strip * air.rows() + down * (air.rows() - 1));
            mesh.vertices.push_back(
                {there * 1000.f, -there, (uv + .5f) / vec2(air.picture.width, air.picture.height), vec2(0)});
            if (i == 0 || k == 0) continue;
            const uint16_t d = first + i * (Columns + 1) + k, c = d - 1, b = d - Columns - 1, a = b - 1;
            mesh.indices.insert(mesh.indices.end(), {a, b, c, b, d, c});
        }
    }
}

}  // namespace

vec3 airAt(const Daylight& daylight, vec3 way) {
    const float near = glm::dot(way, disc(daylight)),
                elevation = glm::degrees(std::asin(std::clamp(way.y, -1.f, 1.f)));
    // The sky's colours at some elevations. `reach` is how far each blends into the others, in degrees.
    struct Step {
        float high, reach;
        vec3 color;
    };
    const Step steps[]{{0, 1.6f, blend(daylight.lee, daylight.horizon, glm::smoothstep(-.8f, .7f, near))},
                       {2.3f, 1.6f, daylight.pale},
                       {4.6f, 1.6f, daylight.middle},
                       {7.6f, 2.7f, daylight.top}};
    vec4 sum(0);
    for (const auto& [high, reach, color] : steps) {
        const float apart = (std::clamp(elevation, 0.f, 7.6f) - high) / reach;
        sum += std::exp(-apart * apart) * vec4(glm::pow(color, vec3(2.2f)), 1);
    }
    const vec3 color = glm::pow(vec3(sum) / sum.a, vec3(1 / 2.2f)) *
                       glm::mix(1.f, .6f, glm::smoothstep(9.5f, 60.f, elevation));
    const float off = glm::degrees(std::acos(std::clamp(near, -1.f, 1.f))),
                glow = .75f * std::pow(.5f + .5f * near, 2.f) * std::exp(-std::max(0.f, elevation) / 9) +
                       .45f * std::exp(-off / 9) + .35f * std::exp(-off / 2.5f);
    return blend(color, daylight.glow, std::min(1.f, glow));
}

vec3 hazy(const Daylight& daylight, vec3 color, vec3 at, float share) {
    const vec3 air = airAt(daylight, glm::normalize(vec3(at.x, .02f * glm::length(at), at.z)));
    return blend(color, blend(daylight.haze, air, .3f), share);
}

vec3 sunlit(const Daylight& daylight, vec3 color, float lit) {
    return glm::mix(color * vec3(.54f, .64f, .88f), glm::mix(color * 1.2f, daylight.glow, .4f), lit);
}

vec3 slope(const Daylight& daylight, vec3 color, float lit, vec3 at, float haze) {
    const float low = 1 - glm::smoothstep(-.01f, .06f, at.y / glm::length(at));
    const vec3 rock = blend(sunlit(daylight, color, 0),
                            blend(color * 1.2f, vec3(daylight.ridge), daylight.ridge.a), .75f * lit);
    return hazy(daylight, rock, at, glm::mix(haze, 1.f, .45f * low));
}

ModelFile sky(Texture& picture, const Daylight& daylight, Hills kind) {
    std::vector<Cloud> clouds;
    Daylight soft = daylight;  // clouds with less contrast, since bright ones would distract from a battle
    soft.cloud = glm::mix(daylight.cloud, daylight.shade, .25f);
    soft.shade = glm::mix(daylight.shade, daylight.cloud, .12f);
    for (const Cumulus& cloud : daylight.clouds)
        clouds.emplace_back(cloud, soft, 20 * int(kind) + clouds.size());
    const Panorama air{picture, Low, High};
    paintAir(air, daylight, kind, clouds);
    Countryside(air, daylight, kind).paint();
    ModelFile model;
    model.materials = {{"air", {{QXChunk::HIERARCHY_DIFFUSE, "sky.png"}}}};
    model.meshes.emplace_back().name = "sky";
    for (const int strip : {0, 1}) addDome(model.meshes.back(), air, strip);
    return model;
}
