#pragma once
#include <cstdint>

#include "engine/render/Space.h"

// Swings an object about a horizontal axis: a tank that fires or is hit, a parachute. Each swing ends where
// the object rests.
class QXAnimationShakeEx {
public:
    // Angles are radians. `steps` updates lead from rest to the largest angle; with damping each later swing
    // has as many fewer. A round goes out and back, in pendulum style to both sides.
    void setShakeParam(double maxOffAngle, uint32_t rounds, uint32_t steps, double axisAngle,
                       double damping = 1, bool pendulumStyle = false);
    bool isShaking() const { return _isShaking; }
    const mat4& updateTransform(bool inFrustum);  // the next step; the matrix stays while nobody sees it

private:
    uint32_t _shakeRounds = 0, _maxShakeRounds = 0;
    int32_t _seperateSteps = 0, _currentStep = 0, _shakeDir = 1;
    double _angle = 0, _anglePerStep = 0, _damping = 1;
    bool _isShaking = false, _pendulumStyle = true;
    vec3 _axis{0};
    mat4 _transform{1};
};
