#pragma once
#include <map>

#include "engine/model/QXChunk.h"
#include "engine/resource/ParserOptions.h"
#include "engine/scene/Mesh.h"

// An object of a model file: it has a number by which the hierarchy calls it, and a name.
class QXObjectParser {
public:
    explicit QXObjectParser(QXChunk& chunk) : uniqueID(chunk.readU32()), name(chunk.readString()) {}
    virtual ~QXObjectParser() = default;

    const uint32_t uniqueID;
    const std::string name;
    virtual Ref<AbstractSceneNode> toScene(ParserMeshOptions& options);  // an Error for what is no node
};

class QXNodeParser : public QXObjectParser {
public:
    explicit QXNodeParser(QXChunk& chunk);
    Ref<AbstractSceneNode> toScene(ParserMeshOptions& options) override;

private:
    mat4 _transform{1};
};

// Its vertices and indices stay in the file's bytes until the mesh is made.
class QXMeshParser : public QXObjectParser {
public:
    explicit QXMeshParser(QXChunk& chunk);
    // Normals that have to be computed make the streams of all further meshes readable, too.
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

// The look of a mesh: the textures that the hierarchy has linked to it.
class QXMarterialParser : public QXObjectParser {
public:
    using QXObjectParser::QXObjectParser;
    void connectTexture(uint16_t hierarchyType, Ref<Loader> texture);
    // Sets what is linked so far on the mesh, if there is one, and tells it.
    PropertySet connectMesh(Mesh* mesh) const;

private:
    std::map<std::string, Ref<Loader>> _textures;  // by the material's property
};

// Its name is the path from which the texture was exported.
class QXTextureParser : public QXObjectParser {
public:
    using QXObjectParser::QXObjectParser;
};
