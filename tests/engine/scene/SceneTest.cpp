/*
 * Draws small scenes of 4 x 2 pixels and reads single pixels to see what the engine did. A test
 * adds squares through the fixture, changes materials, nodes or effects, and calls frame(), which
 * renders and returns the picture. Its argument is the time that passes in milliseconds. Changes
 * made between two frames must show in the next one, and this is where most of the checks look.
 */
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

#include <numbers>

#include "engine/render/BasicShader.h"
#include "engine/render/ScaleViewportPostProcessingShader.h"
#include "engine/scene/AnimationController.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Sprite2D.h"
#include "tests/engine/TestScene.h"

namespace {

// Pixels are read as ARGB, but the material's colour is given as RGBA. A square with 0xFF0000FF
// therefore shows as Red, and one with 0x00FF00FF as Green.
constexpr uint32_t Black = 0xFF000000, Red = 0xFFFF0000, Green = 0xFF00FF00;

struct SceneTest : testing::Test, TestScene {
    SceneTest() : TestScene(4, 2) {}
    Ref<Effect> effect = make<Effect>(make<BasicShader>());

    // Uses the effect that the fixture holds at the time of the call, so a test that needs another
    // shader must set it before adding squares.
    Ref<Mesh> add(uint32_t color, float x = 0, float z = 0, double layer = 10) {
        const auto mesh = make<Mesh>(square(), make<Material>(effect));
        mesh->material()->setProperties({{"diffuseColor", color}, {"layer", layer}});
        SceneNodeUtils::setLocalToWorld(mesh.get(), glm::translate(mat4(1), vec3(x, 0, z)));
        scene->addChild(mesh);
        return mesh;
    }
};

TEST_F(SceneTest, CountsTheTimeBetweenFramesWithinReason) {
    struct Clock : FrameController {
        std::vector<double> times;
        void sceneEnterFrameHandler(Scene&, Viewport&, Image*, double dt) override { times.push_back(dt); }
    };
    const auto clock = make<Clock>();
    const auto group = make<Group>();
    group->addController(clock);
    frame();
    scene->addChild(group);
    // The controller is told seconds, kept between 1/60 and 0.25: 5 ms are raised to 1/60, 400 ms
    // are cut to 0.25, and 100 ms pass as 0.1. The frames before the group is added and after it
    // is removed are not reported.
    frame(5), frame(400), frame(100);
    scene->removeChild(group);
    frame();
    EXPECT_EQ(clock->times, (std::vector{1. / 60, 0.25, 0.1}));
}

TEST_F(SceneTest, FlashesAboutASecond) {
    scene->properties.setProperties({{"boomTime", 1}, {"distance", 1}});
    scene->setBoomTime(1);
    add(0x640000FF);
    std::vector<uint32_t> reds;
    // Takes the red channel from an ARGB pixel. The square's own red is 0x64 = 100, so the flash
    // adds 60, 45 and 30 in the first three frames and nothing in the last two.
    for (int i = 0; i < 5; ++i) reds.push_back(frame(300).at(0, 0) >> 16 & 255);
    EXPECT_EQ(reds, (std::vector<uint32_t>{160, 145, 130, 100, 100}));
}

TEST_F(SceneTest, ShowsWhatTheCameraSees) {
    // Without the fixed matrix, the camera added below decides what is seen.
    scene->properties.removeProperty("worldToScreen");
    const auto camera = make<Camera>(std::numbers::pi / 2, 1, 3);
    SceneNodeUtils::setLocalToWorld(camera.get(), glm::translate(mat4(1), vec3(0, 0, -2)));
    scene->addChild(camera);
    const mat4 place = glm::translate(mat4(1), vec3(2, 0, 0));
    // At distance 2 the camera sees from -4 to 4 in width, and the square covers the right part of
    // that.
    SceneNodeUtils::setLocalToWorld(add(0xFF0000FF).get(), glm::scale(place, vec3(2)));
    const Image picture = frame();
    EXPECT_EQ(picture.at(1, 0), Black);
    EXPECT_EQ(picture.at(3, 0), Red);

    const mat4& projection = camera->projection();
    // The window is twice as wide as high and the angle is 90 degrees, which gives 1 / 2 and 1.
    // The planes at 1 and 3 give 3 / (3 - 1) = 1.5 for the depth and -1 * 3 / (3 - 1) = -1.5 for
    // its offset.
    EXPECT_NEAR(projection[0][0], 0.5, 1e-6);
    EXPECT_NEAR(projection[1][1], 1, 1e-6);
    EXPECT_NEAR(projection[2][2], 1.5, 1e-6);
    EXPECT_NEAR(projection[3][2], -1.5, 1e-6);
    // The point is 2 in front of the camera. Its x is 2 * 0.5 / 2 = 0.5, three quarters of the way
    // across 4 pixels, hence 3. Its y is 1, the upper edge, hence 0. The third value is the
    // distance, which turns negative behind the camera.
    EXPECT_EQ(camera->project({2, 2, 0}), vec3(3, 0, 2));
    EXPECT_LT(camera->project({0, 0, -5}).z, 0);

    const auto second = make<Camera>();
    // A scene has one active camera: adding or enabling one disables the other. Removing the
    // active camera from the tree does not hand over to the second, which stays disabled.
    scene->addChild(second);
    EXPECT_EQ(scene->activeCamera(), second.get());
    EXPECT_FALSE(camera->enabled());
    camera->setEnabled(true);
    EXPECT_EQ(scene->activeCamera(), camera.get());
    scene->removeChild(camera);
    EXPECT_EQ(scene->activeCamera(), camera.get());
    EXPECT_FALSE(second->enabled());
}

TEST_F(SceneTest, DrawsLowLayersFirstAndTheNearestOnTop) {
    EXPECT_EQ(frame().at(0, 0), Black);
    // Moved to the left by 1, this square covers the first column but not the last, so column 3
    // shows what the other square does alone.
    add(0x00FF00FF, -1, .5, 11);
    const auto near = add(0xFF0000FF, 0, .2, 11);
    EXPECT_EQ(frame().at(0, 0), Red);
    // Layer 5 is now drawn before layer 11, and as the near square leaves no depth behind, the
    // farther green one covers it where both lie.
    near->material()->setProperties({{"depthTest", 30}, {"layer", 5}, {"depthWriteEnabled", false}});
    EXPECT_EQ(frame().at(0, 0), Green);
    EXPECT_EQ(frame().at(3, 0), Red);
    near->setVisible(false);
    EXPECT_EQ(frame().at(3, 0), Black);
    near->setVisible(true);
    EXPECT_EQ(scene->numPasses(), 2u);
    near->material()->setProperty("diffuseColor", 0x00FF00FF);
    EXPECT_EQ(frame().at(3, 0), Green);
    scene->removeAllChildren();
    EXPECT_EQ(near->drawCall(), nullptr);
    EXPECT_EQ(frame().at(0, 0), Black);
}

TEST_F(SceneTest, DrawsTheFarthestFirstWhereAPassAsksForIt) {
    struct Sorted : BasicShader {
        void initializeSettings(PassSettings& settings, ShaderDataBindings& mesh,
                                ShaderDataBindings& scene) override {
            BasicShader::initializeSettings(settings, mesh, scene);
            settings.depthSort = true;
            // With no depth written and each comparison passing, the square drawn last wins, so
            // the pixel reveals the drawing order.
            settings.depth = {false, GpuCompare::Always};
        }
    };
    effect = make<Effect>(make<Sorted>());
    const auto red = add(0xFF0000FF, 0, .2), green = add(0x00FF00FF, 0, .8);
    EXPECT_EQ(frame().at(0, 0), Red);
    SceneNodeUtils::setLocalToWorld(red.get(), glm::translate(mat4(1), vec3(0, 0, .9)));
    EXPECT_EQ(frame().at(0, 0), Green);
    // The ray starts at z = -1, so green is hit at 1.8 and red at 1.9, and the nearest comes
    // first. A limit of 1.5 ends before both.
    const std::vector hits{green, red};
    EXPECT_EQ(scene->cast({.5, .5, -1}, {0, 0, 1}), hits);
    EXPECT_TRUE(scene->cast({1.5, .5, -1}, {0, 0, 1}).empty());
    EXPECT_TRUE(scene->cast({.5, .5, -1}, {0, 0, 1}, 1.5).empty());
}

TEST_F(SceneTest, PlaysTimelinesOnItsNodes) {
    const auto alpha =
        make<ScalarTimeline>("alpha", std::vector<uint32_t>{0, 1000, 1500}, std::vector<double>{1, 1, 0});
    const auto visible = make<BoolenTimeline>("visible", 1500, std::vector{true, false});
    const auto animation =
        make<AnimationController>(std::vector<Ref<AbstractTimeline>>{alpha, visible}, false);
    // The type has no name, so its member function is reached through decltype below.
    struct : Tracked {
        int times = 0;
        void count(AnimationController&) { ++times; }
    } stops;
    animation->stopped.add(&stops, &decltype(stops)::count);
    const auto sprite = make<Sprite2D>(0, 0, 4, 2, nullptr, true);
    sprite->addController(animation);
    scene->addChild(sprite);
    frame(1250);
    EXPECT_EQ(sprite->alpha(), 1);
    animation->seek(0).play();
    frame(1250);
    // 1250 lies halfway between the keys at 1000 and 1500, so alpha is halfway from 1 to 0. The
    // animation advances by the whole 1250 ms and is not held to the limit of 0.25 seconds for
    // frame controllers.
    EXPECT_EQ(sprite->alpha(), 0.5);
    frame(500);
    EXPECT_FALSE(sprite->visible());
    EXPECT_FALSE(animation->isPlaying());
    // The animation has already ended by itself, so stop() neither applies the new position nor
    // gives another signal.
    animation->seek(0).stop();
    EXPECT_FALSE(sprite->visible());
    EXPECT_EQ(stops.times, 1);
    // Here it is playing, so stop() applies position 1100 at once, without a frame: alpha is 1 -
    // 100 / 500 = 0.8.
    animation->play().seek(1100).stop();
    EXPECT_TRUE(sprite->visible());
    EXPECT_EQ(sprite->alpha(), 0.8);
    EXPECT_EQ(stops.times, 2);
}

TEST_F(SceneTest, TakesAnEffectWheneverItComes) {
    const auto mesh = make<Mesh>(square(), make<Material>());
    scene->addChild(mesh);
    EXPECT_EQ(frame().at(0, 0), Black);
    mesh->material()->setEffect(effect);
    mesh->material()->setProperty("diffuseColor", 0xFF0000FF);
    EXPECT_EQ(frame().at(0, 0), Red);
    mesh->setMaterial(
        make<Material>(make<Effect>(make<BasicShader>()), PropertySet{{"diffuseColor", 0x00FF00FF}}));
    EXPECT_EQ(frame().at(0, 0), Green);
    mesh->material()->setEffect(nullptr);
    EXPECT_EQ(frame().at(0, 0), Black);
}

TEST_F(SceneTest, ScalesAReducedPictureToTheScreen) {
    struct Screen : ScaleViewportPostProcessingShader {
        std::string pixel(ShaderBuilder& b) override {
            // Green moves to the blue channel, which proves that the picture went through this
            // effect.
            return ScaleViewportPostProcessingShader::pixel(b) + ".brga";
        }
    };
    viewport.resize(5, 3);
    prepare(5, 3);
    add(0x00FF00FF, 1);
    scene->setPostProcessingEffect(make<Effect>(make<Screen>()));
    const Image picture = frame();
    EXPECT_EQ(picture.width(), 5);
    EXPECT_EQ(picture.at(0, 0), Black);
    EXPECT_EQ(picture.at(4, 2), 0xFF0000FF);  // the effect swaps the colour channels
    const auto target =
        *scene->postProcessingProperties().getProperty("backBuffer").get<Ref<TextureResource>>();
    // The scene is drawn into 4 x 2, powers of two not above the window's 5 x 3, and then scaled
    // up.
    EXPECT_EQ(target->width(), 4);
    EXPECT_EQ(target->height(), 2);
    scene->setPostProcessingEffect(nullptr);
    EXPECT_EQ(frame().at(4, 2), Green);
}

TEST_F(SceneTest, SaysWhichVertexComponentIsMissing) {
    struct Painted : BasicShader {
        std::string pixel(ShaderBuilder& b) override { return b.vary(4, b.attribute(VertexComponent::RGBA)); }
    };
    effect = make<Effect>(make<Painted>());
    EXPECT_THROW(
        try { add(0); } catch (const Error& error) {
            EXPECT_STREQ(error.what(), "Missing vertex component: 'r, g, b, a'.");
            throw;
        },
        Error);
}

TEST_F(SceneTest, DrawsTheOthersWhenAMeshDoesNotSuitANewPass) {
    struct Textured : BasicShader {
        std::string pixel(ShaderBuilder& b) override {
            return b.vary(4, "vec4(" + b.attribute(VertexComponent::ST) + ", 0, 1)");
        }
    };
    const auto lacks = add(0xFF0000FF), suits = add(0xFF0000FF);
    suits->setGeometry(
        make<Geometry>(std::vector{make<VertexStreamList>(std::vector{
                           square()->getVertexStream()->getSubStreamById(0),
                           VertexStream::fromVector(StreamUsage::STATIC, {&VertexComponent::ST},
                                                    std::array<float, 8>{0, 1, 0, 1, 0, 1, 0, 1})})},
                       square()->indexStream()));
    EXPECT_EQ(frame().at(0, 0), Red);
    const auto change = [this] {
        effect->setPasses({make<Textured>()});
        frame();
    };
    // The new pass needs coordinates that one mesh lacks, which throws. The other mesh must still
    // be drawn with the new pass, and the one that lacks them is left out until it gets a suitable
    // geometry.
    EXPECT_THROW(change(), Error);
    EXPECT_EQ(frame().at(0, 0), Green);
    scene->removeChild(suits);
    EXPECT_EQ(frame().at(0, 0), Black);
    lacks->setGeometry(suits->geometry());
    EXPECT_EQ(frame().at(0, 0), Green);
}

}  // namespace
