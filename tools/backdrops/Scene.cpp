#include "Scene.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/noise.hpp>
#include <map>
#include <memory>

#include "Parade.h"
#include "RayTracedScene.h"
#include "tools/models/Dice.h"
#include "tools/models/Film.h"
#include "tools/models/ModelRenderer.h"
#include "tools/models/TankShape.h"

// Rooms are in metres: x points away from the viewer, y to the left and z up from the floor. On most
// pages, a list covers the middle of the picture, so the far end of a room appears above the list, and the
// walls beside it.

namespace {

constexpr vec2 Units{1480, 800};  // size of the widest screen, in layout units
constexpr int Rays = 3;           // rays per rendered pixel
// The picture of a ceremony is rendered at twice its size and then reduced, so that bright edges have no
// steps. Other pictures don't need this, since a list covers them.
constexpr int Subpixels = 2;
constexpr float Exposure = .3f;
constexpr float Lightest = .6f;     // maximum brightness, even of lamps, since text may be drawn over them
const vec3 Light(.3f, .55f, .15f);  // the weight of each colour in the brightness

// Colours brighter than white emit light.
const Paint concrete{rgb(0x3E4144), .55f}, steel{rgb(0x43525C), .2f}, rib{rgb(0x2E3A42), .2f},
    iron{rgb(0x2A2F33), .4f}, wood{rgb(0x463626), .5f}, parquet{rgb(0x483524), .9f}, gold{rgb(0xD2A44C), 1},
    silver{rgb(0x8A9298), .8f}, carpet{rgb(0x3A1A18)}, paper{rgb(0xC9BD9C)}, crimson{rgb(0x8A2A1E), .3f},
    signal{rgb(0xC8641A), .3f}, teal{rgb(0x3A5A6C)}, tile{rgb(0x34505A), .7f}, olive{rgb(0x5E6140)},
    timber{rgb(0x8A7250)}, plank{rgb(0x5E4A32)}, slate{rgb(0x46606E)}, rail{rgb(0x3A444C), .3f},
    earth{rgb(0x4C4A34)}, girder{rgb(0x5C5048), .2f}, fir{rgb(0x2E3A2C)}, chrome{rgb(0x9AA4A8), .8f},
    water{rgb(0x202A38), 1}, evening{vec3(1.9f, .74f, .22f)}, candle{vec3(2.6f, 1.75f, .8f)},
    dial{vec3(.5f, 2.2f, 1.3f)}, dusk{vec3(1.1f, .5f, .25f)}, ember{vec3(4, .5f, .2f)};

RayTracedScene::Surface plain(const Atlas::Spot& spot) {
    const vec3 color = spot.paint.color;
    if (&spot.paint == &evening)  // the sky behind an open gate
        return {vec3(0), glm::mix(color, vec3(.16f, .2f, .36f), glm::smoothstep(1.5f, 6.f, spot.at.z))};
    if (&spot.paint == &dusk)  // the sky in a window
        return {vec3(0), glm::mix(color, vec3(.1f, .2f, .42f), glm::smoothstep(2.9f, 4.2f, spot.at.z))};
    if (std::max({color.x, color.y, color.z}) > 1) return {vec3(0), color};
    return {linear(color), vec3(0), spot.paint.gloss};
}

// Adds a room that begins behind the viewer.
void room(Solid& s, float half, float high, float deep, const Paint& wall, const Paint& ground) {
    s.box({-6, deep}, {-half, half}, {-.1f, 0}, ground, 0);
    s.box({-6, deep}, {-half, half}, {high, high + .1f}, rib, 0);
    s.box({deep, deep + .1f}, {-half, half}, {0, high}, wall, 0);
    for (const float y : {-half - .1f, half}) s.box({-6, deep}, {y, y + .1f}, {0, high}, wall, 0);
}

// Adds a beam between two points.
void beam(Solid& s, vec3 from, vec3 to, float half, const Paint& paint) {
    const vec3 way = to - from, side = glm::normalize(glm::cross(way, vec3(.13f, .91f, .4f))) * half;
    const vec3 other = glm::normalize(glm::cross(way, side)) * half;
    const std::vector<vec3> end{side + other, other - side, -side - other, side - other};
    std::vector<std::vector<vec3>> rings(2);
    for (const vec3& corner : end) rings[0].push_back(from + corner), rings[1].push_back(to + corner);
    s.loft(rings, paint);
}

// Adds a hanging lamp with a shade.
void hang(Solid& s, vec3 at) {
    s.turn({{0, .6f}, {.35f, .18f}, {.45f, .08f}}, at, 2, iron, 18);
    s.turn({{-.04f, .54f}, {-.01f, .54f}}, at, 2, candle, 18);
}

// Adds a tank. `aim` is the angle in degrees by which its turret is turned.
void addTank(RayTracedScene& scene, vec3 at, float turn, float aim = 0, float bright = 1) {
    const auto tank = std::make_shared<TankShape>(*Json::parse(R"({"color": "5E6140", "skirts": true,
        "turret": 1, "barrel": {"places": [0], "length": 1, "width": 1}})"));
    const RayTracedScene::Look coat = [tank, bright](const Atlas::Spot& spot) {
        return RayTracedScene::Surface{bright * linear(glm::min(tank->color(spot), vec3(1))), vec3(0),
                                       bright * spot.paint.gloss};
    };
    const mat4 place = glm::rotate(glm::translate(mat4(1), at), glm::radians(turn), vec3(0, 0, 1));
    scene.add(tank->body, place, coat);
    scene.add(tank->upper, glm::rotate(place, glm::radians(aim), vec3(0, 0, 1)), coat);
}

// Returns how bright the picture may be at a place. Behind a page's list, only `middle` is allowed;
// otherwise, lamps would shine between the rows. Beside the list, the limit decreases towards the floor.
float lightAt(vec2 place, float middle) {
    const float beside = glm::smoothstep(450.f, 495.f, std::abs(place.x - Units.x / 2)),
                above = glm::smoothstep(330.f, 235.f, place.y),
                below = glm::smoothstep(600.f, 700.f, place.y);
    return glm::mix(middle, 1.2f - .7f * place.y / Units.y, std::max({beside, above, .6f * below}));
}

// A hall with banners, lit by the evening sun through a gate.
void hangar(RayTracedScene& scene, Dice&) {
    constexpr float Half = 6.4f, High = 7.4f, Deep = 24;
    Solid s;
    room(s, Half, High, Deep, steel, concrete);
    for (float x = 5; x < Deep; x += 4.5f) {
        s.box({x, x + .4f}, {-Half, Half}, {High - .7f, High}, iron, 0);
        for (const float side : {-1.f, 1.f}) {
            s.box({x, x + .5f}, {side * (Half - .5f), side * Half}, {0, High}, iron, 0);
            addBanner(scene,
                      glm::scale(glm::translate(mat4(1), {x + 2.6f, side * 4.1f, 6.6f}), {1, .8f, 1.15f}));
        }
    }
    s.box({Deep - .1f, Deep}, {-3, 3}, {0, 5.6f}, evening, 0);
    scene.add(s, mat4(1), plain);
    for (const float x : {8.5f, 15.5f})
        for (const float side : {-1.f, 1.f}) addTank(scene, {x, side * 4.3f, 0}, 180 - side * 8);
    scene.lamps = {{{Deep - 2, 0, 4.5f}, .7f, vec3(3.4f, 1.8f, .85f)},
                   {{3, 0, High - 1.4f}, .6f, vec3(.5f, .75f, 1.1f)}};
    scene.haze = vec3(.10f, .11f, .13f);
    scene.clear = 60;
}

// A cup with two handles, on a dark foot.
Solid cup(const Paint& metal, int corners) {
    Solid s;
    s.turn({{0, .062f}, {.036f, .062f}, {.042f, .054f}}, vec3(0), 2, iron, corners);
    s.turn({{.04f, .05f},
            {.054f, .05f},
            {.066f, .03f},
            {.09f, .013f},
            {.112f, .012f},
            {.12f, .022f},
            {.13f, .022f},
            {.138f, .014f},
            {.152f, .026f},
            {.172f, .052f},
            {.2f, .07f},
            {.25f, .079f},
            {.3f, .084f},
            {.32f, .093f},
            {.32f, .084f},
            {.27f, .07f}},
           vec3(0), 2, metal, corners);
    s.smooth(50);
    const vec2 bend[]{{.078f, .29f}, {.1f, .306f},   {.124f, .29f},
                      {.126f, .25f}, {.106f, .212f}, {.07f, .19f}};
    for (const float side : {-1.f, 1.f}) {
        for (int i = 0; i < 5; ++i)
            beam(s, {0, side * bend[i].x, bend[i].y}, {0, side * bend[i + 1].x, bend[i + 1].y}, .007f, metal);
    }
    return s;
}

// A round silver or gold plate on its stand. Its front faces in the direction of -x.
Solid salver(const Paint& metal, int corners) {
    Solid plate, s;
    plate.turn(
        {{.012f, .12f}, {0, .13f}, {-.012f, .13f}, {0, .096f}, {-.01f, .088f}, {-.006f, .04f}, {-.012f, 0}},
        vec3(0), 0, metal, corners);
    s.put(plate.smooth(30), {0, 0, .155f}, 0, 1, -.16f);
    s.box({-.05f, .05f}, {-.08f, .08f}, {0, .035f}, iron, .006f);
    return s;
}

// Like plain(), but metal reflects the hall.
RayTracedScene::Surface polished(const Atlas::Spot& spot) {
    RayTracedScene::Surface surface = plain(spot);
    if (&spot.paint != &gold && &spot.paint != &silver) return surface;
    surface.metal = .6f * surface.color;
    surface.color *= .3f;
    surface.mirror = .6f;
    return surface;
}

// A hall lined with cups of all sizes. The largest one stands in the light at the end.
void gallery(RayTracedScene& scene, Dice& dice) {
    constexpr float Half = 3.7f, High = 5.6f, Deep = 17, Bay = 3.5f, Post = .4f;
    Solid s, prizes;
    room(s, Half, High, Deep, wood, parquet);
    s.box({0, Deep - 4}, {-.9f, .9f}, {0, .02f}, carpet, 0);
    for (const float side : {-1.f, 1.f}) {
        for (float x = 4.9f - Bay; x < Deep; x += Bay) {
            s.box({x, x + Post}, {side * (Half - .6f), side * Half}, {0, High}, wood, .03f);
            const bool isNear = x < 4.9f;
            const int corners = isNear ? 40 : 16;
            for (float z = .7f; z < 4.5f; z += .95f) {
                s.box({x + Post, x + Bay}, {side * (Half - .45f), side * Half}, {z - .06f, z}, timber, .01f);
                float at = x + Post;
                for (;;) {
                    const float size = dice(1.5f, 2.4f), half = .15f * size;
                    at += half + dice(.05f, isNear ? .3f : .7f);
                    if (at + half > x + Bay) break;
                    const vec3 place(at, side * (Half - .25f), z);
                    // Turns the cup so that both handles are visible.
                    const float turn = std::atan2(place.y, at) + dice(-.4f, .4f);
                    const Paint& metal = dice() < .65f ? gold : silver;
                    prizes.put(dice() < .2f ? salver(metal, corners) : cup(metal, corners), place, turn,
                               size);
                    at += half;
                }
            }
        }
        for (const float x : {5.6f, 10.6f})
            scene.lamps.push_back({{x, side * 1.6f, 4.6f}, .3f, vec3(2.2f, 1.55f, .85f)});
        addBanner(scene, glm::scale(glm::translate(mat4(1), {Deep - .3f, side * 2.3f, 5.2f}), vec3(.6f)));
    }
    s.turn({{0, 1.3f}, {.5f, 1.3f}, {.5f, 1}, {1.5f, .9f}, {1.6f, 1}}, {14, 0, 0}, 2, wood, 30);
    prizes.put(cup(gold, 40), {14, 0, 1.6f}, 0, 8);
    scene.add(s, mat4(1), plain);
    scene.add(prizes, mat4(1), polished);
    scene.lamps.push_back({{12.6f, 0, 5.4f}, .3f, vec3(3.f, 2.2f, 1.3f), 100, .02f});
}

// A rack with crates, along one side of the aisle.
void rack(Solid& s, float side, Solid::Extent x, float y, Dice& dice) {
    constexpr float Column = .9f, Shelf = 1.1f;
    const Paint* const coats[]{&olive, &timber, &slate, &olive};
    for (float z = .15f; z < 5; z += Shelf) {
        s.box(x, {side * y, side * (y + .08f)}, {z - .1f, z}, girder, .01f);
        for (float at = x.low + Column / 2; at < x.high; at += Column) {
            if (dice() < .2f) continue;
            const float high = dice(.45f, .85f), half = dice(.3f, .4f);
            const Paint& coat = *coats[int(dice(0, 3.99f))];
            s.box({at - half, at + half}, {side * (y + .05f), side * (y + .9f)}, {z, z + high}, coat, .02f);
            s.box({at - half, at + half}, {side * (y + .03f), side * (y + .9f)},
                  {z + high - .14f, z + high - .09f}, iron, 0);
        }
    }
    for (float at = x.low; at < x.high + .1f; at += 2 * Column)
        s.box({at - .05f, at + .05f}, {side * (y - .03f), side * (y + .08f)}, {0, 5.8f}, rail, 0);
}

// An aisle between racks.
void depot(RayTracedScene& scene, Dice& dice) {
    constexpr float Half = 4.6f, High = 6.4f, Deep = 22;
    Solid s;
    room(s, Half, High, Deep, slate, water);  // a wet floor, which reflects the shelves
    for (const float side : {-1.f, 1.f}) rack(s, side, {2, Deep}, 3.5f, dice);
    for (const float x : {5.5f, 10.5f, 15.5f}) {
        hang(s, {x, 0, 5});
        scene.lamps.push_back({{x, 0, 4.7f}, .4f, vec3(2.5f, 1.65f, .85f) * (x < 6 ? 4.5f : 3.5f), 175});
    }
    for (int i = 0; i < 9; ++i) {  // crates that have just arrived
        const float y = -2.2f + i % 5 * 1.05f + i / 5 * .5f, z = i / 5 * .95f;
        s.box({18, 19}, {y, y + .95f}, {z, z + .9f}, i % 3 ? olive : timber, .03f);
        s.box({17.95f, 19}, {y, y + .95f}, {z + .6f, z + .7f}, i % 2 ? signal : iron, 0);
    }
    scene.add(s, mat4(1), plain);
}

// An open crate, with the lid leaning against it.
Solid openCrate() {
    constexpr float Deep = .55f, Half = .72f, High = .95f;
    Solid s;
    for (const float side : {-1.f, 1.f}) {
        for (float z = .04f; z < High - .1f; z += .3f) {
            s.box({side * Deep, side * (Deep - .07f)}, {-Half, Half}, {z, z + .27f}, plank, .015f);
            s.box({-Deep, Deep}, {side * Half, side * (Half - .07f)}, {z, z + .27f}, plank, .015f);
        }
        for (const float y : {-Half + .12f, Half - .12f})
            s.box({side * (Deep + .03f), side * Deep}, {y - .07f, y + .07f}, {0, High}, iron, .01f);
    }
    for (float z = 0; z < 1.1f; z += .28f) {
        const float back = Deep + .1f + .12f * z;
        s.box({back, back + .06f}, {-Half, Half}, {High - .3f + z, High - .05f + z}, plank, .015f);
    }
    s.box({-Deep + .07f, Deep - .07f}, {-Half + .07f, Half - .07f}, {.5f, .62f}, paper, 0);
    return s;
}

// Two open crates in front of the racks, one with cups and one with shells.
void delivery(RayTracedScene& scene, Dice& dice) {
    depot(scene, dice);
    const Solid prize = cup(gold, 30);
    Solid crates, prizes, shell;
    shell.turn({{0, .09f}, {.5f, .09f}, {.56f, .065f}, {.6f, .06f}}, vec3(0), 2, gold, 24);
    shell.turn({{.59f, .06f}, {.72f, .05f}, {.85f, .01f}}, vec3(0), 2, iron, 24);
    shell.smooth(30);
    for (const float side : {-1.f, 1.f}) {
        const vec3 at(6.3f, side * 2.72f, 0);
        crates.put(openCrate(), at, side * .35f);
        for (int i = 0; i < 14; ++i) {
            const vec3 in = at + vec3(dice(-.4f, .4f), dice(-.5f, .5f), .6f);
            if (side > 0)
                prizes.put(prize, in, dice(0, 3), dice(1.6f, 2.4f));
            else
                prizes.put(shell, in, 0, dice(.8f, 1));
        }
        scene.lamps.push_back({at + vec3(-.3f, -side * .2f, 3.4f), .25f, vec3(1.1f, .62f, .28f), 60});
    }
    scene.add(crates, mat4(1), plain);
    scene.add(prizes, mat4(1), polished);
    scene.haze = vec3(.15f, .1f, .055f);
    scene.focus = 8;
}

Solid watchtower(float high) {
    constexpr float Foot = 2.3f, Top = 1.5f, Room = 2.3f;
    const vec2 corners[]{{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    Solid s;
    for (int i = 0; i < 4; ++i) {
        const auto leg = [&](int corner, float part) {
            return vec3(corners[corner % 4] * glm::mix(Foot, Top, part), high * part);
        };
        beam(s, leg(i, 0), leg(i, 1), .13f, iron);
        for (int k = 0; k < 4; ++k) {
            beam(s, leg(i, k * .25f), leg(i + 1, k * .25f + .25f), .06f, iron);
            beam(s, leg(i + 1, k * .25f), leg(i, k * .25f + .25f), .06f, iron);
        }
    }
    s.box({-2, 2}, {-2, 2}, {high, high + .25f}, iron, 0);
    s.box({-1.6f, 1.6f}, {-1.6f, 1.6f}, {high, high + 1}, slate, 0);
    s.box({-1.5f, 1.5f}, {-1.5f, 1.5f}, {high + 1, high + Room - .2f}, candle, 0);
    for (const vec2& corner : corners)
        s.box({corner.x * 1.6f, corner.x * 1.35f}, {corner.y * 1.6f, corner.y * 1.35f}, {high, high + Room},
              iron, 0);
    for (const float y : {-.55f, .55f})
        s.box({-1.6f, 1.6f}, {y - .08f, y + .08f}, {high, high + Room}, iron, 0);
    s.turn({{high + Room, 3}, {high + Room + 1, .3f}}, vec3(0), 2, iron, 4);
    return s;
}

Solid pine(Dice& dice) {
    Solid s;
    const float high = dice(5, 10);
    s.turn({{0, .2f}, {1, .2f}}, vec3(0), 2, wood, 6);
    for (const float part : {.12f, .38f, .62f})
        s.turn({{high * part, (1 - part) * high * .24f}, {high * std::min(1.f, part + .42f), .02f}}, vec3(0),
               2, fir, 9);
    return s;
}

// The land after sunset, seen from a tower, with tanks on a ridge.
void lookout(RayTracedScene& scene, Dice& dice) {
    constexpr float Ground = -16;
    const vec3 sun = glm::normalize(vec3(1, -.3f, .02f));
    scene.sky = [sun](vec3 way) {
        const float up = std::max(0.f, way.z + .008f),
                    near = std::pow(std::max(0.f, glm::dot(way, sun)), 7.f);
        const vec3 low = glm::mix(vec3(.5f, .62f, .78f), vec3(5, 1.9f, .6f), near);
        const vec3 air = glm::mix(low, vec3(.2f, .28f, .37f), 1 - std::exp(-up * 45));
        // Long clouds, lit from below.
        const vec2 place(std::atan2(way.y, way.x) * 3, up * 34);
        const float cloud = glm::simplex(place) + .4f * glm::simplex(place * 2.7f);
        return glm::mix(air, glm::mix(vec3(.13f, .18f, .24f), low, .35f * std::exp(-up * 12)),
                        .8f * glm::smoothstep(.1f, .5f, cloud));
    };
    Solid land, near;
    for (int i = 0; i < 34; ++i) {
        const float far = 170 + 14 * i, y = dice(-1, 1) * far;
        land.turn({{0, 30 + .1f * far}, {dice(1, 3) + .018f * far, 20}, {dice(3, 6) + .03f * far, 4}},
                  {far, y, Ground}, 2, earth, 14);
    }
    land.box({-5, 600}, {-600, 600}, {Ground - .1f, Ground}, earth, 0);
    land.box({34, 120}, {-12, 60}, {Ground, Ground + .1f}, water, 0);
    const auto crest = [](float y) { return -1.5f + .35f * std::sin(.21f * y) + .2f * std::sin(.53f * y); };
    std::vector<std::vector<vec3>> ridge;
    for (float y = 10; y > -90; y -= 2.5f) {
        const float top = glm::mix(Ground, crest(y), glm::smoothstep(10.f, -5.f, y)),
                    bulge = 2 * std::sin(.4f * y);
        ridge.push_back({{38 + bulge, y, Ground},
                         {54 + bulge, y, top - 1.2f},
                         {58, y, top},
                         {66, y, top},
                         {90, y, Ground}});
    }
    land.loft(ridge, earth);
    scene.add(land, mat4(1), plain);
    for (int i = 0; i < 60; ++i) {
        const float x = dice(122, 260), y = dice(-.9f, .9f) * x;
        near.put(pine(dice), {x, y, Ground}, 0, dice(.7f, 1.1f));
    }
    near.put(watchtower(9.7f), {32, 14.4f, Ground}, .3f);
    scene.add(near, mat4(1), plain);
    // The tanks are almost black, since their green would be hard to see in the dusk.
    for (const vec3& tank : {vec3(-9, 78, 0), vec3(-18.5f, 96, 40), vec3(-30, 84, 12)})
        addTank(scene, {62, tank.x, crest(tank.x)}, tank.y, tank.z, .12f);
    scene.eye.z = scene.look.z = 1.9f;
    scene.shift = {0, -.275f};
    scene.haze = vec3(.16f, .19f, .24f);
    scene.clear = 200;
    scene.lamps = {{sun * 500.f + vec3(0, 0, 50), 20, vec3(2.4f, 1.3f, .6f)},
                   {{-200, 260, 200}, 20, vec3(.5f, .75f, 1.05f)}};
}

// Adds a bench with drawers, and tools on the wall above it. `side` is -1 or 1.
void bench(Solid& s, float side, Solid::Extent x, float half, Dice& dice) {
    const auto off = [&](float from, float to) {  // both are distances from the wall
        return Solid::Extent{side * (half - from), side * (half - to)};
    };
    s.box(x, off(0, .9f), {1, 1.1f}, timber, .02f);
    for (float at = x.low; at < x.high; at += 1.1f) {
        const Paint& coat = dice() < .4f ? crimson : rib;
        for (float z = .05f; z < .9f; z += .3f) s.box({at, at + 1}, off(0, .8f), {z, z + .26f}, coat, .02f);
    }
    s.box(x, off(0, .05f), {1.5f, 4.4f}, slate, 0);
    for (float at = x.low + 1; at < x.high; at += dice(.35f, .6f)) {
        for (const float top : {4.2f, 2.9f}) {
            const float low = top - dice(.5f, 1.1f), head = dice(.05f, .18f);
            const Paint& handle = dice() < .4f ? signal : chrome;
            s.box({at - .04f, at + .04f}, off(.05f, .12f), {low, top}, handle, .01f);
            s.box({at - head, at + head}, off(.05f, .16f), {top - .15f, top}, chrome, .02f);
            if (dice() < .4f)
                s.box({at - .09f, at + .09f}, off(.05f, .16f), {low - .1f, low + .1f}, chrome, .04f);
        }
    }
}

// Benches along the walls, and a tank on a stand under a lamp.
void workshop(RayTracedScene& scene, Dice& dice) {
    constexpr float Half = 3.7f, Deep = 16;
    Solid s;
    room(s, Half, 5.6f, Deep, teal, tile);
    for (const float side : {-1.f, 1.f}) {
        bench(s, side, {2, Deep}, Half, dice);
        for (const float x : {6.f, 11.f})
            scene.lamps.push_back({{x, side * 2.3f, 5}, .3f, vec3(1.1f, .8f, .48f)});
    }
    s.box({9, 14}, {-1.6f, 1.6f}, {0, 1.5f}, rib, .1f);
    hang(s, {11, 0, 5.2f});
    scene.add(s, mat4(1), plain);
    addTank(scene, {11.5f, 0, 1.5f}, 200);
    scene.lamps.push_back({{11, 0, 5.1f}, .3f, vec3(2.2f, 1.5f, .85f), 140, .02f});
}

// A wall of letter boxes, one for the crew of each tank.
void letterBoxes(Solid& s, Solid::Extent x, Solid::Extent y, Dice& dice) {
    constexpr float Box = .62f;
    for (float z = .6f; z < 5; z += Box) {
        s.box(x, y, {z - .04f, z}, timber, 0);
        for (float at = x.low; at < x.high; at += Box) {
            s.box({at - .03f, at}, y, {z, z + Box}, timber, 0);
            const int letters = int(dice(-1.5f, 5));
            for (int i = 0; i < letters; ++i) {
                const float low = z + .06f * i;
                s.box({at + .06f, at + dice(.4f, .55f)}, y, {low, low + .045f},
                      dice() < .15f ? signal : paper, 0);
            }
        }
    }
}

// Radios on a table below a window, through which their mast is visible.
void radioTable(Solid& s, float wall, Dice& dice) {
    s.box({wall - .05f, wall}, {-1.9f, 1.9f}, {2.9f, 4.7f}, dusk, 0);
    for (const float foot : {-1.2f, -1.06f, -.94f, -.8f})
        beam(s, {wall - .08f, foot, 2.9f}, {wall - .08f, -1, 4.5f}, .012f, iron);
    s.box({wall - .12f, wall - .08f}, {-1.04f, -.96f}, {4.42f, 4.5f}, ember, 0);
    for (float y = -1.9f; y < 2; y += .95f)
        s.box({wall - .1f, wall}, {y - .05f, y + .05f}, {2.8f, 4.8f}, iron, 0);
    s.box({wall - 1.2f, wall}, {-2.4f, 2.4f}, {1.7f, 1.8f}, timber, 0);
    for (const float y : {-1.7f, -.4f, 1.f}) {
        s.box({wall - .9f, wall - .2f}, {y - .5f, y + .5f}, {1.8f, dice(2.5f, 2.9f)}, olive, .03f);
        for (const float dialY : {y - .2f, y + .2f})
            s.box({wall - .92f, wall - .9f}, {dialY - .1f, dialY + .1f}, {2.1f, 2.35f}, dial, 0);
    }
}

// A room with letter boxes and radios.
void post(RayTracedScene& scene, Dice& dice) {
    constexpr float Half = 3.7f, Deep = 12;
    Solid s;
    room(s, Half, 5.4f, Deep, wood, parquet);
    for (const float side : {-1.f, 1.f}) {
        letterBoxes(s, {2, Deep}, {side * (Half - .5f), side * Half}, dice);
        scene.lamps.push_back({{7, side * 2.2f, 5}, .3f, vec3(1.5f, 1.1f, .62f)});
    }
    radioTable(s, Deep, dice);
    hang(s, {9.5f, .9f, 4.3f});
    scene.add(s, mat4(1), plain);
    scene.lamps.push_back({{9.5f, .9f, 4.2f}, .2f, vec3(2.2f, 1.5f, .85f), 140, .02f});
}

// Blurs the picture slightly along one axis, so that no edge has steps.
Texture softened(const Texture& picture, glm::ivec2 way) {
    constexpr float Shares[]{.0625f, .25f, .375f, .25f, .0625f};
    Texture soft(picture.width, picture.height, vec4(0));
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            for (int i = 0; i < 5; ++i) {
                const int from = std::clamp(x + (i - 2) * way.x, 0, picture.width - 1),
                          row = std::clamp(y + (i - 2) * way.y, 0, picture.height - 1);
                soft.at(x, y) += Shares[i] * picture.pixels[size_t(row) * picture.width + from];
            }
        }
    }
    return soft;
}

}  // namespace

Texture paintScene(const Json& plan) {
    using Build = void (*)(RayTracedScene&, Dice&);
    static const std::map<std::string, Build> places{
        {"gallery", gallery},   {"hangar", hangar}, {"depot", depot},      {"lookout", lookout},
        {"delivery", delivery}, {"post", post},     {"workshop", workshop}};
    RayTracedScene scene;
    scene.eye = {0, 0, 3};
    scene.look = {10, 0, 3};
    scene.degrees = 46;
    scene.shift = {0, -.19f};
    scene.haze = vec3(.07f, .09f, .11f);
    scene.clear = 40;
    scene.sky = [](vec3) { return vec3(.015f, .02f, .025f); };
    Dice dice(5);
    places.at(plan["place"].text())(scene, dice);

    const bool isCeremony = plan["ceremony"].boolean();  // if so, no list covers the picture
    const vec2 size = Units * (isCeremony ? float(Subpixels) : 1);
    Texture picture = scene.render(int(size.x), int(size.y), Rays);
    for (vec4& pixel : picture.pixels) pixel *= isCeremony ? 1.5f * Exposure : Exposure;
    develop(picture);
    picture = softened(softened(picture, {1, 0}), {0, 1});
    if (isCeremony) return picture.reduced(Subpixels);
    const float middle = float(plan["middle"].number());
    const vec3 night = rgb(0x0B0E10);  // the darkest colour
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            const vec3 color(picture.at(x, y));
            const float bright = glm::dot(color, Light) / Lightest;
            // Adds a little noise; otherwise, a picture with so few dark shades would have visible bands.
            const float noise = (dice() + dice() - 1) / 255;
            picture.at(x, y) = vec4(
                night + color / std::pow(1 + std::pow(bright, 4.f), .25f) * lightAt({x, y}, middle) + noise,
                1);
        }
    }
    return picture;
}
