#pragma once
#include <glm/vec2.hpp>

// The place from which a battle's sounds are heard, on the ground plane.
struct SoundListener {
    virtual ~SoundListener() = default;
    virtual glm::dvec2 listenerPosition() const = 0;
    virtual glm::dvec2 listenerRight() const = 0;  // a vector of length 1
};
