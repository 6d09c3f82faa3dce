/*
 * Tests a circle in view space against planes taken from the rows of the projection matrix.
 */
#include "world/Frustum2D.h"

#include <glm/gtc/matrix_access.hpp>

#include "engine/scene/Camera.h"

bool Frustum2D::testCircle(vec3 centre, double radius) const {
    const mat4& lens = _camera->projection();
    const vec4 seen = _camera->worldToView() * vec4(centre, 1);
    const vec4 x = glm::row(lens, 0), w = glm::row(lens, 3);
    for (const vec4& plane : {glm::row(lens, 2), w + x, w - x}) {
        // The planes aren't normalized, so the radius is multiplied by their length instead.
        if (glm::dot(plane, seen) < -radius * glm::length(vec3(plane))) return false;
    }
    return true;
}
