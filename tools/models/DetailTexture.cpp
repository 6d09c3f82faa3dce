#include "DetailTexture.h"

#include <algorithm>
#include <functional>
#include <glm/gtc/constants.hpp>

#include "Camouflage.h"
#include "Dice.h"

namespace {

// Width of the texture in pixels. It is only half as high: players mostly look along the field at a flat
// angle, so they see less detail in that direction.
constexpr int Wide = 1024;
const glm::ivec2 SlabCount(4, 2);

// Irregular pieces that cover a square and repeat without a seam, `count` along each side.
class Pieces {
public:
    struct Place {
        float joint;  // distance to the nearest joint; 1 is the width of a piece
        float tone;   // from 0 to 1
        vec2 off;     // offset from the piece's middle
    };
    Pieces(int count, Dice& dice) : _count(count) {
        for (int i = 0; i < count * count; ++i) _pieces.emplace_back(dice(), dice(), dice());
    }
    Place at(vec2 place) const {
        const vec2 at = place * float(_count), home = glm::floor(at);
        float near = 9, next = 9, tone = 0;
        vec2 off(0);
        for (int i = 0; i < 9; ++i) {
            const vec2 cell = home + vec2(i % 3 - 1, i / 3 - 1);
            const glm::ivec2 known = (glm::ivec2(cell) + _count) % _count;
            const vec3& piece = _pieces[known.y * _count + known.x];
            const vec2 from = at - cell - vec2(piece);
            const float far = glm::length(from);
            if (far < near)
                next = near, near = far, tone = piece.z, off = from;
            else
                next = std::min(next, far);
        }
        return {next - near, tone, off};
    }

private:
    const int _count;
    std::vector<vec3> _pieces;
};

// Returns how much a slope faces the sun, from -1 to 1.
float lean(vec2 way, vec2 sun) { return glm::dot(way, sun) / std::max(.1f, glm::length(way)); }

// One kind of ground, painted in shades of grey.
class Layer {
public:
    // `tone` returns the brightness of a place, whose coordinates are from 0 to 1.
    Layer(vec2 sun, const std::function<float(vec2 place)>& tone) : _sun(sun) {
        _tones.reserve(size_t(Wide) * Wide);
        for (int y = 0; y < Wide; ++y) {
            for (int x = 0; x < Wide; ++x) _tones.push_back(tone((vec2(x, y) + .5f) / float(Wide)));
        }
    }

    // Adds pebbles with their shadows.
    Layer& pebbles(int count, Dice& dice) {
        for (int i = 0; i < count; ++i) {
            const float size = dice(1.4f, 2.4f) + 5 * std::pow(dice(), 8.f), shade = dice(.52f, .74f);
            const vec2 at(dice(0, Wide), dice(0, Wide));
            around(12, [&](vec2 off) {
                const float behind = -glm::dot(off, _sun), aside = glm::dot(off, vec2(-_sun.y, _sun.x));
                if (glm::length(vec2((behind - .8f * size) / 1.7f, aside)) < size) put(at + off, .24f, .8f);
            });
            around(8, [&](vec2 off) {
                if (glm::length(off) < size) put(at + off, shade + .2f * glm::dot(off / size, _sun), .95f);
            });
        }
        return *this;
    }

    // Adds grass, blade by blade, in tufts seen from above: dark in the middle, with brighter tips towards
    // the sun. The tufts are stretched along the field; otherwise, they would look like stripes, since
    // players see them at a flat angle.
    Layer& grass(Dice& dice) {
        constexpr int Tufts = 2400;
        for (int i = 0; i < Tufts; ++i) {
            const vec2 root(dice(0, Wide), float(i) / Tufts * Wide);
            const float tone =
                            dice(-.05f, .05f) + .14f * (seamless(root / float(Wide) * vec2(8, 3), 9) - .5f),
                        size = dice(.7f, 1.3f), first = dice(0, 1);
            for (int k = 0; k < 9; ++k) {
                const float turn = (first + k + dice(-.4f, .4f)) * glm::two_pi<float>() / 9;
                const vec2 way(.8f * std::cos(turn), 2 * std::sin(turn));
                const float lit = .12f * glm::dot(way, _sun);
                blade(
                    root + 3.f * way, size * dice(14, 26) * way, 3.4f,
                    [&](float out) { return .34f + tone + (.24f + lit) * out; }, .85f);
            }
        }
        return *this;
    }

    // Sharpens the ground; otherwise, it would look out of focus beside a tank.
    Layer& sharpen(float share) {
        const std::vector<float> soft = _tones;
        for (int y = 0; y < Wide; ++y) {
            for (int x = 0; x < Wide; ++x) {
                float sum = 0;
                for (int k = -4; k <= 4; ++k) {
                    for (int i = -2; i <= 2; ++i)
                        sum += soft[size_t(y + k + Wide) % Wide * Wide + size_t(x + i + Wide) % Wide];
                }
                _tones[size_t(y) * Wide + x] += share * (soft[size_t(y) * Wide + x] - sum / 45);
            }
        }
        return *this;
    }

    // Writes the layer to a channel of the texture, which is half as high as the layer. Scales the brightness
    // so that its mean is 0.5.
    void show(Texture& texture, int channel) const {
        double sum = 0;
        for (const float tone : _tones) sum += tone;
        const float share = .25f * _tones.size() / sum;
        for (size_t i = 0; i < _tones.size(); ++i)
            texture.at(i % Wide, i / Wide / 2)[channel] += share * _tones[i];
    }

private:
    static void around(float reach, const auto& visit) {
        for (float x = -reach; x <= reach; ++x) {
            for (float y = -reach; y <= reach; ++y) visit(vec2(x, y));
        }
    }
    void put(vec2 at, float tone, float share) {
        float& old = _tones[size_t(int(at.y + Wide) % Wide) * Wide + int(at.x + Wide) % Wide];
        old = glm::mix(old, tone, share);
    }
    void blade(vec2 root, vec2 way, float broad, const auto& tone, float share) {
        const int steps = std::max(2.f, glm::length(way) * 1.4f);
        const vec2 aside = glm::normalize(vec2(-way.y, way.x));
        for (int k = 0; k < steps; ++k) {
            const float out = float(k) / steps, half = broad * (1 - out);
            for (float off = -half; off <= half; off += .7f)
                put(root + way * out + aside * off, tone(out), share);
        }
    }

    std::vector<float> _tones;
    const vec2 _sun;
};

// Returns the brightness of lumps of earth, each with a side in the sun and one in the shade.
float clod(const Pieces& clods, vec2 place, vec2 sun) {
    const auto [joint, tone, off] = clods.at(place);
    return .14f * (tone - .5f) + .17f * glm::smoothstep(.3f, .06f, joint) * lean(off, sun);
}
// Returns the brightness of stones in the earth, as large as a hand or a head, each with a shadow.
float cobble(const Pieces& cobbles, vec2 place, vec2 sun) {
    const vec2 frayed(seamless(place * 6.f, 2), seamless(place * 6.f, 3));
    const auto [joint, tone, off] = cobbles.at(place + .012f * (frayed - .5f));
    const float size = .1f + .6f * (tone - .8f), out = glm::length(off) / size;
    if (tone < .8f || joint < .05f) return 0;
    if (out < 1) return .04f + .2f * glm::smoothstep(.3f, 1.f, out) * lean(off, sun);
    return -.2f * glm::smoothstep(.5f, -.5f, lean(off, sun)) * glm::smoothstep(1.5f, 1.f, out);
}
float swell(vec2 place, vec2 sun) {
    return seamless(place * 4.f + 1.f - sun * .006f, 1) - seamless(place * 4.f + 1.f + sun * .006f, 1);
}

// The tone of a place on stone, and how far it rises above the dirt.
struct Spot {
    float tone, height;
};

// Returns the distance to the crack across the slab in metres, or 1 if the slab has none.
float toCrack(const Slab& slab, vec2 place, float fate) {
    if (fate > .4f) return 1;
    const float bent = .5f * (seamless(place * 4.f, 11) - .5f) + .14f * (seamless(place * 13.f, 12) - .5f);
    return 3.5f * std::abs(slab.in.y - (fate - .2f) * 3 - .35f * slab.in.x - bent);
}

// Concrete whose corners have broken off here and there.
Spot slab(vec2 place, vec2 sun) {
    const vec2 frayed(seamless(place * 5.f, 2), seamless(place * 5.f, 3));
    const Slab slab = slabAt(place * DetailSize + .015f * (frayed - .5f));
    const glm::ivec2 known = (slab.cell + SlabCount) % SlabCount;
    const auto dice = [&](uint32_t seed) { return chance(known, seed); };
    const float joint = std::min(slab.joint.x, slab.joint.y);
    const uint32_t corner = 40 + (slab.in.x > 0) + 2 * (slab.in.y > 0);
    const float lost = dice(corner) < .12f ? .5f * dice(corner + 4) : 0,
                left = slab.joint.x + .8f * slab.joint.y + .5f * (frayed.x - .5f) - lost;
    const float open = std::min({joint - .024f, lost > 0 ? left : 1, toCrack(slab, place, dice(50)) - .02f});
    if (open < 0) return {.34f, .2f};
    // The edge of a slab is worn, so it is brighter on the side towards the sun.
    const vec2 out =
        slab.joint.x < slab.joint.y ? vec2(glm::sign(slab.in.x), 0) : vec2(0, glm::sign(slab.in.y));
    return {.52f + .05f * (seamless(place * 3.f, 4) - .5f) +
                .05f * glm::smoothstep(.12f, .03f, open) * glm::dot(out, sun),
            .3f + .3f * glm::smoothstep(0.f, .2f, open) + .4f * (seamless(place * 7.f, 5) - .5f)};
}

// A block of stone. Blocks lie in straight rows; the joints of neighbouring rows don't line up.
struct Block {
    glm::ivec2 cell;
    vec2 out;     // offset from its centre, 1 at the sides
    float joint;  // distance to the nearest joint, in metres
};
Block blockAt(vec2 place, glm::ivec2 count) {
    vec2 at = place * vec2(count);
    const int row = int(std::floor(at.y) + count.y) % count.y;
    at.x += .5f * row + .3f * chance({row, 0}, 5);
    // Makes the lengths of the blocks different.
    at.x += .35f * std::sin(glm::two_pi<float>() * (3 * place.x + chance({row, 0}, 9)));
    const vec2 cell = glm::floor(at), out = 2.f * (at - cell) - 1.f,
               rim = (1.f - glm::abs(out)) / 2.f * DetailSize / vec2(count);
    return {{int(cell.x + count.x) % count.x, row}, out, std::min(rim.x, rim.y)};
}

Spot sett(vec2 place, vec2 sun) {
    const vec2 frayed(seamless(place * 9.f, 2), seamless(place * 9.f, 3));
    const auto [cell, out, joint] = blockAt(place + .0022f * (frayed - .5f), {10, 14});
    if (joint < .02f) return {.44f, .16f};
    const float mended = chance(cell, 8), sunk = mended < .1f ? .08f : mended > .95f ? -.05f : 0;
    return {.52f + .025f * (chance(cell, 6) - .5f) - .3f * sunk + .06f * glm::dot(out * out * out, sun) -
                .03f * glm::smoothstep(.05f, .02f, joint),
            .25f + .3f * glm::smoothstep(0.f, .07f, joint) + .4f * (chance(cell, 7) - .5f) - sunk};
}

// Rock from which blocks have been sawn.
Spot ledge(vec2 place, vec2 sun) {
    const vec2 frayed(seamless(place * 5.f, 2), seamless(place * 5.f, 3));
    const auto [cell, out, joint] = blockAt(place + .004f * (frayed - .5f), {3, 4});
    const vec2 edge = glm::smoothstep(vec2(.88f, .86f), vec2(.98f), glm::abs(out)) * glm::sign(out);
    const float tone = .5f + .06f * (chance(cell, 6) - .5f) + .1f * (seamless(place * 4.f, 4) - .5f) +
                       .09f * glm::dot(edge, sun) - .15f * glm::smoothstep(.055f, .025f, joint);
    return {tone, .25f + .3f * glm::smoothstep(0.f, .3f, joint) + .3f * (chance(cell, 7) - .5f) +
                      .5f * (seamless(place * 3.f, 7) - .5f)};
}

}  // namespace

float chance(glm::ivec2 cell, uint32_t seed) { return chance(cell.x, cell.y, 0, seed); }

Slab slabAt(vec2 place) {
    const vec2 size = DetailSize / vec2(SlabCount);
    vec2 p = place / size + .5f;
    p.y += .5f * (int(std::floor(p.x)) & 1);
    const vec2 home = glm::floor(p), in = 2.f * (p - home) - 1.f;
    return {glm::ivec2(home), (1.f - glm::abs(in)) * .5f * size, in};
}

Texture detailTexture(Paving paving, vec2 sun) {
    Dice dice(5);
    const Pieces clods(80, dice), cobbles(22, dice);
    Texture texture(Wide, Wide / 2, vec4(0));
    const auto soil = [&](float stony) {
        return Layer(sun, [&, stony](vec2 place) {
            return .5f + .2f * clod(clods, place, sun) + .4f * swell(place, sun) +
                   stony * cobble(cobbles, place, sun) +
                   .08f * (chance(glm::ivec2(place * float(Wide)), 8) - .5f);
        });
    };
    soil(0).grass(dice).sharpen(1.1f).show(texture, 0);
    soil(1).pebbles(160, dice).sharpen(1.6f).show(texture, 1);
    const auto stone = [&](vec2 place) {
        return paving == Paving::Slabs   ? slab(place, sun)
               : paving == Paving::Setts ? sett(place, sun)
                                         : ledge(place, sun);
    };
    Layer(sun, [&](vec2 place) { return stone(place).tone; })
        .pebbles(30, dice)
        .sharpen(1.6f)
        .show(texture, 2);
    Layer(sun, [&](vec2 place) { return stone(place).height; }).show(texture, 3);
    return texture;
}

vec3 seenFromNear(vec4 color, vec4 detail) {
    const vec3 share = 3 * color.a - vec3(0, 1, 2),
               seen = glm::clamp(
                   vec3(12, 5, 12) * (share + vec3(.5f - 2 * detail.r, 1.2f * detail.a - 1.1f, -.5f)) + .5f,
                   0.f, 1.f);
    const float light =
        glm::mix(glm::mix(glm::mix(detail.r, detail.g, seen.x), detail.b, seen.y), .5f, seen.z);
    return vec3(color) * (vec3(2.2f, 2, 1.7f) * light + vec3(-.1f, 0, .15f) +
                          glm::mat3(.2f, -.1f, .1f, -.3f, -.24f, -.1f, -.45f, -.1f, .3f) *
                              (seen - glm::clamp(share, 0.f, 1.f)));
}
