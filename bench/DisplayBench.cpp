/*
 * Times a frame of 1,000 nodes, each with a cached picture of its own, against bare OpenGL. Both
 * sides take their positions from placeOf and so cover the same places. The window must exist
 * before the bare quads, because their constructor already makes OpenGL calls. Each side ends with
 * glFinish, so that its time includes the drawing and no work is left for the other side's turn.
 */
#include <GLES3/gl3.h>
#include <cairo.h>

#include <array>
#include <cstdlib>
#include <vector>

#include "bench/Bench.h"
#include "runtime/display/Display.h"
#include "runtime/display/Painter.h"
#include "runtime/display/ScreenPainter.h"
#include "runtime/system/Window.h"

namespace {

// Window and items are small, so that filling pixels takes little of the measured time.
constexpr int Count = 1000, Width = 128, Height = 80;
constexpr double ItemWidth = 6, ItemHeight = 2;

// Fills 50 rows of 20 items. The last one, 999, lands at x = 19 * 6 + 3 = 117 and y = 49 * 1.5 + 2
// = 75.5, so it ends at 123 x 77.5, inside the window. Rows are 1.5 apart but items are 2 high, so
// neighbouring rows overlap.
glm::dvec2 placeOf(int i) { return {i % 20 * 6.0 + 3, i / 20 * 1.5 + 2}; }

struct Line : Node {
    // Belongs to the node, so 1,000 nodes mean 1,000 cached pictures, though all look alike.
    CachedDrawing picture;
    Box contentBox() const override { return {0, 0, ItemWidth, ItemHeight}; }
    void draw(Painter& painter) override {
        painter.cachedDrawing(picture, contentBox(), [](cairo_t* canvas) {
            cairo_rectangle(canvas, 1, 0, 4, 2);
            cairo_fill(canvas);
        });
    }
};

// Baseline: as many quads of the same size, from one texture, written into one buffer and drawn with one
// call.
struct BareQuads {
    GLuint program = glCreateProgram(), buffer = 0, array = 0, texture = 0;

    BareQuads() {
        const char* texts[]{R"(#version 300 es
            layout(location = 0) in vec4 corner;
            out vec2 at;
            void main() { gl_Position = vec4(corner.xy, 0.0, 1.0); at = corner.zw; })",
                            R"(#version 300 es
            precision highp float;
            in vec2 at;
            uniform sampler2D picture;
            out vec4 colour;
            void main() { colour = texture(picture, at); })"};
        for (const int i : {0, 1}) {
            const GLuint shader = glCreateShader(i ? GL_FRAGMENT_SHADER : GL_VERTEX_SHADER);
            glShaderSource(shader, 1, &texts[i], nullptr);
            glCompileShader(shader);
            glAttachShader(program, shader);
        }
        glLinkProgram(program);
        glGenBuffers(1, &buffer);
        glGenVertexArrays(1, &array);
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        glEnableVertexAttribArray(0);
        glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, 0, nullptr);
        glGenTextures(1, &texture);
        glBindTexture(GL_TEXTURE_2D, texture);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, 2048, 2048);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    }

    void draw() {
        std::vector<std::array<float, 4>> corners;
        for (int i = 0; i < Count; ++i) {
            const glm::dvec2 at = placeOf(i);
            // Two triangles without an index buffer, hence six corners for a quad. Item 35 sits in
            // column 1, row 1 of the texture, so its first corner gets u = 6 / 2048 and v = 2 /
            // 2048. The y of the place is flipped, since the window counts downwards and OpenGL
            // upwards.
            for (const auto& [x, y] : {std::pair{0, 0}, {1, 0}, {0, 1}, {0, 1}, {1, 0}, {1, 1}}) {
                corners.push_back({float((at.x + x * ItemWidth) / Width * 2 - 1),
                                   float(1 - (at.y + y * ItemHeight) / Height * 2),
                                   float((i % 34 + x) * ItemWidth / 2048),
                                   float((i / 34 + y) * ItemHeight / 2048)});
            }
        }
        glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glUseProgram(program);
        glBindVertexArray(array);
        glBindTexture(GL_TEXTURE_2D, texture);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof corners[0]), corners.data(),
                     GL_STREAM_DRAW);
        glDrawArrays(GL_TRIANGLES, 0, GLsizei(corners.size()));
    }
};

const Bench nodes("1,000 cached 2D nodes", [](const Compare& compare) {
    // The 0 keeps a driver that is already set in the environment. SDL reads the variable when its
    // video system starts, so this must come before the window.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Window window("bench", Width, Height);
    ScreenPainter painter(window);
    const auto root = make<NodeGroup>();
    for (int i = 0; i < Count; ++i) {
        auto line = make<Line>();
        line->x = placeOf(i).x;
        line->y = placeOf(i).y;
        root->add(line);
    }
    BareQuads quads;
    compare(
        [&] {
            quads.draw();
            glFinish();
        },
        [&] {
            painter.draw(*root);
            glFinish();
        });
});

}  // namespace
