#pragma once
#include <glm/vec2.hpp>

// From where the sounds of a battle are heard, on the ground's plane.
struct SoundListener {
    virtual ~SoundListener() = default;
    virtual glm::dvec2 listenerPosition() const = 0;
    virtual glm::dvec2 listenerRight() const = 0;  // of unit length
};
