#pragma once
#include <vector>

#include "DetailTexture.h"
#include "runtime/base/Json.h"

// The colours of a map's ground: grass, and over it the recipe's "strokes" in their order. Each is a "line"
// of places with a "width" and a "kind": road, gravel, quarry, furrows, salt, ford, water, paving or setts,
// and what lies on these: rails, white and yellow paint on paving, and old tracks. Places are in the recipe's
// coordinates, and each stroke is repeated for the other team.
class Ground {
public:
    Ground(const Json& strokes, vec2 sun);  // `sun` is the direction to the sun

    // Returns the colour of a place. The alpha is the kind of ground, see DetailTexture.h. `trodden` is how
    // worn the grass is, from 0 to 1.
    vec4 color(vec2 at, float trodden = 1) const;
    Paving paving() const;
    float mirror(vec2 at) const;  // how much of the sky the ground reflects
    // Returns how far a place is behind the middle of a puddle, from -1 to 1, for a player who looks from the
    // nearer end of the map towards its middle.
    float beyond(vec2 at) const;
    float calm(vec2 at) const;   // 1 in the middle of open ground, where the teams fight
    float inSun(vec2 at) const;  // 0 in the shadows of distant trees
    bool isGrass(vec2 at) const;
    bool isGreen(vec2 at) const;
    bool isRim(vec2 at) const;                     // on grass, less than a metre from another kind of ground
    static bool isHedge(vec2 at);                  // between the fields around the map
    bool isWayside(vec2 at) const;                 // within two metres of a road or of paving
    float toWater(vec2 at) const;                  // distance to the nearest ford, negative inside
    std::vector<std::vector<vec2>> deeps() const;  // outlines of deep water, which no tank can cross

private:
    enum class Kind {
        Road,
        Gravel,
        Quarry,
        Furrows,
        Salt,
        Ford,
        Water,
        Paving,
        Setts,
        Rails,  // this and the following kinds are painted on top of the others
        White,
        Yellow,
        Tracks
    };
    struct Stroke {
        Kind kind;
        float half;  // half the width
        std::vector<vec2> line;
        vec2 low{INFINITY}, high{-INFINITY};  // bounds of the area that the stroke can change
    };
    struct Place {
        float out = INFINITY;      // distance from the stroke's edge, negative inside
        float off = 0, along = 0;  // distance from the stroke's line, and position along it
        vec2 aside{0};             // direction away from the line
    };
    struct Round {
        vec2 middle;
        float radius;
    };
    struct Coat;
    float driven(vec2 at) const;
    float relief(vec2 at, float tracks) const;
    static Place place(const Stroke& stroke, vec2 at);

    std::vector<Stroke> _strokes;
    std::vector<Round> _craters;
    const vec2 _sun;
};
