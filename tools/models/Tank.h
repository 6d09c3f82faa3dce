#pragma once
#include "Atlas.h"
#include "runtime/Json.h"

// A tank as its plan says, before it is baked into files.
struct Tank {
    explicit Tank(const Json& plan);
    Tank(const Tank&) = delete;  // its faces look back at its paint

    const Paint paint;
    const std::string number;
    const bool wreck;
    Solid body, upper;  // the one turns on the other

    vec3 color(const Atlas::Spot& spot) const;  // without any light
};
