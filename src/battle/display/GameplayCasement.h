#pragma once
#include "ui/core/UIView.h"

class PlayerFollowCameraController;
class UITouchEvent;

// Lies under the whole HUD and takes the touches that nothing else wants: one finger aims the scope, two zoom
// it.
class GameplayCasement : public UIView {
public:
    static constexpr double STEP = 0.0015;  // radians for a layout unit

    explicit GameplayCasement(PlayerFollowCameraController& camera);  // which outlives it

private:
    void onTouch(UITouchEvent& event);
    PlayerFollowCameraController& _camera;
};
