/*
 * Builds a scene from a model file in two passes. parsePrimary() first collects the objects by id
 * and the links between them, so a link may name an object that comes later in the file. toGroup()
 * then follows the links in order, creating nodes on demand and connecting textures to materials
 * and materials to meshes.
 */
#include "engine/model/QXParser.h"

#include "engine/scene/Group.h"

bool QXParser::isParsable(Span bytes) const {
    const size_t magic = QXChunk::MAGIC.size();
    // The size is checked first, so that a short file is refused instead of read beyond its end.
    // The version is little-endian: 100 is stored as the bytes 100 and 0.
    return bytes.size() >= magic + 2 && view(bytes.first(magic)) == QXChunk::MAGIC &&
           (bytes[magic] | bytes[magic + 1] << 8) == QXChunk::VERSION;
}

Ref<AbstractSceneNode> QXParser::read(Span bytes) {
    if (!isParsable(bytes)) throw Error("The file is not a model");
    parsePrimary(QXChunk(bytes.subspan(QXChunk::MAGIC.size() + 2)));
    return toGroup();
}

void QXParser::parsePrimary(QXChunk chunk) {
    if (chunk.identifier() != QXChunk::PRIMARY) return;
    // All kinds of objects share one range of ids; a later object replaces an earlier one with the
    // same id.
    const auto keep = [this](Ref<QXObjectParser> object) { _objects[object->uniqueID] = std::move(object); };
    while (chunk.bytesAvailable()) {
        QXChunk inner = chunk.readChunk();
        switch (inner.identifier()) {
            case QXChunk::NODE:
                keep(make<QXNodeParser>(inner));
                break;
            case QXChunk::MESH:
                keep(make<QXMeshParser>(inner));
                break;
            case QXChunk::MARTERIAL:
                keep(make<QXMarterialParser>(inner));
                break;
            case QXChunk::TEXTURE:
                keep(make<QXTextureParser>(inner));
                break;
            case QXChunk::HIERARCHY:
                // A link takes 10 bytes, so 30 bytes hold three. If fewer than 10 are left over,
                // the reads throw.
                while (inner.bytesAvailable()) {
                    const uint32_t child = inner.readU32(), parent = inner.readU32();
                    _links.push_back({child, parent, inner.readU16()});
                }
        }
    }
}

// Some callers drop the result and use this only to check that an object exists and has the right
// type.
template <class T>
T& QXParser::object(uint32_t id) const {
    const auto found = _objects.find(id);
    if (found != _objects.end()) {
        if (T* object = dynamic_cast<T*>(found->second.get())) return *object;
    }
    throw Error("The model refers to an object that is missing or has the wrong type: " + std::to_string(id));
}

// Creates a node at its first use and returns the same one afterwards, so several links can refer
// to it. An unknown id gives null, while the id of a material or texture throws in toScene().
Ref<AbstractSceneNode> QXParser::findSceneNode(uint32_t id) {
    const auto object = _objects.find(id);
    if (object == _objects.end()) return nullptr;
    auto& node = _nodes[id];
    if (!node) node = object->second->toScene(_options.meshOptions);
    return node;
}

// The order of the links matters: a mesh gets only the textures that were linked to its material before it.
Ref<AbstractSceneNode> QXParser::toGroup() {
    auto top = make<Group>();
    for (const Link& link : _links) {
        switch (link.type) {
            case QXChunk::HIERARCHY_NODE:
                linkNode(link, *top);
                break;
            case QXChunk::HIERARCHY_MARTERIAL:
                linkMaterial(link, *top);
                break;
            // Without this case, linkTexture() would load the texture and connect it as
            // "specularMap".
            case QXChunk::HIERARCHY_SPECULAR:
                break;
            default:
                linkTexture(link);
        }
    }
    // Nodes are otherwise created only by links, so a file without any would give an empty scene.
    if (_links.empty()) {
        for (const auto& [id, object] : _objects) {
            if (dynamic_cast<QXMeshParser*>(object.get())) findSceneNode(id);
        }
    }
    // Also brings in the nodes that were created for a material link or as a parent.
    for (const auto& [id, node] : _nodes) top->addChild(node);
    if (top->numChildren() != 1) return top;
    // A lone node is returned without the group around it, and is detached first so that it can
    // get another parent.
    const auto only = top->getChildAt(0);
    top->removeChildAt(0);
    return only;
}

// Creates the child and the parent of a link, but doesn't nest them: all nodes end up directly in `top`.
void QXParser::linkNode(const Link& link, Group& top) {
    const auto node = findSceneNode(link.child);
    if (!node) throw Error("The model refers to a missing node: " + std::to_string(link.child));
    if (link.parent == 0) {
        top.addChild(node);
    } else {
        object<QXNodeParser>(link.parent);
        findSceneNode(link.parent);
    }
}

void QXParser::linkMaterial(const Link& link, Group& top) {
    const auto& material = object<QXMarterialParser>(link.parent);
    if (const auto node = findSceneNode(link.child)) {
        // Makes the cast below valid: a link from a plain node to a material throws here.
        object<QXMeshParser>(link.child);
        material.connectMesh(static_cast<Mesh*>(node.get()));
        return;
    }
    // The mesh is in a separate file.
    ParserOptions options = _options;
    // Changes a copy of the options, so that these properties don't reach the meshes of this file.
    // The other file is named after the mesh: id 12 loads "12.QXE" from `basePath`.
    options.meshOptions.meshPropertics.setProperties(material.connectMesh(nullptr));
    top.load(basePath + std::to_string(link.child) + ".QXE", options);
}

void QXParser::linkTexture(const Link& link) {
    if (link.type < QXChunk::HIERARCHY_EMISSIVE || link.type > QXChunk::HIERARCHY_VECTOR_DISPLACEMENT_COLOR)
        return;
    const auto& texture = object<QXTextureParser>(link.child);
    // One loader per texture id, however many links use it. connectMesh() compares loaders to
    // recognize that two properties use the same picture.
    auto& loader = _textures[link.child];
    if (!loader) loader = _options.loadDependency(texturePath(texture.name), true);
    if (loader) object<QXMarterialParser>(link.parent).connectTexture(link.type, loader);
}

// Returns where the client has a texture. `exported` is its path on the artist's computer.
std::string QXParser::texturePath(const std::string& exported) const {
    size_t slash = exported.rfind('\\');
    if (slash == std::string::npos) slash = exported.rfind('/');
    const std::string file = exported.substr(slash + 1);  // the whole path if it has no slash
    if (exported.find("\\texture\\scene\\common\\") != std::string::npos)
        return "assets/texture/scene/common/" + file;
    // With the base path "assets/model/tank/", a texture "C:\art\body.png" becomes
    // "assets/texture/tank/body.png".
    std::string folder = basePath;
    const std::string_view model = "/model/";
    if (const size_t at = folder.find(model); at != std::string::npos)
        folder.replace(at, model.size(), "/texture/");
    return folder + file;
}
