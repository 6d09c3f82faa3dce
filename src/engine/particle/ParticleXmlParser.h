#pragma once
#include "engine/particle/ParticleInstance.h"
#include "engine/particle/ParticleReader.h"
#include "engine/resource/Parser.h"
#include "shell/Single.h"

// Reads ".eff" effects. The options name the parser, since every file could be one.
class ParticleParser : public Parser {
public:
    bool isParsable(Span) const override { return true; }

protected:
    explicit ParticleParser(ParserOptions options) : _options(std::move(options)) {}
    ParticleEffect effect(Span bytes, ParticleReader::Kind kind, const ParticleAtlases& atlases) const;

private:
    const ParserOptions _options;
};

// What the world in sight has laid out for its particles.
struct ParticleSettings : OnDemand<ParticleSettings> {
    bool premultipliedAlpha = false;  // the blending counts on colours that are multiplied by their alpha
    ParticleAtlases gpuAtlases, cpuAtlases;  // where each kind looks for its textures
};

class ParticleXmlParser : public ParticleParser {  // for the card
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
