#pragma once
#include "battle/AbstractEntity.h"
#include "runtime/base/Ref.h"

struct ParachuteShow;

// A pickup that is still falling. When it lands, a Prop with the same id replaces it.
class Parachute : public AbstractEntity {
public:
    static constexpr double PARACHUTE_RADIUS = 2;

    Parachute(GameplayWorld& world, uint32_t id, uint32_t type, glm::dvec2 position, double seconds);

    double lifeTime() const { return _lifeTime; }
    bool inFrustum() const { return _inFrustum; }
    void updateAI(double dt) override;
    void updateDisplay(double dt) override;

private:
    const uint32_t _type;
    double _lifeTime;
    bool _inFrustum = true;
    Ref<ParachuteShow> _displayObject;
};
