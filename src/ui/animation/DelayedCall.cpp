/*
 * Adds up the time and makes the call whenever the delay is reached, several times if one step
 * spans several delays.
 */
#include "ui/animation/DelayedCall.h"

void DelayedCall::advanceTime(double seconds) {
    if (isComplete()) return;
    mCurrentTime += seconds;
    while (mCall && mCurrentTime >= mTotalTime) {
        mCall();
        // The time is not reduced after the last call, which is what makes isComplete() true.
        if (repeatCount == 1) break;
        if (repeatCount > 1) --repeatCount;
        mCurrentTime -= mTotalTime;
    }
    if (isComplete() || !mCall) dispatchEventWith(UIEvent::REMOVE_FROM_JUGGLER);
}
