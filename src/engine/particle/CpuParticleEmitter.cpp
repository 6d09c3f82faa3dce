/*
 * Simulates one particle emitter on the CPU and writes a quad for each visible particle on every
 * update. update() advances the clock, fills free slots through emit(), lets gatherForces() choose
 * the forces that act now, and has move() age, shift and draw the particles. Emitter curves are
 * sampled at `_frame`, which counts from the end of the delay, while the looks of a particle and
 * the strength of a force are sampled at the particle's own age. Dead particles stay in
 * `_particles` as reusable slots, and `_idle` must not pass any of them.
 */
#include "engine/particle/CpuParticleEmitter.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/particle/ParticleRandomGenerater.h"
#include "engine/resource/EngineSettings.h"
#include "runtime/system/Runtime.h"

namespace {

using Random = ParticleRandomGenerater;
using Type = ParticleAffectorType;

constexpr double FRAME_DEVIATION = 0.01;  // tolerance for updates that come slightly early, in seconds

double frameTime() { return 1 / engineSettings().SEC2FRAME; }
// A percent of 0 gives exactly 1, and a negative one raises the factor: with a random value of
// 0.5, 20 gives 0.9 and -20 gives 1.1.
double less(double percent) { return 1 - 0.01 * percent * rt().app.random(); }

template <class Vector>
Vector unit(const Vector& way) {  // a zero vector stays zero
    const auto length = glm::length(way);
    return length > 0 ? way / length : way;
}
// Rotates `way` by `angle` radians about `round`, using Rodrigues' formula. Turning a vector a
// about cross(a, b) moves it towards b, which emit() relies on.
template <class Vector>
Vector turned(const Vector& way, typename Vector::value_type angle, const Vector& round) {
    const Vector axis = unit(round);
    return way * std::cos(angle) + glm::cross(axis, way) * std::sin(angle) +
           axis * (glm::dot(axis, way) * (1 - std::cos(angle)));
}

int longest(const dvec3& way) {
    const dvec3 size = glm::abs(way);
    if (size.x > std::max(size.y, size.z)) return 0;
    return size.y > std::max(size.x, size.z) ? 1 : 2;
}

// Returns a particle's lifetime in frames. It ends early if the particle has become invisible.
int lifeTime(const Particle& particle) {
    // Only a last opacity key of value 0 shortens the life: with a lifetime of 60 and that key at
    // frame 40, the result is 40.
    const auto& opacity = particle._color[3].keys;
    if (opacity.empty() || opacity.back().value != 0) return particle._liftTime;
    return std::min(particle._liftTime, opacity.back().frame);
}

}  // namespace

CpuParticleEmitter::CpuParticleEmitter(const ParticleEmitter& emitter)
    : _emitter(emitter), _lifeTime(lifeTime(emitter._particles)) {
    reset();
}

double CpuParticleEmitter::duration() const {
    return (_emitter._emitDelayTime + _lifeTime + _emitter._emitLiftTime) * frameTime();
}

bool CpuParticleEmitter::isValid(double time) const {
    return _emitter._loop || (time >= _emitter._emitDelayTime * frameTime() && time < duration());
}

void CpuParticleEmitter::reset() {
    _time = _lastUpdate = 0;
    // `Never` lies so far back that neither the first emission nor the first random kick has to
    // wait for its interval.
    _lastEmission = Never;
    _kicks.assign(_emitter._particles._affectors.size(), Never);
    _born = 0;
    _particles.clear();
    _idle = 0;
    geometry->setNumTriangles(0);
}

void CpuParticleEmitter::update(double time, const Camera& camera) {
    // Taken before the early return, so that the time spent in the delay isn't added to the first
    // step after it.
    const double step = time - std::exchange(_lastUpdate, time);
    _time = time - _emitter._emitDelayTime * frameTime();
    if (_time < 0) return;
    _frame = int(std::min(_time / frameTime(), 1e9));

    const bool emits = _emitter._loop || _time < _emitter._emitLiftTime * frameTime();
    // At 30 frames per second, an interval of 3 frames is 0.1 s. With the tolerance, an update
    // 0.095 s after the last emission already emits instead of leaving it to the next update.
    if (emits && _time - _lastEmission >= _emitter._emissionInterval * frameTime() - FRAME_DEVIATION) {
        for (int left = int(_emitter._emission.at(_frame)); left > 0 && emit(); --left) {
        }
        _lastEmission = _time;
    }
    gatherForces();
    geometry->uploadVertexs(_particles.size(),
                            [&](ParticleGeometry::Quad* quads) { return move(float(step), camera, quads); });
}

// Returns the first free slot for a new particle, or null if there is none. The slot decides which particles
// cover the new one, because they are drawn in the order of their slots.
CpuParticleEmitter::Live* CpuParticleEmitter::getIdleParticle() {
    while (_idle < _particles.size() && !_particles[_idle].dead) ++_idle;
    if (_idle == MAX_PARTICLES_PER_EMITTER) return nullptr;
    // Growing the vector may move its storage, so the returned pointer holds only until the next
    // call.
    if (_idle == _particles.size()) _particles.emplace_back();
    return &_particles[_idle];
}

bool CpuParticleEmitter::emit() {
    Live* const particle = getIdleParticle();
    if (!particle) return false;
    init(*particle);

    const bool point = _emitter._emissionType == ParticleEmitterType::POINT,
               disc = _emitter._emissionType == ParticleEmitterType::DISC;
    // Randomness increases the speeds of point emitters and reduces those of the other shapes.
    const auto random = [point](double percent) { return less(point ? -percent : percent); };
    dvec3 way;
    const dvec3 position = startPosition(way);
    dvec3 speed = way * _emitter._velocity.at(_frame) * random(_emitter._velocityRandom);
    if (const double specified = _emitter._specifiedVelocity.at(_frame); specified != 0) {
        dvec3 direction = unit(at(_emitter._specifiedDirection, _frame)), aside = way;
        double tilt = glm::radians(_emitter._specifiedAngle.at(_frame));
        // The direction is tilted towards `aside`: the outward way for a disc, a random one for
        // other shapes. Points use the full angle, which spreads the particles over the surface of
        // a cone; shapes other than points and discs use a random part of it.
        if (!disc) Random::unitVector(aside);
        if (!disc && !point) tilt *= rt().app.random();
        if (tilt != 0) direction = turned(direction, tilt, glm::cross(direction, aside));
        speed += direction * specified * random(_emitter._specifiedVelocityRandom);
    }
    particle->position = position;
    particle->speed = speed;
    return true;
}

void CpuParticleEmitter::init(Live& particle) const {
    const Particle& kind = _emitter._particles;
    const auto channel = [&](int i) { return std::trunc(kind._color[i].at(_frame)) / 255; };
    // Replaces the whole struct, which also revives a reused slot: `dead` becomes false and `age`
    // 0.
    particle = {.fresh = true,
                .life = float(_lifeTime * frameTime() * less(kind._liftTimeRandom)),
                .color = vec3(channel(0), channel(1), channel(2)),
                .halfSize = vec2(_emitter._baseSize[0].at(_frame), _emitter._baseSize[1].at(_frame)) *
                            float(less(_emitter._baseSizeRandom) / 2)};
    for (int i = 0; i < 3; ++i) {
        particle.baseAngle[i] = float(_emitter._baseRotation[i] * less(_emitter._baseRotationRandom[i]));
        particle.rotateRandom[i] = float(less(kind._rotationRandom[i]));
    }
}

// Returns where a new particle starts, and sets `way` to the direction away from the emitter's centre.
dvec3 CpuParticleEmitter::startPosition(dvec3& way) {
    const int type = _emitter._emissionType;
    Random::unitVector(way);
    if (type == ParticleEmitterType::POINT) return dvec3(0);

    const dvec3 size = at(_emitter._maxSize, _frame);
    const double inner = std::trunc(_emitter._minSize.at(_frame));
    // Pulls each axis inwards by its own random part of `inner` percent. With 0, the place stays
    // on the surface of the shape.
    const auto within = [&](const dvec3& place) {
        return place * size * dvec3(less(inner), less(inner), less(inner));
    };
    const uint32_t number = _born++;
    if (type == ParticleEmitterType::DISC) {
        // For a disc, the second size curve is the number of sectors, not a height. With 4 of
        // them, particles 0 to 3 start at 0, 90, 180 and 270 degrees, and particle 4 at 0 again.
        if (const int sectors = int(_emitter._maxSize[1].at(0)); sectors > 1) {
            const double turn = glm::two_pi<double>() * (number % sectors) / sectors;
            way = {std::cos(turn), 0, std::sin(turn)};
        }
        const dvec3 place = within(unit(dvec3(way.x, 0, way.z)));
        way = unit(place);
        return place;
    }
    const bool box = type != ParticleEmitterType::ELLIPSOID;
    const dvec3 side = box ? Random::boxPosition(way) : way, place = within(side);
    // Computed before the translation is added, so that it points away from the centre of the
    // shape itself.
    way = unit(place);
    // Favours the axis on which `side` is longest. `way` can become longer than 1 here, which also
    // raises the speed.
    if (box) way[longest(side)] *= 2;
    return place + at(_emitter._translation, _frame);
}

void CpuParticleEmitter::gatherForces() {
    _forces.clear();
    const auto& affectors = _emitter._particles._affectors;
    for (size_t i = 0; i < affectors.size(); ++i) {
        const ParticleAffector& affector = affectors[i];
        if (affector._type == Type::RANDOM) {
            // A random force is left out until more than its interval has passed. It then acts in
            // a single update, as one kick.
            if (_time - _kicks[i] <= affector._interval * frameTime()) continue;
            _kicks[i] = _time;
        }
        _forces.push_back({affector, at(affector._direction, _frame)});
    }
}

size_t CpuParticleEmitter::move(float step, const Camera& camera, ParticleGeometry::Quad* quads) {
    const Particle& kind = _emitter._particles;
    const int lastLook = int(kind.looks.size()) - 1;
    const bool changesColor = kind._color[0].keys.size() > 1;
    const float frames = float(engineSettings().SEC2FRAME);
    size_t shown = 0;
    for (Live& particle : _particles) {
        if (particle.dead) continue;
        // A new particle takes no step in the update that emitted it, so it is first shown exactly
        // at its start position.
        const float seconds = std::exchange(particle.fresh, false) ? 0 : step;
        particle.age += seconds;
        if (particle.age >= particle.life - float(FRAME_DEVIATION)) {
            particle.dead = true;
            // Keeps all slots before `_idle` alive, and lets the lowest dead slot be reused first.
            _idle = std::min<size_t>(_idle, &particle - _particles.data());
            continue;
        }
        particle.position += particle.speed * seconds;
        const int frame = int(std::clamp(particle.age * frames, 0.f, 1e9f));
        const Particle::Look& look = kind.looks[std::min(frame, lastLook)];
        if (look.color.a >= 0.0001f) {
            // If the first channel has at most one key, the colour chosen at birth stays and only
            // the opacity follows the look.
            const vec4 color = changesColor ? look.color : vec4(particle.color, look.color.a);
            draw(particle, look, color, camera, quads[shown++]);
        }
        // Comes after moving and drawing, so a changed speed has its effect from the next update
        // on.
        for (const Force& force : _forces) apply(force, particle, frame, seconds);
    }
    return shown;
}

void CpuParticleEmitter::apply(const Force& force, Live& particle, int frame, float seconds) {
    constexpr float SEC2FRAME = 30;  // fixed, even if the curves have another frame rate
    const float strength = float(force.affector._strength.at(frame));
    switch (force.affector._type) {
        case Type::GRAVITY:
            particle.speed += force.direction * strength * seconds * SEC2FRAME;
            break;
        case Type::ACCELERATOR:
            // A strength of 1 changes nothing; 0.9 takes away a tenth of the speed in a thirtieth
            // of a second.
            particle.speed += particle.speed * (strength - 1) * seconds * SEC2FRAME;
            break;
        case Type::RANDOM: {
            dvec3 way;
            particle.speed += vec3(Random::unitVector(way) * force.affector._randomStrength);
            break;
        }
        case Type::VORTEX:
            if (force.affector._affectType) {
                particle.speed += unit(glm::cross(particle.speed, force.direction)) * strength;
            } else {
                particle.position = turned(particle.position, strength, force.direction);
                particle.speed = turned(particle.speed, strength, force.direction);
            }
    }
}

void CpuParticleEmitter::draw(const Live& particle, const Particle::Look& look, const vec4& color,
                              const Camera& camera, ParticleGeometry::Quad& quad) const {
    using P = ParticleProperties;
    const uint32_t orientation = _emitter._particles._orientation, pivot = _emitter._particles._pivot;
    const vec2 half = particle.halfSize * look.size;
    const float spin = particle.baseAngle.z + look.rotation.z * particle.rotateRandom.z;
    vec3 horizon, vertical;  // half the quad's width and height
    if (orientation == P::ORIENTATION_BILLBOARD) {
        const float c = std::cos(spin), s = std::sin(spin);
        // Without spin, `horizon` points to the right and `vertical` down on the screen.
        horizon = (camera.right * c + camera.up * s) * half.x;
        vertical = (camera.right * s - camera.up * c) * half.y;
    } else if (orientation == P::ORIENTATION_FREE) {
        const dvec3 angles = particle.baseAngle + look.rotation * particle.rotateRandom;
        const mat4 turn = compose({.rotate = angles});
        horizon = vec3(turn[0]) * half.x;
        vertical = vec3(turn[2]) * half.y;
    } else {
        const vec3 way = unit(particle.speed);
        vertical = way * -half.y;
        if (orientation == P::ORIENTATION_DIRECTION) {
            horizon = turned(unit(glm::cross(way, camera.direction)) * half.x, spin, camera.direction);
            vertical = turned(vertical, spin, camera.direction);
        } else {
            // `horizon` is perpendicular to the motion and to the up axis turned by `spin`. For
            // motion along x without spin it lies along z, so the quad is level.
            const vec3 side = unit(glm::cross(way, turned(vec3(0, 1, 0), spin, way)));
            horizon = (side == vec3(0) ? way : side) * half.x;
        }
    }
    // Returns how many halves of the quad are to the left of the particle's position, or below it.
    const auto before = [pivot](uint32_t all, uint32_t none) {
        return pivot & all ? 2.f : pivot & none ? 0.f : 1.f;
    };
    // A centred quad starts one half to the left and one half up. PIVOT_LEFT makes it two halves
    // to the left, and PIVOT_TOP removes the upward offset, so the quad hangs below the particle.
    const vec3 corner = particle.position - horizon * before(P::PIVOT_LEFT, P::PIVOT_RIGHT) -
                        vertical * (2 - before(P::PIVOT_TOP, P::PIVOT_BOTTOM));
    const vec3 across = horizon * 2.f, down = vertical * 2.f;
    quad = {{{corner, color, uv},
             {corner + across, color, uv + vec2(uvSize.x, 0)},
             {corner + down, color, uv + vec2(0, uvSize.y)},
             {corner + across + down, color, uv + uvSize}}};
}
