#pragma once
#include "Atlas.h"
#include "Dice.h"
#include "runtime/base/Json.h"

// Something to hide behind: its model, and the walls that stop tanks.
struct Cover {
    using Outline = std::vector<vec2>;  // points as (forward, left)
    Solid solid;
    std::vector<Outline> walls;
    // Kind of walls: "#FFFFFF" is high, "#00FFFF" normal and "#0000FF" low. Shells pass only over low walls.
    const char* color = "#FFFFFF";

    void wall(Solid::Extent x, Solid::Extent y) {
        walls.push_back({{x.low, y.low}, {x.high, y.low}, {x.high, y.high}, {x.low, y.high}});
    }
};

// The recipe contains a "kind" and its "size" in metres, the first number along its forward axis:
//   ruin, house, rock, terrace: [length, width, height];  bunker, tower, brine tower, crane: [radius, height]
//   wall: length;  barrier, sandbags: number of pieces;  container: number on top of each other, and a
//   "color"
// If `plain`, the model has few enough faces for a battle; coverColor() paints the details that it lacks.
Cover makeCover(const Json& recipe, Dice& dice, bool plain = false);
vec3 coverColor(const Atlas::Spot& spot);

inline const Paint rock{rgb(0xA28A6C)};
bool isMasonry(const Paint& paint);
