#pragma once
#include "Dice.h"
#include "Solid.h"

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

// Four walls of upright pieces, broken off at different heights, some with windows.
Cover ruin(float width, float depth, float height, Dice& dice);
Cover container(bool teal, int stack);
Cover barrier(int pieces, Dice& dice);
Cover sandbags(int length, Dice& dice);
