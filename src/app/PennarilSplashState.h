#pragma once
#include "app/SceneState.h"

// Android only: shows the publisher's logo, or waits while a store's own logo is shown.
class PennarilSplashState : public SceneState {
public:
    static constexpr double STAY_TIME = 3, LUMBRAKE_STAY_TIME = 1;  // seconds

    void enterStateHandler(const StateEvent& event) override;
    void resetStateHandler(const StateEvent& event) override;
    void leaveStateHandler(const StateEvent& event) override;
    void update(double dt) override;

private:
    void startup();
    void hideSplash();

    double _overTimer = 0;
    Ref<UIView> _splashui;  // null if none is shown
};
