#pragma once
#include <vector>

#include "tools/models/Solid.h"

void cutJewel(Solid& solid);  // 2 wide; its point is below

// What one sees in the jewels of a solid: light that came in elsewhere and was thrown back by their far
// facets.
class Jewels {
public:
    explicit Jewels(const Solid& solid);
    static bool areOf(const Paint& paint);
    vec3 color(vec3 at, vec3 eye) const;  // `eye` is the way to it

private:
    struct Facet {
        vec3 normal;
        float far;
    };
    std::vector<std::vector<Facet>> _jewels;
};
