/*
 * Computes the camera's pose from the turret's matrix. An update handles a change of scope mode
 * first, then advances the drag yaw and the distance, builds the normal or the scope view, and
 * adds the shakes last, so that they never feed back into the stored distance. Without a followed
 * tank, update() does nothing.
 */
#include "battle/display/PlayerFollowCameraController.h"

#include <numbers>

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/display/GameplayCasement.h"
#include "battle/display/SpecialEffectManager.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Scene.h"
#include "field/MapPhysicalObject.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"

using Follow = PlayerFollowCameraController;

namespace {

constexpr double DefaultFov = std::numbers::pi / 6, ResetSecs = 1;
constexpr int ShakeTickMs = 17;
// Strength of the shaking after a bomb, one value per frame.
constexpr double BomberCurve[]{1.5, 3, 1.5, 0, 0.2, 0.4, 0.6, 0.4, 0.2, 0};

double baseDistance(const battle::Player& tank) { return 16 + tank.hull.bodyLength(); }

}  // namespace

Follow::~PlayerFollowCameraController() { setFollowedEntity(nullptr); }

void Follow::setFollowedEntity(battle::Player* tank) {
    _tank = tank;
    // A casement that is already disposed must not be removed a second time.
    if (const auto old = std::exchange(_casement, nullptr); old && !old->disposed())
        old->removeFromParent(true);
    if (!tank) return;
    reset();
    if (const auto hud = _world.hud().view())
        (_casement = make<GameplayCasement>(*this))->addToParent(hud.get());
}

// Starts at the distance for full speed, so the camera glides closer to a standing tank. The
// maximum as hold distance means that no wall is remembered.
void Follow::reset() {
    if (_tank) _distance = baseDistance(*_tank) + SPEED_SENSITIVE_PARAM;
    _holdSecs = 0;
    _holdDistance = std::numeric_limits<double>::max();
}

void Follow::update(double dt) {
    if (!_tank) return;
    if (const bool inScope = _tank->scopeMode(); std::exchange(_inScope, inScope) != inScope) {
        _world.camera()->setFieldOfView(inScope ? Configuration::SCOPE_FOV : Configuration::BATTLE_FOV);
        // Makes the fog thicker in the scope. Distant objects look near there, and the usual fog wouldn't
        // separate the target from its background.
        constexpr double Thicker = 5;
        PropertySet& scene = _world.scene().properties;
        // Must run only when the mode changes, because the factors cancel out in pairs: a distance
        // of 100 becomes 20 on entry and 100 again on exit.
        if (const double haze = scene.getProperty("fogDistance").number())
            scene.setProperty("fogDistance", haze * (inScope ? 1 / Thicker : Thicker));
    }
    updateYaw(dt);
    _holdSecs = std::max(0., _holdSecs - dt);
    // Only the motion along the turret's direction counts. Driving away from where the turret
    // points gives a negative factor, which brings the camera closer than at rest.
    const double topSpeed = _tank->numericalObject.defaultMaxLinearSpeed(),
                 speed = glm::dot(_tank->hull.body().velocity(), _tank->getLerpTurretForwardDir()),
                 speedFactor = topSpeed > 0 ? speed / topSpeed : 0;
    // The tank's display object must have placed and shaken its turret before this, or the camera
    // would lag a frame behind.
    const mat4 turret = _tank->displayObject().displayTurretTransform();
    View view = _tank->scopeMode() ? scopeView(turret) : normalView(turret, updateDistance(speedFactor, dt));
    addShakes(view, speedFactor);
    // lookAt yields world-to-camera, but a scene node needs camera-to-world, hence the inverse.
    SceneNodeUtils::setLocalToWorld(_world.camera().get(),
                                    mat4(glm::inverse(glm::lookAtLH(view.position, view.lookAt, view.up))));
}

double Follow::updateDistance(double speedFactor, double dt) {
    const double wanted = baseDistance(*_tank) + SPEED_SENSITIVE_PARAM * speedFactor,
                 most = MAX_DISTANCE_CHANGE_SPEED * dt;
    // Eases towards the wanted distance, with a speed limit. With 3 to go and dt = 1/60, easing
    // asks for 0.3, but the limit allows 0.13. The inner minimum prevents overshoot in a long
    // frame.
    _distance += std::clamp((wanted - _distance) * std::min(DIS_SMOOTH_FACTOR * dt, 1.), -most, most);

    // A wall moves the camera closer at once, and keeps it there for a while. As long as there is a wall, it
    // is tested in every frame.
    double wall = 0;
    // After a test without a wall the counter is 2, so the next test comes three updates later.
    // Updates without a test leave `wall` at 0.
    if (_untilWallTest-- == 0) {
        wall = _tank->detectCameraObstruct(MapPhysicalObject::NORMAL_WALL_DEF).value_or(0);
        _untilWallTest = wall > 0 ? 0 : SKIP_CAMERA_OBSTRUCT_FRAME - 1;
    }
    if (wall > 0 && wall <= _distance) {
        _distance = wall;
        // Only a wall at least as near as the held one renews the hold. A farther one lets it run
        // out.
        if (wall <= _holdDistance) {
            _holdSecs = OBSTRUCT_COOL_DOWN_SECS;
            _holdDistance = wall;
        }
    }
    if (_holdSecs > 0) {
        _distance = std::min(_distance, _holdDistance);
    } else if (wall == 0) {
        _holdDistance = std::numeric_limits<double>::max();
    }
    return _distance;
}

// With a wider field of view the camera is closer, so that the tank has the same size on every screen.
Follow::View Follow::normalView(const mat4& turret, double distance) {
    const glm::dvec2 ahead = glm::normalize(glm::dvec2(turret[2].x, turret[2].z));
    // The slope of -0.2 puts the camera 0.2 higher for each unit that it is behind the tank.
    _targetDirection = {ahead.x, Y_AXIS_VALUE, ahead.y};
    const dvec3 tank(turret[3]), above = tank + dvec3(0, _tank->displayObject().gunPosition.y + 1, 0),
                                 way = _targetDirection * (DefaultFov / Configuration::BATTLE_FOV),
                                 position = above - way * distance;
    if (Configuration::OVER_LOOK_MODE) return {position + dvec3(0, 500, 0), tank};
    return {position, above + way * LOOKAT_OFFSET_PARAM + dvec3(0, LOOKAT_OFFSET_Y, 0)};
}

Follow::View Follow::scopeView(const mat4& turret) const {
    // The minimum width of 1 keeps the eye and the point it looks at apart, without which the view
    // has no direction. Using the turret's own up axis makes the view tilt with it.
    const dvec3 gun = dvec3(turret[3]) + dvec3(0, _tank->displayObject().gunPosition.y, 0),
                ahead = dvec3(turret[2]) * (std::max(_tank->tankInfo.tankBodyWidth, 1.) / 2);
    return {gun - ahead, gun + ahead, dvec3(turret[1])};
}

// --- Shakes ---

void Follow::setCameraShake(Shake kind, std::optional<vec3> vector) {
    // The meaning of `vector` depends on the kind: the bomb's place for Bomber, the direction of
    // the push for Tank.
    if (!_tank || _tank->scopeMode()) return;
    const dvec3 given = vector.value_or(vec3(0));
    if (kind == Shake::Bomber) {
        _bomberFrame = 0;
        _bomberFactor = std::max(0., 1 - glm::distance(_tank->position(), {given.x, given.z}) /
                                             SpecialEffectManager::BOMBER_DISTANCE);
        return;
    }
    if (kind == Shake::Tank) _hitVector = given;
    Jolt& jolt = kind == Shake::Fire ? _fireShake : _hitShake;
    jolt.steps = 0;
    // Seven timers, 17 ms apart, end the jolt after about 119 ms. The isOn() check stops the count
    // at 7 even if timers of overlapping jolts add up.
    for (int tick = 1; tick <= SHAKE_TIMES + 1; ++tick)
        rt().loop.after(tick * ShakeTickMs, Callback<>(this, [&jolt] { jolt.steps += jolt.isOn(); }));
}

void Follow::addShakes(View& view, double speedFactor) {
    // A fire jolt takes precedence over a hit jolt. Both move only the eye, so the view also turns
    // slightly.
    if (_fireShake.isOn()) {
        view.position += _targetDirection * (-0.1 * _fireShake.amplitude() - 0.1 * speedFactor);
    } else if (_hitShake.isOn()) {
        view.position += _hitVector * (-0.01 * _hitShake.amplitude() - 0.03 * speedFactor);
    }
    if (!_bomberFrame) return;
    // Eye and target rise together, which keeps the view's direction. The curve advances by one
    // value per update, whatever dt is.
    const double lift = (0.1 * BomberCurve[*_bomberFrame] - 0.03 * speedFactor) * _bomberFactor;
    view.position.y += lift;
    view.lookAt.y += lift;
    if (++*_bomberFrame == std::size(BomberCurve)) _bomberFrame.reset();
}

// --- The scope ---

double Follow::fov() const { return _world.camera()->fieldOfView(); }
double Follow::fovRatio() const { return fov() / Configuration::BATTLE_FOV; }

void Follow::setFov(double radians) {
    constexpr double Scope = Configuration::SCOPE_FOV;
    if (_tank && _tank->scopeMode())
        _world.camera()->setFieldOfView(std::clamp(radians, 0.25 * Scope, 1.25 * Scope));
}

// --- Turning by dragging ---

void Follow::setYaw(double yaw) { _yaw = std::clamp(yaw, -std::numbers::pi / 2, std::numbers::pi / 2); }

// Locking continues from the current yaw. Unlocking sets a constant speed that brings it to 0 in
// one second: 0.6 returns at -0.6 per second.
void Follow::lockYaw(bool locked) {
    if (std::exchange(_isHorizontalLocked, locked) == locked) return;
    _destYaw = _yaw;
    _yawVel = locked ? 0 : -_yaw / ResetSecs;
}

// _destYaw isn't clamped, so a drag beyond 90 degrees must be undone before the yaw moves back.
void Follow::turnBy(double angle) { setYaw(_destYaw += angle); }

// Both values must change, since updateYaw() copies _destYaw over the yaw while locked.
void Follow::reduceYaw(double angle) {
    setYaw(_yaw - angle);
    _destYaw -= angle;
}

void Follow::updateYaw(double dt) {
    if (_isHorizontalLocked) return setYaw(_destYaw);
    const double next = _yaw + _yawVel * dt;
    // A product that isn't positive means that the step reached or crossed 0, so the yaw stops
    // there instead of swinging to the other side.
    setYaw(next * _yaw > 0 ? next : 0);
    if (_yaw == 0) _yawVel = 0;
}
