#pragma once
#include "engine/render/Geometry.h"
#include "engine/resource/TextureResource.h"
#include "engine/resource/Viewport.h"
#include "engine/scene/Mesh.h"
#include "engine/scene/Scene.h"
#include "shell/FrameClock.h"
#include "tests/TestGpu.h"

// A scene that is really rendered into a small picture. Without a camera it shows coordinates from -1 to 1.
struct TestScene : TestStage3D {
    Viewport viewport;
    Ref<Scene> scene = make<Scene>();

    TestScene(int width, int height) : TestStage3D(width, height), viewport(stage, width, height) {
        viewport.backgroundColor = 0x000000FF;
        scene->properties.setProperty("worldToScreen", mat4(1));
    }

    Image frame(int ms = 20) {
        setFrameClock(frameClock() + ms);
        Image picture;
        scene->render(viewport, &picture);
        return picture;
    }

    // Returns a square that fills the picture and faces the viewer. Texture coordinates start with (0, 0) at
    // the top left.
    static Ref<Geometry> square() {
        const auto vertices = VertexStream::fromVector(
            StreamUsage::READ_WRITE, {&VertexComponent::XYZ, &VertexComponent::UV},
            std::array<float, 20>{-1, 1, 0, 0, 0, 1, 1, 0, 1, 0, 1, -1, 0, 1, 1, -1, -1, 0, 0, 1});
        return make<Geometry>(std::vector{make<VertexStreamList>(std::vector{vertices})},
                              IndexStream::fromVector(StreamUsage::READ_WRITE, {0, 2, 1, 0, 3, 2}));
    }
    // Pixels are 0xAARRGGBB, premultiplied.
    static Ref<TextureResource> texture(int width, const std::vector<uint32_t>& pixels) {
        Image image(width, static_cast<int>(pixels.size()) / width);
        std::memcpy(image.edit(), pixels.data(), pixels.size() * 4);
        const auto texture = make<TextureResource>();
        texture->setContentFromBitmapData(image, false);
        return texture;
    }
};
