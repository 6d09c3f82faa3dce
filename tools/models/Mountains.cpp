#include "Mountains.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/noise.hpp>

namespace {

// Crests where the noise changes its sign, more or less worn, and valleys between.
float ridge(vec2 at, float worn = .003f) {
    const float noise = glm::simplex(at);
    return 1 - std::sqrt(noise * noise + worn);
}

// The mountain by which one knows the place. Either team has it ahead, to the right.
float landmark(Hills kind, vec2 at) {
    float high = 0;
    for (const float turn : {.2f, .2f + glm::pi<float>()}) {
        const vec2 off = at - 880.f * vec2(std::sin(turn), std::cos(turn));
        const float far = glm::length(off);
        if (kind == Hills::Tables) {
            high = std::max(high,
                            60 * glm::smoothstep(80.f, 66.f, far) + 44 * glm::smoothstep(170.f, 70.f, far));
        } else if (far < 230) {
            // Ribs run down from its top.
            const float rise = 1 - far / 230,
                        rib = .75f * ridge(1.5f * off / (far + 12) + off / 220.f + 4.f, .02f) +
                              .25f * ridge(2.5f * off / (far + 40) + off / 80.f + 9.f, .02f);
            high = std::max(high, 122 * std::pow(rise, 1.25f) *
                                      glm::mix(1.f, .5f + .7f * rib, glm::smoothstep(1.f, .7f, rise)));
        }
    }
    return high;
}

// In metres. `far` goes from 0 at the foot of the range to 1 at its back.
float height(Hills kind, vec2 at, float far) {
    const vec2 bent = at + 50.f * vec2(glm::simplex(at / 260.f), glm::simplex(at / 260.f + 9.f));
    const float rise = glm::smoothstep(-.1f, .9f, far);
    if (kind == Hills::Tables) {
        const float land = .5f + .5f * glm::simplex(bent / 230.f) + .05f * ridge(bent / 60.f),
                    step = .55f * glm::smoothstep(.42f, .5f, land) + .45f * glm::smoothstep(.7f, .77f, land);
        return std::max(landmark(kind, bent), rise * (12 + 70 * step + 8 * land));
    }
    const bool isSteep = kind == Hills::Peaks;
    const float large = ridge(bent / 460.f), middle = ridge(bent / 170.f + 3.f), small = ridge(bent / 75.f),
                sharp = isSteep ? large * large : large;
    return landmark(kind, glm::mix(at, bent, .5f)) * (.9f + .12f * small) +
           rise * (isSteep ? 115.f : 84.f) *
               (.1f + .56f * sharp + (isSteep ? .3f : .2f) * sharp * middle + .08f * middle * small +
                .07f * large * ridge(bent / 42.f + 6.f));
}

// What is so far away shows as a few large planes, which meet in ridges: those between the heights at the
// corners of even triangles.
class Planes {
public:
    Planes(float size, const std::function<float(vec2 at)>& height) : _size(size) {
        _heights.reserve(Count * Count);
        for (int row = 0; row < Count; ++row) {
            for (int i = 0; i < Count; ++i) {
                const vec2 corner(i - Count / 2, row - Count / 2);
                _heights.push_back(height(size * vec2(corner.x + corner.y / 2, corner.y * Row)));
            }
        }
    }
    float at(vec2 at) const {
        at += .16f * _size * vec2(glm::simplex(at / 150.f), glm::simplex(at / 150.f + 9.f));  // not too even
        const float row = at.y / (_size * Row);
        const vec2 place(at.x / _size - row / 2, row), home = glm::floor(place), in = place - home;
        const int first = int(home.y + Count / 2) * Count + int(home.x + Count / 2);
        const float *low = &_heights.at(first), *high = &_heights.at(first + Count);
        return in.x + in.y < 1 ? low[0] + in.x * (low[1] - low[0]) + in.y * (high[0] - low[0])
                               : high[1] + (1 - in.x) * (high[0] - high[1]) + (1 - in.y) * (low[1] - high[1]);
    }

private:
    static constexpr int Count = 120;
    static constexpr float Row = .866f;
    const float _size;
    std::vector<float> _heights;
};

// On the lower slopes of green land: 0 where no tree grows, 1 at the top of the highest. From so far away one
// sees groups of them, rather than each.
float wood(Hills kind, vec2 at, float high) {
    if (kind == Hills::Tables || high > 52) return 0;
    const float dense = glm::smoothstep(.02f, .4f, glm::simplex(at / 120.f + 5.f) + (18 - high) / 40);
    return dense > 0 ? dense * (.63f + .2f * glm::simplex(at / 38.f) + .17f * glm::simplex(at / 7.f)) : 0;
}

}  // namespace

Mountains::Mountains(Hills kind, const Hour& hour, int columns) : _columns(columns) {
    constexpr int Steps = 720, Face = 8;
    constexpr float Near = 430, Far = 1150;
    const auto distance = [](int step) { return Near * std::pow(Far / Near, float(step) / Steps); };
    const auto way = [&](int column) {
        const float turn = column * glm::two_pi<float>() / columns;
        return vec2(std::sin(turn), std::cos(turn));
    };
    const Planes planes(kind == Hills::Peaks ? 42 : 46, [&](vec2 at) {
        const float r = std::clamp(glm::length(at), Near, Far);
        // Peaks and saddles follow one another along a ridge.
        return height(kind, at, std::log(r / Near) / std::log(Far / Near)) *
               (1 + .24f * glm::simplex(at / 29.f + 3.f));
    });
    // Their ribs face the field's right, so that is where their light comes from at any hour.
    const vec3 sun(std::abs(hour.sun.y), hour.sun.z, -std::abs(hour.sun.x));
    std::vector<float> last, line(Steps + 1), woods(Steps + 1);  // of the column before
    for (int column = -1; column < columns; ++column) {
        const vec2 ahead = way(column), aside(ahead.y, -ahead.x);
        for (int i = 0; i <= Steps; ++i) {
            const vec2 at = ahead * distance(i);
            line[i] = kind == Hills::Tables ? height(kind, at, float(i) / Steps) : planes.at(at);
            woods[i] = wood(kind, at, line[i]) * std::min(1.f, i / 60.f);
            line[i] += 9 * woods[i];
        }
        float seen = 1.4f;  // what lies before them hides the rest
        for (int i = 0; i < Steps && column >= 0; ++i) {
            const float r = distance(i), up = glm::degrees(std::atan2(line[i], r));
            if (up <= seen) continue;
            // Of the face that leads up to here: what lies behind a crest would dot it with light.
            const int foot = std::max(0, i - Face), top = std::max(i, 1);
            const vec2 rise = ahead * ((line[top] - line[foot]) / (distance(top) - distance(foot))) +
                              aside * ((line[i] - last[i]) / (r * glm::two_pi<float>() / columns));
            const vec3 normal = glm::normalize(vec3(-rise.x, .4f, -rise.y));
            // In a few tones, as clouds are.
            const float light = 3 * glm::smoothstep(-.1f, .9f, glm::dot(normal, sun)),
                        tone = std::floor(light),
                        lit = (tone + glm::smoothstep(.35f, .65f, light - tone)) / 3, far = float(i) / Steps;
            vec3 color = glm::mix(hour.hills[1], hour.hills[0], glm::smoothstep(.1f, .7f, far));
            if (kind == Hills::Peaks)
                color = glm::mix(color, rgb(0xF0F4F8), glm::smoothstep(45.f, 80.f, line[i] + 24 * normal.y));
            // In the shade, too, one face is lighter than the next.
            color *= 1 + .3f * glm::smoothstep(.25f, .6f, glm::dot(normal, vec3(-sun.x, 0, -sun.z)));
            const float leaves = std::min(1.f, 5 * woods[i]);
            color = glm::mix(color, hour.hills[2] * vec3(.42f, .6f, .62f) * (.6f + .7f * woods[i]), leaves);
            // Over a dry quarry the air is clear.
            color = slope(hour, color, lit, {ahead.x * r, line[i], ahead.y * r},
                          (kind == Hills::Tables ? .12f : .36f) + .2f * far);
            color = glm::mix(color, hour.pale, .65f * std::exp((1.4f - up) / 2.2f));  // mist in the sun
            // Dark as it is, it takes on the blue of the distance.
            color = glm::mix(color, (hour.hills[0] + hour.hills[1] + hour.lee) / 3.f, .6f * leaves);
            auto& crests = _columns[column];
            if (i > 0 && line[i - 1] / distance(i - 1) < std::tan(glm::radians(seen)) - 1e-6f)
                crests.push_back({seen, color});  // out of sight until here
            crests.push_back({seen = up, color});
        }
        last = line;
    }
}

vec3 Mountains::before(vec3 air, int column, float elevation, float pixel) const {
    const auto& crests = _columns[column];
    vec3 sum(0);
    for (const float off : {-.375f, -.125f, .125f, .375f}) {
        const auto crest = std::ranges::lower_bound(crests, elevation + off * pixel, {}, &Crest::elevation);
        if (crest == crests.end()) {
            sum += air;
        } else if (crest == crests.begin()) {
            sum += crest->color;
        } else {
            const auto& [low, below] = crest[-1];
            sum += glm::mix(below, crest->color,
                            (elevation + off * pixel - low) / std::max(1e-4f, crest->elevation - low));
        }
    }
    return sum / 4.f;
}
