/*
 * Turns the XML of an effect into a scene node, for either GPU or CPU particles. Both read()
 * methods take the current ParticleSettings, let effect() parse the text and attach textures, and
 * wrap the result in their kind of instance. They differ in the atlas, the handling of curves and
 * the order of the emitters.
 */
#include "engine/particle/ParticleXmlParser.h"

#include "engine/particle/ParticleEmitterCpuInstance.h"
#include "engine/particle/ParticleEmitterInstance.h"

ParticleEffect ParticleParser::effect(Span bytes, ParticleReader::Kind kind,
                                      const ParticleAtlases& atlases) const {
    ParticleEffect effect = ParticleReader(kind).read(view(bytes));
    // With an atlas, the particles need no textures of their own.
    if (!atlases.empty()) return effect;
    std::string folder = basePath;
    // For example, "a/effect/b/" becomes "a/texture/effect/b/". Other paths stay as they are.
    if (const size_t at = folder.find("/effect/"); at != std::string::npos) folder.insert(at, "/texture");
    for (ParticleEmitter& emitter : effect.emitters) {
        Particle& particle = emitter._particles;
        if (particle._texturePath.empty()) continue;
        const auto loader = _options.loadDependency(folder + particle._texturePath, true);
        // If nothing was loaded, the particle stays without a texture resource and the effect is
        // still returned.
        if (loader) particle._textureResource = loader->textureResource();
    }
    return effect;
}

Ref<AbstractSceneNode> ParticleXmlParser::read(Span bytes) {
    const ParticleSettings& settings = *ParticleSettings::instance();
    auto shown = effect(bytes, {settings.premultipliedAlpha, true}, settings.gpuAtlases);
    // For GPU particles, the first emitter must be drawn last.
    std::reverse(shown.emitters.begin(), shown.emitters.end());
    return make<ParticleEmitterInstance>(make<ParticleEffect>(std::move(shown)));
}

Ref<AbstractSceneNode> ParticleCpuXmlParser::read(Span bytes) {
    const ParticleSettings& settings = *ParticleSettings::instance();
    return make<ParticleEmitterCpuInstance>(
        make<ParticleEffect>(effect(bytes, {settings.premultipliedAlpha, false}, settings.cpuAtlases)));
}
