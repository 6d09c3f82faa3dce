/*
 * Declares a parser that keeps the contents of one model file in maps by id and puts the scene
 * together from them. Parsing fills `_objects` and `_links`; `_nodes` and `_textures` are filled
 * on demand while the links are followed.
 */
#pragma once
#include "engine/model/QXObjectParser.h"
#include "engine/resource/Parser.h"

// Parses ".QXM" models: tanks, maps and pickups. Each instance parses one file.
class QXParser : public Parser {
public:
    explicit QXParser(ParserOptions options) : _options(std::move(options)) {}

    bool isParsable(Span bytes) const override;

private:
    struct Link {
        uint32_t child, parent;  // parent 0 is the root
        uint16_t type;
    };
    // `bytes` must stay valid until this returns, because the mesh parsers only hold views into
    // them.
    Ref<AbstractSceneNode> read(Span bytes) override;
    void parsePrimary(QXChunk chunk);
    Ref<AbstractSceneNode> toGroup();
    Ref<AbstractSceneNode> findSceneNode(uint32_t id);
    void linkNode(const Link& link, Group& top);
    void linkMaterial(const Link& link, Group& top);
    void linkTexture(const Link& link);
    std::string texturePath(const std::string& exported) const;
    template <class T>
    T& object(uint32_t id) const;

    ParserOptions _options;
    std::map<uint32_t, Ref<QXObjectParser>> _objects;
    std::map<uint32_t, Ref<AbstractSceneNode>> _nodes;
    std::map<uint32_t, Ref<Loader>> _textures;
    std::vector<Link> _links;
};
