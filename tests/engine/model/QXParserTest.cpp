/*
 * Feeds model files, built with ModelFile or chunk by chunk, to QXParser and checks the scene or
 * the error text that comes back. Reader runs the parser and answers texture requests with one
 * fake loader per path, so a material's property can be matched to the path it came from. The
 * files come from tank() for a whole model and from triangle() and file() for a single mesh, whose
 * arguments can be chosen to break it. The last test damages a good file at random.
 */
#include "engine/model/QXParser.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/render/Geometry.h"
#include "engine/resource/TextureResource.h"
#include "engine/scene/Group.h"
#include "tests/TestRuntime.h"
#include "tools/models/ModelFile.h"

namespace {

struct FakeLoader : Loader {
    const Ref<TextureResource> texture = make<TextureResource>();
    FakeLoader() : Loader("FakeLoader") {}
    void loadBytes(Bytes) override {}
    Ref<TextureResource> textureResource() const override { return texture; }
};

// Reads a model. Each texture path that the model requests gets one texture.
struct Reader : Tracked {
    std::map<std::string, Ref<FakeLoader>> textures;
    ParserOptions options;
    Ref<AbstractSceneNode> scene;
    std::string fault;

    Reader() {
        // The callback holds the address of this Reader, which therefore must not be moved or
        // copied while its options are in use. A path asked for twice gets the same loader.
        options.dependencyLoaderFunction = [this](const std::string& path, bool, const ParserOptions&) {
            auto& loader = textures[path];
            if (!loader) loader = make<FakeLoader>();
            return loader;
        };
    }
    // Returns whether a scene came out. Both results are cleared first since tests reuse a Reader,
    // and a scene or message left over from the last file would hide a failure. getDependencies()
    // must come before parse(), as only it receives the bytes.
    bool read(Span bytes) {
        QXParser parser(options);
        scene = nullptr;
        fault.clear();
        parser.basePath = "assets/model/tank/taurus/";
        parser.complete.add(this, [this](Parser&, const Ref<AbstractSceneNode>& node) { scene = node; });
        parser.error.add(this, [this](Parser&, const std::string& text) { fault = text; });
        parser.getDependencies(bytes);
        parser.parse();
        // Exactly one of the two signals must have left its result: a scene without a fault, or a
        // fault without a scene.
        EXPECT_NE(scene == nullptr, fault.empty());
        return scene != nullptr;
    }
    // Fits only files with one mesh, whose scene is the Mesh itself; for a Group the cast throws.
    Mesh& mesh() { return dynamic_cast<Mesh&>(*scene); }
};

ModelFile::Mesh square(const std::string& name) {
    ModelFile::Mesh mesh;
    mesh.name = name;
    for (int i = 0; i < 4; ++i) {
        // Integer division makes the corners (0, 0), (1, 0), (0, 1) and (1, 1). The height i sets
        // each vertex apart and puts the far corner of the bounding box at (1, 1, 3).
        const vec2 place(i % 2, i / 2);
        mesh.vertices.push_back({vec3(place, i), vec3(0, 0, -1), place, place / 2.f});
    }
    mesh.indices = {0, 1, 2, 1, 3, 2};
    return mesh;
}

ModelFile tank() {
    ModelFile model;
    // The second material uses one picture for both colour and transparency, by an absolute path
    // with backslashes, which the parser must turn into a path below assets.
    model.materials = {
        {"armour", {{QXChunk::HIERARCHY_DIFFUSE, "hull.png"}, {QXChunk::HIERARCHY_BUMP, "relief.png"}}},
        {"net",
         {{QXChunk::HIERARCHY_DIFFUSE, "C:\\art\\texture\\scene\\common\\net.png"},
          {QXChunk::HIERARCHY_TRANSPARENT_COLOR, "C:\\art\\texture\\scene\\common\\net.png"}}}};
    model.meshes = {square("tank_body"), square("Netz über allem")};
    model.meshes[1].material = 1;
    model.meshes[1].culling = QXChunk::TRIANGLE_CULLING_NONE;
    model.meshes[1].transform = glm::translate(mat4(1), vec3(1, 2, 3));
    return model;
}

// Returns a mesh with three vertices. Tests of damaged models pass wrong arguments.
ChunkWriter triangle(uint16_t components, uint16_t words, uint16_t culling = 0, uint16_t lastIndex = 2) {
    ChunkWriter mesh, vertices, indices;
    vertices.add(uint16_t(3)).bytes(Bytes(3 * 4 * words));
    indices.add(uint16_t(1)).add(uint16_t(0)).add(uint16_t(1)).add(lastIndex);
    mat4 matrix(1);
    // The last element is 0 instead of the usual 1, which the parser is expected to put back.
    matrix[3] = vec4(5, 0, 0, 0);
    mesh.add(uint32_t(7)).text("triangle");
    mesh.chunk(QXChunk::MESH_VERTEX_FORMAT, ChunkWriter().add(components).add(words));
    // An unknown chunk in the middle must be skipped without losing the chunks after it.
    mesh.chunk(0xB0FF, ChunkWriter().text("something newer"));
    mesh.chunk(QXChunk::MESH_VERTICES, vertices).chunk(QXChunk::MESH_INDICES, indices);
    mesh.chunk(QXChunk::MESH_TRIANGLE_CULLING, ChunkWriter().add(culling));
    mesh.chunk(QXChunk::MESH_TRANSFORM, ChunkWriter().add(matrix));
    return mesh;
}
Bytes file(const ChunkWriter& mesh) { return ChunkWriter().chunk(QXChunk::MESH, mesh).file(); }

}  // namespace

TEST(QXParser, ReadsBackWhatTheToolHasWritten) {
    const ModelFile model = tank();
    Reader reader;
    ASSERT_TRUE(reader.read(model.write())) << reader.fault;
    const auto& group = dynamic_cast<Group&>(*reader.scene);
    ASSERT_EQ(group.numChildren(), 2u);
    for (size_t i = 0; i < 2; ++i) {
        const auto& mesh = dynamic_cast<Mesh&>(*group.getChildAt(i));
        const auto& written = model.meshes[i];
        EXPECT_EQ(mesh.name, written.name);
        EXPECT_EQ(mesh.transform, written.transform);
        const auto& data = mesh.geometry()->getVertexStream()->getVertexStream()->data();
        ASSERT_EQ(data.size() * 4, written.vertices.size() * sizeof(ModelFile::Vertex));
        EXPECT_EQ(std::memcmp(data.data(), written.vertices.data(), data.size() * 4), 0);
        EXPECT_EQ(mesh.geometry()->indexStream()->data(), written.indices);
        // The box is in the mesh's own coordinates: with the second mesh's shift of (1, 2, 3) it
        // would end at (2, 3, 6).
        EXPECT_EQ(mesh.geometry()->boundingBox().maximum, vec3(1, 1, 3));
    }
    const auto& hull = *dynamic_cast<Mesh&>(*group.getChildAt(0)).material();
    const auto& net = *dynamic_cast<Mesh&>(*group.getChildAt(1)).material();
    const auto texture = [&](const char* path) { return Value(reader.textures.at(path)->texture); };
    EXPECT_EQ(hull.getProperty("diffuseMap"), texture("assets/texture/tank/taurus/hull.png"));
    EXPECT_EQ(hull.getProperty("lightHeightMap"), texture("assets/texture/tank/taurus/relief.png"));
    EXPECT_FALSE(hull.propertyExists("blending") || hull.propertyExists("triangleCulling"));
    EXPECT_EQ(net.getProperty("diffuseMap"), texture("assets/texture/scene/common/net.png"));
    EXPECT_EQ(net.getProperty("blending").number(), 327687);
    // Here the transparency link shows up as blending, not as a texture property.
    EXPECT_FALSE(net.propertyExists("transparentColorMap"));
    EXPECT_EQ(net.getProperty("triangleCulling").number(-1), 0);
}

TEST(QXParser, GivesAMeshTheTexturesLinkedBeforeIt) {
    // Mesh must be 7, the id that triangle() writes. The enumerator hides the class of that name,
    // hence ::Mesh below.
    enum : uint32_t { Mesh = 7, Node, Material, Texture };
    const auto model = [](bool textureFirst) {
        ChunkWriter objects, links;
        objects.chunk(QXChunk::MESH, triangle(1, 3))
            .chunk(QXChunk::NODE, ChunkWriter().add(Node).text("hull"));
        objects.chunk(QXChunk::MARTERIAL, ChunkWriter().add(Material).text(""));
        objects.chunk(QXChunk::TEXTURE, ChunkWriter().add(Texture).text("a/b.png"));
        links.add(Node).add(0u).add(uint16_t(0)).add(Mesh).add(Node).add(uint16_t(0));
        // Runs twice, and its two links swap places with textureFirst. The order matters to the
        // parser: a mesh linked to the material before the texture gets no diffuseMap.
        for (const bool texture : {textureFirst, !textureFirst}) {
            if (texture) links.add(Texture).add(Material).add(uint16_t(QXChunk::HIERARCHY_DIFFUSE));
            if (!texture) links.add(Mesh).add(Material).add(uint16_t(QXChunk::HIERARCHY_MARTERIAL));
        }
        links.add(Texture).add(Material).add(uint16_t(QXChunk::HIERARCHY_SPECULAR));
        return objects.chunk(QXChunk::HIERARCHY, links).file();
    };
    for (const bool textureFirst : {true, false}) {
        Reader reader;
        ASSERT_TRUE(reader.read(model(textureFirst))) << reader.fault;
        const auto& top = dynamic_cast<Group&>(*reader.scene);
        ASSERT_EQ(top.numChildren(), 2u);  // siblings, though the file links one below the other
        EXPECT_EQ(top.getChildAt(0)->name, "hull");
        const auto& mesh = dynamic_cast<::Mesh&>(*top.getChildAt(1));
        EXPECT_EQ(mesh.material()->propertyExists("diffuseMap"), textureFirst);
        EXPECT_EQ(reader.textures.size(), 1u);
    }
}

TEST(QXParser, FollowsTheMeshChunksAndTheOptions) {
    Reader reader;
    const Value none;
    const std::tuple<uint16_t, Value> cullings[] = {{0, none}, {1, 2}, {2, 0}, {3, none}};
    for (const auto& [code, property] : cullings) {
        ASSERT_TRUE(reader.read(file(triangle(1 | 16, 3, code)))) << reader.fault;
        EXPECT_EQ(reader.mesh().material()->getProperty("triangleCulling"), property);
        EXPECT_EQ(reader.mesh().transform[3], vec4(5, 0, 0, 1));
    }
    auto& options = reader.options.meshOptions;
    options.meshComputeNormals = options.meshComputeTangents = true;
    // The option is stronger than the file, whose culling code 2 would give 0.
    options.meshPropertics.setProperty("triangleCulling", 3);
    ASSERT_TRUE(reader.read(file(triangle(1 | 32, 5, 2)))) << reader.fault;
    EXPECT_EQ(reader.mesh().material()->getProperty("triangleCulling"), Value(3));
    const auto& geometry = *reader.mesh().geometry();
    EXPECT_TRUE(geometry.format().hasComponent(VertexComponent::NORMAL));
    EXPECT_TRUE(geometry.format().hasComponent(VertexComponent::TANGENT));
    EXPECT_EQ(geometry.getVertexStream()->getVertexStream()->usage(), StreamUsage::STATIC);
    EXPECT_EQ(geometry.indexStream()->usage(), StreamUsage::STATIC);
}

TEST(QXParser, SaysWhatIsWrongWithADamagedModel) {
    const auto linked = [](uint32_t child, uint32_t parent, uint16_t type) {
        return ChunkWriter()
            .chunk(QXChunk::MESH, triangle(1, 3))
            .chunk(QXChunk::HIERARCHY, ChunkWriter().add(child).add(parent).add(type))
            .file();
    };
    ChunkWriter bare, longer = triangle(1, 3);
    bare.add(uint32_t(7)).text("bare");
    // The culling code takes two bytes and 0u writes four, so two are left over in the chunk.
    longer.chunk(QXChunk::MESH_TRIANGLE_CULLING, ChunkWriter().add(0u));
    // Index 3 is one past the last of three vertices. Object 7 exists in both linked files, but 8
    // doesn't, and 7 is a mesh where a material is needed. In the last two cases the fourth byte
    // 101 is refused, while 100 is accepted and the file then ends too early.
    const std::pair<const char*, Bytes> cases[] = {
        {"unknow vertex component error!", file(triangle(128, 0))},
        {"vertex format error!", file(triangle(1 | 16, 6))},
        {"A triangle of the model refers to a missing vertex", file(triangle(1, 3, 0, 3))},
        {"A mesh of the model has no vertices or no triangles", file(bare)},
        {"A chunk of the model has unexpected bytes at its end", file(longer)},
        {"The model refers to a missing node: 8", linked(8, 0, QXChunk::HIERARCHY_NODE)},
        {"The model refers to an object that is missing or has the wrong type: 7",
         linked(7, 7, QXChunk::HIERARCHY_MARTERIAL)},
        {"The file is not a model", Bytes{'Q', 'X', 'M', 101, 0}},
        {"The model file is incomplete", Bytes{'Q', 'X', 'M', 100, 0}},
    };
    Reader reader;
    for (const auto& [fault, bytes] : cases) {
        EXPECT_FALSE(reader.read(bytes));
        EXPECT_EQ(reader.fault, fault);
    }
}

TEST(QXParser, OutlivesDamagedFiles) {
    const TestRuntime runtime;
    const Bytes model = tank().write();
    // The fixed seed makes a failing run repeatable.
    std::mt19937 dice(2026);
    Reader reader;
    int read = 0;
    for (int i = 0; i < 2000; ++i) {
        Bytes damaged = model;
        for (uint32_t hits = dice() % 4; hits > 0; --hits) {
            // Half of the changes write up to four bytes 0xFF, since very large lengths and counts are the
            // most dangerous.
            const size_t at = dice() % (damaged.size() - 4);
            if (dice() % 2) {
                damaged[at] = dice();
            } else {
                // The position is below size - 4, so even a run of four bytes stays inside the
                // file.
                std::fill_n(damaged.begin() + at, 1 + dice() % 4, 0xFF);
            }
        }
        if (dice() % 4 == 0) damaged.resize(dice() % damaged.size());
        read += reader.read(damaged);
    }
    // About 2000 * 1/4 * 3/4 = 375 copies get no hit and no cut and must be read; the upper bound
    // makes sure that damage is also noticed.
    EXPECT_GT(read, 100);
    EXPECT_LT(read, 1900);
}
