#pragma once
#include <glm/gtc/matrix_transform.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

// The 3D world has x to the right, y up and z into the screen: of glm's functions that differ by hand, the
// left one (`glm::lookAtLH`) is ours.
using glm::dvec3;
using glm::mat4;
using glm::vec2;
using glm::vec3;
using glm::vec4;

// Scaled, then turned about x, y and z (radians), then moved.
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
