#pragma once
#include "engine/resource/Parser.h"

// Loads a model or an effect as a scene node. Its textures may load later.
class SceneLoader : public Loader {
public:
    explicit SceneLoader(ParserOptions options = {})
        : Loader("SceneLoader"), parserOptions(std::move(options)) {}

    // If the options name no parser, the registered ones are tried in the order of their registration.
    static void registerParser(ParserClass parser);

    ParserOptions parserOptions;
    // Null before it has loaded, and after a failure.
    const Ref<AbstractSceneNode>& data() const { return _data; }

    void load(const std::string& url, int retry = 0) override;
    void loadBytes(Bytes bytes) override;

protected:
    void fail(int task, const std::string& url) override;

private:
    Ref<Parser> parserFor(Span bytes) const;
    void parsed(Parser& parser, const Ref<AbstractSceneNode>& node);
    void parsing(Parser& parser, double part);
    void broken(Parser& parser, const std::string& fault);

    bool _busy = false;
    Ref<Parser> _parser;
    Ref<AbstractSceneNode> _data;
};
