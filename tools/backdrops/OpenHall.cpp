/*
 * Builds a dark hall lit through a gate in its far wall, with the sky, lamps and haze that go with
 * it. addOpenHall adds walls, banners and ground; the ground's look takes its pattern from
 * floorColor and its shadow from tankShade, which computes it from simple shapes, since no tank is
 * among the solids. One sun direction from the plan feeds the shadow, the sky and the first lamp,
 * so that they agree. `photo.eye` and `photo.look` must be set before the call, because the first
 * lamp and the focus are derived from them.
 */
#include "OpenHall.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/noise.hpp>

#include "Parade.h"
#include "tools/models/Film.h"

namespace {

constexpr float Wall = -8, GateHalf = 4.9f, GateHigh = 7.2f, Roof = 11, Side = 19;

// The looks below recognize paints by address, so each must stay a single object that is passed on
// by reference.
const Paint sheeting{rgb(0x3E4A52), .2f}, girder{rgb(0x2A3136), .5f}, striped{rgb(0xD0791F), .2f},
    slat{rgb(0x59625E), .4f}, floorPaint{rgb(0x45484B), .9f}, yard{rgb(0x6F6247)}, ridge{rgb(0x3A3A34)};

// Reads hexadecimal text such as "FF8000"; std::stoul throws if no number can be read.
vec3 ink(const Json& color) { return linear(rgb(std::stoul(color.text(), nullptr, 16))); }

Solid walls() {
    Solid s;
    const auto wall = [&](Solid::Extent across, Solid::Extent high) {
        s.box({Wall - .4f, Wall}, across, high, sheeting, 0);
    };
    wall({GateHalf, Side}, {0, Roof});
    wall({-Side, -GateHalf}, {0, Roof});
    wall({-GateHalf, GateHalf}, {GateHigh, Roof});
    s.box({Wall - .5f, 30}, {-Side, Side}, {Roof, Roof + .2f}, girder, 0);
    for (const float side : {-1.f, 1.f}) {
        // Mirrors an extent and swaps its ends, so that they stay in rising order: 4.9 to 5.4
        // becomes -5.4 to -4.9.
        const auto across = [side](float from, float to) {
            return side > 0 ? Solid::Extent{from, to} : Solid::Extent{-to, -from};
        };
        s.box({Wall, 30}, across(Side, Side + .3f), {0, Roof}, sheeting, 0);
        s.box({Wall - .5f, Wall + .5f}, across(GateHalf, GateHalf + .5f), {0, GateHigh + .5f}, striped, .03f);
        for (float y = GateHalf + 3.4f; y < Side; y += 3.4f)
            s.box({Wall, Wall + .45f}, across(y, y + .4f), {0, Roof}, girder, .03f);
        // The door's leaf, pushed aside.
        for (float z = .1f; z < GateHigh; z += .5f)
            s.box({Wall + .02f, Wall + .16f}, across(GateHalf + .6f, GateHalf + 3.3f), {z, z + .42f}, slat,
                  .02f);
    }
    s.box({Wall - .2f, Wall + .6f}, {-Side, Side}, {GateHigh, GateHigh + .55f}, girder, .04f);
    for (float x = Wall + 4; x < 12; x += 4) s.box({x, x + .35f}, {-Side, Side}, {8.2f, 8.7f}, girder, 0);
    return s;
}

// Plates of wet concrete, and a lane that leads to the gate.
vec3 floorColor(vec2 p) {
    // Gives 1 within `half` of a line's middle and 0 outside, with a ramp 3 cm wide that is at .5
    // on the edge.
    const auto line = [](float off, float half) {
        return std::clamp((half - std::abs(off)) / .03f + .5f, 0.f, 1.f);
    };
    // `plate` is the same all over a plate, so noise taken from it gives each plate one tone.
    // `inPlate` runs from 0 in the middle to 1.7 at the joint.
    const vec2 plate = glm::round(p / 3.4f), inPlate = glm::abs(p - 3.4f * plate);
    vec3 color = floorPaint.color * (1 + .07f * glm::simplex(plate * 7.3f) + .1f * glm::simplex(p * .5f) +
                                     .03f * glm::simplex(p * 9.f));
    color *= 1 - .35f * glm::smoothstep(.3f, .8f, glm::simplex(p * .33f + 9.f));
    color *= 1 - .45f * line(std::max(inPlate.x, inPlate.y) - 1.7f, .03f);
    const float worn = .65f + .3f * glm::simplex(p * 1.7f);
    return glm::mix(color, rgb(0xC08A2A), worn * line(std::abs(p.y) - 4.2f, .1f));
}

// What the tank leaves of the light that comes from behind it.
float tankShade(vec2 p, float turn, vec3 sun) {
    const vec2 ahead(std::cos(turn), std::sin(turn)), aside(-ahead.y, ahead.x);
    float off = 9;  // from the shadow's edge
    for (float z = 0; z < 2.3f; z += .1f) {
        // Follows the ray towards the sun up to height z and turns that place into the tank's own
        // axes. With a sun of (-1, 0, .5), z = 1 shifts it by 2 m towards -x. The sun must stand
        // above the horizon, for its z is a divisor.
        const vec2 at = p + vec2(sun) / sun.z * z, own(glm::dot(at, ahead), glm::dot(at, aside));
        const auto part = [&](float x, vec2 half, float round) {
            off = std::min(off, glm::length(glm::max(glm::abs(own - vec2(x, 0)) - half, 0.f)) - round);
        };
        // Rounded rectangles: the hull below 1.4 m, a smaller turret above it, and then the
        // barrel.
        z < 1.4f ? part(0, {2.8f, 1.2f}, .5f) : part(-.3f, {.8f, .5f}, .6f);
        if (z > 1.5f && z < 1.9f) part(3, {2.5f, 0}, .13f);
    }
    return .07f + .93f * glm::smoothstep(-.1f, .2f, off);
}

}  // namespace

void addOpenHall(Photo& photo, const Json& plan) {
    const vec3 light = ink(plan["light"]) * float(plan["power"].number()), far = ink(plan["far"]);
    const vec3 sun = glm::normalize(vec3(-1, plan["aside"].number(), plan["high"].number()));
    const float turn = glm::radians(float(plan["turn"].number()));
    photo.add(walls(), mat4(1), [](const Atlas::Spot& spot) {
        vec3 color = spot.paint.color * (spot.edge ? 1.3f : 1);
        if (&spot.paint == &striped && glm::fract((spot.at.y + spot.at.z) * 1.1f) < .5f)
            color = rgb(0x1B1E20);
        // Adding x and y lets one formula give ribs to walls that run along either axis.
        if (&spot.paint == &sheeting) color *= 1 + .2f * std::sin((spot.at.x + spot.at.y) * 13);
        return Photo::Surface{linear(color), vec3(0), spot.paint.gloss};
    });
    for (const float side : {-1.f, 1.f})
        addBanner(photo, glm::translate(mat4(1), vec3(Wall + 1.2f, side * GateHalf, GateHigh - .5f)),
                  plan["festive"].boolean());
    Solid ground;
    ground.sheet({60, 60}, 8, floorPaint);
    photo.add(ground, mat4(1), [turn, light, sun](const Atlas::Spot& spot) {
        const vec2 p(spot.at);
        if (p.x < Wall) {  // wet, and more and more of it lies in the mist
            const float track =
                std::exp(-.09f * p.y * p.y) * (.85f + .3f * glm::simplex(p * vec2(.9f, .25f)));
            // The edges of smoothstep fall, so the glow grows as x gets smaller.
            return Photo::Surface{linear(yard.color),
                                  light * (.25f + 1.1f * track) * glm::smoothstep(Wall + 3, -34.f, p.x), .3f};
        }
        // Towards who looks it grows dark, for his buttons lie there.
        const float shade = tankShade(p, turn, sun) * (1 - .65f * glm::smoothstep(3.f, 7.f, p.x));
        return Photo::Surface{linear(floorColor(p)) * shade, vec3(0), .95f * shade};
    });
    // Behind the gate the air shines, before two ridges in the mist.
    photo.sky = [light, far, sun](vec3 way) {
        const float round = std::max(0.f, glm::dot(way, sun)), at = way.y / std::max(-way.x, .01f);
        const auto over = [&](float ridge) { return glm::smoothstep(-.003f, .003f, way.z - ridge); };
        vec3 air =
            glm::mix(light * (.8f + .6f * std::exp(-40 * at * at)), far, glm::smoothstep(-.03f, .07f, way.z));
        // The nearer, darker ridge comes second, so that it covers this one.
        air = glm::mix(.62f * light, air,
                       over(-.008f + .009f * std::sin(26 * at + 1) + .003f * std::sin(71 * at)));
        air = glm::mix(.4f * light, air,
                       over(-.034f + .008f * std::sin(37 * at + 4) + .003f * std::sin(113 * at)));
        // Fades to black for directions that do not lead out through the gate side.
        return glm::smoothstep(0.f, .8f, -way.x) * (air + light * (1.5f * std::pow(round, 30.f)));
    };
    photo.lamps = {{photo.look + sun * 200.f, .5f, light * float(plan["sun"].number()), 360, .0009f},
                   {{4, 11, 9}, 1, vec3(.25f, .31f, .37f)},
                   {{4, -11, 9}, 1, vec3(.25f, .31f, .37f)}};
    photo.haze = light * float(plan["haze"].number());
    photo.clear = 70;
    photo.focus = glm::distance(photo.eye, photo.look) + 4;
}
