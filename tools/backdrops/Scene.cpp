#include "Scene.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/noise.hpp>
#include <map>
#include <memory>

#include "Parade.h"
#include "Photo.h"
#include "tools/models/Dice.h"
#include "tools/models/Film.h"
#include "tools/models/TankShape.h"

// Rooms in metres: x is away from who looks, y to the left and z up from the floor. A list covers the middle
// of the picture, so what names a place stands where a page leaves room: at the sides and above.

namespace {

constexpr vec2 Units{1480, 800};  // of the widest screen
constexpr float Density = .75f;   // pixels of a unit; nothing in it is sharp
constexpr int Rays = 4;           // a pixel; the blur joins those of many
constexpr int Blur = 2;           // pixels
constexpr float Exposure = .27f;
constexpr float Grey = .2f;  // how much of its colours gives way to that of the panels
const vec3 Gunmetal(.88f, 1.02f, 1.1f);
constexpr float Lightest = .5f;  // even a lamp, for words may stand on it

// What is brighter than white shines by itself.
const Paint concrete{rgb(0x3E4144), .55f}, steel{rgb(0x43525C), .2f}, rib{rgb(0x2E3A42), .2f},
    iron{rgb(0x2A2F33), .4f}, wood{rgb(0x463626), .5f}, parquet{rgb(0x483524), .9f}, gold{rgb(0xD2A44C), 1},
    brass{rgb(0xA8803C), .8f}, teal{rgb(0x3A5A6C)}, tile{rgb(0x34505A), .7f}, olive{rgb(0x5E6140)},
    timber{rgb(0x8A7250)}, slate{rgb(0x46606E)}, rail{rgb(0x3A444C), .3f}, earth{rgb(0x4C4A34)},
    girder{rgb(0x5C5048), .2f}, fir{rgb(0x2E3A2C)}, chrome{rgb(0x9AA4A8), .8f}, water{rgb(0x202A38), 1},
    evening{vec3(1.9f, .74f, .22f)}, candle{vec3(2.6f, 1.75f, .8f)};

Photo::Surface plain(const Atlas::Spot& spot) {
    const vec3 color = spot.paint.color;
    if (&spot.paint == &evening)  // the sky in a gate
        return {vec3(0), glm::mix(color, vec3(.16f, .2f, .36f), glm::smoothstep(1.5f, 6.f, spot.at.z))};
    if (std::max({color.x, color.y, color.z}) > 1) return {vec3(0), color};
    return {linear(color), vec3(0), spot.paint.gloss};
}

// From behind who looks to its far end.
void room(Solid& s, float half, float high, float deep, const Paint& wall, const Paint& ground) {
    s.box({-6, deep}, {-half, half}, {-.1f, 0}, ground, 0);
    s.box({-6, deep}, {-half, half}, {high, high + .1f}, rib, 0);
    s.box({deep, deep + .1f}, {-half, half}, {0, high}, wall, 0);
    for (const float y : {-half - .1f, half}) s.box({-6, deep}, {y, y + .1f}, {0, high}, wall, 0);
}

// A beam from one end to the other.
void beam(Solid& s, vec3 from, vec3 to, float half, const Paint& paint) {
    const vec3 way = to - from, side = glm::normalize(glm::cross(way, vec3(.13f, .91f, .4f))) * half;
    const vec3 other = glm::normalize(glm::cross(way, side)) * half;
    const std::vector<vec3> end{side + other, other - side, -side - other, side - other};
    std::vector<std::vector<vec3>> rings(2);
    for (const vec3& corner : end) rings[0].push_back(from + corner), rings[1].push_back(to + corner);
    s.loft(rings, paint);
}

// A lamp under its shade.
void hang(Solid& s, vec3 at) {
    s.turn({{0, .6f}, {.35f, .18f}, {.45f, .08f}}, at, 2, iron, 18);
    s.turn({{-.04f, .54f}, {-.01f, .54f}}, at, 2, candle, 18);
}

void addTank(Photo& photo, vec3 at, float turn) {
    const auto tank = std::make_shared<TankShape>(*Json::parse(R"({"color": "5E6140", "skirts": true,
        "turret": 1, "barrel": {"places": [0], "length": 1, "width": 1}})"));
    const Photo::Look coat = [tank](const Atlas::Spot& spot) {
        return Photo::Surface{linear(glm::min(tank->color(spot), vec3(1))), vec3(0), spot.paint.gloss};
    };
    const mat4 place = glm::rotate(glm::translate(mat4(1), at), glm::radians(turn), vec3(0, 0, 1));
    photo.add(tank->body, place, coat), photo.add(tank->upper, place, coat);
}

// Lists leave free a strip at each side of the window, in which one great thing has room. Seen from the
// middle, this is its place.
constexpr float Wing = 8, Strip = 4.17f;

// Light falls on them from above. Behind a list there is little (`middle`), or lamps would show between its
// rows.
float lightAt(vec2 place, float middle) {
    const float side = glm::smoothstep(370.f, 490.f, std::abs(place.x - Units.x / 2));
    return glm::mix(middle, 1.2f, side) * glm::mix(1.f, .45f, glm::smoothstep(280.f, 620.f, place.y));
}

// The evening falls through a side gate on a hall of banners.
void hangar(Photo& photo, Dice&) {
    constexpr float Half = 11, High = 9;
    Solid s;
    room(s, Half, High, 38, steel, concrete);
    for (float x = 6.5f; x < 38; x += 5.5f) {
        s.box({x, x + .5f}, {-Half, Half}, {High - .9f, High}, iron, 0);
        for (const float side : {-Half, Half - .5f})
            s.box({x, x + .5f}, {side, side + .5f}, {0, High}, iron, 0);
    }
    s.box({12, 23}, {Half - .08f, Half}, {.1f, 5.6f}, evening, 0);
    photo.add(s, mat4(1), plain);
    const auto hang = [&](vec3 top, vec2 size) {
        addBanner(photo, glm::scale(glm::translate(mat4(1), top), vec3(size.x, size)));
    };
    for (const float side : {-1.f, 1.f}) {
        hang({Wing, side * Strip, 5.2f}, {.16f, .6f});
        hang({24, side * 6.5f, 8}, {1.2f, 1.2f});
    }
    addTank(photo, {15, 0, 0}, 150);
    photo.lamps = {{{13, Half - 1, 3.8f}, .7f, vec3(3.4f, 1.8f, .85f)},
                   {{1, 0, High - 2.4f}, .6f, vec3(.9f, 1.15f, 1.4f)},
                   {{27, -4, High - 2.4f}, .6f, vec3(.5f, .8f, 1.15f)}};
    photo.eye.z = photo.look.z = 2.4f;
    photo.haze = vec3(.10f, .11f, .13f);
    photo.clear = 60;
}

Solid cup() {
    Solid s;
    s.turn({{0, .055f},
            {.06f, .055f},
            {.07f, .02f},
            {.13f, .015f},
            {.16f, .05f},
            {.22f, .075f},
            {.32f, .08f},
            {.31f, .06f}},
           vec3(0), 2, gold, 14);
    for (const float side : {-1.f, 1.f}) {
        beam(s, {0, side * .07f, .29f}, {0, side * .105f, .27f}, .008f, gold);
        beam(s, {0, side * .105f, .27f}, {0, side * .1f, .2f}, .008f, gold);
        beam(s, {0, side * .1f, .2f}, {0, side * .06f, .18f}, .008f, gold);
    }
    return s;
}

// Shelves of cups on both sides of a hall, in whose end the greatest stands.
void gallery(Photo& photo, Dice&) {
    constexpr float High = 5.3f;
    const Solid one = cup();
    Solid s;
    room(s, 9, High, 20, wood, parquet);
    for (const float side : {-1.f, 1.f}) {
        s.box({Wing + .6f, 20}, {side * (Strip - .5f), side * 9}, {0, High}, wood, 0);
        for (float z = .8f; z < 4.5f; z += .95f) {
            s.box({Wing - .3f, Wing + .6f}, {side * (Strip - .5f), side * 9}, {z - .06f, z}, timber, .01f);
            for (float y = Strip; y < 9; y += .8f) s.put(one, {Wing, side * y, z}, 0, 1.45f);
        }
        photo.lamps.push_back({{Wing - 3, side * 3.4f, 5}, .3f, vec3(1.5f, 1.1f, .62f)});
    }
    s.box({17.5f, 18.5f}, {-.6f, .6f}, {0, 1}, wood, .05f);
    s.put(one, {18, 0, 1}, 0, 7);
    photo.add(s, mat4(1), plain);
    photo.lamps.push_back({{14, 0, 5}, .4f, vec3(1.5f, 1.1f, .65f)});
    photo.eye.z = photo.look.z = 2.4f;
    photo.haze = vec3(.07f, .075f, .08f);
    photo.clear = 40;
}

// Crates as one sees them from the aisle, on beams between posts.
void rack(Solid& s, float x, Solid::Extent y, float top, Dice& dice) {
    constexpr float Column = .62f, Shelf = .62f;
    const Paint* const coats[]{&olive, &timber, &slate, &olive};
    for (float z = top; z > 0; z -= Shelf) {
        s.box({x, x + .08f}, y, {z - .1f, z}, girder, .01f);
        for (float at = y.low + Column / 2; at < y.high; at += Column) {
            if (dice() < .1f) continue;
            const float high = dice(.34f, .46f), half = dice(.23f, .27f);
            const Paint& coat = *coats[int(dice(0, 3.99f))];
            s.box({x + .05f, x + .6f}, {at - half, at + half}, {z, z + high}, coat, .015f);
            s.box({x + .03f, x + .6f}, {at - half, at + half}, {z + high - .1f, z + high - .07f}, iron, 0);
            s.box({x + .04f, x + .05f}, {at - .08f, at + .08f}, {z + .1f, z + .2f}, chrome, 0);
        }
    }
    for (float at = y.low; at < y.high + .1f; at += 2 * Column)
        s.box({x - .02f, x + .06f}, {at - .035f, at + .035f}, {0, top + .6f}, rail, 0);
}

// Racks on both sides of the way to more of them.
void depot(Photo& photo, Dice& dice) {
    Solid s;
    room(s, 12, 8, 26, slate, concrete);
    for (const float side : {-1.f, 1.f}) {
        rack(s, Wing, {side * 3.1f, side * 9.3f}, 3.93f, dice);
        photo.lamps.push_back({{Wing - 4, side * 3, 5.4f}, .4f, vec3(.8f, .72f, .6f)});
    }
    rack(s, 18, {-7.44f, 7.44f}, 5.8f, dice);
    photo.add(s, mat4(1), plain);
    photo.lamps.push_back({{13, 0, 7}, .4f, vec3(1.2f, .95f, .65f)});
    photo.eye.z = photo.look.z = 2.4f;
    photo.haze = vec3(.09f, .12f, .15f);
    photo.clear = 40;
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

// The land after sunset, as one sees it from a tower: tanks keep watch on a ridge.
void lookout(Photo& photo, Dice& dice) {
    constexpr float Ground = -16;
    const vec3 sun = glm::normalize(vec3(1, -.3f, .02f));
    photo.sky = [sun](vec3 way) {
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
    photo.add(land, mat4(1), plain);
    for (int i = 0; i < 60; ++i) {
        const float x = dice(122, 260), y = dice(-.9f, .9f) * x;
        near.put(pine(dice), {x, y, Ground}, 0, dice(.7f, 1.1f));
    }
    near.put(watchtower(9.7f), {32, 14.4f, Ground}, .3f);
    photo.add(near, mat4(1), plain);
    for (const vec2& place : {vec2(-9, 78), vec2(-18.5f, 96), vec2(-30, 84)})
        addTank(photo, {62, place.x, crest(place.x)}, place.y);
    photo.shift = {0, -.275f};
    photo.haze = vec3(.16f, .19f, .24f);
    photo.clear = 200;
    photo.lamps = {{sun * 500.f + vec3(0, 0, 50), 20, vec3(2.4f, 1.3f, .6f)},
                   {{-200, 260, 200}, 20, vec3(.5f, .75f, 1.05f)}};
}

Solid shell() {
    Solid shell;
    shell.turn({{0, .09f}, {.03f, .08f}, {.46f, .075f}, {.48f, .06f}}, vec3(0), 2, brass, 12);
    shell.turn({{.48f, .06f}, {.62f, .055f}, {.8f, .01f}}, vec3(0), 2, slate, 12);
    return shell;
}

// Lamps over racks of shells, and a tank that waits for the morning.
void workshop(Photo& photo, Dice&) {
    constexpr float High = 5.4f, Deep = 20;
    Solid s, lamp;
    hang(lamp, vec3(0));
    room(s, 9, High, Deep, teal, tile);
    for (const float side : {-1.f, 1.f}) {
        s.box({Wing, Wing + .3f}, {side * (Strip - .35f), side * 9}, {0, High}, rib, .02f);
        s.box({Wing - .7f, Wing}, {side * (Strip - .25f), side * 9}, {.9f, 1}, timber, .02f);
        for (float z = 1.9f; z < 4; z += .95f) {
            s.box({Wing - .5f, Wing}, {side * (Strip - .25f), side * 9}, {z - .06f, z}, timber, .01f);
            for (float y = Strip - .1f; y < 9; y += .27f) s.put(shell(), {Wing - .25f, side * y, z}, 0, 1);
        }
        s.put(lamp, {Wing - .4f, side * Strip, 4.6f}, 0, .32f);
        photo.lamps.push_back({{Wing - 1.4f, side * 4.6f, 4.7f}, .3f, vec3(.5f, .34f, .19f)});
    }
    hang(s, {14, 0, 4.6f});
    photo.add(s, mat4(1), plain);
    addTank(photo, {14, 0, 0}, 205);
    photo.lamps.push_back({{14, 0, 4.5f}, .3f, vec3(2.2f, 1.5f, .85f)});
    photo.lamps.push_back({{1, 0, 4.6f}, .6f, vec3(.45f, .62f, .8f)});
    photo.eye.z = photo.look.z = 2.4f;
    photo.haze = vec3(.06f, .08f, .1f);
    photo.clear = 40;
}

// As a lens sees what is not in focus: every point becomes a disc.
Texture outOfFocus(const Texture& picture) {
    Texture soft(picture.width, picture.height, vec4(0));
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            vec4 sum(0);
            for (int k = std::max(0, y - Blur); k <= std::min(picture.height - 1, y + Blur); ++k) {
                const int half = int(std::sqrt(float(Blur * Blur - (k - y) * (k - y))) + .5f);
                for (int i = std::max(0, x - half); i <= std::min(picture.width - 1, x + half); ++i)
                    sum += picture.pixels[size_t(k) * picture.width + i];
            }
            soft.at(x, y) = sum / sum.a;
        }
    }
    return soft;
}

}  // namespace

Texture paintScene(const Json& plan) {
    using Build = void (*)(Photo&, Dice&);
    static const std::map<std::string, Build> places{{"gallery", gallery},
                                                     {"hangar", hangar},
                                                     {"depot", depot},
                                                     {"lookout", lookout},
                                                     {"workshop", workshop}};
    Photo photo;
    photo.eye = {0, 0, 1.9f};
    photo.look = {10, 0, 1.9f};
    photo.degrees = 46;
    photo.shift = {0, .05f};
    photo.sky = [](vec3) { return vec3(.015f, .02f, .025f); };
    Dice dice(5);
    places.at(plan["place"].text())(photo, dice);

    const glm::ivec2 size(Units * Density);
    Texture picture = outOfFocus(photo.take(size.x, size.y, Rays));
    for (vec4& pixel : picture.pixels) pixel *= Exposure;
    develop(picture);
    const float middle = float(plan["middle"].number());
    const vec3 night = rgb(0x0B0E10);  // as dark as the panels' wells, and no darker
    for (size_t i = 0; i < picture.pixels.size(); ++i) {
        vec4& pixel = picture.pixels[i];
        const float light = glm::dot(vec3(pixel), vec3(.3f, .55f, .15f)), bright = light / Lightest;
        // A little noise, or so dark a picture would show where one shade ends and the next begins.
        const float noise = (dice() + dice() - 1) / 255;
        const vec3 color =
            glm::mix(vec3(pixel), Gunmetal * light, Grey) / std::pow(1 + std::pow(bright, 4.f), .25f);
        pixel = vec4(night + color * lightAt(vec2(i % size.x, i / size.x) / Density, middle) + noise, 1);
    }
    return picture;
}
