#pragma once
#include <limits>

#include "battle/BattleDisplay.h"

class GameplayCasement;

// The battle's camera, behind the local tank's turret or, for the scope, inside it. It is farther back at
// high speed, and closer in front of a wall. Updated by the local tank's PlayerDisplayObject.
class PlayerFollowCameraController : public BattleCamera, public Tracked {
public:
    static constexpr double SPEED_SENSITIVE_PARAM = 6, DIS_SMOOTH_FACTOR = 6, MAX_DISTANCE_CHANGE_SPEED = 8,
                            Y_AXIS_VALUE = -0.2, LOOKAT_OFFSET_PARAM = 20, LOOKAT_OFFSET_Y = 4,
                            OBSTRUCT_COOL_DOWN_SECS = 0.6;
    static constexpr int SKIP_CAMERA_OBSTRUCT_FRAME = 3, SHAKE_TIMES = 6;

    explicit PlayerFollowCameraController(GameplayWorld& world) : _world(world) {}
    ~PlayerFollowCameraController() override;

    void setFollowedEntity(battle::Player* tank) override;
    void update(double dt);
    void reset() override;
    vec3 targetDirection() const override { return _targetDirection; }
    void setCameraShake(Shake kind, std::optional<vec3> vector = {}) override;

    double fov() const;
    void setFov(double radians);  // zooms the scope, within its limits
    double fovRatio() const override;

    // Dragging doesn't turn the view itself: it sets the angle by which the joystick then turns the turret.
    void lockYaw(bool locked);  // locked while a finger is down; afterwards, yaw() decreases to 0
    void turnBy(double angle);
    double yaw() const override { return _yaw; }
    void reduceYaw(double angle) override;
    void clearYaw() override { _yaw = _destYaw = 0; }
    bool isHorizontalLocked() const override { return _isHorizontalLocked; }

private:
    struct View {
        dvec3 position, lookAt, up{0, 1, 0};
    };
    struct Jolt {  // the amplitude rises to 3 and falls back, one step per tick
        int steps = SHAKE_TIMES + 1;
        bool isOn() const { return steps <= SHAKE_TIMES; }
        int amplitude() const { return std::min(steps, SHAKE_TIMES - steps); }
    };
    void setYaw(double yaw);
    void updateYaw(double dt);
    double updateDistance(double speedFactor, double dt);
    View normalView(const mat4& turret, double distance);
    View scopeView(const mat4& turret) const;
    void addShakes(View& view, double speedFactor);

    GameplayWorld& _world;
    battle::Player* _tank = nullptr;
    Ref<GameplayCasement> _casement;

    double _distance = 0;
    dvec3 _targetDirection{0};
    int _untilWallTest = 0;  // number of updates until the next wall test
    double _holdSecs = 0, _holdDistance = std::numeric_limits<double>::max();

    Jolt _fireShake, _hitShake;
    dvec3 _hitVector{0};
    std::optional<size_t> _bomberFrame;
    double _bomberFactor = 1;

    double _yaw = 0, _yawVel = 0, _destYaw = 0;
    bool _isHorizontalLocked = false, _inScope = false;
};
