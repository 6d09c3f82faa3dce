#pragma once
#include "engine/scene/AbstractSceneNode.h"

class CameraController;

// Looks along its own z axis. The enabled one of a scene is what everything is seen through.
class Camera : public AbstractSceneNode {
public:
    explicit Camera(double fieldOfView = 0.785398163397448, double zNear = 0.1, double zFar = 1000);
    static Ref<Camera> create(double fieldOfView, double zNear, double zFar);

    // Told at once whenever the matrix changes: a lens, or the viewport's shape.
    Signal<Camera&> projectionChanged{"Camera.projectionChanged"};

    double fieldOfView() const { return _fieldOfView; }  // from top to bottom, in radians
    double zNear() const { return _zNear; }
    double zFar() const { return _zFar; }
    void setFieldOfView(double radians);
    void setZNear(double distance);
    void setZFar(double distance);
    bool enabled() const { return _enabled; }
    void setEnabled(bool enabled);

    vec3 position() const { return vec3(getLocalToWorldTransform()[3]); }
    vec3 direction() const { return vec3(getLocalToWorldTransform()[2]); }
    vec3 up() const { return vec3(getLocalToWorldTransform()[1]); }
    const mat4& projection() const { return _projection; }
    const mat4& worldToView() const { return getWorldToLocalTransform(); }
    const mat4& worldToScreen() const { return _worldToScreen; }

    // Where a point of the world is seen: pixels from the viewport's top left, and how far ahead it lies,
    // less than 0 behind the camera.
    vec3 project(vec3 point) const;

private:
    double _fieldOfView, _zNear, _zFar;
    bool _enabled = true;
    mat4 _projection{1}, _worldToScreen{1};
};
