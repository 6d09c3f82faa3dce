#include <numbers>
#include <tuple>

#include <cairo.h>

#include "tools/worldmap/World.h"

// A relief map under a low sun from the north-west. It is shown at twice its size, so nothing on it is finer
// than two pixels.
namespace worldmap {

namespace {

using glm::mix;
using glm::smoothstep;

constexpr float Pi = std::numbers::pi_v<float>;
constexpr float TreeLine = 30, SnowLine = 52;

vec3 colourOf(uint32_t rgb) { return vec3(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255) / 255.f; }

// 1 on every multiple of `gap`, and 0 from `reach` beside it.
float ruled(float value, float gap, float reach) {
    return 1 - smoothstep(0.f, reach, std::abs(value - gap * std::round(value / gap)));
}

class Painter {
public:
    Painter(const Recipe& recipe, const Terrain& terrain, const Realm& realm);
    std::vector<uint32_t> paint();

private:
    vec3 sea(vec2 p) const;
    float crags(vec2 p) const;
    vec3 ground(vec2 p) const;
    vec3 farmed(vec2 p, vec3 colour) const;
    vec3 character(vec2 p) const;
    vec3 veiled(vec2 p, vec3 colour) const;

    void ink(vec3 colour, float alpha = 1) {
        cairo_set_source_rgba(_canvas, colour.r, colour.g, colour.b, alpha);
    }
    void disc(vec2 p, float radius) {
        cairo_arc(_canvas, p.x, p.y, radius, 0, 2 * Pi);
        cairo_fill(_canvas);
    }
    void trace(const Line& line) {
        cairo_new_sub_path(_canvas);
        for (const vec2 p : line) cairo_line_to(_canvas, p.x, p.y);
    }
    void stroke(float width) {
        cairo_set_line_width(_canvas, width);
        cairo_stroke(_canvas);
    }
    void drawTrees();
    void drawRivers();
    void drawBorders();
    void drawRoads();
    void drawTown(vec2 middle, int size, int serial);
    void drawCompass();

    const Recipe& _recipe;
    const Terrain& _terrain;
    const Realm& _realm;
    const uint32_t _seed;
    Field _light, _steep, _damp, _depth, _settled, _wood, _home;
    std::vector<Field> _zones;  // how much of each is round a place
    cairo_t* _canvas = nullptr;
};

Painter::Painter(const Recipe& recipe, const Terrain& terrain, const Realm& realm)
    : _recipe(recipe), _terrain(terrain), _realm(realm), _seed(recipe.seed + 100) {
    const Field& height = terrain.height;
    const auto slopeAt = [&](vec2 p) {
        return vec2(height(p + vec2(1.5f, 0)) - height(p - vec2(1.5f, 0)),
                    height(p + vec2(0, 1.5f)) - height(p - vec2(0, 1.5f))) /
               3.f;
    };
    _steep = blurred(Field::of(Terrain::Step, [&](vec2 p) { return glm::length(slopeAt(p)); }), 1);
    const Field broad = blurred(height, 5);
    const vec3 sun = glm::normalize(vec3(-0.6f, -0.55f, 0.62f));
    _light = Field::of(Terrain::Step, [&](vec2 p) {
        // Gentle slopes are made steeper than they are, or the lowlands would look flat.
        const vec2 slope = slopeAt(p) * (1.1f + 0.5f / (0.22f + _steep(p)));
        const float direct = std::max(glm::dot(glm::normalize(vec3(-slope, 1)), sun), 0.f) / sun.z;
        float shadow = 0;
        for (float way = 4; way < 50; way *= 1.5f)
            shadow = std::max(shadow, (height(p + vec2(sun) * way) - height(p)) / way - 0.3f);
        return direct * (1 - 0.5f * smoothstep(0.f, 0.3f, shadow)) +
               std::clamp(0.05f * (height(p) - broad(p)), -0.2f, 0.2f);
    });
    const Field soft = blurred(_light, 1);  // sharpens the ridges
    for (int i = 0; i < _light.size(); ++i) _light[i] += 0.9f * (_light[i] - soft[i]);
    _damp = blurred(
        Field::of(Terrain::Step,
                  [&](vec2 p) {
                      return terrain.inland(p) > 0 ? smoothstep(4.f, 9.f, std::log(terrain.catchment(p))) : 0;
                  }),
        3);
    _depth = blurred(Field::of(4, [&](vec2 p) { return -terrain.inland(p); }), 2);
    _settled = Field::of(8, [&](vec2 p) {
        float near = 0;
        for (size_t i = 0; i < realm.towns.size(); ++i)
            near =
                std::max(near, 1 - glm::distance(p, realm.towns[i]) / float(52 + 14 * recipe.seats[i].size));
        return near;
    });
    _wood = Field::of(4, [&](vec2 p) {
        const float hillside =
            smoothstep(3.f, 14.f, height(p)) - 2.2f * smoothstep(0.7f * TreeLine, 1.3f * TreeLine, height(p));
        const float liking =
            0.26f + clouds(p, 85, 4, _seed) + 0.3f * hillside - 1.2f * _settled(p) - 0.8f * terrain.moor(p);
        return smoothstep(0.12f, 0.3f, liking) * smoothstep(6.f, 16.f, terrain.inland(p));
    });
    _home = blurred(
        Field::of(4, [&](vec2 p) { return float(realm.owner[realm.owner.cellAt(p)] != Realm::Abroad); }), 1);
    for (size_t zone = 0; zone < recipe.zones.size(); ++zone) {
        _zones.push_back(blurred(Field::of(8,
                                           [&](vec2 p) {
                                               const int seat = realm.owner[realm.owner.cellAt(p)];
                                               return float(seat >= 0 && recipe.seats[seat].zone == zone);
                                           }),
                                 3));
    }
}

vec3 Painter::sea(vec2 p) const {
    const float out = -_terrain.inland(p), depth = _depth(p);
    const float floor = out * (1 + 0.5f * clouds(p, 210, 3, _seed + 5));
    vec3 colour = mix(colourOf(0x4F8A8C), colourOf(0x2A5866), smoothstep(0.f, 30.f, floor));
    colour = mix(colour, colourOf(0x183847), smoothstep(14.f, 120.f, floor));
    colour = mix(colour, colourOf(0x0F222F), smoothstep(90.f, 380.f, floor));
    colour *= 1 + 0.05f * clouds(p * vec2(1, 3), 26, 2, _seed + 8);
    // The lines with which an engraver follows a coast.
    const float rings =
        ruled(std::sqrt(std::max(depth, 0.f)), 1.25f, 0.62f / std::sqrt(std::max(depth, 1.f)));
    colour = mix(colour, colourOf(0x9CC8C8), 0.17f * rings * (1 - smoothstep(10.f, 75.f, depth)));
    return mix(colour, colourOf(0xC4DDD4), 0.5f * (1 - smoothstep(0.5f, 3.5f, out)));
}

// Fields with hedges, in parishes that each plough their own way.
vec3 Painter::farmed(vec2 p, vec3 colour) const {
    constexpr uint32_t Crops[]{0xA9A05C, 0x7F8F4A, 0x93974F, 0xB5A468, 0x6E8445, 0x8B7D50, 0x86964E};
    constexpr float Parish = 64;
    int parishX = 0, parishY = 0;
    float nearest = 1e9f;
    for (int i = 0; i < 9; ++i) {
        const int x = int(p.x / Parish) + i % 3 - 1, y = int(p.y / Parish) + i / 3 - 1;
        const float off =
            glm::distance(p / Parish, vec2(x, y) + vec2(chance(x, y, _seed), chance(x, y, _seed + 1)));
        if (off < nearest) nearest = off, parishX = x, parishY = y;
    }
    const float turn = Pi * chance(parishX, parishY, _seed + 2);
    const vec2 along(std::cos(turn), std::sin(turn)), across(-along.y, along.x);
    const float v = glm::dot(p, across) / 8;
    const int strip = int(std::floor(v));
    const float length = 10 + 9 * chance(strip, parishX, _seed + 3), u = glm::dot(p, along) / length;
    const int plot = int(std::floor(u));
    const vec2 middle = along * (float(plot) + 0.5f) * length + across * (float(strip) + 0.5f) * 8.f;
    const float fit = 1.5f * _settled(middle) + 0.45f * clouds(middle, 150, 2, _seed + 4) -
                      2.4f * _steep(middle) - _wood(middle) - 0.5f * _terrain.moor(middle);
    if (fit < 0.3f * chance(plot, strip, _seed + 5) || _terrain.inland(middle) < 10) return colour;
    const vec3 crop = colourOf(Crops[int(chance(plot, strip, _seed + 6) * std::size(Crops))]);
    const float hedge = std::max(ruled(u * length, length, 1.2f), ruled(v * 8, 8, 1.2f));
    return mix(mix(colour, crop, 0.68f), colourOf(0x43552F), 0.6f * hedge);
}

// What tells the zones apart from afar: green fens, a moor of ochre and heather, a cool highland.
vec3 Painter::character(vec2 p) const {
    static const vec3 Tints[]{{0.96f, 1.08f, 0.84f}, {1.08f, 0.98f, 0.84f}, {0.86f, 0.99f, 1.12f}};
    vec3 tint(1);
    for (size_t zone = 0; zone < _zones.size(); ++zone)
        tint += _zones[zone](p) * (Tints[zone % std::size(Tints)] - 1.f);
    return tint;
}

// How much brighter than the slope round it a place is, for the gullies and ledges that the terrain is too
// coarse for.
float Painter::crags(vec2 p) const {
    const auto ledge = [&](vec2 at) { return -std::abs(clouds(at, 12, 3, _seed + 17)); };
    const vec2 sunwards(-0.8f, -0.7f);
    return ledge(p - sunwards) - ledge(p + sunwards);
}

vec3 Painter::ground(vec2 p) const {
    const float grain = clouds(p, 9, 2, _seed + 10), patches = clouds(p, 90, 3, _seed + 12);
    const float height = _terrain.height(p) * (1 + 0.16f * patches), steep = _steep(p), damp = _damp(p);
    vec3 colour = mix(colourOf(0x6F8248), colourOf(0x98955A), smoothstep(-0.6f, 0.8f, patches));
    colour = mix(colour, colourOf(0x8F8458), smoothstep(8.f, TreeLine, height));
    const vec3 heather =
        mix(colourOf(0x76585C), colourOf(0x8E7150), smoothstep(-0.5f, 0.5f, clouds(p, 30, 3, _seed + 15)));
    colour =
        mix(colour, heather, 0.85f * smoothstep(0.25f, 0.65f, _terrain.moor(p) + 0.25f * patches - damp));
    colour = mix(colour, colourOf(0x4F7243), 0.75f * smoothstep(0.08f, 0.45f, damp));
    if (steep < 0.3f) colour = farmed(p, colour);
    colour = mix(colour, colourOf(0x364E2E), 0.8f * _wood(p));
    const float rock = smoothstep(0.8f * TreeLine, 1.6f * TreeLine, height + 14 * steep + 4 * grain);
    colour = mix(colour, colourOf(0x8A857B), rock);
    const float snow = smoothstep(SnowLine - 6, SnowLine + 8, height + 7 * grain);
    colour = mix(colour, colourOf(0xEEF6FA), snow);
    colour =
        mix(colour, colourOf(0xC9BC8C), (1 - smoothstep(1.5f, 6 + 3 * patches, _terrain.inland(p))) * 0.85f);
    const float relief =
        crags(p) * mix(0.6f, 1.5f - 0.6f * snow, std::max(rock, smoothstep(0.1f, 0.6f, steep)));
    const float tufts = 0.05f * grain + 0.3f * clouds(p, 3.2f, 1, _seed + 19);
    // Warm where the sun falls, and blue from the sky where it does not. Bare heights lighten
    // each other, but abroad, which is seen from afar, their dark sides set the ridges off.
    vec3 shade = mix(vec3(0.17f, 0.23f, 0.36f), vec3(0.4f, 0.43f, 0.47f), rock * _home(p));
    shade = mix(shade, vec3(0.54f, 0.56f, 0.6f), snow * _home(p));
    return colour * character(p) * (1 + tufts * (1 - snow) + std::clamp(relief, -0.45f, 0.45f)) *
           mix(shade, vec3(1.13f, 1.05f, 1), std::max(_light(p), 0.f));
}

// What nobody can win lies in the dusk, and the chart's grid over the sea.
vec3 Painter::veiled(vec2 p, vec3 colour) const {
    const vec3 dusk =
        mix(colour, vec3(glm::dot(colour, vec3(0.3f, 0.55f, 0.15f))), 0.55f) * vec3(0.62f, 0.68f, 0.72f);
    const float dry = smoothstep(-2.f, 1.f, _terrain.inland(p));
    colour = mix(colour, dusk, (1 - _home(p)) * dry);
    colour = mix(colour, colourOf(0xC2D2D0),
                 0.075f * (1 - dry) * std::max(ruled(p.x, 256, 1.8f), ruled(p.y, 256, 1.8f)));
    const vec2 off = p / vec2(Width, Height) * 2.f - 1.f;
    return colour * (1 - 0.5f * smoothstep(0.55f, 1.35f, glm::length(off)));
}

void Painter::drawTrees() {
    constexpr float Gap = 4.6f;
    for (int y = 0; float(y) * Gap < Height; ++y) {
        for (int x = 0; float(x) * Gap < Width; ++x) {
            const vec2 p = (vec2(x, y) + vec2(chance(x, y, _seed + 20), chance(x, y, _seed + 21))) * Gap;
            if (chance(x, y, _seed + 22) >= 0.9f * _wood(p)) continue;
            const float kind = chance(x, y, _seed + 23), radius = 1.7f + kind;
            const vec3 leaves = mix(mix(colourOf(0x3A5230), colourOf(0x566536), kind), colourOf(0x33483C),
                                    smoothstep(8.f, TreeLine, _terrain.height(p))) *
                                (0.45f + 0.48f * _light(p));
            ink(colourOf(0x101C16), 0.55f), disc(p + 1.2f, radius);
            ink(leaves), disc(p, radius);
            ink(leaves * 1.7f, 0.8f), disc(p - 0.6f, radius / 2);
        }
    }
}

void Painter::drawRivers() {
    for (const bool bank : {true, false}) {
        for (const Terrain::River& river : _terrain.rivers) {
            for (size_t i = 1; i < river.line.size(); ++i) {
                const float width = river.widths[i - 1];
                trace({river.line[i - 1], river.line[i]});
                bank ? ink(colourOf(0x263C2C), 0.22f) : ink(colourOf(0x5E9CA6));
                stroke(bank ? width * 1.4f + 1.2f : width);
            }
        }
    }
}

void Painter::drawRoads() {
    for (const auto& [rgb, alpha, width] : {std::tuple(0x1A1810u, 0.55f, 4.f), {0xF4E8C0u, 0.95f, 1.7f}}) {
        for (const Line& road : _realm.roads) trace(road);
        ink(colourOf(rgb), alpha), stroke(width);
    }
}

void Painter::drawBorders() {
    for (const float width : {26.f, 17.f, 9.f}) {
        for (const Realm::Outline& zone : _realm.zones) trace(zone.line), cairo_close_path(_canvas);
        ink(colourOf(0x0B0E10), 0.11f), stroke(width);
    }
    // From afar the client draws the zones alone. From near its own lines lie on these, which set them off.
    for (const auto& [alpha, width] : {std::pair(0.16f, 20.f), {0.26f, 10.f}, {0.75f, 3.5f}}) {
        for (const Realm::Outline& land : _realm.lands) trace(land.line), cairo_close_path(_canvas);
        ink(colourOf(0x14191C), alpha), stroke(width);
    }
}

void Painter::drawTown(vec2 middle, int size, int serial) {
    constexpr uint32_t Roofs[]{0xD9552B, 0xF08A4A, 0xC8442A, 0xFFF6DC, 0xE9B070};
    const float reach = 3.5f + 3.f * float(size), turn = Pi * chance(serial, 0, _seed + 30);
    for (const float edge : {6.f, 4.f, 2.f}) ink(colourOf(0x14160F), 0.22f), disc(middle, reach + edge);
    cairo_save(_canvas);
    cairo_translate(_canvas, middle.x, middle.y);
    cairo_rotate(_canvas, turn);
    const vec2 shadow = 0.7f * vec2(std::cos(Pi / 4 - turn), std::sin(Pi / 4 - turn));
    if (size == 3) {  // a star of ramparts
        Line wall;
        for (int i = 0; i <= 14; ++i)
            wall.push_back((reach + (i % 2 ? 1.5f : 7)) *
                           vec2(std::cos(float(i) * Pi / 7), std::sin(float(i) * Pi / 7)));
        trace(wall), ink(colourOf(0x0E120E), 0.85f), stroke(5.5f);
        trace(wall), ink(colourOf(0xFFF8E0)), stroke(2.2f);
    }
    for (int i = 0; i < 49; ++i) {
        const auto roll = [&](int what) { return chance(serial, i, _seed + 31 + what); };
        const vec2 p = 4.6f * vec2(i % 7 - 3, i / 7 - 3) + vec2(roll(0), roll(1)) - 0.5f;
        if (glm::length(p) > reach * (0.7f + 0.4f * roll(2))) continue;
        const vec2 half = roll(3) < 0.5f ? vec2(2.1f, 1.5f) : vec2(1.5f, 2.1f);
        for (const bool roof : {false, true}) {
            const vec2 side = roof ? half : half + 0.7f, corner = p - side + (roof ? vec2(0) : shadow);
            cairo_rectangle(_canvas, corner.x, corner.y, 2 * side.x, 2 * side.y);
            roof ? ink(colourOf(Roofs[int(roll(4) * std::size(Roofs))])) : ink(colourOf(0x0C0C08), 0.85f);
            cairo_fill(_canvas);
        }
    }
    cairo_restore(_canvas);
}

void Painter::drawCompass() {
    const vec2 middle = _recipe.compass;
    const vec3 khaki = colourOf(0xC2B280);
    const auto towards = [&](float turns, float reach) {
        return middle + reach * vec2(std::sin(2 * Pi * turns), -std::cos(2 * Pi * turns));
    };
    for (const float radius : {50.f, 58.f}) {
        cairo_new_sub_path(_canvas);
        cairo_arc(_canvas, middle.x, middle.y, radius, 0, 2 * Pi);
    }
    for (float i = 0; i < 32; ++i) trace({towards(i / 32, 50), towards(i / 32, 58)});
    ink(khaki, 0.5f), stroke(2);
    for (const int point : {1, 3, 5, 7, 2, 4, 6, 0}) {
        const float turns = float(point) / 8;
        for (const float side : {-1.f, 1.f}) {
            trace({middle, towards(turns + side / 8, 14), towards(turns, point % 2 ? 46 : 80)});
            ink((point == 0 ? colourOf(0xF07D1A) : khaki) * (side < 0 ? 0.9f : 0.5f));
            cairo_fill(_canvas);
        }
    }
}

std::vector<uint32_t> Painter::paint() {
    std::vector<uint32_t> pixels(size_t{Width} * Height);
    const auto eachPixel = [&](auto colourAt) {
        for (int i = 0; i < Width * Height; ++i) {
            const vec3 colour = colourAt(vec2(i % Width, i / Width) + 0.5f, pixels[i]);
            const glm::uvec3 bytes(glm::clamp(colour, 0.f, 1.f) * 255.f + 0.5f);
            pixels[i] = 0xFF000000 | bytes.r << 16 | bytes.g << 8 | bytes.b;
        }
    };
    eachPixel([&](vec2 p, uint32_t) {
        const float dry = smoothstep(-0.8f, 0.8f, _terrain.inland(p));
        return dry == 0 ? sea(p) : dry == 1 ? ground(p) : mix(sea(p), ground(p), dry);
    });

    cairo_surface_t* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<uint8_t*>(pixels.data()), CAIRO_FORMAT_RGB24, Width, Height, 4 * Width);
    _canvas = cairo_create(surface);
    cairo_set_line_cap(_canvas, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(_canvas, CAIRO_LINE_JOIN_ROUND);
    drawTrees();
    drawBorders();
    drawRivers();
    drawRoads();
    for (size_t i = 0; i < _realm.towns.size(); ++i) drawTown(_realm.towns[i], _recipe.seats[i].size, int(i));
    drawCompass();
    cairo_destroy(_canvas);
    cairo_surface_destroy(surface);

    eachPixel([&](vec2 p, uint32_t pixel) { return veiled(p, colourOf(pixel)); });
    return pixels;
}

}  // namespace

std::vector<uint32_t> paint(const Recipe& recipe, const Terrain& terrain, const Realm& realm) {
    return Painter(recipe, terrain, realm).paint();
}

}  // namespace worldmap
