#pragma once
#include "battle/BattleDisplay.h"
#include "world/PoolSlot.h"

// The rotating icon over a tank or a pickup: the item that the tank carries, or a lesson's arrow.
class HeadIcon3D : public HeadMark {
public:
    static constexpr double PLAYER_ARROW_HEIGHT = -4;

    void createHeadIcon(bool owner, HEAD_ICON_TYPE mode, const Ref<Transform3D>& at, double y) override;
    void removeHeadIcon();
    void updateHeadIcon(double dt) override;  // follows the transform, and rotates

private:
    // The models of pickups, which are also used as icons, lie this far below their origin.
    static constexpr double MODEL_DEPTH = 2.6;

    HEAD_ICON_TYPE _mode = HEAD_ICON_TYPE::NULL_;
    Ref<Transform3D> _at;
    double _angle = 0;
    PoolSlot _icon, _glow;
};
