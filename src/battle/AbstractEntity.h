#pragma once
#include <cstdint>
#include <glm/vec2.hpp>

class GameplayWorld;

// Base class of everything on the field besides tanks. It has no physics body: the server decides who touches
// it.
class AbstractEntity {
public:
    AbstractEntity(GameplayWorld& world, uint32_t id, glm::dvec2 position)
        : world(world), id(id), position(position) {}
    AbstractEntity(const AbstractEntity&) = delete;
    virtual ~AbstractEntity() = default;

    GameplayWorld& world;
    const uint32_t id;
    const glm::dvec2 position;

    virtual void updateAI(double /*dt*/) {}  // called in each step of the local timeline
    virtual void updateDisplay(double /*dt*/) {}
};
