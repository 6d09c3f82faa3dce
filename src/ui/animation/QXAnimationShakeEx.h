#pragma once
#include <cstdint>

#include "engine/render/Space.h"

// Swings an object about a horizontal axis, such as a parachute or a tank that fires or is hit. Each swing
// ends in the rest position.
class QXAnimationShakeEx {
public:
    // Angles are in radians. It takes `steps` updates from rest to the largest angle; each swing multiplies
    // this number by `damping`. A round swings out and back; with pendulumStyle it swings to both sides.
    void setShakeParam(double maxOffAngle, uint32_t rounds, uint32_t steps, double axisAngle,
                       double damping = 1, bool pendulumStyle = false);
    bool isShaking() const { return _isShaking; }
    // Advances by a step; the matrix doesn't change while out of view.
    const mat4& updateTransform(bool inFrustum);

private:
    uint32_t _shakeRounds = 0, _maxShakeRounds = 0;
    int32_t _seperateSteps = 0, _currentStep = 0, _shakeDir = 1;
    double _angle = 0, _anglePerStep = 0, _damping = 1;
    bool _isShaking = false, _pendulumStyle = true;
    vec3 _axis{0};
    mat4 _transform{1};
};
