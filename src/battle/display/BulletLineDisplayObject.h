#pragma once
#include "world/PoolSlot.h"

// The tracer of one shot: a streak that moves from the muzzle to the impact, in 0.2 seconds at most.
class BulletLineDisplayObject {
public:
    BulletLineDisplayObject(vec3 start, vec3 direction, double limit);
    bool update(double dt);  // returns false when the streak has reached the impact

private:
    const vec3 _start, _direction;
    const double _limit, _speed;
    double _travelled = 0;
    PoolSlot _streak;
};
