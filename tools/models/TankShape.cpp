#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <map>

#include "Camouflage.h"
#include "Film.h"
#include "ModelRenderer.h"
#include "Recipes.h"
#include "TankShape.h"
#include "runtime/base/Error.h"

namespace {

const Paint dark{rgb(0x141515), 0.3f}, steel{rgb(0x2B2D2D), 0.5f}, glass{rgb(0x2A454E), 1},
    rubber{rgb(0x131415), 0.15f}, links{rgb(0x2C2D2F), 0.2f}, canvas{rgb(0x423C2B)}, lamp{rgb(0xFFF1D0), 1},
    amber{rgb(0xE8921E), 1}, gunmetal{rgb(0x191B1C), .4f}, signal{rgb(0xF0640A), 0.3f}, red{rgb(0xA01A0C), 1},
    fan{rgb(0x121414), 0.3f}, rope{rgb(0x1C1B1A), 0.4f}, wire{rgb(0x060606), 0}, rust{rgb(0x2C211B), 0.1f},
    can{rgb(0x1C2018), 0.3f}, bright{rgb(0x5C2406), 0.3f};

// Adds two small plates just above the paint, on the left and on the right, which show the decal.
void badge(Solid& solid, vec3 middle, vec3 normal, float size, const Paint& paint) {
    for (const float side : {1.f, -1.f}) {
        const vec3 out = glm::normalize(normal * vec3(1, side, 1)),
                   at = middle * vec3(1, side, 1) + out * .025f;
        const vec3 up = glm::normalize(vec3(0, 0, 1) - out * out.z) * size / 2.f, right = glm::cross(up, out);
        solid.face({at - right - up, at + right - up, at + right + up, at - right + up}, paint);
    }
}

Solid::Extent both(int side, float a, float b) { return {side * a, side * b}; }

// A gun of the standard length and width, in the middle of the turret. Guns differ in the thickness of their
// sleeve and their muzzle brake.
Solid barrel(const Paint& paint, float sleeve = .175f, float brake = .165f) {
    Solid s;
    const auto part = [&](const Paint& look, const Solid::Side& side, int corners = 12) {
        s.turn(side, {0, 0, 1.9f}, 0, look, corners);
    };
    constexpr int Round = 20;  // many corners, since the muzzle is very near to the camera in the garage
    part(dark, {{1.8, .2}, {2.05, .2}, {2.12, .15}}, Round);
    part(paint, {{2.05, .125}, {3.15, .115}});
    part(dark, {{3.12, .12}, {3.18, sleeve}, {3.22, sleeve}}, Round);
    part(paint, {{3.22, sleeve}, {3.78, sleeve}, {3.86, .12}}, Round);
    part(paint, {{3.84, .105}, {5.02, .098}});
    part(gunmetal,
         {{4.98, .1},
          {5.03, .9f * brake},
          {5.08, brake},
          {5.43, brake},
          {5.5, .85f * brake},
          {5.48, .075},
          {5.465, .074}},
         Round);
    // The hole of the muzzle is shallow. The wall of a deep one would shine in the light behind the tank.
    for (size_t i = s.faces.size() - Round - 2; i < s.faces.size(); ++i) s.faces[i].paint = &wire;
    for (const float x : {2.45f, 2.85f, 4.25f, 4.65f}) part(dark, {{x, .135}, {x + .05f, .135}}, 10);
    return s.smooth();
}

// The armour around the root of the barrel. `MaskWidth` is half its width.
constexpr float MaskWidth = .5f;
Solid mask(const Paint& paint) {
    Solid s;
    s.slab({{1.1, 1.66}, {1.86, 1.76}, {1.95, 1.86}, {1.86, 2.04}, {1.1, 2.2}}, {-MaskWidth, MaskWidth},
           paint, .06f);
    return s;
}

Solid pods(const Paint& paint) {
    Solid s;
    for (const int side : {-1, 1}) {
        s.box({-1.1f, .75f}, both(side, 1.3f, 2.02f), {2, 2.72f}, paint, .06f);
        for (int i = 0; i < 6; ++i)
            s.turn({{.74, .13}, {.8, .13}, {.8, .1}, {.7, .1}},
                   {0, side * (1.48f + .36f * (i % 2)), 2.14f + .22f * (i / 2)}, 0, i == 4 ? signal : dark,
                   8);
    }
    return s;
}

// A round rope through some points.
void cable(Solid& s, const std::vector<vec3>& points, float radius, const Paint& paint) {
    std::vector<std::vector<vec3>> rings;
    for (size_t i = 0; i < points.size(); ++i) {
        const vec3 way = points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0];
        const vec3 a = glm::normalize(glm::cross(way, vec3(1, 0, 0))), b = glm::normalize(glm::cross(way, a));
        auto& ring = rings.emplace_back();
        for (int k = 0; k < 5; ++k) {
            const float turn = k * glm::two_pi<float>() / 5;
            ring.push_back(points[i] + radius * (std::cos(turn) * a + std::sin(turn) * b));
        }
    }
    s.loft(rings, paint);
}

constexpr float Bustle = 2.08f;  // how far the turret reaches back

// The armour of a turret, described by five outlines (`rings`) from the bottom to the top.
struct Armor {
    struct Ring {
        float z, nose, noseWidth, width, tail, tailWidth;  // widths are measured from the middle to each side
    };
    Ring rings[5];
    float lift = 0;       // how much higher the roof is than on a normal turret
    bool isCast = false;  // cast armour has no edges
};
constexpr Armor Welded{{{1.62, 1.25, .42, 1.18, -1.5, .95},
                        {1.8, 1.62, .55, 1.42, -1.72, 1.1},
                        {2.12, 1.3, .52, 1.22, -1.68, 1.02},
                        {2.36, .72, .42, .92, -1.5, .86},
                        {2.4, .62, .38, .86, -1.44, .8}}};
constexpr Armor Cast{{{1.62, 1.4, .6, 1.3, -1.55, .8},
                      {1.78, 1.6, .68, 1.5, -1.75, .9},
                      {2.08, 1.4, .6, 1.34, -1.62, .86},
                      {2.3, .95, .46, 1.06, -1.5, .8},
                      {2.4, .55, .36, .84, -1.4, .74}},
                     0,
                     true};
constexpr Armor Wedge{{{1.62, 1.2, .5, 1.2, -1.5, 1.05},
                       {1.74, 1.85, .5, 1.66, -1.75, 1.3},
                       {2.24, 1.1, .52, 1.5, -1.7, 1.2},
                       {2.37, .8, .5, 1.3, -1.55, 1.05},
                       {2.4, .75, .48, 1.25, -1.5, 1}}};
constexpr Armor Tower{{{1.62, 1.3, .95, 1.3, -1.5, 1.1},
                       {1.72, 1.45, 1.05, 1.44, -1.7, 1.2},
                       {2.6, 1.1, .9, 1.24, -1.66, 1.04},
                       {2.76, .95, .78, 1.1, -1.5, .92},
                       {2.8, .9, .74, 1.05, -1.44, .88}},
                      .4f};
const std::map<std::string, Armor> Armors{
    {"welded", Welded}, {"cast", Cast}, {"wedge", Wedge}, {"tower", Tower}};

Solid armorOf(const Armor& armor, const Paint& paint) {
    std::vector<std::vector<vec3>> rings;
    for (const auto& [z, nose, noseWidth, width, tail, tailWidth] : armor.rings) {
        rings.push_back({{nose, -noseWidth, z},
                         {nose, noseWidth, z},
                         {nose - .95f, width, z},
                         {tail + .7f, width, z},
                         {tail, tailWidth, z},
                         {tail, -tailWidth, z},
                         {tail + .7f, -width, z},
                         {nose - .95f, -width, z}});
    }
    Solid s;
    s.loft(rings, paint);
    return armor.isCast ? s.smooth(50) : s;
}

// A roll of canvas along the y axis, with two straps.
Solid bundle(float half, float radius) {
    Solid s;
    s.turn({{-half, .5f * radius}, {-half + .06f, radius}, {half - .06f, radius}, {half, .5f * radius}},
           vec3(0), 1, canvas);
    s.smooth(65);
    for (const float y : {-.5f * half, .5f * half})
        s.turn({{y - .025f, radius + .012f}, {y + .025f, radius + .012f}}, vec3(0), 1, dark);
    return s;
}

Solid turretOf(const Paint& paint) {
    Solid s;
    s.turn({{1.5, 1.25}, {1.64, 1.25}}, {-.1f, 0, 0}, 2, dark, 20);
    s.box({-Bustle, -1.5f}, {-1.02f, 1.02f}, {1.74f, 2.24f}, paint, .04f);
    // Adds rolls of canvas in a rack.
    const Solid large = bundle(.47f, .2f), small = bundle(.36f, .15f);
    s.put(large, {.25f - Bustle, .5f, 2.4f}).put(large, {.27f - Bustle, -.48f, 2.4f});
    s.put(small, {.34f - Bustle, .1f, 2.67f}, .1f);
    s.box({-Bustle, .04f - Bustle}, {-1, 1}, {2.33f, 2.37f}, dark, 0);
    // Adds spare track links beside the tank's number.
    for (const float z : {1.77f, 1.91f, 2.05f}) {
        s.box({-Bustle - .08f, -Bustle}, {-.94f, -.24f}, {z, z + .115f}, links, .02f);
        for (const float y : {-.9f, -.52f})
            s.box({-Bustle - .12f, -Bustle - .07f}, {y, y + .24f}, {z + .02f, z + .095f}, links, 0);
    }
    for (const int side : {-1, 1}) {
        s.box({.3f, .78f}, both(side, .95f, 1.24f), {2.08f, 2.13f}, dark, 0);
        for (int i = 0; i < 4; ++i)  // smoke launchers
            s.turn({{0, .055}, {.28, .055}, {.28, .035}}, {.34f + .11f * i, side * (1.22f - .07f * i), 2.19f},
                   0, dark, 6);
        s.turn({{2.2, .06}, {2.46, .045}}, {-1.4f, side * .88f, 0}, 2, dark, 4);
        std::vector<vec3> aerial;  // bent by the wind
        for (const float t : {0.f, .3f, .55f, .8f, 1.f})
            aerial.emplace_back(-1.4f - 1.1f * t * t, side * (.88f + .5f * t * t),
                                2.44f + (side > 0 ? 1.f : 1.5f) * t);
        cable(s, aerial, .011f, wire);
    }
    return s;
}

// The commander's hatch with its periscopes, the loader's hatch, the sight and a machine gun.
Solid roof(const Paint& paint) {
    Solid s;
    const vec3 commander(-.42f, .42f, 0), loader(-.45f, -.42f, 0);
    s.turn({{2.36, .4}, {2.5, .38}, {2.56, .3}}, commander, 2, paint);
    s.turn({{2.56, .27}, {2.6, .25}}, commander, 2, dark);
    s.turn({{2.38, .3}, {2.44, .28}}, loader, 2, paint).smooth();
    Solid periscope, hinge, bolt;
    periscope.slab({{-.05, 0}, {.05, 0}, {.035, .1}, {-.05, .1}}, {-.07f, .07f}, dark, .01f);
    periscope.face(
        {{.055f, -.052f, .018f}, {.055f, .052f, .018f}, {.043f, .052f, .082f}, {.043f, -.052f, .082f}},
        glass);
    for (const float y : {-.1f, .1f}) hinge.turn({{y - .05f, .032}, {y + .05f, .032}}, vec3(0), 1, dark, 6);
    hinge.box({0, .14f}, {-.13f, .13f}, {-.01f, .016f}, dark, 0);
    bolt.turn({{-.01, .026}, {.018, .02}}, vec3(0), 2, dark, 6);
    for (int i = 0; i < 8; ++i) {
        const float turn = (i + .5f) * glm::quarter_pi<float>();
        s.put(periscope, commander + vec3(.345f * std::cos(turn), .345f * std::sin(turn), 2.45f), turn);
    }
    s.put(periscope, {-.05f, -.42f, 2.4f}).put(periscope, {-.12f, -.62f, 2.39f}, -.7f);
    s.put(hinge, commander + vec3(-.3f, 0, 2.6f)).put(hinge, loader + vec3(-.32f, 0, 2.44f));
    // Adds the handles of both hatches.
    for (const vec3& lid : {commander + vec3(.1f, 0, 2.61f), loader + vec3(.1f, 0, 2.45f)}) {
        s.box({lid.x - .012f, lid.x + .012f}, {lid.y - .09f, lid.y + .09f}, {lid.z + .03f, lid.z + .05f},
              steel, 0);
        for (const float y : {-.08f, .08f})
            s.box({lid.x - .012f, lid.x + .012f}, {lid.y + y - .012f, lid.y + y + .012f},
                  {lid.z - .01f, lid.z + .03f}, steel, 0);
    }
    for (int i = 0; i < 8; ++i) {
        const float turn = (i + .5f) * glm::quarter_pi<float>();
        s.put(bolt, loader + vec3(.24f * std::cos(turn), .24f * std::sin(turn), 2.445f));
    }
    // The roof is welded from three plates, with an air outlet at the back.
    s.box({-.99f, -.955f}, {-.83f, .83f}, {2.385f, 2.413f}, paint, 0);
    s.box({.13f, .165f}, {-.6f, .6f}, {2.385f, 2.413f}, paint, 0);
    s.turn({{2.38, .15}, {2.45, .15}, {2.48, .09}}, {-1.22f, 0, 0}, 2, paint, 10);
    for (const float y : {-.62f, .62f}) s.put(bolt, {-1.1f, y, 2.41f}).put(bolt, {-1.34f, y, 2.41f});

    s.box({.22f, .6f}, {-.66f, -.3f}, {2.34f, 2.68f}, paint, .04f);
    s.box({.59f, .67f}, {-.64f, -.32f}, {2.635f, 2.66f}, paint, 0);  // keeps rain off the sight's glass
    s.box({.585f, .605f}, {-.63f, -.33f}, {2.44f, 2.64f}, dark, 0);
    s.face({{.61f, -.6f, 2.46f}, {.61f, -.36f, 2.46f}, {.61f, -.36f, 2.62f}, {.61f, -.6f, 2.62f}}, glass);
    for (const float x : {.28f, .54f}) s.put(bolt, {x, -.6f, 2.68f}).put(bolt, {x, -.36f, 2.68f});
    s.box({.02f, .2f}, {.31f, .51f}, {2.36f, 2.64f}, dark, .02f);  // mount of the machine gun
    s.box({-.1f, .34f}, {.36f, .46f}, {2.62f, 2.74f}, dark, 0);
    s.turn({{.3, .038}, {1.02, .038}}, {0, .41f, 2.69f}, 0, dark, 6);
    return s;
}

// Additional armour on both sides of the gun, which makes a turret broad.
Solid cheeks(const Paint& paint) {
    Solid s;
    for (const float side : {1.f, -1.f}) {
        const auto ring = [side](float z, float in) {
            return std::vector<vec3>{{1.78f - 1.5f * in, side * .55f, z},
                                     {1.28f - 1.2f * in, side * (1.36f - in), z},
                                     {.1f, side * (1.66f - in), z},
                                     {in - 1.4f, side * (1.54f - in), z},
                                     {in - 1.4f, side * 1, z}};
        };
        s.loft({ring(1.74f, .12f), ring(1.8f, 0), ring(2.14f, .08f), ring(2.25f, .3f)}, paint);
    }
    return s;
}

// The mast with which a scout tank looks over walls.
Solid mast(const Paint& paint) {
    Solid s;
    s.turn({{2.36, .11}, {2.46, .07}, {3.2, .055}}, {-1.15f, -.5f, 0}, 2, dark, 6);
    s.box({-1.32f, -.94f}, {-.74f, -.26f}, {3.16f, 3.48f}, paint, .05f);
    s.face({{-.935f, -.68f, 3.22f}, {-.935f, -.32f, 3.22f}, {-.935f, -.32f, 3.42f}, {-.935f, -.68f, 3.42f}},
           glass);
    return s;
}

// The rear deck slopes down from `DeckTop` to `DeckEnd`. The engine is below it, under two fans.
constexpr vec2 DeckEnd(-3.2f, 1.38f), DeckTop(-1.75f, 1.62f);

// A horizontal fan of the engine.
Solid blower(const Paint& paint) {
    Solid s;
    s.turn({{-.03, .5}, {.07, .5}, {.09, .46}, {.09, .41}, {.03, .4}}, vec3(0), 2, paint, 16);
    s.faces.pop_back();
    std::vector<vec3> disc;
    for (int i = 0; i < 16; ++i) {
        const float turn = i * glm::pi<float>() / 8;
        disc.emplace_back(.42f * std::cos(turn), .42f * std::sin(turn), .045f);
    }
    s.face(disc, fan);
    for (Face& face : s.faces) face.isRound = true;  // round parts have no worn, bright edges
    return s;
}

// Adds the details of the rear, which the player sees during the whole battle.
void rear(Solid& s, const Paint& paint) {
    const vec2 slope = DeckTop - DeckEnd, middle = DeckEnd + .53f * slope;
    Solid exhaust;  // a pipe with two rings around it
    exhaust.turn({{-.23, .08}, {-.19, .12}, {.19, .12}, {.23, .08}}, vec3(0), 1, rust, 10).smooth(65);
    for (const float y : {-.13f, .05f}) exhaust.turn({{y, .135}, {y + .08f, .135}}, vec3(0), 1, steel, 10);
    for (const int side : {-1, 1}) {
        s.put(blower(paint), {middle.x, side * .56f, middle.y}, 0, 1, std::atan2(slope.y, slope.x));
        s.box({-3.5f, -3.22f}, both(side, .84f, 1.2f), {.98f, 1.42f}, side < 0 ? bright : can, .05f);
        s.box({-3.52f, -3.2f}, both(side, .82f, 1.22f), {1.14f, 1.19f}, dark, 0);
    }
    s.put(exhaust, {-3.36f, .56f, 1.2f});

    // The tow cable hangs loosely from one hook to the other.
    std::vector<vec3> loop;
    for (int i = 0; i <= 12; ++i) {
        const float t = i / 12.f, slack = 6.75f * t * t * (1 - t);  // lowest on the left
        loop.emplace_back(-3.2f - .12f * slack, glm::mix(-1.14f, 1.14f, t),
                          1.06f - .1f * t - .3f * slack + .05f * std::sin(9 * t));
    }
    cable(s, loop, .032f, rope);
}

Solid skirts(const Paint& paint) {
    Solid s;
    for (const int side : {-1, 1}) {
        for (int i = 0; i < 6; ++i) {
            const float x = 2.62f - i * .93f, low = i < 2 ? .6f : .66f, out = i < 3 ? 1.9f : 1.85f;
            s.slab({{x, low + .1}, {x - .1, low}, {x - .8, low}, {x - .9, low + .1}, {x - .9, 1.2}, {x, 1.2}},
                   both(side, 1.76f, out), paint, .03f);
            for (const float bolt : {.16f, .74f})
                s.turn({{side * 1.84, .035}, {side * (out + .025), .03}}, {x - bolt, 0, 1.14f}, 1, dark, 4);
        }
    }
    return s;
}

// onNose() returns a point `h` above the sloped front of the hull. plate() adds a plate that lies on it.
vec2 onNose(float x, float h = 0) { return vec2(x + .3f * h, 1.6f - (x - 1.6f) * .346f + .95f * h); }
void plate(Solid& s, Solid::Extent x, Solid::Extent y, float h, const Paint& paint) {
    s.slab({onNose(x.low), onNose(x.high), onNose(x.high, h), onNose(x.low, h)}, y, paint, .02f);
}

// Spare links of the track, on the nose.
Solid spareLinks() {
    Solid s;
    plate(s, {1.98f, 2.45f}, {-.84f, .84f}, .075f, dark);
    for (int i = 0; i < 5; ++i) plate(s, {2.05f, 2.38f}, {i * .32f - .78f, i * .32f - .5f}, .14f, links);
    return s;
}

// A block of reactive armour.
Solid brick(const Paint& paint) {
    Solid s;
    s.box({-.155f, .155f}, {-.165f, .165f}, {0, .11f}, paint, 0);
    return s;
}

// Two rows of blocks of reactive armour on the nose.
Solid bricks(const Solid& brick) {
    Solid s;
    for (int i = 0; i < 12; ++i) {
        const vec2 at = onNose(1.9f + .36f * (i / 6), .04f);
        s.put(brick, {at.x, (i % 6 - 2.5f) * .36f, at.y}, 0, 1, -.333f);
    }
    return s;
}

// Blocks of reactive armour on the cheeks, except where the decal is.
Solid cheekBricks(const Solid& cheeks, const Solid& brick) {
    Solid s;
    for (const Face& plate : cheeks.faces) {
        const auto& p = plate.points;
        const vec3 up = plate.normal(), way = p[1] - p[0];
        const float length = glm::length(way);
        if (length < .7f || std::abs(up.z) > .5f || (std::abs(up.y) > .9f && p[0].x + p[1].x > 0)) continue;
        const vec3 along = way / length, low = (p[0] + p[1]) / 2.f, high = (p[2] + p[3]) / 2.f;
        const int count = int(length / .33f);
        for (int i = 0; i < count; ++i) {
            const vec3 at = glm::mix(low, high, .52f) + along * (i + .5f - .5f * count) * .34f;
            s.put(brick, mat4(vec4(along, 0), vec4(glm::cross(up, along), 0), vec4(up, 0), vec4(at, 1)));
        }
    }
    return s;
}

// The fenders over the front of the tracks.
Solid fenders(const Paint& paint) {
    Solid s;
    for (const int side : {-1, 1})
        s.slab({{2.3, 1.16}, {3.1, 1.1}, {3.42, .86}, {3.46, .9}, {3.14, 1.18}, {2.3, 1.24}},
               both(side, 1.18f, 1.86f), paint, .01f);
    return s;
}

Solid hull(const Paint& paint) {
    Solid s;
    s.slab({{3.05, .92}, {2.62, .36}, {-2.74, .28}, {-3.05, .9}, {-3.05, 1.1}, {3.05, 1.1}}, {-1.2f, 1.2f},
           paint, .03f);
    s.slab(
        {{3.22, 1.04}, {3.14, .92}, {-3.12, .88}, {-3.26, .98}, DeckEnd, DeckTop, {1.35, 1.62}, {1.6, 1.6}},
        {-1.74f, 1.74f}, paint, .06f);
    for (Face& face : s.faces) {  // the hull gets narrower towards the top
        for (vec3& corner : face.points) corner.y *= 1 - .24f * std::max(0.f, corner.z - .9f);
    }
    plate(s, {1.75f, 2.95f}, {-.95f, .95f}, .05f, paint);
    for (const int side : {-1, 1}) {
        const vec2 nose = onNose(2.72f, .14f);
        s.box({nose.x - .16f, nose.x + .12f}, both(side, 1.12f, 1.46f), {nose.y - .08f, nose.y + .14f}, dark,
              .04f);
        s.turn({{nose.x + .1, .08}, {nose.x + .15, .075}}, {0, side * 1.22f, nose.y + .03f}, 0, lamp);
        s.turn({{nose.x + .1, .075}, {nose.x + .14, .07}}, {0, side * 1.38f, nose.y + .03f}, 0, amber);
        s.box({2.9f, 3.2f}, both(side, .7f, .86f), {.74f, .96f}, paint);
        s.turn({{-.04, .085}, {.04, .085}}, {3.2f, side * .78f, .84f}, 1, dark, 8);
        s.box({-3.1f, 2.34f}, both(side, 1.5f, 1.86f), {1.19f, 1.24f}, paint, .01f);  // above the track
        s.box({-1.2f, -.2f}, both(side, 1.5f, 1.83f), {1.22f, 1.5f}, paint, .04f);
        for (const float x : {-.9f, -.5f})
            s.box({x - .03f, x + .03f}, both(side, 1.45f, 1.85f), {1.22f, 1.52f}, dark, 0);
        s.turn({{-.1, .035}, {1.4, .035}}, {0, side * 1.4f, 1.66f}, 0, dark, 5);
        // The towing hooks and the mudguards.
        s.box({-3.12f, -2.9f}, both(side, .78f, .9f), {.66f, .86f}, dark);
        s.turn({{-.05, .09}, {.05, .09}}, {-3.12f, side * .84f, .72f}, 1, steel, 8);
        const float torn = side < 0 ? .08f : 0;
        s.slab({{-3.24, 1.1}, {-3.34, .82 + torn}, {-3.31, .82 + torn}, {-3.2, 1.1}},
               both(side, 1.2f, 1.8f - torn), paint, 0);
        s.box({-3.3f, -3.16f}, both(side, 1.35f, 1.49f), {1.21f, 1.33f}, dark, .02f);
        s.turn({{-3.33, .055}, {-3.28, .055}}, {0, side * 1.42f, 1.27f}, 0, side > 0 ? red : glass, 6);
    }
    // On one side a locker stands above the tracks, on the other lies a roll of canvas.
    s.slab({{-2.95, 1.22}, {-1.4, 1.22}, {-1.4, 1.68}, {-2.95, 1.6}}, {1.42f, 1.84f}, paint, .04f);
    for (const float x : {-2.5f, -1.8f}) s.box({x - .03f, x + .03f}, {1.4f, 1.86f}, {1.22f, 1.67f}, dark, 0);
    s.put(bundle(.78f, .2f), {-2.17f, -1.66f, 1.43f}, glm::half_pi<float>());
    rear(s, paint);
    return s;
}

// The track lies around all wheels like a rubber band. Returns its lower half if the `points` on the wheels'
// rims are sorted from rear to front, and its upper half if they are sorted from front to rear.
std::vector<vec2> band(const std::vector<vec2>& points) {
    std::vector<vec2> half;
    for (const vec2& p : points) {
        while (half.size() > 1) {
            const vec2 a = half.back() - half[half.size() - 2], b = p - half[half.size() - 2];
            if (a.x * b.y > a.y * b.x) break;
            half.pop_back();
        }
        half.push_back(p);
    }
    half.pop_back();
    return half;
}

// A wheel of radius 1, whose dish faces to one side.
Solid wheel(int side, const Paint& paint) {
    constexpr int Round = 14;
    Solid wheel;
    wheel.turn({{-.2, .87}, {-.17, 1}, {.17, 1}, {.2, .87}}, vec3(0), 1, rubber, Round);
    wheel
        .turn({{side * .12, .78}, {side * .22, .78}, {side * .17, .47}, {side * .27, .38}}, vec3(0), 1, paint,
              Round)
        .smooth();
    std::erase_if(wheel.faces, [side](const Face& face) {
        const float out = face.normal().y * side;
        return out < -.4f || (out < .1f && face.paint != &rubber);
    });
    return wheel;
}

// Returns the brightness of the cap over a wheel's axle, with its bolts.
float axleCap(const Atlas::Spot& spot) {
    if (std::abs(spot.normal.y) < .99f || spot.at.z > 1.1f || std::abs(std::abs(spot.at.y) - 1.77f) > .004f)
        return 1;
    const vec2 at = spot.on / spot.half;
    const float out = glm::length(at), turn = std::atan2(at.y, at.x), step = glm::two_pi<float>() / 6;
    const float beside = turn - step * std::round(turn / step);
    const float bolt = glm::length(vec2(out * std::cos(beside) - .68f, out * std::sin(beside)));
    if (bolt < .17f) return bolt < .11f ? 1.5f : .4f;
    return out < .3f ? 1.3f : out < .37f ? .4f : .8f;
}

constexpr int Links = 60;  // number of links in each track
constexpr float LinkLength = .23f;

Solid trackLink() {
    Solid link;
    link.box({-LinkLength * .46f, LinkLength * .46f}, {-.31f, .31f}, {-.035f, .035f}, links, 0);
    link.box({-LinkLength * .2f, LinkLength * .2f}, {-.3f, .3f}, {-.075f, -.03f}, links, 0);
    return link;
}

// Fast tanks run on five large wheels, others on six.
Solid track(int side, bool isFast, const Solid& wheel, const Solid& link) {
    Solid s;
    std::vector<vec2> rim;
    std::vector<vec3> wheels{{2.8f, .66f, .34f}, {-2.8f, .68f, .36f}};  // x, z and radius of each wheel
    const vec3 first = isFast ? vec3(-1.95f, .505f, .455f) : vec3(-1.98f, .42f, .37f);
    for (int i = 0; i < (isFast ? 5 : 6); ++i)
        wheels.push_back(first + vec3(i * (isFast ? .96f : .79f), 0, 0));
    for (const vec3& w : wheels) {
        s.put(wheel, glm::scale(glm::translate(mat4(1), vec3(w.x, side * 1.5f, w.y)), vec3(w.z, 1, w.z)));
        for (int i = 0; i < 32; ++i) {
            const float turn = i * glm::pi<float>() / 16;
            rim.emplace_back(w.x + (w.z + .04f) * std::cos(turn), w.y + (w.z + .04f) * std::sin(turn));
        }
    }
    std::sort(rim.begin(), rim.end(), [](vec2 a, vec2 b) { return a.x != b.x ? a.x < b.x : a.y < b.y; });
    std::vector<vec2> belt = band(rim);
    std::reverse(rim.begin(), rim.end());
    for (const vec2& p : band(rim)) belt.push_back(p);
    belt.push_back(belt[0]);

    std::vector<float> way{0};
    for (size_t i = 1; i < belt.size(); ++i) way.push_back(way.back() + glm::distance(belt[i - 1], belt[i]));
    const auto at = [&](float t) {
        t = std::fmod(t, way.back());
        const size_t i = std::upper_bound(way.begin(), way.end() - 1, t) - way.begin();
        return glm::mix(belt[i - 1], belt[i], (t - way[i - 1]) / (way[i] - way[i - 1]));
    };
    // Begins at the front: all links share the texture of the first one, with its light and shade, which suit
    // most of the visible links.
    for (int i = 0; i < Links; ++i) {
        const float t = way.back() * (.45f + float(i) / Links);
        const vec2 p = at(t), ahead = at(t + .04f) - p;
        s.put(link, {p.x, side * 1.5f, p.y}, 0, 1, std::atan2(ahead.y, ahead.x));
    }
    // Adds a band behind the ends of the links. In the simplified model for distant tanks, the links are
    // flat, so the track would seem to float below the wheels. That model also loses short faces, so the
    // pieces of the band are long.
    vec2 last = belt[0];
    for (const vec2& next : belt) {
        if (glm::distance(last, next) < .12f) continue;
        const vec2 way = glm::normalize(next - last);
        const auto edge = [&](vec2 p, float out) {
            return vec3(p.x + out * way.y, side * 1.8f, p.y - out * way.x);
        };
        std::vector<vec3> strip{edge(last, -.04f), edge(next, -.04f), edge(next, .06f), edge(last, .06f)};
        if (side < 0) std::ranges::reverse(strip);
        s.face(strip, links);
        last = next;
    }
    // The wheels at both ends are closed towards the hull; otherwise, the track would be transparent there.
    for (const vec3& w : {wheels[0], wheels[1]}) {
        std::vector<vec3> disc;
        for (int i = 0; i < 10; ++i) {
            const float turn = side * i * glm::pi<float>() / 5;
            disc.emplace_back(w.x + w.z * std::cos(turn), side * 1.3f, w.y + w.z * std::sin(turn));
        }
        s.face(disc, rubber);
    }
    return s;
}

// Returns the colour of the camouflage: patches with sharp edges, in three tones of one colour.
vec3 camouflage(const Atlas::Spot& spot) {
    static const Camouflage patches("patches");
    const vec3 shares = patches.shares(1.3f * spot.at + vec3(0, .4f, 0), spot.normal, .02f);
    return spot.paint.color * (1 - .72f * shares.y + .6f * shares.z);
}

// Whether the spot is on the gun. It is so narrow that patches and bolts would hide its shape.
bool onGun(const Atlas::Spot& spot) { return spot.at.x > 1.95f && spot.at.z > 1.65f; }

// Returns how muddy a spot is, from 0 to 1. Mud sticks to everything that is no higher than the wheels.
float muddy(const Atlas::Spot& spot) {
    const vec3& p = spot.at;
    if (p.z > 1.2f) return 0;
    const float high = p.z + .3f * (clouds(p * 2.6f, 21) - .5f) + .5f * (clouds(p * 9.f, 22) - .5f);
    return .35f * glm::smoothstep(.95f, .45f, high) + .35f * glm::smoothstep(.74f, .68f, high);
}

// How much wider fine lines are on other players' tanks, whose smaller textures would lose thin lines.
constexpr float Coarse = 2.2f;

// Whether the spot is on a small part that is mounted on the armour.
bool isFitting(const Atlas::Spot& spot) { return std::max(spot.half.x, spot.half.y) < .2f; }

// Returns the brightness of the details on a plate: seams, bolts, bright upper rims, and streaks that rain
// has washed down from there.
float plateTone(const Atlas::Spot& spot, float coarse = 1) {
    const vec3& p = spot.at;
    const Face::Rim& rim = spot.rim;
    if (spot.edge || onGun(spot)) return 1;
    const bool flat = std::abs(spot.normal.z) > .75f;
    float tone = flat ? 1 : 1 - .2f * glm::smoothstep(.6f, .66f, clouds(p * vec3(13, 13, .9f), 24));
    if (std::abs(spot.normal.x) < .8f) {  // a joint between two plates
        const float beside = std::remainder(p.x - .42f, 1.16f) / coarse;
        tone *= std::abs(beside) < .012f ? .5f : std::abs(beside - .022f) < .01f ? 1.25f : 1;
    }
    const float away = rim.away / coarse, along = rim.along / coarse;
    if (away < .013f) tone *= flat || rim.out.z > .3f ? 1.35f : .6f;
    constexpr float Bolts = .19f;
    const float bolt = glm::length(vec2(std::remainder(along, Bolts), away - .055f));
    if (rim.length > .45f * coarse && bolt < .021f) tone *= bolt > .013f ? .55f : 1.3f;
    return tone;
}

// Whether the paint has flaked off, which happens below the upper rim of a plate.
bool chipped(const Atlas::Spot& spot) {
    return !onGun(spot) && spot.rim.out.z > .3f && clouds(spot.at * 9.f, 23) - 2.2f * spot.rim.away > .54f;
}

// Returns how much the upper rim of a large plate has been rubbed bright, from 0 to 1. From afar, this
// separates the tanks in a crowd from each other.
float rubbed(const Atlas::Spot& spot, float coarse = 1) {
    const bool leans = std::abs(spot.normal.z) < .85f && std::min(spot.half.x, spot.half.y) > .14f;
    if (!leans || spot.edge || onGun(spot) || spot.rim.out.z < .3f) return 0;
    if (coarse > 1) return glm::smoothstep(.048f, .036f, spot.rim.away / coarse);
    return glm::smoothstep(.034f, .022f, spot.rim.away) *
           (.4f + .6f * glm::smoothstep(.4f, .5f, clouds(spot.at * 5.f, 23)));
}

// Adds traces of use to a colour, such as upper edges that are rubbed bright.
vec3 worn(vec3 color, const Atlas::Spot& spot, float coarse) {
    const vec3& p = spot.at;
    const bool behindDeck = p.x < -2.9f && p.z > 1.5f && spot.normal.z > .9f;
    if (!spot.edge && !behindDeck)
        return glm::mix(chipped(spot) ? rgb(0x2A2724) : color * plateTone(spot, coarse), rgb(0x8C8671),
                        rubbed(spot, coarse));
    const float upper = glm::smoothstep(.1f, .4f, spot.normal.z);
    return glm::mix(.9f * color, rgb(0x8C8671),
                    upper * (.35f + .45f * glm::smoothstep(.47f, .5f, clouds(p * 7.f, 23))));
}

// Returns a brightness that makes the tank's shape clear from afar. The turret is lighter than the hull, with
// a dark gap below it. The sides of the hull have a bright upper rim and get darker below.
float moulded(const Atlas::Spot& spot) {
    const vec3& p = spot.at;
    if (onGun(spot)) return .8f;
    const bool side = std::abs(spot.normal.z) < .75f;
    if (p.z > 1.62f && std::abs(p.y) < 1.3f && std::abs(p.x) < 2.5f)
        return side ? .35f + .6f * glm::smoothstep(1.75f, 2.2f, p.z) : 1.4f;
    if (!side)
        return std::abs(p.y) > 1.5f ? 1.1f  // a bright line above the tracks
               : p.z > 1.66f        ? .85f
                                    : glm::mix(.25f, .85f, glm::smoothstep(1.7f, 3.f, glm::length(vec2(p))));
    if (spot.normal.x < -.7f) return .5f + .4f * glm::smoothstep(.85f, 1.35f, p.z);  // the rear of the hull
    if (p.z > 1.62f) return .7f;                                                     // lockers
    return .38f + .2f * glm::smoothstep(.6f, 1.3f, p.z) + .2f * glm::smoothstep(1.46f, 1.56f, p.z);
}

// Whether the spot is on a nut of a wheel. There is one on each face of the dish.
bool isNut(const Atlas::Spot& spot) {
    const float out = std::abs(spot.at.y);
    return spot.at.z < 1.1f && out > 1.67f && out < 1.73f && std::abs(spot.normal.y) > .8f &&
           glm::length(spot.on) < .02f;
}

// Returns the colour of a lamp: a lens that reflects the sky, in a dark rim.
vec3 lens(vec3 color, const Atlas::Spot& spot) {
    const vec2 at = spot.on / spot.half;
    if (spot.normal.x < .9f || glm::length(at) > .84f) return rgb(0x232526);
    const float glint = glm::smoothstep(.42f, .25f, glm::distance(at, vec2(-.25f, .3f)));
    return glm::mix(color * glm::mix(.5f, .95f, glm::smoothstep(.3f, -.7f, at.y)), vec3(1), glint);
}

// Returns the colour of a muzzle brake, which has two dark openings on each side and a worn, bright mouth.
vec3 muzzle(const Atlas::Spot& spot) {
    if (spot.normal.x > .9f) return rgb(0x37342F);
    const float along = std::abs(spot.on.x / spot.half.x);
    const bool isWindow = std::abs(spot.normal.y) > .7f && spot.half.x > .08f && along > .2f && along < .7f;
    return isWindow ? rgb(0x050505) : spot.paint.color;
}

// Returns the colour of a track link: two pads whose edges are worn bright, with dried mud in between.
vec3 tread(const Atlas::Spot& spot) {
    const float across = std::abs(std::abs(spot.at.y) - 1.5f);
    const vec3 mud = rgb(0x2A251F), steel = .7f * glm::mix(spot.paint.color, mud, clouds(spot.at * 14.f, 25));
    if (std::abs(spot.normal.y) > .5f) return steel;
    if (across < .035f || std::abs(across - .235f) < .014f) return .3f * spot.paint.color;
    return glm::mix(steel, rgb(0x8C8A84), .6f * glm::smoothstep(.022f, .01f, spot.rim.away));
}

// Returns the colour of the lower rear of the hull: dusty, with two round covers. It is dark, so that the
// tank seems to stand on its tracks.
vec3 belly(vec3 at) {
    const float cover = glm::length(vec2(std::abs(at.y) - .42f, 1.25f * (at.z - .6f)));
    const float high = at.z + .22f * (clouds(at * vec3(3, 7, 4), 26) - .5f);
    const vec3 dust = glm::mix(rgb(0x2E271F), rgb(0x665C4A), .25f + .75f * glm::smoothstep(.52f, .66f, high));
    return dust *
           (std::abs(cover - .15f) < .018f ? .35f
            : cover < .15f                 ? 1.25f
                                           : 1.f) *
           glm::mix(.2f, 1.f, glm::smoothstep(.42f, .85f, at.z));
}

// Returns the colour of a fan that is seen through the rings of its grating.
vec3 blades(vec2 at) {
    const float out = glm::length(at), turn = std::atan2(at.y, at.x) / glm::two_pi<float>();
    if (out < .07f || std::abs(std::remainder(out - .07f, .115f)) < .011f) return rgb(0x33352F);
    return glm::mix(rgb(0x07090A), rgb(0x2C3234), std::pow(glm::fract(7 * turn + 1.3f * out), 2.f));
}

// Returns the brightness of a roll of canvas, which has folds.
float folds(const vec3& p) {
    const float fold = clouds(p * vec3(5, 5, 16), 41) - .5f;
    return .82f + .9f * std::abs(fold) + .3f * (clouds(p * 3.f, 42) - .5f);
}

// Returns how far a place is inside the stroke of a heavy numeral. Each numeral is one line between the
// points of a grid of 3 x 5. Places go from 0 to 1, across and down.
float digit(char number, vec2 p) {
    constexpr std::string_view Strokes[] = {
        "0020240400",   "011014",       "010020220424", "00202212222404", "0002222024",
        "200002222404", "200004242202", "002014",       "02002024040222", "220200202404"};
    constexpr float Half = .105f;  // half the width of the stroke
    constexpr vec2 Size(.72f, 1);
    const std::string_view stroke = Strokes[number - '0'];
    const auto point = [&](size_t i) {
        return Half + vec2(stroke[i] - '0', stroke[i + 1] - '0') / vec2(2, 4) * (Size - 2 * Half);
    };
    float inside = -1;
    for (size_t i = 0; i + 2 < stroke.size(); i += 2) {
        const vec2 way = point(i + 2) - point(i), at = p * Size - point(i);
        const float along = std::clamp(glm::dot(at, way) / glm::dot(way, way), 0.f, 1.f);
        inside = std::max(inside, Half - glm::distance(at, along * way));
    }
    return inside;
}

// All ten numerals side by side, from which the game composes the numbers of other players. It draws only
// pixels with an alpha above 0.5. The alpha rises over four pixels, so that the edges have no steps.
Texture numerals() {
    constexpr int Width = 48, Height = 64;
    Texture texture(10 * Width, Height);
    for (int x = 0; x < texture.width; ++x) {
        for (int y = 0; y < Height; ++y) {
            const vec2 at =
                (vec2(x % Width, y) + .5f) / vec2(Width, Height) * vec2(1.22f, 1.08f) - vec2(.11f, .04f);
            const float share = .5f + Height / 4.f * digit(char('0' + x / Width), at);
            texture.at(x, y) =
                vec4(glm::mix(rgb(0x1E1B19), rgb(0xE0D8C4), std::clamp(2 * share, 0.f, 1.f)), share);
        }
    }
    return texture;
}

// Whether the spot is on the back of the turret, where the number is.
bool behindTurret(const Atlas::Spot& spot, float turret) {
    return spot.normal.x < -.9f && spot.at.z > 1.6f && std::abs(spot.at.x / turret + Bustle) < .01f;
}

// Whether there are white marks on the paint: the number on the skirts and behind the turret, two chevrons on
// the nose and on the rear.
bool marked(const std::string& number, float turret, const Atlas::Spot& spot) {
    const vec3& p = spot.at;
    const auto sprayed = [&](float right, float down) {  // `right` is in widths of a digit, `down` in heights
        const float across = right - std::floor(right);
        return right >= 0 && right < number.size() && down >= 0 && down < 1 && across < .82f &&
               digit(number[int(right)], {across / .82f, down}) > 0;
    };
    if (std::abs(p.y) > 1.8f && std::abs(spot.normal.y) > .9f)
        return sprayed((p.y > 0 ? 1.48f - p.x : p.x - .98f) / .26f, (1.1f - p.z) / .34f);
    if (behindTurret(spot, turret))
        return sprayed((.92f - p.y / turret) / .38f, (.595f - (p.z - 1.6f) / turret) / .42f);
    if (spot.normal.x < -.9f && p.x < -3.1f && std::abs(p.y) < .26f) {
        const float down = 1.35f - .55f * std::abs(p.y) - p.z;  // distance from the rim of the upper chevron
        return down > 0 && down < .3f && std::fmod(down, .155f) < .085f;
    }
    if (spot.normal.z < .8f || p.z < 1.1f || p.z > 1.45f || p.x < 2.5f || p.x > 2.9f || std::abs(p.y) > .36f)
        return false;
    return std::fmod(p.x - 2.5f + std::abs(p.y) * .45f, .17f) > .09f;
}

// Returns how much of a spot is white, so that marks have soft edges as wide as a spot.
float white(const std::string& number, float turret, Atlas::Spot spot) {
    constexpr float Near = .004f;
    const vec3 at = spot.at;
    float share = 0;
    for (const float a : {-Near, Near}) {
        for (const float b : {-Near, Near}) {
            const vec3 size = glm::abs(spot.normal);
            spot.at = at + (size.x > .8f ? vec3(0, a, b) : size.y > .8f ? vec3(a, 0, b) : vec3(a, b, 0));
            share += .25f * marked(number, turret, spot);
        }
    }
    return share;
}

// Returns how sooty a place is, from 0 to 1. The soot of the exhaust settles above it, and is blown forwards
// over the deck.
float sooty(vec3 p) {
    if (p.x > -1.6f || p.z > 1.9f) return 0;
    const float ahead = (p.x + 3.35f) / 1.7f;  // position along the streak of soot, from 0 to 1
    const float aside = std::abs(p.y - .56f) / (.2f + .2f * ahead);
    return .85f * std::max(0.f, 1 - aside * aside) * std::clamp(1.1f - ahead, 0.f, 1.f) *
           std::clamp((p.z - .95f) / .25f, 0.f, 1.f);
}

// Returns the colour of a wreck: soot and rust. The inside still glows, which is visible through the hatch
// and the fans, and so do some edges.
vec3 burnt(vec3 color, const Atlas::Spot& spot) {
    const vec3& p = spot.at;
    const vec3 soot = glm::mix(vec3(.13f * glm::dot(color, vec3(1))), rgb(0x41281B),
                               .7f * glm::smoothstep(.42f, .62f, clouds(p * 1.7f, 31)));
    const bool inside =
        &spot.paint == &fan || (p.z > 2.6f && glm::distance(vec2(p), vec2(-.42f, .42f)) < .3f);
    const float hot = inside ? 1 : spot.edge ? .6f * glm::smoothstep(.5f, .6f, clouds(p * 1.1f, 8)) : 0;
    return soot + hot * vec3(1.6f, .5f, .08f);
}

// Returns the colours of a skin that players can buy.
TankShape::Coat coat(const Json& look) {
    std::vector<vec3> colors;
    for (const Json& color : look["colors"].array())
        colors.push_back(rgb(std::stoul(color.text(), nullptr, 16)));
    if (colors.size() != 3) throw Error("a skin has three colors");
    return [colors, motif = Camouflage(look["motif"].text())](const Atlas::Spot& spot) {
        const vec3 shares = motif.shares(spot.at, spot.normal, .03f);
        return shares.x * colors[0] + shares.y * colors[1] + shares.z * colors[2] +
               (1 - shares.x - shares.y - shares.z) * camouflage(spot);
    };
}

// Returns the light on a surface by how much it faces up. Other directions don't matter, since tanks turn.
vec3 sunlit(float up) {
    const vec3 side(.74f, .78f, .85f);
    return up > 0 ? glm::mix(side, vec3(1.42f, 1.33f, 1.14f), up)
                  : glm::mix(side, vec3(.55f, .57f, .6f), -up);
}

// Returns the slope of a groove, which leads down to its middle from both sides.
float groove(float beside, float half) {
    return std::abs(beside) < half ? -std::sin(glm::pi<float>() * beside / half) : 0;
}

// Returns the slope of the scratches at a place on a flat plate.
vec2 scratched(vec2 at) {
    constexpr float Cell = .5f;
    const vec2 home = glm::floor(at / Cell);
    vec2 lean(0);
    for (int i = 0; i < 9; ++i) {
        const vec2 cell = home + vec2(i % 3 - 1, i / 3 - 1);
        const auto chance = [cell](float seed) {
            return glm::fract(std::sin(glm::dot(cell, vec2(12.99f, 78.23f)) + seed) * 4375.85f);
        };
        const float turn = .5f * chance(1) + (chance(2) < .3f ? 1.2f : -.1f), half = .06f + .14f * chance(3);
        const vec2 way(std::cos(turn), std::sin(turn)), aside(-way.y, way.x);
        const vec2 off = at - (cell + vec2(chance(4), chance(5))) * Cell;
        if (std::abs(glm::dot(off, way)) < half) lean += aside * groove(glm::dot(off, aside), .009f);
    }
    return lean;
}

// Returns the normal of a spot for the texture relief.png, which makes bevelled edges look round and shows
// the joints and scratches of plates.
vec3 bent(const Atlas::Spot& spot) {
    const vec3 &n = spot.normal, &p = spot.at;
    constexpr float Steep = .466f;  // 25 degrees
    vec3 lean = spot.aside;
    if (!spot.edge && (spot.paint.painted || spot.paint.gloss < 1)) {
        const vec3 size = glm::abs(n);
        const int across = size.x > size.y && size.x > size.z ? 1 : 0,
                  up = size.z > std::max(size.x, size.y) ? 1 : 2;
        const vec2 scratch = scratched({p[across], p[up]});
        lean[across] += .4f * scratch.x;
        lean[up] += .4f * scratch.y;
        if (spot.paint.painted) lean.x += groove(std::remainder(p.x - .42f, 1.16f), .026f);
    }
    const vec3 way = glm::normalize(n + Steep * (lean - n * glm::dot(lean, n)));
    return {glm::dot(way, spot.along), glm::dot(way, glm::cross(spot.along, n)), glm::dot(way, n)};
}

// Renders a tank for lists: from the front, above its shadow, in the hangar's light.
class Studio {
public:
    explicit Studio(const std::vector<ModelFile::Mesh>& tank) : _tank(tank) {
        // Chooses the angle and direction of the camera so that the tank just fills the picture, even with a
        // long gun.
        const mat4 view = glm::lookAtLH(From, To, vec3(0, 1, 0));
        constexpr float Aerials = 2.95f;  // height at which the aerials begin; the picture may cut them off
        vec2 low(0), high(0);
        for (const ModelFile::Mesh& mesh : tank) {
            for (const ModelFile::Vertex& vertex : mesh.vertices) {
                if (vertex.position.y > Aerials) continue;
                const vec3 seen = transformPoint(view * mesh.transform, vertex.position);
                low = glm::min(low, vec2(seen) / seen.z), high = glm::max(high, vec2(seen) / seen.z);
            }
        }
        const vec2 half = .51f * (high - low), middle = (low + high) / 2.f * glm::distance(From, To);
        _degrees = glm::degrees(2 * std::atan(std::max(half.x * Tall / Wide, half.y)));
        const vec3 right = glm::normalize(glm::cross(vec3(0, 1, 0), To - From)),
                   up = glm::normalize(glm::cross(To - From, right));
        _to = To + right * middle.x + up * middle.y;
    }

    Texture photo(const Texture& skin, const Texture& relief, const Texture& lamps) const {
        ModelRenderer renderer(Wide, Tall, From, _to, _degrees);
        ModelFile::Mesh floor;
        for (const vec2 corner : {vec2(-1, -1), vec2(-1, 1), vec2(1, 1), vec2(1, -1)})
            floor.vertices.push_back({{corner.x * 3, 0, corner.y * 4.8f}, {0, 1, 0}, corner, {}});
        floor.indices = {0, 1, 2, 0, 2, 3};
        renderer.add(floor, [](const ModelRenderer::Spot& spot) {
            const vec2 out = glm::max(glm::abs(spot.uv) - vec2(.52f, .67f), vec2(0)) / vec2(.48f, .33f);
            const float near = std::max(0.f, 1 - glm::length(out));
            return vec4(rgb(0x0B0E10), Shadow * near * near * near);
        });
        const float exposure = exposureOf(skin);
        Texture picture = take(renderer, [&](const ModelRenderer::Spot& spot) {
            constexpr vec3 Headlight(1.22f, 1.38f, 2.91f);
            if (glm::distance(vec3(std::abs(spot.at.x), spot.at.y, spot.at.z), Headlight) < .085f)
                return vec3(1, .98f, .92f);
            return lit(vec3(sample(skin, spot.uv)), sample(relief, spot.uv).a, exposure,
                       sample(lamps, spot.uv), spot);
        });
        for (int y = 0; y < Tall; ++y) {  // the shadow ends before the picture does
            for (int x = 0; x < Wide; ++x) {
                const float within = float(std::min({x, y, Wide - 1 - x, Tall - 1 - y})) / 45;
                if (float& cover = picture.at(x, y).a; cover <= Shadow) cover *= std::min(1.f, within);
            }
        }
        return picture;
    }

    // Returns a picture with the data by which the game paints a pattern on the tank's photo. Upper half: the
    // place on the pattern's texture, and how much the pattern covers there. Lower half: the light on the
    // tank, divided by 3, since it can exceed 1.
    Texture map(const Texture& skin, const Texture& lamps) const {
        ModelRenderer places(Wide, Tall, From, _to, _degrees), lights(Wide, Tall, From, _to, _degrees);
        const float exposure = exposureOf(skin);
        Texture map(Wide, 2 * Tall);
        const Texture above = take(
            places, [&](const ModelRenderer::Spot& spot) { return vec3(spot.uv, sample(skin, spot.uv).a); });
        const Texture below = take(lights, [&](const ModelRenderer::Spot& spot) {
            constexpr float Usual = .42f;
            return lit(vec3(Usual), .15f, exposure, sample(lamps, spot.uv), spot) / Usual / 3.f;
        });
        std::ranges::copy(above.pixels, map.pixels.begin());
        std::ranges::copy(below.pixels, map.pixels.begin() + above.pixels.size());
        return map;
    }

private:
    static constexpr int Wide = 798, Tall = 450;
    static constexpr float Shadow = .93f;  // strength of the shadow below the tank
    static constexpr vec3 From{-6.4f, 4.1f, 12.7f}, To{-.02f, 1.16f, 1.05f};

    Texture take(ModelRenderer& renderer,
                 const std::function<vec3(const ModelRenderer::Spot&)>& color) const {
        for (const ModelFile::Mesh& mesh : _tank)
            renderer.add(mesh, [&](const ModelRenderer::Spot& spot) { return vec4(color(spot), 1); });
        return renderer.picture();
    }

    static float exposureOf(const Texture& skin) {
        vec3 mean(0);
        for (const vec4& pixel : skin.pixels) mean += vec3(pixel) / float(skin.pixels.size());
        return .8f / (.06f + 5.5f * glm::dot(mean * mean, vec3(.33f)));
    }

    // The same light as in NearTankShader, but with stronger colours, which a small picture needs.
    static vec3 lit(vec3 color, float gloss, float exposure, vec4 lamps, const ModelRenderer::Spot& spot) {
        const vec2 ahead = glm::normalize(vec2(From.x, From.z)),
                   from(.64f * ahead.x + .77f * ahead.y, .64f * ahead.y - .77f * ahead.x);
        const vec3 key = glm::normalize(vec3(from.x, 1.3f, from.y)),
                   back = glm::normalize(vec3(-from.x, .6f, -from.y));
        vec4 four = glm::max(vec4(from, -from), 0.f);
        four *= four * four * four;
        four /= glm::dot(four, vec4(1));
        const float facing = std::clamp(glm::dot(spot.normal, spot.eye), 0.f, 1.f), high = spot.normal.y,
                    open = glm::dot(lamps, four);
        const float near = std::clamp(1 + .12f * glm::dot(vec2(spot.at.x, spot.at.z), from), .5f, 1.5f) *
                           std::clamp(.3f + .35f * spot.at.y, .4f, 1.f);
        const vec3 light = glm::mix(vec3(.15f, .13f, .11f), vec3(.1f, .14f, .19f), .5f * high + .5f) +
                           vec3(.42f, .44f, .46f) * facing +
                           vec3(.86f, .66f, .42f) * std::max(0.f, glm::dot(spot.normal, key)) * open * near +
                           vec3(.34f, .52f, .74f) * std::max(0.f, glm::dot(spot.normal, back)) *
                               glm::dot(lamps, vec4(four.z, four.w, four.x, four.y));
        const float rim = std::clamp(4 * (spot.eye.y * high - facing) + .06f, 0.f, 1.f) *
                          std::clamp(spot.at.y - .9f, 0.f, 1.f);
        const float shine =
            std::pow(std::max(0.f, glm::dot(spot.normal, glm::normalize(spot.eye + key))), 8.f);
        color = color * color * light * exposure + vec3(.8f, 1.1f, 1.4f) * rim +
                vec3(1.5f, 1.2f, .9f) * shine * gloss * open;
        const vec3 seen = film(color);
        return glm::mix(vec3(glm::dot(seen, vec3(.3f, .6f, .1f))), seen, 1.15f);
    }

    const std::vector<ModelFile::Mesh>& _tank;
    float _degrees;
    vec3 _to;
};

Solid signsOn(const Solid& armor, const Paint& paint) {
    const Face& cheek = armor.faces[9];
    vec3 middle(0);
    for (const vec3& corner : cheek.points) middle += corner / 4.f;
    Solid signs;
    badge(signs, middle, cheek.normal(), .38f, paint);
    return signs;
}

// The parts of all tanks. A part has the same place on the texture of every tank, so one picture of a pattern
// fits all tanks.
struct Kit {
    const Paint paint{vec3(0), .3f, true}, badgePaint{paint};
    Solid hull = ::hull(paint), skirts = ::skirts(paint), turret = turretOf(paint), roof = ::roof(paint),
          armor = armorOf(Welded, paint), mask = ::mask(paint), barrel = ::barrel(paint),
          pods = ::pods(paint), cheeks = ::cheeks(paint), mast = ::mast(paint), brick = ::brick(paint),
          bricks = ::bricks(brick), cheekBricks = ::cheekBricks(cheeks, brick), fenders = ::fenders(paint),
          spares = spareLinks(), tracks, fastTracks, signs = signsOn(armor, badgePaint), broadSigns, lowSigns,
          highSigns;

    Kit() {
        const Solid link = trackLink();
        for (const int side : {-1, 1}) {
            const Solid wheel = ::wheel(side, paint);
            tracks.put(track(side, false, wheel, link));
            fastTracks.put(track(side, true, wheel, link));
        }
        badge(broadSigns, {.69f, 1.47f, 1.97f}, {.24f, .94f, .22f}, .32f, badgePaint);
        badge(lowSigns, {-.62f, 1.85f, .93f}, {0, 1, 0}, .5f, badgePaint);
        badge(highSigns, {.55f, 1.53f, 1.42f}, {0, .92f, .385f}, .36f, badgePaint);
    }
};
const Kit& kit() {
    static const Kit kit;
    return kit;
}

}  // namespace

TankShape::TankShape(const Json& plan)
    : paint{rgb(std::stoul(plan["color"].text(), nullptr, 16)), .3f, true},
      badgePaint(paint),
      number(plan["number"].text()),
      turret(plan["turret"].number()),
      wreck(plan["wreck"].boolean()) {
    if (const Json& look = plan["camouflage"]; !look.isNull()) {
        scheme = ::coat(look);
        motif.emplace(look["motif"].text());
    }
    const Kit& kit = ::kit();
    Solid head;
    const bool hasSkirts = plan["skirts"].boolean(), isHeavy = plan["bricks"].boolean();
    body.put(kit.hull).put(hasSkirts ? kit.lowSigns : kit.highSigns);
    body.put(hasSkirts ? kit.tracks : kit.fastTracks).put(isHeavy ? kit.bricks : kit.spares);
    if (hasSkirts) {  // the heaviest tanks have longer skirts
        constexpr float Upper = 1.2f;
        const float length = isHeavy ? 1.45f : 1;
        body.put(kit.fenders);
        body.put(kit.skirts,
                 glm::scale(glm::translate(mat4(1), {0, 0, Upper * (1 - length)}), {1, 1, length}));
    }
    const bool isBroad = plan["cheeks"].boolean();
    const Json& kind = plan["armor"];
    const Armor& armor = kind.isNull() ? Welded : Armors.at(kind.text());
    const Solid shell = armorOf(armor, kit.paint).useChartsOf(kit.armor);
    head.put(kit.turret).put(shell).put(kit.roof, {0, 0, armor.lift});
    head.put(isBroad ? kit.broadSigns : signsOn(shell, kit.badgePaint).useChartsOf(kit.signs));
    if (isBroad) head.put(kit.cheeks);
    if (isHeavy) head.put(kit.cheekBricks);
    if (plan["pods"].boolean()) head.put(kit.pods);
    if (plan["mast"].boolean()) head.put(kit.mast);
    const Json& barrel = plan["barrel"];
    const float length = barrel["length"].number(), width = barrel["width"].number();
    const Json& brake = barrel["brake"];
    const Solid gun =
        brake.isNull()
            ? kit.barrel
            : ::barrel(kit.paint, barrel["sleeve"].number(), brake.number()).useChartsOf(kit.barrel);
    const float raised = glm::radians(float(barrel["raised"].number()));
    float reach = 0;  // how far the guns extend to the left
    for (const Json& place : barrel["places"].array()) {
        const float y = place.number();
        reach = std::max(reach, y);
        constexpr vec3 Root(1.8f, 0, 1.9f);
        const mat4 root = glm::rotate(glm::translate(mat4(1), Root + vec3(0, y, 0)), raised, vec3(0, -1, 0));
        head.put(gun, glm::translate(glm::scale(root, {length, width, width}), -Root));
    }
    head.put(kit.mask, glm::scale(mat4(1), {1, (.4f + reach) / MaskWidth, 1}));
    if (wreck) {
        // The wreck leans to one side. The blast has thrown its turret out of the ring, and the gun hangs.
        const mat4 lean = glm::rotate(glm::translate(mat4(1), {0, 0, -.1f}), .09f, {1, 0, 0}),
                   thrown = glm::rotate(glm::translate(mat4(1), {-.55f, .5f, .62f}), -.24f, {1, 0, .6f});
        body = Solid().put(body, lean);
        upper.put(head, glm::rotate(thrown, .2f, {0, 1, 0}));
    } else {
        upper.put(head, {0, 0, 1.6f * (1 - turret)}, 0, turret);
    }
    for (Solid* solid : {&body, &upper}) {
        for (Face& face : solid->faces) {
            if (face.paint == &kit.paint) face.paint = &paint;
            if (face.paint == &kit.badgePaint) face.paint = &badgePaint;
        }
        solid->smooth(50, true);  // makes bevelled edges and cast armour look round
    }
}

vec2 TankShape::decalPlace(const Face& face, int corner) const {
    static constexpr vec2 corners[]{{0, 1}, {1, 1}, {1, 0}, {0, 0}};
    return face.paint == &badgePaint ? corners[corner] : vec2(0);
}

vec3 TankShape::color(const Atlas::Spot& spot, const Coat& coat, bool isOwn) const {
    const vec3& p = spot.at;
    vec3 color = !spot.paint.painted ? spot.paint.color
                 : coat              ? coat(spot)
                 : onGun(spot)       ? spot.paint.color
                 : scheme            ? scheme(spot)
                                     : camouflage(spot);
    if (spot.paint.painted) {
        color = worn(color, spot, isOwn ? 1 : Coarse);
        if (!isOwn) {
            if (onGun(spot)) color = rgb(0x303336);
            if (isFitting(spot)) color = glm::mix(color, rgb(0x1E1814), .6f);
            // Dark lower parts and bright edges separate the tanks in a crowd.
            color *= glm::mix(.45f, 1.f, glm::smoothstep(.75f, 1.35f, p.z));
            color = glm::mix(color, rgb(0xE8CCA0), .8f * rubbed(spot, Coarse));
        }
        color *=
            moulded(spot) * (behindTurret(spot, turret) ? .6f : 1) * (isNut(spot) ? .3f : 1) * axleCap(spot);
        if (const float mark = white(isOwn ? number : "", turret, spot); mark > 0) {
            const float flaked = glm::smoothstep(.6f, .45f, clouds(p * 7.f, 29));
            color = glm::mix(color, rgb(0xDACEAC), (.8f + .2f * flaked) * mark);
        }
        if (spot.normal.x < -.9f && p.x < -3.1f) {  // light of the tail light on the armour around it
            const float near = glm::distance(vec2(p.y, p.z), vec2(1.42f, 1.27f)) / .2f;
            color += vec3(.4f, .05f, .02f) * std::exp(-4 * near * near);
        }
    }
    if (&spot.paint == &glass && std::abs(glm::fract(9 * (p.z - .55f * (p.x + p.y))) - .5f) < .14f)
        color = rgb(0x8FB3BD);  // reflects the sky
    if (&spot.paint == &fan) color = blades(spot.on);
    if (&spot.paint == &lamp || &spot.paint == &amber) color = lens(color, spot);
    if (&spot.paint == &gunmetal) color = muzzle(spot);
    if (&spot.paint == &links) color = p.z < 1.3f ? tread(spot) : rgb(0x312D28);  // spare links are higher up
    if (&spot.paint == &canvas) color = (isOwn ? color : glm::mix(color, .7f * paint.color, .6f)) * folds(p);
    if (&spot.paint == &bright && !isOwn) color = can.color;
    if (&spot.paint == &steel && p.x < -2.9f && p.z < .9f) color = rgb(0x7A7265);  // towing hooks
    const bool clean = &spot.paint == &links || &spot.paint == &rubber;  // they turn, so mud falls off
    if (spot.paint.gloss < 1 && &spot.paint != &signal && !clean)        // glass and lamps stay clean
        color = glm::mix(color, glm::mix(rgb(0x2A251E), rgb(0x4A4134), std::min(1.f, p.z)), muddy(spot));
    const bool underTail = p.x < -2.6f && p.x > -3.1f && p.z < .92f && std::abs(p.y) < 1.2f;
    if (underTail && spot.paint.painted) color = belly(p);
    if (p.z < 1.1f && p.y * spot.normal.y < -.9f) color *= .3f;  // dark between the tracks and the hull
    color = glm::mix(color, rgb(0x14110F), sooty(p));
    return wreck ? burnt(color, spot) : color;
}

float TankShape::covered(const Atlas::Spot& spot, bool isOwn) const {
    if (!spot.paint.painted) return 0;
    // On other players' tanks, the team colour is strongest on the turret and fades below it. Guns have
    // almost none.
    const float low = isOwn ? 0 : glm::smoothstep(1.25f, .95f, spot.at.z);
    // The lightest colour of the tank's own camouflage shows through the team colour.
    const float own = isOwn || !motif ? 0 : motif->shares(spot.at, spot.normal, .03f).z;
    return (1 - .6f * low) * (1 - .5f * own) *
           glm::mix(spot.edge ? .2f : 1, .08f, white(isOwn ? number : "", turret, spot)) *
           (1 - sooty(spot.at)) * (1 - muddy(spot)) * (chipped(spot) ? .15f : 1) *
           (isOwn         ? 1 - .8f * rubbed(spot)
            : onGun(spot) ? .1f
                          : (isFitting(spot) ? .7f : 1) * (1 - .6f * rubbed(spot, Coarse)));
}

// The light comes from all sides, since the tank turns, so only the gaps between its parts are dark.
static std::vector<Ray> openSky() {
    return skyLight(64, [](vec3 from) { return vec3(from.z > -.4f); });
}

static float depth(const Atlas::Spot& spot) {
    return spot.whole.x > 0 ? std::pow(spot.light.x / spot.whole.x, .7f) : 0;
}

float formLight(const Atlas::Spot& spot) {
    return std::min(1.f, sunlit(spot.normal.z).y / 1.35f * glm::mix(.2f, 1.f, depth(spot)) * moulded(spot) /
                             1.3f * plateTone(spot));
}

const Atlas& allPartsAtlas() {
    static const auto plan = [](const char* features) {
        return *Json::parse(
            std::string(R"({"color": "000000", "turret": 1, "barrel": {"length": 1, "width": 1,)") +
            features);
    };
    static const TankShape bare(plan(R"("places": [0]}})")),
        full(plan(
            R"("places": [-0.3, 0.3]}, "skirts": true, "pods": true, "cheeks": true, "mast": true, "bricks": true})"));
    static const Atlas atlas({&full.body, &full.upper, &bare.body, &bare.upper}, SkinSize, openSky());
    return atlas;
}

// Four lamps stand around a tank on show: to its right, ahead, to its left and behind it. Each has a channel
// with the share of its light that the tank itself doesn't block.
static Texture lampsOn(const Atlas& atlas) {
    Texture picture(SkinSize, SkinSize);
    for (const int first : {0, 2}) {
        std::vector<Ray> light;
        for (int i = 0; i < 2; ++i) {
            const float turn = (first + i) * glm::half_pi<float>();
            std::ranges::copy(
                sunLight({std::sin(turn), -std::cos(turn), 1.3f}, vec3(i == 0, i == 1, 0), 10, .13f),
                std::back_inserter(light));
        }
        const Texture pair = atlas.inLight(light).paint([](const Atlas::Spot& spot) {
            const auto open = [&](int i) { return spot.whole[i] > 0 ? spot.light[i] / spot.whole[i] : 1; };
            return vec4(open(0), open(1), 0, 0);
        });
        for (size_t i = 0; i < pair.pixels.size(); ++i) {
            picture.pixels[i][first] = pair.pixels[i].x;
            picture.pixels[i][first + 1] = pair.pixels[i].y;
        }
    }
    return picture.reduced();
}

// Restores the edges of a picture that was made smaller.
static Texture sharpened(const Texture& soft) {
    Texture sharp = soft;
    for (int y = 1; y < soft.height - 1; ++y) {
        for (int x = 1; x < soft.width - 1; ++x) {
            const vec4* p = &soft.pixels[size_t(y) * soft.width + x];
            const vec4 around = (p[-1] + p[1] + p[-soft.width] + p[soft.width]) / 4.f;
            sharp.at(x, y) = glm::clamp(2.f * *p - around, vec4(0), vec4(1));
        }
    }
    return sharp;
}

void makeTank(const std::string& name, const Json& plan, const FileSink& ship) {
    const TankShape tank(plan);
    const Atlas atlas({&tank.body, &tank.upper}, SkinSize, openSky(), {}, &allPartsAtlas());
    const auto paintSkin = [&](const TankShape::Coat& coat, bool isOwn = true) {
        // A pattern hardly covers a bought skin, since players want to see the skin.
        const float cover = coat ? .15f : 1;
        return atlas.paint([&](const Atlas::Spot& spot) {
            const float deep = depth(spot);
            const vec3 color = tank.color(spot, coat, isOwn) * glm::mix(rgb(0x35383C), vec3(1), deep) *
                               sunlit(spot.normal.z);
            // Darkens bright paint; otherwise, its edges would be invisible in the strong light of the game.
            return vec4(color - .4f * glm::max(color - .5f, vec3(0)),
                        cover * (.5f + .5f * deep) * tank.covered(spot, isOwn));
        });
    };
    const Texture skin = paintSkin({});
    const Texture relief = atlas.paint([](const Atlas::Spot& spot) {
        return vec4(.5f + .5f * bent(spot), spot.paint.gloss * (spot.edge ? 1 : .6f));
    });

    ModelFile model;
    const auto write = [&](const std::string& file, std::vector<ModelFile::Mesh> meshes) {
        // The relief is visible only from near, so distant tanks have none.
        const bool far = file.ends_with("_far");
        model.materials = {{name, {{QXChunk::HIERARCHY_DIFFUSE, far ? "skin_far.png" : "skin.png"}}}};
        if (!far && !tank.wreck) {
            model.materials[0].textures.push_back({QXChunk::HIERARCHY_BUMP, "relief.png"});
            model.materials[0].textures.push_back({QXChunk::HIERARCHY_SPECULAR, "lamps.png"});
        }
        model.meshes = std::move(meshes);
        ship("assets/model/tank/" + name + "/" + file + ".QXM", model.write());
    };
    const std::string end = tank.wreck ? "_crush" : "";
    const auto place = [&](const Face& face, int corner) { return tank.decalPlace(face, corner); };
    const auto lower = atlas.mesh(0, "tank_body" + end, place),
               above = atlas.mesh(1, "tank_turret" + end, place);
    // Other players' tanks and all wrecks are too far away for bevelled edges and for the full size of the
    // skin. But players look at each other's turrets through the scope, so these keep more detail.
    for (const auto& [part, unseen] : {std::pair(&lower, .1f), {&above, tank.wreck ? .1f : .07f}}) {
        write(tank.wreck ? part->name : part->name + "_far", {part->simplified(unseen)});
        if (!tank.wreck) write(part->name, {*part});
    }
    if (!tank.wreck) write("tank", {lower, above});
    const std::string textures = "assets/texture/tank/" + name + "/";
    // The "_far" skin is for other players' tanks. It looks more worn and has no number, since the game adds
    // the number of the player.
    const auto shipSkin = [&](const std::string& file, const Texture& texture, const TankShape::Coat& coat) {
        if (tank.wreck)
            return ship(textures + file + ".atf", texture.reduced(SkinSize / FarSkinSize).png(true));
        ship(textures + file + "_far.atf",
             sharpened(paintSkin(coat, false).reduced(SkinSize / FarSkinSize)).png(true));
        ship(textures + file + ".atf", texture.png(true));
    };
    shipSkin("skin", skin, {});
    if (tank.wreck) return ship(textures + "numerals.atf", numerals().png(true));
    // Half the size is enough, since finer lines would not be visible.
    ship(textures + "relief.atf", relief.reduced().png(true));
    const Texture lamps = lampsOn(atlas);
    ship(textures + "lamps.atf", lamps.png(true));

    const std::vector both{lower, above};
    const std::string id = std::to_string(int(plan["id"].number()));
    const Studio studio(both);
    Texture picture = studio.photo(skin, relief, lamps);
    ship("assets/ui/icon/tank/TankMap_" + id + ".png", studio.map(skin, lamps).png());
    ship("assets/ui/icon/tank/TankPhoto_" + id + ".png", picture.png(true));
    // The legion's page in the hall of fame has its own numbers for the photos of its tanks.
    if (const Json& number = plan["fame_photo"]; !number.isNull())
        ship("assets/ui/icon/tank/TankPhoto_" + std::to_string(int(number.number())) + ".png",
             picture.png(true));
    for (vec4& pixel : picture.pixels) pixel = vec4(.08f + .14f * vec3(pixel), pixel.a);
    // The dark picture shows that a tank isn't available yet.
    ship("assets/ui/icon/tank/TankPhoto_" + id + "_Lock.png", picture.png(true));
    for (const auto& [skinId, look] : plan["skins"].object()) {
        const Texture other = paintSkin(coat(look));
        shipSkin("skin_" + skinId, other, coat(look));
        ship("assets/ui/icon/tank_skin/TankSkin_" + skinId + ".png",
             studio.photo(other, relief, lamps).png(true));
    }
}
