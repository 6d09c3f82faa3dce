/*
 * Drives one tank's display object through changes of model, skin and pattern, through death,
 * fading and the switch to its distant model, and checks what ends up on its meshes and materials
 * and in the drawn scene. The fixture copies the real assets into the runtime's file map and hangs
 * the tank into a plain world. Setting a look only starts its loading, so a test runs load() until
 * the library is complete before it reads textures. Triangle counts and shader programs need a
 * draw() after that.
 */
#include "world/TankDisplayObject.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

#include "content/ResourceController.h"
#include "engine/render/Geometry.h"
#include "engine/resource/EngineSettings.h"
#include "engine/resource/TextureResource.h"
#include "engine/scene/Mesh.h"
#include "tests/world/TestWorld.h"
#include "ui/animation/Juggler.h"
#include "world/EntityDisplayManager.h"
#include "world/TankWidgetDisplayObject.h"

namespace {

struct TankDisplay : testing::Test, WorldStage {
    // The base WorldStage is built before the members, so the tables are loaded and `scene` exists
    // by the time the world takes it.
    PlainWorld world{scene};
    const Ref<TankDisplayObject> tank = make<TankDisplayObject>();

    TankDisplay() {
        // WorldStage installs only tables, models and effects, so the skins and patterns have to
        // be added here.
        install("assets/texture/tank");
        world.addToScene();
        world.displayObject()->addChild(tank);
    }
    // The setting is global: a test that turns it off would otherwise change the tests that run
    // after it in the same process.
    ~TankDisplay() override { engineSettings().enableChangeEffect = true; }
    const Value& property(Name name) { return tank->turretModel()->material()->getProperty(name); }
    std::string texture(Name name) {
        const auto* map = property(name).get<Ref<TextureResource>>();
        return map ? (*map)->texURL : "";
    }
};

TEST_F(TankDisplay, WearsTheLooksSetLastWhicheverFileComesFirst) {
    int loaded = 0;
    tank->setSkin(1);
    tank->setPattern(1, 0.25);
    tank->setTankModel(7, [&] { loaded += 100; });
    // Replaces model 7 before its files have come. `loaded` must end at 1 and not at 101, so the
    // callback of the replaced request may not run.
    tank->setTankModel(4, [&] { ++loaded; });
    tank->setSkin(2);
    load();
    EXPECT_EQ(loaded, 1);
    EXPECT_EQ(texture("diffuseMap"), "assets/texture/tank/taurus/skin_2.atf");
    EXPECT_EQ(texture("patternMap"), tankInfos().getTankPatternInfo(1)->patternMap);
    EXPECT_EQ(property("patternFactor").number(), 0.5);
    EXPECT_EQ(tank->getDescendantsByType<Mesh>().size(), 4u)
        << "hull, turret and the two widgets of the skin";

    tank->setPattern(1, 0);
    EXPECT_EQ(property("patternFactor").number(), 0.3);
    tank->setPattern(0, 1);
    tank->setSkin(104);
    load();
    EXPECT_EQ(texture("patternMap"), "");
    EXPECT_EQ(tank->getDescendantsByType<Mesh>().size(), 2u);

    // No load() follows: an unknown id has to take the meshes away at once, and updateShader() has
    // to cope with a tank that has none.
    tank->setTankModel(999);
    tank->updateShader();
    EXPECT_TRUE(tank->getDescendantsByType<Mesh>().empty());
}

TEST_F(TankDisplay, KeepsItsLookWhileAFileIsMissingAndWearsItOnceItHasCome) {
    const std::string skin = tankInfos().getTankSkinTextureInfo(2)->map;
    const auto change = [&](uint32_t id) {
        tank->setSkin(id);
        load();
        return texture("diffuseMap");
    };
    tank->setTankModel(4);
    const std::string first = change(1);
    const Bytes file = std::exchange(runtime.files.app[skin], {});
    // The exchange leaves an empty file behind; only without its entry is the file missing.
    runtime.files.app.erase(skin);
    // The second round asks for a file that has already failed once, which must leave the look
    // alone just as the first failure did.
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(change(2), first);
        EXPECT_EQ(change(1), first);
    }
    runtime.files.app[skin] = file;
    EXPECT_EQ(change(2), skin);
}

TEST_F(TankDisplay, ShowsAPatternThatComesInTheMiddleOfABattle) {
    engineSettings().enableChangeEffect = false;
    tank->setTankModel(4);
    tank->setSkin(104);
    load();
    const auto textures = [&] {
        draw();
        return tank->bodyModel()->drawCall()->pass().program.textures.size();
    };
    // Counts after a frame without a pattern, so the pattern has to extend a program that has
    // already been drawn with.
    const size_t plain = textures();
    tank->setPattern(1, 1);
    load();
    EXPECT_EQ(textures(), plain + 1);
}

TEST_F(TankDisplay, FadesAwayWithAllThatItCarries) {
    tank->playerId = 17;
    tank->setTankModel(4);
    tank->setSkin(2);
    load();
    const auto after = [&](double seconds) {
        window().juggler().advanceTime(seconds);
        tank->updateShader();
        draw();
        return tank->tankAlpha;
    };
    tank->playHideTank(0.5);
    // Comes while the fade to 0.5 still runs and is ignored; the same call takes effect further
    // down, once that fade has ended.
    tank->playHideTank(0);
    EXPECT_EQ(after(1), 0.5) << "a new fade must not change the end of the running one";
    EXPECT_EQ(tank->turretWidgetModel()->model()->material()->getProperty("alpha").number(), 0.5);
    tank->playHideTank(0);
    EXPECT_EQ(after(1), 0);
    EXPECT_EQ(scene->numTriangles(), 0u);
    tank->playShowTank();
    // Fading in takes half a second: 0.25 s bring the alpha from 0 to 0.5, and another 0.25 s
    // bring it to 1.
    EXPECT_NEAR(after(0.25), 0.5, 1e-9);
    EXPECT_EQ(after(0.25), 1);
    EXPECT_EQ(property("blending"), Value(GpuBlending::Normal));
}

TEST_F(TankDisplay, GlowsAndThrowsParticlesOnlyWhileItLives) {
    auto& pools = *EntityDisplayManager::instance();
    pools.preloadUIEntity();
    load();
    pools.loadUIEntity(world);
    const auto& catalogue = tankInfos();
    const std::string frost = catalogue.getTankComposedPatternParticleInfo(3)->particle;
    tank->setTankModel(4);
    tank->setComposedPattern(3);
    load();
    EXPECT_FLOAT_EQ(property("emissionColor").get<vec4>()->b, 9) << "an intensity of 3, squared";
    EXPECT_EQ(pools.numItems(frost), 1u);
    tank->setAlive(false);
    EXPECT_EQ(pools.numItems(frost), 0u);
    tank->setAlive(true);
    EXPECT_EQ(pools.numItems(frost), 1u);
    tank->setComposedPattern(0);
    EXPECT_EQ(pools.numItems(frost), 0u);
    EXPECT_EQ(texture("emissiveMap"), "");
}

// All tanks share one texture per pattern, so equal places on all hulls need equal texture coordinates.
TEST_F(TankDisplay, MapsAPatternLikeAllOtherTanks) {
    using Place = std::array<int, 6>;  // position and normal
    std::map<Place, std::set<std::array<int, 2>>> known;
    // Scales and rounds, so that floats from different files compare as whole numbers: with a
    // scale of 1000, a coordinate of 0.1234 becomes 123.
    const auto numbers = [](const Mesh& hull, uint32_t vertex, const VertexComponent& component, float scale,
                            auto* to, int count) {
        const auto& corners = *hull.geometry()->getVertexStream();
        for (int i = 0; i < count; ++i)
            to[i] = int(std::lround(scale * corners.getVertexProperty(vertex, component, i)));
    };
    for (uint32_t id = 1; id <= tankInfos().tankModelInfosCnt(); ++id) {
        const auto file = ResourceController::instance()->loadMesh(
            tankInfos().getTankModelInfo(id)->tankBodyModel(), nullptr,
            ParserMeshOptions{.vertexStreamUsage = StreamUsage::READ});
        // The mesh has to be complete before its data is dereferenced below.
        load();
        const auto& hull = dynamic_cast<const Mesh&>(*file->data());
        uint32_t shared = 0;
        for (uint32_t i = 0; i < hull.geometry()->getVertexStream()->numVertices(); ++i) {
            Place place;
            std::array<int, 2> spot;
            numbers(hull, i, VertexComponent::XYZ, 1000, place.data(), 3);
            numbers(hull, i, VertexComponent::NORMAL, 100, place.data() + 3, 3);
            numbers(hull, i, VertexComponent::UV, 1024, spot.data(), 2);
            // Makes an empty set for a place no reference has, so such a vertex counts as not
            // shared. A reference adds its spot before the check and so matches itself fully. Tank
            // 2 is measured against tank 1 alone, since tank 3 is read after it.
            auto& spots = known[place];
            // Tanks 1 and 3 are the references for tanks with six and with five wheels.
            if (id == 1 || id == 3) spots.insert(spot);
            shared += spots.contains(spot);
        }
        EXPECT_GT(shared, .8 * hull.geometry()->getVertexStream()->numVertices()) << id;
    }
}

TEST_F(TankDisplay, HasASimplerModelForADistance) {
    tank->far = true;
    for (uint32_t id = 1; id <= tankInfos().tankModelInfosCnt(); ++id) {
        tank->setTankModel(id);
        load();
        draw();
        EXPECT_GT(scene->numTriangles(), 2000u) << id;
        EXPECT_LT(scene->numTriangles(), 5000u) << id;
    }
    // Dereferences the texture without a check, so the names are tested with ASSERT first, which
    // ends the test if a texture is absent.
    const auto side = [&](Name name) { return (*property(name).get<Ref<TextureResource>>())->width(); };
    tank->setSkin(8);
    tank->setPattern(1, 1);
    load();
    ASSERT_EQ(texture("diffuseMap"), "assets/texture/tank/hydra/skin_8_far.atf");
    ASSERT_EQ(texture("patternMap"), "assets/texture/tank/patches_1_far.atf");
    EXPECT_EQ(side("diffuseMap"), 512);
    EXPECT_EQ(side("patternMap"), 512);
}

TEST_F(TankDisplay, StaysAsItIsWhereAFileOfTheOtherModelIsMissing) {
    tank->far = true;
    tank->setTankModel(4);
    tank->setSkin(8);
    load();
    runtime.files.app.erase("assets/texture/tank/hydra/skin_8.atf");
    tank->setFar(false);
    load();
    // No load() comes after this second call, so a new request for the missing skin would show as
    // an incomplete library.
    tank->setFar(false);
    EXPECT_TRUE(ResourceLibrary::instance()->isCompleted()) << "the missing file must not be requested again";
    EXPECT_EQ(texture("diffuseMap"), "assets/texture/tank/hydra/skin_8_far.atf");
}

}  // namespace
