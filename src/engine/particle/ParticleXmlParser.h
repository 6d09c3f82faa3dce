#pragma once
#include "engine/particle/ParticleInstance.h"
#include "engine/particle/ParticleReader.h"
#include "engine/resource/Parser.h"
#include "shell/Single.h"

// Parses ".eff" effects. Must be chosen explicitly in the ParserOptions, because it accepts any file.
class ParticleParser : public Parser {
public:
    bool isParsable(Span) const override { return true; }

protected:
    explicit ParticleParser(ParserOptions options) : _options(std::move(options)) {}
    ParticleEffect effect(Span bytes, ParticleReader::Kind kind, const ParticleAtlases& atlases) const;

private:
    const ParserOptions _options;
};

// Particle settings of the 3D world that is currently shown.
struct ParticleSettings : OnDemand<ParticleSettings> {
    bool premultipliedAlpha = false;         // blending expects premultiplied colours
    ParticleAtlases gpuAtlases, cpuAtlases;  // the textures for GPU and CPU particles
};

class ParticleXmlParser : public ParticleParser {  // for effects animated by the GPU
public:
    explicit ParticleXmlParser(ParserOptions options) : ParticleParser(std::move(options)) {}

private:
    Ref<AbstractSceneNode> read(Span bytes) override;
};

class ParticleCpuXmlParser : public ParticleParser {
public:
    explicit ParticleCpuXmlParser(ParserOptions options) : ParticleParser(std::move(options)) {}

private:
    Ref<AbstractSceneNode> read(Span bytes) override;
};
