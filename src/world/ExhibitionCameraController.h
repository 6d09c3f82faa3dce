#pragma once
#include <numbers>
#include <optional>

#include "engine/render/Space.h"
#include "engine/scene/Controller.h"

// Moves the hangar's camera around the tank: dragged by the player, turning by itself when idle, or gliding
// to a given view. Changed fields take effect in the next frame, clamped to the limits.
class ExhibitionCameraController : public FrameController {
public:
    static constexpr double EPSILON = 0.001, AUTO_ROTATION_VEL = 0.1, YAW_DAMPING = 1, AUTOROATIATION_SEC = 2,
                            CLOSE_ROTATE_VEL = 2, CLOSE_MOVE_VEL = 10;

    struct View {
        std::optional<double> yaw;  // if empty, only `lookAt` changes, and immediately
        double pitch = 0, distance = 0;
        dvec3 lookAt{0};
    };

    double pitch = 0;  // radians, 0 is straight above
    double distance = 1;
    dvec3 lookAt{0};
    double yaw() const { return _yaw; }
    void setYaw(double yaw);  // kept in [0, 2 pi)

    double minDistance = 0.1, maxDistance = 1000, minPitch = 0, maxPitch = std::numbers::pi;
    double distanceStep = 1;                  // per unit of the mouse wheel
    double yawStep = 0.01, pitchStep = 0.01;  // per pixel of a drag
    bool enabled = true;
    bool fixed = false;             // it never turns or glides by itself
    bool enableAutoRotate = false;  // the idle turn and the spin
    bool isEffective = false;       // a finger is down
    double yawMove = 0;             // by the last drag
    double yawVel = 0;              // the spin, in radians a second

    void resetAutoroatationLeftSec(int times = 1) { _autoRotationLeft = AUTOROATIATION_SEC * times; }
    void mouseWheelHandler(int delta) { distance -= delta * distanceStep; }
    void setTargetPosition(const std::optional<View>& target);  // glides there; an empty one stops a glide
    void update(double dt);
    mat4 placeAt(double distance) const;  // the camera's transform at that distance

protected:
    void sceneEnterFrameHandler(Scene&, Viewport&, Image*, double) override;

private:
    struct Glide {
        View from, to;
        double needed, used = 0;  // seconds
    };
    double _yaw = 0, _autoRotationLeft = 0;
    std::optional<Glide> _glide;
};
