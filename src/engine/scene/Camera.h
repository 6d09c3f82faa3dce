#pragma once
#include "engine/render/PropertySet.h"
#include "engine/scene/AbstractSceneNode.h"

// Looks along its own z axis. The enabled one of a scene is what everything is seen through; enabling one
// disables the others.
class Camera : public AbstractSceneNode {
public:
    explicit Camera(double fieldOfView = 0.785398163397448, double zNear = 0.1, double zFar = 1000)
        : AbstractSceneNode("Camera"), _fieldOfView(fieldOfView), _zNear(zNear), _zFar(zFar) {}

    // By a lens, or by the shape of the viewport.
    Signal<Camera&> projectionChanged{"Camera.projectionChanged"};

    double fieldOfView() const { return _fieldOfView; }  // from top to bottom, in radians
    double zNear() const { return _zNear; }
    double zFar() const { return _zFar; }
    void setFieldOfView(double radians) { setLens(_fieldOfView, radians); }
    // Shows all this much further right and up, in halves of the viewport, from where it stands.
    const glm::dvec2& aside() const { return _aside; }
    void setAside(const glm::dvec2& share) { setLens(_aside, share); }
    void setZFar(double distance) { setLens(_zFar, distance); }
    bool enabled() const { return _enabled; }
    void setEnabled(bool enabled);

    vec3 position() const { return vec3(getLocalToWorldTransform()[3]); }
    vec3 direction() const { return vec3(getLocalToWorldTransform()[2]); }
    vec3 up() const { return vec3(getLocalToWorldTransform()[1]); }
    const mat4& projection() const { return _projection; }
    const mat4& worldToView() const { return getWorldToLocalTransform(); }
    mat4 worldToScreen() const { return _projection * worldToView(); }

    // Where a point of the world is seen: pixels from the viewport's top left, and how far ahead it lies,
    // less than 0 behind the camera.
    vec3 project(vec3 point) const;

protected:
    Ref<AbstractSceneNode> cloneNode() override;
    void addedBelow(Group& ancestor) override;
    void removedBelow(Group& ancestor) override;

private:
    friend class RenderingController;
    template <class T>
    void setLens(T& present, T wanted) {
        if (std::exchange(present, wanted) != wanted) updateProjection();
    }
    void updateProjection();  // in a scene whose size is known
    void resetSceneCamera(Scene& scene);
    void publish(PropertySet& properties) const;  // for the shaders

    double _fieldOfView, _zNear, _zFar;
    glm::dvec2 _aside{0};
    bool _enabled = true;
    mat4 _projection{1};
};
