/*
 * Follows a viewport from the opening of its graphics context through a loss and a resize. The
 * controller takes the stage, the stage layer opens fake cards through the factory below, and both
 * the factory and the cards write to one record. The work happens in the event loop, so a test
 * changes something and then calls events(), which runs the loop and hands over the record.
 */
#include "engine/resource/GraphicsController.h"

#include <gtest/gtest.h>

#include "engine/resource/EngineSettings.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/resource/TextureResource.h"
#include "tests/TestGpu.h"

namespace {

struct ViewportTest : testing::Test, Tracked {
    TestRuntime runtime;
    GpuRecord record;
    // The factory and its cards use the record, so this member must come after it.
    Stage3D layer{[this](const std::string& profile) {
        record.events.push_back("open " + profile);
        return std::make_unique<FakeGpu>(record);
    }};
    ViewportTest() { runtime.services.stage3D = &layer; }

    std::vector<std::string> events() {
        runtime.loop.runFor(0);
        return std::exchange(record.events, {});
    }
};

using Events = std::vector<std::string>;

TEST_F(ViewportTest, TellsOfContextsThatFollowALostOne) {
    // With this driver name the first context is given up and a second one is opened with the
    // constrained profile. After a loss that profile is opened directly.
    record.driver = "A SOFTWARE renderer";
    GraphicsController::instance()->setStage(runtime.stage);
    Viewport& viewport = *GraphicsController::instance()->viewport();
    viewport.lostContext.add(this, [this](Viewport&) { record.events.push_back("lost"); });
    EXPECT_FALSE(viewport.ready());
    EXPECT_EQ(events(), (Events{"open baseline", "open baselineConstrained", "back buffer 1280x720x4"}));
    EXPECT_TRUE(viewport.ready());
    const auto texture = make<TextureResource>();
    texture->texURL = "skin.png";
    layer.loseContext();
    // The signal comes after the new back buffer has been set up, so a listener can already use
    // the new context. The first opening gives no such signal.
    EXPECT_EQ(events(), (Events{"open baselineConstrained", "back buffer 1280x720x4", "lost"}));
    EXPECT_NE(ResourceLibrary::instance()->getItem("skin.png"), nullptr);  // the texture is loaded again
}

TEST_F(ViewportTest, FollowsTheStageAsFarAsTheEngineCanDraw) {
    auto& controller = *GraphicsController::instance();
    controller.setStage(runtime.stage);
    // Drops the events of the opening, so that the next check sees the resize alone.
    events();
    runtime.stage.resize(5000, 700);
    // Only the side that is too long is cut: 5000 becomes 4096 while 700 stays. The controller
    // goes on reporting the full width of the stage.
    EXPECT_EQ(events(), Events{"back buffer 4096x700x4"});
    EXPECT_EQ(controller.viewport()->width(), 4096);
    EXPECT_EQ(controller.width(), 5000);
}

}  // namespace
