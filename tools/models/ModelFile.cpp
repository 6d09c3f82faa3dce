/*
 * Turns a model into the bytes of a file made of nested chunks, and can thin out meshes
 * beforehand. A chunk states its size before its content, so content is finished in a writer of
 * its own and then copied into the enclosing one. Objects draw their ids from one counter, while
 * the links between them gather in a second writer that is added last. Whether a mesh has colours
 * decides its vertex format, so they must be set before writing.
 */
#include "ModelFile.h"

#include <algorithm>
#include <array>
#include <map>

#include "ModelRenderer.h"
#include "runtime/base/Error.h"

ChunkWriter& ChunkWriter::text(std::string_view text) { return add(uint16_t(text.size())).bytes(span(text)); }

ChunkWriter& ChunkWriter::bytes(Span bytes) {
    data.insert(data.end(), bytes.begin(), bytes.end());
    return *this;
}

ChunkWriter& ChunkWriter::chunk(uint16_t identifier, const ChunkWriter& content) {
    // The size counts the header too, so a chunk without content has the size `HEADER`, not 0.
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
    const bool colored = !mesh.colors.empty();
    // A coloured mesh does without normals, unless they hold the corner offsets of faces that turn
    // to the camera.
    const bool hasNormal = !colored || mesh.turnsToEye;
    const uint16_t components =
        Type::POSITION | Type::UV | (colored ? Type::COLOR : Type::ST) | (hasNormal ? Type::NORMAL : 0);
    // Must match what the loop below adds per vertex: 10 floats if textured, 9 if coloured, 12 if
    // coloured and turning to the camera. The only coordinates of a coloured mesh are `st`,
    // declared as UV.
    const size_t floats = 3 + 2 + (colored ? 4 : 2) + (hasNormal ? 3 : 0);
    const size_t triangles = mesh.indices.size() / 3;
    if (mesh.vertices.size() > 0xFFFF || triangles > 0xFFFF)
        throw Error(mesh.name + " is too big for one mesh");

    ChunkWriter vertices, indices;
    vertices.add(uint16_t(mesh.vertices.size()));
    vec3 low(INFINITY), high(-INFINITY);
    for (size_t i = 0; i < mesh.vertices.size(); ++i) {
        const ModelFile::Vertex& vertex = mesh.vertices[i];
        vertices.add(vertex.position);
        if (colored) vertices.add(mesh.colors.at(i));
        if (hasNormal) vertices.add(vertex.normal);
        if (!colored) vertices.add(vertex.uv);
        vertices.add(vertex.st);
        // The offset turns with the camera, so the box grows by its length on every side: by 5 for
        // (3, 4, 0).
        const float off = mesh.turnsToEye ? glm::length(vertex.normal) : 0;
        low = glm::min(low, vertex.position - off);
        high = glm::max(high, vertex.position + off);
    }
    indices.add(uint16_t(triangles));
    for (const uint16_t index : mesh.indices) indices.add(index);

    ChunkWriter chunk;
    chunk.add(id).text(mesh.name);
    chunk.chunk(QXChunk::MESH_VERTEX_FORMAT, ChunkWriter().add(components).add(uint16_t(floats)));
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
    // Links the textures to the materials first. When a mesh is linked to a material later, it gets only the
    // textures that the material already has.
    std::vector<uint32_t> ids;
    std::map<std::string, uint32_t> textures;
    for (const Material& material : materials) {
        ids.push_back(++last);
        objects.chunk(QXChunk::MARTERIAL, ChunkWriter().add(last).text(material.name));
        for (const auto& [type, name] : material.textures) {
            // A new name yields 0 here, which is no object's id. Materials that name the same file
            // share one texture object.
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

void ModelFile::Mesh::takeColors(const Texture& texture) {
    colors.clear();
    for (const Vertex& vertex : vertices) colors.push_back(sample(texture, vertex.uv));
}

// Merges vertices into clusters along the edges, shortest first. The limit applies to the diagonal
// of a cluster's box, so a chain of short edges can't shrink to one point: with `shortest` 1.5 and
// vertices at 0, 1 and 2 on a line, the first two merge, but the third would make the box 2 long
// and stays out.
ModelFile::Mesh ModelFile::Mesh::simplified(float shortest) const {
    struct Cluster {
        vec3 low, high;
        size_t into;  // index of the cluster that it has joined, or its own index
    };
    std::vector<Cluster> clusters;
    std::vector<size_t> first;  // cluster of each vertex; vertices at the same place share one
    std::map<std::array<float, 3>, size_t> places;
    for (const Vertex& vertex : vertices) {
        const vec3& at = vertex.position;
        const auto [place, fresh] = places.try_emplace({at.x, at.y, at.z}, clusters.size());
        if (fresh) clusters.push_back({at, at, clusters.size()});
        first.push_back(place->second);
    }
    const auto clusterOf = [&](uint16_t vertex) -> Cluster& {
        size_t i = first[vertex];
        while (clusters[i].into != i) i = clusters[i].into;
        return clusters[i];
    };
    std::vector<std::tuple<float, uint16_t, uint16_t>> edges;
    for (size_t i = 0; i < indices.size(); ++i) {
        // Pairs each corner with the next one in its triangle: index 5 goes with 5 - 2 + 0 = 3.
        const uint16_t a = indices[i], b = indices[i - i % 3 + (i + 1) % 3];
        edges.emplace_back(glm::distance(vertices[a].position, vertices[b].position), a, b);
    }
    std::ranges::sort(edges);
    for (const auto& [length, from, to] : edges) {
        Cluster &a = clusterOf(from), &b = clusterOf(to);
        const vec3 low = glm::min(a.low, b.low), high = glm::max(a.high, b.high);
        if (glm::distance(low, high) > shortest) continue;
        // Both are roots, so `a.into` is its own index. If they are the same cluster already,
        // nothing changes.
        a = {low, high, a.into};
        b.into = a.into;
    }

    // Colours and `turnsToEye` aren't carried over, so `takeColors` has to be called on the
    // result.
    Mesh simple{name, {}, {}, material, culling, transform};
    std::map<uint16_t, uint16_t> moved;
    for (size_t i = 0; i < indices.size(); i += 3) {
        const Cluster *a = &clusterOf(indices[i]), *b = &clusterOf(indices[i + 1]),
                      *c = &clusterOf(indices[i + 2]);
        if (a == b || b == c || c == a) continue;
        for (const uint16_t corner : {indices[i], indices[i + 1], indices[i + 2]}) {
            // Keyed by vertex, not by cluster: corners that meet in one place keep their own
            // normals and texture coordinates.
            const auto [index, fresh] = moved.try_emplace(corner, simple.vertices.size());
            const Cluster& cluster = clusterOf(corner);
            if (fresh)
                simple.vertices.emplace_back(vertices[corner]).position = (cluster.low + cluster.high) / 2.f;
            simple.indices.push_back(index->second);
        }
    }
    return simple;
}
