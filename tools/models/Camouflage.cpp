#include "Camouflage.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <map>

#include "Dice.h"
#include "runtime/base/Error.h"

// The patterns get `p`, a place in space (x is forward, z up), and `flat`, the same place in two dimensions:
// seen from above, from the front or from the side, whichever the surface faces.

namespace {

// Returns smooth noise from 0 to 1, whose maxima are about a metre apart.
float hills(vec3 p, uint32_t seed = 0) {
    const vec3 cell = glm::floor(p);
    vec3 t = p - cell;
    t = t * t * (3.f - 2.f * t);
    const glm::ivec3 c(cell);
    const auto row = [&](int y, int z) {
        return glm::mix(chance(c.x, c.y + y, c.z + z, seed), chance(c.x + 1, c.y + y, c.z + z, seed), t.x);
    };
    return glm::mix(glm::mix(row(0, 0), row(1, 0), t.y), glm::mix(row(0, 1), row(1, 1), t.y), t.z);
}
float rough(vec3 p, uint32_t seed = 0) {
    return .55f * hills(p, seed) + .3f * hills(p * 2.1f, seed + 1) + .15f * hills(p * 4.3f, seed + 2);
}

// Divides space into pieces with straight edges, and returns a random number for each.
float pieces(vec3 p, uint32_t seed = 0) {
    const glm::ivec3 home(glm::floor(p));
    float near = 100, found = 0;
    for (int x = -1; x <= 1; ++x) {
        for (int y = -1; y <= 1; ++y) {
            for (int z = -1; z <= 1; ++z) {
                const glm::ivec3 c = home + glm::ivec3(x, y, z);
                const vec3 middle =
                    vec3(c) + vec3(chance(c.x, c.y, c.z, seed + 1), chance(c.x, c.y, c.z, seed + 2),
                                   chance(c.x, c.y, c.z, seed + 3));
                const float distance = glm::distance(p, middle);
                if (distance < near) near = distance, found = chance(c.x, c.y, c.z, seed);
            }
        }
    }
    return found;
}
int third(float value, float first = .4f, float second = .72f) {
    return value < first ? 0 : value < second ? 1 : 2;
}
float part(float value) { return value - std::floor(value); }

// Like hills(), but with flat slopes, so that the edges between two colours are straight lines with corners.
float crystal(vec3 p, uint32_t seed) {
    // Rotates the grid, so that no armour plate is parallel to its axes.
    p = glm::mat3(.36f, .48f, -.8f, -.8f, .6f, 0, .48f, .64f, .6f) * p;
    const vec3 cell = glm::floor(p), t = p - cell;
    std::array<int, 3> order{0, 1, 2};
    std::ranges::sort(order, std::greater{}, [t](int axis) { return t[axis]; });
    glm::ivec3 c(cell);
    float before = 1, height = 0;
    for (const int axis : order) {
        height += (before - t[axis]) * chance(c.x, c.y, c.z, seed);
        before = t[axis];
        ++c[axis];
    }
    return height + before * chance(c.x, c.y, c.z, seed);
}

int patches(vec3 p, vec2) { return crystal(p, 1) > .55f ? 1 : crystal(p, 2) > .55f ? 2 : 0; }
int splinters(vec3 p, vec2) { return third(pieces(p * vec3(.6f, .75f, 1) + .35f * p.z)); }
int pixels(vec3 p, vec2) {
    const vec3 block = (glm::floor(p / .11f) + .5f) * .11f;
    const float jitter = hills(block * 30.f, 9) - .5f;
    return third(rough(block * 1.1f) + .16f * jitter, .46f, .6f);
}
int dunes(vec3 p, vec2 flat) {
    const float line = part(flat.y * 2.1f + .45f * std::sin(flat.x * 1.4f) + .7f * hills(p * .9f));
    return line < .5f ? 0 : line < .8f ? 2 : 1;
}
int tiger(vec3 p, vec2 flat) {
    const float line = std::abs(part(flat.x * 1.6f + .35f * flat.y + 1.1f * rough(p * 1.1f)) - .5f) * 2;
    const float width = .75f * hills(p * vec3(1.3f, 1.3f, 2), 5);
    return line < width ? 1 : line < width + .1f ? 2 : 0;
}
int dazzle(vec3 p, vec2 flat) {
    const float piece = pieces(p * .62f, 4);
    if (piece > .84f) return 2;
    const float turn = piece * 17;
    return part((flat.x * std::cos(turn) + flat.y * std::sin(turn)) * 2.3f) < .5f;
}
int combs(vec3, vec2 flat) {  // hexagons, 30 cm wide
    const vec2 step(1, 1.7320508f), at = flat / .3f;
    const vec2 a = glm::round(at / step) * step, b = (glm::floor(at / step) + .5f) * step;
    const vec2 middle = glm::distance(at, a) < glm::distance(at, b) ? a : b, off = glm::abs(at - middle);
    if (std::max(off.x, off.x * .5f + off.y * .8660254f) > .46f) return 1;
    const float tone = .6f * hills(vec3(middle * .22f, 0), 2) +
                       .4f * chance(int(std::lround(middle.x * 2)), int(std::lround(middle.y * 2)), 0);
    return tone > .62f ? 2 : 0;
}
int reeds(vec3 p, vec2 flat) {
    const int stalk = int(std::floor(flat.x / .075f));
    const float height = flat.y * 1.3f + 3 * chance(stalk, 0, 0);
    return third(.6f * chance(stalk, int(std::floor(height)), 1) + .4f * hills(p), .4f, .6f);
}
int waves(vec3 p, vec2 flat) {
    const float crest = .09f * std::abs(std::sin(flat.x * 5.2f)), line = flat.y * 2.6f + crest * 3;
    return int(std::floor(line + .5f * hills(p * .5f))) % 3 == 0 ? 2 : part(line) < .22f ? 1 : 0;
}
int checks(vec3 p, vec2 flat) {
    const vec2 box = glm::floor(flat / .28f);
    return part(p.x / 2.4f) < .35f ? (int(box.x + box.y) & 1 ? 2 : 1) : 0;
}
int bands(vec3, vec2 flat) {  // diagonal stripes: two broad ones side by side, and a thin one
    const float line = part((flat.x + .6f * flat.y) / 1.7f);
    return line < .2f || (line > .26f && line < .3f) ? 2 : line > .72f ? 1 : 0;
}
int warning(vec3 p, vec2 flat) {
    const float line = flat.x + flat.y;
    return part(p.x / 3.1f) < .3f ? (part(line * 2.2f) < .5f ? 2 : 1) : third(rough(p * .9f), .62f, 2);
}
int whitewash(vec3 p, vec2 flat) {  // white paint, brushed on in a hurry and partly washed off by rain
    const float cover =
        rough(p * vec3(1.2f, 1.2f, .7f)) + .22f * (hills(vec3(flat.x * 16, flat.y * 1.5f, 0), 3) - .5f);
    return cover < .36f ? -1 : cover < .45f ? 1 : cover > .68f ? 2 : 0;
}
int contours(vec3 p, vec2) {  // areas between contour lines, as on a map
    const float height = crystal(p, 7);
    return height > .55f ? 1 : height < .39f ? 2 : 0;
}
int scrap(vec3 p, vec2 flat) {  // plates of other tanks, more rust than paint
    if (rough(p * 2.2f, 7) > .6f) return 1;
    const vec2 plate = glm::floor(flat / vec2(.8f, .5f));
    return chance(int(plate.x), int(plate.y), 3) > .62f ? 2 : 0;
}
int embers(vec3 p, vec2) {  // cracks that glow
    const float crack = std::abs(rough(p * 1.5f, 8) - .5f);
    return crack < .014f ? 2 : crack < .045f ? 1 : 0;
}
int stripes(vec3 p, vec2) {  // thin stripes along the hull, as on a railway carriage
    return std::abs(p.z - 1.36f) < .035f || std::abs(p.z - 2.02f) < .03f ? 2
           : p.z > 1.36f && p.z < 2.02f                                  ? 1
                                                                         : 0;
}

const std::map<std::string, Camouflage::Motif> Motifs{
    {"patches", patches},   {"splinters", splinters}, {"pixels", pixels}, {"dunes", dunes},
    {"tiger", tiger},       {"dazzle", dazzle},       {"combs", combs},   {"reeds", reeds},
    {"waves", waves},       {"checks", checks},       {"bands", bands},   {"warning", warning},
    {"contours", contours}, {"scrap", scrap},         {"embers", embers}, {"whitewash", whitewash},
    {"stripes", stripes}};

}  // namespace

float clouds(vec3 at, uint32_t seed) { return rough(at, seed); }

Camouflage::Camouflage(const std::string& motif) {
    const auto found = Motifs.find(motif);
    if (found == Motifs.end()) throw Error("no camouflage is named " + motif);
    _motif = found->second;
}

vec3 Camouflage::shares(vec3 at, vec3 normal, float spot) const {
    vec3 shares(0);
    const vec3 side = glm::abs(normal);
    for (const vec3& corner : {vec3(1, 1, 1), vec3(1, -1, -1), vec3(-1, 1, -1), vec3(-1, -1, 1)}) {
        const vec3 p = at + corner * spot * .3f;
        const vec2 flat = side.z > .8f ? vec2(p.x, p.y) : side.x > .8f ? vec2(p.y, p.z) : vec2(p.x, p.z);
        if (const int color = _motif(p, flat); color >= 0) shares[color] += .25f;
    }
    return shares;
}

float seamless(vec2 at, uint32_t seed) {
    float sum = 0;
    for (const auto& [cells, weight] : {std::pair(4, .5f), {9, .3f}, {19, .2f}}) {
        const vec2 place = at * float(cells), cell = glm::floor(place);
        vec2 t = place - cell;
        t = t * t * (3.f - 2.f * t);
        const auto corner = [&, count = cells](int x, int y) {
            return chance((int(cell.x) + x) % count, (int(cell.y) + y) % count, count, seed);
        };
        sum += weight * glm::mix(glm::mix(corner(0, 0), corner(1, 0), t.x),
                                 glm::mix(corner(0, 1), corner(1, 1), t.x), t.y);
    }
    return sum;
}
