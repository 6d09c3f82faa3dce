#pragma once
#include "engine/particle/ParticleInstance.h"

// An effect animated by the GPU: all its particles are generated beforehand.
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
