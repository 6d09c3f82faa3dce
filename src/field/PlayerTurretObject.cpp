/*
 * Turns a tank's turret relative to its hull. applyJoysick() sets the speed straight from the
 * stick; step() then damps it, advances the wrapped angle and picks which end of the hull counts
 * as the front. getControlValueFrom() runs the same arithmetic backwards to find the stick value
 * for a wanted turn, so a change to the speed or damping formula has to be made in both places.
 */
#include "field/PlayerTurretObject.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "field/FieldTank.h"
#include "field/TankNumbers.h"
#include "shell/QXUtility.h"

namespace {

constexpr double Pi = std::numbers::pi;

// The clamp makes a step longer than one second stop the turret instead of reversing it.
double leftByDamping(double dt) { return std::clamp(1 - dt * PlayerTurretObject::ANGULAR_DAMPING, 0.0, 1.0); }

}  // namespace

void PlayerTurretObject::setAngle(double angle) { _angle = QXUtility::wrapRadianTo2PI(angle); }

double PlayerTurretObject::angDifferWithHead() const {
    return QXUtility::wrapRadianToPNPI(_angle - _headAng);
}

double PlayerTurretObject::displayAngle(double interpolation) const {
    return -QXUtility::lerpRadian(_angle, _preAngle, interpolation);
}

void PlayerTurretObject::applyJoysick(double x) {
    _vel = x * _numbers.turretAccFactor;
    if (_vel != 0 && !_numbers.scopeMode) _vel = std::copysign(std::max(std::abs(_vel), BASE_VEL), _vel);
}

void PlayerTurretObject::step(double dt) {
    _orgVel = _vel;
    _vel *= leftByDamping(dt);
    setAngle(_angle + _vel * dt);
    chooseHead();
}

// The comparisons are strict, so exactly a quarter turn to either side still keeps the front at 0.
void PlayerTurretObject::chooseHead() { _headAng = _angle > Pi / 2 && _angle < 3 * Pi / 2 ? Pi : 0; }

void PlayerTurretObject::storeMoveState(MoveState& state) const {
    state.turretAng = _angle;
    state.turretVel = _vel;
}

void PlayerTurretObject::restoreMoveState(const MoveState& state) {
    setAngle(state.turretAng);
    // Without this, displayAngle() would interpolate from the angle before the restore.
    _preAngle = _angle;
    _vel = _orgVel = state.turretVel;
    chooseHead();
}

std::optional<PlayerTurretObject::Control> PlayerTurretObject::getControlValueFrom(double yaw) const {
    if (yaw == 0 || std::isnan(yaw)) return std::nullopt;
    constexpr double Limit = FieldTank::MAX_STICK_X / FieldTank::STICK_UNIT;
    const double left = leftByDamping(FRAME_SECONDS);
    const double wanted = yaw / FRAME_SECONDS / left / _numbers.turretAccFactor;
    if (wanted == 0) return Control{0, yaw};
    const double control = std::clamp(wanted, -Limit, Limit);
    return Control{control, control * _numbers.turretAccFactor * left * FRAME_SECONDS};
}
