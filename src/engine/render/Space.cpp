/*
 * Converts between a Placement and its matrix: the first three columns are the rotated, scaled
 * axes, the last is the translation.
 */
#include "engine/render/Space.h"

#include <algorithm>
#include <cmath>

mat4 compose(const Placement& placement) {
    const auto& [translate, rotate, scale] = placement;
    const dvec3 s = glm::sin(rotate), c = glm::cos(rotate);
    const dvec3 x(c.y * c.z, c.y * s.z, -s.y);
    const dvec3 y(s.x * s.y * c.z - c.x * s.z, s.x * s.y * s.z + c.x * c.z, s.x * c.y);
    const dvec3 z(c.x * s.y * c.z + s.x * s.z, c.x * s.y * s.z - s.x * c.z, c.x * c.y);
    return {vec4(x * scale.x, 0), vec4(y * scale.y, 0), vec4(z * scale.z, 0), vec4(translate, 1)};
}

Placement decompose(const mat4& matrix) {
    dvec3 x(matrix[0]), y(matrix[1]), z(matrix[2]);
    dvec3 scale(glm::length(x), glm::length(y), glm::length(z));
    // A mirror on any axis comes back as a negative z scale with a matching rotation.
    if (glm::dot(glm::cross(x, y), z) < 0) scale.z = -scale.z;  // mirrored
    // An axis scaled to zero stays a zero vector instead of becoming NaN.
    x /= scale.x != 0 ? scale.x : 1;
    y /= scale.y != 0 ? scale.y : 1;
    z /= scale.z != 0 ? scale.z : 1;

    dvec3 rotate(0, std::asin(std::clamp(-x.z, -1., 1.)), 0);
    if (std::abs(x.z) < 0.9999999) {
        rotate.x = std::atan2(y.z, z.z);
        rotate.z = std::atan2(x.y, x.x);
    } else {  // gimbal lock: rotations about x and z are the same
        // x stays 0 and z takes the whole turn: z - x at y = 90 degrees.
        rotate.z = std::atan2(-y.x, y.y);
    }
    return {dvec3(matrix[3]), rotate, scale};
}
