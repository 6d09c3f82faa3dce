/*
 * Paints a cutting of the world map into an array of pixels. The constructor first turns the
 * recipe, terrain and realm into coarse grids. paint() then colours each pixel as sea or ground,
 * lets cairo draw mountains, rivers, roads and buildings into the same array, and goes over the
 * pixels again for dusk, clouds and dark corners. paintUncoloured() uses many of the same drawing
 * methods to make a mask. Three fields steer these methods: `_canvas` is usable only during
 * draw(), `_fromAfar` is set by paint(), and a `_share` other than 0 makes ink() draw in white.
 */
#include "tools/worldmap/Painting.h"

#include <numbers>
#include <tuple>

#include <cairo.h>

#include "runtime/base/Error.h"

namespace worldmap {

namespace {

using glm::mix;
using glm::smoothstep;

constexpr float Pi = std::numbers::pi_v<float>;
constexpr int Parish = 64;  // size in pixels of an area whose fields have the same direction
// A height of the land, not a distance. Trees stop at 1.05 times this height, mountains need at
// least 0.9 times, and bare rock begins at 0.85 times, or lower where the land is steep.
constexpr float TreeLine = 30;
// drawRivers() also recognises its middle pass by this value, so its other two passes must have
// different colours.
constexpr uint32_t RiverBlue = 0x3F8796;
// The unit of drawShip() in pixels. The constructor uses it too, to check the water that a ship
// and its wake need.
constexpr float ShipSize = 16;
constexpr float Uncoloured = 0.1f;  // how visible the ground is under the owner's colour, from 0 to 1

// Ignores the top byte, so it also accepts finished pixels, which have 0xFF there.
vec3 colourOf(uint32_t rgb) { return vec3(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255) / 255.f; }

// Returns 1 at every multiple of `gap`, and 0 from a distance of `reach`.
float ruled(float value, float gap, float reach) {
    // For example, with a gap of 256 and a reach of 1.8, a value of 258 is 2 away from the nearest
    // multiple and gives 0.
    return 1 - smoothstep(0.f, reach, std::abs(value - gap * std::round(value / gap)));
}

// Compares places two pixels to either side, hence the division by 4. The result is the rise per
// pixel towards the east and the south.
vec2 slopeOf(const FloatGrid& height, vec2 p) {
    return vec2(height(p + vec2(2, 0)) - height(p - vec2(2, 0)),
                height(p + vec2(0, 2)) - height(p - vec2(0, 2))) /
           4.f;
}

// Returns how much of the low sun reaches each place. The shadow of a ridge extends to the south-east until
// the land rises out of it.
FloatGrid sunlit(const FloatGrid& height) {
    constexpr float Fall = 0.42f;  // how far the sun's rays fall from one cell to the next
    FloatGrid rim = height, sun(height.step, 1);
    // Goes from west to east because each cell needs the finished `rim` of the column before it.
    // `rim` is the height up to which a place is in shadow, or the land itself if that is higher.
    // The first column has nothing to its west and stays sunny.
    for (int x = 1; x < height.width; ++x) {
        for (int y = 0; y < height.height; ++y) {
            const int cell = y * height.width + x;
            const float ray = 0.2f * rim.at(x - 1, y) + 0.8f * rim.at(x - 1, y - 1) - Fall;
            rim[cell] = std::max(ray, height[cell]);
            // A place is dark if the ray passes 3 or more above it. Behind a long ridge that runs
            // north to south and stands 10 above a plain, the ray has sunk to 3.28 after 16 cells,
            // which is still full shadow, and below 0 after 24, where the sun is back.
            sun[cell] = 1 - smoothstep(0.f, 3.f, ray - height[cell]);
        }
    }
    return blurred(sun, 1);
}

// Returns the thickness of heaped clouds: round at the top, with creases between them.
float billows(vec2 p, uint32_t seed) {
    // The first term decides where the large heaps are. The loop adds five finer layers, about
    // 130, 61, 29, 14 and 6 pixels wide. The absolute value folds the noise at zero, which makes
    // the creases, and 0.35 is taken off because a folded value is never negative.
    float sum = 0.9f * clouds(p, 380, 2, seed);
    float size = 130, weight = 0.75f;
    for (uint32_t octave = 1; octave < 6; ++octave, size *= 0.47f, weight *= 0.52f)
        sum += weight * (2 * std::abs(clouds(p, size, 1, seed + octave)) - 0.35f);
    return sum;
}

// Returns the tints that distinguish the zones from afar: green marshes, a brown and violet moor, and cool
// highlands.
Grid<vec3> characterOf(const Recipe& recipe, const Realm& realm) {
    // These are factors, so 1 leaves a colour as it is. A fourth zone would get the first tint
    // again.
    static const vec3 Tints[]{{0.95f, 1.03f, 0.86f}, {1.03f, 0.94f, 0.9f}, {0.9f, 0.99f, 1.07f}};
    Grid<vec3> character(8, vec3(1));
    for (size_t zone = 0; zone < recipe.zones.size(); ++zone) {
        const FloatGrid share =
            blurred(FloatGrid::of(character.step,
                                  [&](vec2 p) {
                                      // The owner can be negative where the land belongs to no
                                      // seat, so this must be tested before it is used as an
                                      // index.
                                      const int seat = realm.owner[realm.owner.cellAt(p)];
                                      return float(seat >= 0 && recipe.seats[seat].zone == zone);
                                  }),
                    3);
        // Adds the differences from 1 in proportion to the blurred shares, so that zones blend at
        // their borders. Where two zones have half each, tints of 0.95 and 1.03 give 1 - 0.025 +
        // 0.015 = 0.99.
        for (int i = 0; i < character.size(); ++i)
            character[i] += share[i] * (Tints[zone % std::size(Tints)] - 1.f);
    }
    return character;
}

}  // namespace

// The order of the steps matters, because later grids read earlier ones: meadow() needs `_patches`
// and `_damp`, `_wood` needs `_settled`, and the trees need `_wood`, `_patches` and `_light`.
Painting::Painting(const Recipe& recipe, const Terrain& terrain, const Realm& realm)
    : _recipe(recipe),
      _terrain(terrain),
      _realm(realm),
      _seed(recipe.seed + 100),
      _character(characterOf(recipe, realm)) {
    const FloatGrid& height = terrain.height;
    _steep =
        blurred(FloatGrid::of(Terrain::Step, [&](vec2 p) { return glm::length(slopeOf(height, p)); }), 1);
    // `calm` has lost the small bumps and `broad` the hills as well. Their difference below tells
    // whether a place is higher than its surroundings.
    const FloatGrid calm = blurred(height, 1), broad = blurred(height, 6);
    const vec3 sun = glm::normalize(vec3(-0.62f, -0.55f, 0.62f));
    // Dividing by `sun.z` gives flat land a light of exactly 1, so that relief only brightens or
    // darkens it. The second term lifts ridges by up to 0.25 and dims hollows by up to 0.2. The
    // sun is in the north-west, since y grows towards the south.
    _light = FloatGrid::of(Terrain::Step, [&](vec2 p) {
        const vec3 upright = glm::normalize(vec3(-1.5f * slopeOf(calm, p), 1));
        return std::max(glm::dot(upright, sun), 0.f) / sun.z +
               std::clamp(0.05f * (calm(p) - broad(p)), -0.2f, 0.25f);
    });
    const FloatGrid soft = blurred(_light, 2);  // the difference from `_light` sharpens the ridges
    for (int i = 0; i < _light.size(); ++i)
        _light[i] = std::clamp(_light[i] + 1.1f * (_light[i] - soft[i]), 0.f, 1.35f);
    // The logarithm lets brooks count beside large rivers: dampness starts at a catchment of about
    // 55 and is full at about 8100.
    _damp = blurred(FloatGrid::of(Terrain::Step,
                                  [&](vec2 p) {
                                      return terrain.inland(p) > 0
                                                 ? smoothstep(4.f, 9.f, std::log(terrain.catchment(p)))
                                                 : 0;
                                  }),
                    3);
    // A smooth counterpart of the `out` in sea(), positive in the water. The lines along the coast
    // follow it, because they would be ragged along the exact shore.
    _depth = blurred(FloatGrid::of(4, [&](vec2 p) { return -terrain.inland(p); }), 2);
    _shoals = FloatGrid::of(8, [&](vec2 p) { return 1 + 0.5f * clouds(p, 210, 3, _seed + 5); });
    _patches = FloatGrid::of(4, [&](vec2 p) { return clouds(p, 90, 3, _seed + 12); });
    // Computed once per 4 pixels, since ground() would otherwise repeat the work for each pixel.
    _meadow = Grid<vec3>::of(4, [&](vec2 p) { return meadow(p); });
    // Puts one random point into each square. plotAt() assigns a place to the nearest point, which
    // gives the parishes irregular outlines instead of square ones.
    _parishes = Grid<vec2>::of(Parish, [&](vec2 p) {
        const int x = int(p.x) / Parish, y = int(p.y) / Parish;
        return (vec2(x, y) + vec2(chance(x, y, _seed), chance(x, y, _seed + 1))) * float(Parish);
    });
    // 1 in the middle of a town, falling to 0 at its outskirts: a town of size 3 reaches 52 + 42 =
    // 94 pixels. Towns and seats must have the same order, as the index is used for both.
    _settled = FloatGrid::of(8, [&](vec2 p) {
        float near = 0;
        for (size_t i = 0; i < realm.towns.size(); ++i)
            near = std::max(
                near, 1 - glm::distance(p, realm.towns[i].place) / float(52 + 14 * recipe.seats[i].size));
        return near;
    });
    // Hills attract woods from a height of 3 and most strongly from 14, until the tree line turns
    // the bonus into a penalty of up to 1.2. Towns push woods away, moors mostly do too, and
    // nothing grows within 6 pixels of the water.
    _wood = FloatGrid::of(4, [&](vec2 p) {
        const float hillside =
            smoothstep(3.f, 14.f, height(p)) - 2.2f * smoothstep(0.7f * TreeLine, 1.3f * TreeLine, height(p));
        const float liking = 0.25f + clouds(p, 85, 4, _seed + 84) + 0.3f * hillside - 0.9f * _settled(p) -
                             terrain.moor(p) * (0.4f - 1.7f * clouds(p, 34, 2, _seed + 18));
        return smoothstep(0.12f, 0.3f, liking) * smoothstep(6.f, 16.f, terrain.inland(p));
    });
    // Each cell holds at most one tree. Cells that are skipped below keep a default Tree, and the
    // drawing code takes a radius of 0 to mean that there is none.
    _trees = Grid<Tree>(4);
    for (int cell = 0; cell < _trees.size(); ++cell) {
        // Each number stands for one property of the tree: 0 and 1 for its place, 2 for whether it
        // grows, 3 for its size and 4 for its brightness. A new property needs a new number, or it
        // would vary together with an old one.
        const auto roll = [&](int what) { return chance(cell, what, _seed + 20); };
        // Moves the tree by at most 1.7 pixels each way, which keeps it inside its cell of 4.
        // wooded() relies on this when it searches only the neighbouring cells.
        const vec2 p = _trees.middle(cell) + 3.4f * vec2(roll(0) - 0.5f, roll(1) - 0.5f);
        if (height(p) > 1.05f * TreeLine || terrain.inland(p) < 3) continue;
        if (_wood(p) < 0.42f + 0.2f * roll(2)) continue;
        const bool isFir = height(p) > 13 + 5 * _patches(p);
        // A group of trees is lit as a whole, like a hill.
        const float hump = _wood(p + 9.f) - _wood(p - 9.f);
        // The hump is positive where the wood gets denser towards the south-east, so the sunny
        // north-western edge is brighter and the opposite edge darker.
        const vec3 leaves =
            isFir ? colourOf(0x3D6450)
                  : mix(colourOf(0x4F7038), colourOf(0x738A40), smoothstep(-0.2f, 0.3f, _patches(1.7f * p)));
        // Squaring the roll makes large leafy trees rare: a roll of 0.5 gives a radius of about
        // 2.1, not the 2.55 halfway between the limits.
        _trees[cell] = {p, isFir ? 2.1f + 0.5f * roll(3) : 1.7f + 1.7f * roll(3) * roll(3), isFir,
                        leaves * (0.86f + 0.24f * roll(4) + 0.4f * hump) * (0.55f + 0.45f * _light(p))};
    }
    _sun = sunlit(height);
    // Clouds cover the areas that nobody fights for, so that the war's lands are the bright middle.
    _sky = FloatGrid::of(2, [&](vec2 p) {
        // Clouds begin 135 pixels from the seats over land and 185 over the sea, and thicken over
        // the next 150. Nearer places get -1, which clouded() treats as clear sky, and the costly
        // noise is skipped there.
        const float from = mix(185.f, 135.f, smoothstep(0.f, 50.f, terrain.inland(p)));
        const float far = smoothstep(from, from + 150, terrain.fromSeats(p));
        return far > 0 ? 2.6f * far - 2.1f + billows(p, _seed + 40) : -1;
    });
    // Marks the cells that roads pass through. drawMountains() puts no crest where this is above
    // 0, which includes places close to a marked cell because the grid interpolates.
    _passed = FloatGrid(8);
    for (const Line& road : realm.roads) {
        for (const vec2 p : road) _passed[_passed.cellAt(p)] = 1;
    }
    for (const vec2 ship : recipe.ships) {
        // Tests points from the end of the wake to just before the bow's farthest reach, 72 pixels
        // west to 44 east of the ship. This must cover all that drawShip() draws along its length.
        for (float x = -4.5f; x < 3; x += 0.25f) {
            if (terrain.inland(ship + ShipSize * vec2(x, 0)) > 0)
                throw Error("a ship of the world map runs aground");
        }
    }
    // 1 in the lands that can be won and 0 abroad. The blur keeps the edge of the dusk in veiled()
    // from looking jagged.
    _home = blurred(
        FloatGrid::of(4, [&](vec2 p) { return float(realm.owner[realm.owner.cellAt(p)] != Realm::Abroad); }),
        1);
}

vec3 Painting::sea(vec2 p) const {
    // `out` is the exact distance from the shore and `depth` the smoothed one: colours at the
    // waterline need the first, the wide lines the second.
    const float out = -_terrain.inland(p), depth = _depth(p);
    // The bound lies just outside the lake, so that its soft edge isn't painted as sea. Lakes
    // start with the blue of the rivers, so that a river flows into them without a seam.
    if (_terrain.lake(p) > -1)
        return mix(colourOf(RiverBlue), colourOf(0x245C78), smoothstep(2.f, 12.f, out)) *
               (1 + 0.5f * (1 - smoothstep(0.f, 1.4f, out)));
    // The shoals stretch or shrink the distance, so the bands of colour don't run parallel to the
    // coast. The bands overlap, and each deeper one is mixed over the shallower ones.
    const float floor = out * _shoals(p);
    vec3 colour = mix(colourOf(0x6DB4AC), colourOf(0x2E6C7C), smoothstep(0.f, 36.f, floor));
    colour = mix(colour, colourOf(0x1A4256), smoothstep(20.f, 130.f, floor));
    colour = mix(colour, colourOf(0x0F222F), smoothstep(90.f, 380.f, floor));
    // Tripling y squeezes the noise from north to south, which gives long, flat waves.
    colour *= 1 + 0.05f * clouds(p * vec2(1, 3), 26, 2, _seed + 8);
    // Draws lines along the coast, as on an old map.
    const float rings =
        ruled(std::sqrt(std::max(depth, 0.f)), 1.25f, 0.62f / std::sqrt(std::max(depth, 1.f)));
    // The lines are evenly spaced in the square root of the depth, so they lie at about 1.6, 6.3,
    // 14 and 25 pixels and spread out towards the open sea. Dividing their reach by the same root
    // keeps them equally thick. They have vanished at a depth of 75.
    colour = mix(colour, colourOf(0x9CC8C8), 0.17f * rings * (1 - smoothstep(10.f, 75.f, depth)));
    const float surf = (1 - smoothstep(0.5f, 3.5f, out)) * (1 - smoothstep(0.5f, 4.f, depth));
    return mix(colour, colourOf(0xC4DDD4), 0.5f * surf);
}

// Returns the field at a place, or nothing if there is none. In each area (`parish`), the fields have the
// same direction.
std::optional<Painting::Plot> Painting::plotAt(vec2 p) const {
    constexpr float Strip = 15;
    p += 7 * _patches(p);  // bends the fields a little
    // Starts with the point in the same square and then tries the eight squares around it, as a
    // neighbour's point can be nearer.
    int parish = _parishes.cellAt(p);
    float nearest = glm::distance(p, _parishes[parish]);
    // The visitor changes `parish` during the search, but around() has its own copy and keeps
    // circling the first square.
    _parishes.around(int{parish}, [&](int cell, float) {
        if (const float off = glm::distance(p, _parishes[cell]); off < nearest) nearest = off, parish = cell;
    });
    // Half a turn is enough, since a field looks the same in the opposite direction.
    const float turn = Pi * chance(parish, 0, _seed + 2);
    const vec2 along(std::cos(turn), std::sin(turn)), across(-along.y, along.x);
    // `v` counts strips across the fields and `u` fields along a strip. Each strip has its own
    // length of field, 18 to 40 pixels, so the hedges at the ends don't line up from strip to
    // strip.
    const float v = glm::dot(p, across) / Strip;
    const int strip = int(std::floor(v));
    const float length = 18 + 22 * chance(strip, parish, _seed + 3), u = glm::dot(p, along) / length;
    const int plot = int(std::floor(u));
    const vec2 middle = along * (float(plot) + 0.5f) * length + across * (float(strip) + 0.5f) * Strip;
    // Judges the middle of the field, not the place itself, so that a field is there as a whole or
    // not at all. Fields like towns and avoid slopes, woods and moors.
    const float fit = 0.12f + 1.5f * _settled(middle) + 0.45f * _patches(middle) - 1.6f * _steep(middle) -
                      _wood(middle) - 0.2f * _terrain.moor(middle);
    // The random threshold leaves gaps even on good land.
    if (fit < 0.3f * chance(plot, strip, _seed + 5) || _terrain.inland(middle) < 10) return {};
    // The distance to the nearest whole number leads to the nearest hedge: with `u` at 2.3 and a
    // length of 20, the end lies 0.3 * 20 = 6 pixels back. The shorter of the two ways is
    // returned.
    const vec2 toEnd = length * (std::round(u) - u) * along, toSide = Strip * (std::round(v) - v) * across;
    return Plot{chance(plot, strip, _seed + 6), v * Strip,
                glm::length(toEnd) < glm::length(toSide) ? toEnd : toSide};
}

vec3 Painting::farmed(vec2 p, vec3 colour) const {
    const auto plot = plotAt(p);
    if (!plot) return colour;
    // One furrow every 2.5 pixels. `across` is measured in pixels from the parish's common origin,
    // so the furrows don't shift between strips.
    const float furrows = 0.03f * std::sin(2 * Pi / 2.5f * plot->across);
    return colour * (0.93f + 0.14f * plot->crop + furrows) *
           (1 - 0.1f * (1 - smoothstep(0.f, 1.f, glm::length(plot->toHedge))));
}

vec3 Painting::meadow(vec2 p) const {
    const float patches = _patches(p);
    vec3 colour = mix(colourOf(0x788E50), colourOf(0x9E9868), smoothstep(-0.6f, 0.8f, patches));
    colour = mix(colour, colourOf(0x9A9060), smoothstep(10.f, TreeLine, _terrain.height(p)));
    return mix(colour, colourOf(0x5C8449), 0.7f * smoothstep(0.08f, 0.45f, _damp(p)));
}

// The ground, with soft woods, and ridges with long shadows.
vec3 Painting::ground(vec2 p) const {
    const float height = _terrain.height(p), wood = _wood(p);
    const vec3 character = _character(p);
    // Applying the character twice strengthens the tint: 0.9 becomes 0.81.
    vec3 colour = mix(_meadow(p), colourOf(0x8C8A62), 0.5f) * character * character * 0.92f;
    // On the enlarged map, the ground has little colour of its own, so that the owners' colours can be
    // distinguished on it.
    if (!_fromAfar) colour = farmed(p, mix(colour, colourOf(0x78927E), 0.78f));
    colour = mix(colour, colourOf(0x46593C) * character, 0.8f * smoothstep(0.1f, 0.6f, wood));
    // Steepness counts as extra height, so cliffs show rock below the height at which gentle land
    // does.
    const float rock = smoothstep(0.85f * TreeLine, 1.6f * TreeLine, height + 8 * _steep(p));
    colour = mix(colour, colourOf(0x87857F), rock);
    if (_fromAfar)  // snow; on the enlarged map, only drawMountain() adds some
        colour = mix(colour, colourOf(0xE8ECF0),
                     smoothstep(1.5f * TreeLine, 1.9f * TreeLine, height + 6 * _patches(p)));
    const float shore = 1 - smoothstep(2.f, 8.f, _terrain.inland(p));
    // Sand is full up to 2 pixels from the water and gone at 8. Near lakes it is only a hint.
    colour = mix(colour, colourOf(0xE0D0A0), shore * (_terrain.lake(p) > -9 ? 0.15f : 0.7f));
    // Compares the wood here with that to the north-west. The sunny edge of a wood is bright, and
    // the ground behind it lies in its shade.
    const float hump = wood - _wood(p - 7.f);
    const float relief = _fromAfar ? _light(p) : mix(1.f, _light(p), 0.35f + 0.15f * rock);
    // The enlarged map takes only 35 to 50 % of the relief, and its cast shadows darken by at most
    // 16 % instead of 70 %. Strong shading would compete with the owners' colours there.
    const float light =
        std::clamp(relief + 0.9f * hump, 0.f, 1.5f) * mix(_fromAfar ? 0.3f : 0.84f, 1.f, _sun(p));
    // Shade is bluish and light is warm. A light above 1 goes beyond the warm colour, which makes
    // bright slopes glow.
    colour *= mix(vec3(0.34f, 0.4f, 0.54f), vec3(1.24f, 1.1f, 0.92f), light);
    return _fromAfar ? colour : wooded(p, colour);
}

// Ragged tree crowns, the nearer ones over the farther ones, lit from the north-west, with their shadows
// beside them.
vec3 Painting::wooded(vec2 p, vec3 colour) const {
    const int here = _trees.cellAt(p);
    const Tree* front = nullptr;
    bool shaded = false;
    // Noise that frays the crowns. It is computed only where there is enough wood, as this runs
    // for each pixel of the enlarged map's ground.
    const float leafy = _wood(p) > 0.2f ? clouds(p, 2.3f, 1, _seed + 19) : 0;
    const auto visit = [&](int cell, float) {
        const Tree& tree = _trees[cell];
        // Must come first: the next line divides by the radius.
        if (!tree.radius) return;
        const vec2 off = (p - tree.middle) / tree.radius;
        const float edge = 0.95f + 0.35f * leafy;
        // A place is in shadow if the place 1.9 pixels to its north and west is under a crown.
        shaded |= glm::distance(p - 1.9f, tree.middle) < tree.radius;
        // A larger y is further south and so nearer to the viewer; a tree behind the one already
        // found can't cover it.
        if (front && front->middle.y > tree.middle.y) return;
        // A fir is a triangle with its tip 1.6 radii above the middle and its base 0.7 below.
        // Other trees are round.
        if (tree.isFir ? off.y < 0.7f && std::abs(off.x) < 0.45f * (off.y + 1.6f) * edge
                       : glm::length(off) < edge)
            front = &tree;
    };
    // around() leaves out the cell itself, so that is visited separately.
    visit(here, 0), _trees.around(here, visit);
    if (!front) {
        // Ground without a crown still darkens behind dense wood, which gives the forest a soft
        // shadow besides those of single trees.
        const float evening = 0.45f * smoothstep(0.3f, 0.7f, _wood(p - 6.f));
        return shaded ? colour * vec3(0.5f, 0.56f, 0.6f) : colour * (1.f - evening * vec3(1, 0.9f, 0.75f));
    }
    const vec2 off = (p - front->middle) / front->radius;
    const float light = front->isFir ? (off.x < 0 ? 1.12f : 0.74f) - 0.12f * off.y
                                     : 0.95f + 0.36f * glm::dot(off, vec2(-0.5f, -0.8f));
    return front->leaves * (light + 0.16f * leafy);
}

// Darkens the areas that nobody can win, and draws the chart's grid over the sea.
vec3 Painting::veiled(vec2 p, vec3 colour) const {
    // Over half of the colour is replaced by its grey value, and the rest is dimmed with a touch
    // of blue.
    const vec3 dusk =
        mix(colour, vec3(glm::dot(colour, vec3(0.3f, 0.55f, 0.15f))), 0.55f) * vec3(0.62f, 0.68f, 0.72f);
    // Lakes count as land here: they darken with the country around them and get no chart lines.
    const float dry = _terrain.lake(p) > 0 ? 1 : smoothstep(-2.f, 1.f, _terrain.inland(p));
    colour = mix(colour, dusk, (1 - _home(p)) * dry);
    colour = mix(colour, colourOf(0xC2D2D0),
                 0.075f * (1 - dry) * std::max(ruled(p.x, 256, 1.8f), ruled(p.y, 256, 1.8f)));
    // The place is scaled to -1 to 1 on both axes, so the shading fits the whole painting and not
    // the cutting. The corners keep half of their brightness, and the middles of the edges about
    // 70 %.
    return clouded(p, colour) *
           (1 - 0.5f * smoothstep(0.55f, 1.35f, glm::length(p / vec2(Width, Height) * 2.f - 1.f)));
}

// Clouds glow on the side towards the sun, and cast their shadow far behind them.
vec3 Painting::clouded(vec2 p, vec3 colour) const {
    const vec2 sunwards(-5, -4);
    const float cover = _sky(p);
    // Cover that gets thinner towards the sun means a side that faces it. The near sample shows
    // the small heaps and the far one, about 32 pixels away, the large shapes.
    const float glow = 1.1f * (cover - _sky(p + sunwards)) + 0.5f * (cover - _sky(p + 5.f * sunwards));
    const vec3 cloud = mix(colourOf(0x56667A), colourOf(0xF6DDB4), smoothstep(-0.3f, 0.55f, glow));
    // Looks for a cloud 35 pixels to the west and 28 to the north, so its shadow falls that far to
    // the south-east. This comes before the cloud's own colour, which then covers any shadow below
    // it.
    colour *= 1 - 0.55f * smoothstep(-0.1f, 0.35f, _sky(p + 7.f * sunwards));
    return mix(colour, cloud, smoothstep(0.f, 0.3f, cover));
}

void Painting::ink(vec3 colour, float alpha) {
    // For the mask, only the coverage counts. White at the strength of `_share` replaces the
    // colour, so that the drawing methods needn't know which of the two they draw.
    if (_share) colour = vec3(1), alpha *= _share;
    cairo_set_source_rgba(_canvas, colour.r, colour.g, colour.b, alpha);
}

void Painting::disc(vec2 p, float radius) {
    // cairo_arc() would draw a line to the circle from a path that is still open, so the path must
    // be empty here.
    cairo_arc(_canvas, p.x, p.y, radius, 0, 2 * Pi);
    cairo_fill(_canvas);
}

void Painting::box(vec2 middle, vec2 half) {
    cairo_rectangle(_canvas, middle.x - half.x, middle.y - half.y, 2 * half.x, 2 * half.y);
    cairo_fill(_canvas);
}

void Painting::trace(const Line& line) {
    // Starts a separate piece of the path, so that callers can collect several lines and stroke
    // them at once without connecting them.
    cairo_new_sub_path(_canvas);
    for (const vec2 p : line) cairo_line_to(_canvas, p.x, p.y);
}

void Painting::stroke(float width) {
    // The width is in pixels of the painting, because draw() has scaled the canvas. Inside
    // drawTown(), the scale of the town applies as well. Stroking also empties the path.
    cairo_set_line_width(_canvas, width);
    cairo_stroke(_canvas);
}

void Painting::fill(const Line& corners, vec3 colour, float alpha) {
    trace(corners), ink(colour, alpha), cairo_fill(_canvas);
}

// A side of a building, with a thin dark outline.
void Painting::face(const Line& corners, vec3 colour) {
    trace(corners), cairo_close_path(_canvas);
    // Keeps the path after filling, because the outline uses it again.
    ink(colour), cairo_fill_preserve(_canvas);
    ink(colour * (_fromAfar ? 0.8f : 0.4f)), stroke(0.3f);
}

// Draws a side of a mountain. It fades into the ground between the y coordinates `from` and `to`.
void Painting::slope(const Line& corners, vec3 colour, float from, float to) {
    // A gradient can't go through ink(), so the rule for the mask is repeated here. Changes to one
    // must be made in both.
    const float alpha = _share ? _share : 1;
    if (_share) colour = vec3(1);
    cairo_pattern_t* sinking = cairo_pattern_create_linear(0, from, 0, to);
    cairo_pattern_add_color_stop_rgba(sinking, 0, colour.r, colour.g, colour.b, alpha);
    cairo_pattern_add_color_stop_rgba(sinking, 1, colour.r, colour.g, colour.b, 0);
    trace(corners);
    cairo_set_source(_canvas, sinking);
    cairo_fill(_canvas);
    // Gives up only this function's reference; the canvas keeps its own for as long as the pattern
    // is its source.
    cairo_pattern_destroy(sinking);
}

// Draws a mountain. Its ridge leads down towards the viewer, between the sunny and the shaded side.
void Painting::drawMountain(vec2 crest, float high, int serial) {
    const auto roll = [&](int what) { return chance(serial, what, _seed + 24); };
    const vec2 foot = crest + vec2(0, 0.4f * high);
    // Measures from the foot in units of the mountain's height, with y upwards. A mountain of 20
    // has its foot 8 pixels below the crest of the land and its summit 12 above.
    const auto at = [&](float x, float y) { return foot + high * vec2(x, -y); };
    const vec3 rock = mix(colourOf(0xB4A890), colourOf(0xA8A49E), roll(0)) * _character(crest);
    const float lean = 0.3f * (roll(1) - 0.5f), snow = smoothstep(18.f, 30.f, high);
    const Line ridge{at(lean, 1), at(lean + 0.1f, 0.74f), at(lean - 0.04f, 0.5f),
                     at(0.13f + 0.5f * lean, 0.22f), at(0.02f, -0.2f)};
    // Pulls the corners of the snow towards the summit. Up to a height of 18 they all meet there
    // and no snow appears; from 30 the cap has its full size.
    const auto capped = [&](vec2 end, float far) { return mix(ridge[0], end, far * snow); };
    // Draws the shaded side first, so that the sunny one lies over it along the ridge. Each side
    // has its own roll for its width, so mountains aren't symmetrical.
    for (const bool sunny : {false, true}) {
        const float side = sunny ? -1 : 1, reach = side * (0.95f + 0.3f * roll(2 + sunny));
        const vec2 shoulder = at(0.75f * lean + 0.22f * side, 0.73f);
        Line face{at(0.48f * reach, -0.14f), at(reach, 0), at(0.64f * reach, 0.32f), at(0.43f * reach, 0.46f),
                  shoulder};
        // The outline climbs from the foot to the shoulder, and the ridge then leads from the
        // summit back down, which closes the shape.
        face.insert(face.end(), ridge.begin(), ridge.end());
        slope(face, rock * (sunny ? vec3(1.25f, 1.18f, 1.06f) : vec3(0.46f, 0.5f, 0.62f)),
              foot.y - 0.15f * high, foot.y + 0.2f * high);
        // A darker fold in the side, which fades out higher than the side itself does.
        slope({at(lean + 0.2f * side, 0.62f), at(0.34f * reach, 0.1f), at(0.54f * reach, 0.02f)},
              rock * (sunny ? vec3(0.7f, 0.72f, 0.78f) : vec3(0.62f, 0.66f, 0.78f)), foot.y - 0.2f * high,
              foot.y + 0.1f * high);
        fill({ridge[0], capped(ridge[1], 1), capped(ridge[2], 0.8f),
              capped(at(lean + 0.16f * side, 0.63f), 0.85f), capped(at(lean + 0.22f * side, 0.51f), 1),
              capped(shoulder, 1)},
             colourOf(sunny ? 0xF6F8F6 : 0x9DB4CC));
    }
}

// Whether a mountain would leave the borders visible.
bool Painting::isClear(vec2 crest, float high) const {
    const auto landAt = [&](vec2 p) {
        const int owner = _realm.owner[_realm.owner.cellAt(p)];
        // From afar, the borders that matter are those between zones, so two seats of one zone
        // count as the same land. Negative owners aren't seats and are compared as they are.
        return owner < 0 || !_fromAfar ? owner : int(_recipe.seats[owner].zone);
    };
    // Six points around the shape, from near the summit to below the foot, must lie in the same
    // land as the crest.
    for (const vec2 off :
         {vec2(0, -0.7f), {-0.35f, -0.3f}, {0.35f, -0.3f}, {-0.8f, 0.25f}, {0.8f, 0.25f}, {0, 0.5f}})
        if (landAt(crest + high * off) != landAt(crest)) return false;
    return true;
}

// Draws a mountain on each crest, the far ones first.
void Painting::drawMountains(const Cutting& cutting) {
    const float scale = _fromAfar ? 1.6f : 1, gap = 28 * scale;
    // Begins up to two squares outside the cutting, and the loops end beyond its other sides, so
    // that mountains whose slopes reach into the cutting are drawn too. Squares are counted from
    // the painting's origin, so neighbouring cuttings show the same mountains.
    const auto first = [&](int pixel) { return int(float(pixel) / gap) - 2; };
    for (int y = first(cutting.top); y < first(cutting.top + cutting.height) + 6; ++y) {
        for (int x = first(cutting.left); x < first(cutting.left + cutting.width) + 5; ++x) {
            vec2 crest = vec2(x, y) * gap;
            // Tries 25 places in the square and takes the highest, so that there is at most one
            // mountain per square and it stands on the real ridge.
            for (int i = 0; i < 25; ++i) {
                const vec2 p = (vec2(x, y) + vec2(i % 5, i / 5) / 5.f) * gap;
                if (_terrain.height(p) > _terrain.height(crest)) crest = p;
            }
            const float rise = _terrain.height(crest) - 0.9f * TreeLine;
            // From afar, only the lands that can be won have mountains; more of them would distract.
            if (_fromAfar && _home(crest) < 0.5f) continue;
            if (rise < 0 || _settled(crest) > 0.1f || _passed(crest) > 0) continue;
            float high = scale * (11 + 0.6f * rise + 9 * chance(x, y, _seed + 23));
            while (high > 9 * scale && !isClear(crest, high)) high *= 0.85f;
            // A mountain in the way has been shrunk by 15 % at a time. One of 21.5 goes through
            // 18.3, 15.5, 13.2, 11.2 and 9.5, and is left out at 8.1 if none of these fits.
            if (high > 9 * scale) drawMountain(crest, high, 1000 * y + x);
        }
    }
}

void Painting::drawRivers() {
    // Draws all banks, then all water, then all highlights. River by river, the banks of one would
    // cut across the water of another where they meet. `share` is a part of the river's width,
    // `more` a fixed number of pixels, and `lift` moves the highlight to the north-west.
    for (const auto& [rgb, alpha, share, more, lift] : {std::tuple(0x1E3428u, 0.45f, 1.25f, 1.6f, 0.f),
                                                        {RiverBlue, 1.f, 1.15f, 0.4f, 0.f},
                                                        {0xA8DCE0u, 1.f, 0.4f, 0.f, 0.18f}}) {
        for (const Terrain::River& river : _terrain.rivers) {
            constexpr size_t Brook = 14;  // number of points from the spring to the full width
            if (river.line.size() < Brook) continue;
            // Strokes each segment on its own, because the width changes along the river.
            for (size_t i = 1; i < river.line.size(); ++i) {
                const float width = river.widths[i - 1], grown = std::min(float(i) / Brook, 1.f);
                if (_fromAfar && width < 1.2f) continue;
                // The river ends at the shore of a lake. Its banks and its highlight end a little earlier.
                const float toLake = _terrain.inland(river.line[i]) - width;
                // The water goes on until it is 2 pixels inside the lake, which hides the joint.
                // The other two passes stop as soon as the shore is nearer than the river's width.
                if (toLake < (rgb == RiverBlue ? -width - 2 : 0)) continue;
                trace({river.line[i - 1] - lift * width, river.line[i] - lift * width});
                ink(colourOf(rgb), alpha);
                // The highlight, whose `more` is 0, also narrows over the last 16 pixels before it
                // ends.
                stroke(grown * (share * width * (more ? 1 : smoothstep(0.f, 16.f, toLake)) + more));
            }
        }
    }
}

void Painting::drawRoads() {
    for (const auto& [rgb, alpha, width] :
         {std::tuple(0x2A2214u, 0.5f, 2.8f), {0xC0A878u, 1.f, 1.5f}, {0xE4D0A0u, 1.f, 0.6f}}) {
        // All roads form one path for each stroke, so the half-transparent edge doesn't get darker
        // where roads overlap.
        for (const Line& road : _realm.roads) trace(road);
        ink(colourOf(rgb), alpha), stroke(width);
    }
}

void Painting::traceLands() {
    for (const Realm::Outline& land : _realm.lands) trace(land.line), cairo_close_path(_canvas);
}

void Painting::drawBorders(float width, float alpha) {
    traceLands();
    // Goes around ink() on purpose: in the mask, borders must be dark, and ink() would make them
    // white.
    cairo_set_source_rgba(_canvas, 0.06, 0.08, 0.09, alpha);
    stroke(width);
}

// Darkens the mask of paintUncoloured() towards each border, so that the owner's colour is strongest there.
void Painting::drawRims() {
    cairo_save(_canvas);
    traceLands(), cairo_clip(_canvas);
    // The strokes are 38, 34 and so on down to 10 wide. They begin to darken 19 pixels from a
    // border, and within 5 pixels all eight overlap, which leaves 0.77 to the eighth power, about
    // 12 %, of the mask.
    for (float width = 38; width > 8; width -= 4) drawBorders(width, 0.23f);
    // Also removes the clip, which would otherwise cut off all that is drawn later.
    cairo_restore(_canvas);
}

// Draws the long shadow of a wall that stands between two points.
void Painting::shade(vec2 left, vec2 right, float high) {
    // The shadow falls to the east and slightly south, twice as far as the wall is high. Callers
    // draw it before the building, which then covers its near end.
    const vec2 reach = high * vec2(2, 0.8f), back(0, -0.4f * (right.x - left.x));
    fill({left, left + reach, right + reach, right + reach + back, right + back}, colourOf(0x101828), 0.42f);
}

// Draws a house with its foot at `p`. Like all buildings, it is seen slightly from the south.
void Painting::house(vec2 p, vec2 half, float high, vec3 roof, bool gabled) {
    const vec3 wall = colourOf(0xE2D2B0);
    const float left = p.x - half.x, right = p.x + half.x, eaves = p.y - high, rise = 0.9f * half.x;
    shade({left, p.y}, {right, p.y}, high);
    const vec2 back(0, -2 * half.y), over(0.5f, 0);
    // A gabled house turns its pointed end to the viewer and shows both halves of the roof, the
    // western one lit. Otherwise, the viewer sees a long wall and one face of the roof, with a
    // light line along its far edge.
    if (gabled) {
        const vec2 ridge(p.x, eaves - rise);
        const vec2 west(left, eaves), east(right, eaves);
        face({{left, p.y}, {right, p.y}, east, ridge, west}, wall * 0.86f);
        face({west - over, ridge, ridge + back, west - over + back}, roof * 1.2f);
        face({east + over, ridge, ridge + back, east + over + back}, roof * 0.62f);
    } else {
        face({{left, p.y}, {right, p.y}, {right, eaves}, {left, eaves}}, wall * 0.86f);
        const vec2 west = vec2(left, eaves) - over, east = vec2(right, eaves) + over;
        face({west, east, east + back, west + back}, roof);
        ink(roof * 1.35f), box((west + east) / 2.f + back + vec2(0, 0.3f), {half.x + 0.4f, 0.3f});
    }
}

void Painting::tower(vec2 p, float half, float high, vec3 wall, vec3 roof, float pointed) {
    const vec2 top = p - vec2(0, high), side(half, 0);
    shade(p - side, p + side, high);
    face({p - side, p + side, top + side, top - side}, wall);
    // Shades the eastern part of the front, which makes the tower look round.
    ink(wall * 0.62f), box(p + vec2(0.55f * half, -high / 2), {0.45f * half, high / 2});
    const vec2 tip = top - vec2(0, pointed), out = side * 1.3f;
    face({top - out, tip, top + out}, roof * 0.7f);
    fill({top - out, tip, top}, roof * 1.3f);
}

void Painting::drawMill(vec2 p) {
    tower(p, 2.6f, 8, colourOf(0xF4E8CC), colourOf(0x7A4A2C), 3.2f);
    const vec2 hub = p - vec2(0, 8.6f);
    // Draws the sails twice, first dark and wide, then light and narrow, which leaves an outline.
    // Each line runs through the hub, so two of them make four sails.
    for (const auto& [colour, width] : {std::pair(0x2A1C10u, 1.9f), {0xFFF4D8u, 1.1f}}) {
        for (const float turn : {0.35f, 0.35f + Pi / 2}) {
            const vec2 arm = 6.2f * vec2(std::cos(turn), std::sin(turn));
            trace({hub - arm, hub + arm}), ink(colourOf(colour)), stroke(width);
        }
    }
}

void Painting::drawChurch(vec2 p, int serial) {
    const vec3 slate = colourOf(serial % 3 ? 0x4E7290 : 0x5C8C74);
    const float side = serial % 2 ? 1 : -1;
    // The nave and the tower swap sides from one town to the next. The tower stands slightly
    // nearer to the viewer and is drawn last.
    house(p + vec2(3.6f * side, 0), {5, 2.2f}, 4, slate, false);
    tower(p - vec2(3.4f * side, -0.5f), 2.2f, 9, colourOf(0xF8EED6), slate, 9.5f);
}

void Painting::drawKeep(vec2 p) {
    const vec3 stone = colourOf(0xD2C6A8), slate = colourOf(0x3E6684);
    const auto wall = [&](float y) {
        face({p + vec2(-13, y), p + vec2(13, y), p + vec2(13, y - 5), p + vec2(-13, y - 5)}, stone * 0.85f);
        for (float x = -12; x < 13; x += 2.4f) ink(stone), box(p + vec2(x, y - 5.4f), {0.7f, 0.7f});
    };
    // Everything from here on is drawn from back to front: the yard, the rear wall and towers, the
    // main tower, and then the front wall with its gate and towers.
    fill({p + vec2(-13, -9), p + vec2(13, -9), p + vec2(13, 3), p + vec2(-13, 3)}, stone * 0.7f);
    wall(-8);
    for (const float x : {-13.f, 13.f}) tower(p + vec2(x, -7), 2.5f, 8, stone, slate, 6);
    tower(p - vec2(0, 3), 5, 14, stone * 1.08f, colourOf(0xB24E32), 8);
    wall(3);
    ink(colourOf(0x2A1C10)), box(p + vec2(0, 1.4f), {1.5f, 1.7f});
    for (const float x : {-13.f, 13.f}) tower(p + vec2(x, 4), 2.8f, 9, stone * 1.05f, slate, 6.5f);
}

// Draws a tank. `way` is the direction of the gun: 1 is east, -1 west.
void Painting::drawTank(vec2 p, float way) {
    const auto at = [&](float x, float y) { return p + 1.8f * vec2(way * x, -y); };
    const vec3 olive = colourOf(0x9AA060), steel = colourOf(0x2C2E28);
    fill({at(-4.6f, -0.3f), at(4.6f, -0.3f), at(5.4f, 1), at(-3.4f, 1.4f)}, colourOf(0x0C0C08), 0.45f);
    face({at(-3.6f, 0), at(3.6f, 0), at(4.6f, 1), at(4, 2), at(-4.2f, 2), at(-4.6f, 1)}, steel);
    face({at(-4.2f, 1.7f), at(3.6f, 1.7f), at(4.5f, 2.3f), at(2.6f, 3.4f), at(-4, 3.4f)}, olive);
    // The gun comes before the turret, which covers its inner end. As with the sails of the mill,
    // the dark wide line becomes an outline.
    trace({at(1, 4.6f), at(7, 5.2f)}), ink(steel), stroke(2);
    trace({at(1, 4.7f), at(6.8f, 5.3f)}), ink(olive * 1.2f), stroke(1.1f);
    face({at(-2.6f, 3.4f), at(1.8f, 3.4f), at(2, 4.6f), at(0.6f, 5.8f), at(-2, 5.8f)}, olive * 1.25f);
}

void Painting::drawWatchtower(vec2 p) {
    const vec3 timber = colourOf(0x8A6A44), roof = colourOf(0x5C4630);
    shade(p - vec2(2.6f, 0), p + vec2(2.6f, 0), 9);
    for (const vec2 foot : {vec2(-3, 0), {3, 0}}) trace({p + foot, p + vec2(0.55f * foot.x, -9)});
    trace({p + vec2(-2.8f, -1), p + vec2(2, -6)}), trace({p + vec2(2.8f, -1), p + vec2(-2, -6)});
    ink(timber * 0.6f), stroke(1);
    face({p + vec2(-3.2f, -7.5f), p + vec2(3.2f, -7.5f), p + vec2(3.2f, -11), p + vec2(-3.2f, -11)},
         timber * 1.2f);
    ink(roof * 0.5f), box(p + vec2(0, -10.2f), {2.6f, 0.8f});
    face({p + vec2(-4.2f, -11), p + vec2(0, -14), p + vec2(4.2f, -11)}, roof * 1.3f);
}

// A barrier across the road, with a hut beside it.
void Painting::drawGate(vec2 p, float way) {
    house(p + vec2(5 * way, 0), {2.4f, 1.6f}, 3.4f, colourOf(0x56604A), false);
    // The barrier starts beside the hut, crosses the road away from it and rises a little towards
    // its end.
    const auto at = [&](float along) { return p + vec2(way * (2.2f - along), -2.4f - 0.12f * along); };
    trace({at(0), at(11)}), ink(colourOf(0x241C14)), stroke(2.2f);
    for (float along = 0; along < 11; along += 2.2f) {
        trace({at(along), at(along + 1.6f)});
        ink(colourOf(int(along / 2.2f) % 2 ? 0xF0E8D8 : 0xC23A28)), stroke(1.4f);
    }
    ink(colourOf(0x3A3C34)), box(at(0) + vec2(0, 1), {0.7f, 1.8f});
}

// Places a tank, a watchtower or a barrier at many of the points where a road leaves a land.
void Painting::drawGuards() {
    const auto ownerAt = [&](vec2 p) { return _realm.owner[_realm.owner.cellAt(p)]; };
    const auto hasRoom = [&](vec2 p) {
        // The post and the points around it must belong to one land and be away from streams, so
        // that a guard covers neither a border nor a river.
        return _settled(p) < 0.65f &&
               std::ranges::all_of(
                   std::array{vec2(-11, 0), vec2(11, 0), vec2(0, -12), vec2(0, 5), vec2(0, 0)},
                   [&](vec2 way) {
                       return ownerAt(p + way) == ownerAt(p) && _terrain.stream(p + way) < 0.5f;
                   });
    };
    Line posts;
    for (const Line& road : _realm.roads) {
        // Finds the first point that has a different owner than the one before it. A road that
        // stays in one land gets no guard.
        size_t border = 1;
        while (border < road.size() && ownerAt(road[border - 1]) == ownerAt(road[border])) ++border;
        if (border == road.size()) continue;
        // One number from 0 to 5 decides two things: odd ones stand beyond the border and even
        // ones before it, and half the number selects what is drawn. For example, 3 is a
        // watchtower beyond the border.
        const int kind = int(6 * chance(int(road[0].x), int(road[0].y), _seed + 26)),
                  step = kind % 2 ? 1 : -1;
        // Tries the points from 5 to 15 steps away from the border and takes the first that has
        // room.
        for (int off = 5; off < 16; ++off) {
            const int i = int(border) + step * off;
            if (i < 0 || i >= int(road.size())) break;
            const vec2 post = road[i];
            if (!hasRoom(post)) continue;
            // Gives up on this road instead of looking further along it, so that guards don't
            // crowd where several roads cross a border. The roads that come first in the list get
            // their guards first.
            if (std::ranges::any_of(posts, [&](vec2 other) { return glm::distance(other, post) < 60; }))
                break;
            posts.push_back(post);
            const float way = post.x > road[border].x ? -1 : 1;  // towards the border
            if (kind / 2 == 0) drawTank(post + vec2(0, 2), way);
            if (kind / 2 == 1) drawWatchtower(post + vec2(-4 * way, -1));
            // The hut stands on the side away from the border, so the barrier points towards it.
            if (kind / 2 == 2) drawGate(post, -way);
            break;
        }
    }
}

void Painting::drawTown(const Realm::Town& town, int size, int serial) {
    // The roofs are of tiles, thatch or slate, depending on the area.
    constexpr uint32_t Roofs[][3]{
        {0xB25238, 0xC46E48, 0x9A4434}, {0xA87444, 0xB88C5A, 0x92603A}, {0x94493A, 0x6E6470, 0xA8604A}};
    // Half the width and height of the town, before its scale: 11.4 by 8 for size 1, 20.2 by 14
    // for size 3.
    const vec2 reach = vec2(7, 5) + vec2(4.4f, 3) * float(size);
    cairo_save(_canvas);
    cairo_translate(_canvas, town.place.x, town.place.y);
    cairo_scale(_canvas, town.scale, town.scale);
    // Four faint discs over each other give trampled ground with a soft edge.
    for (float edge = 8; edge > 0; edge -= 2) ink(colourOf(0x2A2614), 0.09f), disc({}, reach.y + edge);
    // Draws the houses from back to front, around the main building.
    const int rows = 2 + size;
    for (int row = 0; row <= rows; ++row) {
        const float down = 2 * float(row) / float(rows) - 1;
        // The main building comes before the houses of its own row and after those behind it, so
        // nearer houses can overlap it.
        if (row == (rows + 1) / 2) {
            if (size == 1) drawMill({});
            if (size == 2) drawChurch({}, serial);
            if (size == 3) drawKeep({});
        }
        for (int i = 0; i < rows; ++i) {
            // The 8 leaves a separate range of numbers to each row, which holds at most five
            // houses for the sizes up to 3.
            const auto roll = [&](int what) { return chance(serial, 8 * row + i, _seed + 31 + what); };
            const float across = (float(i) + 0.2f + 0.6f * roll(0)) / float(rows) * 2 - 1;
            const vec2 place = vec2(across, down);
            // Keeps the houses in a ring: the corners are cut off, and the middle stays free for
            // the main building, which needs more room the larger the town is.
            if (glm::length(place) > 1.15f || glm::length(place) < 0.35f + 0.12f * float(size)) continue;
            house(reach * place, {2.2f + 0.7f * roll(1), 1.5f}, 2.4f,
                  colourOf(Roofs[serial % 3][int(3 * roll(2))]), roll(3) < 0.5f);
        }
    }
    cairo_restore(_canvas);
}

void Painting::drawTowns() {
    for (size_t i = 0; i < _realm.towns.size(); ++i) {
        const int size = _recipe.seats[i].size;
        // Seats, towns and landmarks share their index. Seen from afar, a town is drawn at its
        // landmark, and a scale of 0 leaves it out.
        const Realm::Town& town = (_fromAfar ? _realm.landmarks : _realm.towns)[i];
        if (town.scale > 0) drawTown(town, size, int(i));
    }
}

// A ship that steams to the east, with its wake.
void Painting::drawShip(vec2 p) {
    const auto at = [&](float x, float y) { return p + ShipSize * vec2(x, -y); };
    const vec3 steel = colourOf(0x8E9A9E), foam = colourOf(0xD8ECE8);
    for (const float y : {0.f, -0.35f}) trace({at(-1.8f, y - 0.1f), at(-4.2f, 1.8f * y + 0.15f)});
    ink(foam, 0.35f), stroke(2);
    fill({at(-1.9f, -0.2f), at(1.9f, -0.2f), at(2.6f, -0.65f), at(-1.3f, -0.65f)}, colourOf(0x081820), 0.45f);
    for (const float way : {1.f, -1.f}) {
        const float x = way > 0 ? 1.15f : -1.35f;
        trace({at(x, 0.52f), at(x + way, 0.68f)}), ink(steel * 0.5f), stroke(1.6f);
        face({at(x - 0.3f, 0.25f), at(x + 0.3f, 0.25f), at(x + 0.22f, 0.68f), at(x - 0.22f, 0.68f)}, steel);
    }
    face({at(-0.8f, 0.2f), at(0.75f, 0.2f), at(0.62f, 0.78f), at(-0.75f, 0.78f)}, steel * 1.25f);
    face({at(-0.55f, 0.78f), at(-0.12f, 0.78f), at(-0.18f, 1.3f), at(-0.5f, 1.3f)}, steel * 0.55f);
    face({at(0, 0.78f), at(0.52f, 0.78f), at(0.42f, 1.25f), at(0.05f, 1.25f)}, steel * 1.4f);
    trace({at(0.22f, 1.25f), at(0.22f, 2)}), ink(steel * 0.5f), stroke(1);
    // The hull comes after the turrets and the superstructure, because it hides their lower edges.
    face({at(-2, 0.3f), at(-1.9f, -0.25f), at(1.8f, -0.25f), at(2.5f, 0.5f), at(1.4f, 0.32f)}, steel * 0.9f);
    fill({at(-1.95f, -0.05f), at(2, -0.05f), at(1.8f, -0.25f), at(-1.9f, -0.25f)}, colourOf(0x4A2A24));
    for (const float x : {2.f, -1.9f}) ink(foam, 0.6f), disc(at(x, -0.24f), 2);
}

// A fire, whose smoke the west wind carries away.
void Painting::drawFire(vec2 p) {
    const auto soft = [&](vec2 middle, float radius, vec3 colour, float alpha) {
        cairo_pattern_t* fading =
            cairo_pattern_create_radial(middle.x, middle.y, 0, middle.x, middle.y, radius);
        // The opacity falls to 77.5 % at 45 % of the radius and to 0 at the rim, so that discs
        // merge without visible edges.
        for (const float edge : {0.f, 0.45f, 1.f})
            cairo_pattern_add_color_stop_rgba(fading, edge, colour.r, colour.g, colour.b,
                                              edge < 1 ? alpha * (1 - edge * 0.5f) : 0);
        cairo_set_source(_canvas, fading);
        disc(middle, radius);
        cairo_pattern_destroy(fading);
    };
    soft(p, 30, colourOf(0xF07D1A), 0.55f);
    constexpr int Puffs = 40;
    // Draws the oldest puffs first, so that the fresh, dark smoke near the fire lies over the pale
    // smoke behind it.
    for (int i = Puffs; i > 0; --i) {
        const float age = float(i) / Puffs;
        const vec2 off(chance(i, int(p.x), _seed) - 0.5f, chance(i, int(p.y), _seed) - 0.5f);
        // The smoke first rises and then bends to the east: at half its age, a puff is about 52
        // pixels east and 65 up, at the end 170 and 130. The scatter grows with age.
        const vec2 middle = p + vec2(170 * std::pow(age, 1.7f), -130 * age) + 24 * age * off;
        const float radius = 7 + 27 * age;
        const vec3 smoke = mix(colourOf(0x2C2826), colourOf(0x77726E), age);
        soft(middle, radius, smoke, 0.95f * std::pow(1 - age, 0.8f));
        // A smaller, warmer disc towards the north-west makes the puff look lit by the sun.
        soft(middle - 0.4f * radius, 0.6f * radius, colourOf(0xE0B48A), 0.4f * (1 - age));
    }
    soft(p, 9, colourOf(0xFFB040), 1);
    soft(p, 4, colourOf(0xFFF0C0), 1);
}

void Painting::drawCompass() {
    const vec2 middle = _recipe.compass;
    const vec3 khaki = colourOf(0xC2B280);
    const auto towards = [&](float turns, float reach) {
        // Turns are clockwise from north, so 0.25 points to the east.
        return middle + reach * vec2(std::sin(2 * Pi * turns), -std::cos(2 * Pi * turns));
    };
    for (const float radius : {50.f, 58.f}) {
        cairo_new_sub_path(_canvas);
        cairo_arc(_canvas, middle.x, middle.y, radius, 0, 2 * Pi);
    }
    for (float i = 0; i < 32; ++i) trace({towards(i / 32, 50), towards(i / 32, 58)});
    ink(khaki, 0.5f), stroke(2);
    // The short points come first, then the long ones over them, and north last, because its
    // orange must not be covered.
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
    // Cairo draws directly into `pixels`, so the array must not be resized until the surface is
    // gone. The format has 32 bits per pixel with red, green and blue in the lower 24, as in the
    // pixels that paint() writes.
    cairo_surface_t* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<uint8_t*>(pixels.data()), CAIRO_FORMAT_RGB24, width, height, 4 * width);
    _canvas = cairo_create(surface);
    cairo_scale(_canvas, cutting.scale, cutting.scale);
    // Comes after the scaling, so it moves by pixels of the painting. With a scale of 2 and a left
    // edge of 100, the place 110 lands on pixel 20.
    cairo_translate(_canvas, -cutting.left, -cutting.top);
    cairo_set_line_cap(_canvas, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(_canvas, CAIRO_LINE_JOIN_ROUND);
    // The drawing methods may run only in here, as they need `_canvas`.
    what();
    cairo_destroy(_canvas);
    cairo_surface_destroy(surface);
}

Pixels Painting::paint(const Cutting& cutting) {
    const int width = cutting.width * cutting.scale;
    Pixels pixels(size_t(width) * cutting.height * cutting.scale);
    // A scale of 1 means the whole map seen from afar; larger scales mean the enlarged map. This
    // must be set before the first pixel, because ground() depends on it.
    _fromAfar = cutting.scale == 1;
    const auto eachPixel = [&](auto colourAt) {
        for (int i = 0; i < int(pixels.size()); ++i) {
            const vec2 p =
                vec2(cutting.left, cutting.top) + (vec2(i % width, i / width) + 0.5f) / float(cutting.scale);
            // Adding 0.5 rounds to the nearest value, and the clamp keeps bright colours from
            // spilling into the next channel.
            const glm::uvec3 bytes(glm::clamp(colourAt(p, pixels[i]), 0.f, 1.f) * 255.f + 0.5f);
            pixels[i] = 0xFF000000 | bytes.r << 16 | bytes.g << 8 | bytes.b;
        }
    };
    eachPixel([&](vec2 p, uint32_t) {
        // Sea and ground are both computed only in a seam about one pixel wide, where they are
        // mixed for a smooth shore. Elsewhere one of them is enough, which saves much time.
        const float dry = smoothstep(-0.6f, 0.6f, _terrain.inland(p));
        return dry == 0 ? sea(p) : dry == 1 ? ground(p) : mix(sea(p), ground(p), dry);
    });
    draw(pixels, cutting, [&] {
        // The order decides what covers what: borders lie over mountains, rivers over borders, and
        // towns over roads.
        drawMountains(cutting);
        // Draws dark borders. The client draws its own lines over them.
        _fromAfar ? drawBorders(3, 0.35f) : drawBorders(3.2f, 0.92f);
        drawRivers();
        if (!_fromAfar) drawRoads(), drawGuards();
        drawTowns();
        for (const vec2 ship : _recipe.ships) drawShip(ship);
        if (_fromAfar) std::ranges::for_each(_recipe.fires, [&](vec2 fire) { drawFire(fire); });
        drawCompass();
    });
    // Reads the finished drawing back from the pixels, so that dusk and clouds cover buildings and
    // mountains too.
    eachPixel([&](vec2 p, uint32_t pixel) { return veiled(p, colourOf(pixel)); });
    return pixels;
}

// Leaves `_fromAfar` as the last paint() set it, so mountains, rivers and towns match that
// picture. Ships, fires, the compass and the clouds aren't part of the mask.
Pixels Painting::paintUncoloured(const Cutting& cutting) {
    Pixels pixels(size_t(cutting.width) * cutting.height * cutting.scale * cutting.scale);
    draw(pixels, cutting, [&] {
        _share = Uncoloured;
        // Gives the whole mask its lowest brightness. All that follows is drawn over it.
        ink({}), cairo_paint(_canvas);
        // The colours of the owners cover woods only in part.
        for (const Tree& tree : _trees.cells) {
            if (!tree.radius) continue;
            cairo_new_sub_path(_canvas);
            cairo_arc(_canvas, tree.middle.x, tree.middle.y, tree.radius, 0, 2 * Pi);
        }
        _share = 0.4f;
        // Fills all crowns as one path, so overlapping trees count once. Woods end up at 0.1 + 0.4
        // * 0.9 = 0.46.
        ink({}), cairo_fill(_canvas);
        // Comes before the mountains, lakes and towns, which would otherwise be darkened near the
        // borders as well.
        drawRims();
        _share = 0.8f;
        drawMountains(cutting);
        _share = 1;
        ink({});
        for (int cell = 0; cell < _terrain.lake.size(); ++cell) {
            // The discs are wider than the cells, so they merge into a closed surface without gaps
            // at the corners.
            if (_terrain.lake[cell] > 1) disc(_terrain.lake.middle(cell), 1.2f * Terrain::Step);
        }
        drawRivers();
        drawRoads();
        // Drawn at full strength, this removes the white again along the borders, also from the
        // rivers and roads that cross them. Guards and towns follow and stay whole.
        drawBorders(3, 1);
        drawGuards();
        drawTowns();
    });
    // ink() and slope() take any other value to mean the mask, so the next paint() would lose its
    // colours without this.
    _share = 0;
    return pixels;
}

}  // namespace worldmap
