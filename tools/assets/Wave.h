#pragma once
#include <cmath>
#include <numbers>
#include <vector>

// A sound in the making, and what shapes it.
using Wave = std::vector<float>;
constexpr int Rate = 44100;
constexpr double Turn = 2 * std::numbers::pi;

// Two poles, so that a falling cut-off is heard as a sound that moves away.
struct LowPass {
    double first = 0, second = 0;
    double operator()(double in, double hz) {
        const double share = 1 - std::exp(-Turn * hz / Rate);
        first += (in - first) * share;
        return second += (first - second) * share;
    }
};
