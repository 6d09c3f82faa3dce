/*
 * Turns a JSON plan into a rendered picture of tanks in a field, on a parade or on a stage, and
 * packs such pictures into one atlas with a table of frames. A Backdrop serves for one picture:
 * its constructor sets up the camera, then paint() fills a shared scene, renders it, and draws the
 * marks on the result. The surroundings have to come first, because they choose the weather that
 * the tanks depend on, and may replace the lamps. One set of dice feeds the random details, so the
 * order in which things are added matters as well.
 */
#include <algorithm>
#include <cmath>
#include <glm/gtc/noise.hpp>
#include <glm/gtx/norm.hpp>

#include "Backdrop.h"
#include "Parade.h"
#include "RayTracedScene.h"
#include "Weather.h"
#include "tools/models/Cover.h"
#include "tools/models/Dice.h"
#include "tools/models/Film.h"
#include "tools/models/Landmark.h"
#include "tools/models/Lumps.h"
#include "tools/models/ModelRenderer.h"
#include "tools/models/TankShape.h"
#include "tools/stages/Stage.h"

// Renders pictures that fill the screen. x is forward, y to the left, in metres. Unless a plan says
// otherwise, the point that the camera looks at is in the middle of the area above the loading bar.

namespace {

// The largest screen of 1480 x 800 units thus becomes a picture of 1850 x 1000 pixels.
constexpr float Density = 1.25f;  // pixels per layout unit
constexpr vec2 LargestScreen{1480, 800};
constexpr float Below = 165;  // height of the area below the loading bar, in layout units

const Paint soil{rgb(0x6F6247)}, bark{rgb(0x4B3B2C)}, spark{rgb(0xFFB050)};
const Paint leaves[]{{rgb(0x3F5226)}, {rgb(0x55692F)}, {rgb(0x6F7F3A)}};

// The third number is optional: `[4, -2]` is a place on the ground, at height 0.
vec3 place(const Json& at) { return {at[0].number(), at[1].number(), at[2].isNumber() ? at[2].number() : 0}; }
// The shape turns around its own origin first and is moved afterwards. `turn` is in degrees, and a
// positive one turns the front, which points along x, to the left.
mat4 put(vec3 at, float turn) {
    return glm::rotate(glm::translate(mat4(1), at), glm::radians(turn), vec3(0, 0, 1));
}

// Reads hexadecimal digits, such as "FF8000", and converts them to linear light for the scene.
// std::stoul throws if there are no digits.
vec3 ink(const Json& color) { return linear(rgb(std::stoul(color.text(), nullptr, 16))); }

// Adds overlapping lumps of leaves, with single leaves that break their outline.
void crown(Solid& s, const std::vector<Lump>& lumps, float down, Dice& dice) {
    heap(lumps, down, dice, [&](const Lump& lump, vec3 a, vec3 b, vec3 c, vec3 normal) {
        // Facets that face up get the later entries of `leaves`. With normal.z = 1 the sum is
        // between 1.7 and 2.9, so the index is 1 or 2; with normal.z = -1 it is below 1, so the
        // index is 0. The limit of 2.9 keeps the index within the three paints.
        const auto tone = [&] { return int(std::clamp(1.3f + normal.z + dice(-.6f, .6f), 0.f, 2.9f)); };
        s.face({a, b, c}, leaves[tone()]);
        for (int i = 0; i < 9; ++i) {
            // Mixing a with b, and the result with c, gives a point inside the facet. `along` is
            // at right angles to the normal and is half the leaf's width; `out` leads away from
            // the lump, to the leaf's tip.
            const vec3 middle = glm::mix(glm::mix(a, b, dice()), c, dice()),
                       along = glm::normalize(glm::cross(normal, dice.direction())) * lump.size.x *
                               dice(.045f, .09f),
                       out = glm::normalize(normal + .7f * dice.direction()) * lump.size.x * dice(.07f, .2f);
            s.face({middle - along, middle + out * .6f + along * .2f, middle + along, middle + out},
                   leaves[tone()]);
        }
    });
}

// Sets five lumps around a middle one. 1.257 is a fifth of a full turn in radians, and the dice
// move each lump by up to a fifth of that step, about 14 degrees, so that the ring looks irregular
// but leaves no wide gap.
Solid bush(float size, Dice& dice) {
    Solid s;
    std::vector<Lump> lumps{{vec3(0), vec3(.75f, .75f, .85f) * size, true}};
    for (int i = 0; i < 5; ++i) {
        const float turn = (i + dice(-.2f, .2f)) * 1.257f;
        lumps.push_back({.65f * size * vec3(std::cos(turn), std::sin(turn), 0),
                         vec3(.6f, .6f, dice(.5f, .75f)) * size, true});
    }
    crown(s, lumps, 0, dice);
    return s;
}

// The trunk ends at .7 of the height, hidden in the crown: its lumps have their centres between
// .54 and .8 of the height. The outer five are spread around the trunk as in bush().
Solid tree(float height, Dice& dice) {
    Solid s;
    s.turn({{0, .032f * height}, {height * .3f, .02f * height}, {height * .7f, .01f * height}}, vec3(0), 2,
           bark, 7);
    std::vector<Lump> lumps{{{0, 0, .8f * height}, vec3(.27f, .27f, .2f) * height, true}};
    for (int i = 0; i < 5; ++i) {
        const float turn = (i + dice(-.2f, .2f)) * 1.257f, off = dice(.2f, .3f), size = dice(.17f, .23f);
        lumps.push_back({vec3(off * std::cos(turn), off * std::sin(turn), dice(.54f, .66f)) * height,
                         vec3(size, size, .72f * size) * height, true});
    }
    crown(s, lumps, .6f, dice);
    return s;
}

Solid fir(float height, Dice& dice) {
    Solid s;
    s.turn({{0, .02f * height}, {height * .3f, .015f * height}}, vec3(0), 2, bark, 7);
    constexpr int Boughs = 8;
    for (int i = 0; i < Boughs; ++i) {
        // Each bough is a skirt that starts at `low`, widens a little below that, and narrows to a
        // tip .17 of the height further up. The next one starts just .1 higher, so they overlap.
        // For a fir of 10 m, the lowest skirt starts at 1 m and is about 2.1 m in radius; the
        // highest starts at 8 m and ends at 9.7 m, where its radius is only some 6 cm.
        const float low = (.1f + .1f * i) * height, wide = .21f * height * (1 - .1f * i) * dice(.9f, 1.1f);
        const vec3 lean(dice(-.01f, .01f) * height, dice(-.01f, .01f) * height, 0);
        s.turn({{low, wide * .5f}, {low - .02f * height, wide}, {low + .17f * height, .1f * wide}}, lean, 2,
               leaves[0], 11);
    }
    return s;
}

// A shape that is drawn over the picture. Its place and size are in layout units.
struct Mark {
    explicit Mark(const Json& plan)
        : kind(plan["kind"].text()),
          ink(rgb(std::stoul(plan["ink"].text(), nullptr, 16))),
          alpha(plan["alpha"].number()) {
        for (const Json& number : plan["place"].array()) place.push_back(number.number());
    }

    // Returns how much of the ink covers the point `p`, from 0 to `alpha`. It works out a signed
    // distance to the shape's edge, negative inside, which each kind derives in its own way; a
    // kind that is not named here is a filled disc.
    float covered(vec2 p) const {
        const vec2 a(place[0], place[1]);
        float off = glm::distance(p, a) - place[2];  // distance from the edge
        if (kind == "ring") off = std::abs(off) - place[3] / 2;
        if (kind == "around") off = -off;
        if (kind == "line") {
            // `t` is the nearest point's position on the way from one end to the other. Its limits
            // of 0 and 1 give the line round ends. The ends must differ, since the squared length
            // is a divisor.
            const vec2 way = vec2(place[2], place[3]) - a;
            const float t = std::clamp(glm::dot(p - a, way) / glm::dot(way, way), 0.f, 1.f);
            off = glm::distance(p, a + way * t) - place[4] / 2;
        }
        // Fades the edge over the width of one pixel: on the edge the share is .5, and .4 units
        // further out, which is half a pixel, it is 0.
        return std::clamp(.5f - off * Density, 0.f, 1.f) * alpha;
    }

    const std::string kind;
    // Not converted with linear(), unlike the colours of lamps and smoke, since finish() mixes it
    // into the picture after develop().
    const vec3 ink;
    const float alpha;
    // Starts with x and y of the centre, or of a line's first end. A radius follows for discs,
    // "ring" and "around", and for a ring also its thickness. A line has its second end and its
    // width instead, five numbers in all.
    std::vector<float> place;
};

// Holds a reference to the plan, and its scene holds functions that point back to this object, so
// both must stay in place until paint() returns.
class Backdrop {
public:
    // `usual` and `below` are only defaults: a "size" or "middle" in the plan replaces what
    // follows from them. Without "middle", the target is raised by half of `below`, which centres
    // it in the area that remains.
    Backdrop(const Json& plan, vec2 usual, float below)
        : _plan(plan), _size(usual), _middle(0, -below / 2), _below(below) {
        const Json& camera = plan["camera"];
        _scene.eye = place(camera["at"]);
        _scene.look = place(camera["to"]);
        _scene.degrees = camera["degrees"].number();
        const Json &size = plan["size"], &middle = plan["middle"];
        if (size.isArray()) _size = {size[0].number(), size[1].number()};
        if (middle.isArray()) _middle = {middle[0].number(), middle[1].number()};
        // Both directions are measured in picture heights. On the largest screen, `_middle` is (0,
        // -82.5), so the shift is (0, -0.103).
        _scene.shift = _middle / _size.y;
    }

    // Picks the first kind of surroundings that the plan names, or else the field. These steps
    // must stay ahead of the lamps, since field() overwrites the scene's list of lamps, and ahead
    // of the tanks, since they read the weather that field() sets.
    Texture paint() {
        if (_plan["apron"].isObject())
            addApron(_scene, _plan["apron"]);
        else if (_plan["parade"].boolean())
            addParade(_scene);
        else if (_plan["salute"].boolean())
            addSalute(_scene);
        else if (_plan["stage"].boolean())
            stage();
        else
            field();
        if (_plan["focus"].isNumber()) _scene.focus = _plan["focus"].number();
        for (const Json& lamp : _plan["lamps"].array()) {
            const auto number = [&](const char* key, float usual) {
                return lamp[key].isNumber() ? float(lamp[key].number()) : usual;
            };
            // Lamps from the plan go into the scene as they are, without the division by distance
            // in shine(): "power" scales the light that arrives at the camera's target.
            _scene.lamps.push_back({place(lamp["at"]), number("radius", .7f),
                                    ink(lamp["color"]) * number("power", 1), number("cone", 360),
                                    number("beam", 0)});
        }
        for (const Json& tank : _plan["tanks"].array()) add(tank);
        for (const Json& smoke : _plan["smoke"].array()) add(place(smoke["at"]), smoke);
        // Orders the puffs from the farthest to the nearest. This has to follow the last add(),
        // because tanks bring puffs of their own with their shots and rockets.
        std::ranges::sort(_scene.puffs, std::greater{}, [&](const RayTracedScene::Puff& puff) {
            return glm::distance(puff.at, _scene.eye);
        });
        Texture picture =
            _scene.render(int(_size.x * Density), int(_size.y * Density), _plan["rays"].number());
        develop(picture);
        finish(picture);
        return picture;
    }

private:
    // Paints the edges of a shape 15 % brighter than its faces, so that they stand out.
    static RayTracedScene::Look plain() {
        return [](const Atlas::Spot& spot) {
            return RayTracedScene::Surface{linear(spot.paint.color * (spot.edge ? 1.15f : 1)), vec3(0),
                                           spot.paint.gloss};
        };
    }

    // Adds a tank with what belongs to it. The upper part turns by `turn + aim`, so "aim" is
    // relative to the hull: with a turn of 30 and an aim of -10, the gun points at 20 degrees.
    // Rockets and shots follow the upper part, the headlight's glow follows the hull.
    void add(const Json& tank) {
        const auto& made = _tanks.emplace_back(std::make_unique<TankShape>(tank));
        const vec3 at = place(tank["at"]);
        const float turn = tank["turn"].number(), aim = tank["aim"].number();
        const Json& lamps = tank["lights"];  // their brightness, or just `true`
        const RayTracedScene::Look look =
            snowed(lookOf(*made, lamps.isNumber() ? float(lamps.number()) : lamps.boolean()));
        // An unseen tank only casts its shadow, since the game draws the player's own tank there.
        const bool seen = !tank["unseen"].boolean();
        _scene.add(made->body, put(at, turn), look, seen);
        _scene.add(made->upper, put(at, turn + aim), look, seen);
        // A dark box below the hull: otherwise, light from behind it would glitter between the track links.
        Solid dark;
        dark.box({-2.6f, 2.6f}, {-1.18f, 1.18f}, {.03f, .42f}, bark, 0);
        _scene.add(
            dark, put(at, turn), [](const Atlas::Spot&) { return RayTracedScene::Surface{vec3(0)}; }, seen);
        if (_weather.isDark && !lamps.isNull())
            shine(transformPoint(put(at, turn), {4.6f, 0, 1.5f}), .5f, vec3(15, 12, 8));
        if (!tank["rockets"].isNull()) launch(put(at, turn + aim), int(tank["rockets"].number()));
        if (!tank["shot"].isNull()) fire(tank, put(at, turn + aim), float(tank["shot"].number()));
    }

    // Adds a lamp. `power` is its light at a distance of 1 m, but the scene expects the light that reaches
    // the point that the camera looks at.
    void shine(vec3 at, float radius, vec3 power) {
        // A lamp of power 15 that is 5 m from the target arrives with 15 / 25 = .6. Distances
        // below 1 m count as 1 m, so that a lamp close to the target does not become endlessly
        // bright.
        _scene.lamps.push_back({at, radius, power / std::max(glm::distance2(at, _scene.look), 1.f)});
    }

    // Adds a flame and sparks in front of the muzzles, grey smoke behind them, and the dust that the shot
    // raises and lights up.
    void fire(const Json& tank, const mat4& place, float power) {
        // The turret is scaled around a point 1.6 m above the ground, so a muzzle is at the height
        // 1.6 + .3 * turret. With a scale of 1.2 and a barrel length of 1, it is 1.2 * 5.5 = 6.6 m
        // ahead and 1.96 m high.
        const float turret = tank["turret"].number(),
                    reach = 1.8f + 3.7f * float(tank["barrel"]["length"].number());
        const vec3 ahead = transformDirection(place, {1, 0, .02f});
        Solid sparks;
        for (const Json& gun : tank["barrel"]["places"].array()) {
            const vec3 muzzle = transformPoint(
                place, turret * vec3(reach, gun.number(), 1.9f) + vec3(0, 0, 1.6f * (1 - turret)));
            _scene.flames.push_back({muzzle, ahead, 3.4f});
            for (int i = 0; i < 34; ++i) {
                // A spark is a thin streak along its flight. `thick` is at right angles both to
                // that and to the line of sight, so the flat streak turns its broad side to the
                // camera and stays visible.
                const vec3 way = glm::normalize(ahead + .5f * _dice.direction()),
                           from = muzzle + way * _dice(.4f, 3.6f), to = from + way * _dice(.1f, .45f),
                           thick = .006f * glm::normalize(glm::cross(way, from - _scene.eye));
                sparks.face({from - thick, to - .4f * thick, to + .4f * thick, from + thick}, spark);
            }
            // The five clouds reach from .6 m behind the muzzle to 2.2 m in front of it, and
            // become larger and higher on the way.
            for (int i = 0; i < 5; ++i)
                add(muzzle + ahead * (.7f * i - .6f) + vec3(0, 0, .25f + .1f * i),
                    {.size = .35f + .09f * i,
                     .rise = .5f,
                     .thick = .3f,
                     .color = vec3(.34f, .31f, .3f),
                     .puffs = 7});
        }
        // The sparks are already at their places in the world, hence the unit matrix. Their
        // surface is black and only emits light.
        _scene.add(sparks, mat4(1),
                   [](const Atlas::Spot&) { return RayTracedScene::Surface{vec3(0), vec3(7, 2, .3f)}; });
        // However many barrels the tank has, there is one light and one cloud of dust, 1 m ahead
        // of the muzzles and in the middle between the sides. The cloud is moved down to the
        // ground, and `power` brightens both.
        const vec3 muzzle = transformPoint(place, {turret * reach + 1, 0, 2});
        shine(muzzle, .4f, power * vec3(90, 44, 15));
        add(muzzle * vec3(1, 1, 0) + vec3(0, 0, .2f),
            {.size = 1.5f, .rise = .3f, .thick = .3f, .color = power * vec3(.6f, .27f, .1f), .puffs = 30});
    }

    // Adds `count` rockets that have left the pods one after the other, with the trails behind them.
    void launch(const mat4& place, int count) {
        static const Paint shell{rgb(0x8A8E7C), .3f}, tip{rgb(0xB0461E), .3f};
        Solid rocket;
        rocket.turn({{.2f, .08f}, {.8f, .08f}}, vec3(0), 0, shell, 14);
        rocket.turn({{.8f, .085f}, {1, .06f}, {1.1f, .01f}}, vec3(0), 0, tip, 14);
        // Two flat, crossed boxes make the four fins at the tail.
        for (const vec2& way : {vec2(1, 0), {0, 1}})
            rocket.box({.2f, .4f}, {-.01f - .16f * way.x, .01f + .16f * way.x},
                       {-.01f - .16f * way.y, .01f + .16f * way.y}, tip, 0);
        for (int i = 0; i < count; ++i) {
            // The rockets alternate between the right pod and the left, and each is 2.4 m further
            // on its way than the one before.
            const float far = 4.2f + 2.4f * i, side = i % 2 ? 1.66f : -1.66f;
            // Gives the place on the flight path after `way` metres forward: it drifts slightly
            // outwards and climbs less and less.
            const auto off = [&](float way) {
                return vec3(.8f + way, side + .03f * way * (i % 2 ? 1 : -1),
                            2.4f + .42f * way - .004f * way * way);
            };
            const auto at = [&](float way) { return transformPoint(place, off(way)); };
            // The slope of the path at the rocket, from the derivative of its height. For the
            // first rocket, `far` is 4.2 and the slope .386, or about 21 degrees. The angle is
            // negated below because a positive turn around y would lower the nose.
            const float climb = std::atan(.42f - .008f * far);
            _scene.add(rocket, glm::rotate(glm::translate(place, off(far)), -climb, vec3(0, 1, 0)), plain());
            for (float way = 0; way < far; way += .22f) {
                // `old` is 1 at the pod and near 0 at the rocket. Old smoke is wide, thin and
                // pale; only the youngest fifth of the trail still has a warm tint.
                const float old = 1 - way / far;
                add(at(way),
                    {.size = .1f + .34f * old,
                     .thick = .25f + .9f * (1 - old),
                     .color = glm::mix(vec3(1.5f, .8f, .35f), vec3(.95f, .93f, .95f), std::min(1.f, 5 * old)),
                     .puffs = 5});
            }
            for (int k = 0; k < 6; ++k)
                add(at(far - .2f * k), {.size = .2f - .02f * k,
                                        .thick = 4,
                                        .color = vec3(1, .55f, .2f),
                                        .puffs = 8,
                                        .heat = 9.f - k});
            shine(at(far), .3f, vec3(20, 10, 4));
        }
    }

    struct Smoke {
        float size, rise = 0, thick;
        vec3 color;
        float wide = 1;  // how far the puffs spread; 1 is normal
        int puffs;
        float heat = 0;  // brightness of fire; 0 for smoke
    };
    void add(vec3 at, const Json& smoke) {
        const auto number = [&](const char* key, float usual) {
            return smoke[key].isNull() ? usual : float(smoke[key].number());
        };
        // The values are given by position, so their order must match the fields of Smoke.
        add(at, {number("size", 1), number("rise", 0), number("thick", 1), ink(smoke["color"]),
                 number("wide", 1), int(number("puffs", 1)), number("fire", 0)});
    }
    // Places the puffs from the cloud's core outwards as `t` grows. Later ones are larger,
    // thinner, further off and, with `rise`, higher and blown forward and to the left. For five
    // puffs, `t` runs from .1 to .9 and the thickness falls from 1 to .2 of the given one; it
    // stays above 0 because `t` is less than 1.
    void add(vec3 at, const Smoke& smoke) {
        const bool burns = smoke.heat > 0;
        const vec3 color = smoke.color * (burns ? smoke.heat : 1);
        const float size = smoke.size, rise = smoke.rise;
        for (int i = 0; i < smoke.puffs; ++i) {
            const float t = (i + .5f) / smoke.puffs;
            const vec3 off = _dice.direction() * size * smoke.wide * (.25f + .9f * t) +
                             vec3(.35f * rise * t * t, .5f * rise * t, rise * t);
            float thick = smoke.thick * (1.1f - t);
            vec3 light = color * _dice(.7f, 1.2f);
            if (burns) {  // fire is white inside, and has an irregular edge
                // At t = .1 the heat is 1.6 and adds about 2.5 of white; at t = .9 it is .064,
                // adds almost nothing, and makes the puff nearly transparent.
                const float heat = 1.6f * (1.1f - t) * (1.1f - t);
                thick *= heat;
                light = light * heat + .6f * heat * heat * heat;
            }
            _scene.puffs.push_back({at + off, size * _dice(.5f, .9f) * (.6f + t), thick, light, burns});
        }
    }

    // --- Outdoors, at sunset ---

    void field() {
        // The light on the tanks comes from further to the side than the brightest part of the sky;
        // otherwise, only their outlines would be visible.
        const vec3 sun = glm::normalize(place(_plan["sun"])), glow = glm::normalize(place(_plan["glow"]));
        const Json& weather = _plan["weather"];
        _weather = weatherNamed(weather.isNull() ? "evening" : weather.text(), glow);
        // This replaces the whole list of lamps. With a radius of 14 m at 900 m, the sun appears
        // about 1.8 degrees wide, which softens the shadows.
        _scene.lamps = {{_scene.look + sun * 900.f, 14, _weather.sunshine, 360}};
        _scene.sky = _weather.sky;
        _scene.haze = _weather.haze;
        _scene.clear = _weather.clear;

        Solid ground;
        ground.sheet({400, 400}, 100, soil);
        // The look ignores the paint of the sheet and computes the colour from the place alone.
        _scene.add(ground, mat4(1), [this](const Atlas::Spot& spot) {
            return _weather.hasSnow ? snow(vec2(spot.at)) : turf(vec2(spot.at));
        });
        for (const Json& cover : _plan["cover"].array()) {
            const Cover made = makeCover(cover, _dice);
            _scene.add(made.solid, put(place(cover["at"]), cover["turn"].number()),
                       snowed([](const Atlas::Spot& spot) {
                           return RayTracedScene::Surface{linear(glm::min(coverColor(spot), vec3(1))),
                                                          vec3(0), spot.paint.gloss};
                       }));
        }
        // The last value tells leaves from trunks by the address of their paint. Trunks must
        // therefore be made with `bark` itself: a copy of the same colour would count as leaves.
        const RayTracedScene::Look green = snowed([](const Atlas::Spot& spot) {
            return RayTracedScene::Surface{linear(spot.paint.color), vec3(0), 0, &spot.paint != &bark};
        });
        for (const Json& at : _plan["bushes"].array())
            _scene.add(bush(at[2].number(), _dice), put({at[0].number(), at[1].number(), 0}, 0), green);
        for (const Json& at : _plan["trees"].array())
            _scene.add(_weather.hasSnow ? fir(at[2].number(), _dice) : tree(at[2].number(), _dice),
                       put({at[0].number(), at[1].number(), 0}, _dice(0, 360)), green);
        for (const Json& top : _plan["masts"].array()) addMast(_scene, place(top), .2f);
        grass(green);
        if (!_weather.hasSnow) wayside();
    }

    static RayTracedScene::Surface turf(vec2 p) {
        const float broad = glm::simplex(.12f * p + 7.f), fine = glm::simplex(2.1f * p),
                    grain = glm::simplex(9.f * p);
        const vec3 green =
            glm::mix(rgb(0x4C5A2C), rgb(0x86803F), .5f + .35f * broad + .12f * fine) * (1 + .1f * grain);
        vec3 dirt =
            glm::mix(rgb(0x6E5A3E), rgb(0x98805A), .5f + .3f * broad + .2f * fine) * (1 + .08f * grain);
        // The two ruts are 1.5 m to either side of the lane's middle. The limits are in falling
        // order, so the result is 1 up to .2 m from a rut's centre line and 0 beyond .42 m.
        const float rut = glm::smoothstep(.42f, .2f, std::abs(besideLane(p) - 1.5f) + .08f * fine);
        // Puddles appear only in ruts. The noise is stretched along x, so they are longer than
        // wide; they darken the dirt and mirror up to half.
        const float wet = rut * glm::smoothstep(0.f, .7f, glm::simplex(vec2(.22f, .4f) * p + 3.f));
        dirt *= (1 - .2f * rut) * (1 - .4f * wet);
        return {.color = linear(glm::mix(dirt, green, grassy(p))), .mirror = .5f * wet};
    }

    // Returns the look of snow that is trodden down on the lane, and blue in its hollows.
    static RayTracedScene::Surface snow(vec2 p) {
        const float fine = glm::simplex(2.3f * p),
                    rut = glm::smoothstep(.55f, .3f, std::abs(besideLane(p) - 1.5f) + .1f * fine);
        // Repeats every .33 m along the lane and leaves the prints of track links in the ruts.
        const float links = .5f + .5f * std::sin(19 * p.x), trodden = 1 - grassy(p);
        const float hollow = .5f + .5f * glm::simplex(vec2(.16f, .5f) * p);
        vec3 color = glm::mix(vec3(.62f, .68f, .8f), vec3(.86f, .87f, .9f), hollow + .15f * fine);
        color = glm::mix(color, vec3(.5f, .5f, .54f), .5f * trodden);
        return {.color = glm::mix(color, vec3(.16f, .14f, .13f) * (.7f + .6f * links), .85f * rut),
                .gloss = .1f};
    }

    // Puts snow on all surfaces that face up, if the weather has any.
    RayTracedScene::Look snowed(RayTracedScene::Look look) const {
        if (!_weather.hasSnow) return look;
        return [look = std::move(look)](const Atlas::Spot& spot) {
            RayTracedScene::Surface surface = look(spot);
            // The noise frays the border of the snow. A level surface scores at least .7 and is
            // covered by 65 % or more, while a vertical one scores .3 at most and stays bare.
            const float cover =
                glm::smoothstep(.55f, .8f, spot.normal.z + .3f * glm::simplex(1.9f * spot.at));
            surface.color = glm::mix(surface.color, vec3(.8f, .83f, .9f), cover);
            return surface;
        };
    }

    // Returns the distance from the middle of the dirt lane that leads through the grass.
    static float besideLane(vec2 p) { return std::abs(p.y - 1.2f * std::sin(.06f * p.x)); }
    static float grassy(vec2 p) {  // 0 on the lane, 1 in the grass
        const float ragged =
            .9f * glm::simplex(.35f * p) + .5f * glm::simplex(1.3f * p) + .25f * glm::simplex(4.f * p);
        // The border is on average 3.6 m from the lane's middle, and the noise moves it by up to
        // 1.65 m.
        return glm::smoothstep(-.25f, .25f, besideLane(p) - 3.6f - ragged);
    }

    void grass(const RayTracedScene::Look& look) {
        Solid blades;
        const vec3 way = _scene.look - _scene.eye;
        // A point on the line of sight, 12 m before the target, or at the camera if that is
        // closer. The grass stretches along x from 6 m behind this point to 46 m beyond it.
        const vec2 near = _scene.look - way * std::min(1.f, 12 / glm::length(way));
        for (int i = 0; i < (_weather.hasSnow ? 5000 : 42000); ++i) {
            // The product of two throws is mostly small, so the blades are densest near the
            // camera, where they can be told apart.
            const float far = _dice() * _dice();
            const vec2 p = near + vec2(-6 + 52 * far, _dice(-1, 1) * (9 + 30 * far));
            // Keeps a blade with a chance that is 0 on the lane and varies in the grass, which
            // gives tufts and thin patches.
            if (_dice() > grassy(p) * (.6f + .5f * glm::simplex(.7f * p))) continue;
            const float turn = _dice(0, 6.28f), high = _dice(.07f, .24f);
            const vec3 side = vec3(std::cos(turn), std::sin(turn), 0) * .014f, root(p, 0);
            const vec3 tip = root + vec3(_dice(-.1f, .1f), _dice(-.1f, .1f), high);
            blades.face({root - side, root + side, tip}, leaves[int(_dice(0, 2.99f))]);
        }
        _scene.add(blades, mat4(1), look);
    }

    // Adds stones and litter beside the road.
    void wayside() {
        const RayTracedScene::Look dusty = [](const Atlas::Spot& spot) {
            return RayTracedScene::Surface{linear(.6f * spot.paint.color)};
        };
        for (int i = 0; i < 60; ++i) {
            const float along = _scene.eye.x + _dice(8, 40), off = _dice(2.6f, 7);
            _scene.add(litter(_dice), put({along, _dice() < .5f ? off : -off, 0}, _dice(0, 360)), dusty);
        }
    }

    // --- In the hangar ---

    // Lights the first tank with a soft lamp above it, one on its left, and a warm one behind it for its
    // edges. Bright paint needs less light.
    void stage() {
        addStage(_scene, _plan["workshop"].boolean());
        // Any list of lamps in the plan, even an empty one, switches off the lights below; paint()
        // adds the plan's own later.
        if (_plan["lamps"].isArray()) return;
        const Json& hero = _plan["tanks"][0];
        // The directions follow the camera and not the tank's turn, so the tank is lit alike from
        // wherever it is seen. The camera must not look straight down, as `ahead` would then have
        // no length.
        const vec2 ahead = glm::normalize(vec2(_scene.look - _scene.eye)), left(-ahead.y, ahead.x);
        // Paint with a brightness up to .11 gets the full light, paint with .22 gets half of it.
        const float paint = glm::dot(ink(hero["color"]), vec3(.33f)), needed = .11f / std::max(paint, .11f);
        const auto light = [&](vec3 off, float radius, vec3 color, float cone = 360) {
            _scene.lamps.push_back({place(hero["at"]) + vec3(off.x * ahead + off.y * left, off.z), radius,
                                    color * needed, cone});
        };
        light({0, 3.5f, 7.5f}, 1.2f, {12, 9.2f, 6.6f}, 70);
        light({-4.6f, 5.5f, 3.6f}, 1.2f, {4, 3.2f, 2.56f});
        light({4, 3, 5}, .7f, {8, 3.5f, 1.3f}, 100);
        // A weak, bluish light from the right, opposite the others, brightens the shadows.
        light({-3.5f, -8.5f, 4.5f}, 2, {1.1f, 1.3f, 1.4f});
    }

    // --- On the finished picture ---

    void finish(Texture& picture) const {
        std::vector<Mark> marks;
        for (const Json& mark : _plan["marks"].array()) marks.emplace_back(mark);
        // The share of light that is lost at the picture's edges.
        const float loss = _plan["dark"].isNumber() ? _plan["dark"].number() : .55f;
        for (int y = 0; y < picture.height; ++y) {
            for (int x = 0; x < picture.width; ++x) {
                const vec2 at = vec2(x, y) / Density;
                // Measured from the camera's target. With the usual sizes this is 317.5 units
                // below the top edge, and `off` is .75 at the sides and .6 at the top. The middle
                // of a side then loses .55 * .5625 = 31 % of its light, an upper corner 51 %.
                const vec2 off = (at - _size / 2.f - _middle) / (_size - vec2(0, _below)) * vec2(1.5f, 1.2f);
                vec3 color = vec3(picture.at(x, y)) * (1 - loss * std::min(1.f, glm::dot(off, off)));
                // Marks come after the darkening, so they keep their full colour at the edges, and
                // later marks cover earlier ones.
                for (const Mark& mark : marks) color = glm::mix(color, mark.ink, mark.covered(at));
                picture.at(x, y) = vec4(color, 1);
            }
        }
    }

    const Json& _plan;
    // In layout units. `_middle` is where the camera's target appears, relative to the picture's centre.
    vec2 _size, _middle;
    const float _below;
    RayTracedScene _scene;
    Weather _weather{};
    // The fixed start makes the random details repeatable. Since everything draws from the same
    // dice, another bush in a plan also changes what is thrown after it.
    Dice _dice{11};
    // Pointers keep the shapes at their addresses while the list grows, and alive until the scene,
    // whose looks are made from them, is rendered.
    std::vector<std::unique_ptr<TankShape>> _tanks;
};

}  // namespace

Texture paintBackdrop(const Json& plan) { return Backdrop(plan, LargestScreen, Below).paint(); }
// Converts to layout units so that paint() arrives at `pixels` again. There is no loading bar
// here, so the target is in the centre. A "size" in the plan still takes precedence.
Texture paintBackdrop(const Json& plan, vec2 pixels) { return Backdrop(plan, pixels / Density, 0).paint(); }

// A plan without "pictures" is itself the only picture. There must be at least one, and all need
// the size of the first, since its width and height are used for each frame. Two pictures of 1850
// x 1000 make an atlas 2000 pixels high, with the second at y = 1000.
void makeBackdrop(const std::string& name, const Json& plan, const FileSink& ship) {
    const std::vector<Json> plans = plan["pictures"].isArray() ? plan["pictures"].array() : std::vector{plan};
    std::vector<Texture> pictures;
    for (const Json& one : plans) pictures.push_back(paintBackdrop(one));
    const int width = pictures[0].width, height = pictures[0].height;
    Texture atlas(width, 0);
    Json::Object frames;
    for (size_t i = 0; i < plans.size(); ++i) {  // the pictures are placed one below the other
        const Json place = Json::Object{{"x", 0}, {"y", int(i) * height}, {"w", width}, {"h", height}};
        const Json size = Json::Object{{"w", width}, {"h", height}};
        frames.emplace_back(plans[i]["frame"].text(), Json::Object{{"frame", place}, {"sourceSize", size}});
        // Appending whole pictures works because the rows are stored from top to bottom and have
        // equal widths. The atlas starts with height 0 and gets its real one after the loop.
        atlas.pixels.insert(atlas.pixels.end(), pictures[i].pixels.begin(), pictures[i].pixels.end());
    }
    atlas.height = height * int(plans.size());
    const std::string file = "assets/ui/ExhibitionUI/" + name;
    const Json size = Json::Object{{"w", width}, {"h", atlas.height}};
    ship(file + ".json",
         span(Json(Json::Object{{"frames", frames}, {"meta", Json::Object{{"size", size}}}}).write()));
    // The content is a PNG in spite of the file's extension.
    ship(file + ".atf", atlas.png());
}
