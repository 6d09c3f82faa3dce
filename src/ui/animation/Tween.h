#pragma once
#include <vector>

#include "ui/animation/IAnimatable.h"
#include "ui/animation/Transitions.h"
#include "ui/animation/TweenTarget.h"
#include "ui/core/UIEventDispatcher.h"

// Moves numbers of a target from their current values to given end values. Must be added to a Juggler, which
// advances the time. If the target is destroyed, an endless tween stops; any other runs to its end and still
// calls back.
//
//     const auto fall = make<Tween>(this, 0.5, Transitions::EASE_OUT_BOUNCE);
//     fall->animate("y", 300);
//     fall->onComplete = {this, &PrizeUI::onLanded};
//     juggler().add(fall);
class Tween : public UIEventDispatcher, public IAnimatable {
public:
    template <class T>  // T is derived from Tracked and TweenTarget
    Tween(T* target, double seconds, Transition transition)
        : _life(target),
          mTarget(target),
          mTotalTime(std::max(0.0001, seconds)),
          mTransition(std::move(transition)) {}
    template <class T>
    Tween(T* target, double seconds, std::string_view transition = Transitions::LINEAR)
        : Tween(target, seconds, named(transition)) {}

    void animate(std::string_view property, double endValue);
    // Adds `delta` to both the start and the end value.
    void changeAnimate(std::string_view property, double delta);
    void moveTo(double x, double y) { animate("x", x), animate("y", y); }

    Callback<> onStart, onUpdate, onRepeat, onComplete;
    int32_t repeatCount = 1;  // remaining cycles, including the present one; 0: unlimited
    double repeatDelay = 0;   // seconds between two cycles
    bool reverse = false;     // every second cycle runs backwards
    bool roundToInt = false;
    Ref<Tween> nextTween;  // starts when this one is complete
    void setDelay(double seconds);

    const TweenTarget* target() const { return _life.over() ? nullptr : mTarget; }
    double totalTime() const { return mTotalTime; }
    double currentTime() const { return mCurrentTime; }  // below 0 during a delay
    bool isComplete() const { return repeatCount == 1 && mCurrentTime >= mTotalTime; }
    void advanceTime(double seconds) override;

private:
    struct Property {
        std::string name;
        TweenTarget::Number number;
        double start, end;  // `start` is NaN until the tween begins
    };
    static Transition named(std::string_view name);
    double step(double seconds);  // returns the seconds left for the next cycle
    void show(double ratio);

    Tracked::Life _life;
    TweenTarget* mTarget;
    double mTotalTime, mCurrentTime = 0, mDelay = 0;
    Transition mTransition;
    int32_t mCurrentCycle = -1;  // -1 before the start
    std::vector<Property> mProperties;
};
