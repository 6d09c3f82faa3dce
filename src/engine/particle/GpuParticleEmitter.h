#pragma once
#include "engine/particle/ParticleEmitter.h"
#include "engine/render/Geometry.h"

// What the card knows of a particle for a part of its life, in which all its curves are straight.
struct ParticleVertexComponent {
    static const VertexComponent &PARTICLE_INFO, &PARTICLE_START_POSITION, &PARTICLE_VELOCITY,
        &PARTICLE_ACCELERATOR, &PARTICLE_SIZE, &PARTICLE_COLOR, &PARTICLE_START_ROTATION,
        &PARTICLE_END_ROTATION;
    static const VertexFormat PARTICLE_VERTEX_FORMAT;
};

// All particles of an emitter, thrown at once and written down for the card, with the lives ahead of them.
struct GpuParticleEmitter {
    static constexpr size_t MaxQuads = 16383;  // which 16-bit indices reach

    explicit GpuParticleEmitter(const ParticleEmitter& emitter, size_t maxQuads = MaxQuads);

    Ref<Geometry> geometry;
    size_t quads;
    double duration;  // seconds until the last particle has died
    int lastFrame;    // at which the emission was over
};
