#include <cstdio>
#include <ctime>

#include "bench/Bench.h"
#include "engine/scene/MainScene.h"
#include "engine/scene/Mesh.h"
#include "runtime/gpu/FastSoftwareRendering.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"
#include "ui/core/UIWindow.h"

namespace {

// Creates the most expensive view of a battle: the player looks along the whole map and sees seven tanks.
void gather(Fight& fight) {
    fight.put(fight.fighter(), {0, -84});
    double along = 0;
    for (arena::Fighter* foe : fight.foes()) {
        fight.put(*foe, {along - 15, -68 + std::fmod(along, 10) * 1.6}, 3);
        along += 5;
    }
    const Scene& scene = *MainScene::instance()->scene;
    std::printf("  %zu draws, %zu triangles\n", scene.numDrawCalls(), scene.numTriangles());
}

// Uses a GPU device that draws nothing. Baseline: one matrix product for each visible mesh.
const Bench ourWork("our work for a frame of a battle", [](const Compare& compare) {
    Game game;
    Fight fight(game, {.calm = true});
    gather(fight);
    auto meshes = MainScene::instance()->scene->getDescendantsByType<Mesh>();
    std::erase_if(meshes, [](const Ref<Mesh>& mesh) { return !mesh->computedVisibility(); });
    int frame = 0;
    compare(
        [&] {
            for (const auto& mesh : meshes) doNotOptimize(mesh->getLocalToWorldTransform() * mesh->transform);
        },
        [&] {
            const auto& tanks = Fight::world().players();
            if (++frame % 8 == 0) tanks[frame / 8 % tanks.size()]->displayObject().fire();
            Fight::world().updateDisplay(1. / 30);
            uiWindow().update(1. / 30);
            MainScene::instance()->render();
        });
});

const Bench quiet("a battle's quiet frame", [](const Compare& compare) {
    Game game;
    Fight fight(game, {.calm = true});
    gather(fight);
    game.wait(5000);
    compare([] { MainScene::instance()->render(); },
            [] {
                Fight::world().updateDisplay(1. / 30);
                uiWindow().update(1. / 30);
                MainScene::instance()->render();
            });
});

// Each frame is drawn by this machine's OpenGL driver and read back. Baseline: the same frame with an empty
// scene.
const Bench picture("the picture of a battle, 1280 x 800", [](const Compare& compare) {
    const FastSoftwareRendering asTheProgram;
    Game game({.width = 1280, .height = 800, .drawn = true});
    Fight fight(game, {.frames = 60'000, .calm = true});
    gather(fight);
    const auto draw = [&](bool scene) {
        MainScene::instance()->scene->setVisible(scene);
        doNotOptimize(game.image());
    };
    compare([&] { draw(false); }, [&] { draw(true); });
    double least = 1e9;
    for (int i = 0; i < 100; ++i) {
        const std::clock_t from = std::clock();
        draw(true);
        least = std::min(least, double(std::clock() - from) * 1e3 / CLOCKS_PER_SEC);
    }
    printResult("the same, all cores together", "%7.1f ms", least);
});

}  // namespace
