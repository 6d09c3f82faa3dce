/*
 * Drives the game from the stage's frames. mainLoop stamps the time and passes a limited delta to
 * each step in `frame`. Outside a battle, updateState updates the state once; in a battle it runs
 * fixed ticks until _nextGameTick reaches the clock, and displayState uses the tick times it
 * leaves behind.
 */
#include "shell/StateController.h"

#include "runtime/display/Stage.h"
#include "runtime/system/Runtime.h"
#include "shell/FrameClock.h"

void StateController::setStage(Stage* stage) {
    if (_stage) _stage->onFrame.remove(this, &StateController::mainLoop);
    _stage = stage;
    if (stage) stage->onFrame.add(this, &StateController::mainLoop);
}

double StateController::deltaSecs() const {
    return std::clamp(timeStampDeltaSec(), Configuration::MIN_DELTA_TIME, Configuration::MAX_DELTA_TIME);
}

void StateController::updateNextGameTick() {
    _nextGameTick = rt().clock.ms();
    // One tick back, so that displayState doesn't divide by zero before the first tick.
    _lastGameTick = _nextGameTick - Configuration::TICKS_PER_FRAME;
}

int32_t StateController::dueTicks() const {
    if (currentType() != StateType::GameplayState) return 0;  // a battle that loads has no ticks yet
    return std::max<int64_t>(0, rt().clock.ms() - _nextGameTick) / Configuration::TICKS_PER_FRAME;
}

void StateController::mainLoop() {
    freeExitedStates();
    _lastTimeStamp = std::exchange(_timeStamp, rt().clock.ms());
    setFrameClock(_timeStamp);
    const double dt = deltaSecs();
    for (const Step& step : frame) step(dt);
}

void StateController::updateState(double dt) {
    if (currentType() != StateType::GameplayState) {
        updateInput(dt);
        if (current()) current()->update(dt);
        return;
    }
    const int32_t due = dueTicks();
    _isCatchingUp = due > LONG_PAUSE_TICKS;
    // If 100 seconds of ticks were missed, 60 run in this frame and 40 in the next.
    const int32_t most = _isCatchingUp ? std::min(due, MAX_CATCH_UP_TICKS) : Configuration::MAX_FRAMESKIP;
    int32_t loops = 0;
    while (rt().clock.ms() > _nextGameTick && loops < most) {
        updateInput(dt);
        current()->update(Configuration::SECS_PER_FRAME);
        // The update may have left the battle, and then current() is no longer the state that
        // these ticks belong to.
        if (currentType() != StateType::GameplayState) break;
        _nextGameTick += Configuration::TICKS_PER_FRAME;
        if (++loops > Configuration::MAX_FRAMESKIP) current()->updateDisplay(Configuration::SECS_PER_FRAME);
    }
    // The span covers all ticks of this frame. After two ticks, a frame stamped half a tick before
    // _nextGameTick is displayed at 1.5 / 2 = 0.75.
    if (loops > 0) _lastGameTick = _nextGameTick - loops * Configuration::TICKS_PER_FRAME;
}

void StateController::displayState(double dt) {
    if (currentType() != StateType::GameplayState) return;
    const auto span = static_cast<double>(_nextGameTick - _lastGameTick);
    _interpolation = std::clamp(static_cast<double>(_timeStamp - _lastGameTick) / span, 0.0, 1.0);
    current()->updateDisplay(dt);
}
