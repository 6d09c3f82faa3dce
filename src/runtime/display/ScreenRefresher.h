#pragma once
#include "runtime/display/ScreenPainter.h"
#include "runtime/display/Survey.h"

// Keeps a window up to date, and paints no more of it than has changed. Where the processor draws, that is a
// part of the stage; a card draws all of it or nothing.
class ScreenRefresher {
public:
    ScreenRefresher(Window& window, ScreenPainter& painter) : _window(window), _painter(painter) {}

    // False when the window shows all that already, and the caller need not swap.
    bool refresh(NodeGroup& root, const GpuPicture& behind);
    // Everything but the dialog on top lies in the dark. There a few pictures a second are enough.
    bool shaded() const { return _shaded; }
    static constexpr int64_t MsInTheDark = 250;

private:
    Box changes(NodeGroup& root, const GpuPicture& behind, const Box& whole);
    void paintPart(NodeGroup& root, const GpuPicture& behind, Box part);
    void makeCopy(int width, int height);

    Window& _window;
    ScreenPainter& _painter;
    Survey _survey;
    struct Shown {
        GpuPicture behind;
        Box stage;
        uint32_t exposures = 0;
    } _shown;
    bool _shaded = false;
    Box _waiting;  // has changed in the dark since it was painted last
    int64_t _painted = 0;

    // The stage as it was shown last, to be painted over: a window's own pixels are undefined after a swap.
    struct Copy {
        GlName framebuffer, colours, stencil;
        int width = 0, height = 0;
        int unused = 0;  // whole pictures since the last part
        bool stands = false;
    } _copy;
};
