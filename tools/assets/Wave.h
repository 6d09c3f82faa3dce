#pragma once
#include <cmath>
#include <numbers>
#include <vector>

// The samples of a sound, and what is needed to shape them.
using Wave = std::vector<float>;
constexpr int Rate = 44100;
constexpr double TwoPi = 2 * std::numbers::pi;

// A low-pass filter with two poles, which removes the tones above `hz`. If `hz` falls, the source of the
// sound seems to move away.
struct LowPass {
    double first = 0, second = 0;
    double operator()(double in, double hz) {
        const double share = 1 - std::exp(-TwoPi * hz / Rate);
        first += (in - first) * share;
        return second += (first - second) * share;
    }
};
