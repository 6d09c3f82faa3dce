/*
 * Checks how names of models, effects and pictures become files, and when the loaded results reach
 * their users. The controller is one shared instance that works on the fixture's TestRuntime. A
 * request only registers a load, which the library shows at once; the results are there after the
 * loop has run.
 */
#include "content/ResourceController.h"

#include <gtest/gtest.h>

#include "engine/resource/ResourceLibrary.h"
#include "engine/scene/Sprite2D.h"
#include "tests/TestRuntime.h"
#include "tools/models/ModelFile.h"

namespace {

struct ResourceControllerTest : testing::Test {
    TestRuntime runtime;
    ResourceController& resources = *ResourceController::instance();

    // An item exists from the moment of the request, so this tells which file was chosen even if
    // the file doesn't exist.
    bool asked(const std::string& path) { return ResourceLibrary::instance()->getItem(path) != nullptr; }
    // Lets pending loads finish while the runtime still exists, since members are destroyed after
    // this body.
    ~ResourceControllerTest() override { runtime.loop.runFor(0); }
};

TEST_F(ResourceControllerTest, FindsModelsByNameOrPath) {
    ModelFile model;
    // The name has two dots, and only the last extension may be replaced: skin.v2.png becomes
    // skin.v2.atf, below texture/ instead of model/.
    model.materials = {{"paint", {{QXChunk::HIERARCHY_DIFFUSE, "skin.v2.png"}}}};
    model.meshes = {{.name = "arrow", .vertices = {{}, {}, {}}, .indices = {0, 1, 2}}};
    runtime.files.app["assets/model/item/Arrow.QXM"] = model.write();

    const auto loader = resources.loadMesh("arrow");
    EXPECT_EQ(resources.getMesh("arrow"), nullptr);
    // The name and the path lead to the same file, so they must share one loader.
    EXPECT_EQ(resources.loadMesh("assets/model/item/Arrow.QXM", nullptr, ParserMeshOptions()), loader);
    runtime.loop.runFor(0);
    ASSERT_NE(resources.getMesh("arrow"), nullptr);
    const auto arrow = std::dynamic_pointer_cast<Mesh>(resources.getMesh("arrow"));
    EXPECT_EQ(arrow->name, "arrow");
    EXPECT_NE(arrow->material()->effect(), nullptr);  // without an effect, the model would be invisible
    EXPECT_TRUE(asked("assets/texture/item/skin.v2.atf"));

    const auto bullet = resources.getMesh("bullet");
    // Each call makes a new bullet, so that several can fly at once.
    EXPECT_NE(bullet, resources.getMesh("bullet"));
    EXPECT_TRUE(asked("assets/texture/effect/impact_spark.atf"));
    // The argument lists what to keep: the arrow survives, the spark texture doesn't.
    resources.removeAllCache({"assets/model/item/Arrow.QXM"});
    EXPECT_NE(resources.getMesh("arrow"), nullptr);
    EXPECT_FALSE(asked("assets/texture/effect/impact_spark.atf"));
}

TEST_F(ResourceControllerTest, TakesTheEffectsThatTheDeviceCanShow) {
    for (const bool low : {true, false}) {
        resources.setLawPerformanceEffect(low);
        resources.loadParticleEffect("firing");
        EXPECT_TRUE(asked(low ? "assets/effect/demo_kaihuo_02.eff" : "assets/effect/demo_kaihuo_04.eff"));
    }
    resources.addParticleEffect("glow", "composedpattern/glow.eff");
    // Simulates that the tables are loaded again, with another file.
    resources.addParticleEffect("glow", "other.eff");
    resources.loadParticleEffect("glow");
    EXPECT_TRUE(asked("assets/effect/other.eff"));
    // For this name, the entry of the table must not be used.
    resources.addParticleEffect("burning", "table.eff");
    resources.loadParticleEffect("burning");
    EXPECT_FALSE(asked("assets/effect/table.eff"));
}

TEST_F(ResourceControllerTest, FillsQuadsWithPictures) {
    runtime.files.app["assets/ui2d/dialog/Girl.png"] = runtime.files.app["assets/ui/country/DE.png"] =
        Image(4, 2).png();
    Sprite2D picture, flag;
    // The stored file ends in .png, and the spelling with .PNG finds nothing.
    EXPECT_EQ(resources.getUIImageTexture("assets/ui2d/dialog/Girl.PNG"), nullptr);
    const auto loader = resources.getUIImageTexture("assets/ui2d/dialog/Girl.png", &picture);
    resources.getCountryFlag("DE", &flag);
    runtime.loop.runFor(0);
    EXPECT_EQ(picture.material()->getProperty("diffuseMap"), Value(loader->textureResource()));
    // A width of 4, that of the image above, shows that both quads got the loaded picture.
    for (const Sprite2D* quad : {&picture, &flag}) {
        const Value map = quad->material()->getProperty("diffuseMap");
        EXPECT_EQ((*map.get<Ref<TextureResource>>())->width(), 4);
    }
}

}  // namespace
