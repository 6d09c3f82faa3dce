#pragma once
#include <cstdint>

// Flags for a particle's quad, combined in one number.
struct ParticleProperties {
    static constexpr uint32_t LOOP = 8;
    static constexpr uint32_t ORIENTATION_BILLBOARD = 16;
    static constexpr uint32_t ORIENTATION_FREE = 32;             // horizontal, then rotated by three angles
    static constexpr uint32_t ORIENTATION_DIRECTION = 64;        // along its flight, facing the camera
    static constexpr uint32_t ORIENTATION_DIRECTION_FREE = 128;  // along its flight, its width horizontal
    // Which edge of the quad is at the particle's position. Without these flags, the quad's centre is there.
    // CpuParticleEmitter swaps left and right.
    static constexpr uint32_t PIVOT_TOP = 256, PIVOT_BOTTOM = 512, PIVOT_LEFT = 1024, PIVOT_RIGHT = 2048;
};

struct ParticleEmitterType {
    static constexpr int POINT = 0, ELLIPSOID = 1, DISC = 2, CUBE = 3, BOX = 5;
};

struct ParticleAffectorType {
    static constexpr int GRAVITY = 1, ACCELERATOR = 2, RANDOM = 3, VORTEX = 4;
};
