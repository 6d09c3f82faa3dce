#pragma once
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <random>

#include "engine/render/Space.h"

// Throws the same on every machine.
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

// From 0 to 1, always the same for a cell of a grid.
inline float chance(glm::ivec2 cell, uint32_t seed) {
    uint32_t h = uint32_t(cell.x) * 0x8DA6B343 ^ uint32_t(cell.y) * 0xD8163841 ^ seed * 0x9E3779B9;
    h = (h ^ h >> 15) * 0x2C1B3C6D;
    h = (h ^ h >> 12) * 0x297A2D39;
    return float((h ^ h >> 15) >> 8) / 16777216.f;
}
