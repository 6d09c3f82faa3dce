/*
 * Measures what the GpuContext layer adds to bare OpenGL. It builds 300 small meshes, draws them
 * once through the layer, then redraws them one by one to read back the vertex array and texture
 * that OpenGL has bound for each. The baseline replays those ids with direct calls, while the
 * measured side sets the full state before every draw. Both sides share one context and end with
 * glFinish(), so the time includes the driver's work and not merely the queuing of it.
 */
#include <GLES3/gl3.h>

#include <cstdlib>

#include "bench/Bench.h"
#include "runtime/gpu/GlDevice.h"
#include "runtime/gpu/Gpu.h"
#include "runtime/system/Window.h"

namespace {

// Registers has to match the 24 written into the vertex shader twice: as the size of vc and as the
// end of its loop.
constexpr int Draws = 300, Registers = 24;
// Adding up all 24 registers means that the shader reads each of them. Just the x of register 0
// differs from zero, so the sum shifts a triangle to the right by i / 300.
constexpr const char* Vertex = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
uniform vec4 vc[24];
out vec2 at;
void main() {
    vec4 sum = vec4(0.);
    for (int i = 0; i < 24; ++i) sum += vc[i];
    gl_Position = vec4(position.xy + sum.xy, .5, 1.);
    at = uv;
})";
constexpr const char* Pixel =
    "uniform sampler2D t0; in vec2 at; out vec4 color; void main() { color = texture(t0, at); }";

// Small triangles, each with its own buffers and constants; ten in a row share a texture.
const Bench draws("300 draws, each with its full state", [](const Compare& compare) {
    // The last argument, 0, keeps a driver that the environment already names. It has to be set
    // before the window is made.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Window window("bench", 64, 64);
    GpuContext gpu(std::make_unique<GlDevice>(window.context()));
    gpu.configureBackBuffer(64, 64, 0);

    struct Mesh {
        Ref<GpuBuffer> vertices, indices;
        Ref<GpuTexture> texture;
        std::array<float, 4 * Registers> constants{};
    };
    std::vector<Mesh> meshes(Draws);
    for (int i = 0; i < Draws; ++i) {
        Mesh& mesh = meshes[i];
        mesh.vertices = gpu.createVertexBuffer(5);
        // Three vertices of five floats: a position of three, then a uv of two. The calls of
        // setVertexBufferAt() below use the same layout, with offsets 0 and 3.
        gpu.upload(*mesh.vertices, std::array<float, 15>{0, 0, 0, 0, 0, 0, .05f, 0, 0, 1, .05f, 0, 0, 1, 1});
        mesh.indices = gpu.createIndexBuffer();
        gpu.upload(*mesh.indices, std::array<uint16_t, 3>{0, 1, 2});
        // Mesh 0 creates a texture and 1 to 9 take it over from the mesh before; mesh 10 creates
        // the next. That makes 30 textures for 300 draws.
        mesh.texture = i % 10 ? meshes[i - 1].texture : gpu.createTexture(4, 4);
        mesh.constants[0] = static_cast<float>(i) / Draws;
    }
    const auto program = gpu.createProgram(Vertex, Pixel);

    const auto ours = [&] {
        gpu.clear();
        for (const Mesh& mesh : meshes) {
            gpu.setRenderToBackBuffer();
            gpu.setScissor({});
            gpu.setDepthTest(true, GpuCompare::LessOrEqual);
            gpu.setBlending(GpuBlending::Normal);
            gpu.setCulling(GpuFaces::None);
            gpu.setColorMask(15);
            gpu.setStencil({});
            gpu.setProgram(program);
            gpu.setConstants(GpuContext::Vertex, 0, mesh.constants);
            gpu.setTextureAt(0, mesh.texture);
            gpu.setSamplerAt(0, {});
            for (int slot = 1; slot < GpuState::Slots; ++slot) gpu.setTextureAt(slot, nullptr);
            gpu.setVertexBufferAt(0, mesh.vertices, 0, 3);
            gpu.setVertexBufferAt(1, mesh.vertices, 3, 2);
            for (int slot = 2; slot < GpuState::Slots; ++slot) gpu.setVertexBufferAt(slot, nullptr);
            gpu.drawTriangles(mesh.indices);
        }
        glFinish();
    };

    // Draws our frame once and reads the ids of its OpenGL objects, so that the baseline can make the same
    // calls.
    ours();
    GLint bound = 0;
    glGetIntegerv(GL_CURRENT_PROGRAM, &bound);
    // The location of the array's first element, from which glUniform4fv() fills all 24 registers.
    const GLint constants = glGetUniformLocation(bound, "vc");
    std::vector<std::array<GLint, 2>> names;  // OpenGL's ids of each mesh's vertex array and texture
    for (const Mesh& mesh : meshes) {
        // The rest of the state is still set from the frame above. The draw comes before the
        // queries, so that they see what this mesh has bound.
        gpu.setTextureAt(0, mesh.texture);
        gpu.setVertexBufferAt(0, mesh.vertices, 0, 3);
        gpu.setVertexBufferAt(1, mesh.vertices, 3, 2);
        gpu.drawTriangles(mesh.indices);
        auto& [array, texture] = names.emplace_back();
        glGetIntegerv(GL_VERTEX_ARRAY_BINDING, &array);
        // The texture query answers for the active unit, so unit 0 has to be chosen first.
        glActiveTexture(GL_TEXTURE0);
        glGetIntegerv(GL_TEXTURE_BINDING_2D, &texture);
    }
    const auto baseline = [&] {
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
        for (int i = 0; i < Draws; ++i) {
            const auto [array, texture] = names[i];
            // Ten meshes in a row share a texture, so the baseline gets by with 30 binds.
            if (i % 10 == 0) glBindTexture(GL_TEXTURE_2D, texture);
            glBindVertexArray(array);
            glUniform4fv(constants, Registers, meshes[i].constants.data());
            // The index buffer belongs to the vertex array's state, so the null pointer means
            // offset 0 in that buffer.
            glDrawElements(GL_TRIANGLES, 3, GL_UNSIGNED_SHORT, nullptr);
        }
        glFinish();
    };
    compare(baseline, [&] {
        gpu.invalidate();  // the baseline has changed the state of the same context
        ours();
    });
});

}  // namespace
