#pragma once
#include "engine/resource/ParserOptions.h"

class AbstractSceneNode;

// Creates a scene node from the bytes of a file.
class Parser : public Tracked {
public:
    virtual ~Parser() = default;

    std::string basePath;  // the file's folder, which its textures are relative to

    Signal<Parser&, const Ref<AbstractSceneNode>&> complete{"Parser.complete"};
    Signal<Parser&, const std::string&> error{"Parser.error"};
    Signal<Parser&, double> progress{"Parser.progress"};

    virtual bool isParsable(Span bytes) const = 0;
    // Stores `bytes` for parse(). Always returns an empty list, since a node is shown before its textures
    // have loaded.
    std::vector<Ref<Loader>> getDependencies(Span bytes);
    // Parses the bytes last passed to getDependencies(). For a damaged file only `error` is raised.
    void parse();

protected:
    virtual Ref<AbstractSceneNode> read(Span bytes) = 0;  // throws if the file is damaged

private:
    Bytes _data;
};

// For `ParserOptions::parser`: `options.parser = parserClass<ParticleXmlParser>;`
template <class T>
Ref<Parser> parserClass(const ParserOptions& options) {
    return make<T>(options);
}
