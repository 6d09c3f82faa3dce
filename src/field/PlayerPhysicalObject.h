#pragma once
#include <array>
#include <numbers>

#include "field/AbstractEntityPhysicalObject.h"

struct MoveState;
class PlayerTurretObject;
class TankNumbers;

// A tank's hull: a box driven by the joystick's y. While driving, the hull turns toward the turret's
// direction.
class PlayerPhysicalObject : public AbstractEntityPhysicalObject {
public:
    static constexpr const char* PLAY_DEF = "Player";  // the tag of its fixture
    static constexpr double LINEAR_DAMPING = 1.25, ANGULAR_DAMPING = 1;
    static constexpr double TURRET_LIMIT_RADIAN = std::numbers::pi / 24, BASE_ACC = 2;

    // Throws for a box without an area.
    PlayerPhysicalObject(PhysicsWorld& world, double width, double length, const TankNumbers& numbers);

    double bodyWidth() const { return _bodyWidth; }
    double bodyLength() const { return _bodyLength; }
    std::array<glm::dvec2, 4> corners() const;  // in world coordinates
    double currLineAcc() const { return _currLineAcc; }

    void killOrthogonalVelocity(double ratio = 0.9);
    void applyJoystick(double y);  // the joystick's value divided by 30
    void applyTurret(const PlayerTurretObject& turret);
    void update();
    void storeMoveState(MoveState& state) const;
    void restoreMoveState(const MoveState& state);

private:
    const TankNumbers& _numbers;
    double _bodyWidth, _bodyLength;
    double _currLineAcc = 0;
    double _currAngAcc = 0;  // a turning rate, despite the name
};
