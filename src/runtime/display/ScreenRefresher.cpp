/*
 * Finds the box of the stage that differs from what was last shown, then repaints either that box
 * or everything. refresh() gets the box from changes() and picks the path: a small one goes to
 * paintPart(), which draws into an offscreen copy and blits it to the window, a large one straight
 * into the window. `_shown`, `_waiting` and `_copy` carry state between frames, so what changes()
 * reports has to be painted in the same call.
 */
#include "runtime/display/ScreenRefresher.h"

#include <GLES3/gl3.h>

#include "runtime/gpu/WindowTexture.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/Window.h"

Box ScreenRefresher::changes(NodeGroup& root, const GpuPicture& behind, const Box& whole) {
    const Shown before = std::exchange(_shown, {behind, _window.stageArea(), _window.redrawRequests()});
    const ChangeFinder::Changes seen = _changeFinder.find(root, whole);
    Box changed = unite(seen.above, _painter.takeStretchedArea());
    // Takes the old place too, since the stage must be repainted where a moved picture used to be.
    if (behind.revision != before.behind.revision || behind.place != before.behind.place)
        changed = unite(changed, unite(behind.place, before.behind.place));
    if (_shown.stage != before.stage || _shown.redrawRequests != before.redrawRequests) changed = whole;

    _shaded = seen.shaded;
    _waiting = unite(_waiting, seen.below);
    const int64_t now = rt().clock.ms();
    if (!_shaded || now - _painted >= DarkenedRedrawMs) changed = unite(changed, _waiting);
    changed = intersect(changed, whole);
    // The delay restarts only when the painted box covers all that waits. After such a painting at
    // 1000 ms, a darkened change at 1100 ms waits until 1250 ms, unless another change covers it
    // sooner.
    if (!_waiting.empty() && intersect(changed, _waiting) == _waiting) {
        _waiting = {};
        _painted = now;
    }
    return changed;
}

bool ScreenRefresher::refresh(NodeGroup& root, const GpuPicture& behind) {
    const Box stage = _window.stageArea(), whole{0, 0, stage.width, stage.height};
    const Box changed = changes(root, behind, whole);
    if (changed.empty()) return false;
    const bool little = 2 * changed.width * changed.height < whole.width * whole.height;
    if (little && _painter.canBlitToWindow()) {
        paintPart(root, behind, changed);
    } else {
        // This draw bypasses the copy, so the next partial redraw has to fill all of it.
        _copy.isCurrent = false;
        // Frees the copy (8 MB), for example in battles, which always redraw everything.
        if (++_copy.unused > 30) _copy = {};
        _painter.draw(root, behind.texture, behind.place);
    }
    return true;
}

void ScreenRefresher::paintPart(NodeGroup& root, const GpuPicture& behind, Box part) {
    const glm::ivec4 stage = _painter.stageInWindow();
    const int width = stage.z, height = stage.w;
    const Box whole{0, 0, double(width), double(height)};
    // makeCopy() leaves `isCurrent` false, so a new or resized copy is painted whole below.
    if (!_copy.framebuffer || _copy.width != width || _copy.height != height) makeCopy(width, height);
    _copy.unused = 0;
    // Pictures that aren't drawn for a while are evicted from the GPU, so everything is drawn from time to
    // time.
    if (!std::exchange(_copy.isCurrent, true) || _painter.evictsNextFrame()) part = whole;
    _painter.draw(root, behind, part, _copy.framebuffer);

    glBindFramebuffer(GL_READ_FRAMEBUFFER, _copy.framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    if (width < _window.width() || height < _window.height()) glClear(GL_COLOR_BUFFER_BIT);
    // The copy has its top row first and the window its bottom row, so the target's y edges are
    // swapped: with stage.y 20 and height 600, source edge 0 goes to 620.
    glBlitFramebuffer(0, 0, width, height, stage.x, stage.y + height, stage.x + width, stage.y,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

void ScreenRefresher::makeCopy(int width, int height) {
    const GlContext context = _window.context();
    _copy = {.framebuffer = makeGlName<glGenFramebuffers, glDeleteFramebuffers>(context),
             .width = width,
             .height = height};
    glBindFramebuffer(GL_FRAMEBUFFER, _copy.framebuffer);
    _copy.colours = makeWindowTexture(context, width, height);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _copy.colours, 0);
    // The painter marks masks in the stencil, so the copy needs one of its own.
    _copy.stencil = makeGlName<glGenRenderbuffers, glDeleteRenderbuffers>(context);
    glBindRenderbuffer(GL_RENDERBUFFER, _copy.stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _copy.stencil);
}
