/*
 * Renders one square into a 4 by 4 picture and reads single pixels to see how material properties,
 * scene properties and an engine setting reach the screen.
 */
#include "engine/render/Shader.h"

#include <gtest/gtest.h>

#include "engine/render/BasicShader.h"
#include "engine/resource/EngineSettings.h"
#include "tests/engine/TestScene.h"

namespace {

constexpr uint32_t Red = 0xFFFF0000, Green = 0xFF00FF00, Blue = 0xFF0000FF, Gray = 0xFF4C4C4C;

struct ShaderTest : testing::Test, TestScene {
    ShaderTest() : TestScene(4, 4) { scene->addChild(mesh); }
    Ref<Material> material = make<Material>(make<Effect>(make<BasicShader>()));
    Ref<Mesh> mesh = make<Mesh>(square(), material);
};

TEST_F(ShaderTest, FollowsTheProperties) {
    EXPECT_EQ(frame().at(1, 1), Gray);
    // The number has the same bits as Blue above yet must come out Red: an integer colour property
    // is not read in the alpha-first order of the pixels.
    material->setProperty("diffuseColor", 0xFF0000FF);
    EXPECT_EQ(frame().at(1, 1), Red);
    material->setProperty("diffuseColor", vec4(0, 1, 0, 1));
    EXPECT_EQ(frame().at(1, 1), Green);
    material->setProperty("diffuseMap", texture(2, {Red, Green, Blue, Gray}));
    material->setProperty("diffuseFiltering", 0);
    const Image picture = frame();
    EXPECT_EQ(picture.at(0, 0), Red);
    EXPECT_EQ(picture.at(3, 0), Green);
    EXPECT_EQ(picture.at(0, 3), Blue);
    material->removeProperty("diffuseMap");
    EXPECT_EQ(frame().at(1, 1), Green);
}

TEST_F(ShaderTest, KeepsItsProgramInBattleButNotItsSettings) {
    viewport.backgroundColor = 0xFFFFFFFF;
    material->setProperty("diffuseColor", vec4(0, 0, .2, .6));
    EXPECT_EQ(frame().at(1, 1), 0xFF000033);
    engineSettings().enableChangeEffect = false;
    scene->properties.setProperties({{"distance", 1}, {"boomTime", 1}});
    material->setProperty("blending", GpuBlending::Premultiplied);
    // Premultiplied blending adds the colour to 1 - .6 = .4 of the white background: 0x66 for red
    // and green, 0x33 + 0x66 = 0x99 for blue. The scene properties show only after
    // setPassesChanged(), as 15 more in blue.
    EXPECT_EQ(frame().at(1, 1), 0xFF666699);
    material->effect()->setPassesChanged();
    EXPECT_EQ(frame().at(1, 1), 0xFF6666A8);
    engineSettings().enableChangeEffect = true;
}

}  // namespace
