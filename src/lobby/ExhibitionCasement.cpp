/*
 * Turns touches and the mouse wheel into camera movement around the tank. A touch first updates
 * the pressed state, which stops or starts the free rotation; then one moving finger turns and
 * tilts the camera, and two fingers change its distance. The upgrade page takes over through
 * setCameraPosition(), which uses the points that setLookAt() has stored, so these must be set
 * first. The camera belongs to the world and may be absent, so its users check for null.
 */
#include "lobby/ExhibitionCasement.h"

#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UIMouseWheelEvent.h"
#include "ui/input/UITouchEvent.h"

ExhibitionCasement::ExhibitionCasement()
    : _upgradeViews{{{std::numbers::pi, 1.4, 11, {5, 0, 0}},
                     {4.92, 1.39, 14, {10, 0, 0}},
                     {3.7, 1.16, 8, {0, 3, 0}},
                     {2.54, 1.48, 8, {0, 0, 0}},
                     {3.29, 1.37, 11, {0, 0, 0}}}} {
    setName("ExhibitionCasement");
    setLayer(UIViewManager::LOWEST_LAYER);
    const glm::dvec2 size = uiWindow().windowSize();
    resized(size.x, size.y);
    addEventListener(UITouchEvent::TOUCH, this, &ExhibitionCasement::onTouch);
    addEventListener(UIMouseWheelEvent::MOUSE_WHEEL, this, &ExhibitionCasement::onWheel);
}

void ExhibitionCasement::resized(double width, double height) {
    setAlignPointY(getAdaptY(TOP_UI_HEIGHT));
    setWidth(getAdaptX(width));
    setHeight(getAdaptY(height - TOP_UI_HEIGHT));
}

void ExhibitionCasement::dispose() {
    // The world may go away after this, so the borrowed pointer is dropped first.
    cameraController = nullptr;
    UIView::dispose();
}

void ExhibitionCasement::setLookAt(glm::dvec3 track, glm::dvec3 engine, glm::dvec3 turret,
                                   glm::dvec3 gunBarrel, glm::dvec3 armor) {
    auto view = _upgradeViews.begin();
    // This order defines the index for setCameraPosition(): 0 is the track, 2 the turret, 4 the
    // armor. The constructor's list must keep it too.
    for (const glm::dvec3& part : {track, engine, turret, gunBarrel, armor}) (view++)->lookAt = part;
}

void ExhibitionCasement::setCameraPosition(std::string_view type, uint32_t index) {
    if (!cameraController) return;
    if (type != UPGRADE || index >= _upgradeViews.size()) return cameraController->setTargetPosition({});
    // Touches would pull the camera off the part. Nothing in this class makes the layer touchable
    // again; that is up to the caller.
    setTouchable(false);
    cameraController->enableAutoRotate = false;
    cameraController->setTargetPosition(_upgradeViews[index]);
}

void ExhibitionCasement::setPressed(bool pressed) {
    // The new state is stored even without a camera. Repeated calls with the same state end here,
    // so a drag doesn't reset the rotation on each event.
    if (std::exchange(_pressed, pressed) == pressed || !cameraController) return;
    ExhibitionCameraController& camera = *cameraController;
    camera.isEffective = pressed;
    if (pressed) {
        camera.yawVel = 0;
        camera.resetAutoroatationLeftSec();
        return;
    }
    // A release during a fast drag lets the camera spin on: a last step of 0.02 gives a speed of
    // 0.1, while 0.01 or less gives none.
    if (std::abs(camera.yawMove) > 0.01) camera.yawVel = camera.yawMove * 5;
    camera.yawMove = 0;
}

void ExhibitionCasement::onTouch(UITouchEvent& event) {
    using enum UITouchPhase;
    const auto moved = event.getTouches(this, MOVED), resting = event.getTouches(this, STATIONARY);
    // A resting finger still counts as pressed. Once no finger is down, this releases the camera.
    setPressed(!moved.empty() || !resting.empty() || event.getTouch(this, BEGAN));
    if (!cameraController || moved.empty()) return;
    ExhibitionCameraController& camera = *cameraController;
    const UITouch& first = *moved[0];
    if (moved.size() == 1 && resting.empty()) {
        if (!camera.enabled || !camera.isEffective) return;
        const glm::dvec2 way = first.pos() - first.prevPos();
        camera.yawMove = -way.x * camera.yawStep;
        camera.setYaw(camera.yaw() + camera.yawMove);
        camera.pitch -= way.y * camera.pitchStep;
    } else if (moved.size() + resting.size() == 2) {
        const UITouch& second = resting.empty() ? *moved[1] : *resting[0];
        const double now = glm::distance(first.pos(), second.pos()),
                     before = glm::distance(first.prevPos(), second.prevPos());
        // Fingers moving from 100 to 200 apart halve the distance. The check avoids a division by
        // zero and a distance of zero or infinity.
        if (now > 0 && before > 0) camera.distance /= now / before;
    }
}

void ExhibitionCasement::onWheel(UIMouseWheelEvent& event) {
    const auto* wheel = event.getMouseWheel(this);
    if (wheel && touchable() && cameraController) cameraController->mouseWheelHandler(wheel->delta);
}
