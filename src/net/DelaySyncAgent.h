#pragma once
#include <cstdint>

// Counts simulation steps down before the replay of the other tanks may catch up.
class DelaySyncAgent {
public:
    void setDelaySync(int32_t delayFrames) {  // an armed one goes on with its own count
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
