#pragma once
#include "engine/particle/ParticleShader.h"

// Moves the particles that a GpuParticleEmitter has generated to their positions at "emitterTime".
class GpuParticleShader : public ParticleShader {
protected:
    std::string position(ShaderBuilder& b) override;
    std::string pixel(ShaderBuilder& b) override { return tinted(b, "uv", "color"); }
};
