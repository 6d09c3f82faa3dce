#include "Stage.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/noise.hpp>

#include "tools/backdrops/Photo.h"
#include "tools/models/Dice.h"
#include "tools/models/Film.h"
#include "tools/models/Hangar.h"
#include "tools/models/TankShape.h"

// The camera circles the tank at up to 20 m and mostly looks down on it, so it sees the lowest four metres of
// the walls behind. They stand nearer than that: from outside one looks through them. Each is one photo, in
// which x is away from who looks, y to the left and z up, from the middle of the wall's foot.

namespace {

constexpr float Half = 11, High = 11;   // metres
constexpr int Wide = 1024, Tall = 512;  // pixels of a photo

// Where photos are taken from: near and low, so that what lies behind a wall seems far away.
constexpr float Away = 15, Eye = 2.7f;

// The tanks' left headlight, which all of them have in the same place.
constexpr vec3 Headlight{1.22f, 1.38f, 2.93f};

const Paint sheeting{rgb(0x37525E), .1f}, seam{rgb(0x22323A), .1f}, pillar{rgb(0x4C5E66), .2f},
    plinth{rgb(0x3A474C), .1f}, dark{rgb(0x14191C), .1f}, yellow{rgb(0xA87A2A), .2f},
    leaf{rgb(0x486370), .2f}, orange{rgb(0x8A5026), .1f}, steel{rgb(0x6B777C), .4f}, bulb{vec3(22, 14, 6.5f)},
    pane{vec3(.19f, .3f, .38f)}, outside{vec3(2)};

struct Light {
    float x, y, z, power = 1;
};
struct Sun {
    vec3 at, color;
    float beam = 0;
};
struct Scenery {
    Solid solid;
    std::vector<Light> lamps;
    std::vector<mat4> tanks;
    std::vector<Sun> suns;
};

void strut(Solid& s, vec3 from, vec3 to, float half, const Paint& paint) {
    const vec3 way = glm::normalize(to - from),
               side = half * glm::normalize(glm::cross(way, vec3(.3f, .5f, .8f))), up = glm::cross(way, side);
    const auto ring = [&](vec3 at) {
        return std::vector{at + side + up, at - side + up, at - side - up, at + side - up};
    };
    s.loft({ring(from), ring(to)}, paint);
}

void post(Solid& s, float x, float y) {
    s.box({x - .5f, x}, {y - .28f, y + .28f}, {0, High}, pillar, .05f);
    s.box({x - .56f, x}, {y - .36f, y + .36f}, {0, .55f}, orange, .05f);
}

// Steel sheets between columns, and a girder.
void wall(Solid& s, float x, float from, float to) {
    for (float y = from; y < to - .01f; y += .55f) {
        s.box({x, x + .3f}, {y, y + .43f}, {0, High}, sheeting, .05f);
        s.box({x + .1f, x + .3f}, {y + .4f, y + .56f}, {0, High}, seam, 0);
    }
    s.box({x - .12f, x}, {from, to}, {0, .8f}, plinth, .04f);
    s.box({x - .35f, x}, {from, to}, {5.6f, 6}, pillar, .05f);
}

// The hall goes on behind the wall, with a lamp on each side under every girder.
constexpr float Aisle = 8.2f, Bay = 5.5f, Girder = 6.8f, Lamp = 4.4f;
void aisle(Scenery& view, int bays) {
    Solid& s = view.solid;
    wall(s, 0, -60, -Aisle);
    wall(s, 0, Aisle, 60);
    for (int i = 0; i <= bays; ++i) {
        const float x = Bay * i;
        for (const float side : {-Aisle, Aisle}) post(s, x, side);
        if (i == 0) continue;
        for (const float z : {Girder, Girder + 1.3f})
            s.box({x - .12f, x + .12f}, {-Aisle, Aisle}, {z, z + .2f}, pillar, 0);
        for (float y = -Aisle; y < Aisle - .1f; y += Aisle / 4) {
            strut(s, {x, y, Girder + .1f}, {x, y + Aisle / 8, Girder + 1.4f}, .07f, pillar);
            strut(s, {x, y + Aisle / 8, Girder + 1.4f}, {x, y + Aisle / 4, Girder + .1f}, .07f, pillar);
        }
        for (const float y : {-4.6f, 4.6f}) view.lamps.push_back({x, y, Lamp});
    }
    for (const float side : {-1.f, 1.f})
        s.box({0, bays * Bay}, {side * Aisle, side * (Aisle + .3f)}, {0, High}, sheeting, 0);
    s.box({0, bays * Bay}, {-Aisle, Aisle}, {8.4f, 8.6f}, sheeting, 0);
    s.box({0, .2f}, {-Aisle, Aisle}, {8.4f, High}, sheeting, 0);
}

void lampShade(Solid& s, const Light& lamp) {
    s.turn({{0, .62}, {.3, .2}, {.42, .08}}, {lamp.x, lamp.y, lamp.z}, 2, dark, 14);
    s.turn({{-.06, .3}, {.02, .5}}, {lamp.x, lamp.y, lamp.z}, 2, bulb, 14);
    s.box({lamp.x - .03f, lamp.x + .03f}, {lamp.y - .03f, lamp.y + .03f}, {lamp.z + .4f, High}, dark, 0);
}

mat4 parked(float x, float y, float degrees) {
    return glm::rotate(glm::translate(mat4(1), {x, y, 0}), glm::radians(degrees), vec3(0, 0, 1));
}

// --- The four walls ---

// At the end of the aisle the evening.
constexpr float GateAt = Bay, GateWide = 6.6f, GateHigh = 6.7f;
Scenery gate() {
    Scenery view;
    aisle(view, 1);
    view.lamps = {{3, -7.3f, 5.2f, 2}, {3, 7.3f, 5.2f, 2}};
    Solid& s = view.solid;
    for (const float side : {-1.f, 1.f})
        s.box({GateAt, GateAt + .3f}, {side * GateWide, side * Aisle}, {0, High}, leaf, 0);
    s.box({GateAt, GateAt + .3f}, {-GateWide, GateWide}, {GateHigh, High}, leaf, 0);
    s.box({GateAt + 8, GateAt + 8.1f}, {-24, 24}, {-4, 14}, outside, 0);
    s.box({GateAt, GateAt + 8}, {-14, 14}, {-.1f, .01f}, dark, 0);
    // The second is the lamp beside the doors, which shines round the corner.
    view.suns = {{{GateAt + 7.6f, 3, 3.9f}, {80, 40, 17}, .0025f}, {{-1.6f, -10.2f, 4.2f}, {4, 7.5f, 10}}};
    return view;
}

// Tall ones, each of three by three panes.
void windows(Solid& s, float x, std::initializer_list<float> places) {
    for (const float y : places) {
        s.box({x - .16f, x}, {y - 2.1f, y + 2.1f}, {1.5f, 5.1f}, dark, 0);
        for (int i = 0; i < 3; ++i) {
            for (const float z : {1.65f, 2.8f, 3.95f})
                s.box({x - .2f, x}, {y - 1.95f + 1.32f * i, y - .7f + 1.32f * i}, {z, z + 1}, pane, 0);
        }
    }
}

// An engine hangs on it before the last blue of the day.
Scenery crane() {
    Scenery view;
    aisle(view, 3);
    Solid& s = view.solid;
    constexpr float At = 4, End = 3 * Bay;
    wall(s, End, -Aisle, Aisle);
    windows(s, End, {-5.4f, 0, 5.4f});
    view.suns = {{{End - 1, 0, 4}, {14, 20, 24}}, {{1, 0, 6}, {17, 24, 29}}};
    for (const float side : {-1.f, 1.f}) {
        for (const float x : {At - .7f, At + .7f})
            strut(s, {x, side * 5.6f, 0}, {At, side * 4.6f, 3.7f}, .16f, yellow);
    }
    s.box({At - .35f, At + .35f}, {-5.4f, 5.4f}, {3.6f, 4.1f}, yellow, .05f);
    s.box({At - .4f, At + .4f}, {-.6f, .6f}, {3, 3.6f}, dark, .05f);
    s.box({At - .03f, At + .03f}, {-.03f, .03f}, {2, 3}, dark, 0);
    // An engine on its hook.
    s.box({At - .5f, At + .5f}, {-1.1f, 1.1f}, {1, 1.9f}, steel, .14f);
    for (const float y : {-.8f, -.3f, .2f, .7f})
        s.box({At - .6f, At + .6f}, {y, y + .25f}, {1.5f, 2.1f}, dark, .05f);
    view.tanks = {parked(12, -4.2f, 200), parked(12, 4.2f, 160)};
    return view;
}

// Two leaves at its end are closed for the night.
Scenery doors() {
    Scenery view;
    aisle(view, 2);
    Solid& s = view.solid;
    constexpr float End = 2 * Bay;
    for (const float side : {-1.f, 1.f}) {
        s.box({End - .1f, End + .1f}, {side * .06f, side * Aisle}, {0, High}, leaf, .05f);
        for (const float z : {0.f, 2.4f, 4.8f})
            s.box({End - .3f, End}, {side * .06f, side * Aisle}, {z, z + .24f}, pillar, .04f);
        for (const float y : {.06f, 4.f, 7.9f})
            s.box({End - .3f, End}, {side * y, side * (y + .26f)}, {0, High}, pillar, .04f);
    }
    s.box({End - .34f, End}, {-Aisle, Aisle}, {.3f, .7f}, yellow, .02f);
    // A cool lamp hangs on the sheets beside them.
    s.box({-.3f, 0}, {9, 10.4f}, {4.3f, 4.5f}, pane, 0);
    view.suns = {
        {{1, 0, 6}, {17, 24, 29}}, {{-1.2f, 9.7f, 4.2f}, {8, 12, 15}}, {{1, 4.6f, 4.5f}, {11, 16, 19}}};
    return view;
}

// Two others wait under them.
Scenery sideWindows() {
    Scenery view;
    Solid& s = view.solid;
    wall(s, 0, -Half, Half);
    windows(s, 0, {-7.7f, -2.57f, 2.57f, 7.7f});
    for (const float y : {-5.1f, 0.f, 5.1f}) post(s, 0, y);
    view.tanks = {parked(-1.6f, 5, 90), parked(-1.6f, -5.4f, 90)};
    view.lamps = {{-2.4f, 5, 4.9f}, {-2.4f, -5.4f, 4.9f}};
    return view;
}

// How much of a line from a to b, so thick, lies over a place.
float inked(vec2 at, vec2 a, vec2 b, float half) {
    const vec2 way = b - a;
    const float along = std::clamp(glm::dot(at - a, way) / glm::dot(way, way), 0.f, 1.f);
    return glm::smoothstep(.02f, -.02f, glm::distance(at, a + way * along) - half);
}

// A tower keeps watch over the wire, and a mast stands on the other side.
float outpost(vec2 at) {
    constexpr vec2 Tower(5.9f, 1.5f), Mast(-7.4f, 1.5f);
    float ink = 0;
    const auto draw = [&](vec2 from, vec2 a, vec2 b, float half) {
        ink = std::max(ink, inked(at, from + a, from + b, half));
    };
    for (const float side : {-1.f, 1.f}) {
        draw(Tower, {side * .55f, 0}, {side * .36f, 2.2f}, .05f);
        for (int i = 0; i < 3; ++i)
            draw(Tower, {side * (.55f - .06f * i), .73f * i}, {-side * (.49f - .06f * i), .73f * (i + 1)},
                 .02f);
        draw(Tower, {side * .48f, 2.2f}, {side * .48f, 3}, .04f);
        draw(Mast, {side * .2f, 0}, {0, 3.9f}, .025f);
    }
    draw(Tower, {-.55f, 2.25f}, {.55f, 2.25f}, .05f);
    draw(Tower, {-.42f, 2.48f}, {.42f, 2.48f}, .17f);
    draw(Tower, {-.6f, 3.08f}, {.6f, 3.08f}, .06f);
    draw(Tower, {-.2f, 3.2f}, {.2f, 3.2f}, .07f);
    for (float up = .3f; up < 3.6f; up += .4f)
        draw(Mast, {-.2f * (1 - up / 3.9f), up}, {.2f * (1 - up / 3.9f), up + .3f}, .012f);
    const float post = at.x - 1.5f * std::round(at.x / 1.5f);
    ink = std::max(ink, inked({post, at.y}, {0, 1.4f}, {0, 2.25f}, .035f));
    for (const float wire : {1.75f, 1.95f, 2.15f})
        ink = std::max(ink, .6f * inked(at, {-30, wire}, {30, wire}, .005f));
    return ink;
}

// Ridges in the haze of the last light, each paler than the one before it, and wet ground.
vec3 evening(float y, float z) {
    constexpr vec2 Sun(3, 3.5f);
    const float near = glm::length((vec2(y, z) - Sun) * vec2(.55f, 1));
    const vec3 glow = vec3(3.4f, 1.6f, .55f) * std::exp(-.7f * near * near) +
                      vec3(9, 5.5f, 2.8f) * std::exp(-14 * near * near);
    vec3 color = glm::mix(vec3(1.7f, .68f, .24f), vec3(.08f, .17f, .28f), glm::smoothstep(2.7f, 5.4f, z));
    // Long clouds, lit from below.
    const float cloud =
        glm::simplex(vec2(.08f * y + .25f * z, .9f * z)) + .35f * glm::simplex(vec2(.22f * y, 3.1f * z));
    color = glm::mix(color, vec3(.42f, .19f, .13f) + .25f * glow,
                     .8f * glm::smoothstep(.15f, .7f, cloud) * glm::smoothstep(3.3f, 4.4f, z));
    color += glow;
    const auto ridge = [&](float line, vec3 top) {
        const vec3 mist = glm::mix(vec3(.9f, .38f, .17f), top, glm::smoothstep(-.9f, 0.f, z - line));
        color =
            glm::mix(mist + .3f * glow * vec3(.8f, .6f, .5f), color, glm::smoothstep(-.03f, .03f, z - line));
    };
    ridge(3.05f + .34f * std::sin(.4f * y + 2) + .1f * std::sin(1.7f * y) + .05f * std::sin(4.1f * y),
          {.42f, .2f, .16f});
    ridge(2.5f + .3f * std::sin(.31f * y + 5) + .08f * std::sin(1.9f * y + 1) + .03f * std::sin(5.3f * y),
          {.17f, .1f, .1f});
    ridge(1.95f + .12f * std::sin(.5f * y + 3) + .05f * std::abs(std::sin(3.7f * y)) + .03f * std::sin(9 * y),
          {.05f, .04f, .045f});
    color = glm::mix(color, vec3(.03f, .028f, .032f) + .02f * glow, outpost({y, z}));
    // The sun's path lies on the wet yard.
    const float off = (y - Sun.x) / (.9f + .5f * (1.5f - z));
    const float path = std::exp(-off * off) * (.6f + .6f * glm::simplex(vec2(.7f * y, 11 * z)));
    const vec3 yard =
        glm::mix(vec3(.012f, .014f, .018f), vec3(.06f, .042f, .038f), glm::smoothstep(.3f, 1.5f, z)) +
        vec3(1.6f, .75f, .3f) * std::max(0.f, path) * glm::smoothstep(0.f, 1.2f, z);
    return .55f * glm::mix(yard, color, glm::smoothstep(1.45f, 1.52f, z));
}

Photo::Surface look(const Atlas::Spot& spot) {
    const vec3 color = spot.paint.color;
    if (&spot.paint == &outside) return {vec3(0), evening(spot.at.y, spot.at.z)};
    if (&spot.paint == &bulb || &spot.paint == &pane) return {vec3(.1f), color};
    return {linear(color * (spot.edge ? 1.2f : 1)), vec3(0), spot.paint.gloss};
}

void blur(Texture& picture, float reach) {
    const int far = std::ceil(2.5f * reach);
    for (const bool rows : {true, false}) {
        const Texture from = picture;
        for (int y = 0; y < picture.height; ++y) {
            for (int x = 0; x < picture.width; ++x) {
                vec4 sum(0);
                float weights = 0;
                for (int i = -far; i <= far; ++i) {
                    const int k =
                        std::clamp((rows ? x : y) + i, 0, (rows ? picture.width : picture.height) - 1);
                    const float weight = std::exp(-.5f * i * i / (reach * reach));
                    sum +=
                        weight * from.pixels[rows ? size_t(y) * from.width + k : size_t(k) * from.width + x];
                    weights += weight;
                }
                picture.at(x, y) = sum / weights;
            }
        }
    }
}

// How wet the floor is.
float wet(vec2 at) {
    return glm::smoothstep(-.1f, .5f, glm::simplex(.28f * at + 4.f) + .25f * glm::simplex(1.3f * at));
}

// What lies behind a wall, and the floor up to there. The photo looks at it already.
void furnish(Photo& photo, const Scenery& view) {
    photo.sky = [](vec3 way) { return vec3(.010f, .022f, .032f) * (1.2f + way.z); };
    photo.haze = vec3(.012f, .022f, .03f);
    photo.clear = 50;
    const auto light = [&](vec3 at, float radius, vec3 power, float cone) {
        photo.lamps.push_back({at, radius, power / glm::dot(at - photo.look, at - photo.look), cone});
    };
    Solid solid = view.solid;
    for (const Light& lamp : view.lamps) {
        lampShade(solid, lamp);
        light({lamp.x, lamp.y, lamp.z - .1f}, .2f, vec3(22, 13, 6) * lamp.power, 110);
        photo.lamps.back().beam = .009f;
    }
    for (const Sun& sun : view.suns) {
        light(sun.at, 1, sun.color, 360);
        photo.lamps.back().beam = sun.beam;
    }
    light({-18, 9, 7}, 3, vec3(11, 19, 26), 360);  // the evening fills the hall from the other side
    photo.add(solid, mat4(1), look);
    Solid floor;
    floor.sheet({40, 32}, 4, dark);
    photo.add(floor, mat4(1), [](const Atlas::Spot& spot) {
        const vec2 at = vec2(spot.at) + vec2(Half, 0);
        return Photo::Surface{.color = (.2f - .11f * wet(at)) * linear(hangarFloor(at, .03f)),
                              .mirror = .7f + .28f * wet(at)};
    });
}

// Linear.
Texture photograph(const Scenery& view, const TankShape& waiting) {
    Photo photo;
    photo.eye = {-Away, 0, Eye};
    photo.look = {0, 0, Eye};
    photo.degrees = 2 * glm::degrees(std::atan(High / 2 / Away));
    photo.shift = {0, (High / 2 - Eye) / High};
    furnish(photo, view);
    const Photo::Look paint = [&waiting](const Atlas::Spot& spot) {
        return Photo::Surface{linear(glm::min(waiting.color(spot), vec3(1))), vec3(0), spot.paint.gloss};
    };
    for (const mat4& place : view.tanks) {
        photo.add(waiting.body, place, paint);
        photo.add(waiting.upper, place, paint);
    }
    Texture picture = photo.take(Wide, Tall, 6);
    // At its foot it melts into the floor, on which no lamp shines there.
    for (int y = 0; y < Tall; ++y) {
        const float light = glm::mix(.6f, 1.f, glm::smoothstep(0.f, 1.6f, High - (y + .5f) * High / Tall));
        for (int x = 0; x < Wide; ++x) picture.at(x, y) *= vec4(vec3(light), 1);
    }
    blur(picture, .6f);
    return picture;
}

// Where a tank stands on its card. Linear.
Texture cardPhoto() {
    Photo photo;
    photo.eye = {-Half - 14, 0, 3.2f};
    photo.look = {-Half, 0, 2.35f};
    photo.degrees = 13;
    addStage(photo, false);
    photo.lamps.push_back({{-Half, 0, 7}, .5f, vec3(1.6f, 1.2f, .8f), 80});
    Texture picture = photo.take(288, 170, 16);
    blur(picture, 2);
    return picture;
}

// --- The floor ---

// The four walls one after the other, clockwise as seen from above.
vec3 outwards(int wall) {
    const float turn = wall * glm::half_pi<float>();
    return {std::sin(turn), 0, std::cos(turn)};
}
vec3 rightOf(vec3 out) { return {out.z, 0, -out.x}; }

// Linear. `at` is as in the game: x is to the right and y forward, seen from above.
vec3 floorLight(vec2 at, const std::array<Scenery, 4>& views, vec3 lamp) {
    const float away = glm::length(at * vec2(1, .85f));
    const float inside = glm::smoothstep(Half + 2, Half - 1, std::max(std::abs(at.x), std::abs(at.y)));
    vec3 sum = vec3(.022f, .05f, .07f) * (.3f + .7f * inside);
    sum +=
        vec3(.62f, .6f, .58f) * (glm::smoothstep(6.5f, 1.5f, away) + .08f * glm::smoothstep(11.f, 4.f, away));
    const float ahead = at.y - Headlight.z, beside = (std::abs(at.x) - Headlight.x) / (.35f + .2f * ahead);
    sum += lamp * .5f * std::exp(-beside * beside - .3f * ahead) * glm::smoothstep(.6f, 2.2f, ahead);
    for (int i = 0; i < 4; ++i) {
        const vec3 out = outwards(i), right = rightOf(out);
        const float near = Half - at.x * out.x - at.y * out.z, side = -at.x * right.x - at.y * right.z;
        if (near < 0) continue;
        for (const Light& light : views[i].lamps) {
            const vec2 off(near + light.x, side - light.y);
            sum += lamp * light.power * .55f * std::exp(-.3f * glm::dot(off, off));
        }
        if (i == 2) {  // the evening, low through the gate
            const float soft = .5f + .2f * near;
            const float wide = glm::smoothstep(4.4f + soft, 4.4f - soft, std::abs(side));
            sum += wide * glm::smoothstep(0.f, 2.5f, near) * std::exp(-.16f * near) * vec3(.8f, .46f, .24f);
        }
    }
    return sum;
}

// Seen from above, so that a row is a step forward.
Texture floorPicture(float half, int size, const std::array<Scenery, 4>& views, vec3 lamp) {
    Texture picture(size, size);
    const float pixel = 2 * half / size;
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const vec2 at = (vec2(x, y) + .5f) * pixel - half, plan(at.y, -at.x);
            // Away from the tank it is out of focus.
            const float soft = 1.5f * pixel + .05f * std::max(0.f, glm::length(at) - 6);
            const vec3 color = hangarFloor(plan, soft) * underTank(plan);
            const vec3 light =
                glm::mix(vec3(3.4f), vec3(2.3f, 2.4f, 2.5f), wet(plan)) * floorLight(at, views, lamp);
            picture.at(x, y) = vec4(film(linear(color) * light), 1);
        }
    }
    return picture;
}

// --- The model ---

void addQuad(ModelFile::Mesh& mesh, const std::array<vec3, 4>& corners, vec3 normal, vec2 low, vec2 high) {
    const uint16_t first = mesh.vertices.size();
    const vec2 uv[]{low, {high.x, low.y}, high, {low.x, high.y}};
    for (int i = 0; i < 4; ++i) mesh.vertices.push_back({corners[i], normal, uv[i], vec2(0)});
    for (const int corner : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + corner);
}

ModelFile::Mesh ground(const char* name, float half, float high) {
    ModelFile::Mesh mesh{name};
    addQuad(mesh, {vec3(-half, high, -half), {half, high, -half}, {half, high, half}, {-half, high, half}},
            {0, 1, 0}, vec2(0), vec2(1));
    return mesh;
}

// The haze in which one sees the tank's own lamp shine, and the dust in it, from -7 to 7 and up to 9 m.
Texture cone() {
    constexpr int Size = 512;
    Texture picture(Size, Size);
    std::vector<vec3> dust(260);  // where, and how large
    Dice dice{5};
    for (vec3& mote : dust) mote = {dice(-6.f, 6.f), dice(.6f, 8.5f), dice(.012f, .04f)};
    for (int y = 0; y < Size; ++y) {
        for (int x = 0; x < Size; ++x) {
            const vec2 at(14 * (x + .5f) / Size - 7, 9 * (y + .5f) / Size);
            const float half = .3f + .66f * (9 - at.y), high = at.y / 9;
            float shining = .02f + .24f * high * high;
            for (const vec3& mote : dust)
                shining += .25f * glm::smoothstep(1.f, 0.f, glm::distance(at, vec2(mote)) / mote.z);
            picture.at(x, y) = vec4(1, .78f, .52f, .1f) * glm::smoothstep(1.f, .5f, std::abs(at.x / half)) *
                               shining * glm::smoothstep(.2f, 2.8f, at.y);
        }
    }
    return picture;
}

Texture flare() {
    constexpr int Size = 64;
    Texture picture(Size, Size);
    for (int y = 0; y < Size; ++y) {
        for (int x = 0; x < Size; ++x) {
            const vec2 at = (vec2(x, y) + .5f) * 2.f / float(Size) - 1.f;
            const float away = glm::length(at), edge = glm::smoothstep(1.f, .3f, away);
            const float streak = std::exp(-500 * at.y * at.y) * .22f;
            picture.at(x, y) = vec4(vec3(1, .93f, .78f) * (1.5f * std::exp(-160 * away * away)) +
                                        vec3(1, .82f, .55f) * (edge * (.13f / (away + .12f) - .06f + streak)),
                                    0);
        }
    }
    return picture;
}

}  // namespace

void addStage(Photo& photo, bool workshop) { furnish(photo, workshop ? crane() : gate()); }

void makeStage(const std::string& name, const Json& plan, const Ship& ship) {
    constexpr float Mirrored = 4.4f;  // metres of a wall that the floor still shows
    constexpr float Farthest = 26;
    const std::array views{crane(), sideWindows(), gate(), doors()};
    const TankShape waiting(plan["waiting"]);
    const vec3 lamp = linear(rgb(std::stoul(plan["lamp"].text(), nullptr, 16)));

    Texture walls(2 * Wide, 2 * Tall), gleams(Wide, Tall);
    ModelFile::Mesh room{"walls"}, gleam{"gleam"}, light{"cone"}, lamps{"flare"};
    for (int i = 0; i < 4; ++i) {
        const vec2 corner(i % 2, i / 2);
        Texture picture = photograph(views[i], waiting);
        Texture soft = picture;
        develop(picture);
        for (int y = 0; y < Tall; ++y)
            std::copy_n(&picture.at(0, y), Wide, &walls.at(corner.x * Wide, corner.y * Tall + y));
        // What the floor shows of it is drawn out, and gone where it would be high.
        blur(soft, 5);
        develop(soft);
        soft = soft.reduced();
        for (int y = 0; y < soft.height; ++y) {
            const float high = High * (1 - (y + .5f) / soft.height);
            const float share = .7f * glm::smoothstep(Mirrored, .8f, high) * glm::smoothstep(0.f, .8f, high);
            for (int x = 0; x < soft.width; ++x)
                gleams.at(corner.x * soft.width + x, corner.y * soft.height + y) =
                    vec4(vec3(soft.at(x, y)), .5f) * share;
        }

        const vec3 out = outwards(i), left = out * Half - rightOf(out) * Half,
                   right = out * Half + rightOf(out) * Half, up(0, 1, 0);
        const vec2 inset = .5f / vec2(Wide, Tall);  // half a pixel of the neighbour stays out
        const vec2 low = (corner + vec2(0, 1) + vec2(1, -1) * inset) / 2.f,
                   high = (corner + vec2(1, 0) + vec2(-1, 1) * inset) / 2.f;
        addQuad(room, {left, right, right + up * High, left + up * High}, -out, low, high);
        const float part = glm::mix(low.y, high.y, Mirrored / High);
        addQuad(gleam, {left - up * Mirrored, right - up * Mirrored, right, left}, -out, {low.x, part},
                {high.x, low.y});
    }
    addQuad(light, {vec3(-7, 0, 3.6f), {7, 0, 3.6f}, {7, 9, 3.6f}, {-7, 9, 3.6f}}, {0, 0, -1}, vec2(0),
            vec2(1));
    for (const float side : {-1.f, 1.f}) {
        const vec3 at = Headlight * vec3(side, 1, 1);
        addQuad(lamps, {at, at, at, at}, {0, 0, 1}, vec2(0), vec2(1));
    }
    light.culling = lamps.culling = QXChunk::TRIANGLE_CULLING_NONE;

    const std::string models = "assets/model/scene/" + name + "/",
                      textures = "assets/texture/scene/" + name + "/";
    ModelFile model;
    const auto add = [&](ModelFile::Mesh mesh, const Texture& texture, bool alpha = false) {
        mesh.material = model.materials.size();
        model.materials.push_back({mesh.name, {{QXChunk::HIERARCHY_DIFFUSE, mesh.name + ".png"}}});
        ship(textures + mesh.name + ".atf", texture.png(alpha));
        model.meshes.push_back(std::move(mesh));
    };
    add(room, walls);
    add(ground("floor", Farthest, -.02f), floorPicture(Farthest, 1024, views, lamp));
    add(ground("bay", 8, 0), floorPicture(8, 1024, views, lamp));
    add(gleam, gleams, true);
    add(light, cone(), true);
    add(lamps, flare(), true);
    const Texture card = cardPhoto();
    for (size_t i = 0; i < plan["tiers"].array().size(); ++i) {
        Texture picture = card;
        const vec3 light = linear(rgb(std::stoul(plan["tiers"][i].text(), nullptr, 16)));
        for (vec4& pixel : picture.pixels) pixel = vec4(vec3(pixel) * light, 1);
        develop(picture);
        ship("assets/ui2d/kit/Bay_" + std::to_string(i + 1) + ".png", picture.png());
    }
    ship(models + name + ".QXM", model.write());
    ship(models + name + ".xml",
         span("<map><fog colorR=\"11\" colorG=\"14\" colorB=\"16\" start=\"30\" distance=\"160\"/></map>\n"));
}
