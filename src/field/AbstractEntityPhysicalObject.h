#pragma once
#include "runtime/base/Physics.h"

// Owns a moving body of the battle. Must be destroyed before the physics world. Positive angles are
// counter-clockwise.
class AbstractEntityPhysicalObject {
public:
    static constexpr glm::dvec2 FORWARD_DIR{0, 1}, RIGHT_DIR{1, 0};

    explicit AbstractEntityPhysicalObject(PhysicsWorld& world) : _world(world), _body(*world.create(true)) {}
    AbstractEntityPhysicalObject(const AbstractEntityPhysicalObject&) = delete;
    AbstractEntityPhysicalObject& operator=(const AbstractEntityPhysicalObject&) = delete;
    virtual ~AbstractEntityPhysicalObject() { _world.destroy(&_body); }

    PhysicsBody& body() const { return _body; }
    glm::dvec2 position() const { return _body.position(); }
    double angle() const { return _body.angle(); }  // radians, never wrapped
    glm::dvec2 getForwardDir() const;
    glm::dvec2 getRightDir() const;
    glm::dvec2 getWorldPoint(glm::dvec2 local) const;

    void ApplyLineAcceleration(double acceleration);
    // A sleeping body stays in place when the physics world steps. Waking it restores its velocities.
    void settingAwake(bool awake);
    // Moves the body like a step of the physics world, but without collisions. Its forces aren't cleared.
    void fakeStep(double dt);

private:
    PhysicsWorld& _world;
    PhysicsBody& _body;
    // The velocities before the body went to sleep.
    glm::dvec2 _linearVelocity{0, 0};
    double _angularVelocity = 0;
};
