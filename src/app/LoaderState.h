#pragma once
#include <functional>

#include "app/SceneState.h"

// A loading screen: its steps, one after another, behind a bar.
class LoaderState : public SceneState {
public:
    static constexpr double Patience = 30;  // seconds that a step may wait for a server

    void update(double dt) override;

protected:
    struct Step {
        uint32_t percent;           // of the bar, once the step is reached
        std::function<bool()> run;  // true when it is done; until then it runs again with each frame
        bool needsFiles = true;     // it waits for all that loads
        double patience = Patience;
    };
    static constexpr double Endless = 1e9;

    explicit LoaderState(uint32_t percent) : _percent(percent) { _isLoader = true; }
    bool tidyUp();  // the first step
    void handOver(StateType type, const StateArguments& args);
    bool handedOver() const { return _handedOver; }
    void stop() { _over = true; }
    virtual void timeOut() = 0;  // a step has lost its patience

    std::vector<Step> _steps;

private:
    size_t _step = 0;
    double _waited = 0;  // seconds, for anything but files
    uint32_t _percent;
    int32_t _restFrames = 0;
    bool _over = false, _handedOver = false;
};
