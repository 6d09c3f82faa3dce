/*
 * Turns the chunks of a model into parser objects, and those into parts of a scene. The
 * constructors read the chunks, and the mesh data is checked there; toScene() later builds a group
 * or a mesh from what they kept. Materials collect texture loaders in connectTexture() and hand
 * them to a mesh in connectMesh(), so textures must be connected first.
 */
#include "engine/model/QXObjectParser.h"

#include <cstring>

#include "engine/render/Geometry.h"
#include "engine/scene/Group.h"

Ref<AbstractSceneNode> QXObjectParser::toScene(ParserMeshOptions&) {
    throw Error("must implemented in subclass!");
}

QXNodeParser::QXNodeParser(QXChunk& chunk) : QXObjectParser(chunk) {
    while (chunk.bytesAvailable()) {
        QXChunk inner = chunk.readChunk();
        // Other chunks can be skipped like this because readChunk() has already moved past them.
        // Without a transform chunk the identity stays.
        if (inner.identifier() != QXChunk::NODE_TRANSFORM) continue;
        _transform = inner.readTransform();
        inner.end();
    }
}

Ref<AbstractSceneNode> QXNodeParser::toScene(ParserMeshOptions&) {
    auto group = make<Group>();
    group->name = name;
    group->transform = _transform;
    return group;
}

QXMeshParser::QXMeshParser(QXChunk& chunk) : QXObjectParser(chunk) {
    while (chunk.bytesAvailable()) {
        QXChunk inner = chunk.readChunk();
        switch (inner.identifier()) {
            case QXChunk::MESH:
                throw Error("A mesh of the model contains another mesh");
            case QXChunk::MESH_VERTEX_FORMAT:
                // The format must come before the vertices, because parseVertices() computes their
                // size in bytes from it.
                parseVertexFormat(inner);
                break;
            case QXChunk::MESH_VERTICES:
                parseVertices(inner);
                break;
            case QXChunk::MESH_INDICES:
                // The count is in triangles, each with three 16-bit indices: 12 triangles take 72
                // bytes.
                _indices = inner.readBytes(inner.readU16() * size_t(6));
                break;
            case QXChunk::MESH_BOUNDING_BOX:
                _box.minimum = inner.readVector();
                _box.maximum = inner.readVector();
                break;
            case QXChunk::MESH_TRIANGLE_CULLING:
                _triangleCulling = inner.readU16();
                break;
            case QXChunk::MESH_TRANSFORM:
                if (const mat4 matrix = inner.readTransform(); matrix != mat4(1)) _transform = matrix;
                break;
            default:
                // Goes on with the loop and so bypasses end(), which would throw for the unread
                // content of an unknown chunk.
                continue;
        }
        inner.end();
    }
    checkIndices();
}

void QXMeshParser::parseVertexFormat(QXChunk& chunk) {
    // Keep this in the order of the bits, which is the order of the components within a stored
    // vertex.
    static const std::pair<uint16_t, const VertexComponent*> components[] = {
        {QXVertexComponentType::POSITION, &VertexComponent::XYZ},
        {QXVertexComponentType::COLOR, &VertexComponent::RGBA},
        {QXVertexComponentType::NORMAL, &VertexComponent::NORMAL},
        {QXVertexComponentType::TANGENT, &VertexComponent::TANGENT},
        {QXVertexComponentType::UV, &VertexComponent::UV},
        {QXVertexComponentType::ST, &VertexComponent::ST},
    };
    const uint16_t mask = chunk.readU16(), words = chunk.readU16();
    // The highest known bit is 64, so a mask of 128 or more contains an unknown component.
    if (mask >= 2 * QXVertexComponentType::ST) throw Error("unknow vertex component error!");
    _format = {};
    for (const auto& [bit, component] : components) {
        if (mask & bit) _format.addComponent(*component);
    }
    // `words` is the file's own count of floats per vertex. A mismatch would shift every vertex
    // after the first.
    if (_format.numFloats() != words) throw Error("vertex format error!");
}

void QXMeshParser::parseVertices(QXChunk& chunk) {
    _vertices = chunk.readBytes(chunk.readU16() * size_t(_format.numBytesPerVertex()));
}

// Throws an Error if an index refers to no vertex. The GPU doesn't check this and would read any memory.
void QXMeshParser::checkIndices() const {
    // The spans have no data until their chunks are read, so this detects absent chunks. It also
    // keeps the division below from dividing by zero.
    if (!_format.numFloats() || !_vertices.data() || !_indices.data())
        throw Error("A mesh of the model has no vertices or no triangles");
    const size_t count = _vertices.size() / _format.numBytesPerVertex();
    for (size_t i = 0; i < _indices.size(); i += 2) {
        uint16_t index;
        // Copied bytewise, since the file's bytes needn't be aligned for 16-bit access. With 100
        // vertices, 99 is the highest index accepted.
        std::memcpy(&index, &_indices[i], 2);
        if (index >= count) throw Error("A triangle of the model refers to a missing vertex");
    }
}

Ref<AbstractSceneNode> QXMeshParser::toScene(ParserMeshOptions& options) {
    const bool normals = options.meshComputeNormals && !_format.hasComponent(VertexComponent::NORMAL);
    const bool tangents = options.meshComputeTangents && !_format.hasComponent(VertexComponent::TANGENT);
    if (normals || tangents) options.vertexStreamUsage = options.indexStreamUsage = StreamUsage::READ_WRITE;

    const auto vertices = make<VertexStream>(options.vertexStreamUsage, _format, _vertices);
    const auto indices = make<IndexStream>(options.indexStreamUsage, _indices);
    const auto geometry =
        make<Geometry>(std::vector{make<VertexStreamList>(std::vector{vertices})}, indices, 0, -1, _box);
    geometry->name = name;
    // Passing `normals` on lets one call handle a mesh that lacks both; computeNormals() is for
    // meshes that need no tangents.
    if (tangents) {
        geometry->computeTangentSpace(normals);
    } else if (normals) {
        geometry->computeNormals();
    }
    // The computation is over, so both streams become STATIC, whatever usage the options asked
    // for.
    if (normals || tangents) {
        vertices->setUsage(StreamUsage::STATIC);
        indices->setUsage(StreamUsage::STATIC);
    }

    // Each mesh gets a material of its own, so the textures that connectMesh() sets later don't
    // reach other meshes. Only the effect is shared.
    const auto material =
        make<Material>(options.effect ? options.effect : Mesh::DEFAULT_MATERIAL()->effect());
    if (_format.hasComponent(VertexComponent::RGBA)) material->setProperty("vertexColors", true);
    if (_triangleCulling == QXChunk::TRIANGLE_CULLING_FONT)
        material->setProperty("triangleCulling", GpuFaces::Front);
    if (_triangleCulling == QXChunk::TRIANGLE_CULLING_NONE)
        material->setProperty("triangleCulling", GpuFaces::None);
    // Comes after the properties from the file, so that the caller's values win.
    material->setProperties(options.meshPropertics);

    auto mesh = make<Mesh>(geometry, material, name);
    for (const auto& controller : options.meshControllers) mesh->addController(controller);
    mesh->transform = _transform;
    return mesh;
}

void QXMarterialParser::connectTexture(uint16_t hierarchyType, Ref<Loader> texture) {
    static const char* const properties[] = {
        "emissiveMap",         "ambientMap",    "diffuseMap",           "specularMap",
        "specularFactorMap",   "shininessMap",  "lightHeightMap",       "lightNormalMap",
        "transparentColorMap", "reflectionMap", "displacementColorMap", "vectorDisplacementColorMap"};
    // The table must follow the order of HierarchyType from HIERARCHY_EMISSIVE on:
    // HIERARCHY_DIFFUSE is 6, minus 4 gives place 2, "diffuseMap". A type below 4 wraps to a huge
    // number, so the single comparison below rejects types on both sides.
    const size_t place = hierarchyType - QXChunk::HIERARCHY_EMISSIVE;
    if (place < std::size(properties)) _textures[properties[place]] = std::move(texture);
}

PropertySet QXMarterialParser::connectMesh(Mesh* mesh) const {
    PropertySet set;
    const auto transparent = _textures.find("transparentColorMap"), diffuse = _textures.find("diffuseMap");
    // Set outside the loop, because blending is needed even when the loop skips the transparency
    // texture.
    if (transparent != _textures.end()) set.setProperty("blending", GpuBlending::Alpha);
    for (const auto& [property, loader] : _textures) {
        // Skips a transparency texture that is the same picture as the diffuse texture, whose alpha channel
        // already contains the transparency.
        if (property == "transparentColorMap" && diffuse != _textures.end() && diffuse->second == loader)
            continue;
        set.setProperty(property, loader->textureResource());
    }
    if (mesh) mesh->material()->setProperties(set);
    return set;
}
