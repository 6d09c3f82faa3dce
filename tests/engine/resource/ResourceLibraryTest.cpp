/*
 * Takes models and pictures through the library, from addItem() or Group::load() over the message
 * loop to a drawn pixel. The fixture puts one model and its green skin into simulated files; they
 * arrive when a test runs the loop. After that, middle() draws a frame and returns a pixel near
 * the centre, green with the skin and grey without it. The tests cover sharing, lost contexts,
 * damaged files, a model that refers to itself, release of GPU resources and removal of idle
 * pictures.
 */
#include "engine/resource/ResourceLibrary.h"

#include <gtest/gtest.h>

#include "engine/model/QXParser.h"
#include "engine/render/BasicShader.h"
#include "engine/resource/ByteArrayLoader.h"
#include "engine/resource/IdlePictureCleaner.h"
#include "engine/resource/SceneLoader.h"
#include "engine/resource/TextureLoader.h"
#include "tests/engine/TestScene.h"
#include "tools/models/ModelFile.h"

namespace {

constexpr uint32_t Green = 0xFF00FF00, Grey = 0xFF4C4C4C;

Bytes picture(uint32_t colour) {
    Image image(2, 2);
    for (int i = 0; i < 4; ++i) std::memcpy(image.edit() + 4 * i, &colour, 4);
    return image.png();
}

// A model that fills the picture and faces the viewer.
Bytes model() {
    ModelFile file;
    file.materials = {{"paint", {{QXChunk::HIERARCHY_DIFFUSE, "skin.png"}}}};
    ModelFile::Mesh& mesh = file.meshes.emplace_back();
    mesh.name = "square";
    for (const vec2 corner : {vec2(-1, 1), vec2(1, 1), vec2(1, -1), vec2(-1, -1)})
        mesh.vertices.push_back({vec3(corner, 0), vec3(0, 0, -1), vec2(.5f), vec2(0)});
    // The two triangles share the diagonal from corner 0 to corner 2; swapping two indices of a
    // triangle would turn its face away from the viewer.
    mesh.indices = {0, 2, 1, 0, 3, 2};
    return file.write();
}

struct ResourceLibraryTest : testing::Test, TestScene, Tracked {
    ResourceLibrary& library = *ResourceLibrary::instance();
    ParserOptions options;

    ResourceLibraryTest() : TestScene(4, 4) {
        SceneLoader::registerParser(parserClass<QXParser>);
        library.addLostContextListener(viewport.lostContext);
        options.meshOptions.effect = make<Effect>(make<BasicShader>());
        // The model names just skin.png; the file is looked up in assets/texture, not beside the
        // model.
        runtime.files.app = {{"assets/model/tank.QXM", model()}, {"assets/texture/skin.png", picture(Green)}};
    }
    Ref<Group> group() {
        const auto group = make<Group>();
        scene->addChild(group);
        return group;
    }
    uint32_t middle() { return frame().at(2, 2); }
};

TEST_F(ResourceLibraryTest, ShowsOneFileInManyGroups) {
    const auto first = group(), second = group();
    first->load("assets/model/tank.QXM", options);
    first->load("assets/model/tank.QXM", options);
    const auto loader = second->load("assets/model/tank.QXM", options);
    // The copy is made before the model arrives and must still get its own child when it does.
    const auto copy = std::dynamic_pointer_cast<Group>(second->clone());
    EXPECT_FALSE(library.isCompleted());
    runtime.loop.runFor(0);
    EXPECT_TRUE(library.isCompleted());
    EXPECT_EQ(middle(), Green);
    const auto late = group();
    // The file is already loaded: the same loader comes back, and the child is there without
    // another run of the loop.
    EXPECT_EQ(late->load("assets/model/tank.QXM", options), loader);

    EXPECT_EQ(first->numChildren(), 2u);
    const auto& geometry = std::dynamic_pointer_cast<Mesh>(first->getChildAt(0))->geometry();
    for (const auto& each : {second, copy, late}) {
        ASSERT_EQ(each->numChildren(), 1u);
        // Each group gets a mesh of its own rather than the loader's, while the geometry behind
        // them is shared.
        EXPECT_NE(each->getChildAt(0), loader->data());
        EXPECT_EQ(std::dynamic_pointer_cast<Mesh>(each->getChildAt(0))->geometry(), geometry);
    }
}

TEST_F(ResourceLibraryTest, LosesNothingWithAContextLostWhileLoading) {
    // Keep "later" last: its round erases the skin file, which the other rounds need.
    const char* moments[] = {"at once", "with the model", "with its texture", "later"};
    for (const std::string moment : moments) {
        library.removeAllItems();
        scene->removeAllChildren();
        const auto lose = [this](Loader&) { stage.loseContext(); };
        const auto loader = group()->load("assets/model/tank.QXM", options);
        // Its texture comes from memory, with no file to read again, and it stays out of the scene
        // until the end of the last round.
        const auto byCode = make<Mesh>(square(), make<Material>(options.meshOptions.effect));
        byCode->material()->setProperty("diffuseMap", texture(1, {Green}));
        if (moment == moments[0]) stage.loseContext();
        if (moment == moments[1]) loader->complete.add(this, lose);
        if (moment == moments[2]) {
            // The skin's loader is in the library by the time the model completes, so the second
            // listener is added from within the first.
            loader->complete.add(
                this, [&](Loader&) { library.getItem("assets/texture/skin.png")->complete.add(this, lose); });
        }
        runtime.loop.runFor(0);
        gpu().errorChecking = true;
        EXPECT_EQ(middle(), Green) << moment;
        if (moment != moments[3]) continue;

        // The model has been drawn by now. Grey after this loss shows that its skin is read from
        // the file again; byCode, which has no file, must get its texture back from memory.
        stage.loseContext();
        runtime.files.app.erase("assets/texture/skin.png");  // without this file, the model must turn grey
        runtime.loop.runFor(0);
        EXPECT_EQ(middle(), Grey);
        scene->removeAllChildren();
        scene->addChild(byCode);
        EXPECT_EQ(middle(), Green);
    }
}

TEST_F(ResourceLibraryTest, GoesOnAfterMissingAndDamagedFiles) {
    Bytes damaged = model();
    damaged.resize(damaged.size() / 2);
    runtime.files.app["damaged.QXM"] = damaged;
    runtime.files.app["text.QXM"] = Bytes{'n', 'o', ' ', 'm', 'o', 'd', 'e', 'l'};
    runtime.files.app["text.png"] = Bytes{'n', 'o'};
    runtime.files.app["short.atf"] = Bytes{'A', 'T', 'F', 0};

    std::map<std::string, std::string> told;
    // Records the last signal of each loader under its name. The lambdas refer to the local map,
    // so the loop has to run before the test returns.
    const auto add = [&](const std::string& url, const Ref<Loader>& loader) {
        loader->complete.add(this, [&](Loader& l) { told[l.name] = "complete"; });
        loader->error.add(this,
                          [&](Loader& l, int, const std::string& file) { told[l.name] = "error " + file; });
        return library.addItem(url, loader);
    };
    std::vector<Ref<SceneLoader>> broken;
    for (const char* url : {"none.QXM", "damaged.QXM", "text.QXM"})
        add(url, broken.emplace_back(make<SceneLoader>(options)));
    add("none.png", make<TextureLoader>());
    add("text.png", make<BitmapDataLoader>());
    add("short.atf", make<TextureLoader>());
    add("", make<ByteArrayLoader>());
    group()->load("assets/model/tank.QXM", options);
    EXPECT_THROW(library.addItem("none.png", make<TextureLoader>()), Error);

    runtime.loop.runFor(0);
    // damaged.QXM and text.QXM are missing here: their loaders signal neither complete nor error
    // and have null data, yet the library counts as completed.
    EXPECT_EQ(told, (std::map<std::string, std::string>{{"none.QXM", "error none.QXM"},
                                                        {"none.png", "error none.png"},
                                                        {"text.png", "error "},
                                                        {"short.atf", "error "},
                                                        {"", "error "}}));
    for (const auto& loader : broken) EXPECT_EQ(loader->data(), nullptr) << loader->name;
    EXPECT_TRUE(library.isCompleted()) << library.dumpNotCompleted();
    EXPECT_EQ(middle(), Green);
    const auto errors = runtime.takeErrors();
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("No parser could be found for this datatype."), errors[0].npos) << errors[0];
}

TEST_F(ResourceLibraryTest, ShowsAModelThatNamesItselfAsAPart) {
    // Part equals the number in the file's name, so the link leads back to the file being loaded,
    // and waiting for that part would never end. `Material` hides the engine's class of that name
    // in this test.
    constexpr uint32_t Material = 1, Part = 1234;
    const auto objects = ChunkWriter().chunk(QXChunk::MARTERIAL, ChunkWriter().add(Material).text(""));
    const auto links = ChunkWriter().add(Part).add(Material).add(uint16_t(QXChunk::HIERARCHY_MARTERIAL));
    runtime.files.app["assets/model/1234.QXE"] = ChunkWriter(objects).chunk(QXChunk::HIERARCHY, links).file();
    const auto shown = group();
    shown->load("assets/model/1234.QXE", options);
    runtime.loop.runFor(0);
    EXPECT_TRUE(library.isCompleted());
    EXPECT_EQ(shown->numChildren(), 1u);
}

TEST_F(ResourceLibraryTest, FreesWhatNobodyShowsAnyMore) {
    const auto before = ResourceLibrary::getResourceNum();
    const auto shown = group();
    shown->load("assets/model/tank.QXM", options);
    runtime.loop.runFor(0);
    library.removeAllItems({"assets/model/tank.QXM"});
    EXPECT_EQ(library.getItem("assets/texture/skin.png"), nullptr);
    // The shown mesh keeps its texture alive, so it still draws green after the skin has left the
    // library.
    EXPECT_EQ(middle(), Green);
    // Expects one texture, one vertex buffer and one index buffer more than before; the comparison
    // covers the whole map, so another kind of leftover would fail it too.
    auto loaded = before;
    ++loaded["Texture"], ++loaded["vertexBuffer"], ++loaded["indexBuffer"];
    loaded["shaderBuffer"] = ResourceLibrary::getResourceNum()["shaderBuffer"];  // shader buffers stay loaded
    EXPECT_EQ(ResourceLibrary::getResourceNum(), loaded);
    shown->removeAllChildren();
    library.removeAllItems();
    loaded = ResourceLibrary::getResourceNum();
    EXPECT_EQ(loaded["Texture"], before.at("Texture"));
    EXPECT_EQ(loaded["vertexBuffer"], before.at("vertexBuffer"));
}

}  // namespace

TEST_F(ResourceLibraryTest, LargePicturesThatNobodyHoldsDoNotPileUp) {
    // At four bytes a pixel this takes 4 MiB once decoded, against 16 bytes for the icon.
    const Bytes poster = Image(1024, 1024).png();
    const auto load = [&](const std::string& url, const Ref<Loader>& loader, const Bytes& png) {
        runtime.files.app[url] = png;
        library.addItem(url, loader);
        runtime.loop.runFor(10);
        return loader;
    };
    const auto held = load("assets/held.png", make<BitmapDataLoader>(), poster);
    const auto worn = load("assets/worn.atf", make<TextureLoader>(), poster)->textureResource();
    auto shownLast = load("assets/last.png", make<BitmapDataLoader>(), poster);
    load("assets/icon.png", make<BitmapDataLoader>(), picture(Green));
    load("assets/skin.atf", make<TextureLoader>(), poster);
    const auto name = [](int i) { return "assets/" + std::to_string(i) + ".png"; };
    for (int i = 0; i < 8; ++i) load(name(i), make<BitmapDataLoader>(), poster);

    // The skin has been there for 9 runs of 10 ms, so this stops 410 ms before it has been idle
    // for MinIdleSeconds.
    runtime.loop.runFor(IdlePictureCleaner::MinIdleSeconds * 1000 - 500);
    EXPECT_TRUE(library.getItem("assets/skin.atf"));
    shownLast = nullptr;
    runtime.loop.runFor(60'000);
    EXPECT_FALSE(library.getItem("assets/skin.atf"));
    // The oldest go first, and 5, 6 and 7 stay. last.png stays too although it was loaded before
    // them: its idle time counts from when shownLast is cleared, not from loading.
    for (int i = 0; i < 8; ++i) EXPECT_EQ(bool(library.getItem(name(i))), i >= 5) << i;
    for (const char* url : {"assets/held.png", "assets/worn.atf", "assets/icon.png", "assets/last.png"})
        EXPECT_TRUE(library.getItem(url)) << url;
}
