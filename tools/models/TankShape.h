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
    TankShape(const TankShape&) = delete;  // a copy's faces would point to the original's `paint`

    const Paint paint, badgePaint;  // `badgePaint` is for the plates with the decal
    const std::string number;
    const float turret;  // size of the turret
    const bool wreck;
    Solid body, upper;  // `upper` turns on `body`

    using Coat = std::function<vec3(const Atlas::Spot&)>;
    Coat scheme;                      // colours of the tank's own camouflage; empty if it has none
    std::optional<Camouflage> motif;  // the camouflage pattern in which these colours are painted
    // color() returns the colour of a spot without any light. covered() returns how much a pattern hides this
    // colour, from 0 to 1. The number that is painted on the tank remains visible.
    vec3 color(const Atlas::Spot& spot, const Coat& coat = {}, bool isOwn = true) const;
    float covered(const Atlas::Spot& spot, bool isOwn = true) const;
    vec2 decalPlace(const Face& face, int corner) const;
};

// Returns the texture layout of a tank with every part that a tank can have. Patterns that fit all tanks are
// painted with it.
const Atlas& allPartsAtlas();
// Returns how bright a spot is, whatever its colour, from 0 to 1.
float formLight(const Atlas::Spot& spot);
