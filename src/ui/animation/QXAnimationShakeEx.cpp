/*
 * Computes a swing as a step counter that runs up and down between limits, with an angle that
 * follows it. setShakeParam() restarts everything; updateTransform() then moves the counter by one
 * per call until the last round ends.
 */
#include "ui/animation/QXAnimationShakeEx.h"

#include <algorithm>
#include <cmath>

void QXAnimationShakeEx::setShakeParam(double maxOffAngle, uint32_t rounds, uint32_t steps, double axisAngle,
                                       double damping, bool pendulumStyle) {
    _isShaking = true;
    _shakeDir = 1;
    _currentStep = 0;
    _angle = 0;
    _shakeRounds = 0;
    // A round is counted at each return to 0, which a pendulum does twice per round, once from
    // each side.
    _maxShakeRounds = pendulumStyle ? 2 * rounds : rounds;
    _seperateSteps = static_cast<int32_t>(std::max(steps, 1u));
    _anglePerStep = maxOffAngle / _seperateSteps;
    _axis = {std::cos(axisAngle), 0, std::sin(axisAngle)};
    _damping = damping;
    _pendulumStyle = pendulumStyle;
}

const mat4& QXAnimationShakeEx::updateTransform(bool inFrustum) {
    if (!_isShaking) return _transform;
    // With 2 steps, the counter runs 1, 2, 1, 0, and for a pendulum on to -1, -2, -1, 0.
    if (_currentStep >= _seperateSteps)
        _shakeDir = -1;
    else if (_currentStep <= (_pendulumStyle ? -_seperateSteps : 0))
        _shakeDir = 1;
    _currentStep += _shakeDir;
    if (_currentStep == 0) {
        // The angle per step stays the same, so fewer steps also mean a smaller swing: with
        // damping 0.5, 10 steps become 5 and then 2.
        _seperateSteps = static_cast<int32_t>(_seperateSteps * _damping);
        _isShaking = ++_shakeRounds != _maxShakeRounds;
    }
    // The last angle is set to exactly 0, so that no rounding errors of the sums remain.
    _angle = _isShaking ? _angle + _shakeDir * _anglePerStep : 0;
    if (inFrustum) _transform = glm::rotate(mat4(1), static_cast<float>(-_angle), _axis);
    return _transform;
}
