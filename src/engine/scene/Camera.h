#pragma once
#include "engine/render/PropertySet.h"
#include "engine/scene/AbstractSceneNode.h"

// Looks along its own z axis. A scene is rendered through its enabled camera; enabling one disables the
// others.
class Camera : public AbstractSceneNode {
public:
    explicit Camera(double fieldOfView = 0.785398163397448, double zNear = 0.1, double zFar = 1000)
        : AbstractSceneNode("Camera"), _fieldOfView(fieldOfView), _zNear(zNear), _zFar(zFar) {}

    // Raised when the field of view, the clipping distances, frame() or the viewport's aspect ratio changes.
    Signal<Camera&> projectionChanged{"Camera.projectionChanged"};

    double fieldOfView() const { return _fieldOfView; }  // vertical, in radians
    double zNear() const { return _zNear; }
    double zFar() const { return _zFar; }
    void setFieldOfView(double radians) { setLens(_fieldOfView, radians); }
    // The part of the viewport that the field of view refers to. The rest of the viewport is rendered too.
    // `middle` is the part's centre: (-1, -1) is the viewport's bottom left, (1, 1) its top right. `size` is
    // the part's height relative to the viewport's.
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

    // Returns the position of a world point in the viewport (x and y in pixels from the top left) and its
    // distance ahead of the camera (z, negative behind it).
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
    void updateProjection();  // does nothing outside a scene, or while the viewport's size is unknown
    void resetSceneCamera(Scene& scene);
    void publish(PropertySet& properties) const;  // writes the properties that shaders read

    double _fieldOfView, _zNear, _zFar;
    Frame _frame;
    bool _enabled = true;
    mat4 _projection{1};
};
