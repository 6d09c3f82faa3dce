#include "engine/particle/ParticleEmitterInstance.h"

#include "engine/particle/GpuParticleEmitter.h"
#include "engine/particle/GpuParticleShader.h"
#include "engine/particle/ParticleXmlParser.h"

ParticleEmitterInstance::ParticleEmitterInstance(Ref<const ParticleEffect> effect)
    : ParticleInstance(std::move(effect)) {
    static const auto shown = make<Effect>(make<GpuParticleShader>());
    size_t room = 4 * GpuParticleEmitter::MaxQuads;  // quads left for the effect's emitters
    for (const ParticleEmitter& emitter : _effect->emitters) {
        const GpuParticleEmitter baked(emitter, room);
        room -= baked.quads;
        const auto window = addMesh(emitter, baked.lastFrame, baked.geometry, shown,
                                    ParticleSettings::instance()->gpuAtlases);
        mesh(_durationList.size())
            .properties.setProperties({{"globalScale", _effect->globalScale},
                                       {"tcUMultiplier", window.u},
                                       {"tcVMultiplier", window.v}});
        _durationList.push_back(baked.duration);
        _duration = std::max(_duration, baked.duration);
    }
    _duration += _delayTime;
}

void ParticleEmitterInstance::seek(double time) {
    static const Name emitterTime = "emitterTime";
    setVisible(isValid(time));
    if (!visible()) return;
    const double now = time - _delayTime;
    for (size_t i = 0; i < _durationList.size(); ++i) {
        mesh(i).setVisible(_effect->emitters[i]._loop || now < _durationList[i]);
        // Sets the time in the draw call. As a property of the mesh, it would make the mesh select its shader
        // program again in each frame.
        if (DrawCall* call = mesh(i).drawCall()) call->setParameter(emitterTime, now);
    }
}
