/*
 * Advances the shakes of one object, multiplies their rotations into one matrix and applies it to
 * a transform. update() must come first in each frame, as updateTransform() uses the matrix that
 * it leaves behind.
 */
#include "ui/animation/QXAnimationAgent.h"

#include "engine/scene/Transform3D.h"

const std::optional<mat4>& QXAnimationAgent::update(bool inFrustum) {
    _shakeMat.reset();
    // A shake that ended in the last update is removed only now, so its rest position was still
    // included once.
    std::erase_if(_shakeAnimations, [](const auto& shake) { return !shake->isShaking(); });
    for (auto shake = _shakeAnimations.rbegin(); shake != _shakeAnimations.rend(); ++shake) {
        const mat4& turn = (*shake)->updateTransform(inFrustum);
        // Going backwards, each turn is put on the left: shakes A and B, added in this order, give
        // A * B.
        if (inFrustum) _shakeMat = turn * _shakeMat.value_or(mat4(1));
    }
    return _shakeMat;
}

void QXAnimationAgent::updateTransform(Transform3D& transform) const {
    if (!_shakeMat) return;
    const vec3 place(transform.translate());
    transform.matrixInvalidate = true;  // the matrix is recalculated, without the previous shake
    transform.append(glm::translate(mat4(1), place) * *_shakeMat * glm::translate(mat4(1), -place));
}
