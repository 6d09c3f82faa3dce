#pragma once
#include <vector>

#include "engine/model/QXChunk.h"

struct Texture;

// What goes into a ".QXM" model. Here, too, x is to the right, y up and z forward.
struct ModelFile {
    struct Vertex {
        vec3 position, normal;
        vec2 uv, st;  // st is for light maps and decals
    };
    struct Mesh {
        std::string name;
        std::vector<Vertex> vertices;
        std::vector<uint16_t> indices;  // three a triangle, counter-clockwise as one sees it
        int material = 0;
        QXChunk::TriangleCulling culling = QXChunk::TRIANGLE_CULLING_BACK;
        mat4 transform{1};
        std::vector<vec4> colors;  // of the corners, which a texture then shades by its place `st`
        // Its faces turn to whoever looks: a normal is how far to the right and up of its place a corner is
        // seen.
        bool turnsToEye = false;

        // The same colours without having to read a texture for each pixel, if it goes evenly from corner to
        // corner.
        void takeColors(const Texture& texture);
        // With the corners of each edge shorter than this drawn together. It still fits the same textures.
        Mesh simplified(float shortest) const;
    };
    struct Material {
        std::string name;
        std::vector<std::pair<QXChunk::HierarchyType, std::string>> textures;  // by file name
    };
    std::vector<Mesh> meshes;
    std::vector<Material> materials;

    Bytes write() const;
};

// Puts chunks together, for tests of damaged ones also by hand.
class ChunkWriter {
public:
    template <class T>
    ChunkWriter& add(const T& value) {
        static_assert(std::is_trivially_copyable_v<T> && !std::is_array_v<T>);
        const auto* bytes = reinterpret_cast<const uint8_t*>(&value);
        data.insert(data.end(), bytes, bytes + sizeof value);
        return *this;
    }
    ChunkWriter& text(std::string_view text);  // with its length in front
    ChunkWriter& bytes(Span bytes);
    ChunkWriter& chunk(uint16_t identifier, const ChunkWriter& content);
    Bytes file() const;  // with all this in its outermost chunk

    Bytes data;
};
