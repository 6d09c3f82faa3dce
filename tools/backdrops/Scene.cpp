#include "Scene.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "Photo.h"
#include "tools/models/Dice.h"
#include "tools/models/Film.h"
#include "tools/models/Hangar.h"

// x is away from who looks, y to the left and z up, in metres. A plan has the camera, the lamps with the
// light that they give where it looks, and the `air`, which shines from all round. Of the picture's 1480 x
// 800 units a desktop shows the middle 1024 x 640, most of it under panels: what tells the place belongs at
// its sides.

namespace {

constexpr int Width = 740, Height = 400;  // half a pixel for each unit of the largest screen
constexpr int Rays = 12;                  // a pixel; what is out of focus needs no more
constexpr int Blur = 8;                   // pixels: 20 of a window of 1280
constexpr float Lightest = .22f;          // words stand on it without a plate

// What is brighter than white shines by itself.
const Paint wood{rgb(0x5A3E28), .3f}, darkWood{rgb(0x35261B), .2f}, felt{rgb(0x2E3B33)},
    brass{rgb(0xD9A441), .9f}, gold{rgb(0xE2A83C), 1}, silver{rgb(0xB9C6CE), 1}, bronze{rgb(0xB0703A), 1},
    stone{rgb(0x1C2023), .6f}, iron{rgb(0x4A5358), .5f}, paleIron{rgb(0x8A9498), .7f},
    orange{rgb(0xC8641C), .2f}, olive{rgb(0x5E6140), .1f}, darkOlive{rgb(0x41452E), .1f},
    timber{rgb(0xA98A58)}, steel{rgb(0x4E6A7A), .2f}, red{rgb(0x9A2A1C), .2f}, sand{rgb(0xB7A27A)},
    cloth{rgb(0x74241A)}, soil{rgb(0x6F6247)}, leaf{rgb(0x3F5226)}, bark{rgb(0x3A2E24)},
    warm{vec3(9, 6.3f, 3.4f)}, pale{vec3(6, 6.2f, 6.4f)}, fire{vec3(16, 7, 2)};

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
    Solid s;
    constexpr float Wide = 4, Deep = .46f, High = .74f;
    s.box({Deep, Deep + .05f}, {-Wide, Wide}, {-2, 2}, felt, 0);
    for (int row = -2; row <= 2; ++row) {
        const float z = row * High;
        s.box({0, Deep}, {-Wide, Wide}, {z - .045f, z}, wood, .01f);
        s.box({Deep - .05f, Deep - .02f}, {-Wide, Wide}, {z - .075f, z - .05f}, warm, 0);
        for (float y = -Wide + .2f; y < Wide; y += dice(.4f, .56f)) {
            const float size = dice(.36f, .6f), kind = dice();
            const Paint& metal = kind < .55f ? gold : kind < .85f ? silver : bronze;
            s.put(cup(metal, dice(.7f, 1.15f), dice() < .7f), {.2f, y, z}, 0, size);
        }
    }
    for (float y = -Wide; y < Wide; y += 1.9f) s.box({0, Deep}, {y - .03f, y + .03f}, {-2, 2}, darkWood, 0);
    photo.add(s, mat4(1), plain);
}

// --- Banners in the hangar ---

// A cloth with folds, 1 wide to each side and as long as 5, that ends in a notch.
Solid banner() {
    Solid s;
    constexpr int Strips = 28, Rows = 6;
    const auto at = [](int i, int row) {
        const float y = 2.f * i / Strips - 1, t = float(row) / Rows;
        return vec3((.05f + .08f * t) * std::sin(y * 11 + t), y, -(5 - .8f * (1 - std::abs(y))) * t);
    };
    for (int i = 0; i < Strips; ++i) {
        for (int row = 0; row < Rows; ++row)
            s.face({at(i, row), at(i + 1, row), at(i + 1, row + 1), at(i, row + 1)}, cloth);
    }
    return s;
}

// Two chevrons, and the hem.
bool isLight(vec2 p) {
    const float x = std::abs(p.x), up = p.y + x * .8f + 1.9f;
    return x > .9f || (x < .56f && (std::abs(up) < .14f || std::abs(up + .5f) < .14f));
}

void banners(Photo& photo, Dice&) {
    photo.add(hangarWalls(), mat4(1), [](const Atlas::Spot& spot) {
        Photo::Surface surface{linear(hangarColor(spot)), vec3(0), .1f};
        if (isHangarLamp(spot.paint)) surface.glow = vec3(5, 3.9f, 2.4f);
        return surface;
    });
    Solid ground, beam;
    ground.sheet({24, 24}, 8, soil);
    photo.add(ground, mat4(1), [](const Atlas::Spot& spot) {
        return Photo::Surface{linear(hangarFloor(vec2(spot.at), .02f)), vec3(0), 1};
    });
    beam.box({11.8f, 12.2f}, {-20, 20}, {6.9f, 7.3f}, iron, 0);
    photo.add(beam, mat4(1), plain);
    for (int i = -1; i <= 1; ++i) {
        const mat4 place = glm::scale(glm::translate(mat4(1), vec3(12, i * 8, 6.9f)), vec3(1.3f));
        photo.add(banner(), place, [](const Atlas::Spot& spot) {
            const bool light = isLight({spot.at.y, spot.at.z});
            return Photo::Surface{linear(light ? sand.color : cloth.color)};
        });
    }
}

// --- An aisle of the depot ---

void aisle(Photo& photo, Dice& dice) {
    Solid s;
    constexpr float Bay = 2.7f, Level = 1.25f, Half = 2.3f, Deep = 1.2f;
    const Paint* const goods[]{&olive, &timber, &darkOlive, &steel, &olive, &timber, &darkOlive};
    s.box({-6, 40}, {-9, 9}, {-.1f, 0}, iron, 0);
    for (const float side : {-1.f, 1.f}) {
        for (int bay = -2; bay < 12; ++bay) {
            const float x = bay * Bay;
            for (const float y : {Half, Half + Deep})
                s.box({x - .05f, x + .05f}, {side * (y - .05f), side * (y + .05f)}, {0, 6.2f}, steel, 0);
            for (int level = 0; level < 5; ++level) {
                const float z = .12f + level * Level;
                s.box({x, x + Bay}, {side * Half, side * (Half + .06f)}, {z - .12f, z}, orange, 0);
                s.box({x, x + Bay}, {side * Half, side * (Half + Deep)}, {z - .03f, z}, timber, 0);
                for (float at = x + .14f; at < x + Bay - .5f;) {
                    const float length = std::min(dice(.5f, 1.2f), x + Bay - .1f - at),
                                high = dice(.45f, 1.15f);
                    const Paint& paint = *goods[int(dice(0, 6.99f))];
                    const float y = Half + dice(.04f, .18f);
                    s.box({at, at + length}, {side * y, side * (Half + Deep)}, {z, z + high}, paint, .03f);
                    if (dice() < .5f)
                        s.box({at - .01f, at + length + .01f}, {side * (y - .015f), side * (y + .1f)},
                              {z + high * .4f, z + high * .55f}, dice() < .5f ? sand : stone, 0);
                    at += length + dice(.06f, .22f);
                }
            }
            if (bay % 2 == 0 && side > 0) s.box({x + .6f, x + 2.1f}, {-.14f, .14f}, {5.6f, 5.7f}, warm, 0);
        }
        s.box({-6, 40}, {side * (Half - .28f), side * (Half - .18f)}, {0, .004f}, brass, 0);
    }
    s.box({36, 36.2f}, {-9, 9}, {0, 9}, stone, 0);
    s.box({35.9f, 36}, {-1.4f, 1.4f}, {0, 3.4f}, pale, 0);  // the gate stands open
    photo.add(s, mat4(1), plain);
}

// --- The field from a tower ---

float roadAt(float x) { return 14 * std::sin(.024f * x + .6f) - 2; }

void tower(Photo& photo, Dice& dice) {
    photo.sky = [](vec3 way) {
        const float up = std::clamp(way.z, 0.f, 1.f);
        const float near = std::max(0.f, glm::dot(way, glm::normalize(vec3(1, -.42f, .045f))));
        vec3 color =
            glm::mix(vec3(1.1f, .5f, .2f), vec3(.2f, .24f, .36f), std::min(1.f, std::pow(up * 4.6f, .7f)));
        color = glm::mix(color, vec3(.05f, .1f, .24f), std::clamp(up * 2.1f - .1f, 0.f, 1.f));
        const float cloud = std::sin(way.y * 9 + 2 * std::sin(up * 30)) * std::sin(up * 46 + 2 * way.y);
        color *= 1 - .5f * std::clamp(cloud * 1.4f, 0.f, 1.f) * std::min(1.f, up * 12);
        return color * .5f + vec3(1.7f, .7f, .2f) * std::pow(near, 16.f) +
               vec3(14, 8, 3.6f) * std::pow(near, 2600.f);
    };
    photo.haze = vec3(.15f, .12f, .13f);
    photo.clear = 420;

    Solid ground;
    ground.sheet({600, 600}, 150, soil);
    photo.add(ground, mat4(1), [](const Atlas::Spot& spot) {
        const vec2 p(spot.at);
        const float patch =
            std::sin(.08f * p.x + 1.7f * std::sin(.06f * p.y)) + std::sin(.11f * p.y + std::sin(.07f * p.x));
        const float road = std::abs(p.y - roadAt(p.x));
        const vec3 green = patch > .6f ? rgb(0x7C8148) : patch < -.5f ? rgb(0x47522B) : rgb(0x606A3A);
        return Photo::Surface{linear(road < 3 ? rgb(0xA88F66) : green)};
    });
    Solid s;
    for (int i = 0; i < 34; ++i) {  // hills
        const float turn = -1.3f + i * .078f, far = 420 + 90 * dice(), high = 16 + 34 * dice();
        s.turn({{0, 90}, {high * .6f, 46}, {high, 8}}, {far * std::cos(turn), far * std::sin(turn), -3}, 2,
               leaf, 9);
    }
    for (int i = 0; i < 90; ++i) {  // trees
        const vec3 at(dice(34, 300), dice(-150, 150), 0);
        if (std::abs(at.y - roadAt(at.x)) < 8) continue;
        const float size = dice(2.2f, 4);
        s.turn({{0, .3}, {size, .2}}, at, 2, bark, 5);
        s.turn({{size * .7f, size * .4f},
                {size * 1.2f, size * .9f},
                {size * 1.9f, size * .75f},
                {size * 2.4f, size * .2f}},
               at, 2, leaf, 7);
    }
    for (const vec3& at :
         {vec3(62, 24, 20), vec3(78, 34, -30), vec3(70, -34, 75), vec3(120, -8, 10), vec3(135, 40, 50)}) {
        Solid house;
        house.box({-6, 6}, {-4, 4}, {0, 4}, sand, 0);
        house.slab({{-4.6, 3.9}, {4.6, 3.9}, {0, 7}}, {-6.5f, 6.5f}, red, .01f);
        house.box({-3, -1.6f}, {-4.1f, 4.1f}, {1.4f, 2.6f}, fire, 0);
        house.box({1.6f, 3}, {-4.1f, 4.1f}, {1.4f, 2.6f}, fire, 0);
        s.put(house, {at.x, at.y, 0}, glm::radians(at.z));
    }
    // The posts and the rail of the tower.
    for (const float y : {-2.1f, 2.1f}) s.box({4, 4.2f}, {y - .07f, y + .07f}, {8, 20}, darkWood, 0);
    s.box({4, 4.1f}, {-9, 9}, {12.42f, 12.5f}, darkWood, 0);
    // A column comes home along the road, not so near that its lights could be taken for buttons.
    for (int i = 0; i < 8; ++i) {
        const float x = 68 + 12 * i, y = roadAt(x);
        s.box({x, x + 5}, {y - 1.4f, y + 1.4f}, {0, 2.2f}, darkOlive, 0);
        for (const float side : {-1.1f, 1.1f})
            s.box({x - .1f, x}, {y + side - .16f, y + side + .16f}, {.9f, 1.2f}, fire, 0);
    }
    photo.add(s, mat4(1), plain);
    for (const float y : {30.f, -60.f}) {
        for (int i = 0; i < 26; ++i) {
            const float t = (i + .5f) / 26;
            photo.puffs.push_back(
                {vec3(230 + 16 * t, y + 26 * t * t, 3 + 46 * t) + dice.direction() * 4.f * t, 3 + 9 * t,
                 1.5f * (1.1f - t), vec3(.13f, .09f, .09f)});
        }
    }
}

// --- A workbench under its lamp ---

void bench(Photo& photo, Dice& dice) {
    Solid s;
    s.box({1.3f, 1.4f}, {-5, 5}, {-1, 4}, darkOlive, 0);
    s.box({1.22f, 1.3f}, {-2.6f, 2.6f}, {1.32f, 2.35f}, timber, 0);
    s.box({.1f, 1.3f}, {-4, 4}, {.84f, .92f}, wood, .01f);
    s.box({.16f, .2f}, {-4, 4}, {.3f, .84f}, darkWood, 0);
    for (float y = -2.4f; y < 2.4f; y += dice(.15f, .24f)) {  // tools on their board
        const float top = dice(2.05f, 2.2f), length = dice(.25f, .5f), wide = dice(.014f, .03f);
        const bool isSpanner = dice() < .5f;
        s.box({1.17f, 1.21f}, {y - wide, y + wide}, {top - length, top}, isSpanner ? paleIron : red, 0);
        s.box({1.16f, 1.21f}, {y - .05f, y + .05f}, {top - .02f, top + .07f}, isSpanner ? paleIron : iron,
              .01f);
    }
    for (int i = 0; i < 5; ++i) {  // shells
        const vec3 at(.98f + .09f * (i % 2), 1.45f + .17f * i, .92f);
        s.turn({{0, .055}, {.3, .055}, {.32, .045}}, at, 2, brass, 12);
        s.turn({{.32, .045}, {.4, .04}, {.5, .012}}, at, 2, iron, 12);
    }
    // A vice, a toolbox and two tins.
    s.box({.7f, 1}, {.62f, .86f}, {.92f, 1}, steel, .02f);
    s.box({.68f, .8f}, {.6f, .88f}, {1, 1.16f}, steel, .02f);
    s.box({.88f, 1}, {.6f, .88f}, {1, 1.16f}, steel, .02f);
    s.turn({{.4, .02}, {.9, .02}}, {0, .74f, 1.04f}, 0, paleIron, 8);
    s.box({.78f, 1.08f}, {-2.15f, -1.5f}, {.92f, 1.18f}, red, .02f);
    s.box({.91f, .95f}, {-2, -1.65f}, {1.24f, 1.28f}, paleIron, .01f);
    for (const float y : {-2.45f, -2.64f})
        s.turn({{0, .075}, {.17, .075}}, {1, y, .92f}, 2, y < -2.5f ? olive : orange, 12);
    // The lamp on its arm.
    const auto arm = [&](vec3 a, vec3 b) {
        const vec3 way = glm::normalize(b - a), side = glm::normalize(glm::cross(way, vec3(1, 0, 0))) * .014f,
                   deep(.014f, 0, 0);
        s.loft({{a - side - deep, a + side - deep, a + side + deep, a - side + deep},
                {b - side - deep, b + side - deep, b + side + deep, b - side + deep}},
               paleIron);
    };
    const vec3 foot(1.05f, -1.2f, .92f), joint(1.05f, -1.38f, 1.5f), head(.92f, -.86f, 1.78f);
    s.turn({{0, .12}, {.03, .11}}, foot, 2, iron, 14);
    arm(foot, joint), arm(joint, head);
    s.turn({{-.17, .17}, {-.03, .06}, {.03, .05}}, head, 2, orange, 16);
    s.turn({{-.175, .13}, {-.172, .13}}, head, 2, fire, 14);
    photo.add(s, mat4(1), plain);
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
                    sum += vec4(glm::min(vec3(picture.pixels[size_t(k) * picture.width + i]), 12.f), 1);
            }
            soft.at(x, y) = sum / sum.a;
        }
    }
    return soft;
}

}  // namespace

Texture paintScene(const Json& plan) {
    using Build = void (*)(Photo&, Dice&);
    static const std::map<std::string, Build> places{
        {"shelf", shelf}, {"banners", banners}, {"aisle", aisle}, {"tower", tower}, {"bench", bench}};
    Photo photo;
    const Json& camera = plan["camera"];
    photo.eye = triple(camera["at"]);
    photo.look = triple(camera["to"]);
    photo.degrees = camera["degrees"].number();
    photo.sky = [dim = triple(plan["air"])](vec3) { return dim; };
    for (const Json& lamp : plan["lamps"].array())
        photo.lamps.push_back({triple(lamp["at"]), float(lamp["radius"].number()), triple(lamp["light"])});
    Dice dice(plan["dice"].number());
    places.at(plan["place"].text())(photo, dice);

    Texture picture = outOfFocus(photo.take(Width, Height, Rays));
    develop(picture);
    const vec3 night = rgb(0x0B0E10);  // as dark as the panels' wells, and no darker
    for (vec4& pixel : picture.pixels) {
        const vec3 seen = glm::pow(vec3(pixel), vec3(.85f));
        // A little noise, or so dark a picture would show where one shade ends and the next begins.
        const float grain = (dice() + dice() - 1) / 255;
        pixel = vec4(glm::clamp(glm::mix(night, vec3(Lightest), seen) + grain, 0.f, Lightest), 1);
    }
    return picture;
}
