#pragma once
#include "engine/particle/ParticleEmitter.h"
#include "runtime/base/Xml.h"

// Understands the document of an effect. Whatever numbers it holds come out within bounds; an Error for what
// is no effect.
class ParticleReader {
public:
    struct Kind {
        bool premultipliedAlpha;  // of the colours that the shader gives
        bool fromZero;            // a curve that begins later rises from 0, and a lone late key is none
    };
    explicit ParticleReader(Kind kind) : _kind(kind) {}
    ParticleEffect read(std::string_view text) const;

private:
    ParticleEmitter emitter(const XmlElement& node) const;
    Particle particle(const XmlElement& node) const;
    ParticleAffector affector(const XmlElement& node) const;
    GpuBlending blending(const XmlElement& node) const;
    ParticleCurve curve(const XmlElement& setting, const char* value = "key_data") const;
    ParticleCurves axes(const XmlElement& node, const std::string& prefix) const;  // "outer_": outer_x, ...
    ParticleCurves vector(const XmlElement& setting) const;

    const Kind _kind;
};
