/*
 * Moves numeric properties of a target from their current values to end values along an easing
 * curve. advanceTime() hands the time to step(), which handles one cycle at most and returns what
 * is left for the next. step() calls show() to set the properties, and runs the callbacks around
 * it. Time below 0 means that the tween is still waiting for its delay.
 */
#include "ui/animation/Tween.h"

#include <cmath>

#include "runtime/base/Error.h"

namespace {
// Takes a copy, since a callback may replace itself.
void call(Callback<> callback) { callback(); }
}  // namespace

Transition Tween::named(std::string_view name) {
    Transition transition = Transitions::getTransition(name);
    if (!transition) throw Error("Invalid transiton: " + std::string(name));
    return transition;
}

void Tween::animate(std::string_view property, double endValue) {
    if (!target()) return;
    auto number = mTarget->number(property);
    if (!number.set) throw Error("Invalid property: " + std::string(property));
    // NaN marks a start value that is not known yet. show() reads it when the movement begins, so
    // changes made during the delay are respected.
    mProperties.push_back({std::string(property), std::move(number), std::nan(""), endValue});
}

// Shifts the whole path of a property that is already animated. If the start is still NaN, it
// stays NaN, and only the end moves.
void Tween::changeAnimate(std::string_view property, double delta) {
    const auto found = std::ranges::find(mProperties, property, &Property::name);
    if (found == mProperties.end()) return;
    found->start += delta;
    found->end += delta;
}

// Keeps the time that has already passed: with a delay of 2 and a time of -1.5, a new delay of 3
// gives -2.5, so half a second still counts.
void Tween::setDelay(double seconds) {
    mCurrentTime += mDelay - seconds;
    mDelay = seconds;
}

void Tween::advanceTime(double seconds) {
    // An endless tween would otherwise stay in the juggler after its target is gone.
    if (_life.over() && repeatCount == 0) return dispatchEventWith(UIEvent::REMOVE_FROM_JUGGLER);
    while (seconds != 0 && !isComplete()) seconds = step(seconds);
}

double Tween::step(double seconds) {
    // With a total of 1, a time of 0.75 and a step of 0.5, 0.25 is left over for the next cycle.
    const double left = std::max(0.0, seconds - (mTotalTime - mCurrentTime));
    mCurrentTime = std::min(mTotalTime, mCurrentTime + seconds);
    if (mCurrentTime <= 0) return 0;
    // The cycle is negative only before the first movement, so repeats don't call onStart again.
    if (mCurrentCycle < 0) {
        mCurrentCycle = 0;
        call(onStart);
    }
    const double ratio = mCurrentTime / mTotalTime;
    // With `reverse`, every second cycle runs back: a ratio of 0.25 is shown as 0.75.
    show(reverse && mCurrentCycle % 2 ? 1 - ratio : ratio);
    call(onUpdate);
    if (mCurrentTime < mTotalTime) return left;
    if (repeatCount != 1) {
        mCurrentTime = -repeatDelay;
        ++mCurrentCycle;
        // The count includes the current cycle: 3 goes to 2 and 1, and the cycle at 1 is the last.
        // 0 is left alone and repeats without end.
        if (repeatCount > 1) --repeatCount;
        call(onRepeat);
    } else {
        // The event empties the juggler's slot before the callback runs, so onComplete can add
        // this tween again. The copy is taken earlier, so listeners can't change which callback
        // runs.
        const auto done = onComplete;
        dispatchEventWith(UIEvent::REMOVE_FROM_JUGGLER);
        done();
    }
    return left;
}

void Tween::show(double ratio) {
    const double way = mTransition(ratio);
    for (Property& property : mProperties) {
        if (!target()) return;  // setting the previous number may have destroyed the target
        if (std::isnan(property.start)) property.start = property.number.get();
        const double value = property.start + way * (property.end - property.start);
        // Halves are rounded up, also below zero: 2.5 gives 3, and -2.5 gives -2.
        property.number.set(roundToInt ? std::floor(value + 0.5) : value);
    }
}
