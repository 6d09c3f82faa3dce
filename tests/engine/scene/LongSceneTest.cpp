/*
 * Renders a busy scene for 600 frames while contexts are lost and the window changes size, and
 * compares whole pictures with the first one. World builds the scene once; at() then places each
 * object from the time alone and draws a frame. As no position depends on the frame before, a
 * difference between compared pictures must come from state that the engine kept or lost on the
 * way.
 */
#include <gtest/gtest.h>

#include <numbers>

#include "engine/render/BasicShader.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Sprite2D.h"
#include "tests/engine/TestScene.h"

namespace {

// 300 meshes that move in circles, with quads that move over them. Every second, all are back where they
// began.
struct World : TestScene {
    Ref<Group> interface = make<Group>();
    std::vector<Ref<Mesh>> meshes;
    std::vector<Ref<Sprite2D>> sprites;

    World() : TestScene(64, 36) {
        // The picture is to depend on the camera added below and not on a fixed matrix in the
        // scene's properties.
        scene->properties.removeProperty("worldToScreen");
        const auto camera = make<Camera>(1.2, 1, 200);
        SceneNodeUtils::setLocalToWorld(camera.get(), glm::translate(mat4(1), vec3(0, 0, -40)));
        scene->addChild(camera);

        const auto effect = make<Effect>(make<BasicShader>());
        const auto shape = square();
        const std::vector textures{texture(2, {0xFFFF0000, 0xFF00FF00, 0xFF0000FF, 0xFFFFFFFF}),
                                   texture(1, {0x80402000}), texture(1, {0xFF808080})};
        for (int i = 0; i < 300; ++i) {
            const auto mesh = make<Mesh>(shape, make<Material>(effect));
            // Every third mesh stays without a texture, and the others take the second or the
            // third one. With the blending set on every seventh, this mixes several kinds of draw
            // state in one scene.
            if (i % 3) mesh->material()->setProperty("diffuseMap", textures[i % 3]);
            if (i % 7 == 0) mesh->material()->setProperty("blending", GpuBlending::Premultiplied);
            scene->addChild(meshes.emplace_back(mesh));
        }
        for (int i = 0; i < 40; ++i) {
            sprites.push_back(make<Sprite2D>(0, 0, 5, 4, textures[i % 3], i % 2));
            // The sprites are spread over layers 60 to 63, with neighbours in the list on
            // different layers.
            sprites.back()->setLayer(60 + i % 4);
            interface->addChild(sprites.back());
        }
        scene->addChild(interface);
    }
    Image at(double second) {
        const double turn = 2 * std::numbers::pi * second;
        for (size_t i = 0; i < meshes.size(); ++i) {
            const double angle = turn + i;
            // The factor 3 is whole, so the height also repeats after a full turn. Depths run from
            // 0 to 49, which is 40 to 89 in front of the camera and so between its planes at 1 and
            // 200.
            const vec3 place(20 * std::cos(angle), 12 * std::sin(angle * 3), i % 50);
            SceneNodeUtils::setLocalToWorld(meshes[i].get(), glm::translate(mat4(1), place));
        }
        for (size_t i = 0; i < sprites.size(); ++i) {
            sprites[i]->setX(i * 1.5 + 3 * std::sin(turn));
            sprites[i]->setY(i % 8 * 4);
            sprites[i]->setRotate(turn);
        }
        return frame();
    }
};

bool same(const Image& a, const Image& b) {
    // The sizes are compared first, so that memcmp does not read past the end of a smaller
    // picture.
    return a.width() == b.width() && a.height() == b.height() &&
           std::memcmp(a.pixels(), b.pixels(), size_t(a.width()) * a.height() * 4) == 0;
}

TEST(LongScene, LooksTheSameThroughLostContextsAndResizes) {
    World world;
    const Image first = world.at(0);
    // Makes sure that the scene is really drawn; otherwise empty pictures would agree with each
    // other.
    ASSERT_GT(world.scene->numDrawCalls(), 300u);
    constexpr int Second = 10;  // frames
    for (int frame = 1; frame <= 60 * Second; ++frame) {
        // With Second at 10 this holds for frames 5, 115, 225 and so on, halfway between two
        // compared frames. Frame 225 falls into a spell with the small window, so a loss is met at
        // both sizes.
        const bool lost = frame % (11 * Second) == 5;  // the graphics context is lost five times
        if (lost) {
            world.stage.loseContext();
            // The new context is opened in the event loop, so this must come before the scene is
            // prepared and drawn again.
            world.runtime.loop.runFor(0);
        }
        // Frames 20 to 29 of each 40 are small. Frame 30 goes back to the full size and is
        // compared at once.
        const bool small = frame / Second % 4 == 2;
        const int width = small ? 48 : 64, height = small ? 40 : 36;
        if (lost || width != world.viewport.width()) {
            world.viewport.resize(width, height);
            world.prepare(width, height);
        }
        // The remainder is exactly 0 on compared frames, so the positions are computed from the
        // same numbers as for the first picture, and no rounding error can spoil the comparison
        // byte by byte.
        const Image picture = world.at(double(frame % Second) / Second);
        if (frame % Second == 0 && !small) {
            ASSERT_TRUE(same(picture, first)) << frame;
        }
    }
}

}  // namespace
