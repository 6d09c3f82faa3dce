#include "runtime/gpu/FrameSkippingDevice.h"

#include <gtest/gtest.h>

#include "tests/TestGpu.h"

namespace {

constexpr const char* Moving = R"(layout(std140) uniform Scene { vec4 scene[64]; };
uniform vec4 vc[2];
void main() { gl_Position = vc[0] + vc[1] + scene[2]; })";

// Draws three things, to a texture and to the screen. Tests can change everything about them.
struct FrameSkipping : testing::Test {
    GpuRecord record;
    GpuContext gpu{std::make_unique<FrameSkippingDevice>(std::make_unique<FakeGpu>(record))};
    const Ref<GpuProgram> program = gpu.createProgram(Moving, "void main() {}"),
                          other = gpu.createProgram(Moving, "void main() {}");
    const Ref<GpuTexture> texture = gpu.createTexture(4, 4), target = gpu.createRenderTexture(4, 4);
    const Ref<GpuBuffer> vertices = gpu.createVertexBuffer(3), indices = gpu.createIndexBuffer();

    std::array<float, 256> scene{};
    std::array<float, 12> constants{};
    std::array<float, 9> corners{};
    Ref<GpuProgram> used = program;
    Ref<GpuTexture> shown = texture;
    GpuBlending blending = GpuBlending::Normal;
    GpuState::Stencil stencil;
    std::optional<GpuState::Scissor> scissor;
    GpuSampler sampler;
    GpuClear background;
    int triangles = 3, things = 3;

    FrameSkipping() { gpu.upload(*indices, std::array<uint16_t, 9>{}); }

    // Returns the commands that the card receives in a frame.
    std::string frame() {
        record.events.clear();
        record.draws.clear();
        scene[0] += 1;  // the time, which the program doesn't read
        gpu.setSceneConstants(scene);
        gpu.upload(*vertices, corners);
        for (int i = 0; i < things; ++i) {
            gpu.setRenderToTexture(i ? nullptr : target);
            if (i < 2) gpu.clear(background);
            gpu.setProgram(used);
            gpu.setBlending(blending);
            gpu.setStencil(stencil);
            gpu.setScissor(scissor);
            gpu.setVertexBufferAt(0, vertices, 0, 3);
            gpu.setTextureAt(0, i == 1 ? target : shown);
            gpu.setSamplerAt(0, sampler);
            gpu.setConstants(GpuContext::Vertex, 0, constants);
            gpu.drawTriangles(indices, 0, triangles);
        }
        gpu.present();
        std::string all;
        for (const std::string& event : record.events) {
            if (event != "upload scene" && !event.starts_with("upload")) all += event + " ";
        }
        return all;
    }
    void rest() {
        for (int i = 0; i < 3; ++i) frame();
    }
};

constexpr const char* Whole = "clear draw clear draw draw present ";

TEST_F(FrameSkipping, SendsNothingOfAFrameThatIsLikeTheLast) {
    EXPECT_EQ(frame(), Whole);
    EXPECT_EQ(frame(), Whole);
    for (int i = 0; i < 5; ++i) EXPECT_EQ(frame(), "");
    EXPECT_TRUE(record.events.empty());
}

TEST_F(FrameSkipping, SendsAllOfAFrameInWhichAnythingDiffers) {
    const std::pair<const char*, std::function<void()>> changes[]{
        {"a constant that is read", [&] { constants[7] = 1; }},
        {"a constant of the scene that is read", [&] { scene[9] = 1; }},
        {"a corner", [&] { corners[4] = 1; }},
        {"the program", [&] { used = other; }},
        {"the texture", [&] { shown = gpu.createTexture(4, 4); }},
        {"the texture's pixels", [&] { gpu.upload(*shown, Image(4, 4)); }},
        {"the sampler", [&] { sampler.wrap = 0; }},
        {"the blending", [&] { blending = GpuBlending::Alpha; }},
        {"the stencil", [&] { stencil.reference = 1; }},
        {"the scissor", [&] { scissor = GpuState::Scissor{0, 0, 2, 2}; }},
        {"the background", [&] { background.color.r = 1; }},
        {"the triangles", [&] { triangles = 1; }},
        {"the back buffer", [&] { gpu.configureBackBuffer(8, 8, 0); }},
    };
    for (const auto& [what, change] : changes) {
        rest();
        ASSERT_EQ(frame(), "") << what;
        change();
        const std::string heard = frame();
        EXPECT_TRUE(heard.ends_with(Whole)) << what << ": " << heard;
        EXPECT_EQ(frame(), Whole) << what;  // sent once more, since what has changed will often change again
        EXPECT_EQ(frame(), "") << what;
    }
    for (const int count : {2, 3}) {
        rest();
        things = count;
        EXPECT_EQ(frame(), count == 2 ? "clear draw clear draw present " : Whole);
    }
    rest();
    constants[11] = 1;  // no program reads this constant, so the frame can be skipped
    EXPECT_EQ(frame(), "");
}

// Commands that were held back are sent with the state at the time of their call.
TEST_F(FrameSkipping, SendsHeldBackCommandsWithTheirOldState) {
    rest();
    gpu.setConstants(GpuContext::Vertex, 0, constants);
    record.draws.clear();
    scene[0] = 100;
    gpu.setSceneConstants(scene);
    gpu.setRenderToTexture(target);
    gpu.clear(background);
    gpu.setTextureAt(0, shown);
    gpu.drawTriangles(indices, 0, triangles);
    EXPECT_TRUE(record.draws.empty());
    gpu.setBlending(GpuBlending::Alpha);
    gpu.drawTriangles(indices, 0, triangles);
    ASSERT_EQ(record.draws.size(), 2u);
    EXPECT_EQ(record.draws[0].state.target.texture, target);
    EXPECT_EQ(record.draws[0].state.blending, GpuBlending::Normal);
    EXPECT_EQ(record.draws[0].changes, GpuChange::All);
    EXPECT_EQ(record.draws[1].state.blending, GpuBlending::Alpha);
    gpu.readBack();  // ends the frame; the next one is always sent
    EXPECT_EQ(frame(), Whole);
}

}  // namespace
