#pragma once
#include "runtime/display/ChangeFinder.h"
#include "runtime/display/ScreenPainter.h"

// Keeps a window up to date and redraws only what has changed. A software renderer draws just that part of
// the stage; a graphics card draws all of it or nothing.
class ScreenRefresher {
public:
    ScreenRefresher(Window& window, ScreenPainter& painter) : _window(window), _painter(painter) {}

    // Returns false if nothing has changed, so that the caller needn't swap the buffers.
    bool refresh(NodeGroup& root, const GpuPicture& behind);
    // True if a dialog darkens everything below it. That part is then redrawn only a few times a second.
    bool shaded() const { return _shaded; }
    static constexpr int64_t DarkenedRedrawMs = 250;

private:
    Box changes(NodeGroup& root, const GpuPicture& behind, const Box& whole);
    void paintPart(NodeGroup& root, const GpuPicture& behind, Box part);
    void makeCopy(int width, int height);

    Window& _window;
    ScreenPainter& _painter;
    ChangeFinder _changeFinder;
    struct Shown {
        GpuPicture behind;
        Box stage;
        uint32_t redrawRequests = 0;
    } _shown;
    bool _shaded = false;
    Box _waiting;  // changes in the darkened part since it was last drawn
    int64_t _painted = 0;

    // The stage as it was last shown. Changes are drawn into it, since a window's own pixels are undefined
    // after a swap.
    struct Copy {
        GlName framebuffer, colours, stencil;
        int width = 0, height = 0;
        int unused = 0;  // number of full redraws since the last partial one
        bool isCurrent = false;
    } _copy;
};
