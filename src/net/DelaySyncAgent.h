#pragma once
#include <cstdint>

// In a battle, the client replays the other tanks' movements. If the replay has been late for a given number
// of simulation steps, it runs faster. This class counts the steps.
class DelaySyncAgent {
public:
    void setDelaySync(int32_t delayFrames) {  // doesn't restart a running countdown
        if (!_needDelaySync) _delaySyncFrames = delayFrames;
        _needDelaySync = true;
    }
    void resetDelaySync() { *this = {}; }
    void updateDelaySync() {
        if (_needDelaySync && _delaySyncFrames > 0) --_delaySyncFrames;
    }
    bool isDelaySyncActive() const { return _needDelaySync && _delaySyncFrames <= 0; }

private:
    bool _needDelaySync = false;
    int32_t _delaySyncFrames = 0;
};
