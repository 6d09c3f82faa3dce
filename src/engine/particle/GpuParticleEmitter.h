#pragma once
#include "engine/particle/ParticleEmitter.h"
#include "engine/render/Geometry.h"

// Vertex data of a particle for one section of its life. Within a section, its size, colour and rotation
// change linearly.
struct ParticleVertexComponent {
    static const VertexComponent &PARTICLE_INFO, &PARTICLE_START_POSITION, &PARTICLE_VELOCITY,
        &PARTICLE_ACCELERATOR, &PARTICLE_SIZE, &PARTICLE_COLOR, &PARTICLE_START_ROTATION,
        &PARTICLE_END_ROTATION;
    static const VertexFormat PARTICLE_VERTEX_FORMAT;
};

// All particles of an emitter, generated at once and stored in a vertex buffer together with their motion.
struct GpuParticleEmitter {
    static constexpr size_t MaxQuads = 16383;  // the most that 16-bit indices can address

    explicit GpuParticleEmitter(const ParticleEmitter& emitter, size_t maxQuads = MaxQuads);

    Ref<Geometry> geometry;
    size_t quads;
    double duration;  // seconds until the last particle has died
    int lastFrame;    // frame at which the emission ended
};
