#include "Jewel.h"

#include <algorithm>
#include <cmath>

namespace {

const Paint ice{rgb(0xBDEBFF), 1};

constexpr int Around = 8;

vec3 round(float turn, float radius, float z) {
    const float angle = turn * 6.2831853f / Around;
    return {radius * std::cos(angle), radius * std::sin(angle), z};
}

// A lamp above the left shoulder, a paler window to the right, and the dark of a hangar.
float hangar(vec3 way) {
    const auto lamp = [&](vec3 at, float from, float to) {
        return glm::smoothstep(from, to, glm::dot(way, glm::normalize(at)));
    };
    return .1f + .22f * std::max(0.f, way.z) + 1.1f * lamp({-.5f, -.7f, .9f}, .72f, .86f) +
           .55f * lamp({1, -.2f, .35f}, .7f, .9f) + .5f * lamp({-.3f, .9f, .5f}, .6f, .9f) +
           .25f * lamp({.1f, -.6f, -1}, .5f, .9f);
}

vec3 tinted(float light) {
    constexpr int Steps = 5;
    static const vec3 tones[Steps]{rgb(0x14599E), rgb(0x2B8FDC), rgb(0x6CC8F6), rgb(0xC4EEFF), vec3(1)};
    const float at = std::clamp(.84f * light, 0.f, 1.f) * (Steps - 1);
    const int low = std::min(int(at), Steps - 2);
    return glm::mix(tones[low], tones[low + 1], at - low);
}

}  // namespace

// A table, a crown of triangles, the girdle, and a pavilion that ends in a point.
void cutJewel(Solid& s) {
    std::vector<vec3> table;
    const vec3 tip(0, 0, -.86f), down(0, 0, -.06f);
    for (int i = 0; i < Around; ++i) {
        table.push_back(round(i, .56f, .58f));
        const vec3 a = round(i, .56f, .58f), b = round(i + 1, .56f, .58f), left = round(i - .5f, 1, .2f),
                   right = round(i + .5f, 1, .2f), low = round(i, .5f, -.37f),
                   next = round(i + 1, .5f, -.37f);
        s.face({a, right, b}, ice);
        s.face({left, right, a}, ice);
        s.face({left + down, right + down, right, left}, ice);
        s.face({left + down, low, right + down}, ice);
        s.face({low, next, right + down}, ice);
        s.face({low, tip, next}, ice);
    }
    s.face(table, ice);
}

bool Jewels::areOf(const Paint& paint) { return &paint == &ice; }

Jewels::Jewels(const Solid& solid) {
    constexpr size_t Facets = 6 * Around + 1;
    size_t count = 0;
    for (const Face& face : solid.faces) {
        if (!areOf(*face.paint)) continue;
        if (count++ % Facets == 0) _jewels.emplace_back();
        const vec3 normal = face.normal();
        _jewels.back().push_back({normal, glm::dot(normal, face.points[0])});
    }
}

vec3 Jewels::color(vec3 at, vec3 eye) const {
    const auto above = [&](const Facet& facet) { return glm::dot(facet.normal, at) - facet.far; };
    const std::vector<Facet>* jewel = nullptr;
    float nearest = INFINITY;
    for (const auto& one : _jewels) {
        float out = -INFINITY;
        for (const Facet& facet : one) out = std::max(out, above(facet));
        if (std::abs(out) < nearest) nearest = std::abs(out), jewel = &one;
    }
    const Facet* facet = &*std::ranges::max_element(*jewel, {}, above);
    constexpr int Bounces = 3;
    constexpr float Breaks = 1.55f;  // light, at its faces
    const float facing = std::max(0.f, glm::dot(facet->normal, eye));
    const float mirrored = .06f + .94f * std::pow(1 - facing, 5.f);
    float light = mirrored * hangar(glm::reflect(-eye, facet->normal));
    float second = -INFINITY;  // the next facet: where two meet there is a line of light
    for (const Facet& other : *jewel) {
        if (&other != facet) second = std::max(second, above(other));
    }
    light +=
        .4f * glm::smoothstep(-.01f, -.003f, second) +
        .5f * glm::smoothstep(.55f, 1.f, glm::dot(facet->normal, glm::normalize(vec3(-.45f, -.5f, .8f))));
    vec3 way = glm::refract(-eye, facet->normal, 1 / Breaks);
    for (int bounce = 0; bounce < Bounces; ++bounce) {
        float length = INFINITY;
        const Facet* from = facet;
        for (const Facet& other : *jewel) {
            const float towards = glm::dot(other.normal, way);
            if (&other == from || towards <= 1e-4f) continue;
            const float reach = -above(other) / towards;
            if (reach < length) length = std::max(0.f, reach), facet = &other;
        }
        if (facet == from) break;
        at += length * way;
        const vec3 out = glm::refract(way, -facet->normal, Breaks);
        if (out != vec3(0) || bounce + 1 == Bounces) {
            light += (1 - mirrored) * hangar(out == vec3(0) ? way : out);
            break;
        }
        way = glm::reflect(way, facet->normal);
    }
    return tinted(light);
}
