/*
 * A particle quad is moved to several distances around a fixed red hull, and the middle pixel
 * tells which of the two is in front. Without the property bulge, the particle is hidden as soon
 * as it is behind the hull. With a bulge of 2, it shows through at 1 m behind the hull but not at
 * 3 m. The material keeps the property once it is set, so the checks of the flat particle must
 * come first.
 */
#include "engine/particle/ParticleShader.h"

#include <gtest/gtest.h>

#include <cstring>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/particle/ParticleGeometry.h"
#include "engine/render/BasicShader.h"
#include "tests/engine/TestScene.h"

namespace {

// A red hull at a distance of 10 m, and a green puff of smoke.
TEST(ParticleShader, DrawsAPuffInFrontOfWhatStandsInItsFrontHalf) {
    TestScene test(8, 8);
    test.scene->properties.setProperties(
        {{"worldToScreen", glm::perspective(1.f, 1.f, 1.f, 100.f)}, {"cameraPosition", vec3(0)}});
    const auto add = [&](const Ref<Shader>& shader, const Ref<Geometry>& geometry, uint32_t color) {
        const auto material = make<Material>(make<Effect>(shader));
        material->setProperty("diffuseMap", TestScene::texture(1, {color}));
        const auto mesh = make<Mesh>(geometry, material, "");
        test.scene->addChild(mesh);
        return mesh;
    };
    // The camera looks along -z, so a distance becomes a negative z. At twice its size, the square
    // covers the middle pixel at each distance used here.
    const auto place = [](float away) {
        return glm::translate(mat4(1), vec3(0, 0, -away)) * glm::scale(mat4(1), vec3(2, 2, 1));
    };
    SceneNodeUtils::setLocalToWorld(add(make<BasicShader>(), TestScene::square(), 0xFFFF0000).get(),
                                    place(10));

    const auto quad = make<ParticleGeometry>();
    quad->uploadVertexs(1, [](ParticleGeometry::Quad* quads) {
        const vec4 white(1);
        *quads = {{{{-1, 1, 0}, white, {0, 0}},
                   {{1, 1, 0}, white, {1, 0}},
                   {{-1, -1, 0}, white, {0, 1}},
                   {{1, -1, 0}, white, {1, 1}}}};
        return size_t(1);
    });
    const auto puff = add(make<ParticleShader>(), quad, 0xFF00FF00);
    const auto colorAt = [&](float away) {
        SceneNodeUtils::setLocalToWorld(puff.get(), place(away));
        uint32_t middle;
        // Pixels have four bytes and a row has 8 of them, so this is the pixel in row 4 and column
        // 4.
        std::memcpy(&middle, test.frame().pixels() + 4 * (4 * 8 + 4), 4);
        return middle;
    };
    EXPECT_EQ(colorAt(9), 0xFF00FF00);
    EXPECT_EQ(colorAt(11), 0xFFFF0000) << "a flat particle must be hidden by the hull";
    puff->material()->setProperty("bulge", 2);
    EXPECT_EQ(colorAt(11), 0xFF00FF00);
    EXPECT_EQ(colorAt(13), 0xFFFF0000) << "the particle is farther behind the hull than its own depth";
}

}  // namespace
