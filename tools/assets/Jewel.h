#pragma once
#include <vector>

#include "tools/models/Solid.h"

void cutJewel(Solid& solid);  // 2 wide; its point is below

// The light on the jewels of a solid, facet by facet.
class Jewels {
public:
    explicit Jewels(const Solid& solid);
    static bool areOf(const Paint& paint);
    vec3 color(vec3 at) const;

private:
    struct Facet {
        vec3 normal;
        float far;
    };
    struct Jewel {
        std::vector<Facet> facets;  // the table is the last
        float deep = 1;             // from there to the point
    };
    std::vector<Jewel> _jewels;
};
