#pragma once
#include "engine/render/Space.h"
#include "runtime/base/Ref.h"

class Camera;

// Tests whether a circle is in a camera's view. Checks only the near, left and right planes, so objects are
// never hidden because of their height or distance. Uses the camera's current position and projection.
class Frustum2D {
public:
    explicit Frustum2D(Ref<const Camera> camera) : _camera(std::move(camera)) {}
    bool testCircle(vec3 centre, double radius) const;  // also true if the circle only touches the view

private:
    Ref<const Camera> _camera;
};
