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

// A mesh. Its vertices and indices stay in the file's bytes until toScene() creates the mesh.
class QXMeshParser : public QXObjectParser {
public:
    explicit QXMeshParser(QXChunk& chunk);
    // If normals or tangents must be computed, sets the stream usages in `options` to READ_WRITE. This also
    // affects all later meshes.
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

// `name` is the path that the texture had on the artist's computer.
class QXTextureParser : public QXObjectParser {
public:
    using QXObjectParser::QXObjectParser;
};
