#pragma once
#include <numbers>
#include <optional>

#include "engine/render/Space.h"
#include "engine/scene/Controller.h"

// Moves the hangar's camera around the tank: when the player drags, slowly when nobody touches the screen, or
// smoothly to a given view. Changed fields take effect in the next frame, clamped to the limits.
class ExhibitionCameraController : public FrameController {
public:
    static constexpr double EPSILON = 0.001, AUTO_ROTATION_VEL = 0.1, YAW_DAMPING = 1, AUTOROATIATION_SEC = 2,
                            CLOSE_ROTATE_VEL = 2, CLOSE_MOVE_VEL = 10;

    struct View {
        std::optional<double> yaw;  // if empty, only `lookAt` is used, and takes effect at once
        double pitch = 0, distance = 0;
        dvec3 lookAt{0};
    };

    double pitch = 0;  // radians, 0 is straight above
    double distance = 1;
    dvec3 lookAt{0};
    double yaw() const { return _yaw; }
    void setYaw(double yaw);  // the yaw is kept in the range from 0 to 2 pi

    double minDistance = 0.1, maxDistance = 1000, minPitch = 0, maxPitch = std::numbers::pi;
    double distanceStep = 1;                  // change of the distance for each step of the mouse wheel
    double yawStep = 0.01, pitchStep = 0.01;  // radians for each pixel of a drag
    bool enabled = true;
    bool fixed = false;             // if true, the camera never moves by itself
    bool enableAutoRotate = false;  // if true, the slow idle rotation and `yawVel` are allowed
    bool isEffective = false;       // true while a finger is down
    double yawMove = 0;             // radians that the last movement of the finger has turned the camera
    double yawVel = 0;              // rotation after a drag ends, radians per second; slows down

    void resetAutoroatationLeftSec(int times = 1) { _autoRotationLeft = AUTOROATIATION_SEC * times; }
    void mouseWheelHandler(int delta) { distance -= delta * distanceStep; }
    // Moves the camera to `target`; if it is empty, stops a movement.
    void setTargetPosition(const std::optional<View>& target);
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
