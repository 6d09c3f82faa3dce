/*
 * Computes the whole emission of an emitter in advance and stores it as static vertex data. The
 * constructor runs a Baking, which steps through the emission frames and creates the particles of
 * each. A particle's life is cut into sections at the keys of its curves, and each section becomes
 * one quad with its start position, velocity, acceleration, damping and its looks at both ends.
 * Position and velocity are carried from one section to the next by formula, so the sections join
 * without a simulation frame by frame. The constructor then adds the indices and converts the
 * duration to seconds.
 */
#include "engine/particle/GpuParticleEmitter.h"

#include <algorithm>
#include <glm/gtc/quaternion.hpp>

#include "engine/particle/ParticleRandomGenerater.h"
#include "runtime/base/Error.h"

using C = ParticleVertexComponent;
using Random = ParticleRandomGenerater;

const VertexComponent &
    C::PARTICLE_INFO = VertexComponent::create(
        {"particleStartTime", "particleLifeTime", "particleSpawnTime", "particleProperties"}, 3),
   &C::PARTICLE_START_POSITION = VertexComponent::create(
       {"particleStartPositionX", "particleStartPositionY", "particleStartPositionZ"}, 2),
   &C::PARTICLE_VELOCITY =
       VertexComponent::create({"particleVelocityX", "particleVelocityY", "particleVelocityZ"}, 2),
   &C::PARTICLE_ACCELERATOR = VertexComponent::create(
       {"particleAcceleratorX", "particleAcceleratorY", "particleAcceleratorZ", "particleDamping"}, 3),
   &C::PARTICLE_SIZE = VertexComponent::create(
       {"particleStartSizeX", "particleStartSizeY", "particleEndSizeX", "particleEndSizeY"}, 3),
   &C::PARTICLE_COLOR = VertexComponent::create(
       {"particleStartColorRGB", "particleEndColorRGB", "particleStartColorAlpha", "particleEndColorAlpha"},
       3),
   &C::PARTICLE_START_ROTATION = VertexComponent::create({"particleStartRotationX", "particleStartRotationY",
                                                          "particleStartRotationZ", "particleStartRotationW"},
                                                         3),
   &C::PARTICLE_END_ROTATION = VertexComponent::create(
       {"particleEndRotationX", "particleEndRotationY", "particleEndRotationZ", "particleEndRotationW"}, 3);

const VertexFormat C::PARTICLE_VERTEX_FORMAT{
    &PARTICLE_INFO, &PARTICLE_START_POSITION, &PARTICLE_VELOCITY,       &PARTICLE_ACCELERATOR,
    &PARTICLE_SIZE, &PARTICLE_COLOR,          &PARTICLE_START_ROTATION, &PARTICLE_END_ROTATION};

namespace {

// All frame counts are converted at this fixed rate, whereas CpuParticleEmitter takes its rate for
// curves from the engine settings.
constexpr double FramesPerSecond = 30;

// Return random factors that differ from 1 by at most `percent`: more() is above 1, less() below 1.
double more(double percent) { return Random::randomPercentLimit(-0.01 * percent); }
double less(double percent) { return Random::randomPercentLimit(0.01 * percent); }
dvec3 less(const dvec3& percent) {
    dvec3 factors;
    Random::randomPercentVector(0.01 * percent, factors);
    return factors;
}

// The fields must have the same order as in PARTICLE_VERTEX_FORMAT.
struct Vertex {
    // The constructor passes the vertices on as a plain array of floats, 30 for each vertex, so
    // every field must consist of floats.
    float startTime, lifeTime, spawnTime, properties;
    vec3 position, velocity;
    vec3 acceleration;
    float damping;
    vec2 startSize, endSize;
    float startColor, endColor, startAlpha, endAlpha;
    vec4 startRotation, endRotation;
};

// Meant for one run: construct it, call emitParticles() once, then read the public fields. `now`
// is also an input, because the generate functions sample the emitter's curves at it. The emitter
// is held by reference and must outlive this object.
class Baking {
public:
    Baking(const ParticleEmitter& emitter, size_t maxQuads);
    void emitParticles();

    std::vector<Vertex> vertices;
    // In frames, including the delay; for a looping emitter, the length of one cycle instead.
    double end = 0;
    int now = 0;  // frames since the emission began

private:
    // The appearance of a particle at a frame of its life.
    struct Look {
        vec2 size;
        float color, alpha;
        vec4 rotation;
    };
    // The random factors of a particle.
    struct Factors {
        dvec3 baseRotation, rotation;
        vec2 size;
    };
    Look look(int frame, const Factors& factors) const;
    void generateParticle(int number, int start, int life);
    dvec3 generateStartPosition(dvec3& way, int number) const;
    dvec3 generateVelocity(const dvec3& way) const;
    std::pair<dvec3, double> generateAccelerator(int frame) const;  // acceleration, and damping per frame
    int fadedAt() const;

    const ParticleEmitter& _emitter;
    const Particle& _particle;
    const size_t _maxQuads;
    uint32_t _properties;
    std::vector<int> _timeTable;  // the particle ages, in frames, at which a curve has a key
};

Baking::Baking(const ParticleEmitter& emitter, size_t maxQuads)
    : _emitter(emitter),
      _particle(emitter._particles),
      _maxQuads(maxQuads),
      _properties(_particle._orientation | _particle._pivot |
                  (emitter._loop ? ParticleProperties::LOOP : 0)) {
    const auto add = [this](const auto& curves) {
        for (const ParticleCurve& curve : curves) {
            // A curve with a single key is constant and needs no section of its own.
            if (curve.keys.size() < 2) continue;
            for (const auto& key : curve.keys) _timeTable.push_back(key.frame);
        }
    };
    add(_particle._color);
    add(_particle._size);
    add(_particle._rotation);
    for (const ParticleAffector& affector : _particle._affectors) {
        add(std::array{affector._strength});
        add(affector._direction);
    }
    // std::unique removes only neighbouring duplicates, and generateParticle() searches the table
    // with upper_bound, so it must be sorted. Keys at 0, 30 and 0, 15, 30 become 0, 15, 30.
    std::sort(_timeTable.begin(), _timeTable.end());
    _timeTable.erase(std::unique(_timeTable.begin(), _timeTable.end()), _timeTable.end());
}

// Returns the age from which a particle is invisible, or -1.
int Baking::fadedAt() const {
    // Goes back from the last key as long as the opacity is 0. With opacity 255 at frame 0 and 0
    // at frames 40 and 60, it passes 60 and 40, stops at 0 and returns 40.
    int faded = -1;
    for (auto frame = _timeTable.rbegin(); frame != _timeTable.rend(); ++frame) {
        if (_particle._color[3].at(*frame) > 0) break;
        faded = *frame;
    }
    return faded;
}

void Baking::emitParticles() {
    // The added 1 makes an interval of 0 emit in every frame and keeps the loop below advancing.
    const int interval = _emitter._emissionInterval + 1, faded = fadedAt();
    int until = _emitter._emitLiftTime;
    // The cycle is the lifetime rounded up to whole intervals, so that the emissions stay evenly
    // spaced when it repeats. With a lifetime of 50 and an interval of 20, (50 + 19) / 20 * 20
    // gives 60, with emissions at 0, 20 and 40.
    if (_emitter._loop) end = until = (_particle._liftTime + interval - 1) / interval * interval;
    int number = 0;
    for (now = 0; now < until; now += interval) {
        const int emission = std::max(1, int(_emitter._emission.at(now)));
        for (int i = 0; i < emission; ++i) {
            // Particles are counted as well as quads, because one with a life of 0 adds no quads
            // and would never reach the first limit.
            if (vertices.size() / 4 >= _maxQuads || number == int(_maxQuads)) {
                logLine("[GpuParticleEmitter] " + _emitter.name + " has more particles than can be shown");
                return;
            }
            const int start = now + _emitter._emitDelayTime;
            const double drawn = _particle._liftTime * more(_particle._liftTimeRandom);
            // If the particles fade out, that age replaces the random lifetime. The clamp keeps
            // the value within the range of int.
            const double life = faded < 0 ? std::clamp(drawn, 0., 1e9) : faded;
            if (!_emitter._loop) end = std::max(end, start + life);
            generateParticle(number++, start, int(life));
        }
    }
}

void Baking::generateParticle(int number, int start, int life) {
    // Drawn once for each particle and used for all its sections; new factors in each section
    // would make size and rotation jump.
    Factors factors{.baseRotation = less(_emitter._baseRotationRandom),
                    .rotation = less(_particle._rotationRandom),
                    .size = vec2(less(_emitter._baseSizeRandom) * less(_particle._sizeRandom))};
    if (!_particle._keepSizeRatio)
        factors.size.y = less(_emitter._baseSizeRandom) * less(_particle._sizeRandom);
    factors.size *= vec2(_emitter._baseSize[0].at(now), _emitter._baseSize[1].at(now));
    dvec3 way;
    Random::unitVector(way);
    // The position must come first, because generateStartPosition() may change `way`, on which the
    // velocity depends.
    dvec3 position = generateStartPosition(way, number), velocity = generateVelocity(way);

    Look before = look(0, factors);
    for (int from = 0; from < life;) {
        // Finds the first key strictly after `from`, so every section has a length above 0 and the
        // loop ends. With keys at 0, 15 and 40 and a life of 30, the sections are 0 to 15 and 15
        // to 30.
        const auto key = std::upper_bound(_timeTable.begin(), _timeTable.end(), from);
        const int to = key == _timeTable.end() ? life : std::min(*key, life);
        const auto [acceleration, damping] = generateAccelerator(from);
        const Look after = look(to, factors);
        const double frames = to - from, seconds = frames / FramesPerSecond;
        // `lifeTime` is the length of the section, and `spawnTime` the whole life of the particle.
        // For a start at 30, a section from 15 to 30 and a life of 60, the times are 1.5, 0.5 and
        // 2 seconds.
        Vertex vertex{.startTime = float((start + from) / FramesPerSecond),
                      .lifeTime = float(seconds),
                      .spawnTime = float(life / FramesPerSecond),
                      .properties = float(_properties),
                      .position = position,
                      .velocity = velocity,
                      .acceleration = acceleration,
                      .damping = float(damping),
                      .startSize = before.size,
                      .endSize = after.size,
                      .startColor = before.color,
                      .endColor = after.color,
                      .startAlpha = before.alpha,
                      .endAlpha = after.alpha,
                      .startRotation = before.rotation,
                      .endRotation = after.rotation};
        if (vertices.size() / 4 >= _maxQuads) return;
        // The four vertices differ only in `properties`, to which the corner number from 0 to 3 is
        // added.
        for (int corner = 0; corner < 4; ++corner, ++vertex.properties) vertices.push_back(vertex);

        const double left = std::pow(damping, frames);
        // The velocity part is the sum of a geometric series over the frames. With a damping of
        // 0.5, 2 frames and a velocity of 30, the particle covers 1 unit and then 0.5: 30 * (1 -
        // 0.25) / 0.5 / 30 = 1.5.
        position +=
            0.5 * acceleration * seconds * seconds + velocity * (1 - left) / (1 - damping) / FramesPerSecond;
        velocity = (velocity + acceleration * seconds) * left;
        before = after;
        from = to;
    }
}

Baking::Look Baking::look(int frame, const Factors& factors) const {
    const auto channel = [&](int i) { return int(_particle._color[i].at(frame)) & 255; };
    dvec3 angles =
        _emitter._baseRotation * factors.baseRotation + at(_particle._rotation, frame) * factors.rotation;
    // Only free particles turn about all three axes. Those aligned with their direction get no
    // rotation at all, the others only the one about z.
    if (_particle._orientation != ParticleProperties::ORIENTATION_FREE) angles.x = angles.y = 0;
    if (_particle._orientation == ParticleProperties::ORIENTATION_DIRECTION) angles.z = 0;
    const auto turn = [&](int axis) {
        dvec3 round(0);
        round[axis] = 1;
        return glm::angleAxis(-angles[axis], round);
    };
    // The rightmost factor acts first: x, then y, then z.
    const glm::dquat q = turn(2) * turn(1) * turn(0);
    return {.size = factors.size * vec2(_particle._size[0].at(frame), _particle._size[1].at(frame)),
            .color = float(channel(0) << 16 | channel(1) << 8 | channel(2)),
            .alpha = float(_particle._color[3].at(frame) / 255),
            .rotation = vec4(q.x, q.y, q.z, q.w)};
}

std::pair<dvec3, double> Baking::generateAccelerator(int frame) const {
    dvec3 acceleration(0);
    double damping = 0.9999999;  // with 1, the distance formula would divide by zero
    for (const ParticleAffector& affector : _particle._affectors) {
        const double strength = affector._strength.at(frame);
        // Gravity forces add up and accelerators multiply; other types have no effect here. A
        // strength of 0.1 gives 0.1 * 30 = 3 units per second squared.
        if (affector._type == ParticleAffectorType::GRAVITY)
            acceleration += at(affector._direction, frame) * strength * FramesPerSecond;
        if (affector._type == ParticleAffectorType::ACCELERATOR) damping *= strength;
    }
    return {acceleration, damping};
}

dvec3 Baking::generateStartPosition(dvec3& way, int number) const {
    if (_emitter._emissionType == ParticleEmitterType::POINT) return dvec3(0);
    const dvec3 size = at(_emitter._maxSize, now);
    dvec3 place = way;
    if (_emitter._emissionType == ParticleEmitterType::DISC) {
        way.y = 0;
        // For a disc, the y size is the number of sectors, over which successive particles are
        // spread in turn.
        if (const int sectors = int(size.y); sectors > 1) {
            const double turn = glm::two_pi<double>() * (number % sectors) / sectors;
            way = {std::cos(turn), 0, std::sin(turn)};
        }
        place = way = glm::normalize(way);
    } else if (_emitter._emissionType != ParticleEmitterType::ELLIPSOID) {
        place = Random::boxPosition(way);
    }
    const double inner = _emitter._minSize.at(now);
    return place * size * less(dvec3(inner));
}

dvec3 Baking::generateVelocity(const dvec3& way) const {
    dvec3 direction = at(_emitter._specifiedDirection, now);
    const double tilt = glm::radians(_emitter._specifiedAngle.at(now));
    const dvec3 round = glm::cross(direction, way);
    // Tilts the direction towards `way`: (0, 1, 0) with way (1, 0, 0) and 30 degrees becomes about
    // (0.5, 0.87, 0). Parallel vectors leave no axis to turn about, and normalizing their zero
    // product would give NaN.
    if (tilt != 0 && round != dvec3(0)) direction = glm::angleAxis(tilt, glm::normalize(round)) * direction;
    return way * _emitter._velocity.at(now) * more(_emitter._velocityRandom) +
           direction * _emitter._specifiedVelocity.at(now) * more(_emitter._specifiedVelocityRandom);
}

}  // namespace

GpuParticleEmitter::GpuParticleEmitter(const ParticleEmitter& emitter, size_t maxQuads) {
    // With 16383 quads the highest index is 4 * 16383 - 1 = 65531, which still fits into uint16_t.
    Baking baking(emitter, std::min(maxQuads, MaxQuads));
    baking.emitParticles();
    quads = baking.vertices.size() / 4;
    duration = baking.end / FramesPerSecond;
    lastFrame = baking.now;

    std::vector<uint16_t> indices;
    indices.reserve(6 * quads);
    for (size_t q = 0; q < quads; ++q) {
        // The corners run round the quad, and the two triangles share the diagonal from 0 to 2.
        // Quad 1 gets 4, 6, 5, 4, 7, 6.
        for (const int corner : {0, 2, 1, 0, 3, 2}) indices.push_back(uint16_t(4 * q + corner));
    }
    const std::span floats(reinterpret_cast<const float*>(baking.vertices.data()),
                           baking.vertices.size() * sizeof(Vertex) / sizeof(float));
    const auto vertices = VertexStream::fromVector(StreamUsage::STATIC, C::PARTICLE_VERTEX_FORMAT, floats);
    geometry = make<Geometry>(std::vector{make<VertexStreamList>(std::vector{vertices})},
                              IndexStream::fromVector(StreamUsage::STATIC, std::move(indices)));
}
