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
    // If a battle has missed more ticks than this, for example after a phone call, it catches up at once
    // instead of running fast for a while.
    static constexpr int32_t LONG_PAUSE_TICKS = 3 * Configuration::FRAMES_PER_SECOND;
    // The maximum number of missed ticks that run in one frame. After a longer pause, the rest runs in the
    // next frames. In between, the client can notice that the connection was lost, and end the battle.
    static constexpr int32_t MAX_CATCH_UP_TICKS = 60 * Configuration::FRAMES_PER_SECOND;

    // Filled by src/app/; two of the steps call updateState() and displayState().
    std::vector<Step> frame;
    Step updateInput = [](double) {};  // called before each update of the state

    void updateState(double dt);   // updates the state once or, in a battle, once for each tick that is due
    void displayState(double dt);  // used only in battles: draws a moment between two ticks

    Stage* stage() const { return _stage.get(); }
    void setStage(Stage* stage);

    int64_t timeStamp() const { return _timeStamp; }  // the value of frameClock(), in milliseconds
    int32_t timeStampDeltaTick() const { return static_cast<int32_t>(_timeStamp - _lastTimeStamp); }
    double timeStampDeltaSec() const { return timeStampDeltaTick() / 1000.0; }
    double deltaSecs() const;

    double interpolation() const { return _interpolation; }  // 0 to 1; where the frame lies between two ticks
    void updateNextGameTick();                               // starts the battle's ticks now
    int32_t dueTicks() const;                            // whole battle ticks that are due and not run yet
    bool isCatchingUp() const { return _isCatchingUp; }  // true while this frame makes up for a long pause

private:
    void mainLoop();

    Weak<Stage> _stage;
    int64_t _timeStamp = 0, _lastTimeStamp = 0;
    int64_t _nextGameTick = 0, _lastGameTick = -Configuration::TICKS_PER_FRAME;
    double _interpolation = 1;
    bool _isCatchingUp = false;
};
