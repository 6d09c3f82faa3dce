/*
 * Shows dust behind a boosting tank and speed lines before the local player's camera. show()
 * records in _started whether they are wanted, and update() then switches them through enable() as
 * the tank moves, stops or hides. While they are on, update() places them anew.
 */
#include "battle/BoostEffects.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "engine/scene/Camera.h"
#include "shell/Configuration.h"

namespace {

constexpr double Radius = 10, StillSpeedSquare = 0.00001;
constexpr int LeastFrames = 5;

mat4 moved(mat4 matrix, vec3 by) {
    matrix[3] += vec4(by, 0);
    return matrix;
}

}  // namespace

void BoostEffects::show(bool on) {
    _started = on && !Configuration::isLowPerformanceDevice();
    enable(_started);
}

void BoostEffects::enable(bool on) {
    if (std::exchange(_enabled, on) == on) return;
    _frames = 0;
    if (on) {
        // Placed first, so the effects don't begin at an old position.
        place();
        if (_player.isOwner) _speedLines.apply("accelerate", Radius);
        _dust.apply("dust", Radius);
    } else {
        _speedLines.release();
        _dust.release();
    }
}

void BoostEffects::place() {
    if (_player.isOwner) {
        const Camera& camera = *_player.world.camera();
        _speedLines.transform->copyFormMatrix3D(
            moved(camera.getLocalToWorldTransform(), 20.f * camera.direction() - 3.f * camera.up()));
    }
    const glm::dvec2 behind = _player.getTurretForwardDir() * -2.5;
    _dust.transform->copyFormMatrix3D(
        moved(_player.displayObject().displayTurretTransform(), vec3(behind.x, -2, behind.y)));
}

void BoostEffects::update() {
    if (!_started) return;
    // Dust over a bush would reveal the tank in it.
    if (!_player.isAlive() || _player.isDissmissed() || _player.isHidden) return enable(false);
    const glm::dvec2 velocity = _player.hull.body().velocity();
    const bool moves = glm::dot(velocity, velocity) > StillSpeedSquare;
    if (_enabled) {
        place();
        // The count rises before the test: frames 1 to 5 can't pause the effects, the sixth can.
        if (++_frames > LeastFrames && !moves) enable(false);
    } else {
        const vec3 view = _player.world.cameraController().targetDirection();
        // After a pause, movement against the view, as in reverse, doesn't bring them back.
        enable(moves && glm::dot(velocity, glm::dvec2(view.x, view.z)) > 0);
    }
}
