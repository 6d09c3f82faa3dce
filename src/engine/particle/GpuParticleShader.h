#pragma once
#include "engine/particle/ParticleShader.h"

// Moves the particles baked by GpuParticleEmitter to their positions at "emitterTime".
class GpuParticleShader : public ParticleShader {
protected:
    std::string position(Build& b) override;
    std::string pixel(Build& b) override { return tinted(b, "uv", "color"); }
};
