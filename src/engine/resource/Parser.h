#pragma once
#include "engine/resource/ParserOptions.h"

class AbstractSceneNode;

// Makes a scene node of a file's bytes.
class Parser : public Tracked {
public:
    virtual ~Parser() = default;

    std::string basePath;  // the file's folder, where its textures are looked for

    Signal<Parser&, const Ref<AbstractSceneNode>&> complete{"Parser.complete"};
    Signal<Parser&, const std::string&> error{"Parser.error"};
    Signal<Parser&, double> progress{"Parser.progress"};

    virtual bool isParsable(Span bytes) const = 0;
    std::vector<Ref<Loader>> getDependencies(Span bytes);  // none: textures come while it is shown
    // What it was last asked the dependencies of. A damaged file raises `error`, and nothing of it is left.
    void parse();

protected:
    virtual Ref<AbstractSceneNode> read(Span bytes) = 0;  // throws for a damaged file

private:
    Bytes _data;
};

// options.parser = parserClass<ParticleXmlParser>;
template <class T>
Ref<Parser> parserClass(const ParserOptions& options) {
    return make<T>(options);
}
