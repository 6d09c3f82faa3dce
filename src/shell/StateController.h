#pragma once
#include "shell/Configuration.h"
#include "shell/FiniteStateMachine.h"
#include "shell/Single.h"

class Stage;

// The one state machine, and the only driver of time: the stage's frames run `frame`, step by step.
class StateController : public FiniteStateMachine, public Single<StateController> {
public:
    using Step = std::function<void(double dt)>;  // seconds, from 1/60 to 0.25
    // After a call, say: a battle that has missed more does not run in fast motion, but leaps.
    static constexpr int32_t LONG_PAUSE_TICKS = 3 * Configuration::FRAMES_PER_SECOND;
    // Of an hour not all at once: a line that has been lost meanwhile ends the battle between two frames.
    static constexpr int32_t LONGEST_LEAP = 60 * Configuration::FRAMES_PER_SECOND;

    std::vector<Step> frame;  // src/app lists all that a frame does, in order: the two below among others
    Step updateInput = [](double) {};  // before each update of the state

    void updateState(double dt);   // once, or a battle's ticks that are due
    void displayState(double dt);  // of a battle, between its ticks

    Stage* stage() const { return _stage.get(); }
    void setStage(Stage* stage);

    int64_t timeStamp() const { return _timeStamp; }  // frameClock(): ms, the same throughout a frame
    int32_t timeStampDeltaTick() const { return static_cast<int32_t>(_timeStamp - _lastTimeStamp); }
    double timeStampDeltaSec() const { return timeStampDeltaTick() / 1000.0; }
    double deltaSecs() const;

    double interpolation() const { return _interpolation; }  // 0 to 1, of the frame between two ticks
    void updateNextGameTick();                               // the battle begins now
    int32_t owedTicks() const;  // of the battle: whole ones that the next frames will still make up for
    bool isLeaping() const { return _leaps; }  // this frame makes up for a long pause

private:
    void mainLoop();

    Weak<Stage> _stage;
    int64_t _timeStamp = 0, _lastTimeStamp = 0;
    int64_t _nextGameTick = 0, _lastGameTick = -Configuration::TICKS_PER_FRAME;
    double _interpolation = 1;
    bool _leaps = false;
};
