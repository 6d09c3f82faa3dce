#pragma once
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <random>

#include "engine/render/Space.h"

// A random generator that gives the same numbers on every machine.
class Dice {
public:
    explicit Dice(uint32_t seed) : _engine(seed) {}
    float operator()(float from = 0, float to = 1) {
        return from + (to - from) * (_engine() >> 8) / 16777216.f;
    }
    vec3 direction() {
        const float z = (*this)(-1, 1), turn = (*this)(0, glm::two_pi<float>()), r = std::sqrt(1 - z * z);
        return {r * std::cos(turn), r * std::sin(turn), z};
    }

private:
    std::mt19937 _engine;
};

// Hashes bits to a number from 0 to 1.
inline float chanceOf(uint32_t bits) {
    bits = (bits ^ bits >> 15) * 0x2C1B3C6D;
    bits = (bits ^ bits >> 12) * 0x297A2D39;
    return float((bits ^ bits >> 15) >> 8) / 16777216.f;
}
// Returns a random number from 0 to 1 that is always the same for a cell of a grid.
inline float chance(int x, int y, int z = 0, uint32_t seed = 0) {
    return chanceOf(uint32_t(x) * 0x8DA6B343 ^ uint32_t(y) * 0xD8163841 ^ uint32_t(z) * 0xCB1AB31F ^
                    seed * 0x9E3779B9);
}
