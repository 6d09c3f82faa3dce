#include "engine/particle/ParticleXmlParser.h"

#include "engine/particle/ParticleEmitterCpuInstance.h"
#include "engine/particle/ParticleEmitterInstance.h"

std::vector<Ref<Loader>> ParticleParser::getDependencies(Span bytes) {
    _data.assign(bytes.begin(), bytes.end());
    return {};
}

void ParticleParser::parse() {
    Ref<AbstractSceneNode> node;
    std::string fault;
    try {
        node = instance(view(_data));
    } catch (const std::exception& error) {
        fault = error.what();
    }
    _data = {};
    if (node) {
        complete.execute(*this, node);
    } else {
        error.execute(*this, fault);
    }
}

ParticleEffect ParticleParser::read(std::string_view text, ParticleReader::Kind kind,
                                    const ParticleAtlases& atlases) const {
    ParticleEffect effect = ParticleReader(kind).read(text);
    if (!atlases.empty()) return effect;
    std::string folder = basePath;
    if (const size_t at = folder.find("/effect/"); at != std::string::npos) folder.insert(at, "/texture");
    for (ParticleEmitter& emitter : effect.emitters) {
        Particle& particle = emitter._particles;
        if (particle._texturePath.empty()) continue;
        const auto loader = _options.loadDependency(folder + particle._texturePath, true);
        if (loader) particle._textureResource = loader->textureResource();
    }
    return effect;
}

Ref<ParticleInstance> ParticleXmlParser::instance(std::string_view text) const {
    const ParticleSettings& settings = *ParticleSettings::instance();
    auto effect = read(text, {settings.premultipliedAlpha, true}, settings.gpuAtlases);
    std::reverse(effect.emitters.begin(), effect.emitters.end());  // here the first is drawn last
    return make<ParticleEmitterInstance>(make<ParticleEffect>(std::move(effect)));
}

Ref<ParticleInstance> ParticleCpuXmlParser::instance(std::string_view text) const {
    const ParticleSettings& settings = *ParticleSettings::instance();
    return make<ParticleEmitterCpuInstance>(
        make<ParticleEffect>(read(text, {settings.premultipliedAlpha, false}, settings.cpuAtlases)));
}
