#pragma once
#include "engine/particle/ParticleInstance.h"

// An effect that the card moves by itself: all its particles are thrown beforehand.
class ParticleEmitterInstance : public ParticleInstance {
public:
    explicit ParticleEmitterInstance(Ref<const ParticleEffect> effect);
    void seek(double time) override;
    void reset() override { seek(0); }

protected:
    Ref<AbstractSceneNode> cloneNode() override { return make<ParticleEmitterInstance>(_effect); }

private:
    std::vector<double> _durationList;
};
