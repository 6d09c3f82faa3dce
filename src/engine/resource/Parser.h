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
    virtual std::vector<Ref<Loader>> getDependencies(Span bytes) = 0;
    virtual void parse() = 0;  // what it was last asked the dependencies of
};

// options.parser = parserClass<ParticleXmlParser>;
template <class T>
Ref<Parser> parserClass(const ParserOptions& options) {
    return make<T>(options);
}
