/*
 * The tests build a square of four vertices and six indices and check what Geometry derives from
 * it: normals and tangents, the bounds, and the streams after joining. Vertices are changed
 * through the shared vertex list as well as through Geometry, and in both cases the bounds must
 * follow.
 */
#include "engine/render/Geometry.h"

#include <gtest/gtest.h>

namespace {

constexpr uint32_t both = StreamUsage::READ_WRITE;
const VertexFormat plain{&VertexComponent::XYZ, &VertexComponent::UV};

// A square that faces the viewer, with an upright texture.
Ref<Geometry> quad() {
    // Five floats per vertex: x, y, z, u, v. v is 1 at the lower edge, and u grows with x, which
    // makes the tangent (1, 0, 0).
    const std::vector<float> corners{-1, -1, 0, 0, 1, 1, -1, 0, 1, 1, -1, 1, 0, 0, 0, 1, 1, 0, 1, 0};
    return make<Geometry>(
        std::vector{make<VertexStreamList>(std::vector{VertexStream::fromVector(both, plain, corners)})},
        IndexStream::fromVector(both, {0, 1, 2, 1, 3, 2}));
}

vec3 vector(const Geometry& geometry, const VertexComponent& component, int vertex) {
    const auto& list = *geometry.getVertexStream();
    return {list.getVertexProperty(vertex, component, 0), list.getVertexProperty(vertex, component, 1),
            list.getVertexProperty(vertex, component, 2)};
}

}  // namespace

TEST(Geometry, FindsNormalsTowardsTheViewerAndTangentsAlongTheTexture) {
    const auto geometry = quad();
    geometry->computeTangentSpace();
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(vector(*geometry, VertexComponent::NORMAL, i), vec3(0, 0, -1));
        EXPECT_EQ(vector(*geometry, VertexComponent::TANGENT, i), vec3(1, 0, 0));
    }
    geometry->flipNormals();
    EXPECT_EQ(vector(*geometry, VertexComponent::NORMAL, 2), vec3(0, 0, 1));
    // With the order of the corners reversed, the computed normals point away from the viewer,
    // just as the flipped ones did.
    geometry->invertWinding().computeNormals();
    EXPECT_EQ(vector(*geometry, VertexComponent::NORMAL, 2), vec3(0, 0, 1));
}

TEST(Geometry, KeepsAGivenBoxUntilItsVerticesMove) {
    const auto vertices = quad()->getVertexStream();
    // The given box of 0 to 9 does not fit the square, which shows that it is taken as it is and
    // not computed.
    Geometry geometry({vertices}, quad()->indexStream(), 0, -1, BoundingBox{vec3(0), vec3(9)});
    EXPECT_EQ(geometry.boundingBox().maximum, vec3(9));
    // Moving vertex 3 up to y = 5 drops the given box. The new one runs from (-1, -1, 0) to (1, 5,
    // 0), so its centre is (0, 2, 0).
    vertices->setVertexProperty(3, 5, VertexComponent::XYZ, 1);
    EXPECT_EQ(geometry.boundingBox().maximum, vec3(1, 5, 0));
    EXPECT_EQ(geometry.boundingSphere().center, vec3(0, 2, 0));
    geometry.applyTransform(glm::translate(mat4(1), vec3(10, 0, 0)));
    EXPECT_EQ(geometry.boundingBox().minimum, vec3(9, -1, 0));
}

TEST(Geometry, JoinsMeshesThatAreDrawnAtOnce) {
    Geometry all;
    for (int id = 0; id < 3; ++id) all.mergeForBatching(*quad(), id);
    const auto& vertices = *all.getVertexStream();
    EXPECT_EQ(vertices.getStreamByComponent(VertexComponent::BATCHING_ID)->data(),
              (std::vector<float>{0, 0, 0, 0, 1, 1, 1, 1, 2, 2, 2, 2}));
    EXPECT_EQ(vertices.numVertices(), 12u);
    EXPECT_EQ(all.indexStream()->length(), 18u);
    // Index 13 is the second one of the third copy. It is 1 in the square itself and moves by the
    // 8 vertices before it to 9.
    EXPECT_EQ(all.indexStream()->get(13), 9);

    const auto closed = quad();
    // Indices that may only be written cannot be joined. The call must fail before it adds any
    // vertices, so the count stays at 12.
    closed->indexStream()->setUsage(StreamUsage::WRITE);
    EXPECT_THROW(all.mergeForBatching(*closed, 3), Error);
    EXPECT_EQ(vertices.numVertices(), 12u);

    const auto two = quad();
    two->merge(*quad());
    EXPECT_EQ(two->getVertexStream()->numVertices(), 8u);
    // The last index of the square is 2, and the first copy has 4 vertices, which gives 6.
    EXPECT_EQ(two->indexStream()->get(11), 6);
}
