#include "ModelFile.h"

#include <map>

#include "runtime/base/Error.h"

ChunkWriter& ChunkWriter::text(std::string_view text) { return add(uint16_t(text.size())).bytes(span(text)); }

ChunkWriter& ChunkWriter::bytes(Span bytes) {
    data.insert(data.end(), bytes.begin(), bytes.end());
    return *this;
}

ChunkWriter& ChunkWriter::chunk(uint16_t identifier, const ChunkWriter& content) {
    add(identifier).add(uint32_t(QXChunk::HEADER + content.data.size()));
    return bytes(content.data);
}

Bytes ChunkWriter::file() const {
    return ChunkWriter()
        .bytes(span(QXChunk::MAGIC))
        .add(QXChunk::VERSION)
        .chunk(QXChunk::PRIMARY, *this)
        .data;
}

static ChunkWriter meshChunk(uint32_t id, const ModelFile::Mesh& mesh) {
    using Type = QXVertexComponentType;
    constexpr uint16_t components = Type::POSITION | Type::NORMAL | Type::UV | Type::ST;
    const size_t triangles = mesh.indices.size() / 3;
    if (mesh.vertices.size() > 0xFFFF || triangles > 0xFFFF)
        throw Error(mesh.name + " is too big for one mesh");

    ChunkWriter vertices, indices;
    vertices.add(uint16_t(mesh.vertices.size()));
    vec3 low(INFINITY), high(-INFINITY);
    for (const auto& vertex : mesh.vertices) {
        vertices.add(vertex);
        low = glm::min(low, vertex.position);
        high = glm::max(high, vertex.position);
    }
    indices.add(uint16_t(triangles));
    for (const uint16_t index : mesh.indices) indices.add(index);

    ChunkWriter chunk;
    chunk.add(id).text(mesh.name);
    chunk.chunk(QXChunk::MESH_VERTEX_FORMAT,
                ChunkWriter().add(components).add(uint16_t(sizeof(ModelFile::Vertex) / 4)));
    chunk.chunk(QXChunk::MESH_VERTICES, vertices);
    chunk.chunk(QXChunk::MESH_INDICES, indices);
    chunk.chunk(QXChunk::MESH_BOUNDING_BOX, ChunkWriter().add(low).add(high));
    chunk.chunk(QXChunk::MESH_TRIANGLE_CULLING, ChunkWriter().add(uint16_t(mesh.culling)));
    chunk.chunk(QXChunk::MESH_TRANSFORM, ChunkWriter().add(mesh.transform));
    return chunk;
}

Bytes ModelFile::write() const {
    ChunkWriter objects, links;
    uint32_t last = 0;
    const auto link = [&](uint32_t child, uint32_t parent, QXChunk::HierarchyType type) {
        links.add(child).add(parent).add(uint16_t(type));
    };
    // Textures first: a mesh gets those that its material has when the two are linked.
    std::vector<uint32_t> ids;
    std::map<std::string, uint32_t> textures;
    for (const Material& material : materials) {
        ids.push_back(++last);
        objects.chunk(QXChunk::MARTERIAL, ChunkWriter().add(last).text(material.name));
        for (const auto& [type, name] : material.textures) {
            auto& texture = textures[name];
            if (!texture) {
                texture = ++last;
                objects.chunk(QXChunk::TEXTURE, ChunkWriter().add(texture).text(name));
            }
            link(texture, ids.back(), type);
        }
    }
    for (const Mesh& mesh : meshes) {
        objects.chunk(QXChunk::MESH, meshChunk(++last, mesh));
        link(last, 0, QXChunk::HIERARCHY_NODE);
        link(last, ids.at(mesh.material), QXChunk::HIERARCHY_MARTERIAL);
    }
    return objects.chunk(QXChunk::HIERARCHY, links).file();
}
