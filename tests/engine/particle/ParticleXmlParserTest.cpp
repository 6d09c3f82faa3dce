/*
 * Effects are parsed from text by the parsers of both particle systems, ParticleXmlParser and
 * ParticleCpuXmlParser, and the resulting ParticleInstance is moved through time and drawn. Reader
 * stands between the tests and a parser: it hands out fake textures, notes the paths asked for and
 * keeps either the finished node or the error text. Show supplies a small scene with a camera and
 * an effect whose colour on the screen is known. The last two tests give the parsers broken input,
 * first chosen by hand and then damaged at random.
 */
#include "engine/particle/ParticleXmlParser.h"

#include <gtest/gtest.h>

#include <fstream>
#include <random>

#include "engine/particle/CpuParticleEmitter.h"
#include "engine/scene/Camera.h"
#include "runtime/base/Codecs.h"
#include "runtime/system/Files.h"
#include "tests/engine/TestScene.h"
#include "tests/engine/particle/EffectText.h"

using namespace effect_text;

namespace {

// Answers each request for a texture with one white texel and ignores any bytes, so no image file
// is needed.
struct FakeLoader : Loader {
    const Ref<TextureResource> texture = TestScene::texture(1, {0xFFFFFFFF});
    FakeLoader() : Loader("FakeLoader") {}
    void loadBytes(Bytes) override {}
    Ref<TextureResource> textureResource() const override { return texture; }
};

struct Reader : Tracked {
    ParserOptions options;
    std::vector<std::string> textures;
    Ref<ParticleInstance> shown;
    std::string fault;

    Reader() {
        // The function keeps a pointer to this Reader, so the object must stay where it is while
        // its options are in use.
        options.dependencyLoaderFunction = [this](const std::string& path, bool, const ParserOptions&) {
            textures.push_back(path);
            return make<FakeLoader>();
        };
    }
    template <class Parser>
    Ref<ParticleInstance> read(const std::string& text) {
        Parser parser(options);
        parser.basePath = "assets/effect/composedpattern/";
        parser.complete.add(this, &Reader::complete);
        parser.error.add(this, &Reader::error);
        // The results of an earlier call are cleared, so after a failure the returned node is null
        // and only fault is filled. The events must arrive before parse() returns, because the
        // result is returned right after it.
        shown = nullptr;
        fault.clear();
        parser.getDependencies(span(text));
        parser.parse();
        return shown;
    }
    void complete(::Parser&, const Ref<AbstractSceneNode>& node) {
        shown = std::dynamic_pointer_cast<ParticleInstance>(node);
    }
    void error(::Parser&, const std::string& text) { fault = text; }
};

// The files are stored compressed with LZMA, so the XML text has to be unpacked first.
std::string shipped(const char* name) {
    std::ifstream in(appFolder() / "assets/effect" / name, std::ios::binary);
    const auto bytes = unlzma(Bytes(std::istreambuf_iterator<char>(in), {})).bytes;
    return {bytes.begin(), bytes.end()};
}

// Shows an effect from the front, in the middle of a small picture.
struct Show : TestScene {
    Show() : TestScene(16, 16) {
        // The setting belongs to a shared instance, so it must be made before the tests parse
        // their effects.
        ParticleSettings::instance()->premultipliedAlpha = true;
        const auto camera = make<Camera>();
        scene->addChild(camera);
        scene->properties.removeProperty("worldToScreen");  // the camera sets this property
        SceneNodeUtils::setLocalToWorld(camera.get(), glm::translate(mat4(1), vec3(0, 0, -10)));
    }
    // Returns an effect that emits one particle at a time. The particle is as large as the picture, light
    // cyan and half transparent, and lives for a second.
    static std::string large(const std::string& emission) {
        // Over black, half transparent red of 128 and cyan of 255 give 64 and 128, which is the
        // 0xFF408080 that the tests expect.
        std::string particle = plain(30) + value("texture", "spot.tga") + value("blend_type", "Alpha");
        for (const auto& [setting, data] :
             {std::pair("color_red", 128), {"color_alpha", 128}, {"base_size_x", 20}, {"base_size_y", 20}})
            particle.insert(0, keys(setting, {{0, double(data)}}));  // overrides the entry of plain()
        return effect(emitter(emission + keys("emit_volumn", {{0, 1}}), particle));
    }
};

TEST(ParticleXmlParser, ShowsTheSameEffectWithBothSystems) {
    Show world;
    // The emission starts at frame 15, or .5 s. The interval of 9 is longer than the emission time
    // of 3, so there is just one particle. It lives for 30 frames, from .5 s to 1.5 s.
    const std::string text =
        Show::large(value("emit_time", "3") + value("emit_start_time", "15") + value("emit_interval", "9"));
    Reader reader;
    for (const auto& prototype :
         {reader.read<ParticleXmlParser>(text), reader.read<ParticleCpuXmlParser>(text)}) {
        ASSERT_TRUE(prototype);
        const auto shown = std::dynamic_pointer_cast<ParticleInstance>(prototype->clone());
        world.scene->addChild(shown);
        shown->reset();
        shown->seek(.25);
        EXPECT_EQ(world.frame().at(8, 8), 0xFF000000);
        // The effect is moved before any of it is visible.
        SceneNodeUtils::setLocalToWorld(shown.get(), glm::translate(mat4(1), vec3(10, 0, 0)));
        // The birth at .5 s is passed only after the move, so the particle must appear at the new
        // place. It is 20 units wide around x = 10 and covers x from 0 to 20: the right half of
        // the picture is coloured, the left half stays black.
        shown->seek(.54);
        shown->seek(.75);
        const Image picture = world.frame();
        EXPECT_EQ(picture.at(2, 8), 0xFF000000);
        EXPECT_EQ(picture.at(12, 8), 0xFF408080);
        EXPECT_TRUE(prototype->isValid(1.45));
        shown->seek(1.7);
        EXPECT_EQ(world.frame().at(12, 8), 0xFF000000);
        EXPECT_FALSE(prototype->isValid(1.7));
        // Without this, the first system's effect would still be in the picture of the second.
        world.scene->removeChild(shown);
    }
    // Each of the two parsers asks for the texture once. The folder texture is put into the base
    // path, and .tga becomes .png.
    EXPECT_EQ(reader.textures, std::vector<std::string>(2, "assets/texture/effect/composedpattern/spot.png"));
}

TEST(ParticleXmlParser, ShowsWhatNeverEndsWithoutAGap) {
    Show world;
    Reader reader;
    // An interval of 29 means an emission every 30 frames, which is also the life of a particle.
    // At whole seconds one particle ends as the next begins: a gap would show black there, and two
    // particles at once would be too bright.
    const auto glow =
        reader.read<ParticleXmlParser>(Show::large(value("emit_time", "-1") + value("emit_interval", "29")));
    ASSERT_TRUE(glow);
    world.scene->addChild(glow);
    world.frame();
    for (const double time : {.5, 1., 1.5, 2., 18.}) {
        glow->seek(time);
        EXPECT_EQ(world.frame().at(8, 8), 0xFF408080) << time << " s";
    }
}

TEST(ParticleXmlParser, SaysWhatIsWrongWithADamagedEffect) {
    const TestRuntime runtime;
    // In order: a single root element, an emitter without its particle, and an end tag that is
    // missing.
    const std::pair<std::string, std::string> cases[] = {
        {"<a/>", "The effect needs two root elements"},
        {effect("<node type=\"node_emitter\"/>"), "An emitter has no element <particle>"},
        {"<a/><b>", "[Xml] Start-end tags mismatch in line 1"}};
    Reader reader;
    for (const auto& [text, fault] : cases) {
        EXPECT_FALSE(reader.read<ParticleXmlParser>(text));
        EXPECT_EQ(reader.fault, fault);
    }
}

TEST(ParticleXmlParser, OutlivesDamagedFiles) {
    const TestRuntime runtime;
    const std::string effect = shipped("repair_package.eff");
    constexpr const char* Numbers[] = {"-1", "", "1e99", "4294967295", "nan", "0", "-1e9", "30000"};
    // The seed is fixed and the standard lays down the sequence of mt19937, so each run damages
    // the text in the same way.
    std::mt19937 dice(2026);
    Reader reader;
    int read = 0;
    for (int i = 0; i < 300; ++i) {
        std::string damaged = effect;
        for (uint32_t hits = 1 + dice() % 8; hits > 0; --hits) {
            // The quote that is found may open or close a value, so the replaced text is either a
            // value or the markup between two values. If no quote follows, from is npos, from + 1
            // wraps to 0, and the text before the first quote is replaced.
            const size_t at = dice() % damaged.size(), from = damaged.find('"', at),
                         to = damaged.find('"', from + 1);
            if (dice() % 8 && to != std::string::npos) {
                damaged.replace(from + 1, to - from - 1, Numbers[dice() % std::size(Numbers)]);
            } else if (dice() % 8 == 0) {
                damaged[at] = char(dice());
            }
        }
        if (dice() % 16 == 0) damaged.resize(dice() % damaged.size());
        read += reader.read<ParticleXmlParser>(damaged) != nullptr;
        if (!reader.read<ParticleCpuXmlParser>(damaged)) continue;
        // The description is read once more so that the emitter can be run directly, without a
        // scene, up to a very late time.
        for (const ParticleEmitter& description : ParticleReader({}).read(damaged).emitters) {
            CpuParticleEmitter emitter(description);
            for (const double time : {0., .1, 2., 1e9})
                emitter.update(time, {{0, 0, 1}, {0, 1, 0}, {-1, 0, 0}});
        }
    }
    // Both bounds guard the test itself: if nearly all texts were refused, or nearly none, the
    // damage would be too heavy or too light to test much.
    EXPECT_GT(read, 30);
    EXPECT_LT(read, 290);
}

}  // namespace
