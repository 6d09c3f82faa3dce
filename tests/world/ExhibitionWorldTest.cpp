/*
 * Checks the hangar: its orbiting camera, the photo mode that draws the tank into a texture, and
 * the lamp that lights the tank. The fixture loads the tank, chooses the exhibition mode, enters
 * the scene and starts the camera. The tests then switch modes and look at the result. Some of
 * them check that leaving the hangar also resets what tanks outside it use.
 */
#include "world/ExhibitionWorld.h"

#include <gtest/gtest.h>

#include "engine/render/NearTankShader.h"
#include "engine/render/RenderTarget.h"
#include "engine/resource/GraphicsController.h"
#include "engine/scene/Sprite2D.h"
#include "tests/TestGpu.h"
#include "tests/world/TestWorld.h"
#include "world/ExhibitionCameraController.h"
#include "world/Map.h"
#include "world/MapDisplayObject.h"
#include "world/TankDisplayObject.h"
#include "world/TankEffect.h"

namespace {

constexpr double Pi = std::numbers::pi;

struct Hangar : testing::Test, WorldStage {
    ExhibitionWorld world{scene};
    ExhibitionCameraController& orbit = world.cameraController();

    Hangar() {
        world.setTankModel(4);
        load();
        world.setToExhibtionMode();
        world.addToScene();
        world.startCamera();
    }
    void pass(double seconds) {
        // Moves the world in steps of 0.02 s and draws once at the end, so 0.08 s makes four
        // steps.
        for (int i = 0; i < std::lround(seconds * 50); ++i) world.update(0.02);
        draw();
    }
};

TEST_F(Hangar, OpensWithASpinThatDiesDownToAnIdleTurn) {
    EXPECT_DOUBLE_EQ(orbit.yaw(), 7 * Pi / 4);
    pass(1);
    EXPECT_NEAR(orbit.yawVel, 3 * 0.364, 0.01);
    pass(20);
    const double before = orbit.yaw();
    pass(1);
    EXPECT_NEAR(orbit.yaw() - before, 0.1, 1e-6);
    // The idle turn has added 0.1 radians in a second. Once a finger holds the tank, another
    // second must add nothing.
    orbit.isEffective = true;
    pass(1);
    EXPECT_NEAR(orbit.yaw() - before, 0.1, 1e-6) << "the turn must not fade while a finger holds it";
}

TEST_F(Hangar, KeepsTheCameraWithinItsLimitsAndGlidesTheShortWay) {
    orbit.enableAutoRotate = false;
    orbit.setYaw(0);
    orbit.pitch = 3;
    orbit.mouseWheelHandler(30);
    draw();
    // Pitch and wheel went past their limits. At yaw 0 that leaves the camera on the x axis, at a
    // height of 1 and about 9.17 from the middle.
    EXPECT_LT(glm::distance(world.camera()->position(), vec3(11 / 1.2, 1, 0)), 1e-4);

    orbit.setYaw(0.2);
    // The short way leads down through 0, since 6.2 is only 0.083 below a full turn. Four steps of
    // 0.04 bring the yaw from 0.2 to 0.04; the next four would go 0.037 too far, so the last one
    // must stop at 6.2.
    orbit.setTargetPosition({{6.2, orbit.pitch, 11, {0, 1, 0}}});
    pass(0.08);
    EXPECT_NEAR(orbit.yaw(), 0.04, 1e-9);
    pass(0.08);
    EXPECT_NEAR(orbit.yaw(), 6.2, 1e-9);

    world.startCamera();
    pass(0.9);
    EXPECT_NEAR(orbit.distance, 20, 1e-9);
    EXPECT_NEAR(orbit.yaw(), 6.2, 1e-9);
}

TEST_F(Hangar, HasTheWholeTankBetweenThePanelsFromAllSides) {
    const auto muzzle = [&] {
        const vec4 seen =
            world.camera()->worldToScreen() * vec4(vec3(world.tank().modelInfo()->gunMuzzlePoisiton), 1);
        // The division by w turns the point into screen coordinates from -1 to 1, the same ones in
        // which freeArea is compared below.
        return glm::dvec2(seen.x, seen.y) / double(seen.w);
    };
    world.freeArea = {.low = {-.43, -.53}, .high = {.42, .75}};
    orbit.yawVel = 0;
    draw();  // the camera needs a frame to learn the window's size
    for (double yaw = 0; yaw < 2 * Pi; yaw += Pi / 4) {
        orbit.setYaw(yaw);
        pass(2);
        EXPECT_GT(muzzle().x, world.freeArea.low.x - .02) << yaw;
        EXPECT_LT(muzzle().x, world.freeArea.high.x + .02) << yaw;
    }
}

TEST_F(Hangar, DrawsTheTankIntoAPhotoUntilItIsShownOrLeft) {
    const auto target = [&](const TankDisplayObject& tank) {
        draw();
        // An empty target means that the pass draws to the window.
        return tank.bodyModel()->drawCall()->pass().settings.target;
    };
    world.setToPhotoMode();
    const auto photo = target(world.tank());
    ASSERT_TRUE(photo);
    EXPECT_EQ(world.getTankPhoto(300, 200)->bindings().getProperty("diffuseMap"), Value(photo->texture));
    world.setToExhibtionMode();
    EXPECT_FALSE(target(world.tank()));

    const auto other = make<TankDisplayObject>();
    other->setTankModel(4);
    // This tank hangs on the scene itself and so outlives the world. It shows whether the photo
    // target is gone for other tanks too.
    scene->addChild(other);
    world.setToPhotoMode();
    world.dispose();
    EXPECT_FALSE(target(*other));
}

TEST_F(Hangar, IsNotDrawnBehindThePhoto) {
    const MapDisplayObject& hall = world.map()->displayObject();
    world.setToPhotoMode();
    EXPECT_FALSE(hall.computedVisibility()) << "the hall is hidden behind the result page's own picture";
    world.removeFromScene();
    world.setToExhibtionMode();
    world.addToScene();
    EXPECT_TRUE(hall.computedVisibility());
}

TEST_F(Hangar, LightsTheTankByItsLampOnlyWhileItIsOnShow) {
    const auto lit = [] {
        // The effect is reached through one shared instance, so a lamp shader left in it would
        // also light tanks elsewhere.
        return dynamic_cast<const NearTankShader*>(TankEffect::instance()->effect()->getPass().get()) !=
               nullptr;
    };
    EXPECT_TRUE(lit());
    world.setToPhotoMode();
    EXPECT_TRUE(lit()) << "the result page changes only the colour of the lamps";
    world.setToExhibtionMode();
    EXPECT_TRUE(lit());
    world.removeFromScene();
    EXPECT_FALSE(lit());
    world.setToExhibtionMode();
    world.dispose();
    EXPECT_FALSE(lit()) << "the hangar's lamp must not light a battle";
}

TEST_F(Hangar, TakesThePhotoAsSmoothAsTheWindow) {
    // The fake GPU writes into record, which is declared first so that it is destroyed after the
    // card.
    GpuRecord record;
    Stage3D card{[&](const std::string&) { return std::make_unique<FakeGpu>(record); }};
    runtime.services.stage3D = &card;
    GraphicsController::instance()->setStage(runtime.stage);
    runtime.loop.runFor(0);
    Viewport& window = *GraphicsController::instance()->viewport();
    world.setToPhotoMode();
    scene->render(window);
    // Draws into the window have no texture as target, so this finds the first one into the photo.
    const auto photo = std::ranges::find_if(
        record.draws, [](const auto& draw) { return draw.state.target.texture != nullptr; });
    ASSERT_NE(photo, record.draws.end());
    EXPECT_EQ(photo->state.target.samples, window.antiAliasing());
}

}  // namespace
