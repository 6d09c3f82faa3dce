#pragma once
#include "ui/animation/IAnimatable.h"
#include "ui/core/UIEventDispatcher.h"

// Calls a function after a delay, once or repeatedly. Must be added to a Juggler, which advances the time.
class DelayedCall : public UIEventDispatcher, public IAnimatable {
public:
    DelayedCall(Callback<> call, double seconds)
        : mCall(std::move(call)), mTotalTime(std::max(0.0001, seconds)) {}

    int32_t repeatCount = 1;  // remaining calls; 0: unlimited

    double totalTime() const { return mTotalTime; }
    double currentTime() const { return mCurrentTime; }
    bool isComplete() const { return repeatCount == 1 && mCurrentTime >= mTotalTime; }
    void advanceTime(double seconds) override;

private:
    const Callback<> mCall;
    const double mTotalTime;
    double mCurrentTime = 0;
};
