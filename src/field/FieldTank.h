#pragma once
#include <string_view>

#include "field/PlayerPhysicalObject.h"
#include "field/PlayerTurretObject.h"
#include "field/UserCmd.h"

struct TankInfo;

constexpr int32_t FRAMES_PER_SECOND = 15;
constexpr double FRAME_SECONDS = 1.0 / FRAMES_PER_SECOND;

// The part of a tank that client and battle server share. One frame of driving is:
//
//     tank.hull.killOrthogonalVelocity();
//     tank.steer(x, y);
//     physics.step(FRAME_SECONDS);  physics.clearForces();
//     tank.compensateHullTurn();
class FieldTank {
public:
    static constexpr int32_t MAX_STICK_X = 2000, MAX_STICK_Y = 30;
    static constexpr double STICK_UNIT = 30;  // the stick value at which a tank moves at its normal rates
    static constexpr double FIRE_DISTANCE = 1000, FIRE_CORRECT_OFFSET = 10;

    // `pivot` is the turret's distance in front of the hull's centre. The body starts inactive. `numbers`
    // isn't read by the constructor, but must outlive the tank.
    FieldTank(PhysicsWorld& world, int32_t id, uint32_t team, const TankInfo& info, double pivot,
              const TankNumbers& numbers);
    virtual ~FieldTank() = default;

    static FieldTank* of(const PhysicsFixture& fixture);  // null for a wall or a bush

    const int32_t id;
    const uint32_t team;
    const double pivot;
    const TankNumbers& numbers;
    PlayerPhysicalObject hull;
    PlayerTurretObject turret;
    // Read by Aiming. The code that owns the tank must keep these fields up to date.
    bool alive = true, active = false;
    std::string_view bush;  // the id of the bush in which the tank stands

    bool isSameTeam(const FieldTank& other) const;  // also true for the tank itself

    void steer(int32_t x, int32_t y, double dt = FRAME_SECONDS);
    // Turns the turret back by the hull's turn, so that the gun keeps its direction.
    void compensateHullTurn();

    MoveState moveState() const;
    void restoreMoveState(const MoveState& state);
    bool agreesWith(const MoveState& state) const;  // within 0.25 units and 3 degrees

    double aimAngle() const { return hull.angle() + turret.angle(); }
    glm::dvec2 getAngForwardDir(double angle) const;
    glm::dvec2 getTurretForwardDir() const { return getAngForwardDir(turret.angle()); }
    glm::dvec2 getTurretRightDir() const;
    glm::dvec2 getFireStartPoint() const { return hull.getWorldPoint({0, pivot}); }
    glm::dvec2 getFireStartPointWithOffset(double offset = FIRE_CORRECT_OFFSET) const;
    glm::dvec2 getFireEndPoint() const { return getFireStartPointWithOffset(FIRE_DISTANCE); }

private:
    double _bottomAngle = 0;  // the hull's angle before this frame's steering
};
