#include "Hangar.h"

#include <algorithm>
#include <glm/gtc/noise.hpp>

namespace {

const vec3 Concrete = rgb(0x45484B);
constexpr float Half = 22;  // half the length of the floor

vec3 stripes(float along) { return glm::fract(along) < .5f ? rgb(0xD0791F) : rgb(0x26292B); }

}  // namespace

// All tanks park in the same place and have about the same size, so their shadow is painted on the floor: a
// soft one, and a narrow dark one along the tracks.
float tankShadow(vec2 p) {
    const auto shadow = [p](vec2 half, float soft) {
        return glm::smoothstep(soft, 0.f, glm::length(glm::max(glm::abs(p) - half, 0.f)));
    };
    return (1 - .6f * shadow({2.5f, 1.3f}, 1.7f)) * (1 - .85f * shadow({2.6f, 1.7f}, .45f));
}

// Concrete plates with their stains, the lane from gate to gate, and the painted frames in which tanks park.
// The edges of lines are blurred over `soft` metres, the width of one pixel.
vec3 hangarFloor(vec2 p, float soft) {
    const auto line = [&](float off, float half) {
        return std::clamp((half - std::abs(off)) / soft + .5f, 0.f, 1.f);
    };
    const auto outside = [](vec2 from, vec2 half) {
        const vec2 beyond = glm::abs(from) - half;
        return std::max(beyond.x, beyond.y);
    };
    const vec2 q = glm::abs(p), plate = glm::round(p / 4.f), inPlate = p - 4.f * plate;
    const float wear = glm::simplex(p * 2.3f);
    vec3 color = Concrete * (1 + .05f * glm::simplex(plate * 7.3f) + .04f * glm::simplex(p * .45f) +
                             .015f * wear + .02f * glm::simplex(p * 11.f));
    color *= 1 - .16f * glm::smoothstep(.62f, .95f, glm::simplex(p * .33f + 9.f) + .12f * wear);  // oil
    color *= 1 - line(q.y - 1.45f, .3f) * (.07f + .04f * wear + .04f * std::sin(p.x * 22));  // tank tracks
    color *= 1 - .4f * line(outside(inPlate, vec2(2)), .011f);

    const auto paint = [&](vec3 with, float cover) {
        color = glm::mix(color, with, cover * (.9f + .1f * wear));
    };
    const vec3 chalk = rgb(0x8D8A7C), yellow = rgb(0xA88434);
    const float walkway = outside(p, vec2(Half - 4));
    if (q.y > 3.6f) {
        if (walkway > 0) paint(rgb(0x3F4F48), .7f);
        paint(yellow, line(walkway, .08f));
    }
    if (q.x > 6 && (q.x < Half - 4 || q.y < 4)) paint(yellow, line(q.y - 3.6f, .07f));
    for (float x = 9; x < 13; x += 1.2f)
        paint(chalk, line(q.x - q.y - x, .24f) * line(q.y, .85f));  // chevrons
    for (const float x : {0, 11}) paint(chalk, line(outside(q - vec2(x, 12), {4.4f, 2.9f}), .06f));
    if (outside(q - vec2(0, 6.6f), {3, .22f}) < 0) color *= .62f + .25f * std::sin(p.x * 31);  // drains
    const float scuffed =
        glm::smoothstep(.1f, .55f, glm::simplex(p * 1.7f + 3.f) + .5f * glm::simplex(p * 9.f));
    paint(stripes(p.x + p.y) * .62f, line(outside(p, {4.42f, 2.9f}), .08f) * (1 - .75f * scuffed));
    return color;
}
