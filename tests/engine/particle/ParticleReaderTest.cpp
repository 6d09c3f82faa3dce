/*
 * Short texts go through ParticleReader, and the tests compare the fields of the description that
 * comes back. readEmitter() wraps the settings in a whole effect and returns its emitter, while
 * read() returns the effect itself, for its delays and for emitters that are left out. The Kind
 * changes two results: the blending that belongs to a name, and the way a curve begins.
 */
#include "engine/particle/ParticleReader.h"

#include <gtest/gtest.h>

#include "tests/engine/particle/EffectText.h"

using namespace effect_text;

namespace {

ParticleEffect read(const std::string& text, ParticleReader::Kind kind = {}) {
    return ParticleReader(kind).read(text);
}
// The type Free comes before the given particle settings. at(0) throws if the reader leaves the
// emitter out, as it does with stripes.
ParticleEmitter readEmitter(const std::string& settings, const std::string& particle,
                            ParticleReader::Kind kind = {}) {
    return read(effect(emitter(settings, value("type", "Free") + particle)), kind).emitters.at(0);
}

}  // namespace

TEST(ParticleReader, ReadsTheFormsOfSettings) {
    // Of the two endings in the texture's name, only the first becomes .png. The life of 12.9 is
    // cut to 12 whole frames.
    const auto particle = value("texture", "a.tga.tga") + value("pivot_x", "1") + value("pivot_y", "2") +
                          value("keep_x_samewith_y_when_random", "0") + value("life_time", "12.9");
    // An emit_time of -1 means an endless emitter, which is kept as _loop with a time of 0. The
    // negative interval is raised to 0.
    const ParticleEmitter e =
        readEmitter(value("emit_time", "-1") + value("emit_interval", "-4") + keys("outer_x", {{0, 5}}) +
                        vector("emit_specified_dir", 1, 2, 3),
                    particle);
    EXPECT_EQ(e._particles._texturePath, "a.png.tga");
    EXPECT_EQ(e._particles._pivot, 1536u);
    EXPECT_EQ(e._particles._liftTime, 12);
    EXPECT_FALSE(e._particles._keepSizeRatio);
    EXPECT_TRUE(e._loop);
    EXPECT_EQ(e._emitLiftTime, 0);
    EXPECT_EQ(e._emissionInterval, 0);
    EXPECT_EQ(e._maxSize[0].at(0), 0);  // a point emitter has no size
    EXPECT_EQ(at(e._specifiedDirection, 0), dvec3(1, 2, 3));
    EXPECT_TRUE(readEmitter("", "")._particles._keepSizeRatio);
    EXPECT_EQ(readEmitter(value("type", "Disc") + keys("outer_x", {{0, 5}}), "")._maxSize[0].at(0), 5);

    // The delays are given in frames: 15 / 30 = 0.5 s. The maximum of 3 frames is below the
    // minimum and is raised to it.
    const ParticleEffect delayed =
        read(effect(emitter("", value("type", "Stripe")), "delay_time_min=\"15\" delay_time_max=\"3\""));
    EXPECT_EQ(delayed.delayTimeMin, 0.5);
    EXPECT_EQ(delayed.delayTimeMax, 0.5);
    EXPECT_TRUE(delayed.emitters.empty());  // stripes are not supported
}

TEST(ParticleReader, KnowsTheBlendingsOfBothKindsOfColors) {
    // Each row holds the result for premultiplied colours, then for straight ones. Normal,
    // Multiply and Erase give the same for both, and an empty name counts as Addition.
    const std::tuple<const char*, uint32_t, uint32_t> cases[] = {{"Normal", 589826, 589826},
                                                                 {"Alpha", 327682, 327687},
                                                                 {"Screen", 393218, 131079},
                                                                 {"Addition", 131074, 7},
                                                                 {"Multiply", 327681, 327681},
                                                                 {"Erase", 327689, 327689},
                                                                 {"", 131074, 7}};
    for (const auto& [name, premultiplied, straight] : cases) {
        // C++17 does not let a lambda capture a structured binding by its plain name, hence the
        // copy.
        const auto blending = [&, name = name](bool on) {
            return uint32_t(readEmitter("", value("blend_type", name), {.premultipliedAlpha = on}).blending);
        };
        EXPECT_EQ(blending(true), premultiplied) << name;
        EXPECT_EQ(blending(false), straight) << name;
    }
}

TEST(ParticleReader, StartsLateCurvesAtZeroForTheGpu) {
    // A row holds the curve, the frame and the values without and with fromZero. With it, a curve
    // whose first key comes late rises from 0: halfway to the 8 at frame 10 it is 4. Between two
    // keys both ways agree. A single late key gives 0 even at frame 50.
    const std::tuple<Keys, int, double, double> cases[] = {{{{0, 8}}, 50, 8, 8},
                                                           {{{10, 8}}, 50, 8, 0},
                                                           {{{10, 8}, {20, 9}}, 5, 8, 4},
                                                           {{{10, 8}, {20, 9}}, 15, 8.5, 8.5}};
    for (const auto& [curve, frame, cpu, gpu] : cases) {
        const std::string setting = keys("emit_volumn", curve);
        EXPECT_EQ(readEmitter(setting, "")._emission.at(frame), cpu);
        EXPECT_EQ(readEmitter(setting, "", {.fromZero = true})._emission.at(frame), gpu);
    }
}
