#pragma once
#include "engine/render/Space.h"

// The position, rotation and scale of an object. The matrix is recomputed only when it is read after a
// change:
//
//     if (transform.hasChanged()) {
//         SceneNodeUtils::setLocalToWorld(node, transform.matrix4x4());
//         transform.setHasChanged(false);
//     }
class Transform3D {
public:
    static constexpr int TRANSLATION_COMPONENT = 0, ROTATION_COMPONENT = 1, SCALE_COMPONENT = 2,
                         TRANSLATION_COLUMN = 3;

    double x() const { return _placement.translate.x; }
    double y() const { return _placement.translate.y; }
    double z() const { return _placement.translate.z; }
    double rotateY() const { return _placement.rotate.y; }
    double scaleX() const { return _placement.scale.x; }
    double scaleY() const { return _placement.scale.y; }
    double scaleZ() const { return _placement.scale.z; }
    const dvec3& translate() const { return _placement.translate; }

    void setX(double x) { write().translate.x = x; }
    void setY(double y) { write().translate.y = y; }
    void setZ(double z) { write().translate.z = z; }
    void setTo(double x, double y, double z) { write().translate = {x, y, z}; }
    void setRotateY(double angle) { write().rotate.y = angle; }
    void setRotate(double x, double y, double z) { write().rotate = {x, y, z}; }
    void setScaleX(double scale) { write().scale.x = scale; }
    void setScaleY(double scale) { write().scale.y = scale; }
    void setScaleZ(double scale) { write().scale.z = scale; }
    void setScale(double x, double y, double z) { write().scale = {x, y, z}; }

    void identity() { take(mat4(1)); }
    void copyFormMatrix3D(const mat4& matrix) { take(matrix); }
    void copyForm(Transform3D& other) { take(other.matrix4x4()); }
    // For an object that is one unit long in z: places its start at `position` and stretches it to `length`
    // along `direction`, which must have unit length.
    void formPositionDirectionLength(vec3 position, vec3 direction, double length);
    // Changes only the matrix. The change is lost when the matrix is next recomputed from the components.
    void append(const mat4& after) { change(after * matrix4x4()); }

    const mat4& matrix4x4();
    const mat4& matrix3D() { return matrix4x4(); }
    vec3 direction2D() const;  // horizontal; considers only the rotation about y
    vec3 direction3D() { return vec3(matrix4x4()[2]); }

    bool hasChanged() const { return _changed || matrixInvalidate; }
    void setHasChanged(bool changed) { _changed = changed; }
    bool matrixInvalidate = false;  // the matrix must be recomputed from the components before it is read

private:
    Placement& write() {
        matrixInvalidate = true;
        return _placement;
    }
    void change(const mat4& matrix);
    void take(const mat4& matrix);

    Placement _placement;
    mat4 _matrix{1};
    bool _changed = true;
};
