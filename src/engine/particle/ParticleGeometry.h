#pragma once
#include "engine/render/Geometry.h"

// The quads of one emitter, rewritten in each frame.
class ParticleGeometry : public Geometry {
public:
    struct Corner {
        vec3 position;
        vec4 color;
        vec2 uv;
    };
    using Quad = std::array<Corner, 4>;  // top left, top right, bottom left, bottom right
    static const VertexFormat PARTICLE_FORMAT;

    ParticleGeometry();
    // `write` gets memory for `most` quads and returns how many it has written. Only these are drawn.
    template <class Write>
    void uploadVertexs(size_t most, const Write& write) {
        VertexStream& stream = *getVertexStream()->getVertexStream();
        std::vector<float>& data = stream.lock();
        constexpr size_t Floats = sizeof(Quad) / sizeof(float);
        data.resize(most * Floats);
        const size_t quads = write(reinterpret_cast<Quad*>(data.data()));
        data.resize(quads * Floats);
        stream.unlock(true, false);
        draw(quads);
    }

private:
    void draw(size_t quads);
};
