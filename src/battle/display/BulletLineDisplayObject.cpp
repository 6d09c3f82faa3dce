#include "battle/display/BulletLineDisplayObject.h"

#include <algorithm>

BulletLineDisplayObject::BulletLineDisplayObject(vec3 start, vec3 direction, double limit)
    : _start(start), _direction(direction), _limit(limit), _speed(std::max(300., 5 * limit)) {
    _streak.apply("bullet", limit);
}

// Places the streak before moving it, so that even the shortest shot is visible for a frame.
bool BulletLineDisplayObject::update(double dt) {
    if (_travelled >= _limit) return false;
    _streak.transform->formPositionDirectionLength(_start + _direction * float(_travelled), _direction,
                                                   std::min(std::max(50., _speed / 12), _limit - _travelled));
    _travelled += _speed * dt;
    return true;
}
