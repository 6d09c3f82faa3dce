#include <algorithm>
#include <array>
#include <glm/gtc/noise.hpp>

#include "Dice.h"
#include "Film.h"
#include "Hangar.h"
#include "Recipes.h"

namespace {

const Paint sheeting{rgb(0x52626E)}, rib{rgb(0x3A454E)}, plinth{rgb(0x7C7E78)}, beam{rgb(0x5A6266)},
    rack{rgb(0xB0601E)}, crate{rgb(0x6F7048)}, timber{rgb(0x9A8156)}, drum{rgb(0x9A4224)},
    locker{rgb(0x47687A)}, slat{rgb(0x737A72)}, dark{rgb(0x26292B)}, hazard{rgb(0xD0791F)},
    tube{rgb(0xFFF0D2)}, concrete{rgb(0x45484B)};

// The camera circles at 20 m at most, so nothing stands nearer than that.
constexpr float Half = 22, Eaves = 5;
constexpr float Pitch = 5.5f, LampHeight = 2.9f;  // a tube hangs between every two columns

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

// One wall with all that stands at it, seen from x above 0. It reaches below the floor and past the corners,
// so that no crack opens. A gate takes the place of its two middle bays.
Solid side(Dice& dice, bool hasGate) {
    Solid s, loft;
    s.box({-.4f, -.2f}, {-Half - 1, Half + 1}, {-.2f, Eaves}, sheeting, 0);
    s.box({-.2f, 0}, {-Half - 1, Half + 1}, {-.2f, 1.15f}, plinth, 0);
    s.box({-.2f, .2f}, {-Half, Half}, {Eaves - .3f, Eaves + .1f}, rib, 0);
    // The dark above the eaves is built small, so that it takes next to nothing of the texture.
    loft.box({-.04f, -.02f}, {-2.3f, 2.3f}, {0, 1.2f}, rib, 0);
    s.put(loft, {0, 0, Eaves}, 0, 10);
    for (int i = -4; i <= 4; ++i) {
        if (hasGate && i == 0) continue;
        const float y = i * Pitch;
        s.box({-.2f, .4f}, {y - .22f, y + .22f}, {1.15f, Eaves}, beam, 0);
        s.box({-.2f, .46f}, {y - .28f, y + .28f}, {-.2f, 1.15f}, hazard, 0);
    }
    for (int i = 0; i < 8; ++i) {
        const float y = (i - 3.5f) * Pitch;
        s.box({.1f, .34f}, {y - 1.4f, y + 1.4f}, {LampHeight, LampHeight + .13f}, tube, 0);
        if (hasGate && (i == 3 || i == 4)) continue;
        s.put(std::array{stores, shelves, bench}[(i + hasGate) % 3](dice), {0, y, 0});
    }
    for (int i = 0; hasGate && i < 9; ++i)
        s.box({0, .08f}, {-Pitch, Pitch}, {.52f * i - .03f, .52f * i + .43f}, i ? slat : hazard, 0);
    return s;
}

float lampPool(vec2 from, float inner, float outer) {
    return 1 - glm::smoothstep(inner, outer, glm::length(from));
}

// One warm lamp hangs over the bay, cold ones over the bays round it, and tubes shine on the walls.
vec3 light(const Atlas::Spot& spot, const vec3& lamp) {
    const float open = spot.whole.x > 0 ? spot.light.x / spot.whole.x : 1, up = std::max(0.f, spot.normal.z);
    const vec2 place = glm::abs(vec2(spot.at));
    vec3 sum =
        vec3(.1f, .135f, .19f) * (.25f + .75f * open) * (1 - .85f * glm::smoothstep(2.2f, 5.f, spot.at.z));
    sum += 3.1f * lamp * lampPool(place, 1.5f, 8.4f) * up;
    for (const vec2 bay : {vec2(0, 13), vec2(14, 0)})
        sum += vec3(.18f, .28f, .45f) * lampPool(place - bay, .5f, 6) * up;
    for (const vec2 at : {place, vec2(place.y, place.x)}) {
        // The nearest tube counts for all of its row.
        const float along = std::abs(std::fmod(at.y, Pitch) - Pitch / 2);
        const float away =
            glm::length(vec3(at.x - Half + .5f, std::max(0.f, along - 1.2f), spot.at.z - LampHeight));
        sum += vec3(2.3f, 1.85f, 1.35f) * (.3f + .7f * open) * (.9f + 1.2f * up) / (1 + 1.3f * away * away);
    }
    return sum;
}

// What stands round the tank stays behind it: greyer, and in the hall's cold air.
vec3 faded(vec3 color) {
    const float grey = glm::dot(color, vec3(.3f, .59f, .11f));
    return glm::mix(glm::mix(color, vec3(grey), .45f), rgb(0x22323F), .35f);
}

// Two soft pictures are added before each tube: the light that the eye spreads round it, and before what
// stands at the wall the haze that it shines through. Metres from the tube's middle.
constexpr vec2 GlowLow{-3.1f, -2.8f}, GlowHigh{3.1f, 1.1f};

ModelFile::Mesh glows() {
    ModelFile::Mesh mesh;
    mesh.name = "glow";
    for (int i = 0; i < 4 * 8 * 2; ++i) {
        const int picture = i % 2, tube = i / 2 % 8, wall = i / 16;
        const float turn = wall * glm::half_pi<float>();
        const vec3 in(-std::sin(turn), 0, -std::cos(turn)), along(in.z, 0, -in.x);
        const vec3 middle =
            -in * (Half - (picture ? 1.4f : .45f)) + along * ((tube - 3.5f) * Pitch) + vec3(0, LampHeight, 0);
        const uint16_t first = mesh.vertices.size();
        for (const vec2 corner : {vec2(0, 0), vec2(1, 0), vec2(1, 1), vec2(0, 1)}) {
            const vec2 off = glm::mix(GlowLow, GlowHigh, corner);
            mesh.vertices.push_back({middle + along * off.x + vec3(0, off.y, 0),
                                     in,
                                     {(corner.x + picture) / 2, corner.y},
                                     vec2(0)});
        }
        for (const int corner : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + corner);
    }
    mesh.culling = QXChunk::TRIANGLE_CULLING_NONE;
    return mesh;
}

Texture glow() {
    constexpr int Size = 128;
    Texture pictures(2 * Size, Size);
    for (int y = 0; y < Size; ++y) {
        for (int x = 0; x < Size; ++x) {
            const vec2 off = glm::mix(GlowLow, GlowHigh, vec2(x + .5f, y + .5f) / float(Size));
            const float away = glm::length(glm::max(glm::abs(off) - vec2(1.3f, 0), 0.f));
            const float eye = glm::smoothstep(1.1f, .3f, away) * .42f / (1 + 14 * away * away);
            const float below = off.y / GlowLow.y, wide = 1.4f + 1.6f * std::max(0.f, below);
            const float haze = .2f * glm::smoothstep(1.f, .2f, std::abs(off.x) / wide) *
                               glm::smoothstep(-.1f, .15f, below) * glm::smoothstep(1.f, .1f, below);
            pictures.at(x, y) = vec4(tube.color * eye, .3f * eye);
            pictures.at(Size + x, y) = vec4(tube.color * haze, .6f * haze);
        }
    }
    return pictures;
}

vec3 stripes(float along) { return glm::fract(along) < .5f ? hazard.color : dark.color; }

}  // namespace

Solid hangarWalls() {
    Dice dice(4);
    Solid walls;
    // Opposite walls are one and the same, and share their part of the texture.
    const Solid sides[] = {side(dice, true), side(dice, false)};
    for (int i = 0; i < 4; ++i) {
        const float turn = i * glm::half_pi<float>();
        walls.put(sides[i % 2], vec3(-Half * std::cos(turn), -Half * std::sin(turn), 0), turn);
    }
    return walls;
}

vec3 hangarColor(const Atlas::Spot& spot) {
    const float along = spot.at.x + spot.at.y;
    if (&spot.paint == &hazard) return stripes((along + spot.at.z) * 1.4f);
    if (&spot.paint == &sheeting) return sheeting.color * (1 + .16f * std::sin(along * 13));
    return spot.paint.color;
}

// All tanks park in the same place and are about as large, so their shadow is painted on the floor.
float underTank(vec2 p) {
    const vec2 beyond = glm::max(glm::abs(p) - vec2(2.5f, 1.3f), 0.f);
    return 1 - .8f * glm::smoothstep(1.5f, 0.f, glm::length(beyond));
}

bool isHangarLamp(const Paint& paint) { return &paint == &tube; }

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
    paint(stripes(p.x + p.y) * .85f, line(outside(p, {4.42f, 2.9f}), .09f));
    return color;
}

void makeHangar(const std::string& name, const Json& plan, const Ship& ship) {
    const Solid walls = hangarWalls();
    Solid bay, around;
    bay.sheet({8, 8}, 4, concrete);
    around.sheet({Half + .5f, Half + .5f}, 5, concrete);
    std::erase_if(around.faces, [](const Face& face) {
        return std::ranges::all_of(face.points,
                                   [](const vec3& p) { return std::max(std::abs(p.x), std::abs(p.y)) < 6; });
    });
    // The fine piece lies a hand's breadth higher, which nobody sees from above.
    for (Face& face : around.faces) {
        for (vec3& point : face.points) point.z = -.02f;
    }

    const auto sky = skyLight(80, [](vec3 from) { return vec3(from.z > 0); });
    const vec3 lamp = linear(rgb(std::stoul(plan["lamp"].text(), nullptr, 16)));
    const auto painted = [&](const Atlas::Spot& spot) {
        if (&spot.paint == &tube) return vec4(tube.color, 1);
        const vec3 color = &spot.paint == &concrete ? hangarFloor(vec2(spot.at), spot.at.z < 0 ? .06f : .025f)
                                                    : faded(hangarColor(spot));
        return vec4(film(linear(color * underTank(vec2(spot.at))) * light(spot, lamp)), 1);
    };
    // What lies further away may be out of focus.
    const Atlas hall({&walls}, 1024, sky), outer({&around}, 1024, sky, {&walls}),
        middle({&bay}, 1024, sky, {&walls});
    ModelFile model;
    const std::string models = "assets/model/scene/" + name + "/",
                      textures = "assets/texture/scene/" + name + "/";
    for (const auto& [atlas, part] : {std::pair(&hall, "walls"), {&outer, "floor"}, {&middle, "bay"}}) {
        model.meshes.push_back(atlas->mesh(0, part));
        model.meshes.back().material = model.materials.size();
        model.materials.push_back({part, {{QXChunk::HIERARCHY_DIFFUSE, part + std::string(".png")}}});
        ship(textures + part + ".atf", atlas->paint(painted).png());
    }
    model.meshes.push_back(glows());
    model.meshes.back().material = model.materials.size();
    model.materials.push_back({"glow", {{QXChunk::HIERARCHY_DIFFUSE, "glow.png"}}});
    ship(textures + "glow.atf", glow().png(true));
    ship(models + name + ".QXM", model.write());
    ship(models + name + ".xml",
         span("<map><fog colorR=\"11\" colorG=\"14\" colorB=\"16\" start=\"30\" distance=\"160\"/></map>\n"));
}
