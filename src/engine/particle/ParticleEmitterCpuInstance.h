#pragma once
#include "engine/particle/CpuParticleEmitter.h"
#include "engine/particle/ParticleInstance.h"

// An effect whose particles are moved by the CPU in each frame.
class ParticleEmitterCpuInstance : public ParticleInstance {
public:
    explicit ParticleEmitterCpuInstance(Ref<const ParticleEffect> effect);
    void seek(double time) override;
    void reset() override;

protected:
    Ref<AbstractSceneNode> cloneNode() override { return make<ParticleEmitterCpuInstance>(_effect); }

private:
    std::vector<CpuParticleEmitter> _emitterList;
};
