#include "Ground.h"

#include <algorithm>
#include <glm/gtc/constants.hpp>
#include <map>

#include "Dice.h"
#include "Outdoors.h"

namespace {

float part(float value) { return value - std::floor(value); }
float ramp(float value, float from, float to) { return std::clamp((value - from) / (to - from), 0.f, 1.f); }

// From about -2.5 to 2.5, in blotches of some metres.
float blotches(vec2 p) {
    return std::sin(.31f * p.x + 1.7f * std::sin(.23f * p.y)) +
           std::sin(.37f * p.y + 1.3f * std::sin(.29f * p.x)) +
           .5f * std::sin(1.3f * p.x + std::sin(1.1f * p.y)) * std::sin(1.2f * p.y);
}
// Above 0 in puddles, by how far from their edge.
float puddles(vec2 p) { return blotches(p * .62f + 40.f) + .25f * blotches(p * 2.3f) - 1.75f; }
float specks(vec2 p) { return std::sin(.9f * p.x + 2 * std::sin(.7f * p.y)) * std::sin(1.1f * p.y); }

float chance(glm::ivec2 cell, uint32_t seed) {
    uint32_t h = uint32_t(cell.x) * 0x8DA6B343 ^ uint32_t(cell.y) * 0xD8163841 ^ seed * 0x9E3779B9;
    h = (h ^ h >> 15) * 0x2C1B3C6D;
    h = (h ^ h >> 12) * 0x297A2D39;
    return float((h ^ h >> 15) >> 8) / 16777216.f;
}
// From 0 to 1 in soft lumps, one a metre.
float lumps(vec2 p, uint32_t seed) {
    const vec2 home = glm::floor(p);
    vec2 t = p - home;
    t = t * t * (3.f - 2.f * t);
    const glm::ivec2 c(home);
    return glm::mix(glm::mix(chance(c, seed), chance(c + glm::ivec2(1, 0), seed), t.x),
                    glm::mix(chance(c + glm::ivec2(0, 1), seed), chance(c + 1, seed), t.x), t.y);
}
// How far it is to the joint between two plates of dried mud, each about a metre wide.
float joint(vec2 p) {
    const glm::ivec2 home(glm::floor(p));
    float near = 9, next = 9;
    for (int i = 0; i < 9; ++i) {
        const glm::ivec2 cell = home + glm::ivec2(i % 3 - 1, i / 3 - 1);
        const float off = glm::distance(p, vec2(cell) + vec2(chance(cell, 1), chance(cell, 2)));
        next = std::min(next, std::max(near, off));
        near = std::min(near, off);
    }
    return next - near;
}

}  // namespace

Ground::Ground(const Json& strokes, vec2 sun) : _sun(glm::normalize(sun)) {
    static const std::map<std::string, Kind> kinds{
        {"road", Kind::Road}, {"gravel", Kind::Gravel}, {"salt", Kind::Salt},    {"furrows", Kind::Furrows},
        {"ford", Kind::Ford}, {"water", Kind::Water},   {"paving", Kind::Paving}};
    for (const Json& recipe : strokes.array()) {
        for (const float team : {1.f, -1.f}) {
            Stroke stroke{kinds.at(recipe["kind"].text()), float(recipe["width"].number() / 2), {}};
            for (const Json& point : recipe["line"].array()) {
                const vec2 at = stroke.line.emplace_back(team * vec2(point[0].number(), point[1].number()));
                stroke.low = glm::min(stroke.low, at - stroke.half - 6.f);
                stroke.high = glm::max(stroke.high, at + stroke.half + 6.f);
            }
            _strokes.push_back(std::move(stroke));
        }
    }
    Dice dice(11);
    for (int i = 0; i < 9; ++i) {
        const vec2 middle = vec2(dice.direction()) * 130.f;
        _drives.push_back({middle, dice(50, 170)});
        _drives.push_back({-middle, _drives.back().radius});
    }
    for (int i = 0; i < 4; ++i) {
        const vec2 middle(dice(-70, 70), dice(-90, -12));
        if (toWater(middle) < 8) continue;
        _craters.push_back({middle, dice(1.1f, 2.1f)});
        _craters.push_back({-middle, _craters.back().radius});
    }
}

// Those who were here before: how deep their tracks are at a place, 0 to 1.
float Ground::driven(vec2 p) const {
    float deep = 0;
    for (const Round& drive : _drives) {
        const float off = std::abs(glm::distance(p, drive.middle) - drive.radius);
        if (off > 1.8f) continue;
        const vec2 from = p - drive.middle;
        const float way = std::atan2(from.y, from.x) * drive.radius,
                    there = ramp(lumps({way / 14, drive.radius}, 3), .3f, .5f),
                    links = .7f + .3f * std::sin(way * 14);
        deep = std::max(deep, there * links * ramp(std::abs(off - 1.35f), .34f, .2f));
    }
    return deep / 2;
}

// How much brighter the low sun makes what leans towards it, and whatever is thrown up round a crater.
float Ground::relief(vec2 p, float tracks) const {
    const auto high = [](vec2 at) { return .3f * lumps(at / 2.3f, 4) + .07f * lumps(at / .5f, 5); };
    float lean = 1.1f * (high(p - .16f * _sun) - high(p + .16f * _sun));
    lean += .26f * tracks * (driven(p + .22f * _sun) - driven(p - .22f * _sun));
    for (const Round& crater : _craters) {
        const vec2 from = p - crater.middle;
        const float out = glm::length(from) / crater.radius;
        if (out > 1.9f || out == 0) continue;
        // Its inside falls to the middle, its rim outwards.
        const float fall = out < 1 ? -1.3f * out * out * out : .9f * ramp(out, 1.7f, 1);
        lean += .5f * fall * glm::dot(from, _sun) / glm::length(from);
    }
    return 1 + std::clamp(lean, -.45f, .4f);
}

// What people have laid out, and deep water, end square; all else ends round.
Ground::Place Ground::place(const Stroke& stroke, vec2 at) {
    const bool square = stroke.kind == Kind::Furrows || stroke.kind == Kind::Salt ||
                        stroke.kind == Kind::Water || stroke.kind == Kind::Paving;
    Place best;
    float way = 0;
    for (size_t i = 1; i < stroke.line.size(); ++i) {
        const vec2 a = stroke.line[i - 1], b = stroke.line[i];
        const float length = glm::distance(a, b);
        const vec2 ahead = (b - a) / length;
        const float along = glm::dot(at - a, ahead),
                    across = std::abs(glm::dot(at - a, vec2(-ahead.y, ahead.x))),
                    beyond = std::abs(along - length / 2) - length / 2;
        const float off = square ? across : glm::length(vec2(across, std::max(0.f, beyond))),
                    out = square ? std::max(across - stroke.half, beyond - 1.5f) : off - stroke.half;
        if (out < best.out) best = {out, off, way + along};
        way += length;
    }
    return best;
}

vec3 Ground::color(vec2 p) const {
    const float patch = blotches(p), speck = specks(p);
    const float meadow = lumps(p / 19.f, 6), clump = lumps(p / 2.6f, 7), tuft = lumps(p / .6f, 8);
    // Meadows of three kinds, with ragged rims.
    const float ragged = .22f * (clump - .5f) + .16f * (tuft - .5f), kind = meadow + ragged;
    vec3 color = glm::mix(rgb(0x566C43), rgb(0x677848), ramp(kind, .36f, .4f));
    color = glm::mix(color, rgb(0x848651), ramp(kind, .62f, .66f)) * (.92f + .1f * clump + .06f * tuft);
    // The grass is thin in places, and gone where all drive.
    const float bare = lumps(p / 7.3f, 9) + 1.6f * ragged;
    color = glm::mix(color, rgb(0x84704C), .35f * ramp(bare, .69f, .73f) + .5f * ramp(bare, .78f, .81f));
    const float busy = 1 - .75f * calm(p), tracks = busy * driven(p);
    bool isSoft = true, isPaved = false;
    for (const Stroke& stroke : _strokes) {
        if (p != glm::clamp(p, stroke.low, stroke.high)) continue;
        const auto [out, off, along] = place(stroke, p);
        if (out > 5) continue;
        const auto lay = [&](vec3 paint, float edge, float soft) {
            color = glm::mix(paint, color, ramp(edge, 0, soft));
        };
        switch (stroke.kind) {
            case Kind::Road: {
                const float rut = 1 - .14f * ramp(std::abs(off - 1.5f), .45f, .25f);
                lay(rgb(speck > .45f ? 0x9C8C69 : 0x94845F) * rut * (.92f + .1f * clump + .06f * tuft),
                    out - .35f * patch - 1.1f * (tuft - .5f), .5f);
                break;
            }
            case Kind::Gravel:
                lay(glm::mix(rgb(0x87785E), rgb(0xA0967F), ramp(meadow + clump, .6f, 1.3f)) *
                        (.96f + .08f * tuft),
                    out - 1.3f * patch - 1.5f * (clump + tuft - 1), 1);
                break;
            case Kind::Furrows: {
                const float row = part(off / .95f + .12f * (clump - .5f));
                const vec3 earth =
                    glm::mix(rgb(0x5C4A37), rgb(0x8A7152), ramp(std::abs(row - .5f), .12f, .36f));
                // What they have sown comes up here and there.
                const float green =
                    ramp(meadow + .5f * (clump + tuft - 1), .3f, .5f) * ramp(std::abs(row - .5f), .3f, .42f);
                lay(glm::mix(earth, rgb(0x6C7D42), .75f * green), out - .8f * (tuft - .5f), .4f);
                break;
            }
            case Kind::Salt: {
                lay(rgb(0x8F8768), out - 1.6f - .4f * patch, .8f);  // the dyke round a pan
                // Where it dries, the salt stands up between the plates.
                const float wet = ramp(puddles(p), -.9f, -.2f);
                const vec3 crust =
                    glm::mix(rgb(0x7C848E), rgb(0x585D62), wet) * (.9f + .1f * clump + .1f * tuft);
                lay(glm::mix(crust, rgb(0xBCBEBE), (1 - wet) * .6f * ramp(joint(p / 2.1f), .1f, .03f)), out,
                    .3f);
                break;
            }
            case Kind::Ford:
                lay(rgb(0x8E8668), out - 2.2f - .5f * patch, 1);
                lay(glm::mix(rgb(0x617B76), rgb(0x8E9078), ramp(speck + .3f * patch, .1f, .6f)),
                    out - .4f * patch, .5f);
                break;
            case Kind::Water: {
                if (out < .5f) isSoft = false;
                const float ripple = ramp(std::sin(off * 2.4f + 2 * std::sin(along * .35f) + patch), .75f, 1);
                lay(glm::mix(rgb(0x4A6D74), rgb(0x34556A), ramp(out, -1, -5)) * (1 + .13f * ripple),
                    out + .8f, 1.6f);
                break;
            }
            case Kind::Paving: {
                const vec2 slab = p / 2.f;
                const float tone =
                    part(std::sin(std::floor(slab.x) * 12.9f + std::floor(slab.y) * 7.3f) * 43.7f);
                lay(rgb(0x8E8A80) * (part(slab.x) < .08f || part(slab.y) < .08f ? .8f : .95f + .1f * tone),
                    out, .15f);
                if (out < 0) isSoft = false, isPaved = true;
                break;
            }
        }
    }
    if (isPaved)  // oil and rubber
        color *= (1 - .2f * ramp(lumps(p / 3.4f, 13) + .3f * tuft, .78f, .86f)) * (1 - .4f * tracks);
    if (!isSoft) return color;
    color = glm::mix(color, color * vec3(.66f, .6f, .52f), .48f * tracks);
    for (const Round& crater : _craters) {
        const float out = glm::distance(p, crater.middle) / crater.radius;
        if (out > 3) continue;
        const vec2 from = p - crater.middle;
        const float thrown = lumps({7 * std::atan2(from.y, from.x) / glm::pi<float>(), 0}, 10) - .3f;
        color = glm::mix(color, glm::mix(rgb(0x352C25), rgb(0x6B5A46), ramp(out, .7f, 1.05f)),
                         .9f * ramp(out + .6f * (tuft - .5f) - thrown, 1.9f, 1.1f));
    }
    return color * relief(p, busy);
}

float Ground::mirror(vec2 p) const {
    float share = 0;
    for (const Stroke& stroke : _strokes) {
        if (p != glm::clamp(p, stroke.low, stroke.high)) continue;
        const float out = place(stroke, p).out;
        if (stroke.kind == Kind::Salt) {
            share = std::max(share, .95f * ramp(puddles(p), 0, .3f) * ramp(out, -.8f, -1.2f));
        } else if (stroke.kind == Kind::Ford) {
            share = std::max(share, .55f * ramp(puddles(p) + 1, 0, .3f) * ramp(out, 0, -1));
        } else if (stroke.kind == Kind::Water) {
            share = std::max(share, .5f * ramp(out, .8f, -1));
        } else if (out < 0) {
            share = 0;  // a bridge
        }
    }
    return share;
}

float Ground::calm(vec2 p) const {
    float calm = 0;
    for (const Stroke& stroke : _strokes) {
        if ((stroke.kind != Kind::Salt && stroke.kind != Kind::Gravel) ||
            p != glm::clamp(p, stroke.low, stroke.high))
            continue;
        calm = std::max(calm, ramp(-place(stroke, p).out / stroke.half, .3f, .55f));
    }
    return calm;
}

bool Ground::isWayside(vec2 at) const {
    bool near = false;
    for (const Stroke& stroke : _strokes) {
        if (at != glm::clamp(at, stroke.low, stroke.high)) continue;
        const float out = place(stroke, at).out;
        if (stroke.kind == Kind::Water && out < 2) return false;
        if (stroke.kind == Kind::Road || stroke.kind == Kind::Paving) {
            if (out < .2f) return false;
            near |= out < 2.2f;
        }
    }
    return near;
}

bool Ground::isGrass(vec2 at) const {
    return std::ranges::all_of(_strokes, [&](const Stroke& stroke) { return place(stroke, at).out > 1; });
}

float Ground::toWater(vec2 at) const {
    float nearest = INFINITY;
    for (const Stroke& stroke : _strokes) {
        if (stroke.kind == Kind::Ford) nearest = std::min(nearest, place(stroke, at).out);
    }
    return nearest;
}

std::vector<std::vector<vec2>> Ground::deeps() const {
    std::vector<std::vector<vec2>> outlines;
    for (const Stroke& stroke : _strokes) {
        for (size_t i = 1; stroke.kind == Kind::Water && i < stroke.line.size(); ++i) {
            const vec2 a = stroke.line[i - 1], b = stroke.line[i], ahead = glm::normalize(b - a) * .5f,
                       left = vec2(-ahead.y, ahead.x) * 2.f * stroke.half;
            outlines.push_back({a - ahead - left, b + ahead - left, b + ahead + left, a - ahead + left});
        }
    }
    return outlines;
}
