#pragma once
#include "engine/particle/ParticleShader.h"

// Moves the particles that GpuParticleEmitter has baked, to where they are at "emitterTime".
class GpuParticleShader : public ParticleShader {
protected:
    std::string position(Build& b) override;
    std::string pixel(Build& b) override { return tinted(b, "uv", "color"); }
};
