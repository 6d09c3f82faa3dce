#pragma once
#include "runtime/base/Physics.h"

// Reports the sounds of colliding tanks during its lifetime.
class ContactListener {
public:
    // The lowest speeds of an audible impact, as shares of the top speed (for two tanks, of their sum).
    static constexpr double EFFECT_RATIO_PW = 0.3, EFFECT_RATIO_PP = 0.25;
    // Called inside the step of the physics. The volume is above 0 and may exceed 1.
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
