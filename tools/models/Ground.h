#pragma once
#include <vector>

#include "CloseUp.h"
#include "runtime/base/Json.h"

// The colours of a map's ground: grass, and over it in their order the recipe's "strokes", each a "line" of
// places with a "width" and a "kind": road, gravel, quarry, furrows, salt, ford, water, paving or setts, and
// what lies on them: rails, white and yellow paint on paving, and tracks of those who were here before.
// Places are the recipe's, and each stroke lies there for both teams.
class Ground {
public:
    Ground(const Json& strokes, vec2 sun);  // and the way to the sun

    // What covers it is in the alpha (CloseUp.h). It is trodden from 0, where the grass is whole, to 1.
    vec4 color(vec2 at, float trodden = 1) const;
    Paving paving() const;
    float mirror(vec2 at) const;  // how much of the sky one sees in it
    // How far beyond a puddle's middle, from -1 to 1, for whoever looks from his end of the map.
    float beyond(vec2 at) const;
    float calm(vec2 at) const;   // 1 in the middle of open ground, where people fight
    float inSun(vec2 at) const;  // 0 where what stands far off keeps the low sun away
    bool isGrass(vec2 at) const;
    bool isGreen(vec2 at) const;
    bool isRim(vec2 at) const;                     // of what is green, a step from something else
    static bool isHedge(vec2 at);                  // between the fields round the map
    bool isWayside(vec2 at) const;                 // within two metres of what people have laid out
    float toWater(vec2 at) const;                  // below 0 in it, and in a ford
    std::vector<std::vector<vec2>> deeps() const;  // outlines of the water that no tank crosses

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
        Rails,  // from here on, what lies on all this
        White,
        Yellow,
        Tracks
    };
    struct Stroke {
        Kind kind;
        float half;  // of its width
        std::vector<vec2> line;
        vec2 low{INFINITY}, high{-INFINITY};  // of all that it can colour
    };
    struct Place {
        float out = INFINITY;      // of the stroke's edge
        float off = 0, along = 0;  // its line
        vec2 aside{0};             // the way from it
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
