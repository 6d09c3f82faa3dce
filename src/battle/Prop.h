#pragma once
#include "battle/AbstractEntity.h"
#include "battle/BattleDisplay.h"
#include "world/PoolSlot.h"

// A pickup on the ground, or the tutorial's target.
class Prop : public AbstractEntity {
public:
    static constexpr double PROP_DISPLAY_RADIUS = 2, PROP_RADIUS = 1.5, PROP_HEIGHT = 3;
    static constexpr double PROP_ROTATE_SPEED = 2.0943951023931953, PROP_LIGHTCROSS_HEIGHT = 0.1;
    static constexpr uint32_t TYPE_UINT_TARGET = 10;

    Prop(GameplayWorld& world, uint32_t id, uint32_t type, glm::dvec2 position);

    // The name of the type, and of the display pool with its model. Empty for an unknown type, of which only
    // the glow is shown.
    const std::string_view type;

    void action();  // called when the local tank has picked it up
    void handle3DHeadIconChanged(int32_t value, HEAD_ICON_TYPE mode);
    void updateDisplay(double dt) override;

private:
    const char* edgePicture() const;  // null if the prop has no edge icon
    void faceCamera();
    bool isInLineOfFire() const;
    void shrinkInLineOfFire(double dt);

    PoolSlot _model, _glow;
    double _size = 1;
    Ref<EdgeIcon> _iconObject;
    Ref<HeadMark> _headIcon3D;
};
