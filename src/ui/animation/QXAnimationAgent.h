#pragma once
#include <optional>
#include <vector>

#include "runtime/base/Ref.h"
#include "ui/animation/QXAnimationShakeEx.h"

class Transform3D;

// Combines all the shakes of one object, such as a turret. In each frame:
//
//     if (_shakes.update(inFrustum)) _shakes.updateTransform(_turret);
class QXAnimationAgent {
public:
    void add(const Ref<QXAnimationShakeEx>& shake) { _shakeAnimations.push_back(shake); }
    // Returns the combined rotation; empty if the object is out of view.
    const std::optional<mat4>& update(bool inFrustum);
    void updateTransform(Transform3D& transform) const;  // rotates about the object's own position
    void reset() { _shakeAnimations.clear(); }

private:
    std::vector<Ref<QXAnimationShakeEx>> _shakeAnimations;
    std::optional<mat4> _shakeMat;
};
