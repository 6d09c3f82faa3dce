#include "Weather.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/noise.hpp>
#include <map>

#include "tools/models/Cloud.h"
#include "tools/models/Film.h"
#include "tools/models/ModelRenderer.h"
#include "tools/models/Mountains.h"

namespace {

struct Kind {
    vec3 sunshine;
    vec3 (*sky)(vec3 way, vec3 glow);
    vec3 haze;
    float clear;
    const char* daylight;  // for daylightNamed(): the light on clouds and mountains
    vec3 tone;             // factor for the colour of clouds and mountains
    vec3 whole{1};         // factor for all colours
    bool hasSnow = false, isDark = false;
};

// Clouds and mountains are painted for the half of the sky in front of the camera; y is upwards.
constexpr float Wide = 180, High = 24, Fineness = 12;  // degrees, and pixels per degree
constexpr int Round = 2 * Wide * Fineness;

// Returns the mountains for a kind of weather. They are made only once, for all pictures.
const Mountains& mountainsOf(const Kind& kind) {
    if (kind.hasSnow) {
        static const Mountains snowy(Hills::Peaks, daylightNamed("morning"), Round);
        return snowy;
    }
    if (kind.daylight == std::string_view("morning")) {
        static const Mountains cool(Hills::Rolling, daylightNamed("morning"), Round);
        return cool;
    }
    static const Mountains warm(Hills::Rolling, daylightNamed("evening"), Round);
    return warm;
}

// Returns the height in degrees of a row of low hills. It fills the gaps between the mountains, whose lowest
// parts aren't painted: on the game's maps, woods hide them.
float hillsAt(float turn) { return 1.65f + .22f * std::sin(turn / 2.3f) * std::sin(turn / 3.7f + 1); }

// Paints the same clouds and mountains as on the horizon of the game's maps.
Texture farOff(const Kind& kind, vec3 glow) {
    Daylight daylight = daylightNamed(kind.daylight);
    daylight.sun = glow;
    std::vector<Cloud> clouds;
    for (const Cumulus& shape :
         {Cumulus{-31, 2, 28, 9.5f, .2f}, {30, 2, 27, 8.5f, -.3f}, {-70, 2, 30, 9, .3f}, {70, 2, 32, 9, .2f}})
        clouds.emplace_back(shape, daylight, 7 + clouds.size());
    Texture picture(Wide * Fineness, High * Fineness, vec4(0));
    const Mountains& mountains = mountainsOf(kind);
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            vec3 dark(0), bright(1);  // painted over black and over white; the difference is the transparency
            const vec2 at = vec2(x, y) / Fineness - vec2(Wide / 2, 0), pixel(1 / Fineness);
            for (const Cloud& cloud : clouds)
                dark = cloud.before(dark, at, pixel), bright = cloud.before(bright, at, pixel);
            const int column = (x + Round - picture.width / 2) % Round;
            const float low = std::clamp((hillsAt(at.x) - at.y) * Fineness + .5f, 0.f, 1.f);
            dark = glm::mix(dark, daylight.hills[0], low), bright = glm::mix(bright, daylight.hills[0], low);
            dark = mountains.before(dark, column, at.y, pixel.y);
            bright = mountains.before(bright, column, at.y, pixel.y);
            const float cover = 1 - (bright.g - dark.g);
            if (cover > .01f) {
                // Haze hides the lower ends of the mountains. On the maps, woods hide them.
                const float lost = .95f * std::exp(-std::max(0.f, at.y - 1.3f) / 1.2f);
                picture.at(x, y) =
                    vec4(glm::mix(1.1f * kind.tone * linear(dark / cover), kind.haze, lost), cover);
            }
        }
    }
    return picture;
}

// Returns the direction as angles to the side and up, in degrees.
vec2 aim(vec3 way) {
    return {-glm::degrees(std::atan2(way.y, way.x)), glm::degrees(std::asin(std::clamp(way.z, -1.f, 1.f)))};
}

vec4 seenAt(const Texture& farOff, vec3 way) {
    vec2 at = (aim(way) + vec2(Wide / 2, 0)) * Fineness;
    at.y = std::max(at.y, .5f);  // directions below the horizon use the lowest row
    if (at.x < 0 || at.x >= farOff.width || at.y >= farOff.height) return vec4(0);
    return sample(farOff, at / vec2(farOff.width, farOff.height));
}

vec3 evening(vec3 way, vec3 sun) {
    const float up = std::clamp(way.z, 0.f, 1.f), near = std::max(0.f, glm::dot(way, sun));
    vec3 color =
        glm::mix(vec3(1.25f, .58f, .25f), vec3(.4f, .38f, .52f), std::min(1.f, std::pow(up * 3, .75f)));
    color = glm::mix(color, vec3(.1f, .21f, .46f), std::clamp(up * 1.9f - .1f, 0.f, 1.f));
    color += vec3(1.5f, .62f, .2f) * std::pow(near, 14.f) + vec3(2.4f, 1.4f, .7f) * std::pow(near, 200.f) +
             vec3(30, 20, 10) * std::pow(near, 6000.f);
    // Long clouds, lit from below.
    const float turn = std::atan2(way.y, way.x), band = up * 22;
    const float cloud =
        std::sin(turn * 5 + 2.2f * std::sin(band * .8f)) * std::sin(band * 1.9f + 1.6f * std::sin(turn * 7)) +
        .5f * std::sin(turn * 17 + band) * std::sin(band * 4.3f + turn * 3);
    const float cover = std::clamp((cloud - .25f) * 1.6f, 0.f, 1.f) * std::min(1.f, up * 9) * (1 - up);
    return glm::mix(color, color * .62f + vec3(.5f, .2f, .1f) * (.35f + near), cover * .75f);
}

vec3 morning(vec3 way, vec3 sun) {
    const float up = std::clamp(way.z, 0.f, 1.f), near = std::max(0.f, glm::dot(way, sun));
    vec3 color = glm::mix(vec3(1.05f, .98f, .78f), vec3(.3f, .62f, .86f), std::min(1.f, 4.5f * up));
    color = glm::mix(color, vec3(.045f, .2f, .5f), std::clamp(2.2f * up - .1f, 0.f, 1.f));
    return color + vec3(.9f, .7f, .4f) * std::pow(near, 12.f) + vec3(3, 2.4f, 1.5f) * std::pow(near, 300.f);
}

// Returns the colour of a winter sky: pink around the sun, which is behind falling snow.
vec3 winter(vec3 way, vec3 sun) {
    const float up = std::clamp(way.z, 0.f, 1.f), near = std::max(0.f, glm::dot(way, sun));
    const vec3 color = glm::mix(vec3(.34f, .4f, .56f), vec3(.06f, .13f, .3f), std::min(1.f, 2.6f * up));
    return color + vec3(1.1f, .42f, .22f) * std::pow(near, 8.f) +
           vec3(2.2f, 1.3f, .7f) * std::pow(near, 160.f);
}

// Returns the brightness of the stars at a place. Each cell of two thirds of a degree can have one star.
float star(vec2 at) {
    const vec2 cell = glm::floor(at * 1.5f), in = at * 1.5f - cell;
    const auto dice = [&](float seed) {
        const float wave = std::sin(glm::dot(cell, vec2(12.9898f, 78.233f)) + seed) * 43758.547f;
        return wave - std::floor(wave);
    };
    const float bright = dice(0);
    if (bright < .72f) return 0;
    const vec2 place = .2f + .6f * vec2(dice(1), dice(2));
    return 7 * std::pow((bright - .72f) / .28f, 6.f) * glm::smoothstep(.15f, .03f, glm::distance(in, place));
}

// Returns the colour of the sky at night. The moon is in the middle of the glow.
vec3 night(vec3 way, vec3 moon) {
    const float up = std::clamp(way.z, 0.f, 1.f), near = std::max(0.f, glm::dot(way, moon));
    vec3 color = glm::mix(vec3(.09f, .15f, .27f), vec3(.012f, .03f, .085f), std::min(1.f, 2.4f * up));
    color += vec3(.6f, .85f, 1) * star(aim(way)) * std::min(1.f, 9 * up);
    color += vec3(.1f, .17f, .3f) * std::pow(near, 18.f) + vec3(.3f, .4f, .55f) * std::pow(near, 500.f);
    const float off = glm::degrees(std::acos(std::min(near, 1.f)));
    const float seas = .75f + .3f * glm::simplex(1.1f * aim(way));
    return color + vec3(3.4f, 3.6f, 3.8f) * seas * glm::smoothstep(1.5f, 1.38f, off);
}

}  // namespace

Weather weatherNamed(const std::string& name, vec3 glow) {
    static const vec3 late(1, .62f, .6f);  // factor for the light just before night
    static const std::map<std::string, Kind> kinds{
        {"evening", {{8.2f, 4.5f, 2.3f}, evening, {.7f, .42f, .3f}, 260, "evening", vec3(1)}},
        {"dusk", {{8.2f, 4.5f, 2.3f}, evening, {.7f, .42f, .3f}, 260, "evening", vec3(1), late}},
        {"morning", {{6, 4.7f, 3.1f}, morning, {.5f, .68f, .8f}, 260, "morning", vec3(1.1f)}},
        {"winter",
         {{3.6f, 2.1f, 1.2f}, winter, {.32f, .36f, .5f}, 90, "morning", {.62f, .52f, .6f}, vec3(1), true}},
        {"night",
         {{.9f, 1.5f, 2.7f},
          night,
          {.06f, .1f, .17f},
          120,
          "evening",
          {.15f, .23f, .39f},
          vec3(1),
          false,
          true}}};
    const Kind& kind = kinds.at(name);
    return {.sunshine = kind.sunshine * kind.whole,
            .sky =
                [kind, glow, picture = farOff(kind, glow)](vec3 way) {
                    const vec4 seen = seenAt(picture, way);
                    return kind.whole * glm::mix(kind.sky(way, glow), vec3(seen), seen.a);
                },
            .haze = kind.haze * kind.whole,
            .clear = kind.clear,
            .hasSnow = kind.hasSnow,
            .isDark = kind.isDark};
}
