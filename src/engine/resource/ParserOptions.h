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

// What each mesh of a model gets.
struct ParserMeshOptions {
    Ref<Effect> effect;
    PropertySet meshPropertics;
    std::vector<Ref<Controller>> meshControllers;
    bool meshComputeNormals = false, meshComputeTangents = false;  // where the file has none
    int vertexStreamUsage = 0, indexStreamUsage = 0;
};

// How a model is read. One may serve many loads.
struct ParserOptions {
    ParserMeshOptions meshOptions;
    ParserClass parser = nullptr;  // null: whichever can read the file
    bool mipmapTextures = true;
    std::function<std::string(const std::string& path, bool isTexture)> dependencyPathFunction;
    // Empty: the resource library's.
    std::function<Ref<Loader>(const std::string& path, bool isTexture, const ParserOptions&)>
        dependencyLoaderFunction;

    // The loader of a file that the one being read names.
    Ref<Loader> loadDependency(const std::string& path, bool isTexture) const;
};
