/*
 * Keeps the camera's pose as yaw, pitch, distance and a point to look at. `update` changes these
 * values, by a glide if one is running and otherwise by rotation. Once per frame,
 * `sceneEnterFrameHandler` applies the limits and gives the attached cameras the transform from
 * `placeAt`. So values set from outside may exceed the limits until then.
 */
#include "world/ExhibitionCameraController.h"

#include <algorithm>

#include "engine/scene/AbstractSceneNode.h"
#include "shell/QXUtility.h"

void ExhibitionCameraController::setYaw(double yaw) { _yaw = QXUtility::wrapRadianTo2PI(yaw); }

void ExhibitionCameraController::setTargetPosition(const std::optional<View>& target) {
    _glide.reset();
    if (!target) return;
    if (!target->yaw) {
        lookAt = target->lookAt;
        return;
    }
    const dvec3 way = glm::abs(target->lookAt - lookAt);
    const double turn = std::max(QXUtility::radianDifference(*target->yaw, _yaw),
                                 QXUtility::radianDifference(target->pitch, pitch)),
                 move = std::max({std::abs(target->distance - distance), way.x, way.y, way.z}),
                 needed = std::max(turn / CLOSE_ROTATE_VEL, move / CLOSE_MOVE_VEL);
    // The slower part sets the time: a turn of 1 radian needs 0.5 s and a move of 20 needs 2 s, so
    // both take 2 s. If nothing differs, no glide starts, which also keeps `update` from dividing
    // by 0.
    if (needed > 0) _glide = Glide{{_yaw, pitch, distance, lookAt}, *target, needed};
}

void ExhibitionCameraController::update(double dt) {
    if (fixed) return;
    if (_glide) {
        auto& [from, to, needed, used] = *_glide;
        // Capped, so that the last step has t = 1 and ends the glide.
        used = std::min(used + dt, needed);
        const double t = used / needed;
        setYaw(QXUtility::lerpRadian(*to.yaw, *from.yaw, t));
        pitch = QXUtility::lerpRadian(to.pitch, from.pitch, t);
        distance = glm::mix(from.distance, to.distance, t);
        lookAt = glm::mix(from.lookAt, to.lookAt, t);
        if (used == needed) _glide.reset();
    } else if (enableAutoRotate) {
        if (!isEffective) _autoRotationLeft = std::max(_autoRotationLeft - dt, 0.);
        const bool idle = !isEffective && _autoRotationLeft == 0;
        setYaw(_yaw + ((idle ? AUTO_ROTATION_VEL : 0) + yawVel) * dt);
        // The lower bound of 0 keeps a frame longer than a second from reversing the rotation.
        yawVel *= std::max(1 - dt * YAW_DAMPING, 0.);
    }
}

void ExhibitionCameraController::sceneEnterFrameHandler(Scene&, Viewport&, Image*, double) {
    if (!enabled) return;
    // If a minimum exceeds its maximum, the maximum applies.
    distance = std::min(std::max(distance, minDistance), maxDistance);
    pitch = std::clamp(std::min(std::max(pitch, minPitch), maxPitch), EPSILON, std::numbers::pi - EPSILON);
    for (AbstractSceneNode* camera : targets()) SceneNodeUtils::setLocalToWorld(camera, placeAt(distance));
}

mat4 ExhibitionCameraController::placeAt(double distance) const {
    constexpr double Ellipse = 1.2;  // tanks are longer than wide, and so is the path around them
    // Never 0: when looking straight down, the camera has no defined up direction.
    const double down = std::max(pitch, EPSILON);
    // At a pitch of pi / 2 and a distance of 12, the camera is 10 away along x, but 12 along z.
    const dvec3 out{std::cos(_yaw) * std::sin(down) / Ellipse, std::cos(down),
                    std::sin(_yaw) * std::sin(down)};
    // `lookAtLH` returns the transform from world to view; its inverse places the camera in the
    // world.
    return mat4(glm::inverse(glm::lookAtLH(lookAt + distance * out, lookAt, dvec3(0, 1, 0))));
}
