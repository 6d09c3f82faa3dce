/*
 * A floor, a plate and a lamp's reflection are drawn, and three points on the floor are looked up
 * in the picture through the camera's own projection. The gleam is a mesh below the floor, at the
 * lamp's mirrored place, and the shader must show it through the floor but not through the plate.
 */
#include "engine/render/FloorGleamShader.h"

#include <gtest/gtest.h>

#include "engine/scene/Camera.h"
#include "tests/engine/TestScene.h"

// A white lamp hangs 1 unit above a black floor, 4 units away. On the right half, a blue plate stands in
// front of it.
TEST(FloorGleam, LiesOnTheFloorAndBehindWhatStandsThere) {
    TestScene test(64, 64);
    test.scene->properties.removeProperty("worldToScreen");
    const auto camera = make<Camera>(1., .1, 100.);
    test.scene->addChild(camera);
    SceneNodeUtils::setLocalToWorld(
        camera.get(), glm::inverse(glm::lookAtLH(vec3(0, 2, -4), vec3(0, 0, 1), vec3(0, 1, 0))));

    const auto add = [&](const Ref<Shader>& shader, uint32_t color, std::array<vec3, 4> corners) {
        std::vector<float> values;
        // All corners share one texture coordinate, which is enough for a texture of a single
        // texel.
        for (const vec3& at : corners) values.insert(values.end(), {at.x, at.y, at.z, .5f, .5f});
        const auto vertices = VertexStream::fromVector(StreamUsage::READ,
                                                       {&VertexComponent::XYZ, &VertexComponent::UV}, values);
        test.scene->addChild(make<Mesh>(
            make<Geometry>(std::vector{make<VertexStreamList>(std::vector{vertices})},
                           IndexStream::fromVector(StreamUsage::READ, {0, 2, 1, 0, 3, 2})),
            make<Material>(make<Effect>(shader), PropertySet{{"diffuseMap", TestScene::texture(1, {color})},
                                                             {"triangleCulling", GpuFaces::None}})));
    };
    add(make<UnlitShader>(), 0xFF000000, {vec3(-9, 0, -9), {9, 0, -9}, {9, 0, 9}, {-9, 0, 9}});
    add(make<UnlitShader>(), 0xFF0000FF, {vec3(0, 0, 0), {2, 0, 0}, {2, 1, 0}, {0, 1, 0}});
    // The lamp's centre is at a height of 1, so its mirror image is centred at y = -1.
    add(make<FloorGleamShader>(), 0xFFFFFFFF,
        {vec3(-2, -1.4f, 4), {2, -1.4f, 4}, {2, -.6f, 4}, {-2, -.6f, 4}});

    const Image picture = test.frame();
    const auto seen = [&](vec3 place) {
        const vec3 at = camera->project(place);
        return picture.at(int(at.x), int(at.y)) & 0xFFFFFF;
    };
    // The ray from the eye at (0, 2, -4) through this point reaches z = 4 at y = -1, the middle of
    // the mirrored lamp. On the right, the same ray meets the plate at a height of .5.
    EXPECT_EQ(seen({-.6f, 0, 1.33f}), 0xFFFFFF) << "half as far as the lamp is deep";
    EXPECT_EQ(seen({.6f, 0, 1.33f}), 0x0000FF) << "the plate hides it";
    // This ray is at about y = -2.6 when it reaches z = 4, below the lamp's lower edge at -1.4, so
    // the floor stays black.
    EXPECT_EQ(seen({-.6f, 0, -.5f}), 0x000000);
}
