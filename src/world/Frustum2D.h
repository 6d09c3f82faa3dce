#pragma once
#include "engine/render/Space.h"
#include "runtime/base/Ref.h"

class Camera;

// Whether something is in a camera's view, by its near, left and right planes alone: height and distance
// never hide anything. It follows the camera's place and lens.
class Frustum2D {
public:
    explicit Frustum2D(Ref<const Camera> camera) : _camera(std::move(camera)) {}
    bool testCircle(vec3 centre, double radius) const;  // touching counts

private:
    Ref<const Camera> _camera;
};
