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

vec3 tinted(float light) {
    constexpr int Steps = 5;
    static const vec3 tones[Steps]{rgb(0x0B4590), rgb(0x2285DA), rgb(0x6CC8F6), rgb(0xC4EEFF), vec3(1)};
    const float at = std::clamp(.84f * light, 0.f, 1.f) * (Steps - 1);
    const int low = std::min(int(at), Steps - 2);
    return glm::mix(tones[low], tones[low + 1], at - low);
}

}  // namespace

// Adds a jewel: a flat top, triangles around it, a narrow band at the widest place, and a lower part that
// ends in a point.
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
        _jewels.back().facets.push_back({normal, glm::dot(normal, face.points[0])});
        if (count % Facets) continue;
        const Face& tip = solid.faces[&face - solid.faces.data() - 1];
        _jewels.back().deep = glm::dot(normal, face.points[0] - tip.points[1]);
    }
}

vec3 Jewels::color(vec3 at) const {
    const auto above = [&](const Facet& facet) { return glm::dot(facet.normal, at) - facet.far; };
    const Jewel* jewel = nullptr;
    float nearest = INFINITY;
    for (const Jewel& one : _jewels) {
        float out = -INFINITY;
        for (const Facet& facet : one.facets) out = std::max(out, above(facet));
        if (std::abs(out) < nearest) nearest = std::abs(out), jewel = &one;
    }
    const auto& facets = jewel->facets;
    const Facet* facet = &*std::ranges::max_element(facets, {}, above);
    const float deep = -above(facets.back()) / jewel->deep;  // 0 at the flat top, 1 at the point
    const float lit = glm::dot(facet->normal, glm::normalize(vec3(-.42f, -.62f, .66f)));
    const float cut = .17f * std::sin(2.4f * float(facet - facets.data()));
    // The distance from the second nearest facet, negative inside the jewel. It is almost 0 at the edges,
    // which are bright.
    float second = -INFINITY;
    for (const Facet& other : facets) {
        if (&other != facet) second = std::max(second, above(other));
    }
    const float line = glm::smoothstep(-.012f * jewel->deep, -.002f * jewel->deep, second);
    // Imitates the facets at the back, which are visible through those in front.
    const float behind = glm::smoothstep(
        -.05f, .05f,
        std::sin(glm::dot(at, vec3(9, 3, 7)) / jewel->deep + 2.4f * float(facet - facets.data())));

    // Facets that reflect the lamp are white, the point is dark, and neighbouring facets differ.
    return tinted(.04f + .38f * std::max(0.f, lit) + cut + .32f * behind -
                  .5f * glm::smoothstep(.35f, 1.f, deep) +
                  (.3f + .6f * behind) * glm::smoothstep(.945f, .975f, lit) + .3f * line);
}
