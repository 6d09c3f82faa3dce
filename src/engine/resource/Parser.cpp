/*
 * Copies the bytes in getDependencies(), then parse() passes them to read() and raises `complete`
 * or `error`.
 */
#include "engine/resource/Parser.h"

#include "engine/scene/AbstractSceneNode.h"

std::vector<Ref<Loader>> Parser::getDependencies(Span bytes) {
    _data.assign(bytes.begin(), bytes.end());
    return {};
}

void Parser::parse() {
    Ref<AbstractSceneNode> node;
    std::string fault;
    try {
        node = read(std::exchange(_data, {}));
    } catch (const std::exception& error) {
        fault = error.what();
    }
    // The signals are raised outside the try block, so an exception from a listener isn't reported
    // as a damaged file.
    if (node) {
        complete.execute(*this, node);
    } else {
        error.execute(*this, fault);
    }
}
