/*
 * Computes the camera's projection, settles which camera a scene uses and hands the results to
 * shaders. The projection depends on the viewport's size, which is read from the scene's
 * properties, so outside a scene the setters only store their values and addedBelow() catches up.
 * View matrices come from the node's world matrix and are as recent as its last placement.
 */
#include "engine/scene/Camera.h"

#include <cmath>

#include "engine/scene/Scene.h"
#include "engine/scene/SceneProperties.h"

void Camera::setEnabled(bool enabled) {
    if (enabled == _enabled) return;
    _enabled = enabled;
    if (Scene* present = scene()) resetSceneCamera(*present);
}

vec3 Camera::project(vec3 point) const {
    const Scene* present = scene();
    if (!present) return vec3(0);
    const vec4 clip = worldToScreen() * vec4(point, 1);
    const double width = present->properties.getProperty(SceneProperties::VIEWPORT_WIDTH).number(),
                 height = present->properties.getProperty(SceneProperties::VIEWPORT_HEIGHT).number();
    // Dividing by w gives -1 to 1 across the viewport, and y is flipped to count from the top. In
    // 800 x 600, a clip position with x = 1, y = 1, w = 2 lands at (600, 150).
    return {width * (1 + clip.x / clip.w) / 2, height * (1 - clip.y / clip.w) / 2, clip.w};
}

Ref<AbstractSceneNode> Camera::cloneNode() {
    const auto copy = make<Camera>(_fieldOfView, _zNear, _zFar);
    copy->name = name;
    copy->transform = transform;
    // The flag is set directly, as the copy is in no scene yet. An enabled copy takes over when it
    // is added to one.
    copy->_enabled = _enabled;
    copy->_frame = _frame;
    return copy;
}

void Camera::addedBelow(Group& ancestor) {
    if (Scene* present = scene()) {
        // Both steps come before the `added` signal, so its listeners find the camera choice and
        // the projection up to date.
        resetSceneCamera(*present);
        updateProjection();
    }
    AbstractSceneNode::addedBelow(ancestor);
}

void Camera::removedBelow(Group& ancestor) {
    if (Scene* left = ancestor.scene()) resetSceneCamera(*left);
    AbstractSceneNode::removedBelow(ancestor);
}

// Updates which camera the scene uses: the one that was enabled or added last.
void Camera::resetSceneCamera(Scene& scene) {
    scene._activeCamera = _enabled ? this : nullptr;
    for (const auto& camera : scene.getDescendantsByType<Camera>()) {
        if (_enabled) {
            // Flags are written directly because setEnabled() would call this method again for
            // each camera.
            camera->_enabled = camera.get() == this;
        } else if (camera->_enabled) {
            scene._activeCamera = camera.get();
        }
    }
}

void Camera::updateProjection() {
    const Scene* present = scene();
    if (!present) return;
    const double width = present->properties.getProperty(SceneProperties::VIEWPORT_WIDTH).number(),
                 height = present->properties.getProperty(SceneProperties::VIEWPORT_HEIGHT).number();
    if (width <= 0 || height <= 0) return;

    const double depth = _zFar - _zNear;
    mat4 projection(0);
    // A field of view of 90 degrees gives tan(45°) = 1, so f is 1 for the whole height and 0.5 for
    // a frame of half the height.
    const double f = _frame.size / std::tan(_fieldOfView / 2);
    projection[0][0] = f * height / width;
    projection[1][1] = f;
    projection[2][0] = _frame.middle.x;
    projection[2][1] = _frame.middle.y;
    // Maps depth to 0 at `_zNear` and 1 at `_zFar` after the division by w, which is the distance
    // along the camera's z axis.
    projection[2][2] = _zFar / depth;
    projection[2][3] = 1;
    projection[3][2] = -_zNear * _zFar / depth;
    if (std::exchange(_projection, projection) != projection) projectionChanged.execute(*this);
}

void Camera::publish(PropertySet& properties) const {
    static const Name position = "cameraPosition", direction = "cameraDirection", up = "cameraUp",
                      fov = "cameraFov", near = "cameraZNear", far = "cameraZFar", projection = "projection",
                      worldToView = "worldToView", worldToScreen = "worldToScreen";
    // `this->` is needed because the static names above hide the methods of the same name.
    properties.setProperties({{position, this->position()},
                              {direction, this->direction()},
                              {up, this->up()},
                              {fov, _fieldOfView},
                              {near, _zNear},
                              {far, _zFar},
                              {projection, _projection},
                              {worldToView, this->worldToView()},
                              {worldToScreen, this->worldToScreen()}});
}
