#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/render/Material.h"
#include "engine/resource/Loader.h"

class Controller;
class Parser;
struct ParserOptions;
using ParserClass = Ref<Parser> (*)(const ParserOptions&);

// Options that are applied to each mesh of a model.
struct ParserMeshOptions {
    Ref<Effect> effect;
    PropertySet meshPropertics;
    std::vector<Ref<Controller>> meshControllers;
    bool meshComputeNormals = false, meshComputeTangents = false;  // computed if the file has none
    int vertexStreamUsage = 0, indexStreamUsage = 0;
};

// How to parse a model. The same options may be used for many loads.
struct ParserOptions {
    ParserMeshOptions meshOptions;
    ParserClass parser = nullptr;  // null selects the first registered parser that can read the file
    bool mipmapTextures = true;
    std::function<std::string(const std::string& path, bool isTexture)> dependencyPathFunction;
    // If empty, loaders come from the resource library.
    std::function<Ref<Loader>(const std::string& path, bool isTexture, const ParserOptions&)>
        dependencyLoaderFunction;

    // Returns the loader of a file that the parsed file refers to.
    Ref<Loader> loadDependency(const std::string& path, bool isTexture) const;
};
