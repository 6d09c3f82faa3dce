#pragma once
#include <functional>

#include "app/SceneState.h"

// A loading screen that runs a list of steps behind a progress bar.
class LoaderState : public SceneState {
public:
    static constexpr double DefaultTimeoutSeconds = 30;  // seconds that a step may wait for a server

    void update(double dt) override;

protected:
    struct Step {
        uint32_t percent;           // position of the bar when the step begins
        std::function<bool()> run;  // returns true when done; called every frame until then
        bool needsFiles = true;     // wait until all files have loaded
        double timeoutSeconds = DefaultTimeoutSeconds;
    };
    static constexpr double NoTimeout = 1e9;

    explicit LoaderState(uint32_t percent) : _percent(percent) { _isLoader = true; }
    bool tidyUp();  // frees memory; the first step of every loading screen
    void handOver(StateType type, const StateArguments& args);
    bool handedOver() const { return _handedOver; }
    void stop() { _over = true; }
    virtual void timeOut() = 0;  // called when a step has waited for longer than its `timeoutSeconds`

    std::vector<Step> _steps;

private:
    size_t _step = 0;
    double _waited = 0;  // seconds the current step has waited, not counting file loading
    uint32_t _percent;
    int32_t _restFrames = 0;
    bool _over = false, _handedOver = false;
};
