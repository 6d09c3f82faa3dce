#pragma once
#include "engine/resource/Parser.h"

// A model or an effect, as a scene node. Its textures may come later.
class SceneLoader : public Loader {
public:
    explicit SceneLoader(ParserOptions options = {})
        : Loader("SceneLoader"), parserOptions(std::move(options)) {}

    // One that is tried, in the order of registering, where the options name none.
    static void registerParser(ParserClass parser);

    ParserOptions parserOptions;
    const Ref<AbstractSceneNode>& data() const { return _data; }  // null before it is read, and when it fails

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
