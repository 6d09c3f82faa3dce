/*
 * Builds clouds and chimney smoke from domes, and shades them pixel by pixel. The constructor and
 * `smoke` place large domes and pass them to `add`, which grows smaller ones on them and widens
 * the box around the cloud. `before` skips pixels outside that box, finds the surface nearest to
 * the viewer with `look`, and picks one of four tones by its normal. Horizontal places in a cloud
 * are relative to `_turn`.
 */
#include "Cloud.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/noise.hpp>

Cloud::Cloud(float turn, const Daylight& daylight, vec3 lit, vec3 shade, vec4 seen)
    : _turn(turn), _tones{shade, glm::mix(shade, lit, .5f), lit, glm::mix(lit, vec3(1), .35f)}, _seen(seen) {
    const float off = std::atan2(-daylight.sun.y, daylight.sun.x) - glm::radians(turn);
    _light = glm::normalize(vec3(.45f * std::sin(off), .7f, .6f - .1f * std::cos(off)));
}

Cloud::Cloud(const Cumulus& shape, const Daylight& daylight, uint32_t seed)
    : Cloud(shape.turn, daylight, daylight.cloud, daylight.shade,
            {shape.base, shape.base + .3f * shape.high, 90, 91}) {
    Dice dice(seed);
    // A cloud 20 wide and 8 high gets 6 columns, and no dome is smaller than about 2 before its
    // size is varied.
    const int columns = std::lround(2.4f * shape.wide / shape.high);
    const float least = .62f * shape.wide / columns;
    for (int i = 0; i < columns; ++i) {
        const float x = (i + .5f + dice(-.2f, .2f)) / columns * 2 - 1, off = (x - shape.peak) / .42f,
                    top = shape.high * (1 - .8f * x * x) * (.4f + .6f * std::exp(-off * off)),
                    radius = std::clamp(.5f * top, least, 1.4f * least);
        // Starts lower if the column is short, so that its dome doesn't rise far above `top`. The
        // check at the end lets each column have at least one dome.
        for (float up = std::min(.4f * radius, top - radius);; up += dice(.7f, 1) * radius) {
            const vec3 at(x * shape.wide / 2 + dice(-.3f, .3f) * radius, shape.base + up,
                          dice(-.5f, .5f) * radius);
            add({at, radius * dice(.85f, 1.15f), {x, 2 * up / shape.high - .6f, .5f}, {}}, dice);
            if (up + 1.2f * radius > top) break;
        }
    }
}

Cloud Cloud::smoke(vec2 mouth, const Daylight& daylight, uint32_t seed) {
    constexpr float Top = 13;  // elevation at which the smoke has disappeared
    Cloud smoke(mouth.x, daylight, glm::mix(daylight.shade, daylight.cloud, .4f) * .78f,
                daylight.shade * .62f, {-2, -1, .5f * Top, Top});
    Dice dice(seed);
    // The steps grow with the puffs. Halfway up, the smoke has drifted 1.75 degrees to the right.
    for (float up = 0; up < 1; up += .02f + .02f * up) {
        const vec3 at(7 * up * up + dice(-.6f, .6f) * up, glm::mix(mouth.y, Top, up), dice(-.6f, .6f) * up);
        smoke.add({at, (.11f + 1.5f * up) * dice(.7f, 1.1f), {0, .3f, .6f}, {}}, dice);
    }
    return smoke;
}

void Cloud::add(Dome dome, Dice& dice) {
    grow(dome, 2, dice);
    _low = glm::min(_low, vec2(dome.at) - 1.5f * dome.radius);
    _high = glm::max(_high, vec2(dome.at) + 1.5f * dome.radius);
    _domes.push_back(std::move(dome));
}

// Adds 8 domes with 8 more on each. The farthest reach is .8 + .52 * (.8 + .52), or 1.49 radii,
// which is why `add` and `look` reckon with 1.5. Larger factors here need larger limits there.
void Cloud::grow(Dome& dome, int times, Dice& dice) {
    for (int i = 0; i < 8; ++i) {
        vec3 way = dice.direction();
        way.y = std::max(way.y, -.2f);
        way.z = times == 1 ? 0 : std::abs(way.z);  // the smallest domes are at the rims of larger ones
        way = glm::normalize(way);
        dome.more.push_back(
            {dome.at + .8f * dome.radius * way, dome.radius * dice(.32f, .52f), .5f * dome.lean + way, {}});
        if (times > 1) grow(dome.more.back(), times - 1, dice);
    }
}

void Cloud::look(const Dome& dome, vec2 at, Surface& seen) {
    const vec2 off = (at - vec2(dome.at)) / dome.radius;
    const float far = glm::dot(off, off);
    if (far > 2.25f) return;  // no smaller dome on this one reaches so far
    // Smaller domes stick out over the rim, so they must be tried before the test against this
    // dome's own radius.
    for (const Dome& one : dome.more) look(one, at, seen);
    if (far > 1) return;
    const float z = std::sqrt(1 - far), near = dome.at.z + dome.radius * z;
    if (near > seen.near) seen = {near, vec3(off, z) + .5f * dome.lean};
}

vec3 Cloud::before(vec3 air, vec2 at, vec2 pixel) const {
    at.x = std::remainder(at.x - _turn, 360.f);
    // Without domes, the box is inside out and no place passes.
    if (at != glm::clamp(at, _low, _high)) return air;
    vec3 sum(0);
    for (const vec2 corner : {vec2(-.25f, -.25f), vec2(.25f, -.25f), vec2(-.25f, .25f), vec2(.25f, .25f)}) {
        Surface seen;
        for (const Dome& dome : _domes) look(dome, at + corner * pixel, seen);
        const float lit = glm::dot(glm::normalize(seen.normal), _light);
        // Counts the thresholds passed: a `lit` of .5 passes two and gives `_tones[2]`.
        sum += seen.near == -INFINITY ? air : _tones[(lit > .1f) + (lit > .45f) + (lit > .8f)];
    }
    return glm::mix(air, sum / 4.f,
                    glm::smoothstep(_seen.x, _seen.y, at.y) * (1 - glm::smoothstep(_seen.z, _seen.w, at.y)));
}

static float billows(vec2 at) {
    float sum = 0;
    for (const float fine : {1.f, 2.1f, 4.3f, 9.1f}) sum += glm::simplex(at * fine + fine) / fine;
    return sum;
}

// Compares the density with that a step nearer to the sun. `dense` has to be declared before
// `edge`, which reads it.
CloudLayer::CloudLayer(vec2 place)
    : dense(billows(place)), edge(dense - billows(place + .16f * glm::normalize(vec2(-place.x, 4)))) {}
