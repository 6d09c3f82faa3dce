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
    // Where in the viewport its picture lies: the middle, in halves of the viewport to the right and up, and
    // how large it is there. Around it one sees more.
    struct Frame {
        glm::dvec2 middle{0};
        double size = 1;
        bool operator==(const Frame&) const = default;
    };
    const Frame& frame() const { return _frame; }
    void setFrame(const Frame& frame) { setLens(_frame, frame); }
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
    Frame _frame;
    bool _enabled = true;
    mat4 _projection{1};
};
