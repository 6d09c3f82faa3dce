#include <algorithm>

#include "Assets.h"
#include "Studio.h"
#include "runtime/display/Image.h"
#include "tools/models/Atlas.h"

// Crates are 3D models, rendered to pictures. One is described in assets/crates/:
//
//     {"size": [2, 1.2, 1], "body": "5E6140", "frame": "454A2C", "metal": "8A8F8C", "mark": "C2B280", ...}
//
// `planks` is the number of boards in a wall, `ribs` the number of ribs in each side, `dome` how far the lid
// rises, `corners` the size of the corner caps, `chevrons` the rank (a crate without any has a star), and
// `glow` the colour of the light under the lid. `gate` gives the crate the light for the page of a battle's
// result. `picture` names the large picture below ui2d/, and `icons` the small square ones.

namespace {

constexpr int Width = 520, Height = 400, IconSize = 192;
constexpr float Foot = .1f, Lid = .26f, Seam = .045f;
constexpr float Sides[]{-1, 1};

// Warm, low light from the right, for the page of a battle's result.
vec3 gateLight(const ModelRenderer::Spot& spot) {
    const float key = std::max(0.f, glm::dot(spot.normal, glm::normalize(vec3(-.5f, .6f, .9f))));
    return vec3(.95f, .93f, .9f) + vec3(2.2f, 1.6f, .9f) * key;
}

// The long side is parallel to x. Front and back look alike.
class Crate {
public:
    explicit Crate(const Json& plan)
        : _plan(plan),
          _x(number(plan["size"][0]) / 2),
          _y(number(plan["size"][1]) / 2),
          _top(Foot + number(plan["size"][2])),
          _body(paint("body")),
          _frame(paint("frame")),
          _metal(paint("metal")),
          _mark(paint("mark")),
          _inside(plan["glow"].isNull() ? Paint{rgb(0x0B0E10)} : paint("glow")) {
        walls();
        lid();
        for (const float side : Sides) straps(side), handle(side), emblem(side);
        if (const float size = number(plan["corners"])) corners(size);
    }

    Texture photograph() const {
        const Atlas atlas({&_solid}, 1024, skyLight(70, [](vec3 from) { return vec3(from.z > -.3f); }));
        const auto light = _plan["gate"].boolean() ? gateLight : studioLight;
        const Texture skin = atlas.paint([this](const Atlas::Spot& spot) { return surface(spot); });
        ModelRenderer renderer(Width, Height, {7.2f, 3.9f, 4.3f}, {0, .62f, 0}, 17.5f);
        shadow(renderer);
        // The atlas may omit a face that is only partly covered. The core closes such holes.
        Solid core;
        core.box({.05f - _x, _x - .05f}, {.05f - _y, _y - .05f}, {Foot, _top}, _frame, 0);
        renderer.add(Atlas({&core}, 32, {}).mesh(0, "core"), [&](const ModelRenderer::Spot& spot) {
            return vec4(.35f * _body.color * light(spot), 1);
        });
        renderer.add(atlas.mesh(0, "crate"), [&](const ModelRenderer::Spot& spot) {
            const vec4 seen = sample(skin, spot.uv);
            return vec4(glm::mix(exposed(vec3(seen) * light(spot)), vec3(seen), seen.a), 1);
        });
        return renderer.picture();
    }

private:
    static float number(const Json& value) { return value.isNull() ? 0 : float(value.number()); }
    Paint paint(const char* name) const { return {rgb(std::stoul(_plan[name].text(), nullptr, 16))}; }
    int count(const char* name) const { return int(number(_plan[name])); }

    // Adds the walls in small pieces, since the atlas omits a face if its middle and all its corners are
    // covered.
    void sheetWalls() {
        constexpr int Parts = 5;
        const vec3 corner(-_x, -_y, Foot), step = vec3(2 * _x, 2 * _y, _top - Foot) / float(Parts);
        for (int i = 0; i < Parts * Parts * Parts; ++i) {
            const vec3 a = corner + step * vec3(i % Parts, i / Parts % Parts, i / Parts / Parts),
                       b = a + step;
            _solid.box({a.x, b.x}, {a.y, b.y}, {a.z, b.z}, _body, .001f);
        }
    }

    void walls() {
        _solid.box({-_x + .03f, _x - .03f}, {-_y + .03f, _y - .03f}, {_top - .1f, _top + .1f}, _inside, .01f);
        const int boards = count("planks");
        if (!boards) sheetWalls();
        const float board = (_top - Foot) / std::max(1, boards);
        for (int i = 0; i < boards; ++i)
            _solid.box({-_x, _x}, {-_y, _y}, {Foot + i * board, Foot + (i + 1) * board}, _body, .025f);
        for (const float z : {Foot, _top - .11f})
            _solid.box({-_x - .04f, _x + .04f}, {-_y - .04f, _y + .04f}, {z, z + .11f}, _frame);
        for (const float end : Sides) {
            _solid.box({end * _x * .55f, end * _x * .85f}, {-_y, _y}, {0, Foot + .02f}, _frame);
            for (const float side : Sides) {
                _solid.box({end * (_x - .13f), end * (_x + .05f)}, {side * (_y - .13f), side * (_y + .05f)},
                           {Foot, _top}, _frame);
            }
        }
        for (int i = 1, ribs = count("ribs"); i <= ribs; ++i) {
            const float z = Foot + (_top - Foot) * i / (ribs + 1);
            _solid.box({-_x - .025f, _x + .025f}, {-_y - .025f, _y + .025f}, {z - .04f, z + .04f}, _body,
                       .022f);
        }
    }

    // Adds a piece in the shape of the lid, between the positions `from` and `to` along the crate. It stands
    // out from the lid by `proud`.
    void cover(float from, float to, float proud, const Paint& paint) {
        const float y = _y + .05f + proud, low = _top + Seam, high = _top + Lid + proud;
        const float dome = number(_plan["dome"]);
        Solid::Side profile{{-y, low}, {y, low}, {y, high}};
        if (dome > 0) {
            profile.insert(profile.end(), {{y * .72f, high + dome * .7f},
                                           {y * .3f, high + dome},
                                           {-y * .3f, high + dome},
                                           {-y * .72f, high + dome * .7f}});
        }
        profile.emplace_back(-y, high);
        Solid piece;
        piece.slab(profile, {from, to}, paint, .025f);
        _solid.put(piece, vec3(0), glm::radians(90.f));
    }

    void lid() {
        const int boards = count("planks");
        if (!boards) cover(-_x - .03f, _x + .03f, 0, _body);
        const float board = 2 * (_y + .05f) / std::max(1, boards);
        for (int i = 0; i < boards; ++i) {
            const float y = -_y - .05f + i * board;
            _solid.box({-_x - .03f, _x + .03f}, {y, y + board}, {_top + Seam, _top + Lid}, _body, .025f);
        }
        for (const float end : Sides) {
            cover(end * (_x - .13f), end * (_x + .06f), .025f, _frame);
            cover(end * _x * .48f, end * _x * .66f, .035f, _mark);
        }
    }

    void rivet(float x, float side, float out, float z) {
        const float from = side * (_y + out), to = side * (_y + out + .03f);
        _solid.turn({{std::min(from, to), .03f}, {std::max(from, to), .03f}}, {x, 0, z}, 1, _metal, 8);
    }

    void straps(float side) {
        for (const float end : Sides) {
            const float x = end * _x * .57f;
            _solid.box({end * _x * .48f, end * _x * .66f}, {side * _y, side * (_y + .065f)}, {Foot, _top},
                       _mark, .015f);
            _solid.box({x - .065f, x + .065f}, {side * _y, side * (_y + .13f)}, {_top - .2f, _top + .17f},
                       _metal, .025f);
            _solid.box({x - .03f, x + .03f}, {side * _y, side * (_y + .15f)}, {_top - .14f, _top - .02f},
                       _frame, .012f);
            for (const float z : {Foot + .1f, Foot + .32f}) rivet(x, side, .06f, z);
        }
    }

    void handle(float end) {
        const float z = Foot + (_top - Foot) * .62f;
        _solid.box({end * _x, end * (_x + .05f)}, {-.3f, .3f}, {z - .17f, z + .12f}, _frame, .02f);
        for (const float y : {-.2f, .2f})
            _solid.box({end * _x, end * (_x + .13f)}, {y - .035f, y + .035f}, {z - .1f, z + .06f}, _metal,
                       .015f);
        _solid.box({end * (_x + .07f), end * (_x + .14f)}, {-.235f, .235f}, {z - .13f, z - .06f}, _metal,
                   .02f);
    }

    void emblem(float side) {
        const float z = (Foot + _top) / 2, half = (_top - Foot) / 2 - .16f;
        _solid.box({-half - .04f, half + .04f}, {side * _y, side * (_y + .05f)}, {z - half, z + half},
                   _frame);
        const Solid::Extent raised{side * _y, side * (_y + .085f)};
        const auto raise = [&](Solid::Side shape, bool mirrored) {
            for (vec2& point : shape) point = {mirrored ? -point.x : point.x, z + point.y};
            if (mirrored) std::ranges::reverse(shape);
            _solid.slab(shape, raised, _plan["glow"].isNull() || count("chevrons") ? _mark : _inside, .006f);
        };
        const int chevrons = count("chevrons");
        for (int i = 0; i < chevrons; ++i) {
            const float y = (i - (chevrons - 1) / 2.f) * .17f, w = half * .78f;
            for (const bool left : {false, true})
                raise({{-.01f, y + .015f}, {w, y - .125f}, {w, y - .015f}, {-.01f, y + .125f}}, left);
        }
        for (int i = 0; i < 5 && !chevrons; ++i) {
            const auto at = [&](float step, float radius) {
                const float angle = glm::radians(90 + 72 * (i + step));
                return vec2(std::cos(angle), std::sin(angle)) * radius * half - vec2(0, .02f);
            };
            raise({at(0, -.2f), at(-.5f, .37f), at(0, .92f), at(.5f, .37f)}, false);
        }
    }

    void corners(float size) {
        for (const float end : Sides) {
            for (const float side : Sides) {
                const Solid::Extent x{end * (_x - size), end * (_x + .09f)},
                    y{side * (_y - size), side * (_y + .09f)};
                _solid.box(x, y, {Foot - .03f, Foot + size + .06f}, _metal, .05f);
                _solid.box(x, y, {_top - size, _top}, _metal, .04f);
                rivet(end * (_x - size / 2 + .04f), side, .085f, Foot + size / 2 + .02f);
            }
        }
    }

    // Returns the colour at a place. Its alpha is how much the place glows by itself.
    vec4 surface(const Atlas::Spot& spot) const {
        const bool glows = !_plan["glow"].isNull();
        if (glows && &spot.paint == &_inside) return {glm::mix(_inside.color, vec3(1), .45f), 1};
        vec3 color = spot.paint.color;
        if (&spot.paint == &_body && count("planks")) {
            const float across = spot.at.z + spot.at.y * (std::abs(spot.normal.y) < .5f);
            const float wave = std::sin(spot.at.x * 2.3f + across * 9) * .02f;
            color *= 1 + .07f * std::sin((across + wave) * 95) + .06f * std::sin((across - wave) * 23);
        }
        if (spot.edge) color = color * 1.3f + .04f;
        color = glm::mix(color, rgb(0x6C614D), .35f * glm::smoothstep(.5f, 0.f, spot.at.z));
        const float open = std::min(1.f, spot.light.x / std::max(.05f, spot.whole.x));
        color *= .25f + .75f * open * open;
        if (glows) color += _inside.color * .55f * std::exp(-std::abs(spot.at.z - _top - Seam / 2) * 11);
        return {color, 0};
    }

    void shadow(ModelRenderer& renderer) const {
        Solid ground;
        ground.sheet({2, 2}, 2, _frame);
        renderer.add(Atlas({&ground}, 32, {}).mesh(0, "ground"), [this](const ModelRenderer::Spot& spot) {
            const vec2 beyond = glm::max(glm::abs(vec2(spot.at.z, spot.at.x)) - vec2(_x, _y) + .15f, vec2(0));
            return vec4(0, 0, 0, .8f * glm::smoothstep(.55f, .05f, glm::length(beyond)));
        });
    }

    const Json& _plan;
    const float _x, _y, _top;  // half the length, half the depth, and the upper edge of the walls
    const Paint _body, _frame, _metal, _mark, _inside;
    Solid _solid;
};

}  // namespace

ASSETS(crates, "crates", ".json") {
    const Json plan = readJson(sources[0]);
    const auto picture = *Image::decode(Crate(plan).photograph().png(true));
    const auto ship = [&](const Json& name, Image image) {
        image.setDensity(2);
        out.ship("assets/ui2d/" + name.text() + ".png", image.png());
    };
    if (plan["icons"].isArray()) {
        Image square(Height, Height);
        square.draw(picture, {1, 0, 0, 0, 1, 0, (Height - Width) / 2, 0, 1});
        for (const Json& name : plan["icons"].array()) ship(name, square.scaled(IconSize, IconSize, true));
    }
    if (!plan["picture"].isNull()) ship(plan["picture"], picture);
}
