#pragma once
#include "engine/particle/ParticleEmitter.h"
#include "runtime/base/Xml.h"

// Parses the XML of an effect. All numbers are clamped to safe ranges; throws an Error if the document isn't
// an effect.
class ParticleReader {
public:
    struct Kind {
        bool premultipliedAlpha;  // whether the shader outputs premultiplied colours
        // Whether a curve without a key at frame 0 gets one with the value 0. If such a curve has only one
        // key, that key is ignored, so the curve is always 0.
        bool fromZero;
    };
    explicit ParticleReader(Kind kind) : _kind(kind) {}
    ParticleEffect read(std::string_view text) const;

private:
    ParticleEmitter emitter(const XmlElement& node) const;
    Particle particle(const XmlElement& node) const;
    ParticleAffector affector(const XmlElement& node) const;
    GpuBlending blending(const XmlElement& node) const;
    ParticleCurve curve(const XmlElement& setting, const char* value = "key_data") const;
    // For the prefix "outer_", reads outer_x, outer_y and outer_z.
    ParticleCurves axes(const XmlElement& node, const std::string& prefix) const;
    ParticleCurves vector(const XmlElement& setting) const;

    const Kind _kind;
};
