/*
 * Checks how Transform3D keeps one pose in two forms, components and a matrix, and when each is
 * made from the other. A setter leaves the matrix to be rebuilt at the next read, while a matrix
 * copied in from another transform is split back into components. Comparisons of computed vectors
 * allow an error of 1e-5.
 */
#include "engine/scene/Transform3D.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {

constexpr double Quarter = std::numbers::pi / 2;

void expectNear(vec3 a, vec3 b) { EXPECT_LT(glm::distance(a, b), 1e-5) << a.x << " " << a.y << " " << a.z; }

TEST(Transform3D, MakesItsMatrixWhenItIsRead) {
    Transform3D transform;
    EXPECT_TRUE(transform.hasChanged());
    transform.setHasChanged(false);
    EXPECT_FALSE(transform.hasChanged());
    transform.setTo(1, 2, 3);
    EXPECT_TRUE(transform.hasChanged());
    EXPECT_EQ(transform.x(), 1);
    EXPECT_EQ(transform.matrix3D()[3], vec4(1, 2, 3, 1));
    EXPECT_TRUE(transform.hasChanged());

    transform.append(glm::translate(mat4(1), vec3(10, 0, 0)));
    EXPECT_EQ(transform.x(), 1);
    EXPECT_EQ(transform.matrix3D()[3].x, 11);
    // A setter rebuilds the matrix from the components, which never took in the appended shift, so
    // x falls from 11 back to 1.
    transform.setY(5);
    EXPECT_EQ(transform.matrix3D()[3], vec4(1, 5, 3, 1));
}

TEST(Transform3D, TurnsAboutXThenYThenZ) {
    Transform3D transform;
    transform.setRotateY(Quarter);
    expectNear(transform.direction3D(), {1, 0, 0});
    expectNear(transform.direction2D(), {1, 0, 0});
    transform.setRotate(Quarter, 0, Quarter);
    expectNear(transform.direction3D(), {1, 0, 0});  // the z axis is turned to -y, and then to x
    transform.setScale(1, 2, 3);
    expectNear(transform.direction3D(), {3, 0, 0});
}

TEST(Transform3D, FindsItsComponentsInAMatrix) {
    for (const dvec3 turn :
         {dvec3(0.3, -0.4, 2), dvec3(-3, 0.1, 0.2), dvec3(0.5, Quarter, 0.25), dvec3(0.5, -Quarter, 1)}) {
        Transform3D one, other;
        one.setTo(1, 2, 3);
        one.setRotate(turn.x, turn.y, turn.z);
        one.setScale(2, 3, 4);
        other.copyForm(one);
        EXPECT_TRUE(other.hasChanged());
        EXPECT_NEAR(other.scaleZ(), 4, 1e-5);
        // Forces a rebuild from the components that were found; otherwise the copied matrix itself
        // could be compared. The test compares matrices, not angles, because at a quarter turn
        // about y different angles give the same matrix.
        other.matrixInvalidate = true;
        for (int column = 0; column < 4; ++column) {
            expectNear(vec3(other.matrix3D()[column]), vec3(one.matrix3D()[column]));
        }
    }
}

TEST(Transform3D, StretchesAlongADirection) {
    for (const vec3 way : {vec3(1, 0, 0), vec3(0, 0, 1), vec3(0, 0, -1), glm::normalize(vec3(1, 2, -3))}) {
        Transform3D transform;
        transform.formPositionDirectionLength({1, 1, 1}, way, 5);
        // For the way (1, 0, 0), the tip of the z axis lands on (6, 1, 1).
        expectNear(transformPoint(transform.matrix3D(), {0, 0, 1}), vec3(1) + 5.f * way);
        EXPECT_NEAR(transform.scaleX(), 1, 1e-5);
        EXPECT_NEAR(transform.scaleZ(), 5, 1e-5);
    }
}

}  // namespace
