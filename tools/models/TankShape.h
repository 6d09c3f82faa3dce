#pragma once
#include <optional>

#include "Atlas.h"
#include "Camouflage.h"
#include "runtime/base/Json.h"

// The width of tank textures: for the player's own tank and the garage, and for others in a battle.
constexpr int SkinSize = 1536, FarSkinSize = 512;

// A tank as described by its plan, before it is written to files.
struct TankShape {
    explicit TankShape(const Json& plan);
    TankShape(const TankShape&) = delete;  // its faces point to its paint

    const Paint paint, badgePaint;  // `badgePaint` is for the plates with the decal
    const std::string number;
    const float turret;  // size of the turret
    const bool wreck;
    Solid body, upper;  // `upper` turns on `body`

    using Coat = std::function<vec3(const Atlas::Spot&)>;
    Coat scheme;                      // the colours of its type, if it has any
    std::optional<Camouflage> motif;  // the pattern of these
    // Return the colour without any light, and how much of it a pattern covers. Numbers are painted over
    // patterns.
    vec3 color(const Atlas::Spot& spot, const Coat& coat = {}, bool isOwn = true) const;
    float covered(const Atlas::Spot& spot, bool isOwn = true) const;
    vec2 decalPlace(const Face& face, int corner) const;
};

// Returns the texture of a tank with all parts that any tank can have, for what is painted on all tanks
// alike.
const Atlas& allPartsAtlas();
// Returns how bright a spot is because of its shape alone, from 0 to 1.
float formLight(const Atlas::Spot& spot);
