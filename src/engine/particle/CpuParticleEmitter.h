#pragma once
#include "engine/particle/ParticleEmitter.h"
#include "engine/particle/ParticleGeometry.h"

// Emits the particles of one emitter and moves them in each frame.
class CpuParticleEmitter {
public:
    static constexpr size_t MAX_PARTICLES_PER_EMITTER = 1000;

    struct Camera {
        vec3 direction, up, right;  // in the emitter's local space, of unit length
    };

    explicit CpuParticleEmitter(const ParticleEmitter& emitter);

    const Ref<ParticleGeometry> geometry = make<ParticleGeometry>();
    vec2 uv{0}, uvSize{1};  // the part of the texture shown by each quad

    double duration() const;  // seconds
    bool isValid(double time) const;
    void update(double time, const Camera& camera);  // `time` is in seconds since the effect began
    void reset();

private:
    struct Live {
        bool dead = false, fresh = true;
        float age = 0, life = 0;  // seconds
        vec3 position{0}, speed{0};
        vec3 color{0};
        vec2 halfSize{0};
        vec3 baseAngle{0}, rotateRandom{0};
    };
    struct Force {
        const ParticleAffector& affector;
        vec3 direction;
    };
    Live* getIdleParticle();
    bool emit();
    void init(Live& particle) const;
    dvec3 startPosition(dvec3& way);
    void gatherForces();
    static void apply(const Force& force, Live& particle, int frame, float seconds);
    size_t move(float step, const Camera& camera, ParticleGeometry::Quad* quads);
    void draw(const Live& particle, const Particle::Look& look, const vec4& color, const Camera& camera,
              ParticleGeometry::Quad& quad) const;

    const ParticleEmitter& _emitter;
    const int _lifeTime;  // frames
    std::vector<Live> _particles;
    size_t _idle = 0;  // all particles before this index are alive
    std::vector<Force> _forces;
    std::vector<double> _kicks;  // time of each force's last random kick

    static constexpr double Never = -99999;
    // In seconds. `_lastUpdate` counts from the start of the effect, the others from the end of the emitter's
    // delay.
    double _time = 0, _lastUpdate = 0, _lastEmission = Never;
    int _frame = 0;
    uint32_t _born = 0;
};
