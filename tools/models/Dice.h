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
