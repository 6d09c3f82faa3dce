#pragma once
#include "Atlas.h"
#include "Dice.h"
#include "runtime/base/Json.h"

// What one can hide behind: its look, and where one runs into it.
struct Cover {
    using Outline = std::vector<vec2>;  // forward, left
    Solid solid;
    std::vector<Outline> walls;
    const char* color = "#FFFFFF";  // of high walls; "#00FFFF" can be seen over, "#0000FF" shot over

    void wall(Solid::Extent x, Solid::Extent y) {
        walls.push_back({{x.low, y.low}, {x.high, y.low}, {x.high, y.high}, {x.low, y.high}});
    }
};

// A "kind" with its "size" in metres, the first number along its forward axis:
//   ruin, house, rock, terrace: [length, width, height];  bunker, tower, brine tower, crane: [radius, height]
//   wall: length;  barrier, sandbags: so many pieces;  container: so many high, with a "color"
// A plain one has no more faces than a battle can afford; `coverColor` paints on it what it lacks.
Cover makeCover(const Json& recipe, Dice& dice, bool plain = false);
vec3 coverColor(const Atlas::Spot& spot);

inline const Paint rock{rgb(0xA28A6C)};
bool isMasonry(const Paint& paint);
