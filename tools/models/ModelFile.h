#pragma once
#include <vector>

#include "engine/model/QXChunk.h"

struct Texture;

// The content of a ".QXM" model. x is to the right, y up and z forward.
struct ModelFile {
    struct Vertex {
        vec3 position, normal;
        vec2 uv, st;  // st is for light maps and decals
    };
    struct Mesh {
        std::string name;
        std::vector<Vertex> vertices;
        std::vector<uint16_t> indices;  // three per triangle, counter-clockwise as seen by the viewer
        int material = 0;
        QXChunk::TriangleCulling culling = QXChunk::TRIANGLE_CULLING_BACK;
        mat4 transform{1};
        std::vector<vec4> colors;  // colours of the vertices, multiplied by the texture at `st`
        // If true, the faces always turn towards the camera. `normal` is then a corner's offset from
        // `position`, to the right and up.
        bool turnsToEye = false;

        // Takes the colours of the vertices from the texture, so that it needn't be read for each pixel.
        // Suits textures that change evenly between the vertices.
        void takeColors(const Texture& texture);
        // Returns the mesh with every edge shorter than `shortest` reduced to a point. The result can use the
        // same textures.
        Mesh simplified(float shortest) const;
    };
    struct Material {
        std::string name;
        std::vector<std::pair<QXChunk::HierarchyType, std::string>> textures;  // types and file names
    };
    std::vector<Mesh> meshes;
    std::vector<Material> materials;

    Bytes write() const;
};

// Puts chunks together. Tests also use it to make damaged files.
class ChunkWriter {
public:
    template <class T>
    ChunkWriter& add(const T& value) {
        static_assert(std::is_trivially_copyable_v<T> && !std::is_array_v<T>);
        const auto* bytes = reinterpret_cast<const uint8_t*>(&value);
        data.insert(data.end(), bytes, bytes + sizeof value);
        return *this;
    }
    ChunkWriter& text(std::string_view text);  // adds the length, then the text
    ChunkWriter& bytes(Span bytes);
    ChunkWriter& chunk(uint16_t identifier, const ChunkWriter& content);
    Bytes file() const;  // returns a file with all this in its outermost chunk

    Bytes data;
};
