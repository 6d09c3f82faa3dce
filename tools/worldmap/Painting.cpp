#include "tools/worldmap/Painting.h"

#include <numbers>
#include <tuple>

#include <cairo.h>

namespace worldmap {

namespace {

using glm::mix;
using glm::smoothstep;

constexpr float Pi = std::numbers::pi_v<float>;
constexpr int Parish = 64;  // pixels
constexpr float TreeLine = 30, SnowLine = 52;
constexpr float Uncoloured = 0.36f;  // of the ground within a land

vec3 colourOf(uint32_t rgb) { return vec3(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255) / 255.f; }

// 1 on every multiple of `gap`, and 0 from `reach` beside it.
float ruled(float value, float gap, float reach) {
    return 1 - smoothstep(0.f, reach, std::abs(value - gap * std::round(value / gap)));
}

vec2 slopeOf(const Field& height, vec2 p) {
    return vec2(height(p + vec2(2, 0)) - height(p - vec2(2, 0)),
                height(p + vec2(0, 2)) - height(p - vec2(0, 2))) /
           4.f;
}

// What tells the zones apart from afar: green fens, a moor of ochre and heather, a cool highland.
Grid<vec3> characterOf(const Recipe& recipe, const Realm& realm) {
    static const vec3 Tints[]{{0.96f, 1.08f, 0.84f}, {1.08f, 0.98f, 0.84f}, {0.86f, 0.99f, 1.12f}};
    Grid<vec3> character(8, vec3(1));
    for (size_t zone = 0; zone < recipe.zones.size(); ++zone) {
        const Field share = blurred(Field::of(character.step,
                                              [&](vec2 p) {
                                                  const int seat = realm.owner[realm.owner.cellAt(p)];
                                                  return float(seat >= 0 && recipe.seats[seat].zone == zone);
                                              }),
                                    3);
        for (int i = 0; i < character.size(); ++i)
            character[i] += share[i] * (Tints[zone % std::size(Tints)] - 1.f);
    }
    return character;
}

}  // namespace

Painting::Painting(const Recipe& recipe, const Terrain& terrain, const Realm& realm)
    : _recipe(recipe),
      _terrain(terrain),
      _realm(realm),
      _seed(recipe.seed + 100),
      _character(characterOf(recipe, realm)) {
    const Field& height = terrain.height;
    _steep = blurred(Field::of(Terrain::Step, [&](vec2 p) { return glm::length(slopeOf(height, p)); }), 1);
    const Field calm = blurred(height, 1), broad = blurred(height, 6);
    const vec3 sun = glm::normalize(vec3(-0.62f, -0.55f, 0.62f));
    _light = Field::of(Terrain::Step, [&](vec2 p) {
        const vec3 upright = glm::normalize(vec3(-1.5f * slopeOf(calm, p), 1));
        return std::max(glm::dot(upright, sun), 0.f) / sun.z +
               std::clamp(0.05f * (calm(p) - broad(p)), -0.2f, 0.25f);
    });
    const Field soft = blurred(_light, 2);  // sharpens the ridges
    for (int i = 0; i < _light.size(); ++i)
        _light[i] = std::clamp(_light[i] + 1.1f * (_light[i] - soft[i]), 0.f, 1.35f);
    _damp = blurred(
        Field::of(Terrain::Step,
                  [&](vec2 p) {
                      return terrain.inland(p) > 0 ? smoothstep(4.f, 9.f, std::log(terrain.catchment(p))) : 0;
                  }),
        3);
    _depth = blurred(Field::of(4, [&](vec2 p) { return -terrain.inland(p); }), 2);
    _shoals = Field::of(8, [&](vec2 p) { return 1 + 0.5f * clouds(p, 210, 3, _seed + 5); });
    _patches = Field::of(4, [&](vec2 p) { return clouds(p, 90, 3, _seed + 12); });
    const auto onLand = [&](vec2 p, float size, int octaves, uint32_t seed) {
        return terrain.inland(p) > 0 ? clouds(p, size, octaves, _seed + seed) : 0;
    };
    _grain = Field::of(1, [&](vec2 p) { return onLand(p, 5, 2, 10); });
    _ledges = Field::of(1, [&](vec2 p) { return -std::abs(onLand(p, 13, 3, 17)); });
    _meadow = Grid<vec3>::of(4, [&](vec2 p) { return meadow(p); });
    _parishes = Grid<vec2>::of(Parish, [&](vec2 p) {
        const int x = int(p.x) / Parish, y = int(p.y) / Parish;
        return (vec2(x, y) + vec2(chance(x, y, _seed), chance(x, y, _seed + 1))) * float(Parish);
    });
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
}

vec3 Painting::sea(vec2 p) const {
    const float out = -_terrain.inland(p), depth = _depth(p);
    const float floor = out * _shoals(p);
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
vec3 Painting::farmed(vec2 p, vec3 colour) const {
    constexpr uint32_t Crops[]{0xA9A05C, 0x7F8F4A, 0x93974F, 0xB5A468, 0x6E8445, 0x8B7D50, 0x86964E};
    int parish = _parishes.cellAt(p);
    float nearest = glm::distance(p, _parishes[parish]);
    _parishes.around(int{parish}, [&](int cell, float) {
        if (const float off = glm::distance(p, _parishes[cell]); off < nearest) nearest = off, parish = cell;
    });
    const float turn = Pi * chance(parish, 0, _seed + 2);
    const vec2 along(std::cos(turn), std::sin(turn)), across(-along.y, along.x);
    const float v = glm::dot(p, across) / 8;
    const int strip = int(std::floor(v));
    const float length = 10 + 9 * chance(strip, parish, _seed + 3), u = glm::dot(p, along) / length;
    const int plot = int(std::floor(u));
    const vec2 middle = along * (float(plot) + 0.5f) * length + across * (float(strip) + 0.5f) * 8.f;
    const float fit = 1.5f * _settled(middle) + 0.45f * _patches(middle) - 2.4f * _steep(middle) -
                      _wood(middle) - 0.5f * _terrain.moor(middle);
    if (fit < 0.3f * chance(plot, strip, _seed + 5) || _terrain.inland(middle) < 10) return colour;
    const vec3 crop = colourOf(Crops[int(chance(plot, strip, _seed + 6) * std::size(Crops))]);
    const float hedge = std::max(ruled(u * length, length, 1.2f), ruled(v * 8, 8, 1.2f));
    return mix(mix(colour, crop, 0.68f), colourOf(0x43552F), 0.5f * hedge);
}

vec3 Painting::meadow(vec2 p) const {
    const float patches = _patches(p), heath = clouds(p, 24, 2, _seed + 15), damp = _damp(p);
    vec3 colour = mix(colourOf(0x7C9350), colourOf(0xA8A468), smoothstep(-0.6f, 0.8f, patches));
    colour = mix(colour, colourOf(0x9A9060), smoothstep(10.f, TreeLine, _terrain.height(p)));
    const vec3 heather = mix(colourOf(0x946878), colourOf(0xBC9C5C), smoothstep(-0.25f, 0.25f, heath));
    colour = mix(colour, heather, 0.8f * smoothstep(0.25f, 0.65f, _terrain.moor(p) + 0.25f * patches - damp));
    return mix(colour, colourOf(0x5C8449), 0.7f * smoothstep(0.08f, 0.45f, damp));
}

vec3 Painting::ground(vec2 p) const {
    const float grain = _grain(p), height = _terrain.height(p), steep = _steep(p);
    vec3 colour = _meadow(p);
    if (steep < 0.35f) colour = farmed(p, colour);
    colour = mix(colour, colourOf(0x3A5230), 0.85f * _wood(p));
    const float rock = smoothstep(0.85f * TreeLine, 1.5f * TreeLine, height + 10 * steep + 3 * grain);
    colour = mix(colour, mix(colourOf(0x8C8578), colourOf(0xA8A092), smoothstep(-0.3f, 0.3f, grain)), rock);
    const float snow = smoothstep(SnowLine - 1, SnowLine + 3, height + 5 * grain);
    colour = mix(colour, colourOf(0xF2F7FA), snow);
    colour = mix(colour, colourOf(0xD6C898), (1 - smoothstep(2.f, 5.f, _terrain.inland(p))) * 0.85f);
    const float rough = smoothstep(0.05f, 0.4f, steep + 0.5f * rock);
    // How much brighter than the slope round it a place is, for the gullies that the terrain is too coarse
    // for.
    const vec2 sunwards(-0.55f, -0.5f);
    const float gullies = rough > 0 ? _ledges(p - sunwards) - _ledges(p + sunwards) : 0;
    const float relief = std::clamp(3 * rough * gullies, -0.45f, 0.45f);
    // Warm where the sun falls, and blue from the sky where it does not.
    const vec3 shade = mix(vec3(0.44f, 0.47f, 0.54f), vec3(0.54f, 0.59f, 0.68f), std::max(0.5f * rock, snow));
    return colour * _character(p) * (1 + 0.08f * grain * (1 - snow) + relief) *
           mix(shade, vec3(1.2f, 1.13f, 1.03f), _light(p));
}

// What nobody can win lies in the dusk, and the chart's grid over the sea.
vec3 Painting::veiled(vec2 p, vec3 colour) const {
    const vec3 dusk =
        mix(colour, vec3(glm::dot(colour, vec3(0.3f, 0.55f, 0.15f))), 0.55f) * vec3(0.62f, 0.68f, 0.72f);
    const float dry = smoothstep(-2.f, 1.f, _terrain.inland(p));
    colour = mix(colour, dusk, (1 - _home(p)) * dry);
    colour = mix(colour, colourOf(0xC2D2D0),
                 0.075f * (1 - dry) * std::max(ruled(p.x, 256, 1.8f), ruled(p.y, 256, 1.8f)));
    const vec2 off = p / vec2(Width, Height) * 2.f - 1.f;
    return colour * (1 - 0.5f * smoothstep(0.55f, 1.35f, glm::length(off)));
}

void Painting::ink(vec3 colour, float alpha) {
    if (_grey) colour = vec3(1);
    cairo_set_source_rgba(_canvas, colour.r, colour.g, colour.b, alpha);
}

void Painting::disc(vec2 p, float radius) {
    cairo_arc(_canvas, p.x, p.y, radius, 0, 2 * Pi);
    cairo_fill(_canvas);
}

void Painting::box(vec2 middle, vec2 half) {
    cairo_rectangle(_canvas, middle.x - half.x, middle.y - half.y, 2 * half.x, 2 * half.y);
    cairo_fill(_canvas);
}

void Painting::trace(const Line& line) {
    cairo_new_sub_path(_canvas);
    for (const vec2 p : line) cairo_line_to(_canvas, p.x, p.y);
}

void Painting::stroke(float width) {
    cairo_set_line_width(_canvas, width);
    cairo_stroke(_canvas);
}

// A crown, a bush or a stone.
void Painting::ball(vec2 p, float radius, vec3 colour) {
    colour *= 0.55f + 0.5f * _light(p);
    ink(colourOf(0x101C16), 0.5f), disc(p + 0.45f * radius + 0.3f, radius);
    ink(colour * 0.8f), disc(p, radius);
    ink(colour * 1.15f), disc(p - 0.22f * radius, 0.74f * radius);
    ink(colour * 1.6f), disc(p - 0.42f * radius, 0.36f * radius);
}

void Painting::drawPlants(const Cutting& cutting) {
    constexpr float Gap = 5.4f;
    const auto first = [](int pixel) { return int(float(pixel) / Gap) - 1; };
    for (int y = first(cutting.top); y < first(cutting.top + cutting.height) + 3; ++y) {
        for (int x = first(cutting.left); x < first(cutting.left + cutting.width) + 3; ++x) {
            const vec2 p = (vec2(x, y) + vec2(chance(x, y, _seed + 20), chance(x, y, _seed + 21))) * Gap;
            const float dice = chance(x, y, _seed + 22), kind = chance(x, y, _seed + 23);
            const float height = _terrain.height(p), wood = _wood(p), moor = _terrain.moor(p);
            if (_terrain.inland(p) < 5) continue;
            if (dice < 1.1f * wood && height < 1.15f * TreeLine) {
                const vec3 leaves = mix(colourOf(0x3E5C30), colourOf(0x66793A), kind);
                ball(p, 2.5f + 1.4f * kind,
                     mix(leaves, colourOf(0x36513F), smoothstep(8.f, TreeLine, height)));
            } else if (dice > 0.86f - moor * (0.5f + 0.6f * _patches(p)) && wood < 0.3f &&
                       _settled(p) < 0.2f) {
                constexpr uint32_t Heath[]{0x74465A, 0x4C5C30, 0x6C5A34, 0x6A4238};
                const bool bare = height > 0.8f * TreeLine || _steep(p) > 0.5f;
                const uint32_t tuft = moor > 0.4f ? Heath[int(kind * std::size(Heath))] : 0x4C6434;
                ball(p, 0.7f + 0.8f * chance(x, y, _seed + 24), colourOf(bare ? 0xA09A8C : tuft));
            }
        }
    }
}

void Painting::drawRivers() {
    for (const auto& [rgb, alpha, share, more, lift] : {std::tuple(0x1E3428u, 0.45f, 1.25f, 1.6f, 0.f),
                                                        {0x3F8796u, 1.f, 1.15f, 0.4f, 0.f},
                                                        {0xA8DCE0u, 1.f, 0.4f, 0.f, 0.18f}}) {
        for (const Terrain::River& river : _terrain.rivers) {
            for (size_t i = 1; i < river.line.size(); ++i) {
                const float width = river.widths[i - 1];
                trace({river.line[i - 1] - lift * width, river.line[i] - lift * width});
                ink(colourOf(rgb), alpha), stroke(share * width + more);
            }
        }
    }
}

void Painting::drawRoads() {
    for (const auto& [rgb, alpha, width] :
         {std::tuple(0x1A1810u, 0.6f, 4.2f), {0xF2E4B8u, 1.f, 2.2f}, {0xFFF8DCu, 1.f, 0.9f}}) {
        for (const Line& road : _realm.roads) trace(road);
        ink(colourOf(rgb), alpha), stroke(width);
    }
}

void Painting::drawBorders(float width, float alpha, vec3 colour) {
    for (const Realm::Outline& land : _realm.lands) trace(land.line), cairo_close_path(_canvas);
    cairo_set_source_rgba(_canvas, colour.r, colour.g, colour.b, alpha);
    stroke(width);
}

// Its ridge runs along, with a bright side and a dark one.
void Painting::drawHouse(vec2 p, vec2 half, float turn, vec3 roof) {
    const auto at = [&](vec2 place) {
        cairo_save(_canvas);
        cairo_translate(_canvas, place.x, place.y);
        cairo_rotate(_canvas, turn);
    };
    at(p + vec2(1.1f, 1.3f)), ink(colourOf(0x0C0C08), 0.6f), box({}, half + 0.35f), cairo_restore(_canvas);
    at(p), ink(colourOf(0x2A140C)), box({}, half + 0.3f);
    const float sunny = 0.22f * (std::sin(turn) - std::cos(turn));
    for (const float side : {-1.f, 1.f})
        ink(roof * (1 + side * sunny)), box({0, side * half.y / 2}, {half.x, half.y / 2});
    cairo_restore(_canvas);
}

void Painting::drawTown(vec2 middle, int size, int serial) {
    constexpr uint32_t Roofs[]{0xD9552B, 0xE8743A, 0xC8442A, 0xE06034, 0xE9B070};
    constexpr float Plot = 5.8f;
    const float reach = 5 + 4.2f * float(size), turn = Pi * chance(serial, 0, _seed + 30);
    const vec2 along(std::cos(turn), std::sin(turn)), across(-along.y, along.x);
    for (float edge = 10; edge > 0; edge -= 2) ink(colourOf(0x14160F), 0.1f), disc(middle, reach + edge);
    if (size == 3) {  // a star of ramparts
        Line wall;
        for (int i = 0; i <= 14; ++i) {
            const float way = turn + float(i) * Pi / 7;
            wall.push_back(middle + (reach + (i % 2 ? 2 : 8.5f)) * vec2(std::cos(way), std::sin(way)));
        }
        trace(wall), ink(colourOf(0x8E8A70), 0.55f), cairo_fill(_canvas);
        for (const auto& [rgb, width] : {std::pair(0x0E120Eu, 5.f), {0xB8AE90u, 3.f}, {0xFFF8E0u, 1.4f}})
            trace(wall), ink(colourOf(rgb)), stroke(width);
    }
    for (int i = 0; i < 49; ++i) {
        const auto roll = [&](int what) { return chance(serial, i, _seed + 31 + what); };
        const vec2 plot = Plot * vec2(i % 7 - 3, i / 7 - 3) + 1.4f * (vec2(roll(0), roll(1)) - 0.5f);
        if (glm::length(plot) > reach * (0.75f + 0.35f * roll(2)) || (i == 24 && size > 1)) continue;
        drawHouse(middle + along * plot.x + across * plot.y, {2.5f, 1.8f},
                  turn + (roll(3) < 0.5f ? 0 : Pi / 2), colourOf(Roofs[int(roll(4) * std::size(Roofs))]));
    }
    if (size == 1) return;
    drawHouse(middle, {3.6f, 2}, turn, colourOf(0xF4EAD0));  // the church
    drawHouse(middle + 3.4f * along, {2, 2}, turn, colourOf(0x5E7E96));
}

void Painting::drawTowns() {
    for (size_t i = 0; i < _realm.towns.size(); ++i) drawTown(_realm.towns[i], _recipe.seats[i].size, int(i));
}

void Painting::drawCompass() {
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

void Painting::draw(Pixels& pixels, const Cutting& cutting, const std::function<void()>& what) {
    const int width = cutting.width * cutting.scale, height = cutting.height * cutting.scale;
    cairo_surface_t* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<uint8_t*>(pixels.data()), CAIRO_FORMAT_RGB24, width, height, 4 * width);
    _canvas = cairo_create(surface);
    cairo_scale(_canvas, cutting.scale, cutting.scale);
    cairo_translate(_canvas, -cutting.left, -cutting.top);
    cairo_set_line_cap(_canvas, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(_canvas, CAIRO_LINE_JOIN_ROUND);
    what();
    cairo_destroy(_canvas);
    cairo_surface_destroy(surface);
}

Pixels Painting::paint(const Cutting& cutting) {
    const int width = cutting.width * cutting.scale;
    Pixels pixels(size_t(width) * cutting.height * cutting.scale);
    const auto eachPixel = [&](auto colourAt) {
        for (int i = 0; i < int(pixels.size()); ++i) {
            const vec2 p =
                vec2(cutting.left, cutting.top) + (vec2(i % width, i / width) + 0.5f) / float(cutting.scale);
            const glm::uvec3 bytes(glm::clamp(colourAt(p, pixels[i]), 0.f, 1.f) * 255.f + 0.5f);
            pixels[i] = 0xFF000000 | bytes.r << 16 | bytes.g << 8 | bytes.b;
        }
    };
    eachPixel([&](vec2 p, uint32_t) {
        const float dry = smoothstep(-0.6f, 0.6f, _terrain.inland(p));
        return dry == 0 ? sea(p) : dry == 1 ? ground(p) : mix(sea(p), ground(p), dry);
    });
    draw(pixels, cutting, [&] {
        drawPlants(cutting);
        // The client's own lines lie on the dark ones. From near by, the owners' colours shine on a pale one.
        if (cutting.scale > 1)
            drawBorders(13, 0.28f, colourOf(0xF0ECD8)), drawBorders(5, 0.92f);
        else
            drawBorders(12, 0.2f), drawBorders(4, 0.6f);
        drawRivers();
        drawRoads();
        drawTowns();
        drawCompass();
    });
    eachPixel([&](vec2 p, uint32_t pixel) { return veiled(p, colourOf(pixel)); });
    return pixels;
}

Pixels Painting::paintUncoloured(const Cutting& cutting) {
    Pixels pixels(size_t(cutting.width) * cutting.height * cutting.scale * cutting.scale);
    _grey = true;
    draw(pixels, cutting, [&] {
        ink({}, Uncoloured), cairo_paint(_canvas);
        for (float width = 44; width > 10; width -= 6) drawBorders(width, 0.28f);
        drawRivers();
        drawRoads();
        drawBorders(3, 1);
        drawTowns();
    });
    _grey = false;
    return pixels;
}

}  // namespace worldmap
