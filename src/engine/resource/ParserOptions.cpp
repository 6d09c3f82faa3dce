/*
 * Lets `dependencyLoaderFunction` supply the loader of a referenced file and passes it these
 * options, so that it can apply them too.
 */
#include "engine/resource/ParserOptions.h"

#include "runtime/Error.h"

Ref<Loader> ParserOptions::loadDependency(const std::string& path, bool isTexture) const {
    if (dependencyLoaderFunction) return dependencyLoaderFunction(path, isTexture, *this);
    unbuilt("ResourceLibrary.defaultDependencyLoader");
    return nullptr;
}
