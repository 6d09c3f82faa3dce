#pragma once
#include <optional>

#include "Atlas.h"
#include "Camouflage.h"
#include "runtime/base/Json.h"

// How wide the textures of tanks are: of one's own and in the garage, and of others in a battle.
constexpr int SkinSize = 1536, FarSkinSize = 512;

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
    Coat scheme;                      // its type's own, if it has one
    std::optional<Camouflage> motif;  // of that
    // What it looks like without any light, and how much of that a pattern covers. Numbers lie on patterns.
    vec3 color(const Atlas::Spot& spot, const Coat& coat = {}, bool isOwn = true) const;
    float covered(const Atlas::Spot& spot, bool isOwn = true) const;
    vec2 decalPlace(const Face& face, int corner) const;
};

// A tank with all that any of them has, for what is painted on each in the same way.
const Atlas& everyTank();
// How bright a spot is by its form alone, from 0 to 1.
float formLight(const Atlas::Spot& spot);
