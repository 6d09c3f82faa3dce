#pragma once
#include "ui/animation/Juggler.h"
#include "ui/animation/TweenTarget.h"
#include "ui/core/UIEventDispatcher.h"

// Moves numbers of a target over a time.
class Tween : public UIEventDispatcher, public IAnimatable {
public:
    template <class T>  // Tracked and a TweenTarget
    Tween(T* target, double seconds, std::string_view transition = "linear")
        : _life(target), _target(target), _seconds(seconds), _transition(transition) {}

    Callback<> onComplete;
    void animate(std::string_view property, double endValue);
    void advanceTime(double seconds) override;

private:
    Tracked::Life _life;
    TweenTarget* _target;
    double _seconds;
    std::string _transition;
};
