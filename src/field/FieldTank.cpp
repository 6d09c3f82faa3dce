/*
 * Steers one tank for a frame and ties its hull and turret together. steer() sets the motion
 * before the physics step, and compensateHullTurn() corrects the turret after it, with
 * `_bottomAngle` carrying the hull's old angle between the two. The direction getters build on the
 * hull's angle plus an angle relative to the hull.
 */
#include "field/FieldTank.h"

#include <glm/geometric.hpp>

#include "field/TankInfo.h"
#include "shell/QXUtility.h"

FieldTank::FieldTank(PhysicsWorld& world, int32_t id, uint32_t team, const TankInfo& info, double pivot,
                     const TankNumbers& numbers)
    : id(id),
      team(team),
      pivot(pivot),
      numbers(numbers),
      hull(world, info.tankBodyWidth, info.tankBodyLength, numbers),
      turret(numbers) {
    // of() casts this pointer straight back to FieldTank*, so the tag must hold exactly that type,
    // not a derived tank's address.
    hull.body().tag = static_cast<void*>(this);
    hull.body().setActive(false);
}

FieldTank* FieldTank::of(const PhysicsFixture& fixture) {
    // A bush's body has a pointer as its tag too, so the fixture's tag decides whether this is a tank.
    const auto* kind = std::get_if<std::string>(&fixture.tag);
    if (!kind || *kind != PlayerPhysicalObject::PLAY_DEF) return nullptr;
    return static_cast<FieldTank*>(std::get<void*>(fixture.body.tag));
}

bool FieldTank::isSameTeam(const FieldTank& other) const {
    // Tanks of team 0, or of a team above 4, are enemies of each other even if their numbers
    // match.
    return id == other.id || (team == other.team && team >= 1 && team <= 4);
}

void FieldTank::steer(int32_t x, int32_t y, double dt) {
    _bottomAngle = hull.angle();
    turret.applyJoysick(x / STICK_UNIT);
    turret.step(dt);
    // The order matters: applyJoystick() overwrites the hull's acceleration, applyTurret() may
    // reverse it and needs the turret already stepped, and update() applies the result.
    hull.applyJoystick(y / STICK_UNIT);
    hull.applyTurret(turret);
    hull.update();
}

void FieldTank::compensateHullTurn() {
    const double before = turret.angDifferWithHead();
    turret.setAngle(turret.angle() - (hull.angle() - _bottomAngle));
    // The product is negative only if the hull turned past the gun. Example: with a difference of
    // 0.1 and a hull turn of 0.15, the difference becomes -0.05, so the hull is set back to a turn
    // of 0.1 and the turret is aligned with it.
    const bool hullOvershot = before * turret.angDifferWithHead() < 0;
    if (!hullOvershot) return;
    hull.body().setPose(hull.position(), _bottomAngle + before);
    turret.setAngEqualToHeadAng();
}

MoveState FieldTank::moveState() const {
    MoveState state;
    hull.storeMoveState(state);
    turret.storeMoveState(state);
    return state;
}

void FieldTank::restoreMoveState(const MoveState& state) {
    hull.restoreMoveState(state);
    turret.restoreMoveState(state);
}

bool FieldTank::agreesWith(const MoveState& state) const {
    constexpr double Distance = 0.25, Angle = std::numbers::pi / 60;
    return glm::distance(hull.position(), state.pos) <= Distance &&
           std::abs(hull.angle() - state.ang) <= Angle &&
           QXUtility::radianDifference(turret.angle(), state.turretAng) <= Angle;
}

glm::dvec2 FieldTank::getAngForwardDir(double angle) const {
    return QXUtility::rotatePoint(hull.FORWARD_DIR, hull.angle() + angle);
}

glm::dvec2 FieldTank::getTurretRightDir() const { return QXUtility::rotatePoint(hull.RIGHT_DIR, aimAngle()); }

glm::dvec2 FieldTank::getFireStartPointWithOffset(double offset) const {
    return getFireStartPoint() + getTurretForwardDir() * offset;
}
