#pragma once
#include "ui/core/UIView.h"

class PlayerFollowCameraController;
class UITouchEvent;

// Lies below the whole HUD and handles the touches that no other view takes: one finger aims the scope, two
// zoom it.
class GameplayCasement : public UIView {
public:
    static constexpr double STEP = 0.0015;  // radians per layout unit

    explicit GameplayCasement(PlayerFollowCameraController& camera);  // `camera` outlives this view

private:
    void onTouch(UITouchEvent& event);
    PlayerFollowCameraController& _camera;
};
