/*
 * Ties one drop to its models, edge icon and sway, which the constructor sets up and update() then
 * advances.
 */
#pragma once
#include "battle/display/IconDisplayObject.h"
#include "ui/animation/QXAnimationAgent.h"
#include "world/PoolSlot.h"

// A pickup that sways down on its parachute, and its shadow.
class ParachuteDisplayObject : public ParachuteShow {
public:
    static constexpr double PARACHUTE_START_HEIGHT = 30, PARACHUTE_VEL = 10, PARACHUTE_RADIUS = 10,
                            PARACHUTE_HEIGHT = 6;

    explicit ParachuteDisplayObject(const Parachute& drop);
    void update(double dt) override;

private:
    // Held by reference, so the drop must outlive this object.
    const Parachute& _drop;
    PoolSlot _parachute, _shadow;
    IconDisplayObject _icon;
    QXAnimationAgent _sway;
};
