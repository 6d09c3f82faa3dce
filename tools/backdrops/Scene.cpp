#include "Scene.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>

#include "Photo.h"
#include "tools/models/Dice.h"
#include "tools/models/Film.h"
#include "tools/models/TankShape.h"

// Rooms in metres: x is away from who looks, y to the left and z up from the floor. A list covers the middle
// of the picture, so the light comes from where a page leaves room: from the sides and from above. Shapes are
// large and few, since no lens could make anything quiet of many small ones.

namespace {

constexpr vec2 Units{1480, 800};  // of the widest screen
constexpr float Density = .5f;    // pixels of a unit; nothing in it is sharp
constexpr int Rays = 8;           // a pixel; the blur joins those of many
constexpr int Blur = 8;           // pixels
constexpr float Exposure = .27f;
constexpr float Lightest = .44f;  // even a lamp, for words may stand on it

// What is brighter than white shines by itself.
const Paint concrete{rgb(0x3E4144), .55f}, steel{rgb(0x43525C), .2f}, rib{rgb(0x2E3A42), .2f},
    iron{rgb(0x2A2F33), .4f}, cloth{rgb(0x7C3A2E)}, hem{rgb(0xB98A3C)}, wood{rgb(0x463626), .5f},
    parquet{rgb(0x483524), .9f}, plaster{rgb(0x6E5C40)}, gold{rgb(0xD2A44C), 1}, teal{rgb(0x3A5A6C)},
    tile{rgb(0x34505A), .7f}, olive{rgb(0x5E6140)}, timber{rgb(0x8A7250)}, slate{rgb(0x46606E)},
    rail{rgb(0x3C5468), .3f}, earth{rgb(0x4C4A34)}, water{rgb(0x202A38), 1}, evening{vec3(1.9f, .74f, .22f)},
    candle{vec3(2.6f, 1.75f, .8f)}, moon{vec3(.3f, .78f, 1.02f)}, cold{vec3(1.9f, 2.7f, 3.3f)};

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

// A lamp under its shade.
void hang(Solid& s, vec3 at, const Paint& light) {
    s.turn({{0, .6f}, {.35f, .18f}, {.45f, .08f}}, at, 2, iron, 18);
    s.turn({{-.04f, .54f}, {-.01f, .54f}}, at, 2, light, 18);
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

// The evening falls through a side gate on the legion's banners.
void hangar(Photo& photo, Dice&) {
    constexpr float Half = 11, High = 9;
    Solid s, banner;
    room(s, Half, High, 38, steel, concrete);
    for (float x = 6.5f; x < 38; x += 5.5f) {
        s.box({x, x + .5f}, {-Half, Half}, {High - .9f, High}, iron, 0);
        for (const float side : {-Half, Half - .5f})
            s.box({x, x + .5f}, {side, side + .5f}, {0, High}, iron, 0);
    }
    s.box({12, 23}, {Half - .08f, Half}, {.1f, 5.6f}, evening, 0);
    banner.box({0, .06f}, {-1.4f, 1.4f}, {-5.6f, 0}, cloth, 0);
    banner.box({-.02f, .08f}, {-1.4f, 1.4f}, {-5.6f, -5.1f}, hem, 0);
    s.put(banner, {17.6f, -8.9f, 7.6f}, -.6f);
    s.put(banner, {25, -7.4f, 7.4f}, -.4f, .9f);
    s.put(banner, {31, 6, 7.8f}, .2f, .9f);
    photo.add(s, mat4(1), plain);
    addTank(photo, {13.5f, -5.4f, 0}, 150);
    photo.lamps = {{{13, Half - 1, 3.8f}, 1.6f, vec3(3.4f, 1.8f, .85f)},
                   {{27, -4, High - 2.4f}, 1.5f, vec3(.5f, .8f, 1.15f)}};
    photo.haze = vec3(.10f, .11f, .13f);
    photo.clear = 60;
}

// Cups in lit niches, each unlike the next.
void gallery(Photo& photo, Dice& dice) {
    constexpr float Half = 5, High = 5;
    // A cup, a ball on its stand and a spire.
    const Solid::Side prizes[]{
        {{0, .24}, {.1f, .24}, {.16f, .06}, {.4f, .05}, {.5f, .22}, {.8f, .36}, {1, .4}, {.98f, .3}},
        {{0, .3}, {.2f, .24}, {.3f, .08}, {.36f, .2}, {.5f, .31}, {.68f, .34}, {.86f, .25}, {.98f, .02}},
        {{0, .3}, {.16f, .3}, {.2f, .2}, {.9f, .1}, {1.25f, .01}}};
    Solid s;
    room(s, Half, High, 22, wood, parquet);
    for (const int side : {1, -1}) {
        for (int i = 0; i < 4; ++i) {
            const float x = 4.4f + 4.3f * i, wide = 1.3f, y = side * Half, in = -side * .5f;
            s.box({x - wide - .4f, x - wide}, {y, y + in}, {0, High}, wood, .05f);
            s.box({x + wide, x + wide + .4f}, {y, y + in}, {0, High}, wood, .05f);
            s.box({x - wide, x + wide}, {y, y + in * .3f}, {.9f, 3.8f}, plaster, 0);
            s.box({x - wide, x + wide}, {y, y + in}, {3.8f, High}, wood, 0);
            s.box({x - wide, x + wide}, {y, y + in * 1.6f}, {0, .9f}, wood, .05f);
            Solid prize;
            prize.turn(prizes[(i + (side < 0)) % 3], vec3(0), 2, gold, 18);
            s.put(prize, {x, y + in, .9f}, 0, dice(1.6f, 2));
            photo.lamps.push_back(
                {{x, y + in * 2, 3.4f}, .3f, vec3(.44f, .33f, .19f) * (side > 0 ? 1.f : .45f)});
        }
    }
    for (const float y : {-Half + .8f, Half - .8f})
        s.box({3, 21}, {y - .03f, y + .03f}, {High - .05f, High - .02f}, candle, 0);
    photo.add(s, mat4(1), plain);
    photo.lamps.push_back({{14, 0, High - .5f}, .8f, vec3(.7f, .52f, .31f)});
    photo.haze = vec3(.12f, .085f, .05f);
    photo.clear = 40;
}

// Lamps hang over an aisle between high racks, and the far end is lit.
void aisle(Photo& photo, Dice& dice) {
    constexpr float Half = 3, High = 9, Deep = 46;
    Solid s;
    room(s, 12, High, Deep, slate, concrete);
    const Paint* const goods[]{&olive, &timber, &slate, &slate, &iron};
    for (const int side : {1, -1}) {
        for (float x = 1; x < Deep - 8; x += 3.4f) {
            s.box({x - .08f, x + .08f}, {side * Half, side * (Half + .16f)}, {0, 7.2f}, rail, 0);
            for (const float z : {.1f, 2.4f, 4.7f}) {
                s.box({x, x + 3.4f}, {side * Half, side * (Half + .1f)}, {z, z + .18f}, rail, 0);
                if (dice() < .14f) continue;
                const float high = dice(1.2f, 1.95f), deep = dice(.1f, .4f);
                s.box({x + .2f, x + dice(2.2f, 3.2f)}, {side * (Half + deep), side * (Half + 2)},
                      {z + .18f, z + .18f + high}, *goods[int(dice(0, 4.99f))], .05f);
            }
        }
    }
    for (const float x : {9.f, 17.f, 25.f, 33.f}) {
        hang(s, {x, 0, 6.2f}, cold);
        photo.lamps.push_back({{x, 0, 5.9f}, .4f, vec3(.34f, .46f, .58f)});
    }
    s.box({Deep - .2f, Deep}, {-3, 3}, {0, 5}, moon, 0);
    photo.lamps.push_back({{6.4f, 1.9f, 3.6f}, .3f, vec3(.5f, .3f, .13f)});
    photo.add(s, mat4(1), plain);
    photo.haze = vec3(.12f, .2f, .28f);
    photo.clear = 30;
}

// The land after sunset, seen between the posts of a tower.
void lookout(Photo& photo, Dice& dice) {
    const vec3 sun = glm::normalize(vec3(1, -.46f, .03f));
    photo.sky = [sun](vec3 way) {
        const float up = std::max(0.f, way.z), near = std::max(0.f, glm::dot(way, sun));
        const vec3 low = glm::mix(vec3(.3f, .15f, .26f), vec3(1.3f, .42f, .15f), std::pow(near, 7.f));
        return glm::mix(low, vec3(.075f, .07f, .17f), 1 - std::exp(-up * 7)) +
               vec3(1.1f, .45f, .14f) * std::pow(near, 90.f);
    };
    Solid land, tower;
    for (int i = 0; i < 34; ++i) {
        const float far = 130 + 12 * i, y = dice(-1, 1) * far;
        land.turn({{0, 30 + .1f * far}, {dice(1, 3) + .018f * far, 20}, {dice(3, 6) + .03f * far, 4}},
                  {far, y, -16}, 2, earth, 14);
    }
    land.box({-5, 600}, {-600, 600}, {-16.1f, -16}, earth, 0);
    land.box({30, 130}, {-100, 30}, {-16, -15.9f}, water, 0);
    photo.add(land, mat4(1), plain);
    for (const float y : {3.2f, -3.4f}) tower.box({4.5f, 4.8f}, {y - .16f, y + .16f}, {-2, 4}, wood, .03f);
    tower.box({4.4f, 4.9f}, {-9, 9}, {-.5f, -.3f}, wood, .03f);
    tower.box({4.4f, 4.9f}, {-9, 9}, {3.1f, 4}, wood, .03f);
    photo.add(tower, mat4(1), plain);
    photo.shift = {0, -.24f};
    photo.haze = vec3(.34f, .17f, .2f);
    photo.clear = 260;
    photo.lamps = {{sun * 500.f + vec3(0, 0, 30), 20, vec3(.8f, .36f, .16f)}};
}

// One lamp over the bench, and a tank that waits for the morning.
void workshop(Photo& photo, Dice&) {
    constexpr float Half = 7.5f, High = 7.6f, Deep = 18;
    Solid s;
    room(s, Half, High, Deep, teal, tile);
    for (float z = 3.6f; z < 5.4f; z += .45f)  // a window behind its blind
        s.box({Deep - .05f, Deep}, {-6, -3}, {z, z + .16f}, moon, 0);
    s.box({4, 15}, {Half, Half - 1.5f}, {.85f, 1}, timber, .02f);
    s.box({4.2f, 14.8f}, {Half, Half - 1.3f}, {0, .85f}, rib, .02f);
    s.box({9.6f, 10.8f}, {Half - .2f, Half - 1}, {1, 1.7f}, olive, .05f);
    s.box({12.6f, 14.4f}, {Half - .2f, Half - .9f}, {1, 2.4f}, rib, .05f);
    s.box({11, 15}, {-Half, -Half + .9f}, {0, 2.5f}, rib, .05f);
    const vec3 lamp(11.4f, Half - 1.5f, 3.7f);
    hang(s, lamp, candle);
    photo.add(s, mat4(1), plain);
    addTank(photo, {12.4f, -2.2f, 0}, 205);
    photo.lamps = {{lamp - vec3(0, 0, .3f), .3f, vec3(1.7f, 1.1f, .5f)},
                   {{Deep - 1.5f, -4.5f, 4.5f}, 1.2f, vec3(.2f, .38f, .44f)}};
    photo.haze = vec3(.04f, .1f, .11f);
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
                                                     {"aisle", aisle},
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
    const vec3 night = rgb(0x0B0E10);  // as dark as the panels' wells, and no darker
    for (vec4& pixel : picture.pixels) {
        const float bright = glm::dot(vec3(pixel), vec3(.3f, .55f, .15f)) / Lightest;
        // A little noise, or so dark a picture would show where one shade ends and the next begins.
        const float noise = (dice() + dice() - 1) / 255;
        pixel = vec4(night + vec3(pixel) / std::pow(1 + std::pow(bright, 4.f), .25f) + noise, 1);
    }
    return picture;
}
