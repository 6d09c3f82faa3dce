#pragma once
#include <map>

#include "engine/model/QXChunk.h"
#include "engine/resource/ParserOptions.h"
#include "engine/scene/Mesh.h"

// An object of a model file. The hierarchy refers to it by its id.
class QXObjectParser {
public:
    explicit QXObjectParser(QXChunk& chunk) : uniqueID(chunk.readU32()), name(chunk.readString()) {}
    virtual ~QXObjectParser() = default;

    const uint32_t uniqueID;
    const std::string name;
    // Throws an Error if the object isn't a node.
    virtual Ref<AbstractSceneNode> toScene(ParserMeshOptions& options);
};

class QXNodeParser : public QXObjectParser {
public:
    explicit QXNodeParser(QXChunk& chunk);
    Ref<AbstractSceneNode> toScene(ParserMeshOptions& options) override;

private:
    mat4 _transform{1};
};

// Refers to the vertices and indices in the file's bytes until the mesh is created.
class QXMeshParser : public QXObjectParser {
public:
    explicit QXMeshParser(QXChunk& chunk);
    // If normals or tangents must be computed, this also makes the streams of all later meshes readable.
    Ref<AbstractSceneNode> toScene(ParserMeshOptions& options) override;

private:
    void parseVertexFormat(QXChunk& chunk);
    void parseVertices(QXChunk& chunk);
    void checkIndices() const;

    VertexFormat _format;
    Span _vertices, _indices;
    BoundingBox _box;
    uint16_t _triangleCulling = QXChunk::TRIANGLE_CULLING_BACK;
    mat4 _transform{1};
};

// A material: the textures that the hierarchy has linked to it.
class QXMarterialParser : public QXObjectParser {
public:
    using QXObjectParser::QXObjectParser;
    void connectTexture(uint16_t hierarchyType, Ref<Loader> texture);
    // Returns the textures linked so far as properties, and also sets them on `mesh` unless it is null.
    PropertySet connectMesh(Mesh* mesh) const;

private:
    std::map<std::string, Ref<Loader>> _textures;  // by the name of the material's property
};

// `name` is the path from which the texture was exported.
class QXTextureParser : public QXObjectParser {
public:
    using QXObjectParser::QXObjectParser;
};
