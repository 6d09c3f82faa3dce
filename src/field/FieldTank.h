#pragma once
#include <string_view>

#include "field/PlayerPhysicalObject.h"
#include "field/PlayerTurretObject.h"
#include "field/UserCmd.h"

struct TankInfo;

constexpr int32_t FRAMES_PER_SECOND = 15;
constexpr double FRAME_SECONDS = 1.0 / FRAMES_PER_SECOND;

// A tank as the field knows it, the same for client and server. One frame of driving is:
//
//     tank.hull.killOrthogonalVelocity();
//     tank.steer(x, y);
//     physics.step(FRAME_SECONDS);  physics.clearForces();
//     tank.settle();
class FieldTank {
public:
    static constexpr int32_t MAX_STICK_X = 2000, MAX_STICK_Y = 30;
    static constexpr double STICK_UNIT = 30;  // the stick at this value gives a tank its plain rates
    static constexpr double FIRE_DISTANCE = 1000, FIRE_CORRECT_OFFSET = 10;

    // `pivot` is how far the turret sits before the hull's centre. The body starts inactive. The numbers are
    // not read here, and must live as long as the tank.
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
    // What aiming asks; the tank's owner keeps them true.
    bool alive = true, active = false;
    std::string_view bush;  // the id of the bush that it stands in

    bool isSameTeam(const FieldTank& other) const;  // true of itself; only teams 1 to 4 have mates

    void steer(int32_t x, int32_t y, double dt = FRAME_SECONDS);
    void settle();  // takes the hull's turn out of the turret, so that the gun keeps its direction

    MoveState moveState() const;
    void restoreMoveState(const MoveState& state);
    bool agreesWith(const MoveState& state) const;  // within a quarter of a unit and 3 degrees

    double aimAngle() const { return hull.angle() + turret.angle(); }
    glm::dvec2 getAngForwardDir(double angle) const;
    glm::dvec2 getTurretForwardDir() const { return getAngForwardDir(turret.angle()); }
    glm::dvec2 getTurretRightDir() const;
    glm::dvec2 getFireStartPoint() const { return hull.getWorldPoint({0, pivot}); }
    glm::dvec2 getFireStartPointWithOffset(double offset = FIRE_CORRECT_OFFSET) const;
    glm::dvec2 getFireEndPoint() const { return getFireStartPointWithOffset(FIRE_DISTANCE); }

private:
    double _bottomAngle = 0;  // the hull's, before this frame's steering
};
