#include "engine/particle/CpuParticleEmitter.h"

#include <gtest/gtest.h>

#include "engine/particle/ParticleReader.h"
#include "tests/TestRuntime.h"
#include "tests/engine/particle/EffectText.h"

using namespace effect_text;

namespace {

struct CpuParticleEmitterTest : testing::Test {
    TestRuntime runtime;
    ParticleEffect effect;
    std::unique_ptr<CpuParticleEmitter> emitter;

    void read(const std::string& settings, const std::string& particle, const std::string& affectors = "") {
        effect =
            ParticleReader({}).read(effect_text::effect(effect_text::emitter(settings, particle, affectors)));
        emitter = std::make_unique<CpuParticleEmitter>(effect.emitters.at(0));
    }
    // The number of particles drawn at a frame.
    int at(double frame) {
        emitter->update(frame / 30, {{0, 0, 1}, {0, 1, 0}, {-1, 0, 0}});
        return emitter->geometry->numTriangles() / 2;
    }
    vec3 corner(uint32_t vertex) const {
        const auto& data = emitter->geometry->getVertexStream()->getVertexStream()->data();
        return {data.at(vertex * 9), data.at(vertex * 9 + 1), data.at(vertex * 9 + 2)};
    }
    vec3 middle(uint32_t quad = 0) const { return (corner(4 * quad) + corner(4 * quad + 3)) / 2.f; }
};

TEST_F(CpuParticleEmitterTest, EmitsOnSchedule) {
    read(value("emit_time", "10") + value("emit_start_time", "3") + value("emit_interval", "4") +
             keys("emit_volumn", {{0, 2.9}}),
         plain(9));
    EXPECT_FALSE(emitter->isValid(2 / 30.));
    EXPECT_EQ(at(2), 0);
    EXPECT_EQ(at(3), 2);
    EXPECT_EQ(at(5), 2);
    EXPECT_EQ(at(7), 4);
    EXPECT_EQ(at(11.5), 6);  // two new particles, though the update is half a frame late
    EXPECT_EQ(at(13), 4);    // the first particles have died, and no more are emitted
    EXPECT_EQ(at(30), 0);
    EXPECT_NEAR(emitter->duration(), 22 / 30., 1e-9);
    EXPECT_FALSE(emitter->isValid(22 / 30. + 1e-6));
    emitter->reset();
    EXPECT_EQ(at(8), 2);

    read(value("emit_time", "-1") + keys("emit_volumn", {{0, 700}}), plain(30));
    EXPECT_EQ(at(0), 700);
    EXPECT_EQ(at(1), 1000);
    EXPECT_EQ(at(100), 0);  // all particles have just died, which makes room for the next ones
    EXPECT_EQ(at(101), 700);
}

TEST_F(CpuParticleEmitterTest, MovesUnderItsForces) {
    const std::string push = value("emit_time", "1") + keys("emit_volumn", {{0, 1}}) +
                             keys("emit_speed_specified", {{0, 6}}) + vector("emit_specified_dir", 9, 0, 0);
    read(push, plain(90), affector("Gravity", keys("strength", {{0, 0.5}}) + vector("dir", 0, -1, 0)));
    at(0);
    EXPECT_EQ(middle(), vec3(0));
    at(30);
    EXPECT_NEAR(middle().x, 6, 1e-5);
    EXPECT_NEAR(middle().y, 0, 1e-5);  // the force affects the speed only from the next step on
    at(60);
    EXPECT_NEAR(middle().x, 12, 1e-5);
    EXPECT_NEAR(middle().y, -15, 1e-5);

    read(push, plain(90), affector("Accelerate", keys("strength", {{0, 0.9}})));
    for (int frame = 0; frame < 3; ++frame) at(frame);
    EXPECT_NEAR(middle().x, 0.2 * (1 + 0.9), 1e-5);

    read(push, plain(90),
         affector("Vortex",
                  keys("strength", {{0, 1.5707964}}) + vector("dir", 0, 0, 1) + value("affect_type", "0")));
    at(0);  // the vortex turns the new particle immediately, so it flies along y instead of x
    at(15);
    EXPECT_NEAR(middle().y, 3, 1e-5);
}

TEST_F(CpuParticleEmitterTest, TurnsItsQuads) {
    const std::string one = value("emit_time", "1") + keys("emit_volumn", {{0, 1}}) +
                            keys("emit_speed_specified", {{0, 1}}) + vector("emit_specified_dir", 1, 0, 0);
    const auto as = [](const char* type) { return plain(30).replace(13, 9, type); };
    ASSERT_EQ(as("Free").substr(0, 21), "<type value=\"Free\"/><");
    const std::tuple<std::string, vec3, vec3> cases[] = {
        // A particle's settings, and the positions of its first and last corner. The right side of a particle
        // that faces the camera is at -x.
        {as("Billboard"), {.5f, .5f, 0}, {-.5f, -.5f, 0}},
        {as("Billboard") + value("pivot_x", "1") + value("pivot_y", "2"), {1, 1, 0}, {0, 0, 0}},
        {as("Billboard") + value("base_angle_z", "1.5707964"), {.5f, -.5f, 0}, {-.5f, .5f, 0}},
        {as("Free"), {-.5f, 0, -.5f}, {.5f, 0, .5f}},
        {as("Directional"), {.5f, .5f, 0}, {-.5f, -.5f, 0}},
        {as("Directional_Free"), {.5f, 0, -.5f}, {-.5f, 0, .5f}}};
    for (const auto& [particle, first, last] : cases) {
        read(one, particle);
        at(0);
        EXPECT_LT(glm::distance(corner(0), first), 1e-5) << particle;
        EXPECT_LT(glm::distance(corner(3), last), 1e-5) << particle;
    }
}

}  // namespace
