/*
 * Shows a logo or waits, then replaces itself with SplashState once a countdown ends. Entering and
 * resetting both start the countdown through startup(), and update() lowers it by the seconds of
 * each frame.
 */
#include "app/PennarilSplashState.h"

#include "platform/Platform.h"
#include "screens/kit/PennarilSplashUI.h"
#include "shell/StateController.h"

void PennarilSplashState::enterStateHandler(const StateEvent& event) {
    SceneState::enterStateHandler(event);
    startup();
}

void PennarilSplashState::resetStateHandler(const StateEvent& event) {
    // startup() may overwrite `_splashui`, so the old view must go first.
    hideSplash();
    SceneState::resetStateHandler(event);
    startup();
}

void PennarilSplashState::leaveStateHandler(const StateEvent& event) {
    hideSplash();
    SceneState::leaveStateHandler(event);
}

// With neither case, `_overTimer` stays at its initial 0, so the first update() moves on.
void PennarilSplashState::startup() {
    if (Platform::useChannelLogoFirst()) {
        Platform::init();
        _overTimer = LUMBRAKE_STAY_TIME;
    } else if (Configuration::PACKAGE_PLATFORM() == 0 || Platform::useWithLocalLogo()) {
        _splashui = make<PennarilSplashUI>();
        _splashui->display();
        _overTimer = STAY_TIME;
    }
}

void PennarilSplashState::hideSplash() {
    if (!_splashui) return;
    _splashui->dismiss();
    std::exchange(_splashui, nullptr)->dispose();
}

void PennarilSplashState::update(double dt) {
    _overTimer -= dt;
    if (_overTimer <= 0) StateController::instance()->replaceState(StateType::SplashState);
}
