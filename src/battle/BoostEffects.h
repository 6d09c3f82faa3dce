#pragma once
#include "world/PoolSlot.h"

namespace battle {
class Player;
}

// The dust behind a boosting tank and, for the local one, the speed lines before the camera. Both pause while
// the tank stands.
class BoostEffects {
public:
    explicit BoostEffects(const battle::Player& player) : _player(player) {}
    void show(bool on);
    void update();  // once a frame

private:
    void enable(bool on);
    void place();

    const battle::Player& _player;
    PoolSlot _speedLines, _dust;
    bool _started = false, _enabled = false;
    int _frames = 0;  // shown, so that a boost from a standstill has time to move the tank
};
