#pragma once
#include "engine/render/Sprite2DShader.h"
#include "runtime/display/Node.h"
#include "runtime/gpu/Gpu.h"

class Sprite2D;

// Draws all quads of a scene's user interface out of one buffer that is written anew each frame. Quads of
// equal texture go in one draw, unless one between them lies over or under it.
class SpriteBatch {
public:
    void add(Sprite2D& sprite);
    void remove(const Sprite2D& sprite);

    struct Run {
        double key;  // the layer, as for the passes of meshes
        TextureResource* texture;
        GpuBlending blending;
        uint8_t wrap;
        int first = 0, count = 0;  // quads
        int last = -1;             // the sprite that came last
        Box area;                  // of all its quads
    };
    // What there is to draw this frame, from the lowest layer up.
    const std::vector<Run>& prepare(GpuContext& gpu);
    int draw(GpuContext& gpu, const Run& run);  // the triangles drawn

private:
    struct Entry {
        Sprite2D* sprite;
        uint64_t joined, seen = 0;
        double key = 0;
        TextureResource* texture = nullptr;
        GpuBlending blending = GpuBlending::Premultiplied;
        uint8_t wrap = 0;
        int run = -1, before = -1;  // this frame's, and the one before it there
        Box area;
    };
    void read(Entry& entry);
    bool shows(Entry& entry) const;
    int runFor(const Entry& entry) const;
    static void write(const Sprite2D& sprite, Sprite2DShader::Vertex* corners);
    void upload(GpuContext& gpu, int quads);

    Sprite2DShader _shader;
    const ShaderProgram& _program = _shader.fork({}, {}).program;
    std::vector<Entry> _entries;  // by key, then as they joined
    bool _sorted = true;
    uint64_t _joined = 0;
    std::vector<Run> _runs;
    std::vector<Sprite2DShader::Vertex> _corners;
    Ref<GpuBuffer> _vertices, _indices;
    uint32_t _context = 0;
};
