/*
 * Converts directions and points from the body's axes to the world's, and moves the body when the
 * physics world doesn't. fakeStep() applies forces, damping and limits before it sets the pose, so
 * the limits hold for the movement really made.
 */
#include "field/AbstractEntityPhysicalObject.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <numbers>

#include "shell/QXUtility.h"

glm::dvec2 AbstractEntityPhysicalObject::getForwardDir() const {
    return QXUtility::rotatePoint(FORWARD_DIR, angle());
}

glm::dvec2 AbstractEntityPhysicalObject::getRightDir() const {
    return QXUtility::rotatePoint(RIGHT_DIR, angle());
}

glm::dvec2 AbstractEntityPhysicalObject::getWorldPoint(glm::dvec2 local) const {
    return position() + QXUtility::rotatePoint(local, angle());
}

void AbstractEntityPhysicalObject::ApplyLineAcceleration(double acceleration) {
    // The mass cancels out, so heavy and light bodies gain speed alike.
    _body.addForce(getForwardDir() * (acceleration * _body.mass().mass), position());
}

void AbstractEntityPhysicalObject::settingAwake(bool awake) {
    if (!awake) {
        _linearVelocity = _body.velocity();
        _angularVelocity = _body.spin();
    }
    _body.setAwake(awake);
    if (awake) {
        _body.setVelocity(_body.velocity() + _linearVelocity);
        _body.setSpin(_body.spin() + _angularVelocity);
    }
}

void AbstractEntityPhysicalObject::fakeStep(double dt) {
    // These are also the physics world's limits for how far a body moves (world units) and turns (radians) in
    // one step.
    constexpr double MaxTranslation = 2, MaxRotation = std::numbers::pi / 2;
    if (dt < 0.001 || !_body.awake()) return;
    const PhysicsMass mass = _body.mass();
    glm::dvec2 velocity = _body.velocity() + _body.force() * (dt / mass.mass);
    double spin = _body.spin() + _body.torque() * dt / mass.inertia;
    // Clamped at 0, so that strong damping stops the body instead of reversing it: 30 over 0.05
    // seconds gives 1 - 1.5, which becomes 0.
    velocity *= std::clamp(1 - dt * _body.damping(), 0.0, 1.0);
    spin *= std::clamp(1 - dt * _body.spinDamping(), 0.0, 1.0);
    // At a speed of 100 and a step of 0.05 the way is 5, so the speed falls to 40 and the way to
    // 2.
    if (const double way = glm::length(velocity) * dt; way > MaxTranslation) velocity *= MaxTranslation / way;
    spin = std::clamp(spin, -MaxRotation / dt, MaxRotation / dt);
    _body.setVelocity(velocity);
    _body.setSpin(spin);
    _body.setPose(position() + velocity * dt, angle() + spin * dt);
}
