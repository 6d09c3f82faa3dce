#pragma once
#include <cstring>

#include "engine/render/Space.h"
#include "runtime/base/Bytes.h"

// A chunk of a model file: an identifier, its length, its own values, then nested chunks. Everything is
// little-endian. Chunks are read from front to back; reading beyond the end of a damaged file throws an
// Error.
class QXChunk {
public:
    static constexpr std::string_view MAGIC = "QXM";
    static constexpr uint16_t VERSION = 100;
    static constexpr size_t HEADER = 6;

    enum Identifier : uint16_t {
        PRIMARY = 22609,  // the file's one outermost chunk
        OPTIONS = 10,
        NODE = 0xA000,
        NODE_TRANSFORM,
        MESH = 0xB000,
        MESH_VERTEX_FORMAT,
        MESH_VERTICES,
        MESH_INDICES,
        MESH_BOUNDING_BOX,
        MESH_TRIANGLE_CULLING,
        MESH_TRANSFORM,
        MARTERIAL = 0xC000,
        TEXTURE = 0xD000,
        LIGHT = 0xE000,
        LIGHT_TRANSFORM,
        HIERARCHY = 0xF000
    };

    // What a hierarchy link connects: a mesh or node to a parent node, a mesh to its material, or a texture
    // to the material that uses it.
    enum HierarchyType : uint16_t {
        HIERARCHY_NODE,
        HIERARCHY_GEOMETRY,
        HIERARCHY_EXTERNAL_GEOMETRY,
        HIERARCHY_MARTERIAL,
        HIERARCHY_EMISSIVE,
        HIERARCHY_AMBIENT,
        HIERARCHY_DIFFUSE,
        HIERARCHY_SPECULAR,
        HIERARCHY_SPECULAR_FACTOR,
        HIERARCHY_SHININESS,
        HIERARCHY_BUMP,
        HIERARCHY_NORMALMAP,
        HIERARCHY_TRANSPARENT_COLOR,
        HIERARCHY_REFLECTION,
        HIERARCHY_DISPLACEMENT_COLOR,
        HIERARCHY_VECTOR_DISPLACEMENT_COLOR,
        HIERARCHY_UNKNOW
    };

    enum TriangleCulling : uint16_t { TRIANGLE_CULLING_BACK, TRIANGLE_CULLING_FONT, TRIANGLE_CULLING_NONE };

    // Reads the header of the chunk at the start of `bytes`.
    explicit QXChunk(Span bytes);

    uint16_t identifier() const { return _identifier; }
    size_t bytesAvailable() const { return _rest.size(); }
    uint16_t readU16() { return read<uint16_t>(); }
    uint32_t readU32() { return read<uint32_t>(); }
    vec3 readVector() { return read<vec3>(); }
    mat4 readTransform();  // the last element is always set to 1, whatever the file says
    std::string readString();
    Span readBytes(size_t size);
    QXChunk readChunk();
    void end() const;  // throws an Error if there are unread bytes

private:
    template <class T>
    T read() {
        T value;
        std::memcpy(&value, readBytes(sizeof value).data(), sizeof value);
        return value;
    }
    uint16_t _identifier;
    Span _rest;
};

// Bit flags for the components of a mesh's vertices. The components are stored in this order.
struct QXVertexComponentType {
    enum : uint16_t { POSITION = 1, COLOR = 2, NORMAL = 4, TANGENT = 8, BINORMAL = 16, UV = 32, ST = 64 };
};
