#pragma once
#include <glm/gtc/matrix_transform.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

// The 3D world is left-handed: x to the right, y up, z into the screen. Use glm's left-handed functions
// (`glm::lookAtLH`).
using glm::dvec3;
using glm::mat4;
using glm::vec2;
using glm::vec3;
using glm::vec4;

// Applied in this order: scale, rotation about x, y and z (radians), translation.
struct Placement {
    dvec3 translate{0}, rotate{0}, scale{1};
};
mat4 compose(const Placement& placement);
Placement decompose(const mat4& matrix);

inline vec3 transformPoint(const mat4& matrix, vec3 point) { return vec3(matrix * vec4(point, 1)); }
inline vec3 transformDirection(const mat4& matrix, vec3 way) { return vec3(matrix * vec4(way, 0)); }

struct BoundingBox {
    vec3 minimum{0}, maximum{0};
};
struct BoundingSphere {
    vec3 center{0};
    float radius = 0;
};
