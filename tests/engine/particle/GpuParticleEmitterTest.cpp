/*
 * The tests write an effect as text, let ParticleReader read it and build a GpuParticleEmitter
 * from its first emitter. Nothing is drawn: they check the number of quads, the duration and the
 * floats in the vertex stream. bake() makes the emitter, and read() picks one component of one
 * quad. The texts give times in frames, 30 to a second, while the results are in seconds.
 */
#include "engine/particle/GpuParticleEmitter.h"

#include <gtest/gtest.h>

#include "engine/particle/ParticleReader.h"
#include "tests/TestRuntime.h"
#include "tests/engine/particle/EffectText.h"

using namespace effect_text;

namespace {

struct GpuParticleEmitterTest : testing::Test {
    TestRuntime runtime;

    static GpuParticleEmitter bake(const std::string& settings, const std::string& particle,
                                   const std::string& affectors = "") {
        // The variable hides the function of the same name, even in its own initializer, hence the
        // qualified call below. With fromZero, curves are read the way the GPU system needs them.
        const auto effect = ParticleReader({.fromZero = true})
                                .read(effect_text::effect(emitter(settings, particle, affectors)));
        return GpuParticleEmitter(effect.emitters.at(0));
    }
    static std::vector<float> read(const GpuParticleEmitter& baked, uint32_t quad,
                                   const VertexComponent& component) {
        const VertexStream& stream = *baked.geometry->getVertexStream()->getVertexStream();
        // Only the first of the quad's four vertices is read. The position counts floats, not
        // bytes: with 20 floats per vertex, quad 2 would start at 2 * 4 * 20 = 160.
        const int first = quad * 4 * stream.format().numFloats() + stream.format().getOffset(component);
        const auto values = stream.data().begin() + first;
        return {values, values + component.numProperties()};
    }
    static std::string emission(int time, int interval, int count) {
        return value("emit_time", std::to_string(time)) + value("emit_interval", std::to_string(interval)) +
               keys("emit_volumn", {{0, double(count)}});
    }
};

using C = ParticleVertexComponent;

TEST_F(GpuParticleEmitterTest, EmitsOnSchedule) {
    struct Case {
        int time, interval, count, life;
        size_t quads;
        double duration;
    };
    // An interval of 4 leaves four frames free, so 20 frames have emissions at 0, 5, 10 and 15.
    // Two particles each make 8 quads, and the last ones end at 15 + 30 = 45 frames, or 1.5 s. A
    // count of 0 still gives one particle per emission. A life of 0 gives no quads, yet the last
    // emission, at frame 8, sets the duration. The last row asks for far more particles than fit
    // and must stop at 16383 quads.
    for (const Case& c : std::initializer_list<Case>{{20, 4, 2, 30, 8, 1.5},
                                                     {20, 4, 0, 30, 4, 1.5},
                                                     {-1, 9, 1, 25, 3, 1},
                                                     {0, 0, 9, 30, 0, 0},
                                                     {9, 0, 5, 0, 0, 8 / 30.},
                                                     {100000000, 0, 100000000, 30, 16383, 1}}) {
        const auto baked = bake(emission(c.time, c.interval, c.count), plain(c.life));
        EXPECT_EQ(baked.quads, c.quads);
        EXPECT_EQ(baked.geometry->indexStream()->length(), 6 * c.quads);
        EXPECT_DOUBLE_EQ(baked.duration, c.duration);
    }
}

TEST_F(GpuParticleEmitterTest, CutsLivesWhereCurvesHaveKeys) {
    // The parts are lengths in frames. Keys at 10 and 20 cut a life of 60 into 10, 10 and 40,
    // while a key at 80 lies after the end and cuts nothing.
    const std::pair<std::string, std::vector<float>> cases[] = {
        {"", {60}},
        {keys("rotate_z", {{0, 0}, {30, 1}}), {30, 30}},
        {keys("rotate_z", {{0, 0}, {80, 1}}), {60}},
        {keys("rotate_z", {{10, 1}, {20, 2}}), {10, 10, 40}}};
    for (const auto& [curve, parts] : cases) {
        const auto baked = bake(emission(1, 0, 1), plain(60) + curve);
        ASSERT_EQ(baked.quads, parts.size()) << curve;
        for (size_t i = 0; i < parts.size(); ++i)
            EXPECT_FLOAT_EQ(read(baked, i, C::PARTICLE_INFO)[1], parts[i] / 30);
    }
    std::string fading = plain(60);
    // The searched text must match the entry of plain() to the letter, or find() returns npos and
    // replace() throws. Alpha is 0 from frame 20 on, so the later parts get no quads and the
    // effect ends at 6 + 20 = 26 frames.
    fading.replace(fading.find(keys("color_alpha", {{0, 255}})), keys("color_alpha", {{0, 255}}).size(),
                   keys("color_alpha", {{0, 255}, {20, 0}, {40, 0}}));
    const auto baked = bake(emission(1, 0, 1) + value("emit_start_time", "6"), fading);
    EXPECT_EQ(baked.quads, 1u);
    EXPECT_DOUBLE_EQ(baked.duration, 26 / 30.);
    EXPECT_EQ(read(baked, 0, C::PARTICLE_COLOR), (std::vector<float>{16777215, 16777215, 1, 0}));
}

TEST_F(GpuParticleEmitterTest, CarriesTheMotionFromPartToPart) {
    const auto baked = bake(
        emission(1, 0, 1) + keys("emit_speed_specified", {{0, 2}}) + vector("emit_specified_dir", 3, 0, 0),
        plain(60) + keys("rotate_z", {{0, 0}, {30, 1}}),
        affector("Gravity", keys("strength", {{0, 0.5}}) + vector("dir", 0, -1, 0)));
    EXPECT_EQ(read(baked, 0, C::PARTICLE_ACCELERATOR), (std::vector<float>{0, -15, 0, 0.9999999f}));
    EXPECT_EQ(read(baked, 0, C::PARTICLE_VELOCITY), (std::vector<float>{6, 0, 0}));
    // The second part begins after 30 frames, or 1 s. By then x = 6 * 1 = 6, y = -15 / 2 = -7.5,
    // and the speed downwards has grown to 15.
    const auto place = read(baked, 1, C::PARTICLE_START_POSITION),
               speed = read(baked, 1, C::PARTICLE_VELOCITY);
    EXPECT_NEAR(place[0], 6, 1e-4);
    EXPECT_NEAR(place[1], -7.5, 1e-4);
    EXPECT_NEAR(speed[1], -15, 1e-3);

    const auto slowed = bake(emission(1, 0, 1), plain(60),
                             affector("Accelerate", keys("strength", {{0, 0.9}})) +
                                 affector("Accelerate", keys("strength", {{0, 0.8}})));
    // The strengths of several such affectors multiply: 0.9 * 0.8 = 0.72.
    EXPECT_FLOAT_EQ(read(slowed, 0, C::PARTICLE_ACCELERATOR)[3], 0.72f);
}

TEST_F(GpuParticleEmitterTest, FillsADiscBySectors) {
    const auto baked = bake(emission(1, 0, 5) + value("type", "Disc") + keys("outer_x", {{0, 2}}) +
                                keys("outer_y", {{0, 4}}) + keys("outer_z", {{0, 3}}),
                            plain(60));
    // Five particles are 90 degrees apart, so the last one is back at the place of the first. The
    // disc lies in x and z, so the second number here is compared with z.
    const vec2 places[] = {{2, 0}, {0, 3}, {-2, 0}, {0, -3}, {2, 0}};
    for (uint32_t i = 0; i < 5; ++i) {
        const auto place = read(baked, i, C::PARTICLE_START_POSITION);
        EXPECT_NEAR(place[0], places[i].x, 1e-5);
        EXPECT_NEAR(place[2], places[i].y, 1e-5);
    }
}

}  // namespace
