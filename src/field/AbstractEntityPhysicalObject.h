#pragma once
#include "runtime/base/Physics.h"

// One moving body of the battle, which it creates and destroys: it must end before the physics world does. A
// positive angle turns to the left.
class AbstractEntityPhysicalObject {
public:
    static constexpr glm::dvec2 FORWARD_DIR{0, 1}, RIGHT_DIR{1, 0};

    explicit AbstractEntityPhysicalObject(PhysicsWorld& world) : _world(world), _body(*world.create(true)) {}
    AbstractEntityPhysicalObject(const AbstractEntityPhysicalObject&) = delete;
    AbstractEntityPhysicalObject& operator=(const AbstractEntityPhysicalObject&) = delete;
    virtual ~AbstractEntityPhysicalObject() { _world.destroy(&_body); }

    PhysicsBody& body() const { return _body; }
    glm::dvec2 position() const { return _body.position(); }
    double angle() const { return _body.angle(); }  // never wrapped
    glm::dvec2 getForwardDir() const;
    glm::dvec2 getRightDir() const;
    glm::dvec2 getWorldPoint(glm::dvec2 local) const;

    void ApplyLineAcceleration(double acceleration);
    // Asleep the body keeps its place through a step of the world; woken, it has its velocities back.
    void settingAwake(bool awake);
    // Moves the body as a step of the world would, but through everything. Forces stay.
    void fakeStep(double dt);

private:
    PhysicsWorld& _world;
    PhysicsBody& _body;
    glm::dvec2 _linearVelocity{0, 0};  // of before the sleep, as the next
    double _angularVelocity = 0;
};
