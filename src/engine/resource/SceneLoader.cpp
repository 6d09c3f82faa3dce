/*
 * Turns the bytes of a file into a scene node. loadBytes() selects a parser, connects its signals
 * and runs it; the result arrives in parsed() or broken(). Loading the bytes counts as the first
 * half of the progress, parsing as the second. If a damaged file could be deleted, it is loaded
 * again instead of failing.
 */
#include "engine/resource/SceneLoader.h"

#include <algorithm>

#include "runtime/system/Runtime.h"
#include "shell/AssetFile.h"

static std::vector<ParserClass> REGISTERED_PARSERS;

void SceneLoader::registerParser(ParserClass parser) {
    auto& all = REGISTERED_PARSERS;
    if (std::find(all.begin(), all.end(), parser) == all.end()) all.push_back(parser);
}

void SceneLoader::load(const std::string& url, int) {
    if (_busy) throw Error("This controller is already loading an asset.");
    _busy = true;
    Loader::load(url);
}

void SceneLoader::fail(int task, const std::string& url) {
    _busy = false;
    Loader::fail(task, url);
}

void SceneLoader::loadBytes(Bytes bytes) {
    progress.execute(*this, 0.5);
    _parser = parserFor(bytes);
    if (!_parser) {
        // Calls the base class because `_busy` is still set, and this class's load() would throw.
        if (assetFiles().syncDeleteDamagedFile(name)) return Loader::load(name);
        _state = State::Failed;  // otherwise a loading screen would wait forever
        throw Error(parserOptions.parser ? "Invalid datatype for this parser."
                                         : "No parser could be found for this datatype.");
    }
    _parser->basePath = name.substr(0, name.rfind('/') + 1);
    _parser->complete.add(this, &SceneLoader::parsed);
    _parser->progress.add(this, &SceneLoader::parsing);
    _parser->error.add(this, &SceneLoader::broken);
    // Must come before parse(), which works on the bytes stored here.
    _parser->getDependencies(bytes);
    const auto parser = _parser;  // keeps the parser alive, since `_parser` is reset while it runs
    parser->parse();
}

Ref<Parser> SceneLoader::parserFor(Span bytes) const {
    const std::vector<ParserClass> named{parserOptions.parser};
    // A parser named in the options must accept the bytes too; if it doesn't, the registered ones
    // aren't tried.
    for (const ParserClass make : parserOptions.parser ? named : REGISTERED_PARSERS) {
        if (auto parser = make(parserOptions); parser->isParsable(bytes)) return parser;
    }
    return nullptr;
}

// Maps the parser's range of 0 to 1 onto 0.5 to 1, so 0.4 is reported as 0.7.
void SceneLoader::parsing(Parser&, double part) { progress.execute(*this, 0.5 * (1 + part)); }

void SceneLoader::broken(Parser&, const std::string& fault) {
    logLine("[SceneLoader] " + name + ": " + fault);
    _parser = nullptr;
    if (assetFiles().syncDeleteDamagedFile(name)) return Loader::load(name);
    _state = State::Failed;
}

// Finishes in a later event, so that the code that called load() can add its listeners first.
void SceneLoader::parsed(Parser&, const Ref<AbstractSceneNode>& node) {
    _parser = nullptr;
    _busy = false;
    _data = node;
    // The posted function holds a reference, so the loader stays alive until finish() has run.
    rt().loop.post([self = std::static_pointer_cast<SceneLoader>(shared_from_this())] { self->finish(); });
}
