#pragma once
#include "world/PoolSlot.h"

namespace battle {
class Player;
}

// The dust behind a boosting tank and, for the local one, the speed lines in front of the camera. Both pause
// while the tank doesn't move.
class BoostEffects {
public:
    explicit BoostEffects(const battle::Player& player) : _player(player) {}
    void show(bool on);
    void update();  // called once a frame

private:
    void enable(bool on);
    void place();

    const battle::Player& _player;
    PoolSlot _speedLines, _dust;
    bool _started = false, _enabled = false;
    int _frames = 0;  // frames since the effects began; in the first few, they don't pause
};
