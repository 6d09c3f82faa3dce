#include "Scene.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>

#include "Photo.h"
#include "tools/models/Dice.h"
#include "tools/models/Film.h"
#include "tools/models/Hangar.h"
#include "tools/models/TankShape.h"

// x is away from who looks, y to the left and z up, in metres. A plan has the camera, the lamps with the
// light that they give where it looks, the `air`, which shines from all round, and, where no words
// stand without a plate, how light it may get (`lightest`). Small things ask for less `blur`. `beside` is how
// light it may get beside a page's lists: behind them then lies nothing but the colours of the place.
//
// Of the picture's 1480 x 800 units a desktop shows the middle 1024 x 640, and a page of lists leaves little
// of that: 44 at each side, 32 below the top bar and some at the bottom; a phone shows up to 270 at each
// side. So what tells the place stands there. Its `head` is the part that heads a list, lit and in focus.

namespace {

constexpr vec2 Units{1480, 800};
constexpr float Density = 1;      // pixels of a unit
constexpr int Rays = 12;          // a pixel; what is out of focus needs no more
constexpr int Blur = 7;           // pixels; a plan with small things has less
constexpr float Lightest = .22f;  // of any colour; words stand on it without a plate
constexpr float Saturation = .85f;
constexpr vec2 Lists{271, 1209};  // between these a desktop's lists stand

// Where things have to be to stand at a place of the picture, for a camera that looks straight ahead.
struct Sight {
    explicit Sight(const Photo& photo)
        : away(photo.look.x - photo.eye.x),
          unit(2 * away * std::tan(glm::radians(photo.degrees) / 2) / Units.y) {}
    vec3 operator()(float x, float y, float beyond = 0) const {
        const vec2 off = (Units / 2.f - vec2(x, y)) * unit * (1 + beyond / away);
        return {beyond, off.x, off.y};
    }
    const float away, unit;  // metres to where it looks, and those of a unit there
};

// What is brighter than white shines by itself.
const Paint wood{rgb(0x5A3E28), .3f}, darkWood{rgb(0x35261B), .2f}, felt{rgb(0x2E3B33)},
    brass{rgb(0xD9A441), .9f}, gold{rgb(0xE2A83C), 1}, silver{rgb(0xB9C6CE), 1}, bronze{rgb(0xB0703A), 1},
    stone{rgb(0x1C2023), .6f}, iron{rgb(0x4A5358), .5f}, paleIron{rgb(0x8A9498), .7f},
    orange{rgb(0xC8641C), .2f}, olive{rgb(0x5E6140), .1f}, darkOlive{rgb(0x41452E), .1f},
    timber{rgb(0xA98A58)}, steel{rgb(0x4E6A7A), .2f}, red{rgb(0x9A2A1C), .2f}, rust{rgb(0x7A3B26), .2f},
    sand{rgb(0xB7A27A)}, board{rgb(0x2C3438)}, cloth{rgb(0x74241A)}, soil{rgb(0x6F6247)}, leaf{rgb(0x3F5226)},
    bark{rgb(0x3A2E24)}, ashlar{rgb(0x464440), .1f}, warm{vec3(9, 6.3f, 3.4f)}, pale{vec3(6, 6.2f, 6.4f)},
    fire{vec3(16, 7, 2)}, flame{vec3(1.6f, .6f, .1f)};

vec3 triple(const Json& at) { return {at[0].number(), at[1].number(), at[2].number()}; }

Photo::Surface plain(const Atlas::Spot& spot) {
    const vec3 color = spot.paint.color;
    if (std::max({color.x, color.y, color.z}) > 1) return {vec3(.5f), color};
    if (spot.paint.gloss == 1) {  // polished metal shows the room in stripes
        const float stripe = .5f + .5f * std::sin(3 * std::atan2(spot.normal.y, -spot.normal.x) + .9f);
        return {linear(color) * (.12f + 1.5f * stripe * stripe), linear(color) * .9f * std::pow(stripe, 14.f),
                1};
    }
    return {linear(color * (spot.edge ? 1.2f : 1)), vec3(0), spot.paint.gloss};
}

// A round bar from one end to the other.
void rod(Solid& s, vec3 a, vec3 b, float thick, const Paint& paint) {
    const vec3 way = glm::normalize(b - a), side = glm::normalize(glm::cross(way, vec3(1, 0, 0))) * thick,
               deep(thick, 0, 0);
    s.loft({{a - side - deep, a + side - deep, a + side + deep, a - side + deep},
            {b - side - deep, b + side - deep, b + side + deep, b - side + deep}},
           paint);
}

// --- Cups on a shelf ---

// As high as 1, on a foot of stone.
Solid cup(const Paint& metal, float wide, bool hasHandles) {
    Solid s;
    s.turn({{0, .24}, {.12, .24}, {.13, .2}}, vec3(0), 2, stone, 14);
    Solid::Side side{{.13, .16}, {.17, .15}, {.22, .05}, {.34, .045}, {.38, .08}, {.41, .05},
                     {.46, .2},  {.6, .32},  {.8, .36},  {.97, .4},   {1, .42},   {.97, .36}};
    for (vec2& point : side) {
        if (point.x > .4f) point.y *= wide;
    }
    s.turn(side, vec3(0), 2, metal, 18);
    for (int i = 0; hasHandles && i < 18; ++i) {
        const float turn = glm::radians(-100 + 200 * (i / 2) / 8.f),
                    out = .36f * wide + .17f * std::cos(turn);
        const vec3 at(0, i % 2 ? out : -out, .72f + .17f * std::sin(turn));
        s.box({-.035f, .035f}, {at.y - .035f, at.y + .035f}, {at.z - .045f, at.z + .045f}, metal, .01f);
    }
    return s;
}

void shelf(Photo& photo, Dice& dice) {
    const Sight at(photo);
    constexpr float Deep = .4f, Column = 980 / 12.f, Row = 92;
    Solid s, strips, cups;
    s.box({Deep, Deep + .05f}, {-5, 5}, {-3, 3}, felt, 0);
    for (int row = -2; row < 8; ++row) {
        const float z = at(0, 166 + Row * row).z;
        s.box({0, Deep}, {-5, 5}, {z - .04f, z}, wood, .01f);
        strips.box({.03f, .05f}, {-5, 5}, {z - .055f, z - .04f}, warm, 0);
        for (int column = -4; column < 17; ++column) {
            const float kind = dice(), other = dice();
            const Paint& metal = kind < .6f ? gold : kind < .85f ? silver : bronze;
            const bool isSeen = column == 0 || column == 12;  // beside a desktop's lists
            const vec3 place(.2f, at(250 + Column * column, 0, .2f).y, z);
            if (isSeen || other < .66f) {
                const bool hasHandles = dice() < .8f;
                cups.put(cup(metal, dice(.8f, 1.1f), hasHandles), place, 0,
                         isSeen ? (hasHandles ? .24f : .3f) : dice(.25f, .35f));
            } else if (other < .86f) {  // a plate on its stand
                const float size = dice(.1f, .13f);
                cups.turn({{0, size * .8f}, {.012f, size}, {.03f, size}}, place + vec3(-.02f, 0, size + .02f),
                          0, metal, 20);
                cups.turn({{-.012f, size * .6f}, {0, size * .64f}}, place + vec3(-.02f, 0, size + .02f), 0,
                          cloth, 16);
                s.box({.12f, .2f}, {place.y - .06f, place.y + .06f}, {z, z + .03f}, stone, .005f);
            }
        }
    }
    for (int column = -4; column < 17; column += 3) {
        const float y = at(250 + Column * (column + .5f), 0).y;
        s.box({0, Deep}, {y - .02f, y + .02f}, {-3, 3}, darkWood, .01f);
    }
    photo.add(s, mat4(1), plain);
    photo.add(cups, mat4(1), plain);
    photo.add(strips, mat4(1), [](const Atlas::Spot&) {
        return Photo::Surface{vec3(.5f), warm.color * .3f};
    });
    for (const float x : {200.f, 560.f, 920.f, 1280.f}) {
        for (const float y : {150.f, 480.f})
            photo.lamps.push_back({at(x, y, -.7f), .1f, vec3(.2f, .136f, .068f)});
    }
}

// --- The legion's hall ---

// 1 wide to each side and so long, with folds and a notch with a fringe at its end.
Solid banner(float length) {
    Solid s;
    constexpr int Strips = 28, Rows = 8;
    const auto at = [&](float i, float t) {
        const float y = 2.f * i / Strips - 1;
        return vec3((.04f + .09f * t) * std::sin(y * 9 + t), y, -(length - .9f * (1 - std::abs(y))) * t);
    };
    for (int i = 0; i < Strips; ++i) {
        for (int row = 0; row < Rows; ++row) {
            const float up = float(row) / Rows, down = float(row + 1) / Rows;
            s.face({at(i, up), at(i + 1, up), at(i + 1, down), at(i, down)}, cloth);
        }
        const vec3 fringe(0, 0, -.4f);
        s.face({at(i + .15f, 1), at(i + .85f, 1), at(i + .85f, 1) + fringe, at(i + .15f, 1) + fringe}, gold);
    }
    s.turn({{-1.3, .05}, {-1.26, .16}, {-1.14, .1}, {1.14, .1}, {1.26, .16}, {1.3, .05}}, {0, 0, .04f}, 1,
           brass, 10);
    return s;
}

// A ring over three chevrons, and the hem.
bool isLight(vec2 p) {
    const float x = std::abs(p.x), up = p.y + x * .8f + 5.1f;
    return x > .84f || (x < .62f && up < .2f && up > -2.2f && std::fmod(2.2f + up, .95f) < .46f) ||
           std::abs(glm::length(p - vec2(0, -2.4f)) - .46f) < .14f;
}

// 100 high, on its stand.
Solid bowl() {
    Solid s;
    s.turn({{0, 15}, {4, 13}, {8, 4}, {38, 3}, {42, 8}, {54, 18}, {57, 18}, {56, 15}}, vec3(0), 2, iron, 16);
    s.turn({{55, 14}, {62, 17}, {74, 14}, {92, 7}, {116, 1}}, vec3(0), 2, flame, 10);
    return s;
}

// A pillar with a banner, and before it a bowl of fire: as wide as what a desktop's lists leave free.
void pillar(Photo& photo, const Sight& at, float x, float beyond) {
    const auto unit = [&](float deep) { return at.unit * (1 + (beyond + deep) / at.away); };
    Solid s;
    constexpr float Stone = 62;
    for (int i = 0; i < 9; ++i) {
        const float half = (i == 0 || i == 8 ? 27 : 22) * unit(.3f), low = 690 - Stone * i;
        const vec3 middle = at(x, low, beyond + .3f);
        s.box({middle.x, middle.x + .4f}, {middle.y - half, middle.y + half},
              {middle.z, at(x, low - Stone + 2, beyond + .3f).z}, ashlar, .02f);
    }
    const float size = unit(-.3f);
    s.put(bowl(), at(x, 694, beyond - .3f), 0, size);
    photo.add(s, mat4(1), [low = at(x, 640, beyond).z, high = at(x, 585, beyond).z](const Atlas::Spot& spot) {
        if (&spot.paint != &flame) return plain(spot);
        const float up = glm::smoothstep(low, high, spot.at.z);
        return Photo::Surface{vec3(0), glm::mix(vec3(3, .8f, .08f), vec3(1.1f, .1f, 0), up)};
    });
    const float half = 18 * unit(0);
    photo.add(banner(16), glm::scale(glm::translate(mat4(1), at(x, 190, beyond)), vec3(half)),
              [](const Atlas::Spot& spot) {
                  if (&spot.paint != &cloth) return plain(spot);
                  return Photo::Surface{linear(isLight({spot.at.y, spot.at.z}) ? gold.color : cloth.color)};
              });
    photo.lamps.push_back({at(x, 585, beyond - .7f), .08f, vec3(.022f, .0095f, .003f)});
}

void banners(Photo& photo, Dice&) {
    const Sight at(photo);
    const float ground = at(0, 690).z;
    const mat4 hall = glm::translate(mat4(1), vec3(6, 0, ground));
    photo.add(hangarWalls(), hall, [](const Atlas::Spot& spot) {
        return Photo::Surface{linear(hangarColor(spot) * .6f), .1f * hangarGlow(spot), .1f};
    });
    Solid floor;
    floor.sheet({24, 24}, 8, soil);
    photo.add(floor, hall, [](const Atlas::Spot& spot) {
        const float off = std::abs(spot.at.y);  // a carpet runs down the middle
        if (off < 1.6f) return Photo::Surface{linear(off > 1.3f && off < 1.45f ? gold.color : cloth.color)};
        return Photo::Surface{linear(hangarFloor(vec2(spot.at), .02f)), vec3(0), 1};
    });
    for (const auto& [x, beyond] :
         {std::pair(250.f, 0.f), {118.f, 0.f}, {-14.f, 0.f}, {382.f, 0.f}, {514.f, 0.f}, {646.f, 0.f}}) {
        pillar(photo, at, x, beyond);
        pillar(photo, at, Units.x - x, beyond);
    }
}

// --- The hall in which the player's tanks stand ---

// A lamp hangs over each bay, and yellow lines mark them on the floor.
void hall(Photo& photo, Dice&) {
    const Sight at(photo);
    const float ground = at(0, 640).z;
    const mat4 put = glm::translate(mat4(1), vec3(5, 0, ground));
    photo.add(hangarWalls(), put, [](const Atlas::Spot& spot) {
        return Photo::Surface{linear(hangarColor(spot)), .5f * hangarGlow(spot), .1f};
    });
    Solid floor, lamps;
    floor.sheet({24, 24}, 8, soil);
    constexpr float Bay = 3.1f;
    photo.add(floor, put, [](const Atlas::Spot& spot) {
        const float side = std::abs(std::remainder(spot.at.y + Bay / 2, Bay));
        if (side < .05f) return Photo::Surface{linear(rgb(0xD8A020)), vec3(0), .4f};
        return Photo::Surface{linear(hangarFloor(vec2(spot.at), .02f)), vec3(0), 1};
    });
    for (int bay = -3; bay <= 3; ++bay) {
        const vec3 lamp(-1.5f, bay * Bay, ground + 5.2f);
        lamps.turn({{-.02, .34}, {.12, .14}, {.24, .07}}, lamp, 2, darkOlive, 16);
        lamps.turn({{-.04, .26}, {-.03, .26}}, lamp, 2, warm, 14);
        photo.lamps.push_back({lamp - vec3(0, 0, .2f), .2f, vec3(1.1f, .74f, .38f), 95});
    }
    photo.add(lamps, mat4(1), plain);
}

// --- An aisle of the depot ---

// A shelf's goods from `from` to `to`, with their fronts at x = 0.
void goods(Solid& s, float from, float to, float z, float room, Dice& dice) {
    const Paint* const boxes[]{&olive, &timber, &darkOlive, &steel};
    for (float y = from + .06f; y < to - .35f;) {
        const float wide = std::min(dice(.9f, 1.3f), to - .06f - y),
                    high = std::min(room * .85f, wide * dice(.42f, .55f));
        const float kind = dice();
        if (kind < .3f) {  // drums
            const Paint& paint = dice() < .3f ? rust : darkOlive;
            for (float at = y; at + .42f <= y + std::max(wide, .43f); at += .44f)
                s.turn(
                    {{0, .2}, {.2, .2}, {.22, .215}, {.24, .2}, {.5, .2}, {.52, .215}, {.54, .2}, {.74, .2}},
                    {.25f, at + .21f, z}, 2, paint, 14);
        } else {
            const Paint& paint = *boxes[int(dice(0, 3.99f))];
            s.box({0, .9f}, {y, y + wide}, {z, z + high}, paint, .03f);
            for (const float band : {.16f, .78f})
                s.box({-.02f, .1f}, {y + wide * band, y + wide * band + .05f}, {z, z + high + .01f}, stone,
                      0);
            if (kind > .7f)
                s.box({-.012f, 0}, {y + wide * .36f, y + wide * .64f}, {z + high * .4f, z + high * .66f},
                      sand, 0);
        }
        y += wide + dice(.05f, .14f);
    }
}

void aisle(Photo& photo, Dice& dice) {
    const Sight at(photo);
    constexpr float Bay = 2.3f, Deep = 1, Level = 1.12f;
    const float end = at(322, 0).y, ground = at(0, 700).z;
    Solid s;
    s.box({-4, 40}, {-12, 12}, {ground - .1f, ground}, iron, 0);
    // On both sides of the aisle stands a row of shelves that one sees from the front, and behind it the
    // next.
    for (int row = 0; row < 6; ++row) {
        for (const int side : {-1, 1}) {
            Solid shelf;
            for (int bay = 0; bay < 4; ++bay) {
                const float y = bay * Bay;
                for (const float x : {0.f, Deep}) {
                    shelf.box({x - .05f, x + .05f}, {y - .06f, y + .06f}, {0, 7}, steel, .01f);
                    for (float z = .2f; z < 6.6f; z += .28f)  // its holes
                        shelf.box({x - .056f, x - .05f}, {y - .018f, y + .018f}, {z, z + .1f}, stone, 0);
                }
                for (int level = 0; level < 6; ++level) {
                    const float z = .2f + level * Level;
                    shelf.box({-.06f, 0}, {y + .06f, y + Bay - .06f}, {z - .13f, z}, orange, .01f);
                    shelf.box({0, Deep}, {y, y + Bay}, {z - .04f, z}, timber, 0);
                    goods(shelf, y + .06f, y + Bay - .06f, z, Level - .2f, dice);
                }
            }
            if (side < 0) {
                for (Face& face : shelf.faces) {
                    for (vec3& point : face.points) point.y = -point.y;
                    std::ranges::reverse(face.points), std::ranges::reverse(face.flat);
                }
            }
            s.put(shelf, {row * 4.2f, side * end, ground});
        }
    }
    // Lamps hang over the aisle's edges.
    for (const int side : {-1, 1}) {
        const vec3 lamp(1.7f, side * (end - .75f), at(0, 215).z);
        s.turn({{-.02, .34}, {.12, .14}, {.24, .07}}, lamp, 2, darkOlive, 16);
        s.turn({{-.04, .26}, {-.03, .26}}, lamp, 2, side > 0 ? fire : pale, 14);
        s.box({lamp.x - .015f, lamp.x + .015f}, {lamp.y - .015f, lamp.y + .015f}, {lamp.z + .2f, 9}, stone,
              0);
    }
    s.box({30, 30.2f}, {-14, 14}, {ground, 12}, steel, 0);
    photo.add(s, mat4(1), plain);
}

// --- The field at dusk ---

// A tower of beams from its foot to its floor, `wide` metres to each side.
void lattice(Solid& s, vec3 foot, float high, float wide) {
    const float thick = wide * .09f;
    constexpr int Fields = 6;
    for (const float x : {-wide, wide}) {
        for (const float y : {-wide, wide})
            rod(s, foot + vec3(x, y, 0), foot + vec3(x, y, high) * vec3(.8f, .8f, 1), thick, iron);
        for (int i = 0; i < Fields; ++i) {
            const auto at = [&](int side, int level) {
                const float t = float(level) / Fields, out = wide * (1 - .2f * t);
                return foot + vec3(x > 0 ? out : -out, side * out, high * t);
            };
            rod(s, at(-1, i), at(1, i + 1), thick * .6f, iron),
                rod(s, at(1, i), at(-1, i + 1), thick * .6f, iron);
            rod(s, at(-1, i + 1), at(1, i + 1), thick * .6f, iron);
        }
    }
    const vec3 top = foot + vec3(0, 0, high);
    s.box({top.x - wide, top.x + wide}, {top.y - wide * 1.2f, top.y + wide * 1.2f}, {top.z, top.z + thick},
          darkWood, 0);
    s.box({top.x - wide, top.x - wide * .9f}, {top.y - wide * 1.2f, top.y + wide * 1.2f},
          {top.z, top.z + wide * .8f}, darkWood, 0);
    s.slab({{top.x - wide * 1.4f, top.z + wide * 1.9f},
            {top.x + wide * 1.4f, top.z + wide * 1.9f},
            {top.x, top.z + wide * 2.7f}},
           {top.y - wide * 1.4f, top.y + wide * 1.4f}, iron, 0);
    for (const float y : {-wide, wide})
        s.box({top.x - wide, top.x - wide * .9f}, {top.y + y - thick, top.y + y + thick},
              {top.z, top.z + wide * 2}, darkWood, 0);
}

// Tanks on a ridge against the evening, seen over sandbags.
void ridge(Photo& photo, Dice& dice) {
    const Sight at(photo);
    const vec3 sun = glm::normalize(at(1010, 262) - photo.eye);
    photo.sky = [sun](vec3 way) {
        const float up = std::clamp((way.z - sun.z) * 2.2f + .02f, 0.f, 1.f),
                    near = std::max(0.f, glm::dot(way, sun));
        vec3 color =
            glm::mix(vec3(.8f, .24f, .05f), vec3(.2f, .11f, .13f), std::min(1.f, std::pow(up * 3.4f, .8f)));
        color = glm::mix(color, vec3(.03f, .06f, .13f), std::clamp(up * 3 - .3f, 0.f, 1.f));
        const float cloud = std::sin(way.y * 7 + 2 * std::sin(way.z * 30)) * std::sin(way.z * 70 + 3 * way.y);
        color *= 1 - .45f * std::clamp(cloud * 1.4f, 0.f, 1.f);
        return color * (.25f + .75f * std::pow(near, 6.f)) + vec3(.9f, .28f, .05f) * std::pow(near, 60.f);
    };
    const auto height = [&](float y) {
        return at(0, 262).z + .5f * std::sin(y * .21f) + .25f * std::sin(y * .53f + 1);
    };
    Solid s;
    constexpr float Step = 1.5f;
    for (float y = -40; y < 40; y += Step) {
        const float low = at(0, 800).z;
        s.face({{-26, y, low}, {-26, y + Step, low}, {0, y + Step, height(y + Step)}, {0, y, height(y)}},
               leaf);
    }
    for (const float x : {306.f, 352.f, 596.f, 1238.f, 1330.f, 1390.f}) {
        const vec3 foot = vec3(dice(.5f, 3), at(x, 0).y, height(at(x, 0).y) - .3f);
        const float size = dice(1, 1.4f);
        s.turn({{0, .2}, {size, .12}, {size * 2, .1}}, foot, 2, bark, 6);
        for (int i = 0; i < 9; ++i) {
            const vec3 middle = foot + vec3(0, dice(-1.1f, 1.1f) * size, size * dice(1.5f, 3));
            const float wide = size * dice(.5f, .8f);
            s.turn({{-wide * .7f, wide * .5f},
                    {-wide * .2f, wide},
                    {wide * .4f, wide * .8f},
                    {wide * .8f, wide * .3f}},
                   middle, 2, leaf, 9);
        }
    }
    lattice(s, at(244, 660, -14), at(0, 172, -14).z - at(0, 660, -14).z, .75f);
    // What lies before who looks out: sandbags, and on them a lantern beside shells and a box.
    constexpr float Near = -30;
    const float unit = at.unit * (1 + Near / at.away);
    for (int row = 0; row < 4; ++row) {
        for (int i = 0; i < 26; ++i) {
            const vec3 middle = at(-20 + 76 * (i + row % 2 * .5f), 641 + 31 * row, Near);
            Solid bag;
            const float half = 37 * unit, high = 16.5f * unit;
            bag.turn({{-half, high * .5f}, {-half * .86f, high}, {half * .86f, high}, {half, high * .5f}},
                     vec3(0), 1, sand, 12);
            s.put(bag, middle);
        }
    }
    const auto shell = [&](float x) {
        const vec3 foot = at(x, 625, Near);
        s.turn({{0, 8 * unit}, {34 * unit, 8 * unit}, {36 * unit, 7 * unit}}, foot, 2, brass, 12);
        s.turn({{36 * unit, 7 * unit}, {46 * unit, 6 * unit}, {58 * unit, unit}}, foot, 2, iron, 12);
    };
    for (const float x : {356.f, 377.f, 398.f, 696.f, 717.f, 1020.f}) shell(x);
    const vec3 box = at(450, 625, Near), lantern = at(530, 625, Near);
    s.box({box.x - .1f, box.x + .2f}, {box.y - 36 * unit, box.y + 36 * unit}, {box.z, box.z + 34 * unit},
          darkOlive, 2 * unit);
    s.turn({{0, 14 * unit}, {8 * unit, 14 * unit}, {9 * unit, 9 * unit}}, lantern, 2, iron, 12);
    s.turn({{9 * unit, 8 * unit}, {16 * unit, 11 * unit}, {25 * unit, 7 * unit}}, lantern, 2, flame, 12);
    s.turn({{25 * unit, 12 * unit}, {32 * unit, 6 * unit}, {38 * unit, 5 * unit}}, lantern, 2, iron, 12);
    for (const float side : {-13 * unit, 13 * unit})
        rod(s, lantern + vec3(0, side, 4 * unit), lantern + vec3(0, side, 30 * unit), 1.4f * unit, iron);
    photo.lamps.push_back({lantern + vec3(-.5f, 0, 24 * unit), .05f, vec3(.07f, .036f, .012f)});
    photo.add(s, mat4(1), plain);

    const auto tank = std::make_shared<TankShape>(*Json::parse(
        R"({"color": "6B6E45", "number": "07", "skirts": true, "turret": 1,
            "barrel": {"places": [0], "length": 1, "width": 1}})"));
    const Photo::Look coat = [tank](const Atlas::Spot& spot) {
        return Photo::Surface{linear(glm::min(tank->color(spot), vec3(1)))};
    };
    for (const auto& [x, size, turn] :
         {std::tuple(1040.f, 1.6f, 108.f), {836.f, 1.1f, 84.f}, {460.f, 1.1f, 95.f}}) {
        const vec3 place(3, at(x, 0, 3).y, height(at(x, 0).y) - .1f);
        const mat4 put = glm::scale(
            glm::rotate(glm::translate(mat4(1), place), glm::radians(turn), vec3(0, 0, 1)), vec3(size));
        photo.add(tank->body, put, coat), photo.add(tank->upper, put, coat);
    }
    // One more waits on the slope, where a phone's window is wider than its cards.
    const vec3 place = at(1310, 500, -12);
    Solid ledge;
    ledge.slab({{-18, place.z - 14}, {-16.5f, place.z}, {0, place.z + .2f}, {0, place.z - 14}},
               {-60, place.y + 7}, leaf, .3f);
    photo.add(ledge, mat4(1), plain);
    const mat4 put = glm::rotate(glm::translate(mat4(1), place), glm::radians(143.f), vec3(0, 0, 1));
    const Photo::Look lit = [coat](const Atlas::Spot& spot) {
        Photo::Surface surface = coat(spot);
        if (spot.paint.color == rgb(0xFFF1D0)) surface.glow = vec3(9, 5.6f, 2.6f);
        return surface;
    };
    photo.add(tank->body, put, lit), photo.add(tank->upper, put, lit);
    photo.lamps.push_back({place + vec3(-9, 5, 7), .3f, vec3(.035f, .022f, .012f)});
}

// --- A workbench under its lamp ---

// Hangs by its upper end, which is at the height 0.
Solid tool(int kind) {
    Solid s;
    if (kind == 0) {  // a spanner
        s.box({0, .016f}, {-.016f, .016f}, {-.34f, -.07f}, paleIron, .004f);
        for (const float z : {-.36f, -.05f}) {
            s.turn({{0, .036}, {.016, .036}}, {0, 0, z}, 0, paleIron, 10);
            s.box({-.004f, 0}, {-.014f, .014f}, {z + (z < -.2f ? -.04f : 0.f), z + (z < -.2f ? 0.f : .04f)},
                  stone, 0);
        }
    } else if (kind == 1) {  // a hammer
        s.box({0, .03f}, {-.016f, .016f}, {-.36f, -.06f}, timber, .006f);
        s.box({-.006f, .036f}, {-.07f, .06f}, {-.07f, -.015f}, iron, .01f);
    } else if (kind == 2) {  // a screwdriver
        s.turn({{-.15, .018}, {-.13, .023}, {-.03, .023}, {0, .014}}, vec3(0), 2, red, 10);
        s.turn({{-.34, .006}, {-.15, .008}}, vec3(0), 2, paleIron, 8);
    } else {  // a saw
        s.face({{0, -.05f, -.13f}, {0, .02f, -.4f}, {0, .045f, -.4f}, {0, .05f, -.13f}}, paleIron);
        s.box({-.006f, .02f}, {-.05f, .05f}, {-.13f, -.02f}, orange, .01f);
        s.box({-.01f, -.006f}, {-.022f, .022f}, {-.1f, -.05f}, stone, 0);
    }
    return s;
}

void bench(Photo& photo, Dice&) {
    const Sight at(photo);
    const float top = at(0, 610).z;
    Solid s;
    s.box({.34f, .4f}, {-3, 3}, {-2, 2}, board, 0);
    s.box({-.25f, .34f}, {-3, 3}, {top - .05f, top}, wood, .006f);
    s.box({.3f, .34f}, {-3, 3}, {at(0, 172).z - .012f, at(0, 172).z}, wood, 0);
    for (int row = 0; row < 2; ++row) {  // tools on their board
        int kind = row;
        for (float x = 404 - 12 * row; x < 1470; x += 59)
            s.put(tool(kind++ % 4), at(x, 196 + 190 * row, .3f));
    }
    s.box({0, .2f}, {at(20, 0).y, at(112, 0).y}, {top, top + .16f}, red, .02f);  // a toolbox
    s.box({.08f, .11f}, {at(44, 0).y, at(88, 0).y}, {top + .19f, top + .21f}, paleIron, .006f);
    for (const float x : {44.f, 88.f})
        s.box({.08f, .11f}, {at(x, 0).y - .008f, at(x, 0).y + .008f}, {top + .15f, top + .2f}, paleIron, 0);
    for (const float x : {190.f, 290.f, 1134.f, 1160.f, 1330.f, 1356.f}) {  // shells
        const vec3 foot(.14f, at(x, 0).y, top);
        s.turn({{0, .034}, {.006, .034}, {.01, .03}, {.19, .03}, {.2, .025}}, foot, 2, brass, 14);
        s.turn({{.2, .025}, {.25, .022}, {.31, .006}}, foot, 2, iron, 14);
    }
    s.turn({{0, .046}, {.09, .046}, {.1, .03}, {.115, .012}, {.15, .005}}, {.1f, at(1230, 0).y, top}, 2, red,
           16);                    // oil
    for (int i = 0; i < 9; ++i) {  // drawers
        const float left = at(-20 + 170 * i, 0).y, right = at(142 + 170 * i, 0).y;
        for (const float y : {636.f, 700.f, 764.f}) {
            const float high = at(0, y).z, low = at(0, y + 58).z, middle = (left + right) / 2;
            s.box({-.22f, .3f}, {right, left}, {low, high}, darkWood, .006f);
            s.box({-.24f, -.22f}, {middle - .07f, middle + .07f}, {high - .05f, high - .035f}, brass, .004f);
        }
    }
    // The lamp on its arm.
    const vec3 foot = at(250, 610, -.05f), joint = at(236, 440, -.05f), head = at(254, 262, -.05f);
    s.turn({{0, .05}, {.02, .046}}, {foot.x, foot.y, top}, 2, iron, 16);
    rod(s, {foot.x, foot.y, top}, joint, .009f, paleIron);
    rod(s, joint, head + vec3(0, 0, .04f), .009f, paleIron);
    s.turn({{-.02, .02}, {.02, .02}}, joint, 0, iron, 12);
    s.turn({{-.1, .058}, {-.02, .034}, {.04, .024}, {.05, .014}}, head, 2, orange, 18);
    s.turn({{-.1, .05}, {-.098, .05}}, head, 2, fire, 16);
    photo.add(s, mat4(1), plain);
}

// As a lens sees what is not in focus: every point becomes a disc.
Texture outOfFocus(const Texture& picture, int blur) {
    Texture soft(picture.width, picture.height, vec4(0));
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            vec4 sum(0);
            for (int k = std::max(0, y - blur); k <= std::min(picture.height - 1, y + blur); ++k) {
                const int half = int(std::sqrt(float(blur * blur - (k - y) * (k - y))) + .5f);
                for (int i = std::max(0, x - half); i <= std::min(picture.width - 1, x + half); ++i)
                    sum += vec4(glm::min(vec3(picture.pixels[size_t(k) * picture.width + i]), 12.f), 1);
            }
            soft.at(x, y) = sum / sum.a;
        }
    }
    return soft;
}

// What is left of a picture when only its colours are felt: each place has the mean of 160 units round it.
class Mood {
public:
    explicit Mood(const Texture& picture)
        : _cells((picture.width + Cell - 1) / Cell, (picture.height + Cell - 1) / Cell, vec4(0)) {
        for (int y = 0; y < picture.height; ++y) {
            for (int x = 0; x < picture.width; ++x)
                _cells.at(x / Cell, y / Cell) += vec4(vec3(picture.pixels[size_t(y) * picture.width + x]), 1);
        }
        for (vec4& cell : _cells.pixels) cell /= cell.a;
        for (int i = 0; i < 3; ++i) soften();
    }
    vec3 at(float x, float y) const {
        const vec2 place = glm::max(vec2(x, y) / float(Cell) - .5f, vec2(0)), part = glm::fract(place);
        const int column = int(place.x), row = int(place.y);
        return glm::mix(glm::mix(cell(column, row), cell(column + 1, row), part.x),
                        glm::mix(cell(column, row + 1), cell(column + 1, row + 1), part.x), part.y);
    }

private:
    static constexpr int Cell = 40;  // pixels
    vec3 cell(int x, int y) const {
        return _cells.pixels[size_t(std::clamp(y, 0, _cells.height - 1)) * _cells.width +
                             std::clamp(x, 0, _cells.width - 1)];
    }
    void soften() {
        Texture soft = _cells;
        for (int y = 0; y < _cells.height; ++y) {
            for (int x = 0; x < _cells.width; ++x) {
                vec3 sum(0);
                for (int i = 0; i < 9; ++i) sum += cell(x + i % 3 - 1, y + i / 3 - 1);
                soft.at(x, y) = vec4(sum / 9.f, 1);
            }
        }
        _cells = soft;
    }
    Texture _cells;
};

void build(Photo& photo, const Json& plan) {
    using Build = void (*)(Photo&, Dice&);
    static const std::map<std::string, Build> places{{"shelf", shelf}, {"banners", banners}, {"aisle", aisle},
                                                     {"ridge", ridge}, {"bench", bench},     {"hall", hall}};
    const Json& camera = plan["camera"];
    photo.eye = triple(camera["at"]);
    photo.look = triple(camera["to"]);
    photo.degrees = camera["degrees"].number();
    photo.sky = [dim = triple(plan["air"])](vec3) { return dim; };
    for (const Json& lamp : plan["lamps"].array())
        photo.lamps.push_back({triple(lamp["at"]), float(lamp["radius"].number()), triple(lamp["light"])});
    Dice dice(plan["dice"].number());
    places.at(plan["place"].text())(photo, dice);
}

float number(const Json& value, float normal) { return value.isNumber() ? float(value.number()) : normal; }

vec3 saturated(vec3 color, float part) {
    return glm::mix(vec3(glm::dot(color, vec3(.2126f, .7152f, .0722f))), color, part);
}
// No channel is lighter than `most`, and what is far below that stays as it is.
vec3 dimmed(vec3 color, float most) {
    return color * std::pow(1 + std::pow(std::max({color.x, color.y, color.z}) / most, 6.6f), -1 / 6.6f);
}

}  // namespace

Texture paintScene(const Json& plan) {
    Photo photo;
    build(photo, plan);
    const glm::ivec2 size(Units * Density);
    Texture picture = outOfFocus(photo.take(size.x, size.y, Rays), int(number(plan["blur"], Blur)));
    develop(picture);
    const Mood mood(picture);
    const vec3 night = rgb(0x0B0E10);  // as dark as the panels' wells, and no darker
    const float lightest = number(plan["lightest"], Lightest), beside = number(plan["beside"], lightest);
    Dice dice(7);
    for (size_t i = 0; i < picture.pixels.size(); ++i) {
        vec4& pixel = picture.pixels[i];
        const int column = int(i % picture.width), row = int(i / picture.width);
        vec3 seen = dimmed(saturated(night + vec3(pixel) * 1.8f * beside, Saturation), beside);
        if (beside > lightest) {
            const float x = (column + .5f) / Density,
                        inside = glm::smoothstep(0.f, 30.f, std::min(x - Lists.x, Lists.y - x) + 15);
            const vec3 felt = saturated(night + mood.at(column, row) * 3.f * lightest, 1.6f);
            seen = glm::mix(seen, dimmed(glm::max(felt, vec3(0)), lightest), inside);
        }
        // A little noise, or so dark a picture would show where one shade ends and the next begins.
        pixel = vec4(seen + (dice() + dice() - 1) / 255, 1);
    }
    return picture;
}

Texture paintHead(const Json& plan) {
    constexpr float Sharp = 1.5f;  // pixels of a unit
    constexpr int Fine = 24;       // rays
    Photo photo;
    build(photo, plan);
    const Json& part = plan["head"];
    const vec2 from(part[0].number(), part[1].number()), size(part[2].number(), part[3].number());
    photo.degrees = glm::degrees(2 * std::atan(std::tan(glm::radians(photo.degrees) / 2) * size.y / Units.y));
    photo.shift = (Units / 2.f - from - size / 2.f) / size.y;
    const float words = part[4].number();  // a part of its width; the place is dim behind them
    Texture picture = photo.take(int(size.x * Sharp), int(size.y * Sharp), Fine);
    develop(picture);
    for (size_t i = 0; i < picture.pixels.size(); ++i)
        picture.pixels[i].a = glm::mix(
            .16f, 1.f, glm::smoothstep(words, words + .14f, float(i % picture.width) / picture.width));
    return picture;
}
