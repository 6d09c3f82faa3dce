/*
 * Keeps the components and the matrix in step: changed components are composed when the matrix is
 * read, while a matrix passed to take() is decomposed at once.
 */
#include "engine/scene/Transform3D.h"

#include <cmath>

const mat4& Transform3D::matrix4x4() {
    if (matrixInvalidate) change(compose(_placement));
    return _matrix;
}

void Transform3D::change(const mat4& matrix) {
    _matrix = matrix;
    matrixInvalidate = false;
    _changed = true;
}

void Transform3D::take(const mat4& matrix) {
    change(matrix);
    _placement = decompose(matrix);
}

void Transform3D::formPositionDirectionLength(vec3 position, vec3 direction, double length) {
    const float sine = std::hypot(direction.x, direction.y);
    mat4 turn(1);
    if (sine > 0) {
        // Turns the z axis towards the direction about an axis perpendicular to both. For (1, 0,
        // 0) that is a right angle about y.
        turn = glm::rotate(turn, std::atan2(sine, direction.z), vec3(-direction.y, direction.x, 0) / sine);
    } else if (direction.z < 0) {
        turn = glm::scale(turn, vec3(-1, 1, -1));  // half a turn about y
    }
    take(glm::scale(glm::translate(mat4(1), position) * turn, vec3(1, 1, length)));
}

vec3 Transform3D::direction2D() const { return {std::sin(rotateY()), 0, std::cos(rotateY())}; }
