#pragma once
#include <optional>

struct MoveState;
class TankNumbers;

// A tank's turret: an angle relative to the hull, changed by the joystick's x.
class PlayerTurretObject {
public:
    static constexpr double ANGULAR_DAMPING = 1, BASE_VEL = 0.1;

    explicit PlayerTurretObject(const TankNumbers& numbers) : _numbers(numbers) {}

    double angle() const { return _angle; }  // from 0 up to 2 pi
    void setAngle(double angle);
    double vel() const { return _vel; }
    double orgVel() const { return _orgVel; }    // before this frame's damping
    double headAng() const { return _headAng; }  // 0 or pi: which end of the hull counts as its front
    bool isHeadReverse() const { return _headAng != 0; }
    double angDifferWithHead() const;
    void setAngEqualToHeadAng(double offset = 0) { setAngle(_headAng + offset); }

    void savePreMoveState() { _preAngle = _angle; }
    double displayAngle(double interpolation) const;  // for the 3D scene, where angles have the opposite sign

    void applyJoysick(double x);  // the joystick's value divided by 30
    void step(double dt);
    void storeMoveState(MoveState& state) const;
    void restoreMoveState(const MoveState& state);

    // `control` is the value for applyJoysick() that turns the turret by `yaw` (radians) in one frame, or as
    // far as possible. `ang` is the angle by which the turret then turns.
    struct Control {
        double control, ang;
    };
    std::optional<Control> getControlValueFrom(double yaw) const;

private:
    void chooseHead();

    const TankNumbers& _numbers;
    double _vel = 0, _orgVel = 0, _angle = 0, _preAngle = 0, _headAng = 0;
};
