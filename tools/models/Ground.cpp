#include "Ground.h"

#include <algorithm>
#include <glm/gtc/constants.hpp>
#include <map>

#include "DetailTexture.h"
#include "Dice.h"
#include "Outdoors.h"

namespace {

float part(float value) { return value - std::floor(value); }
float ramp(float value, float from, float to) { return std::clamp((value - from) / (to - from), 0.f, 1.f); }

// Returns noise from about -2.5 to 2.5, with blotches of some metres.
float blotches(vec2 p) {
    return std::sin(.31f * p.x + 1.7f * std::sin(.23f * p.y)) +
           std::sin(.37f * p.y + 1.3f * std::sin(.29f * p.x)) +
           .5f * std::sin(1.3f * p.x + std::sin(1.1f * p.y)) * std::sin(1.2f * p.y);
}
// Returns soft noise from 0 to 1, with lumps of a metre.
float lumps(vec2 p, uint32_t seed) {
    const vec2 home = glm::floor(p);
    vec2 t = p - home;
    t = t * t * (3.f - 2.f * t);
    const glm::ivec2 c(home);
    return glm::mix(glm::mix(chance(c, seed), chance(c + glm::ivec2(1, 0), seed), t.x),
                    glm::mix(chance(c + glm::ivec2(0, 1), seed), chance(c + 1, seed), t.x), t.y);
}
// Returns a value above 0 in puddles, which increases with the distance from the edge. Each puddle is one
// round shape, and most ground has none.
float puddles(vec2 p) {
    constexpr float Apart = 18;
    p += 1.3f * vec2(lumps(p / 2.4f, 48), lumps(p / 2.4f, 49));
    const glm::ivec2 home(glm::floor(p / Apart - .5f));  // the first of the four cells around `p`
    float deep = 0;
    for (int i = 0; i < 4; ++i) {
        const glm::ivec2 cell = home + glm::ivec2(i % 2, i / 2);
        if (chance(cell, 109) > .42f) continue;
        const vec2 middle = (vec2(cell) + .25f + .5f * vec2(chance(cell, 61), chance(cell, 62))) * Apart;
        if (glm::distance(p, middle) > 7) continue;
        for (uint32_t k = 0; k < 3; ++k) {
            const vec2 off = p - middle - 3.6f * vec2(chance(cell, 63 + k), chance(cell, 66 + k)) + 1.8f;
            const float wide = 1.3f + 1.1f * chance(cell, 69 + k);
            deep += std::exp(-glm::dot(off, off) / (wide * wide));
        }
    }
    return 3 * (deep - .65f);
}

// A place on ground that consists of pieces, such as slabs: the distance from the nearest joint, and the tone
// of the piece from 0 to 1.
struct Plate {
    float joint, tone;
};
// Returns the joint and the tone for ground of dried mud or broken slabs, whose pieces are about a metre
// wide.
Plate plateAt(vec2 p) {
    const glm::ivec2 home(glm::floor(p));
    float near = 9, next = 9, tone = 0;
    for (int i = 0; i < 9; ++i) {
        const glm::ivec2 cell = home + glm::ivec2(i % 3 - 1, i / 3 - 1);
        const float off = glm::distance(p, vec2(cell) + vec2(chance(cell, 1), chance(cell, 2)));
        if (off < near)
            next = near, near = off, tone = chance(cell, 3);
        else
            next = std::min(next, off);
    }
    return {next - near, tone};
}
// Stone has only three tones, which form broad patches.
vec3 stone(float tone, uint32_t dark, uint32_t middle, uint32_t light) {
    return rgb(tone < .38f ? dark : tone < .6f ? middle : light);
}
// Returns how much oil from engines has stained a place, from 0 to 1.
float oil(vec2 p) {
    constexpr float Apart = 8;
    const glm::ivec2 cell(glm::floor(p / Apart));
    if (chance(cell, 70) > .4f) return 0;
    const vec2 off = p - (vec2(cell) + .3f + .4f * vec2(chance(cell, 71), chance(cell, 72))) * Apart;
    const float wide = .6f + .9f * chance(cell, 73);
    return ramp(glm::length(off) / wide + .9f * (lumps(p / .7f, 74) - .5f), 1.1f, .7f);
}
// Wide slabs of concrete, each with its own tone. `in` is the distance from the edge of the pavement in
// metres; near that edge, the slabs are darker and grass grows between them. Some have been repaired with
// tar, and some are broken into pieces with earth between them.
vec4 pavement(vec2 p, const Slab& slab, float in) {
    const float broad = lumps(p / 16.f, 23), joint = std::min(slab.joint.x, slab.joint.y),
                fate = chance(slab.cell, 40);
    vec3 color = glm::mix(rgb(0x8C8781), rgb(0x9D9488), ramp(broad, .3f, .7f)) *
                 (.88f + .22f * chance(slab.cell, 22)) * (.84f + .16f * ramp(in, 0, 3.5f));
    if (fate < .06f) color = rgb(0x6E6C6C);
    // The concrete is damp around puddles, and no grass grows in puddles.
    const float deep = puddles(p), dry = ramp(deep, .1f, -.3f);
    color *= glm::mix(vec3(1), vec3(.55f, .55f, .6f), ramp(deep, -1.7f, -.2f));
    // Wind has blown sand over parts of the concrete.
    color =
        glm::mix(color, rgb(0xA8926E), .45f * ramp(lumps(p / 12.f, 24) + .1f * lumps(p / 3.f, 8), .6f, .85f));
    color *= 1 - .3f * oil(p);
    float earth = 0;
    if (fate > .91f) {
        const Plate piece = plateAt(p / 1.25f);
        // Towards the middle of the slab, more pieces are missing, and earth is visible there.
        const float sunk = std::min(1.f, .8f * joint);
        color *= .86f + .24f * piece.tone;
        earth = std::max(ramp(piece.joint, .13f, .05f) * ramp(joint, .05f, .3f),
                         piece.tone < .32f * sunk ? 1.f : 0.f);
    }
    const float open = ramp(joint, .13f, .04f),
                moss = open > 0 ? open * ramp(lumps(p / .45f, 47), .3f, .55f) *
                                      std::max(ramp(in + 3 * lumps(p / 5.f, 44), 2.8f, 1.4f),
                                               ramp(lumps(p / 6.f, 45), .5f, .7f))
                                : 0;
    return glm::mix(glm::mix(vec4(color, Stone), vec4(rgb(0x6A5A44), Earth), .9f * dry * earth),
                    vec4(rgb(0x4C6A2E), Turf), .9f * dry * moss);
}
vec4 setts(vec2 p) {
    return vec4(
        glm::mix(rgb(0x6E6E78), rgb(0x8A8178), ramp(lumps(p / 9.f, 25) + .2f * lumps(p, 26), .4f, .8f)),
        Stone);
}
// Rock in layers, some of them warm and some cool.
vec3 bareRock(vec2 p) {
    const vec2 along(p.x + .5f * p.y, p.y - .5f * p.x);
    return stone(.75f * lumps(along / vec2(17, 8), 30) + .25f * lumps(p / 3.f, 31), 0x68716E, 0x6D7673,
                 0x747C78);
}

// Pastures and fields between hedges.
vec4 farmed(vec2 p, vec4 meadow) {
    const Plate field = plateAt(p / 24.f);
    const float way = 9 * field.tone, row = std::sin(2.6f * glm::dot(p, vec2(std::cos(way), std::sin(way))));
    const vec3 crop = field.tone < .3f    ? vec3(meadow)
                      : field.tone < .52f ? rgb(0xC8A850) * (.95f + .08f * row)
                      : field.tone < .7f  ? rgb(0x4E7438) * (.95f + .1f * row)
                      : field.tone < .84f ? rgb(0x94704C) * (.94f + .12f * row)
                                          : rgb(0x98A056) * (.95f + .08f * row);
    return vec4(glm::mix(crop, rgb(0x3E5A30), .8f * ramp(field.joint, .07f, .045f)), Turf);
}

// Rounds the corners of a line, since tracks of vehicles have no sharp corners.
std::vector<vec2> rounded(const std::vector<vec2>& line) {
    std::vector<vec2> round{line.front()};
    for (size_t i = 1; i < line.size(); ++i) {
        const vec2 a = line[i - 1], b = line[i];
        if (i > 1) round.push_back(glm::mix(a, b, .25f));
        if (i + 1 < line.size()) round.push_back(glm::mix(a, b, .75f));
    }
    round.push_back(line.back());
    return round;
}

}  // namespace

Ground::Ground(const Json& strokes, vec2 sun) : _sun(glm::normalize(sun)) {
    static const std::map<std::string, Kind> kinds{
        {"road", Kind::Road},       {"gravel", Kind::Gravel}, {"quarry", Kind::Quarry},
        {"furrows", Kind::Furrows}, {"salt", Kind::Salt},     {"ford", Kind::Ford},
        {"water", Kind::Water},     {"paving", Kind::Paving}, {"setts", Kind::Setts},
        {"rails", Kind::Rails},     {"white", Kind::White},   {"yellow", Kind::Yellow},
        {"tracks", Kind::Tracks}};
    for (const Json& recipe : strokes.array()) {
        for (const float team : {1.f, -1.f}) {
            Stroke stroke{kinds.at(recipe["kind"].text()), float(recipe["width"].number() / 2), {}};
            for (const Json& point : recipe["line"].array())
                stroke.line.push_back(team * vec2(point[0].number(), point[1].number()));
            if (stroke.kind == Kind::Road || stroke.kind == Kind::Rails || stroke.kind == Kind::Tracks ||
                stroke.kind == Kind::Yellow)
                stroke.line = rounded(rounded(stroke.line));
            for (const vec2& at : stroke.line) {
                stroke.low = glm::min(stroke.low, at - stroke.half - 6.f);
                stroke.high = glm::max(stroke.high, at + stroke.half + 6.f);
            }
            _strokes.push_back(std::move(stroke));
        }
    }
    Dice dice(11);
    for (int i = 0; i < 4; ++i) {
        const vec2 middle(dice(-70, 70), dice(-90, -12));
        if (toWater(middle) < 8) continue;
        _craters.push_back({middle, dice(1.1f, 2.1f)});
        _craters.push_back({-middle, _craters.back().radius});
    }
}

Paving Ground::paving() const {
    const auto has = [this](Kind kind) {
        return std::ranges::find(_strokes, kind, &Stroke::kind) != _strokes.end();
    };
    return has(Kind::Setts) ? Paving::Setts : has(Kind::Quarry) ? Paving::Rock : Paving::Slabs;
}

// Returns how deep the tracks are at a place, from 0 to 1.
float Ground::driven(vec2 p) const {
    float deep = 0;
    for (const Stroke& stroke : _strokes) {
        if (stroke.kind != Kind::Tracks || p != glm::clamp(p, stroke.low, stroke.high)) continue;
        const auto [out, off, along, aside] = place(stroke, p);
        if (out > 0) continue;
        const float there = ramp(lumps({along / 11, stroke.half + stroke.low.x}, 3), .12f, .4f);
        const float link = .8f + .2f * ramp(std::sin(along * 10), -.4f, .4f);
        deep = std::max(deep, there * link * ramp(std::abs(off - stroke.half + .45f), .5f, .36f));
    }
    return deep;
}

// Returns the brightness of a place in the low sun, which depends on the slopes of bumps, tracks and craters.
float Ground::relief(vec2 p, float tracks) const {
    const auto high = [](vec2 at) { return lumps(at / 5.f, 4); };
    float lean = .6f * (high(p - .5f * _sun) - high(p + .5f * _sun));
    lean += .2f * tracks * (driven(p + .22f * _sun) - driven(p - .22f * _sun));
    for (const Round& crater : _craters) {
        const vec2 from = p - crater.middle;
        const float out = glm::length(from) / crater.radius;
        if (out > 1.9f || out == 0) continue;
        // The inside slopes towards the middle, and the rim outwards.
        const float fall = out < 1 ? -1.3f * out * out * out : .9f * ramp(out, 1.7f, 1);
        lean += .5f * fall * glm::dot(from, _sun) / glm::length(from);
    }
    return 1 + std::clamp(lean, -.45f, .4f);
}

// Returns where a place is relative to a stroke. Fields, paving and deep water have square ends; all other
// strokes have round ends.
Ground::Place Ground::place(const Stroke& stroke, vec2 at) {
    const bool square = stroke.kind == Kind::Furrows || stroke.kind == Kind::Salt ||
                        stroke.kind == Kind::Water || stroke.kind == Kind::Paving ||
                        stroke.kind == Kind::Setts;
    Place best;
    float way = 0;
    for (size_t i = 1; i < stroke.line.size(); ++i) {
        const vec2 a = stroke.line[i - 1], b = stroke.line[i];
        const float length = glm::distance(a, b);
        const vec2 ahead = (b - a) / length;
        vec2 aside(-ahead.y, ahead.x);
        if (glm::dot(at - a, aside) < 0) aside = -aside;
        const float along = glm::dot(at - a, ahead), across = glm::dot(at - a, aside),
                    beyond = std::abs(along - length / 2) - length / 2;
        const float out = square ? std::max(across - stroke.half, beyond - 1.5f)
                                 : glm::length(vec2(across, std::max(0.f, beyond))) - stroke.half;
        if (out < best.out) best = {out, across, way + along, aside};
        way += length;
    }
    return best;
}

// Paints a place of the ground, one layer over the other; `color` is the result so far. The layers have large
// calm shapes, so that tanks stand out. One kind of ground blends into the next over about a metre.
struct Ground::Coat {
    const vec2 p, sun;
    const float trodden;
    const float patch = blotches(p), swell = lumps(p / 3.1f, 7), wave = lumps(p / 1.3f, 8),
                ragged = .16f * (swell - .5f) + .05f * (wave - .5f);
    vec4 color{0};
    float lasting = trodden;  // visibility of tracks
    bool isSoft = true, isPaved = false, isGreen = true;

    void dim(float light) { color *= vec4(vec3(light), 1); }
    void cover(uint32_t with, float kind, float share) {
        color = glm::mix(color, vec4(rgb(with), kind), share);
    }
    // Covers the ground where `edge`, the distance from an edge, is negative. The border is `soft` metres
    // wide. `worn` makes the grass beside the border thin in places.
    void lay(float kind, vec3 paint, float edge, float soft, float worn = 0) {
        const float thin = worn * ramp(edge, soft + .3f + 1.6f * wave, soft);
        cover(0x8E7A50, Earth, thin * ramp(color.g - color.r, -.03f, .02f));
        color = glm::mix(vec4(paint, kind), color, ramp(edge, 0, soft));
    }

    // Grass in broad patches, lush or dry, with bare earth where it is thin.
    void meadow() {
        const float dry = .6f * lumps(p / 24.f, 6) + .4f * lumps(p / 9.f, 16) + ragged,
                    tall = .6f * lumps(p / 19.f, 32) + .4f * lumps(p / 7.f, 33) + ragged,
                    bare = .7f * lumps(p / 16.f, 9) + .3f * lumps(p / 4.6f, 19) + ragged;
        color = vec4(glm::mix(rgb(0x4E6038), rgb(0x646C3C), ramp(dry, .4f, .6f)), Turf);
        cover(0x807850, Turf, .6f * ramp(dry, .62f, .78f));
        cover(0x40583A, Turf, .7f * ramp(tall, .54f, .66f));
        dim(.94f + .12f * ramp(swell + .5f * (wave - .5f), .35f, .65f));
        color.a += .12f * ramp(wave, .45f, .75f);  // earth is visible between the clumps of grass
        cover(0x917652, Earth, .9f * trodden * ramp(bare, .73f, .82f));
        if (trodden < 1) color = glm::mix(farmed(p, color), color, trodden);
    }

    void add(const Stroke& stroke, const Place& at) {
        switch (stroke.kind) {
            case Kind::Road:
                return road(at);
            case Kind::Gravel:
                return gravel(at);
            case Kind::Furrows:
                return furrows(at);
            case Kind::Salt:
                return saltPan(at);
            case Kind::Ford:
                return ford(at);
            case Kind::Water:
                return water(at);
            case Kind::Paving:
            case Kind::Setts:
                return paving(stroke.kind, at);
            case Kind::Quarry:
                return quarry(at);
            case Kind::Rails:
                return rails(stroke.half, at);
            case Kind::White:
            case Kind::Yellow:
                return marking(stroke.kind, at);
            case Kind::Tracks:
                return;  // painted after everything else
        }
    }

    // The ruts of wheels, with one side in the sun and one in the shade, and grass between them.
    void road(const Place& at) {
        const float from = at.off - 1.4f, rut = ramp(std::abs(from), .5f, .4f),
                    wall = ramp(std::abs(std::abs(from) - .5f), .2f, .05f) * (from < 0 ? 1.f : -1.f) *
                           glm::dot(at.aside, sun),
                    mane = ramp(at.off + .5f * (swell - .5f), .6f, .2f) * ramp(swell, .3f, .6f);
        const vec3 sand = rgb(0xBCA274) * (.94f + .12f * swell - .16f * rut + .2f * wall);
        lay(Earth, sand, at.out - .2f * patch + .4f - .8f * swell, .4f, .4f);
        if (isGreen) cover(0x7C9444, Turf, .9f * mane * ramp(at.out, 0, -.5f));
    }
    void gravel(const Place& at) {
        const float pale = ramp(.6f * lumps(p / 8.f, 17) + .4f * swell, .47f, .53f);
        lay(Earth, glm::mix(rgb(0xA08860), rgb(0xB09A6E), pale),
            at.out - 1.3f * patch - 1.6f * (swell - .5f) - .4f, 1, .5f);
    }
    void furrows(const Place& at) {
        const float row = part(at.off / .95f + .12f * (swell - .5f));
        const vec3 earth = glm::mix(rgb(0x5A4434), rgb(0x8A6C4C), ramp(std::abs(row - .5f), .2f, .32f));
        // The crop has come up, except in some places.
        const float green = ramp(lumps(p / 7.f, 18) + .3f * (swell - .5f), .22f, .34f) *
                            ramp(std::abs(row - .5f), .25f, .42f);
        lay(Earth, earth, at.out - .5f * (swell - .5f), .8f, .5f);
        cover(0x6C8E34, Turf, green * ramp(at.out, 0, -.5f));
    }
    // A shallow pool in which sea water dries to salt, with a bank of earth around it. Where the salt is dry,
    // it breaks into plates with different tones.
    void saltPan(const Place& at) {
        lay(Earth, rgb(0x867A5A), at.out - 1.6f - .4f * patch, .8f, .3f);
        const float wet = ramp(puddles(p), -.9f, -.1f);
        const Plate plate = plateAt(p / 2.6f);
        const vec3 crust = glm::mix(rgb(0xA6A096), rgb(0x78767A), wet) * (.95f + .08f * plate.tone);
        lay(Earth, crust * (1 - (1 - wet) * .2f * ramp(plate.joint, .06f, .02f)), at.out, .3f);
        if (at.out < 0) isGreen = false;
    }
    void quarry(const Place& at) {
        const float edge = at.out - 1.3f * patch - 1.6f * (swell - .5f),
                    grit = .6f * lumps(p / 10.f, 28) + .4f * lumps(p / 4.f, 27);
        lay(Stone, bareRock(p), edge - .6f, 1.5f, .5f);
        lay(Earth, rgb(0x7C6C58), std::max(edge, 9 * (.9f - grit)), 1.5f);
        if (edge < 0) isGreen = false;
    }

    // A ford with sandy and muddy banks.
    void ford(const Place& at) {
        const float out = at.out - .4f * patch;
        lasting *= ramp(at.out, -1, 0);
        lay(Earth, rgb(0x9F946E), at.out - 2.6f - .5f * patch, .8f, .3f);
        lay(Earth, rgb(0x6C6048), at.out - 1.4f - .4f * patch - swell, .4f);
        lay(Smooth,
            glm::mix(rgb(0x4E8684), rgb(0x86A08C), ramp(swell + .1f * patch, .5f, .75f)) *
                (.5f + .5f * ramp(out, .2f, -.8f)),
            out, .5f);
    }
    void water(const Place& at) {
        if (at.out < .5f) isSoft = false;
        const float ripple = ramp(std::sin(at.off * 2.4f + 2 * std::sin(at.along * .35f) + patch), .75f, 1);
        lay(Smooth, glm::mix(rgb(0x46828A), rgb(0x2A5C74), ramp(at.out, -1, -5)) * (1 + .13f * ripple),
            at.out + .8f, 1.6f);
    }

    // Paving between kerbs. Many slabs at the edge are missing, and there is earth in their place.
    void paving(Kind kind, const Place& at) {
        const Slab slab = slabAt(p);
        const float lost = 1.6f * ramp(lumps(p / 9.f, 42) + .16f * chance(slab.cell, 22), .64f, .9f),
                    edge = at.out + lost;
        if (!isPaved)  // the earth below the slabs
            lay(Earth, rgb(0x7C6C54), edge - .2f - .5f * wave, .2f, .2f);
        const bool isKerb = !isPaved && at.out > -.45f;
        if (edge > 0 || (isKerb && chance(slab.cell, 46) < .12f)) return;
        color = kind == Kind::Setts ? setts(p) : pavement(p, slab, isPaved ? 9 : -at.out);
        if (isKerb) {
            color = vec4(rgb(0xA09A90), Smooth);
        } else if (!isPaved) {
            gutter(at.out);
            cover(0x86724F, Earth, .9f * ramp(edge + 4 * swell, 0, 2) * ramp(lost, .2f, 2));
        }
        isSoft = false, isPaved = true;
    }
    // A gutter with leaves in it.
    void gutter(float out) {
        const float deep = ramp(std::abs(out + .8f), .5f, .2f);
        dim(1 - .2f * deep);
        cover(0x94683C, Earth, .8f * deep * ramp(lumps(p / 3.f, 41), .5f, .7f));
    }

    void rails(float half, const Place& at) {
        const float sleeper = ramp(lumps({at.along / 6, 0}, 29), .25f, .4f) * ramp(at.out, .05f, -.05f),
                    rail = std::abs(at.off - .62f * half);
        if (std::abs(part(at.along / 1.1f) - .5f) < .17f) cover(0x5C5046, color.a, .6f * sleeper);
        cover(0x4E4A48, color.a, .5f * ramp(rail, .24f, .14f));
        cover(0x8C8480, color.a, .9f * ramp(rail, .1f, .05f));
    }
    // Paints the lines on paving. They are worn, but have no gaps.
    void marking(Kind kind, const Place& at) {
        if (isPaved)
            cover(kind == Kind::White ? 0xB4AD9F : 0xC08F36, color.a,
                  ramp(at.out, .05f, -.05f) * (.7f + .3f * ramp(lumps(p / 1.9f, 30), .3f, .6f)));
    }

    void tracks(float deep) {
        color = glm::mix(color, vec4(glm::mix(vec3(color) * .75f, rgb(0x7A6648), .6f), Earth),
                         .5f * lasting * deep);
    }
    void tyres(float deep) { dim(1 - .3f * lasting * deep * ramp(lumps(p / 13.f, 34), .3f, .5f)); }
    void crater(const Round& crater) {
        const float out = glm::distance(p, crater.middle) / crater.radius;
        if (out > 3) return;
        const vec2 from = p - crater.middle;
        const float thrown = lumps({7 * std::atan2(from.y, from.x) / glm::pi<float>(), 0}, 10) - .3f;
        color = glm::mix(color, vec4(glm::mix(rgb(0x584A42), rgb(0x84705A), ramp(out, .1f, 1.1f)), Earth),
                         .9f * ramp(out + .4f * (wave - .5f) - thrown, 1.9f, 1.1f));
    }
};

vec4 Ground::color(vec2 p, float trodden) const {
    Coat coat{p, _sun, trodden};
    coat.meadow();
    for (const Stroke& stroke : _strokes) {
        if (p != glm::clamp(p, stroke.low, stroke.high)) continue;
        const Place at = place(stroke, p);
        if (at.out > 5) continue;
        const vec4 under = coat.color;
        coat.add(stroke, at);
        if (stroke.kind != Kind::Ford && stroke.kind != Kind::Water)
            coat.color = glm::mix(under, coat.color, trodden);
    }
    const float deep = driven(p);
    if (coat.isPaved) coat.tyres(deep);
    if (!coat.isSoft) return coat.color;
    coat.tracks(deep);
    for (const Round& crater : _craters) coat.crater(crater);
    coat.dim(relief(p, 1 - .75f * calm(p)));
    return coat.color;
}

float Ground::mirror(vec2 p) const {
    float share = 0;
    for (const Stroke& stroke : _strokes) {
        if (stroke.kind >= Kind::Rails || p != glm::clamp(p, stroke.low, stroke.high)) continue;
        const float out = place(stroke, p).out;
        if (stroke.kind == Kind::Salt || stroke.kind == Kind::Paving || stroke.kind == Kind::Setts) {
            if (out < 0) share = .95f * ramp(puddles(p), 0, 1) * ramp(out, -.8f, -1.2f);
        } else if (stroke.kind == Kind::Ford) {
            const float in = .4f * blotches(p) - out;
            if (in > 0) share = std::max(share, .29f + .26f * ramp(in, 0, 3));
        } else if (stroke.kind == Kind::Water) {
            share = std::max(share, .5f * ramp(out, .8f, -1));
        } else {
            share *= ramp(out, 0, 1);  // a road over water is a bridge, which reflects nothing
        }
    }
    return share;
}

float Ground::beyond(vec2 p) const {
    const vec2 ahead(0, p.y < 0 ? .3f : -.3f);
    const auto deep = [](vec2 at) { return std::max(1.f, puddles(at) + 2); };
    return mirror(p) < .56f ? 0 : 2 * std::log(deep(p - ahead) / deep(p + ahead));
}

float Ground::calm(vec2 p) const {
    float calm = 0;
    for (const Stroke& stroke : _strokes) {
        const bool isOpen = stroke.kind == Kind::Salt || stroke.kind == Kind::Gravel ||
                            stroke.kind == Kind::Quarry || stroke.kind == Kind::Paving;
        if (!isOpen || p != glm::clamp(p, stroke.low, stroke.high)) continue;
        calm = std::max(calm, ramp(-place(stroke, p).out / stroke.half, .3f, .55f));
    }
    return calm;
}

// Returns how much sun reaches a place, from 0 to 1. The shadows are those of tall trees outside the map,
// some alone and some in groves.
float Ground::inSun(vec2 p) const {
    constexpr float Apart = 17, Long = 2.4f;
    constexpr uint32_t Groves = 8440;  // a seed that leaves no shadow where the tanks meet
    const vec2 at(glm::dot(p, vec2(-_sun.y, _sun.x)), glm::dot(p, _sun) / Long);
    const glm::ivec2 home(glm::floor(at / Apart));
    float deep = -9;  // distance into the shadow in metres, negative outside
    for (int i = 0; i < 9; ++i) {
        const glm::ivec2 cell = home + glm::ivec2(i % 3 - 1, i / 3 - 1);
        if (chance(cell, Groves) > .66f) continue;
        const vec2 middle = (vec2(cell) + vec2(chance(cell, Groves + 1), chance(cell, Groves + 2))) * Apart;
        if (glm::distance(at, middle) > 10) continue;
        for (uint32_t k = 0; k < 6; ++k) {
            const vec2 off =
                at - middle - 9.f * vec2(chance(cell, Groves + 3 + k), chance(cell, Groves + 9 + k)) + 4.5f;
            deep = std::max(deep, 1.8f + 2.2f * chance(cell, Groves + 15 + k) - glm::length(off));
        }
    }
    if (deep < -1.2f) return 1;
    const float leaves = 1.6f * (lumps(at / 1.2f, 35) - .5f) + .9f * (lumps(at / .45f, 36) - .5f);
    return ramp(deep + leaves, .35f, -.1f);
}

bool Ground::isHedge(vec2 at) { return plateAt(at / 24.f).joint < .045f; }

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

bool Ground::isGreen(vec2 at) const {
    const vec4 seen = color(at);
    return seen.a < Stone - .1f && seen.g > std::max(seen.r, seen.b);
}

bool Ground::isRim(vec2 at) const {
    return isGreen(at) && !(isGreen(at + vec2(.9f, 0)) && isGreen(at - vec2(.9f, 0)) &&
                            isGreen(at + vec2(0, .9f)) && isGreen(at - vec2(0, .9f)));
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
