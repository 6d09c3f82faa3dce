#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/particle/ParticleProperties.h"
#include "engine/render/Space.h"
#include "runtime/gpu/GpuDevice.h"

class TextureResource;

// A value with keyframes in ascending order. Interpolates linearly between keys and is constant outside them;
// 0 without any keys.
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
using ParticleCurves = std::array<ParticleCurve, 3>;  // x, y and z of a vector
dvec3 at(const ParticleCurves& curves, int frame);

// A force that acts on the particles of an emitter.
struct ParticleAffector {
    int _type = 0;
    ParticleCurve _strength;    // depends on the particle's age
    ParticleCurves _direction;  // not of unit length
    // The next three fields are only used by CpuParticleEmitter.
    int _affectType = 0;   // for a vortex: 0 rotates the particles, other values push them sideways
    double _interval = 0;  // frames between two random kicks
    dvec3 _randomStrength{0};
};

// Settings shared by all particles of an emitter. Curves are indexed by the particle's age.
struct Particle {
    std::string _texturePath;
    Ref<TextureResource> _textureResource;  // used if there are no atlases
    uint32_t _orientation = ParticleProperties::ORIENTATION_BILLBOARD, _pivot = 0;
    int _liftTime = 0;
    double _liftTimeRandom = 0;
    std::array<ParticleCurve, 4> _color;  // 0 to 255: red, green, blue, opacity
    std::array<ParticleCurve, 2> _size;   // multiply the size that the particle has at its start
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
    std::vector<Look> looks;  // the curves' values for each frame from 0 to their last key
    void bakeLooks();
};

// One emitter of an effect, with the units of its file: times in frames, angles in radians, speeds in units
// per second, random variations in percent. Its curves are indexed by the time since its first emission.
struct ParticleEmitter {
    std::string name;
    GpuBlending blending{};
    int _emissionType = ParticleEmitterType::POINT;
    // The size of the shape in which particles start. For a disc, y isn't a size: if it is 2 or more, the
    // particles start in that many directions, one after the other.
    ParticleCurves _maxSize;
    ParticleCurve _minSize;  // percent; 0: particles start at the shape's edge, 100: anywhere inside
    ParticleCurves _rotation, _translation;
    bool _loop = false;
    int _emitLiftTime = 0, _emitDelayTime = 0, _emissionInterval = 0;
    ParticleCurve _emission;  // particles per emission
    ParticleCurve _velocity;  // away from the centre
    double _velocityRandom = 0;
    // A second velocity, which is added to the first. It follows `_specifiedDirection`, tilted by an angle in
    // degrees.
    ParticleCurve _specifiedVelocity, _specifiedAngle;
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
