#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/particle/ParticleProperties.h"
#include "engine/render/Space.h"
#include "runtime/gpu/GpuDevice.h"

class TextureResource;

// A setting with values at some frames, ascending. Between them it goes straight, outside it stays; without
// any it is 0.
class ParticleCurve {
public:
    struct Key {
        int frame;
        double value;
    };
    std::vector<Key> keys;

    double at(int frame) const;
    double start() const { return keys.empty() || keys[0].frame ? 0 : keys[0].value; }
};
using ParticleCurves = std::array<ParticleCurve, 3>;  // of a vector
dvec3 at(const ParticleCurves& curves, int frame);

// A force on the particles of an emitter.
struct ParticleAffector {
    int _type = 0;
    ParticleCurve _strength;    // by the particle's age
    ParticleCurves _direction;  // not of unit length
    // Only the CPU system has these.
    int _affectType = 0;   // of a vortex: 0 turns, others push aside
    double _interval = 0;  // frames between two random kicks
    dvec3 _randomStrength{0};
};

// What the particles of an emitter have in common. Their curves go by their age.
struct Particle {
    std::string _texturePath;
    Ref<TextureResource> _textureResource;  // used while there are no atlases
    uint32_t _orientation = ParticleProperties::ORIENTATION_BILLBOARD, _pivot = 0;
    int _liftTime = 0;
    double _liftTimeRandom = 0;
    std::array<ParticleCurve, 4> _color;  // 0 to 255, the last one is the opacity
    std::array<ParticleCurve, 2> _size;   // factors
    double _sizeRandom = 0;
    bool _keepSizeRatio = true;
    ParticleCurves _rotation;
    dvec3 _rotationRandom{0};
    std::vector<ParticleAffector> _affectors;

    struct Look {
        vec4 color;  // 0 to 1
        vec2 size;
        vec3 rotation;
    };
    std::vector<Look> looks;  // those curves frame by frame, from 0 to their last key
    void bakeLooks();
};

// One emitter of an effect, as its file describes it: times in frames, angles in radians, speeds in units a
// second, what is random in percent. Its curves go by the time since its first emission.
struct ParticleEmitter {
    std::string name;
    GpuBlending blending{};
    int _emissionType = ParticleEmitterType::POINT;
    ParticleCurves _maxSize;  // of the shape; a disc's height is a number of sectors
    ParticleCurve _minSize;   // how far inside of that a particle may start, in percent
    ParticleCurves _rotation, _translation;
    bool _loop = false;
    int _emitLiftTime = 0, _emitDelayTime = 0, _emissionInterval = 0;
    ParticleCurve _emission;  // particles at a time
    ParticleCurve _velocity;  // away from the middle
    double _velocityRandom = 0;
    ParticleCurve _specifiedVelocity, _specifiedAngle;  // along a direction, tilted by so many degrees
    ParticleCurves _specifiedDirection;
    double _specifiedVelocityRandom = 0;
    std::array<ParticleCurve, 2> _baseSize;
    double _baseSizeRandom = 0;
    dvec3 _baseRotation{0}, _baseRotationRandom{0};
    Particle _particles;
};

struct ParticleEffect {
    std::vector<ParticleEmitter> emitters;
    double globalScale = 0;
    double delayTimeMin = 0, delayTimeMax = 0;  // seconds
};
