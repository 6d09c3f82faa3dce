/*
 * Times a tank's way from its files to a finished frame, against the bare work of reading,
 * decoding and drawing. Show holds the runtime, window and scene, and its load() runs one full
 * round: load the mesh, wait for the library, draw, then remove everything again. Beside the
 * comparison it notes how much CPU time the main thread spent, which compare() does not tell.
 */
#include <GLES3/gl3.h>

#include <ctime>

#include "bench/Bench.h"
#include "content/ResourceController.h"
#include "engine/render/RimShader.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/resource/Viewport.h"
#include "engine/scene/Scene.h"
#include "runtime/base/Codecs.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/SystemRuntime.h"
#include "runtime/system/Window.h"

namespace {

constexpr const char *Model = "assets/model/tank/taurus/tank.QXM",
                     *Pictures[] = {"assets/texture/tank/taurus/skin.atf",
                                    "assets/texture/tank/taurus/relief.atf"};

// Counts the CPU time of the calling thread, so waiting and the work of other threads are left
// out. For example, 1 s and 500,000 ns give 1000.5.
double threadMs() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// The members build on each other in this order: the stage needs the window, and the viewport the
// stage.
struct Show {
    SystemRuntime system{{.version = "1", .folder = "brakmoor-bench"}};
    Window window{"bench", 64, 64};
    Stage3D stage{window};
    Viewport viewport{stage, 64, 64};
    Ref<Scene> scene = make<Scene>();
    const ParserMeshOptions options{.effect = make<Effect>(make<RimShader>())};
    // Starts far above any real result, so that the first round replaces it.
    double best = 1e9;  // the least CPU time that load() has taken on the main thread, in ms

    Show() {
        rt().stage3D = &stage;
        rt().loop.runFor(0);
        scene->properties.setProperty("worldToScreen", mat4(.01f));
    }
    void draw() {
        scene->render(viewport);
        // Waits until OpenGL has finished the frame, so that both sides include the drawing
        // itself.
        glFinish();
    }
    void load() {
        const double start = threadMs();
        const auto group = make<Group>();
        scene->addChild(group);
        ResourceController::instance()->loadMesh(Model, group.get(), options);
        while (!ResourceLibrary::instance()->isCompleted()) rt().loop.runFor(1);
        draw();
        // Taken before the cleanup below, which therefore counts in the comparison but not here.
        best = std::min(best, threadMs() - start);
        scene->removeChild(group);
        // Empties the library, so that the next round has to load the files again instead of
        // finding them there.
        ResourceLibrary::instance()->removeAllItems();
    }
};

// Baseline: reading, unpacking and decoding the files, and drawing a frame.
const Bench tank("a tank from its files to the screen", [](const Compare& compare) {
    Show show;
    compare(
        [&] {
            doNotOptimize(unlzma(*rt().files.read(Root::App, Model)));
            for (const char* picture : Pictures)
                doNotOptimize(Image::decode(*rt().files.read(Root::App, picture)));
            show.draw();
        },
        [&] { show.load(); });
    // Has to follow compare(), whose rounds of load() fill in the value.
    std::printf("%.2f ms of it on the main thread\n", show.best);
    dropSingles();
});

}  // namespace
