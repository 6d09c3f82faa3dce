/*
 * Gives a tank its box-shaped body and turns stick and turret input into motion. In each frame,
 * applyJoystick() sets `_currLineAcc`, applyTurret() may reverse it and sets `_currAngAcc`, and
 * update() hands both to the body. The move state functions copy the body's pose and velocities
 * out and back in.
 */
#include "field/PlayerPhysicalObject.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "field/PlayerTurretObject.h"
#include "field/TankNumbers.h"
#include "field/UserCmd.h"
#include "runtime/base/Error.h"

namespace {

std::array<glm::dvec2, 4> box(double width, double length) {
    const double x = width / 2, y = length / 2;
    return {{{-x, -y}, {x, -y}, {x, y}, {-x, y}}};
}

}  // namespace

PlayerPhysicalObject::PlayerPhysicalObject(PhysicsWorld& world, double width, double length,
                                           const TankNumbers& numbers)
    : AbstractEntityPhysicalObject(world), _numbers(numbers), _bodyWidth(width), _bodyLength(length) {
    const auto outline = box(width, length);
    // Written as a negated test so that NaN sizes are rejected too.
    if (!(width > 0 && length > 0) || !body().add({.outline = {outline.begin(), outline.end()},
                                                   .friction = 0,
                                                   .restitution = 0.01,
                                                   .density = 1,
                                                   .tag = std::string(PLAY_DEF)}))
        throw Error("[PlayerPhysicalObject] the width and length of a tank must be above 0");
    body().setDamping(LINEAR_DAMPING);
    body().setSpinDamping(ANGULAR_DAMPING);
    body().setMass({.mass = 1, .inertia = 200});
}

std::array<glm::dvec2, 4> PlayerPhysicalObject::corners() const {
    auto corners = box(_bodyWidth, _bodyLength);
    // `right` is `forward` turned clockwise by a quarter: (0, 1) gives (1, 0).
    const glm::dvec2 centre = position(), forward = getForwardDir(), right{forward.y, -forward.x};
    for (glm::dvec2& corner : corners) corner = centre + right * corner.x + forward * corner.y;
    return corners;
}

// Splits the velocity into forward and sideways parts and shrinks only the latter. A ratio of 1
// removes all side slip, while 0.25 keeps three quarters of it.
void PlayerPhysicalObject::killOrthogonalVelocity(double ratio) {
    const glm::dvec2 velocity = body().velocity(), forward = getForwardDir(), right = getRightDir();
    body().setVelocity(forward * glm::dot(forward, velocity) +
                       right * ((1 - ratio) * glm::dot(right, velocity)));
}

void PlayerPhysicalObject::applyJoystick(double y) {
    _currLineAcc = y * _numbers.lineAccFactor;
    if (!_numbers.isN2OStartup()) return;
    const double surge = _numbers.N2OStartupLineAcc();
    // Going forward or standing still, the surge is a minimum; in reverse it is added. With a
    // surge of 5, 3 becomes 5, 8 stays 8 and -2 becomes 3.
    _currLineAcc = _currLineAcc >= 0 ? std::max(_currLineAcc, surge) : _currLineAcc + surge;
}

void PlayerPhysicalObject::applyTurret(const PlayerTurretObject& turret) {
    if (turret.isHeadReverse()) _currLineAcc = -_currLineAcc;
    const double ahead = turret.angDifferWithHead();
    // The hull turns towards the gun, and not at all once they are aligned.
    _currAngAcc = ahead > 0 ? _numbers.angAccFactor : ahead < 0 ? -_numbers.angAccFactor : 0;
    const bool turretRunsAway =
        _currAngAcc * turret.orgVel() > 0 && std::abs(_currAngAcc) < std::abs(turret.orgVel());
    // At the limit, a turret that turns the same way but faster than the hull sets the hull's
    // pace. Example: with a hull rate of 1 and a turret rate of 1.5, the hull turns at 1.5.
    if (std::abs(ahead) >= TURRET_LIMIT_RADIAN && turretRunsAway) _currAngAcc = turret.orgVel();
}

void PlayerPhysicalObject::update() {
    // A sleeping body needs no explicit wake-up: forces and velocities wake it.
    if (_currLineAcc == 0) {
        // Without drive the hull stops at once and doesn't turn, whatever applyTurret() chose.
        body().setVelocity({0, 0});
        body().setSpin(0);
        return;
    }
    if (!_numbers.scopeMode)
        _currLineAcc = std::copysign(std::max(std::abs(_currLineAcc), BASE_ACC), _currLineAcc);
    ApplyLineAcceleration(_currLineAcc);
    // Despite its name, `_currAngAcc` is used directly as the spin, which is why applyTurret() can
    // compare it with the turret's velocity.
    body().setSpin(_currAngAcc);
}

void PlayerPhysicalObject::storeMoveState(MoveState& state) const {
    state.pos = position();
    state.ang = angle();
    state.lineVel = body().velocity();
    state.angVel = body().spin();
}

void PlayerPhysicalObject::restoreMoveState(const MoveState& state) {
    body().setPose(state.pos, state.ang);
    body().setVelocity(state.lineVel);
    body().setSpin(state.angVel);
    // Steering values aren't part of a MoveState, so those from before the restore are cleared.
    _currLineAcc = _currAngAcc = 0;
}
