#pragma once
#include "runtime/base/Physics.h"

// Calls `play` with the sound of each tank collision, until this object is destroyed.
class ContactListener {
public:
    // Slower collisions are silent. For a tank and a wall (PW), the limit is a share of the tank's top speed;
    // for two tanks (PP), it is a share of the sum of their top speeds.
    static constexpr double EFFECT_RATIO_PW = 0.3, EFFECT_RATIO_PP = 0.25;
    // Called while the physics world calculates a step. The volume is above 0 and may exceed 1.
    using Play = std::function<void(const char* sound, glm::dvec2 position, double volume)>;

    ContactListener(PhysicsWorld& world, Play play);
    ContactListener(const ContactListener&) = delete;
    ContactListener& operator=(const ContactListener&) = delete;
    ~ContactListener() { _world.onContactBegin = nullptr; }

private:
    void beginContact(const PhysicsContact& contact) const;

    PhysicsWorld& _world;
    Play _play;
};
