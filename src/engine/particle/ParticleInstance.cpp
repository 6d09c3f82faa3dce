/*
 * Builds the meshes of an effect and settles what stays fixed for one instance, such as its random
 * delay and whether it loops. Subclasses must call addMesh() once per emitter, in the order of the
 * effect's list, because mesh() finds a child by the emitter's index.
 */
#include "engine/particle/ParticleInstance.h"

#include <cmath>

#include "engine/render/Geometry.h"
#include "engine/resource/EngineSettings.h"
#include "runtime/system/Runtime.h"

namespace {

// The maximum of the material property "bulge", in world units. With a higher one, explosions behind a wall
// would be drawn in front of the wall.
constexpr double MaxBulge = 4;

// The depth test treats particles as nearer to the camera by this distance. It is in the effect's own units.
double bulge(const ParticleEmitter& emitter) {
    // A quad of 10 by 4 gives 2.4, which addMesh() turns into 4.8 at a global scale of 2 and then
    // cuts to 4.
    return 0.6 * std::min(std::abs(emitter._baseSize[0].at(0)), emitter._baseSize[1].at(0));
}

}  // namespace

ParticleInstance::ParticleInstance(Ref<const ParticleEffect> effect) : _effect(std::move(effect)) {
    const auto [from, to] = std::pair(_effect->delayTimeMin, _effect->delayTimeMax);
    _delayTime = from + rt().app.random() * (to - from);
    // One looping emitter keeps the whole effect valid for ever.
    for (const ParticleEmitter& emitter : _effect->emitters) _loop |= emitter._loop;
}

ParticleInstance::Window ParticleInstance::addMesh(const ParticleEmitter& emitter, int frame,
                                                   const Ref<Geometry>& geometry, const Ref<Effect>& effect,
                                                   const ParticleAtlases& atlases) {
    const Particle& particle = emitter._particles;
    const auto material = make<Material>(effect);
    material->setProperties({{"orientation", particle._orientation},
                             {"blending", emitter.blending},
                             {"diffuseFormat", engineSettings().defaultAlphaSamplerFormat}});
    if (particle._orientation != ParticleProperties::ORIENTATION_FREE)
        material->setProperty("bulge", std::min(MaxBulge, bulge(emitter) * _effect->globalScale));
    Window window;
    if (atlases.empty()) {
        if (particle._textureResource) material->setProperty("diffuseMap", particle._textureResource);
    } else {
        // The first atlas that has the texture wins. If none has it, the material gets no
        // `diffuseMap` and the window stays the whole texture.
        const auto atlas = std::find_if(atlases.begin(), atlases.end(), [&](const auto& atlas) {
            return atlas->hasFrame(particle._texturePath);
        });
        if (atlas != atlases.end()) {
            material->setProperty("diffuseMap", (*atlas)->textureResource());
            window = {(*atlas)->getUMultipy(particle._texturePath),
                      (*atlas)->getVMultipy(particle._texturePath)};
        }
    }

    const auto mesh = make<Mesh>(geometry, material, emitter.name);
    const auto starts = [](const ParticleCurves& curves) {
        return curves[0].start() || curves[1].start() || curves[2].start();
    };
    // If all these curves are 0 at frame 0, or have no key there, the emitter gets no transform of
    // its own, even if they change later.
    if (starts(emitter._rotation) || starts(emitter._translation))
        mesh->transform =
            compose({.translate = at(emitter._translation, frame), .rotate = at(emitter._rotation, frame)});
    // The scale is applied last, so it also affects the translation: 3 becomes 6 at a global scale
    // of 2.
    mesh->transform = glm::scale(mat4(1), vec3(_effect->globalScale)) * mesh->transform;
    addChild(mesh);
    return window;
}
