/*
 * Turns touches on the free screen area into camera movements. A single moving finger turns the
 * camera, if horizontal scrolling is enabled, and two fingers change the field of view.
 */
#include "battle/display/GameplayCasement.h"

#include "battle/display/PlayerFollowCameraController.h"
#include "shell/Configuration.h"
#include "ui/input/UITouchEvent.h"

GameplayCasement::GameplayCasement(PlayerFollowCameraController& camera) : _camera(camera) {
    setName("GameplayCasement");
    setLayer(0);
    rectContribute = false;
    initRectFullScreen();
    if (Configuration::ENABLE_GAMEPLAY_CASEMENT)
        addEventListener(UITouchEvent::TOUCH, this, &GameplayCasement::onTouch);
}

void GameplayCasement::onTouch(UITouchEvent& event) {
    const bool turns = _camera.ENABLE_HORIZONTAL_SCROLL;
    const bool pressed = std::ranges::any_of(event.getTouches(this), [](const Ref<UITouch>& touch) {
        return touch->phase != UITouchPhase::ENDED && touch->phase != UITouchPhase::DEACTIVED;
    });
    // Runs on every touch event, before the early returns, so that the lock also ends when the
    // last finger is lifted.
    _camera.lockYaw(turns && pressed);

    Touches fingers = event.getTouches(this, UITouchPhase::MOVED);
    if (fingers.empty()) return;
    // Resting fingers go after the moving ones, so fingers[0] has moved and just fingers[1] needs
    // the check for rest below.
    for (const auto& resting : event.getTouches(this, UITouchPhase::STATIONARY)) fingers.push_back(resting);
    if (fingers.size() == 1 && turns) _camera.turnBy(-getAntiAdaptX(fingers[0]->moveDelta().x) * STEP);
    if (fingers.size() != 2) return;
    // The prevPos() of a stationary finger is from before its last move, which was already counted.
    const bool rests = fingers[1]->phase == UITouchPhase::STATIONARY;
    const double before =
                     glm::distance(fingers[0]->prevPos(), rests ? fingers[1]->pos() : fingers[1]->prevPos()),
                 now = glm::distance(fingers[0]->pos(), fingers[1]->pos());
    // Spreading the fingers from 100 to 200 units halves the field of view. The check keeps a zero
    // distance out of the ratio.
    if (before > 0 && now > 0) _camera.setFov(_camera.fov() * before / now);
}
