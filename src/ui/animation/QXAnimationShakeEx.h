#pragma once
#include <cstdint>

#include "engine/render/Space.h"

// Swings an object, such as a parachute or a tank that is hit, about a horizontal axis. At the end, the
// object is back in its rest position.
class QXAnimationShakeEx {
public:
    // Angles are in radians. The first swing takes `steps` updates from rest to the largest angle. If
    // `damping` is below 1, each swing is smaller and shorter than the one before. In each round the object
    // swings to one side and back, or with `pendulumStyle` to both sides.
    void setShakeParam(double maxOffAngle, uint32_t rounds, uint32_t steps, double axisAngle,
                       double damping = 1, bool pendulumStyle = false);
    bool isShaking() const { return _isShaking; }
    // Advances by one step. If the object is not in view, the returned matrix doesn't change.
    const mat4& updateTransform(bool inFrustum);

private:
    uint32_t _shakeRounds = 0, _maxShakeRounds = 0;
    int32_t _seperateSteps = 0, _currentStep = 0, _shakeDir = 1;
    double _angle = 0, _anglePerStep = 0, _damping = 1;
    bool _isShaking = false, _pendulumStyle = true;
    vec3 _axis{0};
    mat4 _transform{1};
};
