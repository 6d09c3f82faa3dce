#include "Ground.h"

#include <algorithm>
#include <map>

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
float puddles(vec2 p) { return blotches(p * .62f + 40.f) + .25f * blotches(p * 2.3f) - 1.15f; }
float specks(vec2 p) { return std::sin(.9f * p.x + 2 * std::sin(.7f * p.y)) * std::sin(1.1f * p.y); }

}  // namespace

Ground::Ground(const Json& strokes) {
    static const std::map<std::string, Kind> kinds{{"road", Kind::Road},   {"gravel", Kind::Gravel},
                                                   {"salt", Kind::Salt},   {"ford", Kind::Ford},
                                                   {"water", Kind::Water}, {"paving", Kind::Paving}};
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
}

// What people have laid out, and deep water, end square; all else ends round.
Ground::Place Ground::place(const Stroke& stroke, vec2 at) {
    const bool square =
        stroke.kind == Kind::Salt || stroke.kind == Kind::Water || stroke.kind == Kind::Paving;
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
    vec3 color = grass * (.87f + .13f * ramp(patch, -.6f, -.4f) + .12f * ramp(patch, .6f, .8f));
    color = glm::mix(color, rgb(0x8C8A50), .4f * ramp(blotches(p * .17f), .3f, 1.6f));  // drier meadows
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
                lay(rgb(speck > .45f ? 0x9C8C69 : 0x94845F) * rut, out - .35f * patch, .6f);
                break;
            }
            case Kind::Gravel:
                lay(rgb(0x998E76) * (.95f + .05f * ramp(patch, -.2f, .1f) + .04f * ramp(speck, .3f, .5f)),
                    out - 1.3f * patch, 1.2f);
                break;
            case Kind::Salt: {
                const float crack = std::abs(part(blotches(p * 1.3f) * .9f) - .5f);
                lay(rgb(0x8F8768), out - 1.6f - .4f * patch, .8f);  // the dyke round a pan
                lay(glm::mix(rgb(0x83847F), rgb(0x6C7E80), ramp(blotches(p * .4f), .5f, 1.6f)) *
                        (.92f + .08f * ramp(crack, .02f, .08f)),
                    out, .3f);
                // Salt dries out round the puddles.
                if (out < -1) lay(rgb(0xA8A59A), std::abs(puddles(p) + .12f) - .16f, .14f);
                break;
            }
            case Kind::Ford:
                lay(rgb(0x8E8668), out - 2.2f - .5f * patch, 1);
                lay(glm::mix(rgb(0x617B76), rgb(0x8E9078), ramp(speck + .3f * patch, .1f, .6f)),
                    out - .4f * patch, .5f);
                break;
            case Kind::Water: {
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
                break;
            }
        }
    }
    return color;
}

float Ground::mirror(vec2 p) const {
    float share = 0;
    for (const Stroke& stroke : _strokes) {
        if (p != glm::clamp(p, stroke.low, stroke.high)) continue;
        const float out = place(stroke, p).out;
        if (stroke.kind == Kind::Salt) {
            share = std::max(share, .85f * ramp(puddles(p), 0, .12f) * ramp(out, -.8f, -1.2f));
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
