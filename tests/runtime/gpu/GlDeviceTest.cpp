#include "runtime/gpu/GlDevice.h"

#include <gtest/gtest.h>

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>

#include "runtime/display/Display.h"
#include "runtime/display/ScreenPainter.h"
#include "tests/TestGpu.h"

namespace {

constexpr const char* Vertex = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
uniform vec4 vc[4];
out vec2 at;
void main() {
    gl_Position = mat4(vc[0], vc[1], vc[2], vc[3]) * vec4(position, 1.);
    at = uv;
})";
constexpr const char* Plain = "uniform vec4 fc[1]; out vec4 color; void main() { color = fc[0]; }";
constexpr const char* Textured =
    "uniform sampler2D t2; in vec2 at; out vec4 color; void main() { color = texture(t2, at); }";

constexpr uint32_t Red = 0xFFFF0000, Green = 0xFF00FF00, Blue = 0xFF0000FF, White = 0xFFFFFFFF,
                   Black = 0xFF000000;

// Draws squares with corners at -1 and 1. x points to the right, y up, and the front faces the viewer.
struct GlDeviceTest : testing::Test, TestStage3D {
    GlDeviceTest() : TestStage3D(8, 8) { upload(); }
    Ref<GpuBuffer> vertices, indices;
    Ref<GpuProgram> plain, textured;

    void upload() {
        vertices = gpu().createVertexBuffer(5);
        gpu().upload(*vertices,
                     std::array<float, 20>{-1, 1, 0, 0, 0, 1, 1, 0, 1, 0, 1, -1, 0, 1, 1, -1, -1, 0, 0, 1});
        indices = gpu().createIndexBuffer();
        gpu().upload(*indices, std::array<uint16_t, 6>{0, 2, 1, 0, 3, 2});
        plain = gpu().createProgram(Vertex, Plain);
        textured = gpu().createProgram(Vertex, Textured);
    }
    void square(const glm::mat4& matrix, uint32_t argb, float alpha = 1) {
        const glm::vec4 color(argb >> 16 & 255, argb >> 8 & 255, argb & 255, 255 * alpha);
        gpu().setProgram(plain);
        gpu().setConstants(GpuContext::Fragment, 0, std::span(glm::value_ptr(color / 255.f), 4));
        draw(matrix);
    }
    void square(const glm::mat4& matrix, const Ref<GpuTexture>& texture, GpuSampler sampler = {}) {
        gpu().setProgram(textured);
        gpu().setTextureAt(2, texture);
        gpu().setSamplerAt(2, sampler);
        draw(matrix);
    }
    void draw(const glm::mat4& matrix) {
        gpu().setConstants(GpuContext::Vertex, 0, std::span(glm::value_ptr(matrix), 16));
        gpu().setVertexBufferAt(0, vertices, 0, 3);
        gpu().setVertexBufferAt(1, vertices, 3, 2);
        gpu().drawTriangles(indices);
    }
    // 2 x 2 pixels: red and green above blue and white.
    Ref<GpuTexture> corners(int levels = 1) {
        Image image(2, 2);
        constexpr std::array<uint32_t, 4> Colors{Red, Green, Blue, White};
        std::memcpy(image.edit(), Colors.data(), sizeof Colors);
        const auto texture = gpu().createTexture(2, 2, GpuFormat::Plain, levels);
        gpu().upload(*texture, image);
        return texture;
    }
};

const glm::mat4 Same(1);
glm::mat4 half(float x, float y) { return glm::scale(glm::translate(Same, {x, y, 0}), glm::vec3(0.5f)); }

TEST_F(GlDeviceTest, PutsThingsWhereTheMatricesSay) {
    gpu().clear();
    gpu().setCulling(GpuFaces::Back);
    gpu().setDepthTest(true, GpuCompare::Less);
    // z points into the screen. The second square is farther away, so it stays hidden behind the first one.
    const glm::mat4 camera = glm::perspectiveLH_ZO(glm::radians(90.f), 1.f, 1.f, 10.f);
    square(camera * glm::translate(Same, {-2, 2, 2}), Red);
    square(camera * glm::scale(glm::translate(Same, {0, 0, 4}), {4, 4, 1}), Blue);
    // Hidden, since it is in front of the near plane.
    square(camera * glm::translate(Same, {0, 0, 0.9f}), Green);
    square(camera * glm::translate(Same, {0, 0, 10.1f}), Green);  // hidden, since it is behind the far plane
    const glm::mat4 turned = glm::rotate(Same, glm::radians(180.f), glm::vec3(0, 1, 0));
    square(turned, Green);  // hidden, since it turns its back to the viewer
    const Image image = gpu().readBack();
    EXPECT_EQ(image.at(0, 0), Red);
    EXPECT_EQ(image.at(1, 1), Red);
    EXPECT_EQ(image.at(2, 2), Blue);
    EXPECT_EQ(image.at(0, 7), Blue);
    EXPECT_EQ(image.at(7, 7), Blue);
}

TEST_F(GlDeviceTest, KeepsPicturesUprightThroughARenderTarget) {
    const auto check = [&](const char* what) {
        const Image image = gpu().readBack();
        EXPECT_EQ(image.at(0, 0), Red) << what;
        EXPECT_EQ(image.at(7, 0), Green) << what;
        EXPECT_EQ(image.at(0, 7), Blue) << what;
        EXPECT_EQ(image.at(7, 7), White) << what;
    };
    const GpuSampler sharp{.filter = 0, .mip = 0, .wrap = 0};
    gpu().clear();
    square(Same, corners(), sharp);
    check("drawn at once");
    for (const int samples : {0, 4}) {
        const auto target = gpu().createRenderTexture(16, 16);
        gpu().setRenderToTexture(target, true, samples);
        gpu().clear();
        square(Same, corners(), sharp);
        gpu().setRenderToBackBuffer();
        gpu().clear();
        square(Same, target, sharp);
        check(samples ? "through a multisampled texture" : "through a texture");
    }
}

TEST_F(GlDeviceTest, ClearsWhateverTheMasksSay) {
    gpu().setColorMask(0);
    gpu().setDepthTest(false, GpuCompare::Less);
    gpu().setScissor({{0, 0, 4, 4}});
    gpu().clear({.depth = 0});
    square(Same, Green);
    gpu().clear({.color = gpuColor(0xFF0000FF)});
    gpu().setColorMask(15);
    square(Same, Blue);  // visible, since clear() has reset the depth, but only inside the scissor
    const Image image = gpu().readBack();
    EXPECT_EQ(image.at(3, 3), Blue);
    EXPECT_EQ(image.at(4, 3), Red);
    EXPECT_EQ(image.at(7, 7), Red);
}

TEST_F(GlDeviceTest, ComparesDepthsAsTheFlagsSay) {
    using enum GpuCompare;
    const std::pair<GpuCompare, std::array<bool, 3>> cases[] = {
        {Never, {false, false, false}},        {Less, {true, false, false}},
        {Equal, {false, true, false}},         {LessOrEqual, {true, true, false}},
        {Greater, {false, false, true}},       {NotEqual, {true, false, true}},
        {GreaterOrEqual, {false, true, true}}, {Always, {true, true, true}}};
    for (const auto& [compare, shown] : cases) {
        for (const int i : {0, 1, 2}) {
            gpu().clear({.depth = 0.5f});
            gpu().setDepthTest(false, compare);
            square(glm::translate(Same, {0, 0, 0.25f * static_cast<float>(i + 1)}), Red);
            EXPECT_EQ(gpu().readBack().at(4, 4), shown[i] ? Red : Black) << static_cast<int>(compare) << i;
        }
    }
}

TEST_F(GlDeviceTest, DrawsWhereTheStencilLetsIt) {
    gpu().clear();
    gpu().setStencil({.pass = GpuAction::Set, .reference = 3});
    square(half(-0.5f, 0.5f), Red);
    gpu().setStencil({.compare = GpuCompare::NotEqual, .reference = 3});
    square(Same, Green);
    const Image image = gpu().readBack();
    EXPECT_EQ(image.at(3, 3), Red);
    EXPECT_EQ(image.at(4, 4), Green);
}

TEST_F(GlDeviceTest, GivesEveryProgramTheConstantsOfTheScene) {
    gpu().clear();
    gpu().setProgram(gpu().createProgram(Vertex, R"(
        layout(std140) uniform Scene { float time; vec4 fog; };
        out vec4 color;
        void main() { color = fog * time; })"));
    gpu().setSceneConstants(std::array<float, 8>{0.5f, 0, 0, 0, 2, 0, 2, 2});
    draw(Same);
    EXPECT_EQ(gpu().readBack().at(4, 4), 0xFFFF00FFu);
}

TEST_F(GlDeviceTest, ReadsTexturesWithAndWithoutSmallerLevels) {
    gpu().clear();
    square(half(-0.5f, 0.5f), corners(1), {.filter = 0, .mip = 2});
    // At a distance, the picture is the average of its four pixels.
    square(half(0.5f, 0.5f), corners(GpuContext::allLevels(2, 2)), {.filter = 1, .mip = 2});
    square(glm::scale(glm::translate(Same, {0.125f, -0.125f, 0}), glm::vec3(0.125f)),
           corners(GpuContext::allLevels(2, 2)), {.filter = 1, .mip = 2});
    const Image image = gpu().readBack();
    EXPECT_EQ(image.at(0, 0), Red);
    EXPECT_EQ(image.at(3, 3), White);
    EXPECT_EQ(image.at(4, 4), 0xFF808080);
}

TEST_F(GlDeviceTest, BlendsPremultipliedImages) {
    gpu().clear({.color = {0, 0, 1, 1}});
    gpu().setBlending(GpuBlending::Premultiplied);
    square(half(-0.5f, 0.5f), 0xFF800000, 0.5f);
    gpu().setBlending(GpuBlending::Alpha);
    square(half(0.5f, 0.5f), Red, 0.5f);
    const Image image = gpu().readBack();
    for (const int x : {0, 7}) {
        EXPECT_NEAR(image.at(x, 0) >> 16 & 255, 128, 1);
        EXPECT_NEAR(image.at(x, 0) & 255, 128, 1);
        EXPECT_EQ(image.at(x, 0) >> 24, 255u);  // the back buffer is always opaque
    }
}

TEST_F(GlDeviceTest, DrawsTheSameAfterALostContext) {
    const auto scene = [&] {
        gpu().clear({.color = {0, 1, 0, 1}});
        square(half(-0.5f, -0.5f), corners());
        gpu().present();
        return gpu().readBack().png();
    };
    const Bytes before = scene();
    const auto oldVertices = vertices, oldIndices = indices;
    const auto oldPlain = plain;
    const auto oldTexture = corners();
    auto oldTarget = gpu().createRenderTexture(8, 8);

    stage.loseContext();
    runtime.loop.runFor(0);
    prepare(8, 8);
    gpu().clear();
    draw(Same);  // draws with resources that were created before the loss
    gpu().setRenderToTexture(oldTarget);
    gpu().clear({.color = {1, 0, 0, 1}});
    gpu().upload(*oldVertices, std::array<float, 5>{});
    EXPECT_EQ(gpu().readBack().at(4, 4), Black);

    upload();
    square(Same, oldTexture);
    oldTarget = nullptr;
    gpu().setRenderToBackBuffer();
    EXPECT_EQ(scene(), before);
}

TEST_F(GlDeviceTest, PresentsAPictureThatStaysUntilTheNext) {
    gpu().clear({.color = {1, 0, 0, 1}});
    EXPECT_EQ(stage.picture().texture, 0u);
    gpu().present();
    const GpuPicture picture = stage.picture();
    EXPECT_NE(picture.texture, 0u);
    prepare(16, 4);
    gpu().clear();
    EXPECT_EQ(stage.picture().texture, picture.texture);
    gpu().present();
    EXPECT_EQ(stage.picture().place.width, 16);
    stage.visible = false;
    EXPECT_EQ(stage.picture().texture, 0u);
}

TEST_F(GlDeviceTest, SharesTheCardWithTheDisplayList) {
    ScreenPainter painter(window);
    NodeGroup root;
    const auto clipped = make<NodeGroup>();
    const auto disc = make<Shape>(), plate = make<Shape>();
    disc->beginFill(0);
    disc->circle(6, 6, 2);
    plate->beginFill(0xFF00FF);
    plate->rect(0, 0, 8, 8);
    clipped->setMask(disc);
    clipped->add(plate);
    root.add(clipped);

    const auto texture = corners();
    for (int frame = 0; frame < 3; ++frame) {
        gpu().clear();
        gpu().setCulling(GpuFaces::Back);
        square(Same, texture, {.filter = 0, .mip = 0});
        if (frame != 1) gpu().present();  // in frame 1, the previous picture must be shown again
        const GpuPicture picture = stage.picture();
        painter.draw(root, picture.texture, picture.place);
        stage.invalidate();
        const Image image = painter.read();
        EXPECT_EQ(image.at(1, 1), Red) << frame;
        EXPECT_EQ(image.at(6, 1), Green) << frame;
        EXPECT_EQ(image.at(1, 6), Blue) << frame;
        EXPECT_EQ(image.at(6, 6), 0xFFFF00FF) << frame;
        window.swap();
    }
}

// An image of 8 x 4 pixels with two mip levels. The left half of the larger one is red, all else is blue.
Bytes compressed(uint8_t code) {
    Bytes file{'A', 'T', 'F', 0, 0, 0, code, 3, 2, 2};
    const Bytes red{0xFF, 0x00, 0x00, 0x00, 0, 0, 0, 0}, blue{0x00, 0x00, 0xFF, 0x00, 0, 0, 0, 0};
    const Bytes opaque{255, 0, 0, 0, 0, 0, 0, 0};
    const auto level = [&](const std::vector<Bytes>& blocks) {
        const size_t size = blocks.size() * (code == 5 ? 16 : 8);
        file.insert(file.end(), {static_cast<uint8_t>(size), 0, 0, 0});
        for (const Bytes& block : blocks) {
            if (code == 5) file.insert(file.end(), opaque.begin(), opaque.end());
            file.insert(file.end(), block.begin(), block.end());
        }
    };
    level({red, blue});
    level({blue});
    return file;
}

TEST_F(GlDeviceTest, DrawsCompressedImagesAndRefusesDamagedOnes) {
    for (const uint8_t code : {3, 5}) {
        const Bytes file = compressed(code);
        const auto image = CompressedImage::read(file);
        ASSERT_TRUE(image);
        const auto texture = gpu().createTexture(image->width, image->height, image->format, 2);
        gpu().upload(*texture, *image);
        gpu().clear();
        square(Same, texture, {.filter = 0, .mip = 0});
        const Image seen = gpu().readBack();
        EXPECT_GT(seen.at(0, 0) >> 16 & 255, 250u);
        EXPECT_LT(seen.at(0, 0) & 255, 5u);
        EXPECT_GT(seen.at(7, 7) & 255, 250u);

        for (size_t length = 0; length < file.size(); ++length)
            EXPECT_FALSE(CompressedImage::read(Span(file).first(length))) << length;
        const std::pair<size_t, uint8_t> damages[] = {{0, 'B'}, {6, 2},  {7, 4},  {7, 255}, {8, 15},
                                                      {9, 0},   {9, 99}, {10, 7}, {13, 1}};
        for (const auto& [place, value] : damages) {
            Bytes damaged = file;
            damaged[place] = value;
            EXPECT_FALSE(CompressedImage::read(damaged)) << place;
        }
    }
}

TEST_F(GlDeviceTest, SaysWhatIsWrongInAProgram) {
    try {
        gpu().createProgram(Vertex, "out vec4 color;\nvoid main() { color = colour; }");
        FAIL();
    } catch (const Error& error) {
        EXPECT_NE(std::string(error.what()).find("fragment program: 0:2"), std::string::npos) << error.what();
    }
}

}  // namespace
