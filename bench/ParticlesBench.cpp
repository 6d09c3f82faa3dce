/*
 * Times the simulation of smoke against merely writing as many quads. The effect is written as
 * text, read by ParticleReader and copied into emitters, which first run for a while so that there
 * are particles to measure. Their number then sets the size of the baseline.
 */
#include "bench/Bench.h"
#include "engine/particle/CpuParticleEmitter.h"
#include "engine/particle/ParticleReader.h"
#include "tests/TestRuntime.h"
#include "tests/engine/particle/EffectText.h"

using namespace effect_text;

namespace {

// Smoke that rises, slows down, turns and fades.
const std::string Smoke =
    emitter(value("emit_time", "-1") + value("emit_interval", "1") + keys("emit_volumn", {{0, 40}}) +
                keys("emit_speed_all", {{0, 3}}) + value("emit_speed_all_random", "50"),
            plain(60) + keys("rotate_z", {{0, 0}, {60, 1}}) + value("base_angle_z", "6") +
                value("base_angle_z_random", "100"),
            affector("Accelerate", keys("strength", {{0, 0.97}})) +
                affector("Gravity", keys("strength", {{0, -0.1}}) + vector("dir", 0, -1, 0)));

const Bench particles("2,000 particles moved and written", [](const Compare& compare) {
    const TestRuntime runtime;
    // The leading :: is needed, since the variable declared here hides the function of the same
    // name. The text holds the smoke twice, for two emitters.
    const ParticleEffect effect = ParticleReader({}).read(::effect(Smoke + Smoke));
    std::vector<CpuParticleEmitter> emitters(effect.emitters.begin(), effect.emitters.end());
    // Shared by the warm-up and the measured steps, so time goes on and never jumps back.
    double time = 0;
    const auto step = [&] {
        time += 1 / 30.;
        for (auto& emitter : emitters) emitter.update(time, {{0, 0, 1}, {0, 1, 0}, {-1, 0, 0}});
    };
    // Two seconds of effect time: 60 steps of 1/30 s.
    for (int frame = 0; frame < 60; ++frame) step();
    size_t live = 0;
    // A particle is a quad of two triangles, so half the triangles gives the particles.
    for (const auto& emitter : emitters) live += emitter.geometry->numTriangles() / 2;
    std::printf("%zu particles\n", live);

    // Baseline: only writing a quad for each particle.
    std::vector<ParticleGeometry::Quad> quads(live);
    ParticleGeometry::Corner corner{vec3(1), vec4(1), vec2(1)};
    compare(
        [&] {
            for (auto& quad : quads) {
                // Gives every quad another position than the one before.
                corner.position.x += 1;
                quad = {corner, corner, corner, corner};
            }
            doNotOptimize(quads);
        },
        step);
});

}  // namespace
