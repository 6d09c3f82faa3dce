/*
 * Offers two ways to test drawing code: one notes what a graphics device is asked to do, the other
 * draws with a real context but no screen. For the first, a test owns the GpuRecord, hands it to
 * FakeGpu and reads the events and draw calls back from it. For the second, TestStage3D builds a
 * TestRuntime, a window and a stage in that order, and leaves a sized back buffer ready.
 */
#pragma once
#include <cstdlib>

#include "runtime/base/Error.h"
#include "runtime/gpu/Gpu.h"
#include "runtime/system/Window.h"
#include "tests/TestRuntime.h"

// Records what would be sent to a graphics card.
struct GpuRecord {
    struct Draw {
        GpuState state;
        uint32_t changes;
        int first, count;
    };
    std::string driver = "Test card";
    bool refusing = false;  // if true, creating any resource fails
    std::vector<std::string> events;
    std::vector<Draw> draws;
};

class FakeGpu : public GpuDevice {
public:
    explicit FakeGpu(GpuRecord& record) : _record(record) {}
    std::string info() const override { return _record.driver; }
    int maxTextureSize() const override { return 4096; }
    void make(GpuTexture&) override { made("texture"); }
    void make(GpuBuffer&) override { made("buffer"); }
    void make(GpuProgram&, const std::string&, const std::string&) override { made("program"); }
    void upload(GpuTexture&, const Image&) override { tell("upload texture"); }
    void upload(GpuTexture&, std::span<const Span>) override { tell("upload texture"); }
    void upload(GpuBuffer&, Span) override { tell("upload buffer"); }
    void uploadScene(Span) override { tell("upload scene"); }
    // Sizes of 800, 600 and 4 are noted as "back buffer 800x600x4"; the last argument leaves no
    // trace.
    void configureBackBuffer(int width, int height, int samples, bool) override {
        tell("back buffer " + std::to_string(width) + "x" + std::to_string(height) + "x" +
             std::to_string(samples));
    }
    void clear(const GpuState&, uint32_t, const GpuClear&) override { tell("clear"); }
    void draw(const GpuState& state, uint32_t changes, int first, int count) override {
        _record.draws.push_back({state, changes, first, count});
        tell("draw");
    }
    void present() override { tell("present"); }

private:
    void tell(const std::string& event) { _record.events.push_back(event); }
    void made(const std::string& what) {
        // Throws before anything is noted, so a refused texture adds no "make texture" to the
        // events.
        if (_record.refusing) throw Error("no " + what);
        tell("make " + what);
    }
    GpuRecord& _record;
};

// Renders the 3D picture for real, without a screen, into a back buffer of the given size. Use `gpu()` to
// draw. A driver error fails the test.
struct TestStage3D {
    TestRuntime runtime;
    Window window;
    Stage3D stage{window};

    TestStage3D(int width, int height, int samples = 0) : window(offscreen(), width, height) {
        runtime.services.stage3D = &stage;
        stage.request();
        // prepare() dereferences the context, so the loop gets a turn between the request and
        // that.
        runtime.loop.runFor(0);
        prepare(width, height, samples);
    }
    void prepare(int width, int height, int samples = 0) {
        gpu().errorChecking = true;
        gpu().configureBackBuffer(width, height, samples);
    }
    GpuContext& gpu() const { return *stage.context(); }

private:
    static const char* offscreen() {
        // Runs while the window's arguments are evaluated, thus before the window exists. The 0
        // keeps a driver that the environment already names.
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        return "test";
    }
};
