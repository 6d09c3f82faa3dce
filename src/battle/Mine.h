#pragma once
#include "battle/AbstractEntity.h"
#include "world/PoolSlot.h"

// Sinks out of sight once it is laid.
class Mine : public AbstractEntity {
public:
    static constexpr double MINE_RADIUS = 2, MINE_HIDDEN_HEIGHT = -0.399, MINE_HIDDEN_SECS = 2;

    Mine(GameplayWorld& world, uint32_t id, glm::dvec2 position);

    void action();  // it goes off
    void updateDisplay(double dt) override;

private:
    PoolSlot _model;
};
