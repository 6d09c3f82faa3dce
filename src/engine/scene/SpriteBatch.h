#pragma once
#include "engine/render/Sprite2DShader.h"
#include "runtime/display/Node.h"
#include "runtime/gpu/Gpu.h"

class Sprite2D;

// Draws all quads of a scene's user interface from one vertex buffer that is rewritten each frame. Quads with
// the same texture share a draw call, unless the later one overlaps another quad that is drawn between them.
class SpriteBatch {
public:
    void add(Sprite2D& sprite);
    void remove(const Sprite2D& sprite);

    struct Run {
        double key;  // layer and priority, comparable to those of mesh passes
        TextureResource* texture;
        GpuBlending blending;
        uint8_t wrap;
        int first = 0, count = 0;  // the range of its quads
        int last = -1;             // index of the entry added last
        Box area;                  // bounding box of all its quads
    };
    // Returns the runs of this frame, from the lowest layer up. Each of them needs one draw call.
    const std::vector<Run>& prepare(GpuContext& gpu);
    int draw(GpuContext& gpu, const Run& run);  // returns the number of triangles drawn

private:
    struct Entry {
        Sprite2D* sprite;
        uint64_t joined, seen = 0;
        double key = 0;
        TextureResource* texture = nullptr;
        GpuBlending blending = GpuBlending::Premultiplied;
        uint8_t wrap = 0;
        int run = -1, before = -1;  // run in this frame, and the previous entry of the same run
        Box area;
    };
    void read(Entry& entry);
    bool shows(Entry& entry) const;
    int runFor(const Entry& entry) const;
    static void write(const Sprite2D& sprite, Sprite2DShader::Vertex* corners);
    void upload(GpuContext& gpu, int quads);

    Sprite2DShader _shader;
    const ShaderProgram& _program = _shader.fork({}, {}).program;
    std::vector<Entry> _entries;  // sorted by key, then in the order in which they were added
    bool _sorted = true;
    uint64_t _joined = 0;
    std::vector<Run> _runs;
    std::vector<Sprite2DShader::Vertex> _corners;
    Ref<GpuBuffer> _vertices, _indices;
    uint32_t _context = 0;
};
