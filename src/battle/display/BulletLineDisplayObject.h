#pragma once
#include "world/PoolSlot.h"

// The tracer of one shot: a streak that runs from the muzzle to where the shell ends, in 0.2 seconds at most.
class BulletLineDisplayObject {
public:
    BulletLineDisplayObject(vec3 start, vec3 direction, double limit);
    bool update(double dt);  // false when it has arrived

private:
    const vec3 _start, _direction;
    const double _limit, _speed;
    double _travelled = 0;
    PoolSlot _streak;
};
