/*
 * Plays an effect by letting each emitter rebuild its quads for the given time. The constructor
 * puts an emitter and its mesh at the same index, and seek() relies on that to hand each emitter
 * the camera's axes in the mesh's own space. Without an active camera, seek() leaves the geometry
 * as it was.
 */
#include "engine/particle/ParticleEmitterCpuInstance.h"

#include "engine/particle/ParticleShader.h"
#include "engine/particle/ParticleXmlParser.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Scene.h"

ParticleEmitterCpuInstance::ParticleEmitterCpuInstance(Ref<const ParticleEffect> effect)
    : ParticleInstance(std::move(effect)) {
    static const auto shown = make<Effect>(make<ParticleShader>());
    for (const ParticleEmitter& description : _effect->emitters) {
        // This reference is good for one round of the loop: the next emplace_back may move the
        // emitters in memory.
        CpuParticleEmitter& emitter = _emitterList.emplace_back(description);
        const auto window =
            addMesh(description, 0, emitter.geometry, shown, ParticleSettings::instance()->cpuAtlases);
        emitter.uv = {window.u.z, window.v.z};
        emitter.uvSize = {window.u.x, window.v.y};
        _duration = std::max(_duration, emitter.duration());
    }
    _duration += _delayTime;
}

void ParticleEmitterCpuInstance::seek(double time) {
    setVisible(isValid(time));
    const Scene* present = scene();
    const Camera* camera = present ? present->activeCamera() : nullptr;
    if (!visible() || !camera) return;
    const double now = time - _delayTime;
    for (size_t i = 0; i < _emitterList.size(); ++i) {
        CpuParticleEmitter& emitter = _emitterList[i];
        if (emitter.isValid(now)) {
            // The mesh's transform contains the global scale, so the converted directions must be
            // normalized again.
            const vec3 direction = glm::normalize(mesh(i).worldToLocal(camera->direction(), true)),
                       up = glm::normalize(mesh(i).worldToLocal(camera->up(), true));
            emitter.update(now, {direction, up, glm::normalize(glm::cross(direction, up))});
        } else {
            // Draws nothing, but the mesh stays visible: hidden meshes aren't moved along with the effect.
            emitter.geometry->setNumTriangles(0);
        }
    }
}

void ParticleEmitterCpuInstance::reset() {
    for (CpuParticleEmitter& emitter : _emitterList) emitter.reset();
}
