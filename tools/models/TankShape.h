#pragma once
#include "Atlas.h"
#include "runtime/base/Json.h"

// A tank as its plan says, before it is baked into files.
struct TankShape {
    explicit TankShape(const Json& plan);
    TankShape(const TankShape&) = delete;  // its faces look back at its paint

    const Paint paint, badgePaint;  // the other one is that of the plates with the decal
    const std::string number;
    const float turret;  // its size
    const bool wreck;
    Solid body, upper;  // the one turns on the other

    using Coat = std::function<vec3(const Atlas::Spot&)>;
    vec3 color(const Atlas::Spot& spot, const Coat& coat = {}) const;  // without any light
    float covered(const Atlas::Spot& spot) const;  // by a pattern: numbers are sprayed over it
    vec2 decalPlace(const Face& face, int corner) const;
};
