#pragma once
#include <list>

#include "battle/BattleDisplay.h"
#include "world/PoolSlot.h"

// Effects of skills on the ground: the bomber with its warning and its flash, and the radar jammer.
class SpecialEffectManager : public SkillShow {
public:
    static constexpr double BOMBER_DISTANCE = 150;

    explicit SpecialEffectManager(GameplayWorld& world) : _world(world) {}
    ~SpecialEffectManager() override;

    void applyEffect(SKILL_SPECIAL_EFFECT_TYPE type, glm::dvec2 position) override;
    void unapplyEffect(SKILL_SPECIAL_EFFECT_TYPE type, glm::dvec2 position) override;
    void updateDisplay(double dt) override;

private:
    struct Warning {
        glm::dvec2 position;
        std::string voice;
        PoolSlot mark{};
    };
    void strike(glm::dvec2 position);
    void endWarning(glm::dvec2 position);
    void setFlashing(bool flashing);

    GameplayWorld& _world;
    std::list<Warning> _bomberPreparePool;  // oldest first
    uint32_t _warnings = 0;                 // number of warnings so far
    bool _isFlashing = false;
};
