/*
 * Checks a GpuContext through fake drivers that write what reaches them into a shared GpuRecord.
 * One test sets the whole state again before each draw and compares the change flags that the
 * driver saw. The other follows a Stage3D through the creation, disposal and loss of its context,
 * using a list of events to which both the fixture's factory and a listener add. Contexts appear
 * on a later turn of the event loop, so that test runs the loop before it looks.
 */
#include "runtime/gpu/Gpu.h"

#include <gtest/gtest.h>

#include "tests/TestGpu.h"

namespace {

struct GpuTest : testing::Test {
    TestRuntime runtime;
    GpuRecord record;
    // The factory writes to `record`, which is declared before the stage and is therefore
    // destroyed after it.
    Stage3D stage{[this](const std::string& profile) {
        record.events.push_back("open " + profile);
        return std::make_unique<FakeGpu>(record);
    }};
};

TEST_F(GpuTest, SendsOnlyWhatDiffers) {
    GpuContext gpu(std::make_unique<FakeGpu>(record));
    const auto indices = gpu.createIndexBuffer();
    gpu.upload(*indices, std::array<uint16_t, 9>{});
    const auto vertices = gpu.createVertexBuffer(5);
    const auto texture = gpu.createTexture(4, 4);
    const auto program = gpu.createProgram("", ""), other = gpu.createProgram("", "");
    // Sets the complete state, changed or not, and returns the flags that the driver recorded for
    // this draw. Any flag beyond the expected ones would mean that an unchanged setting was sent
    // again.
    const auto draw = [&](const Ref<GpuProgram>& with, float constant, GpuBlending blending) {
        gpu.setRenderToBackBuffer();
        gpu.setProgram(with);
        gpu.setBlending(blending);
        gpu.setCulling(GpuFaces::Back);
        gpu.setDepthTest(true, GpuCompare::Less);
        // The two attributes share one buffer: offset 0 with size 3 and offset 3 with size 2 fill
        // the 5 it was created with.
        gpu.setVertexBufferAt(0, vertices, 0, 3);
        gpu.setVertexBufferAt(1, vertices, 3, 2);
        gpu.setTextureAt(0, texture);
        gpu.setSamplerAt(0, {.wrap = 0});
        gpu.setConstants(GpuContext::Vertex, 2, std::array{constant, 1.f, 1.f, 1.f});
        gpu.drawTriangles(indices, 3);
        return record.draws.back().changes;
    };
    const auto Normal = GpuBlending::Normal;
    EXPECT_EQ(draw(program, 7, Normal), GpuChange::All);
    EXPECT_EQ(draw(program, 7, Normal), 0u);
    EXPECT_EQ(draw(program, 7, GpuBlending::Alpha), GpuChange::Blending);
    EXPECT_EQ(draw(program, 8, GpuBlending::Alpha), GpuChange::Constants);
    // Each program keeps its own copy of the constants. It receives them again only if they have changed
    // since it was last used.
    EXPECT_EQ(draw(other, 8, GpuBlending::Alpha) & GpuChange::Constants, GpuChange::Constants);
    // The constants still hold 8, the value this program received last, so the switch back costs
    // the program change alone.
    EXPECT_EQ(draw(program, 8, GpuBlending::Alpha), GpuChange::Program);

    gpu.clear();  // changes the masks and the scissor, so they must be set again
    EXPECT_EQ(draw(program, 8, GpuBlending::Alpha),
              GpuChange::Colors | GpuChange::Depth | GpuChange::Stencil | GpuChange::Scissor);
    // Forgets what the driver has been given, so even equal values count as changed in the next
    // draw.
    gpu.invalidate();
    EXPECT_EQ(draw(program, 8, GpuBlending::Alpha), GpuChange::All);
    EXPECT_EQ(record.draws.back().count, 6);  // of the nine indices, draw() skips the first three
}

TEST_F(GpuTest, TellsOfEveryContextOnALaterTurn) {
    struct Viewport : Tracked {
        GpuTest& test;
        explicit Viewport(GpuTest& test) : test(test) { test.stage.onCreated.add(this, &Viewport::created); }
        void created() {
            const auto driver = test.stage.context()->driverInfo();
            test.record.events.push_back("created " + driver);
            if (driver != "SoftWare") return;
            // Gives the next driver another name. Otherwise the listener would dispose of that
            // context too and request again without end.
            test.record.driver = "second";
            test.stage.context()->dispose();
            test.stage.request("baselineConstrained");
        }
    } viewport(*this);

    record.driver = "SoftWare";
    stage.request("baseline");
    EXPECT_EQ(stage.context(), nullptr);
    runtime.loop.runFor(0);
    const auto lost = stage.context();
    stage.loseContext();
    stage.loseContext();  // the context is lost again before the first loss has been reported
    lost->clear();        // a lost context ignores this call
    runtime.loop.runFor(0);
    EXPECT_NE(stage.context(), lost);
    // The first two pairs come from the request and from the one made inside the listener. The two
    // losses then open a driver twice, with the profile requested last, but are reported by a
    // single creation.
    EXPECT_EQ(record.events,
              (std::vector<std::string>{"open baseline", "created SoftWare", "open baselineConstrained",
                                        "created second", "open baselineConstrained",
                                        "open baselineConstrained", "created second"}));
}

}  // namespace
