#include <algorithm>
#include <array>
#include <glm/gtc/noise.hpp>

#include "Dice.h"
#include "Film.h"
#include "Hangar.h"
#include "HangarCorners.h"

namespace {

const Paint sheeting{rgb(0x52626E)}, rib{rgb(0x3A454E)}, plinth{rgb(0x7C7E78)}, beam{rgb(0x5A6266)},
    rack{rgb(0xB0601E)}, crate{rgb(0x6F7048)}, timber{rgb(0x9A8156)}, drum{rgb(0x9A4224)},
    locker{rgb(0x47687A)}, slat{rgb(0x737A72)}, dark{rgb(0x26292B)}, hazard{rgb(0xD0791F)},
    tube{rgb(0xFFF0D2)}, concrete{rgb(0x45484B)}, evening{rgb(0x86A5C4)};

constexpr float Half = 22, Eaves = 5;
constexpr float Pitch = 5.5f, LampHeight = 2.9f;  // a tube hangs between every two columns

// The door on the left side: where it begins and ends, and how high it stands open before the evening.
constexpr float DoorFrom = -11, DoorTo = 0, DoorHigh = 2.8f;

void barrel(Solid& s, vec3 at, const Paint& paint) {
    s.turn({{0, .3}, {.28, .3}, {.32, .33}, {.36, .3}, {.6, .3}, {.64, .33}, {.68, .3}, {.94, .3}}, at, 2,
           paint, 10);
}

// What stands between two columns, seen from x above 0.
Solid shelves(Dice& dice) {
    Solid s;
    const Paint* const goods[] = {&crate, &timber, &crate, &locker};
    for (const float y : {-2.1f, 0.f, 2.1f}) s.box({1.2f, 1.3f}, {y - .06f, y + .06f}, {0, 2.4f}, rack, 0);
    for (const float z : {.12f, .92f, 1.72f}) {
        s.box({.3f, 1.28f}, {-2.1f, 2.1f}, {z - .09f, z}, rack, 0);
        for (const float y : {-1.95f, -1.f, .15f, 1.1f})
            s.box({.4f, 1.15f}, {y, y + dice(.6f, .85f)}, {z, z + dice(.35f, .62f)}, *goods[int(dice(0, 4))],
                  0);
    }
    return s;
}

Solid bench(Dice& dice) {
    Solid s;
    s.box({.1f, 1.1f}, {-2.2f, .4f}, {.9f, 1}, timber, 0);
    s.box({.15f, 1}, {-2.1f, -1.2f}, {0, .9f}, drum, 0);
    s.box({.9f, 1}, {.2f, .3f}, {0, .9f}, dark, 0);
    s.box({0, .12f}, {-2.2f, .4f}, {1.3f, 2.3f}, timber, 0);
    for (int i = 0; i < 7; ++i)  // tools on the board
        s.box({.12f, .16f}, {-2 + .34f * i, -1.9f + .34f * i}, {dice(1.4f, 1.8f), 2.15f}, dark, 0);
    for (int i = 0; i < 3; ++i) s.box({.1f, .7f}, {.65f + .56f * i, 1.16f + .56f * i}, {0, 2.05f}, locker, 0);
    return s;
}

Solid stores(Dice& dice) {
    Solid s;
    const Paint* const colors[] = {&drum, &crate, &drum, &locker};
    for (int i = 0; i < 3; ++i) barrel(s, {dice(.7f, 1.3f), -2 + .72f * i, 0}, *colors[int(dice(0, 4))]);
    for (const vec2 at : {vec2(.2f, 0), vec2(1.3f, 0), vec2(.7f, .8f)}) {
        s.box({.3f, 1.3f}, {at.x, at.x + 1}, {at.y, at.y + .8f}, at.y ? timber : crate, 0);
        for (const float y : {at.x + .14f, at.x + .78f})
            s.box({.28f, 1.33f}, {y, y + .08f}, {at.y, at.y + .82f}, dark, 0);
    }
    return s;
}

enum class Wall { Plain, Gate, Door };

bool isOpen(Wall wall, int bay) { return wall == Wall::Door && (bay == 2 || bay == 3); }

// One wall with all that stands at it, seen from x above 0. It reaches below the floor and past the corners,
// so that no crack opens. A gate takes the place of two bays.
Solid side(Dice& dice, Wall wall) {
    Solid s, loft;
    s.box({-.4f, -.2f}, {-Half - 1, Half + 1}, {-.2f, Eaves}, sheeting, 0);
    s.box({-.2f, 0}, {-Half - 1, Half + 1}, {-.2f, 1.15f}, plinth, 0);
    s.box({-.2f, .2f}, {-Half, Half}, {Eaves - .3f, Eaves + .1f}, rib, 0);
    // The dark above the eaves is built small, so that it takes next to nothing of the texture.
    loft.box({-.04f, -.02f}, {-2.3f, 2.3f}, {0, 1.2f}, rib, 0);
    s.put(loft, {0, 0, Eaves}, 0, 10);
    for (int i = -4; i <= 4; ++i) {
        if (wall == Wall::Gate ? i == 0 : wall == Wall::Door && i == -1) continue;
        const float y = i * Pitch;
        s.box({-.2f, .4f}, {y - .22f, y + .22f}, {1.15f, Eaves}, beam, 0);
        s.box({-.2f, .46f}, {y - .28f, y + .28f}, {-.2f, 1.15f}, hazard, 0);
    }
    for (int i = 0; i < 8; ++i) {
        const float y = (i - 3.5f) * Pitch;
        if (isOpen(wall, i)) continue;
        s.box({.1f, .34f}, {y - 1.4f, y + 1.4f}, {LampHeight, LampHeight + .13f}, tube, 0);
        if (wall == Wall::Gate && (i == 3 || i == 4)) continue;
        s.put(std::array{stores, shelves, bench}[(i + (wall == Wall::Gate)) % 3](dice), {0, y, 0});
    }
    if (wall == Wall::Plain) return s;
    const auto [from, to, low] =
        wall == Wall::Door ? std::tuple(DoorFrom, DoorTo, DoorHigh) : std::tuple(-Pitch, Pitch, -.03f);
    for (float z = low; z < Eaves - .4f; z += .52f)
        s.box({0, .08f}, {from, to}, {z, z + .46f}, z == low ? hazard : slat, 0);
    if (wall == Wall::Door) s.box({0, .02f}, {from, to}, {0, low}, evening, 0);
    return s;
}

vec3 stripes(float along) { return glm::fract(along) < .5f ? hazard.color : dark.color; }

}  // namespace

Solid hangarWalls() {
    Dice dice(4);
    Solid walls;
    // The two with gates are one and the same, and share their part of the texture.
    const Solid sides[] = {side(dice, Wall::Gate), side(dice, Wall::Plain), side(dice, Wall::Door)};
    for (int i = 0; i < 4; ++i) {
        const float turn = i * glm::half_pi<float>();
        walls.put(sides[i == 3 ? 2 : i % 2], vec3(-Half * std::cos(turn), -Half * std::sin(turn), 0), turn);
    }
    walls.put(hangarCorners());
    return walls;
}

// Seen through the door, out of focus: wet ground, a hangar and hills before the last light, and a lamp.
vec3 eveningColor(float x, float z) {
    const auto over = [z](float line) { return glm::smoothstep(-.07f, .07f, z - line); };
    const float hills = .98f + .2f * std::sin(.9f * x + 1) + .07f * std::sin(2.7f * x), off = x + 7.6f;
    const float roof = 1.5f + .2f * std::sqrt(std::max(0.f, 3.2f - off * off));
    vec3 color = glm::mix(rgb(0xF2B07C), rgb(0x7C9CBE), glm::smoothstep(.9f, 2.5f, z));
    color = glm::mix(rgb(0x39506A), color, over(hills));
    color = glm::mix(color, rgb(0x1E2D3C), (1 - over(roof)) * glm::smoothstep(1.78f, 1.64f, std::abs(off)));
    color =
        glm::mix(glm::mix(rgb(0x24384C), rgb(0x6E8496), glm::smoothstep(0.f, .62f, z)), color, over(.62f));
    return glm::mix(rgb(0xFFE2B0), color,
                    glm::smoothstep(.06f, .16f, glm::distance(vec2(x, z), vec2(-2.6f, 2.25f))));
}

vec3 hangarColor(const Atlas::Spot& spot) {
    const float along = spot.at.x + spot.at.y;
    if (&spot.paint == &hazard) return stripes((along + spot.at.z) * 1.4f);
    if (&spot.paint == &evening) return eveningColor(spot.at.x, spot.at.z);
    if (&spot.paint == &sheeting) return sheeting.color * (1 + .16f * std::sin(along * 13));
    return spot.paint.color;
}

// All tanks park in the same place and are about as large, so their shadow is painted on the floor.
float underTank(vec2 p) {
    const vec2 beyond = glm::max(glm::abs(p) - vec2(2.5f, 1.3f), 0.f);
    return 1 - .8f * glm::smoothstep(1.5f, 0.f, glm::length(beyond));
}

vec3 hangarGlow(const Atlas::Spot& spot) {
    if (&spot.paint == &tube) return vec3(7, 5.6f, 3.8f);
    return &spot.paint == &evening ? linear(hangarColor(spot)) : vec3(0);
}

// Concrete plates with their stains, the lane from gate to gate, and the painted frames in which tanks park.
// Lines fade over one pixel, `soft` metres wide.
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
    vec3 color = concrete.color * (1 + .05f * glm::simplex(plate * 7.3f) + .04f * glm::simplex(p * .45f) +
                                   .015f * wear + .02f * glm::simplex(p * 11.f));
    color *= 1 - .16f * glm::smoothstep(.62f, .95f, glm::simplex(p * .33f + 9.f) + .12f * wear);  // oil
    color *= 1 - line(q.y - 1.45f, .3f) * (.07f + .04f * wear + .04f * std::sin(p.x * 22));       // tracks
    color *= 1 - .42f * line(outside(inPlate, vec2(2)), .022f);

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
