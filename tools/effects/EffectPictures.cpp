#include "EffectPictures.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "runtime/base/Error.h"
#include "tools/models/Dice.h"

namespace {

constexpr float Pi = 3.14159265f;

// The colour and the opacity at a place of a picture, from 0 to 1. Places are between (-1, -1) and (1, 1),
// which is the top right.
struct Ink {
    Ink(vec3 light, float cover) : light(light), cover(cover) {}
    Ink(float light, float cover) : Ink(vec3(light), cover) {}
    vec3 light;
    float cover;
};

float step(float from, float to, float x) {  // a smoothstep that also works if `from` is larger
    const float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}
// Returns the distance of a place from the line between `a` and `b`.
float line(vec2 p, vec2 a, vec2 b) {
    const float along = std::clamp(glm::dot(p - a, b - a) / glm::dot(b - a, b - a), 0.f, 1.f);
    return glm::length(p - a - along * (b - a));
}
float band(float x, float middle, float half, float soft) {
    return step(half + soft, half, std::abs(x - middle));
}
vec2 polar(float angle, float r) { return {r * std::cos(angle), r * std::sin(angle)}; }

Ink glow(vec2 p) {
    const float near = step(1, 0, glm::length(p));
    return {1, near * near};
}

// Like chance(), but with other factors. These must not change, since the values of `salt` in this file were
// chosen for them.
float dice(int x, int y, int salt) {
    return chanceOf(uint32_t(x) * 0x9E3779B1u ^ uint32_t(y) * 0x85EBCA77u ^ uint32_t(salt) * 0xC2B2AE3Du);
}
float noise(vec2 p, int salt) {
    const vec2 cell = glm::floor(p), in = p - cell, t = in * in * (3.f - 2.f * in);
    const int x = int(cell.x), y = int(cell.y);
    return glm::mix(glm::mix(dice(x, y, salt), dice(x + 1, y, salt), t.x),
                    glm::mix(dice(x, y + 1, salt), dice(x + 1, y + 1, salt), t.x), t.y);
}
// Returns the height of round heaps, one per cell, that merge into each other.
float heaps(vec2 p, int salt) {
    constexpr float Sharp = 14;
    const int left = int(std::floor(p.x)), low = int(std::floor(p.y));
    float sum = 0;
    for (int y = low - 1; y <= low + 1; ++y) {
        for (int x = left - 1; x <= left + 1; ++x) {
            const vec2 out = vec2(x, y) + vec2(dice(x, y, salt), dice(x, y, salt + 1)) - p;
            sum += std::exp(-Sharp * glm::dot(out, out));
        }
    }
    return 1 + std::log(sum + 1e-6f) / Sharp;
}

struct Lobe {
    vec3 at;
    float radius;
    bool large;
};

// A ball with large lobes, which have small lobes on them.
std::vector<Lobe> ball(int salt) {
    constexpr int Large = 16, Small = 7;
    constexpr float GoldenTurn = 2.4f;
    Dice dice(salt);
    std::vector<Lobe> lobes{{vec3(0), .6f, true}};
    for (int i = 0; i < Large; ++i) {
        // The large lobes are spread evenly over the visible half.
        const float z = std::clamp(1 - (i + .5f) / Large + dice(-.05f, .05f), 0.f, 1.f);
        const vec3 way(polar(i * GoldenTurn + dice(-.35f, .35f), std::sqrt(1 - z * z)), z);
        const float radius = dice(.21f, .36f);
        const vec3 at = way * (.9f - radius - dice(0, .08f));
        lobes.push_back({at, radius, true});
        for (int more = 0; more < Small; ++more) {
            const vec3 out = glm::normalize(dice.direction() + .9f * way);
            const float small = radius * dice(.28f, .6f);
            const vec3 spot = at + .72f * radius * out;
            lobes.push_back({spot * std::min(1.f, (.95f - small) / glm::length(spot)), small, false});
        }
    }
    return lobes;
}

// Jets that fan out from the lower edge and break into pieces.
std::vector<Lobe> fountain(int salt) {
    constexpr int Jets = 19, Along = 26;
    Dice dice(salt);
    std::vector<Lobe> lobes;
    for (int i = 0; i < Jets; ++i) {
        const float lean = 1.9f * ((i + .5f) / Jets - .5f) + dice(-.05f, .05f);
        const float reach = (1.95f - .8f * std::abs(lean)) * dice(.55f, 1), depth = dice(-.2f, .2f);
        const vec2 way(std::sin(lean), std::cos(lean));
        for (int j = 0; j < Along; ++j) {
            const float far = (j + dice(0, .8f)) / Along, loose = step(.6f, 1, far);
            const vec2 off = (.03f + .06f * loose) * vec2(dice(-1, 1), dice(-1, 1));
            lobes.push_back({vec3(vec2(0, -1.02f) + far * reach * way + off, depth),
                             dice(.045f, .1f) * (1 - .75f * loose), true});
        }
    }
    return lobes;
}

// The billowing surface of fire, smoke or earth.
class Billow {
public:
    struct Seen {
        vec3 normal{0, 0, 1};
        float fold = 0, cleft = 0;  // `fold`: 1 where any lobes meet; `cleft`: 1 where large lobes meet
        float cover = 0;
    };

    explicit Billow(int salt, std::vector<Lobe> (*shape)(int salt) = ball)
        : _salt(salt), _lobes(shape(salt)) {}

    Seen at(vec2 p) const {
        constexpr float Sharp = 24;
        p += .07f * bend(p * 5.f, 0) + .03f * bend(p * 13.f, 2);
        // Sums up the normals of all lobes, mostly of the nearest ones. The mean is shortest where lobes
        // meet, since their normals differ there.
        vec4 all(0), large(0);
        float inside = 0;
        for (const Lobe& lobe : _lobes) {
            const vec2 off = (p - vec2(lobe.at)) / lobe.radius;
            const float far = glm::dot(off, off);
            if (far >= 1) continue;
            inside = std::max(inside, (1 - std::sqrt(far)) * lobe.radius);
            const float z = std::sqrt(1 - far), near = std::exp(Sharp * (lobe.at.z + lobe.radius * z));
            all += near * vec4(off, z, 1);
            if (lobe.large) large += near * vec4(off, z, 1);
        }
        if (inside == 0) return {};
        const auto meet = [](vec4 sum) { return sum.w > 0 ? glm::length(vec3(sum)) / sum.w : 1; };
        return {glm::normalize(vec3(all)), step(1, .8f, meet(all)), step(.99f, .82f, meet(large)),
                step(0, .04f, inside)};
    }

private:
    vec2 bend(vec2 p, int salt) const {
        return vec2(noise(p + 9.f, _salt + salt), noise(p + 9.f, _salt + salt + 1)) - .5f;
    }

    int _salt;
    std::vector<Lobe> _lobes;
};

// Returns the first tone if `x` is 0, the last one if it is 1, and mixtures in between.
template <size_t Count>
vec3 tone(const std::array<vec3, Count>& tones, float x) {
    const float at = std::clamp(x, 0.f, 1.f) * (Count - 1), below = std::min(std::floor(at), Count - 2.f);
    return glm::mix(tones[size_t(below)], tones[size_t(below) + 1], step(.1f, .9f, at - below));
}

// The colours of fire, from the rim to the core.
constexpr std::array Burning{vec3(.3f, .07f, .05f), vec3(.66f, .15f, .05f), vec3(.95f, .38f, .06f),
                             vec3(1, .66f, .16f),   vec3(1, .89f, .5f),     vec3(1, .99f, .88f)};

const vec3 Sun = glm::normalize(vec3(.62f, .6f, .36f));  // low, and from the right

// Returns how much light a place would get if the whole cloud were a plain ball.
float litWhole(vec2 p) { return glm::dot(vec3(p, std::sqrt(std::max(0.f, 1 - glm::dot(p, p)))), Sun); }

// Returns how long a cloud stays visible at a place, from 0 to 1: its rim and clefts disappear first, and
// its lobes remain longest. Effects multiply this value by an alpha that falls from far above 1 to 0, so
// places with small values become transparent first.
float lasting(vec2 p, const Billow::Seen& seen, int salt) {
    const vec2 curled = p + .3f * vec2(noise(p * 3.7f + 90.f, salt), noise(p * 3.7f + 120.f, salt));
    const float torn = .5f * noise(curled * 3.4f + 30.f, salt) + .32f * noise(curled * 8.f + 60.f, salt + 1) +
                       .18f * noise(curled * 17.f + 90.f, salt + 2);
    const float thick = 1.05f - .75f * glm::dot(p, p) - .35f * seen.fold;
    return seen.cover * std::clamp(.08f + 1.5f * thick * torn * torn, .08f, 1.f);
}

// Smoke has a warm side and a blue one, and so has each of its lobes.
Ink puff(vec2 p) {
    static const Billow billow(42);
    static constexpr std::array Tones{vec3(.12f, .12f, .19f), vec3(.2f, .19f, .26f), vec3(.36f, .32f, .33f),
                                      vec3(.72f, .58f, .46f), vec3(1, .85f, .62f)};
    const Billow::Seen seen = billow.at(p);
    return {tone(Tones, .28f + .24f * glm::dot(seen.normal, Sun) + .5f * litWhole(p) - .07f * seen.fold),
            lasting(p, seen, 53) * step(1.05f, .6f, glm::length(p))};
}

// Burning gas that rises: hot at the bottom and inside, and cooler on surfaces that face up or outwards.
Ink fire(vec2 p) {
    static const Billow billow(40);
    const Billow::Seen seen = billow.at(p);
    const float heat = .56f - .28f * p.y - .34f * glm::dot(p, p) - .27f * seen.normal.y +
                       .3f * seen.normal.z - .24f * seen.fold * step(-.3f, .5f, p.y);
    return {tone(Burning, heat), lasting(p, seen, 51)};
}

// The soot of a fire that burns out, with clefts that still glow.
Ink soot(vec2 p) {
    static const Billow billow(45);
    static constexpr std::array Tones{vec3(.13f, .1f, .12f), vec3(.22f, .16f, .15f), vec3(.4f, .28f, .22f),
                                      vec3(.68f, .5f, .37f)};
    const Billow::Seen seen = billow.at(p);
    const float hot =
        seen.cleft * step(.95f, .5f, glm::length(p)) * step(.1f, .5f, noise(p * 2.4f + 70.f, 6));
    const float lit = .1f + .5f * glm::dot(seen.normal, Sun) + .3f * litWhole(p) - .2f * seen.fold;
    return {glm::mix(tone(Tones, lit), tone(Burning, .2f + .65f * hot), step(.08f, .6f, hot)),
            lasting(p, seen, 55)};
}

// Pale dust, through which light passes.
Ink dust(vec2 p) {
    static const Billow billow(47);
    static constexpr std::array Tones{vec3(.5f, .42f, .44f), vec3(.7f, .6f, .56f), vec3(.95f, .84f, .72f),
                                      vec3(1, .97f, .88f)};
    const Billow::Seen seen = billow.at(p);
    const float lit = .34f + .3f * glm::dot(seen.normal, Sun) + .4f * litWhole(p) - .1f * seen.fold;
    return {tone(Tones, lit), lasting(p, seen, 57) * step(1.05f, .5f, glm::length(p))};
}

// The flames of an open fire, white at the bottom.
Ink blaze(vec2 p) {
    const float y = (p.y + .9f) / 1.85f;
    if (y < 0 || y > 1) return {vec3(.9f, .3f, .07f), 0};
    const float x = p.x + .7f * y * (noise({p.x * 1.3f, p.y * 2.1f}, 5) - .5f);
    const float half = .8f * std::pow(std::sin(Pi * std::pow(y, .42f)), .7f) * (1 - .2f * y);
    const float licks = heaps({x * 3.6f + .4f, p.y * 1.5f + 1.7f}, 29) - .78f;
    const float inside = 1 - std::abs(x) / std::max(half, .01f) + 2.6f * licks * std::min(1.f, 1.6f * y);
    return {tone(Burning, .36f + .6f * inside + .3f * (.5f - y)), step(0, .3f, inside) * step(0, .3f, y)};
}

// Burning gas that shoots up from the lower edge: white inside, red at the rim and the tip.
Ink jet(vec2 p) {
    const float y = std::min((p.y + .97f) / 1.94f, 1.f);  // 0 to 1
    const float ruffle = 1.3f * y * (1 - y) * (noise({p.x * 3 + 30, p.y * 4}, 33) - .6f);
    const float half = (.34f + 1.3f * y * (1 - y)) * std::sqrt(1 - y) + ruffle;
    // The jet is more ragged towards its tip.
    const float inside =
        1 - std::abs(p.x) / std::max(half, .01f) - 1.2f * y * noise({p.x * 8 + 30, p.y * 4.5f + 9}, 34);
    return {tone(Burning, .34f + 1.5f * inside * (1 - .6f * y) - .16f * y),
            step(0, .12f + .4f * y, inside) * step(0, .06f, half) * step(0, .03f, y)};
}

// A jet from a pipe, with a view into its round mouth. The gas is blue at first, with bright knots that get
// smaller.
Ink exhaust(vec2 p) {
    const vec2 off = (p - vec2(0, -.66f)) / vec2(.5f, .31f);
    const float mouth = glm::length(off);
    Ink gas = jet(p);
    const float y = (p.y + .97f) / 1.94f, knot = .5f + .5f * std::cos(46 * y),
                half = (.36f + .16f * knot) * std::max(0.f, 1 - 1.9f * y),
                out = std::abs(p.x) / (half + .01f);
    const float blue = step(0, .12f, half);
    gas.light = glm::mix(gas.light, vec3(.36f, .62f, 1), .75f * blue * step(1.8f, .5f, out));
    gas.light = glm::mix(gas.light, vec3(.93f, .98f, 1), blue * step(.95f, .45f, out) * (.55f + .45f * knot));
    // The flame hides the upper half of the pipe's rim.
    const float steel = glm::mix(.1f, .5f, step(.5f, -.9f, off.y)) * step(1, .94f, mouth);
    const vec3 pipe = glm::mix(vec3(steel), glm::mix(vec3(.2f, .45f, 1), vec3(1), step(.7f, .1f, mouth)),
                               step(.8f, .7f, mouth));
    const float cover = gas.cover * step(-.3f, .3f, off.y);
    return {glm::mix(pipe, gas.light, cover), std::max(cover, step(1, .96f, mouth))};
}

// A spark that flies upwards, with a hot head and a tail.
Ink spark(vec2 p) {
    const float y = (p.y + .95f) / 1.9f;
    const float half = .5f * y * y * step(1, .86f, y);
    const float out = std::abs(p.x) / std::max(half, .01f);
    return {1, step(1, .25f, out) * std::clamp(y * 1.3f, 0.f, 1.f) * step(0, .1f, y)};
}

Ink flash(vec2 p) {
    const float angle = std::atan2(p.y, p.x), r = glm::length(p);
    float reach = .2f;
    for (int i = 0; i < 9; ++i) {
        const float apart = std::remainder(angle - i * 2 * Pi / 9 - .1f * float(i * 3 % 5), 2 * Pi);
        const float length = .62f + .35f * float(i * 4 % 9) / 9;
        reach = std::max(reach, length * std::max(0.f, 1 - std::abs(apart) * 3.4f));
    }
    return {1, std::max(step(reach, reach * .55f, r), .45f * step(.75f, .05f, r))};
}

// A glowing piece that flies upwards, and the thin trail it leaves.
Ink comet(vec2 p) {
    static constexpr std::array Tones{vec3(.3f, .25f, .23f), vec3(.42f, .28f, .2f), vec3(.95f, .4f, .08f),
                                      vec3(1, .72f, .24f), vec3(1, .97f, .78f)};
    const float y = (p.y + .95f) / 1.9f;  // 0 to 1
    const float sway = .12f * (noise({y * 5, 3}, 91) - .5f) * (1 - y);
    const float half = .1f + .34f * y, tail = (half - std::abs(p.x - sway)) / half;
    const float head = 1 - glm::length(vec2(p.x / .5f, (y - .84f) / .15f));
    const float cover = step(0, .5f, tail) * step(0, .55f, y) * step(.9f, .84f, y);
    return {tone(Tones, std::max(1.25f * y * y + .2f * tail - .2f, head > 0 ? .62f + .7f * head : 0)),
            std::max(.9f * cover, step(0, .3f, head))};
}

// Dust that a blast drives over the ground, seen from above: a front, and stirred-up dust behind it.
Ink wave(vec2 p) {
    const float r = glm::length(p);
    const vec2 way = p / std::max(r, .001f);
    const float rag = noise(way * 4.f + 20.f, 95), front = .9f - .1f * rag;
    const float cover = step(.35f, front, r) * step(front + .06f, front - .02f, r);
    return {glm::mix(vec3(.8f, .74f, .68f), vec3(1, .97f, .9f), step(front - .22f, front, r)),
            cover * (.65f + .35f * noise(way * 11.f + 50.f, 96))};
}

// Earth that a shell throws up.
Ink earth(vec2 p) {
    static const Billow billow(61, fountain);
    static constexpr std::array Tones{vec3(.13f, .1f, .09f), vec3(.25f, .19f, .15f), vec3(.42f, .32f, .23f),
                                      vec3(.8f, .65f, .48f)};
    const Billow::Seen seen = billow.at(p);
    return {tone(Tones, .42f + .55f * glm::dot(seen.normal, Sun) - .2f * seen.fold),
            seen.cover * step(-1, -.85f, p.y)};
}

// Burnt ground: black with some ash in the middle, and streaks and crumbs around it.
Ink scorch(vec2 p) {
    const float r = glm::length(p);
    const vec2 way = p / std::max(r, .001f);
    const float streak = .65f * noise(way * 5.f + 20.f, 71) + .35f * noise(way * 13.f + 40.f, 72);
    const float reach = .42f + 1.15f * streak * streak * streak, grain = noise(p * 11.f + 30.f, 73);
    const float crumbs = step(.86f, .92f, heaps(p * 8.f + 50.f, 74)) *
                         step(.5f, .6f, noise(p * 4.f + 80.f, 76)) * step(1, .75f, r);
    const float burnt = step(reach, reach * .6f, r) * (.82f + .18f * grain);
    const vec3 earth = glm::mix(vec3(.07f, .055f, .05f), vec3(.2f, .13f, .085f), step(.25f, .7f, r));
    const float ash = step(.62f, .8f, noise(p * 7.f + 60.f, 75)) * step(.55f, .1f, r);
    return {glm::mix(earth, vec3(.33f, .3f, .28f), .55f * ash),
            std::max(burnt, .8f * crumbs) * step(1, .86f, r)};
}

// A splinter with three faces.
Ink chunk(vec2 p) {
    constexpr std::array<vec2, 5> Corners{
        vec2(-.7f, -.35f), {-.25f, .7f}, {.5f, .55f}, {.75f, -.2f}, {.05f, -.75f}};
    float inside = 1;
    int face = 0;
    for (int i = 0; i < 5; ++i) {
        const vec2 a = Corners[i], way = Corners[(i + 1) % 5] - a;
        inside = std::min(inside, ((p - a).x * way.y - (p - a).y * way.x) / glm::length(way));
        if (const vec2 b = Corners[(i + 1) % 5]; a.x * p.y - a.y * p.x <= 0 && b.x * p.y - b.y * p.x > 0)
            face = i;
    }
    constexpr std::array Lights{.55f, 1.f, .85f, .6f, .4f};
    return {Lights[face] + .3f * step(.12f, .04f, inside), step(0, .05f, inside)};
}

Ink ring(vec2 p) {
    const float r = glm::length(p);
    return {1, std::max(band(r, .9f, .025f, .025f), .2f * step(.3f, .9f, r) * step(.95f, .9f, r))};
}

// A mark on the ground: four wedges between a ring and a smaller, dashed ring.
Ink target(vec2 p) {
    const float r = glm::length(p), angle = std::atan2(p.y, p.x);
    const float quarter = std::abs(std::remainder(angle - Pi / 4, Pi / 2));
    const float wedge = step(.03f, 0, quarter * r - .16f * (r - .42f)) * band(r, .63f, .17f, .02f);
    const float dashes = band(r, .34f, .025f, .03f) * step(.1f, .2f, std::abs(std::sin(4 * angle)));
    return {1, std::max({band(r, .88f, .035f, .03f), wedge, dashes, .22f * step(.9f, .86f, r)})};
}

// An arrow that points downwards.
Ink arrow(vec2 p) {
    const float head = std::max(std::abs(p.x) * .8f - p.y * .6f - .46f, p.y - .12f);
    const float shaft = std::max(std::abs(p.x) - .27f, std::abs(p.y - .42f) - .42f);
    const float out = std::min(head, shaft);
    return {.72f + .28f * step(-.13f, -.07f, out), step(.03f, 0, out)};
}

Ink cross(vec2 p) {
    const vec2 q = glm::abs(p);
    const float out = std::min(std::max(q.x - .26f, q.y - .78f), std::max(q.x - .78f, q.y - .26f));
    return {.72f + .28f * step(-.12f, -.06f, out), step(.05f, 0, out)};
}

// A transmitter whose waves are crossed out.
Ink jammed(vec2 p) {
    const vec2 q = p + vec2(0, .5f);
    const float r = glm::length(q), side = std::abs(std::atan2(q.x, q.y));
    float cover = step(.13f, .1f, r);
    for (const float wave : {.42f, .74f, 1.06f})
        cover = std::max(cover, band(r, wave, .055f, .03f) * step(.82f, .76f, side));
    const float bar = line(p, {-.62f, -.62f}, {.62f, .62f});
    cover *= step(.13f, .17f, bar);
    return {1, std::max(cover, step(.085f, .055f, bar))};
}

Ink flake(vec2 p) {
    float away = 1;
    for (int i = 0; i < 6; ++i) {
        const vec2 tip = polar(i * Pi / 3 + Pi / 6, .82f);
        away = std::min(away, line(p, vec2(0), tip));
        for (const float turn : {-.9f, .9f})
            away = std::min(away, line(p, tip * .55f, tip * .55f + polar(i * Pi / 3 + Pi / 6 + turn, .26f)));
    }
    return {1, std::max(step(.09f, .04f, away), .35f * step(.9f, .1f, glm::length(p)))};
}

// Light that rises from the lower edge.
Ink beam(vec2 p) {
    const float y = (p.y + .95f) / 1.9f, half = .55f + .4f * y;
    return {1, step(0, .14f, y) * (1 - y) * (1 - y) * step(half, 0, std::abs(p.x))};
}

// Lightning from one side to the other, with twigs.
Ink bolt(vec2 p) {
    const auto course = [](float x) {
        return .5f * (noise({x * 2.2f + 9, 3}, 81) - .5f) + .34f * (noise({x * 7 + 19, 3}, 82) - .5f);
    };
    const float end = step(1, .7f, std::abs(p.x));
    float away = std::abs(p.y - course(p.x) * end);
    for (const vec2 twig : {vec2(-.5f, 1.1f), vec2(-.1f, -1.3f), vec2(.3f, .9f)}) {
        const float on = p.x - twig.x;
        if (on > 0 && on < .42f)
            away = std::min(away, .05f * on + std::abs(p.y - course(twig.x) - twig.y * on -
                                                       .5f * (noise({on * 12 + 40, twig.y}, 83) - .5f) * on));
    }
    return {1, end * std::max(step(.045f, .01f, away), .4f * step(.2f, 0, away))};
}

const std::map<std::string_view, Ink (*)(vec2)> Pictures{
    {"glow", glow},     {"puff", puff},       {"fire", fire},   {"dust", dust},     {"soot", soot},
    {"blaze", blaze},   {"spark", spark},     {"flash", flash}, {"chunk", chunk},   {"ring", ring},
    {"target", target}, {"arrow", arrow},     {"cross", cross}, {"jammed", jammed}, {"flake", flake},
    {"beam", beam},     {"scorch", scorch},   {"earth", earth}, {"comet", comet},   {"wave", wave},
    {"jet", jet},       {"exhaust", exhaust}, {"bolt", bolt}};

}  // namespace

Texture effectPicture(const std::string& name) {
    const auto picture = Pictures.find(name);
    if (picture == Pictures.end()) throw Error("there is no picture called " + name);
    constexpr int Size = EffectPictureSize, Subpixels = 2;
    Texture texture(Size, Size);
    for (int y = 0; y < Size; ++y) {
        for (int x = 0; x < Size; ++x) {
            vec3 light(0), plain(0);
            float cover = 0;
            for (int i = 0; i < Subpixels * Subpixels; ++i) {
                const vec2 spot =
                    vec2(x + (i % Subpixels + .5f) / Subpixels, y + (i / Subpixels + .5f) / Subpixels) /
                        (Size / 2.f) -
                    1.f;
                const Ink ink = picture->second({spot.x, -spot.y});
                light += ink.light * ink.cover;
                plain += ink.light;
                cover += ink.cover;
            }
            const bool border = x == 0 || y == 0 || x == Size - 1 || y == Size - 1;
            texture.at(x, y) = vec4(cover > 0 ? light / cover : plain / float(Subpixels * Subpixels),
                                    border ? 0 : cover / (Subpixels * Subpixels));
        }
    }
    return texture;
}
