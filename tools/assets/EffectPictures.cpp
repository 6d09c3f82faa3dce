#include "EffectPictures.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "runtime/base/Error.h"

namespace {

constexpr float Pi = 3.14159265f;

// Of 1, at a place between (-1, -1) and (1, 1), the top right.
struct Ink {
    Ink(vec3 light, float cover) : light(light), cover(cover) {}
    Ink(float light, float cover) : Ink(vec3(light), cover) {}
    vec3 light;
    float cover;
};

float step(float from, float to, float x) {  // from 0 to 1, smoothly, also downwards
    const float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}
// How far outside of a line's round end a place is.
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

// From 0 to 1, a number of its own for each cell.
float dice(int x, int y, int salt) {
    uint32_t h = uint32_t(x) * 0x9E3779B1u ^ uint32_t(y) * 0x85EBCA77u ^ uint32_t(salt) * 0xC2B2AE3Du;
    h = (h ^ h >> 15) * 0x2C1B3C6Du;
    h = (h ^ h >> 12) * 0x297A2D39u;
    return float((h ^ h >> 15) >> 8) / float(1 << 24);
}
float noise(vec2 p, int salt) {
    const vec2 cell = glm::floor(p), in = p - cell, t = in * in * (3.f - 2.f * in);
    const int x = int(cell.x), y = int(cell.y);
    return glm::mix(glm::mix(dice(x, y, salt), dice(x + 1, y, salt), t.x),
                    glm::mix(dice(x, y + 1, salt), dice(x + 1, y + 1, salt), t.x), t.y);
}
// Round heaps, one a cell, that melt into each other.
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

// A cloud that boils: heaps on heaps on a ball.
struct Cloud {
    vec3 normal{0, 0, 1};
    float height = 0;  // towards the eye, and below 0 outside
    float depth = 0;   // 1 in its clefts
};
Cloud cloud(vec2 p, int salt, float rough) {
    const auto relief = [=](vec2 at) {
        const vec2 bent = at + .2f * vec2(noise(at * 3.1f, salt) - .5f, noise(at * 3.1f, salt + 7) - .5f);
        return .5f * heaps(bent * 2.3f + 3.3f, salt) + .32f * heaps(bent * 4.4f, salt + 2) +
               rough * heaps(bent * 8.3f, salt + 4);
    };
    const auto height = [&](vec2 at) {
        return 1.02f - 1.3f * glm::dot(at, at) + .95f * (relief(at) - .57f - rough);
    };
    constexpr float Near = .03f;
    const float here = height(p);
    const vec2 slope = vec2(height(p + vec2(Near, 0)) - height(p - vec2(Near, 0)),
                            height(p + vec2(0, Near)) - height(p - vec2(0, Near))) /
                       (2 * Near);
    return {glm::normalize(vec3(-slope, 1.5f)), here, step(.67f + rough, .35f + rough, relief(p))};
}

// Tones with firm borders between them, from the first to the last as `x` goes from 0 to 1.
template <size_t Count>
vec3 tone(const std::array<vec3, Count>& tones, float x) {
    const float at = std::clamp(x, 0.f, 1.f) * (Count - 1), below = std::min(std::floor(at), Count - 2.f);
    return glm::mix(tones[size_t(below)], tones[size_t(below) + 1], step(.4f, .6f, at - below));
}

// Whatever burns, from its rim to its heart.
constexpr std::array Burning{vec3(.36f, .06f, .04f), vec3(.76f, .16f, .05f), vec3(.98f, .42f, .07f),
                             vec3(1, .72f, .2f),     vec3(1, .93f, .6f),     vec3(1, 1, .95f)};

// Smoke in a low sun from the upper right: the whole cloud has a warm side and a blue one, and each of its
// heaps as well.
Ink puff(vec2 p) {
    static constexpr std::array Tones{vec3(.16f, .16f, .21f), vec3(.27f, .26f, .31f), vec3(.46f, .42f, .41f),
                                      vec3(.77f, .68f, .56f), vec3(1, .9f, .74f)};
    const vec3 sun = glm::normalize(vec3(.62f, .6f, .36f));
    const Cloud seen = cloud(p, 11, .05f);
    const vec3 whole(p, std::sqrt(std::max(0.f, 1 - glm::dot(p, p))));
    const float lit =
        .34f + .42f * glm::dot(seen.normal, sun) + .3f * glm::dot(whole, sun) - .2f * seen.depth;
    return {tone(Tones, lit), step(0, .08f, seen.height)};
}

// Burning gas that boils.
Ink fire(vec2 p) {
    const Cloud seen = cloud(p, 40, .05f);
    const float heat = .08f + .88f * seen.height - .42f * seen.depth - .14f * seen.normal.y;
    return {tone(Burning, heat), step(0, .06f, seen.height)};
}

// What burns out: soot in which the clefts still glow.
Ink soot(vec2 p) {
    static constexpr std::array Tones{vec3(.17f, .12f, .11f), vec3(.25f, .15f, .12f), vec3(.38f, .18f, .11f),
                                      vec3(.8f, .3f, .08f), vec3(1, .58f, .16f)};
    const Cloud seen = cloud(p, 77, .12f);
    const float heat = .16f + .95f * seen.depth * step(.05f, .5f, seen.height) - .3f * seen.normal.y;
    return {tone(Tones, heat), step(0, .08f, seen.height)};
}

// The same of dust, through which one sees where it is thin.
Ink dust(vec2 p) {
    const Cloud seen = cloud(p * .97f, 11, 0);
    const float lit = .5f + .3f * glm::dot(vec3(p, .5f), vec3(.62f, .6f, .36f)) + .12f * seen.normal.y;
    return {glm::mix(vec3(.7f, .68f, .69f), vec3(1, .96f, .88f), lit),
            step(0, 1.15f, seen.height) * step(1, .55f, glm::length(p))};
}

// A tongue that stands on the lower edge.
Ink flame(vec2 p) {
    const float y = (p.y + .85f) / 1.7f;  // 0 to 1
    if (y < 0 || y > 1) return {1, 0};
    const float half = .62f * std::pow(std::sin(Pi * std::pow(y, .55f)), .9f) * (1 - .35f * y);
    const float sway = .16f * std::sin(y * 5) * y;
    const float out = std::abs(p.x - sway) / std::max(half, .01f);
    return {.75f + .25f * step(.9f, .2f, out), step(1, .1f, out) * step(1, .6f, y)};
}

// Tongues of an open fire, white at their foot.
Ink blaze(vec2 p) {
    const float y = (p.y + .9f) / 1.85f;
    if (y < 0 || y > 1) return {vec3(.9f, .3f, .07f), 0};
    const float x = p.x + .7f * y * (noise({p.x * 1.3f, p.y * 2.1f}, 5) - .5f);
    const float half = .8f * std::pow(std::sin(Pi * std::pow(y, .42f)), .7f) * (1 - .2f * y);
    const float licks = heaps({x * 3.6f + .4f, p.y * 1.5f + 1.7f}, 29) - .78f;
    const float inside = 1 - std::abs(x) / std::max(half, .01f) + 2.6f * licks * std::min(1.f, 1.6f * y);
    return {tone(Burning, .12f + .8f * inside + .3f * (.5f - y)), step(0, .07f, inside) * step(0, .3f, y)};
}

// Flies upwards: a hot head and a tail.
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

// The first moment of an explosion: white-hot gas that bursts out in torn tongues, which end in soot.
Ink tongues(vec2 p, int count, int salt) {
    constexpr float Core = .4f;
    const vec2 bent =
        p + .34f * vec2(noise(p * 2.6f + 9.f, salt) - .5f, noise(p * 2.6f + 9.f, salt + 1) - .5f);
    const float angle = std::atan2(bent.y, bent.x);
    float reach = Core;
    for (int i = 0; i < count; ++i) {
        const float turn = (float(i) + .7f * dice(i, 3, salt)) * 2 * Pi / float(count),
                    far = .64f + .36f * dice(i, 8, salt);
        const float apart = std::abs(std::remainder(angle - turn, 2 * Pi)) / (.34f + .2f * dice(i, 5, salt));
        reach = std::max(reach, std::lerp(far, Core, std::min(apart, 1.f)));
    }
    const float inside = 1 - glm::length(p) / reach + .34f * (heaps(p * 6.f + 3.f, salt + 2) - .75f);
    return {tone(Burning, 1.3f * inside - .14f * glm::length(p)), step(0, .04f, inside)};
}
Ink star(vec2 p) { return tongues(p, 9, 25); }
Ink burst(vec2 p) { return tongues(p, 12, 45); }

// A glowing piece that flies upwards, and the thin trail it leaves.
Ink comet(vec2 p) {
    static constexpr std::array Tones{vec3(.3f, .25f, .23f), vec3(.42f, .28f, .2f), vec3(.95f, .4f, .08f),
                                      vec3(1, .72f, .24f), vec3(1, .97f, .78f)};
    const float y = (p.y + .95f) / 1.9f;  // 0 to 1
    const float sway = .12f * (noise({y * 5, 3}, 91) - .5f) * (1 - y);
    const float half = .1f + .34f * y, tail = (half - std::abs(p.x - sway)) / half;
    const float head = 1 - glm::length(vec2(p.x / .62f, (y - .87f) / .085f));
    const float cover = step(0, .5f, tail) * step(0, .55f, y) * step(.9f, .84f, y);
    return {tone(Tones, std::max(1.25f * y * y + .2f * tail - .2f, head > 0 ? .62f + .7f * head : 0)),
            std::max(.9f * cover, step(0, .3f, head))};
}

// Dust that a blast drives over the ground, seen from above: a front, and behind it what it has stirred up.
Ink wave(vec2 p) {
    const float r = glm::length(p);
    const vec2 way = p / std::max(r, .001f);
    const float rag = noise(way * 4.f + 20.f, 95), front = .9f - .1f * rag;
    const float cover = step(.35f, front, r) * step(front + .06f, front - .02f, r);
    return {glm::mix(vec3(.8f, .74f, .68f), vec3(1, .97f, .9f), step(front - .22f, front, r)),
            cover * (.65f + .35f * noise(way * 11.f + 50.f, 96))};
}

// Earth that a shell throws up: jets that fan out from the lower edge and break into clods.
Ink earth(vec2 p) {
    static constexpr std::array Tones{vec3(.2f, .15f, .12f), vec3(.33f, .25f, .19f), vec3(.52f, .4f, .29f),
                                      vec3(.8f, .65f, .48f)};
    const vec2 up(p.x, p.y + 1.02f);
    const float r = glm::length(up) / 2, lean = std::atan2(up.x, up.y + .25f);
    // Long ones in the middle, short ones at the sides.
    const float jets = noise({lean * 9 + 20, r * 1.2f}, 61), fine = noise({lean * 24 + 40, r * 3}, 62);
    const float reach = (.38f + .42f * jets + .12f * fine) * step(1.05f, .05f, std::abs(lean));
    const float clods = heaps(p * 6.5f + 9.f, 63) - .62f;
    const float inside = reach - r + .45f * clods * step(.3f, 1, r / std::max(reach, .01f));
    const float lit = .32f + .5f * (fine - .5f) + .42f * (jets - .45f) + .55f * lean + .3f * r + .5f * clods;
    return {tone(Tones, lit), step(0, .05f, inside) * step(0, .12f, up.y) * step(1, .9f, r)};
}

// Burnt ground: black in the middle, with ash on it, and thrown outwards in streaks and crumbs.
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

// A road wheel with its tyre, six holes and a hub.
Ink wheel(vec2 p) {
    const float r = glm::length(p), turn = std::remainder(std::atan2(p.y, p.x), Pi / 3);
    const float hole = step(.14f, .1f, glm::length(polar(turn, r) - vec2(.42f, 0)));
    const float light = r > .68f ? .35f : .8f + .2f * step(.22f, .18f, r) + .15f * p.y;
    return {glm::mix(light, .15f, hole), step(.92f, .86f, r)};
}

Ink ring(vec2 p) {
    const float r = glm::length(p);
    return {1, std::max(band(r, .86f, .03f, .05f), .45f * step(.3f, .86f, r) * step(.92f, .86f, r))};
}

// A mark on the ground: a ring with four wedges, and a dashed one in it.
Ink target(vec2 p) {
    const float r = glm::length(p), angle = std::atan2(p.y, p.x);
    const float quarter = std::abs(std::remainder(angle - Pi / 4, Pi / 2));
    const float wedge = step(.03f, 0, quarter * r - .16f * (r - .42f)) * band(r, .63f, .17f, .02f);
    const float dashes = band(r, .34f, .025f, .03f) * step(.1f, .2f, std::abs(std::sin(4 * angle)));
    return {1, std::max({band(r, .88f, .035f, .03f), wedge, dashes, .22f * step(.9f, .86f, r)})};
}

// Points downwards.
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

// A sender whose waves are crossed out.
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
    const float y = (p.y + .95f) / 1.9f;
    return {1, step(0, .06f, y) * (1 - y) * (1 - y) * step(.95f, .3f, std::abs(p.x))};
}

const std::map<std::string_view, Ink (*)(vec2)> Pictures{
    {"glow", glow},     {"puff", puff},   {"fire", fire},     {"dust", dust},     {"soot", soot},
    {"wheel", wheel},   {"blaze", blaze}, {"flame", flame},   {"spark", spark},   {"flash", flash},
    {"chunk", chunk},   {"ring", ring},   {"target", target}, {"arrow", arrow},   {"cross", cross},
    {"jammed", jammed}, {"flake", flake}, {"beam", beam},     {"scorch", scorch}, {"earth", earth},
    {"star", star},     {"burst", burst}, {"comet", comet},   {"wave", wave}};

}  // namespace

Texture effectPicture(const std::string& name) {
    const auto picture = Pictures.find(name);
    if (picture == Pictures.end()) throw Error("there is no picture called " + name);
    constexpr int Size = EffectPictureSize, Fine = 2;
    Texture texture(Size, Size);
    for (int y = 0; y < Size; ++y) {
        for (int x = 0; x < Size; ++x) {
            vec3 light(0), plain(0);
            float cover = 0;
            for (int i = 0; i < Fine * Fine; ++i) {
                const vec2 spot =
                    vec2(x + (i % Fine + .5f) / Fine, y + (i / Fine + .5f) / Fine) / (Size / 2.f) - 1.f;
                const Ink ink = picture->second({spot.x, -spot.y});
                light += ink.light * ink.cover;
                plain += ink.light;
                cover += ink.cover;
            }
            const bool border = x == 0 || y == 0 || x == Size - 1 || y == Size - 1;
            texture.at(x, y) = vec4(cover > 0 ? light / cover : plain / float(Fine * Fine),
                                    border ? 0 : cover / (Fine * Fine));
        }
    }
    return texture;
}
