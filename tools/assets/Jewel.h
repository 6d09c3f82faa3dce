#pragma once
#include <vector>

#include "tools/models/Solid.h"

void cutJewel(Solid& solid);  // adds a jewel 2 units wide, with its point down

// Computes the colours of the jewels of a solid, facet by facet.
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
        std::vector<Facet> facets;  // the last one is the table, the flat top
        float deep = 1;             // distance from the table to the point
    };
    std::vector<Jewel> _jewels;
};
