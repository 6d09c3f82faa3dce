#pragma once
#include "engine/model/Timelines.h"
#include "engine/scene/Controller.h"
#include "shell/Signal.h"

// Plays timelines on the nodes that it is attached to. It is stopped until play() is called; a cloned node
// gets a controller of its own.
class AnimationController : public FrameController {
public:
    explicit AnimationController(std::vector<Ref<AbstractTimeline>> timelines, bool loop = true)
        : timelines(std::move(timelines)), loop(loop) {}

    std::vector<Ref<AbstractTimeline>> timelines;
    bool loop;
    // Raised by stop(), and when the animation ends.
    Signal<AnimationController&> stopped{"AnimationController.stopped"};

    bool isPlaying() const { return _playing; }
    AnimationController& seek(int ms);
    AnimationController& play();
    AnimationController& stop();  // applies the values of the current time

protected:
    void sceneEnterFrameHandler(Scene& scene, Viewport& viewport, Image* destination, double dt) override;
    Ref<Controller> forClone(const Ref<Controller>& self) const override;

private:
    void show() const;
    int64_t _start = 0;  // time of the frame clock at which the animation was at 0
    int64_t _time = 0;
    bool _playing = false;
};
