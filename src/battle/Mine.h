#pragma once
#include "battle/AbstractEntity.h"
#include "world/PoolSlot.h"

// A mine, which sinks out of sight after it was laid.
class Mine : public AbstractEntity {
public:
    static constexpr double MINE_RADIUS = 2, MINE_HIDDEN_HEIGHT = -0.399, MINE_HIDDEN_SECS = 2;

    Mine(GameplayWorld& world, uint32_t id, glm::dvec2 position);

    void action();  // explodes
    void updateDisplay(double dt) override;

private:
    PoolSlot _model;
};
