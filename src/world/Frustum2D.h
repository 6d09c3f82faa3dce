#pragma once
#include "engine/render/Space.h"
#include "runtime/base/Ref.h"

class Camera;

// Tests whether something is in a camera's view. Uses only the near, left and right planes, so height and
// distance never hide anything. Follows the camera's position and lens.
class Frustum2D {
public:
    explicit Frustum2D(Ref<const Camera> camera) : _camera(std::move(camera)) {}
    bool testCircle(vec3 centre, double radius) const;  // touching counts

private:
    Ref<const Camera> _camera;
};
