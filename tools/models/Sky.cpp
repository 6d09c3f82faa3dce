#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/noise.hpp>

#include "ModelFile.h"
#include "Outdoors.h"

namespace {

// More of the picture for what is near the horizon.
float row(float elevation) { return 1 - std::pow((elevation + 8) / 98, .55f); }
float elevationAt(float row) { return std::pow(1 - row, 1 / .55f) * 98 - 8; }

float ridge(float turn, float seed, float height) {  // low hills with straight flanks
    float sum = 0;
    for (const float waves : {5.f, 11.f, 23.f}) {
        const float t = turn * waves + seed * waves * 1.7f;
        sum += std::abs(2 * (t - std::floor(t)) - 1) / waves * 5;
    }
    return sum * height;
}

// Long banks of cloud, flatter towards the horizon: how thick one is there.
float cloud(vec3 way) {
    const vec2 at = vec2(way.x, way.z) / (std::max(0.f, way.y) + .16f);
    const float bank = .62f * glm::simplex(at * vec2(.42f, .95f)) +
                       .3f * glm::simplex(at * vec2(1.1f, 2.3f)) + .16f * glm::simplex(at * vec2(2.7f, 5.1f));
    return std::clamp((bank - .12f) * 1.8f, 0.f, 1.f);
}

// Where others fight: how thick the smoke of two far fires is. `turn` goes once round.
float smoke(float turn, float elevation) {
    float thick = 0;
    for (const vec2& fire : {vec2(.055f, 15), vec2(.57f, 11)}) {  // where, and how high
        const float up = elevation / fire.y;
        if (up > 1) continue;
        const float billow = glm::simplex(vec2(turn * 150, elevation * .8f - turn * 60)) +
                             .5f * glm::simplex(vec2(turn * 420, elevation * 2.1f));
        const float off = (turn - fire.x) * 360 - 5 * up * up - .35f * billow * (.3f + up),
                    wide = .35f + 1.9f * std::pow(std::max(0.f, up), .8f);
        thick += (1 - glm::smoothstep(.35f, 1.f, up)) *
                 (1 - glm::smoothstep(.45f, 1.f, std::abs(off) / wide)) * (.85f + .15f * billow);
    }
    return std::clamp(thick, 0.f, 1.f);
}

}  // namespace

ModelFile sky(Texture& picture, const Hour& hour) {
    const vec3 sun(-hour.sun.y, hour.sun.z, hour.sun.x);
    for (int y = 0; y < picture.height; ++y) {
        const float elevation = elevationAt((y + .5f) / picture.height);
        const float high = glm::radians(elevation);
        const float up = std::pow(std::clamp(elevation / 80, 0.f, 1.f), .55f);
        for (int x = 0; x < picture.width; ++x) {
            const float turn = (x + .5f) / picture.width, angle = turn * glm::two_pi<float>();
            const vec3 way(std::cos(high) * std::sin(angle), std::sin(high),
                           std::cos(high) * std::cos(angle));
            const float near = std::max(0.f, glm::dot(way, sun));
            vec3 color = glm::mix(glm::mix(hour.horizon, hour.middle, glm::smoothstep(.04f, .38f, up)),
                                  hour.top, glm::smoothstep(.4f, 1.f, up));
            color = glm::mix(color, hour.glow, .75f * std::pow(near, 6.f) + .25f * std::pow(near, 60.f));
            if (elevation > 0) {
                // Lit from the side of the sun, grey below.
                const float thick = cloud(way), lit = thick - cloud(way + .05f * sun);
                const vec3 shade = glm::mix(color, hour.cloud, std::clamp(.55f + 1.6f * lit, .15f, 1.f));
                color = glm::mix(color, shade, thick * std::min(1.f, up * 2.5f));
            }
            if (const float thick = smoke(turn, elevation); thick > 0) {
                const float lit = std::clamp(.5f + 2 * (thick - smoke(turn + .002f, elevation)), 0.f, 1.f);
                color = glm::mix(color, glm::mix(rgb(0x4E4640), rgb(0x9A8874), lit), .72f * thick);
            }
            const struct {
                float seed, height, haze;
            } hills[] = {{.13f, 3.2f, .72f}, {.57f, 2.4f, .52f}, {.31f, 1.7f, .34f}};
            for (const auto& hill : hills) {
                const float top = ridge(turn, hill.seed, hill.height);
                const float covered = std::clamp((top - elevation) / .12f + .5f, 0.f, 1.f);
                if (covered == 0) continue;
                // From each peak a spur winds down, and its light side passes over into the dark one.
                const float below = std::max(0.f, top - elevation), wide = .004f + .004f * below;
                const float spur = turn + .006f * below * std::sin(2.1f * below + 40 * hill.seed);
                const float slope = (ridge(spur + wide, hill.seed, hill.height) -
                                     ridge(spur - wide, hill.seed, hill.height)) *
                                    .0025f / wide / hill.height;
                const vec3 green =
                    glm::mix(rgb(0x3E4A3C), rgb(0x8E8A52), std::clamp(.5f + slope * 6, 0.f, 1.f));
                color = glm::mix(color, glm::mix(green, hour.haze, hill.haze), covered);
            }
            if (elevation < 0)
                color = glm::mix(grass, hour.haze, std::clamp(.55f + elevation / 16, .2f, .55f));
            picture.at(x, y) = vec4(color, 1);
        }
    }
    ModelFile model;
    model.materials = {{"sky", {{QXChunk::HIERARCHY_DIFFUSE, "sky.png"}}}};
    ModelFile::Mesh mesh;
    mesh.name = "sky";
    mesh.culling = QXChunk::TRIANGLE_CULLING_NONE;
    constexpr int columns = 32;
    const std::array elevations{-8.f, -4.f, 0.f, 2.f, 4.f, 7.f, 11.f, 17.f, 26.f, 40.f, 60.f, 90.f};
    for (size_t i = 0; i < elevations.size(); ++i) {
        for (int k = 0; k <= columns; ++k) {
            const float turn = glm::two_pi<float>() * k / columns,
                        high = elevations[i] * glm::pi<float>() / 180;
            const vec3 way(std::cos(high) * std::sin(turn), std::sin(high), std::cos(high) * std::cos(turn));
            mesh.vertices.push_back({way * 900.f, -way, {float(k) / columns, row(elevations[i])}, vec2(0)});
            if (i == 0 || k == 0) continue;
            const uint16_t d = mesh.vertices.size() - 1, c = d - 1, b = d - columns - 1, a = b - 1;
            mesh.indices.insert(mesh.indices.end(), {a, b, c, b, d, c});
        }
    }
    model.meshes = {mesh};
    return model;
}
