/*
 * Checks the pools that lend display nodes to slots. A slot names an effect and places it;
 * update() then shows what is in view and ends effects whose time is over. The fixture puts the
 * world into the scene and draws it once, then fills the pools in three steps: preloadAll(),
 * load() and loadAll(). Its shown() moves the pools on and counts the visible nodes directly below
 * the world's node.
 */
#include "world/EntityDisplayManager.h"

#include <gtest/gtest.h>

#include <deque>

#include "content/ResourceController.h"
#include "engine/particle/ParticleEmitterInstance.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Mesh.h"
#include "shell/Configuration.h"
#include "tests/world/TestWorld.h"
#include "world/PoolSlot.h"

namespace {

struct DisplayPools : testing::Test, WorldStage {
    PlainWorld world{scene};
    EntityDisplayManager& pools = *EntityDisplayManager::instance();

    DisplayPools() {
        world.addToScene();
        draw();
        pools.preloadAll(world);
        load();
        pools.loadAll(world);
    }
    size_t nodes() const { return world.displayObject()->numChildren(); }
    long shown(double dt = 0.01) {
        pools.update(dt);
        return std::ranges::count_if(world.displayObject()->children(), [](const auto& node) {
            return static_cast<VisibleNode&>(*node).visible();
        });
    }
};

TEST_F(DisplayPools, LendNodesToWhatIsInViewAndGrowOnlyWhenTheyMust) {
    const size_t atFirst = nodes();
    std::deque<PoolSlot> mines(4);
    for (PoolSlot& mine : mines) mine.apply("mine", 2);
    const auto place = [&](std::array<double, 4> ahead) {
        for (size_t i = 0; i < mines.size(); ++i) mines[i].transform->setTo(0, 500, ahead[i]);
        return shown();
    };
    EXPECT_EQ(place({5000, -0.9, -1.1, -50}), 2) << "the camera's near plane is at a distance of 1";
    // The other two mines come into view and make do with the nodes already there. Four in view at
    // once need two more.
    EXPECT_EQ(place({-50, -50, 10, 10}), 2);
    EXPECT_EQ(nodes(), atFirst);
    EXPECT_EQ(place({10, 10, 10, 10}), 4);
    EXPECT_EQ(nodes(), atFirst + 2);
    // At a distance of 10, nine units to the side is out of view. That hides two mines, and
    // removing the last slot hides another, so one is left.
    mines[0].transform->setX(-9);
    mines[1].transform->setX(9);
    mines.pop_back();
    EXPECT_EQ(shown(), 1);
}

// On weak devices, the graphics card moves the particles of an effect. If the effect is shown again, they
// must appear at its new place.
TEST_F(DisplayPools, ShowAnEffectAgainWhereItIsNow) {
    auto& resources = *ResourceController::instance();
    // Pools and cache are emptied first, so that the effects are loaded anew under the setting for
    // weak devices.
    pools.releaseAll();
    resources.removeAllCache();
    resources.setLawPerformanceEffect(true);
    pools.preloadAll(world);
    load();
    pools.loadAll(world);
    for (const float z : {10, 20, 30, 40, 50, 60}) {
        PoolSlot explosion;
        explosion.transform->setZ(z);
        explosion.apply("exploding", 10);
        ASSERT_EQ(shown(0), 1);
        // Hidden emitters are skipped, since they may still lie where they were last shown.
        for (const auto& effect : world.displayObject()->getDescendantsByType<ParticleEmitterInstance>()) {
            for (const auto& part :
                 effect->visible() ? effect->children() : std::vector<Ref<AbstractSceneNode>>())
                EXPECT_EQ(static_cast<Mesh&>(*part).getLocalToWorldTransform()[3].z, z);
        }
        shown(.5);  // the explosion's glow is over, but its smoke is still visible
        // Lets the explosion end, so that the next round can show the same nodes at another place.
        shown(30);
    }
}

TEST_F(DisplayPools, LetPickUpsFadeBeforeTheyFillThePicture) {
    PoolSlot item;
    item.apply("armor", 2);
    const auto alphaAt = [&](double ahead) {
        item.transform->setZ(ahead);
        EXPECT_EQ(shown(), 1);
        double least = 1;
        // Takes the least factor among the world's meshes; one without the property counts as
        // opaque.
        for (const Ref<Mesh>& mesh : world.displayObject()->getDescendantsByType<Mesh>())
            least = std::min(least, mesh->properties.getProperty("brushwoodFactor").number(1));
        return least;
    };
    world.camera()->setFieldOfView(Configuration::BATTLE_FOV);
    EXPECT_EQ(alphaAt(21), 1);
    EXPECT_NEAR(alphaAt(16.3), .5, .05);
    EXPECT_EQ(alphaAt(10), 0);
    EXPECT_EQ(alphaAt(21), 1);
    // The distance alone does not decide: 21 is fully opaque in the battle view but almost
    // invisible in the scope.
    world.camera()->setFieldOfView(Configuration::SCOPE_FOV);
    EXPECT_NEAR(alphaAt(21), .1, .01) << "a pickup must not hide what the player aims at";
    item.apply("diamond", 2);
    EXPECT_NEAR(alphaAt(21), .3, .01) << "a carried diamond must stay visible, since it shows who has it";
    EXPECT_EQ(alphaAt(10), 0);
    world.camera()->setFieldOfView(Configuration::BATTLE_FOV);
    // The diamond is given back after it has faded to 0, so a leftover value would show on its
    // next use.
    item.release();
    item.apply("diamond", 2);
    EXPECT_EQ(alphaAt(21), 1) << "a reused item must begin opaque";

    item.release();
    item.apply("itemFx", 2);
    world.camera()->setFieldOfView(Configuration::SCOPE_FOV);
    // This effect is switched off near the camera, not just faded, and must come back at a
    // distance.
    for (const auto& [ahead, glows] : {std::pair(1000, 1), {21, 0}, {1000, 1}}) {
        item.transform->setZ(ahead);
        EXPECT_EQ(shown(), glows) << ahead;
    }
}

TEST_F(DisplayPools, EndAnEffectWhenItIsOverAndForgetAllAtTheEnd) {
    PoolSlot flash, fire, gem;
    flash.transform->setZ(10);
    fire.transform->setZ(10);
    flash.apply("firing", 2);
    fire.apply("burning", 10);
    gem.apply("gem", 2);
    EXPECT_FALSE(gem) << "a beginner's battle has no gems, so none are loaded";
    EXPECT_EQ(shown(), 2);
    // After 30 s the flash is over, though its slot was not released. The fire goes on.
    EXPECT_EQ(shown(30), 1);
    EXPECT_EQ(pools.numItems("firing"), 0u);

    pools.releaseAll();
    EXPECT_EQ(nodes(), 0u);
    pools.preloadAll(world);
    PoolSlot next[2];
    for (PoolSlot& shadow : next) shadow.apply("tankShadow", 1);
    // Both slots were filled before releaseAll(). Letting go of them now must leave the two new
    // shadows alone.
    flash.release();
    fire.release();
    EXPECT_EQ(pools.numItems("tankShadow"), 2u)
        << "a handle from the previous battle must not end an effect of this one";
}

}  // namespace
