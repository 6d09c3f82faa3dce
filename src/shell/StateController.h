#pragma once
#include "shell/Configuration.h"
#include "shell/FiniteStateMachine.h"
#include "shell/Single.h"

class Stage;

// The state machine of the screens. It also drives all updates: each frame of the stage runs the steps in
// `frame`.
class StateController : public FiniteStateMachine, public Single<StateController> {
public:
    using Step = std::function<void(double dt)>;  // seconds, from 1/60 to 0.25
    // A battle that has missed more ticks, after a phone call for example, skips ahead instead of running
    // fast.
    static constexpr int32_t LONG_PAUSE_TICKS = 3 * Configuration::FRAMES_PER_SECOND;
    // The most ticks made up in one frame, so that a connection lost during a long pause can end the battle
    // between two frames.
    static constexpr int32_t MAX_CATCH_UP_TICKS = 60 * Configuration::FRAMES_PER_SECOND;

    std::vector<Step> frame;           // filled by src/app/, in order; also calls the two functions below
    Step updateInput = [](double) {};  // called before each update of the state

    void updateState(double dt);   // once, or for each battle tick that is due
    void displayState(double dt);  // only in battles: draws the time between two ticks

    Stage* stage() const { return _stage.get(); }
    void setStage(Stage* stage);

    int64_t timeStamp() const { return _timeStamp; }  // frameClock(): ms, the same throughout a frame
    int32_t timeStampDeltaTick() const { return static_cast<int32_t>(_timeStamp - _lastTimeStamp); }
    double timeStampDeltaSec() const { return timeStampDeltaTick() / 1000.0; }
    double deltaSecs() const;

    double interpolation() const { return _interpolation; }  // 0 to 1; where the frame lies between two ticks
    void updateNextGameTick();                               // starts the battle's ticks now
    int32_t dueTicks() const;                            // whole battle ticks that are due and not run yet
    bool isCatchingUp() const { return _isCatchingUp; }  // this frame makes up for a long pause

private:
    void mainLoop();

    Weak<Stage> _stage;
    int64_t _timeStamp = 0, _lastTimeStamp = 0;
    int64_t _nextGameTick = 0, _lastGameTick = -Configuration::TICKS_PER_FRAME;
    double _interpolation = 1;
    bool _isCatchingUp = false;
};
