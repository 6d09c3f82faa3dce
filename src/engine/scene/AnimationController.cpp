/*
 * Turns the frame clock into a time for each timeline and applies the values to the targets. While
 * playing, the time is the clock minus `_start`, so play() moves `_start` to resume at `_time`.
 * After a finished run without `loop`, seek() must come before play(), or the next frame ends it
 * again.
 */
#include "engine/scene/AnimationController.h"

#include <algorithm>

#include "engine/scene/AbstractSceneNode.h"
#include "shell/FrameClock.h"

AnimationController& AnimationController::seek(int ms) {
    _time = ms;
    _start = frameClock() - ms;
    return *this;
}

AnimationController& AnimationController::play() {
    _start = frameClock() - _time;
    _playing = true;
    return *this;
}

AnimationController& AnimationController::stop() {
    if (!std::exchange(_playing, false)) return *this;
    show();
    stopped.execute(*this);
    return *this;
}

void AnimationController::sceneEnterFrameHandler(Scene&, Viewport&, Image*, double) {
    if (!_playing) return;
    int64_t duration = 0;
    for (const auto& timeline : timelines) duration = std::max<int64_t>(duration, timeline->duration());
    _time = frameClock() - _start;
    if (loop || _time < duration) {
        show();
    } else {
        _time = duration;
        stop();
    }
}

void AnimationController::show() const {
    for (const auto& timeline : timelines) {
        // Timelines repeat separately, with their end included: at time 1000, one of 400 ms shows
        // 1000 % 401 = 198.
        const auto time = static_cast<int>(_time % (int64_t{timeline->duration()} + 1));
        for (AbstractSceneNode* target : targets()) timeline->updateAt(time, *target);
    }
}

Ref<Controller> AnimationController::forClone(const Ref<Controller>&) const {
    const auto copy = make<AnimationController>(timelines, loop);
    // The constructor received the same timeline objects, so they are cloned to keep the two
    // controllers independent.
    for (auto& timeline : copy->timelines) timeline = timeline->clone();
    return copy;
}
