/*
 * Compares a frame drawn through the engine's scene with bare OpenGL calls for the same triangles
 * and quads. World builds the scene; BareCalls copies its transforms and sprite areas into buffers
 * of its own. The scene must therefore be drawn once before BareCalls is created: only then are
 * the meshes in place and the number of draw calls known. Both sides take turns in one OpenGL
 * context, so the bare frame sets the state that it depends on.
 */
#include <GLES3/gl3.h>

#include "bench/Bench.h"
#include "engine/render/BasicShader.h"
#include "engine/render/Sprite2DShader.h"
#include "engine/scene/Sprite2D.h"
#include "tests/engine/TestScene.h"

namespace {

// Textures must divide Meshes: BareCalls::draw() binds a new texture every 300 / 30 = 10 meshes,
// which matches i * Textures / Meshes only without a remainder.
constexpr int Meshes = 300, Quads = 400, Textures = 30;

// All objects are small: without a GPU, the software renderer draws on the calling thread, and large objects
// would take much longer than the engine's own work.
struct World : TestScene {
    std::vector<Ref<Mesh>> meshes;
    std::vector<Ref<Sprite2D>> sprites;

    World() : TestScene(64, 64) {
        gpu().errorChecking = false;
        std::vector<Ref<TextureResource>> textures;
        for (int i = 0; i < Textures; ++i) textures.push_back(texture(1, {0xFF00FF00}));
        const auto effect = make<Effect>(make<BasicShader>());
        for (int i = 0; i < Meshes; ++i) {
            const auto mesh = make<Mesh>(
                triangle(),
                make<Material>(effect, PropertySet{{"diffuseMap", textures[i * Textures / Meshes]}}));
            scene->addChild(meshes.emplace_back(mesh));
        }
        // Imitates a list of goods, each with a background, a picture and its own text.
        for (int i = 0; i < Quads; ++i) {
            // Every sixth quad is a text with its own texture; the others share textures 0 to 4.
            // The six quads of one item lie on the same spot: 120 to 125 all get x = 0, y = 3.
            const bool text = i % 6 == 5;
            sprites.push_back(make<Sprite2D>(i / 6 % 20 * 3, i / 120 * 3, 2, 2,
                                             text ? texture(1, {0x80808080}) : textures[i % 6], true));
            sprites.back()->setLayer(text ? 90 : 60);
            scene->addChild(sprites.back());
        }
    }
    static Ref<Geometry> triangle() {
        const auto vertices = VertexStream::fromVector(
            StreamUsage::STATIC, {&VertexComponent::XYZ, &VertexComponent::UV},
            std::array<float, 15>{0, 0, 0, 0, 0, 0, .05f, 0, 0, 1, .05f, 0, 0, 1, 1});
        return make<Geometry>(std::vector{make<VertexStreamList>(std::vector{vertices})},
                              IndexStream::fromVector(StreamUsage::STATIC, {0, 1, 2}));
    }
    void draw(bool moving) {
        for (int i = 0; moving && i < Meshes; ++i) {
            // The place depends only on i (mesh 20 gets x = 3 * 0.1 - 1 = -0.7), so every frame
            // sets the same transforms again. That is why BareCalls can keep using its copy.
            SceneNodeUtils::setLocalToWorld(meshes[i].get(),
                                            glm::translate(mat4(1), vec3(i % 17 * .1f - 1, 0, 0)));
        }
        setFrameClock(frameClock() + 16);
        scene->render(viewport);
        glFinish();
    }
};
GLuint compiled(const char* vertex, const char* fragment) {
    const GLuint program = glCreateProgram();
    for (const auto& [kind, text] :
         {std::pair(GL_VERTEX_SHADER, vertex), std::pair(GL_FRAGMENT_SHADER, fragment)}) {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
    }
    glLinkProgram(program);
    return program;
}

// The block's 64 vec4 are as large as the 16 matrices that draw() uploads, but only the first
// matrix is read. The block needs no explicit binding, since uniform blocks start at binding point
// 0.
constexpr const char* MeshVertex = R"(#version 300 es
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(std140) uniform Scene { vec4 scene[64]; };
uniform vec4 vc[4];
out vec2 at;
void main() {
    at = uv;
    gl_Position = mat4(scene[0], scene[1], scene[2], scene[3]) * (mat4(vc[0], vc[1], vc[2], vc[3]) * vec4(position, 1.));
})";
// Multiplying look and clip by 0 keeps them out of the result while the shader still mentions
// them. Places are in pixels of the 64 x 64 view: x = 0 becomes -1 and x = 64 becomes 1.
constexpr const char* QuadVertex = R"(#version 300 es
layout(location = 0) in vec4 place;
layout(location = 1) in vec4 look;
layout(location = 2) in vec4 clip;
out vec2 at;
void main() {
    at = place.zw + 0. * look.xy + 0. * clip.xy;
    gl_Position = vec4(place.xy / 32. - 1., 0., 1.);
})";
constexpr const char* Pixel = R"(#version 300 es
precision highp float;
in vec2 at;
uniform sampler2D t0;
out vec4 color;
void main() { color = texture(t0, at); })";

// Baseline: the same frame with bare OpenGL calls, with all data prepared beforehand.
struct BareCalls {
    const World& world;
    const int runs;
    GLuint mesh = compiled(MeshVertex, Pixel), quad = compiled(QuadVertex, Pixel), scene = 0, corners = 0,
           quads = 0;
    GLint constants = glGetUniformLocation(mesh, "vc");
    std::vector<GLuint> arrays, textures;
    std::vector<mat4> places;
    std::vector<Sprite2DShader::Vertex> vertices;

    BareCalls(const World& world, int runs) : world(world), runs(runs), arrays(Meshes), textures(Textures) {
        glGenBuffers(1, &scene);
        glGenTextures(Textures, textures.data());
        for (const GLuint texture : textures) {
            glBindTexture(GL_TEXTURE_2D, texture);
            glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, 1, 1);
        }
        glGenVertexArrays(Meshes, arrays.data());
        for (const GLuint array : arrays) {
            constexpr std::array<float, 15> Corners{0, 0, 0, 0, 0, 0, .05f, 0, 0, 1, .05f, 0, 0, 1, 1};
            constexpr std::array<uint16_t, 3> Indices{0, 1, 2};
            fill(array, Corners, Indices, {3, 2});
        }
        for (const auto& one : world.meshes) places.push_back(one->getLocalToWorldTransform());
        std::vector<uint16_t> indices;
        for (const auto& sprite : world.sprites) {
            // Runs before the sprite's four corners are added, so the second sprite gets 4, 5, 6,
            // 4, 6, 7. The highest index is 4 * 400 - 1 = 1599, well within 16 bits.
            for (const int i : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(vertices.size() + i));
            const auto [x, y, width, height] = sprite->area();
            for (const vec2 corner : {vec2(0, 0), vec2(1, 0), vec2(1, 1), vec2(0, 1)}) {
                vertices.push_back({.place = vec2(x, y) + corner * vec2(width, height), .uv = corner});
            }
        }
        glGenVertexArrays(1, &quads);
        // Three inputs of four floats give a stride of 48 bytes, which has to be the size of
        // Sprite2DShader::Vertex.
        corners = fill(quads, vertices, indices, {4, 4, 4});
    }
    // The vertex array remembers the index buffer and the source of each input, so only the vertex
    // buffer is returned, for refilling it later. The inputs are packed without gaps: {3, 2} gives
    // a stride of 20 bytes, with slot 1 at byte 12.
    static GLuint fill(GLuint array, const auto& corners, const auto& indices,
                       std::initializer_list<int> inputs) {
        GLuint buffers[2];
        glGenBuffers(2, buffers);
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        glBufferData(GL_ARRAY_BUFFER, std::span(corners).size_bytes(), corners.data(), GL_STATIC_DRAW);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, std::span(indices).size_bytes(), indices.data(),
                     GL_STATIC_DRAW);
        size_t slot = 0, offset = 0, all = 0;
        for (const int floats : inputs) all += floats * sizeof(float);
        for (const int floats : inputs) {
            glVertexAttribPointer(slot, floats, GL_FLOAT, GL_FALSE, all, reinterpret_cast<void*>(offset));
            glEnableVertexAttribArray(slot++);
            offset += floats * sizeof(float);
        }
        return buffers[0];
    }

    void draw() const {
        GpuContext& gpu = world.gpu();
        gpu.setRenderToBackBuffer();
        gpu.clear();
        glActiveTexture(GL_TEXTURE0);
        // A sampler object left on this unit would override the texture's own filter settings.
        glBindSampler(0, 0);
        glDisable(GL_SCISSOR_TEST);
        glDisable(GL_CULL_FACE);
        glDisable(GL_STENCIL_TEST);
        glEnable(GL_DEPTH_TEST);
        glDisable(GL_BLEND);
        std::array<mat4, 16> constants{mat4(1)};
        glBindBufferBase(GL_UNIFORM_BUFFER, 0, scene);
        glBufferData(GL_UNIFORM_BUFFER, sizeof constants, &constants, GL_DYNAMIC_DRAW);
        glUseProgram(mesh);
        for (int i = 0; i < Meshes; ++i) {
            if (i % (Meshes / Textures) == 0) glBindTexture(GL_TEXTURE_2D, textures[i * Textures / Meshes]);
            glBindVertexArray(arrays[i]);
            glUniform4fv(this->constants, 4, &places[i][0].x);
            glDrawElements(GL_TRIANGLES, 3, GL_UNSIGNED_SHORT, nullptr);
        }
        glUseProgram(quad);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glBindVertexArray(quads);
        glBindBuffer(GL_ARRAY_BUFFER, corners);
        glBufferData(GL_ARRAY_BUFFER, std::span(vertices).size_bytes(), vertices.data(), GL_DYNAMIC_DRAW);
        for (int run = 0; run < runs; ++run) {
            // Shares out the quads almost evenly and without gaps: with 7 runs, the first covers 0
            // to 56, the second 57 to 113, and the last ends at 399.
            const int first = Quads * run / runs, end = Quads * (run + 1) / runs;
            glBindTexture(GL_TEXTURE_2D, textures[run % Textures]);
            // The offset is in bytes: six indices of two bytes for each quad before this run.
            glDrawElements(GL_TRIANGLES, 6 * (end - first), GL_UNSIGNED_SHORT,
                           reinterpret_cast<void*>(size_t(12 * first)));
        }
        gpu.present();
        glFinish();
    }
};

const Bench frames("a frame of 300 moving meshes and 400 quads", [](const Compare& compare) {
    World world;
    world.draw(true);
    // Counts one draw call for each mesh. The rest is what the engine needed for the quads, and
    // the bare frame splits them into as many runs.
    const BareCalls bare(world, int(world.scene->numDrawCalls()) - Meshes);
    std::printf("%d draws for the quads\n", bare.runs);
    compare([&] { bare.draw(); }, [&] { world.draw(true); });
});

}  // namespace
