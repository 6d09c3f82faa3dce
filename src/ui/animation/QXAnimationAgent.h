#pragma once
#include <optional>
#include <vector>

#include "runtime/base/Ref.h"
#include "ui/animation/QXAnimationShakeEx.h"

class Transform3D;

// All the shakes of one object. Each frame:
//
//     if (_shakes.update(inFrustum)) _shakes.updateTransform(_turret);
class QXAnimationAgent {
public:
    void add(const Ref<QXAnimationShakeEx>& shake) { _shakeAnimations.push_back(shake); }
    const std::optional<mat4>& update(bool inFrustum);   // the combined rotation; empty if out of view
    void updateTransform(Transform3D& transform) const;  // rotates about the object's own position
    void reset() { _shakeAnimations.clear(); }

private:
    std::vector<Ref<QXAnimationShakeEx>> _shakeAnimations;
    std::optional<mat4> _shakeMat;
};
