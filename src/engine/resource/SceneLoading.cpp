// The functions of groups and meshes that load their content from files.
#include "engine/resource/ResourceLibrary.h"
#include "engine/resource/SceneLoader.h"
#include "engine/resource/TextureLoader.h"
#include "engine/scene/Group.h"
#include "engine/scene/Mesh.h"

Ref<Loader> ParserOptions::loadDependency(const std::string& path, bool isTexture) const {
    if (dependencyLoaderFunction) return dependencyLoaderFunction(path, isTexture, *this);
    auto& library = *ResourceLibrary::instance();
    const std::string url = dependencyPathFunction ? dependencyPathFunction(path, isTexture) : path;
    // The table is searched with the URL that dependencyPathFunction() returned, so files that
    // refer to the same URL share one loader.
    if (auto loader = library.getItem(url)) return loader;
    if (isTexture) return library.addItem(url, make<TextureLoader>(mipmapTextures));
    // A nested model gets the same options, so its own dependencies are resolved in the same way.
    return library.addItem(url, make<SceneLoader>(*this));
}

Ref<SceneLoader> Group::load(const std::string& url, const ParserOptions& options) {
    auto& library = *ResourceLibrary::instance();
    auto loader = library.getItem<SceneLoader>(url);
    if (loader) {
        addLoader(loader);
    } else {
        loader = make<SceneLoader>(options);
        // Must come before addItem(), which starts the loader, so that the group is already
        // waiting for the result.
        addLoader(loader);
        library.addItem(url, loader);
    }
    return loader;
}

void Group::addLoader(const Ref<SceneLoader>& loader) {
    if (loader->state() == Loader::State::Loaded) {
        // The loader's node serves as a template. Each use adds a clone, so several groups can
        // show the same file.
        addChild(loader->data()->clone());
        return;
    }
    // One listener per loader is enough, while `_awaited` gets an entry for each call. Loading a
    // URL twice before it completes gives one listener and two entries, from which loaded() adds
    // two clones.
    if (!loader->complete.hasCallback(this, &Group::loaded)) loader->complete.add(this, &Group::loaded);
    _awaited.push_back(loader);
}

void Group::loaded(Loader& loader) {
    loader.complete.remove(this, &Group::loaded);
    const auto times = std::erase_if(_awaited, [&](const auto& awaited) { return awaited.get() == &loader; });
    for (size_t i = 0; i < times; ++i) addChild(static_cast<SceneLoader&>(loader).data()->clone());
}

Ref<TextureLoader> Mesh::load(const std::string& url, Name property, bool mipMapping) {
    auto& library = *ResourceLibrary::instance();
    auto loader = library.getItem<TextureLoader>(url);
    const bool known = loader != nullptr;
    // `mipMapping` matters only for the first request of a URL; later ones share the existing
    // loader.
    if (!known) loader = make<TextureLoader>(mipMapping);
    // The texture object exists before its file has loaded. The loader fills this same object, so
    // the property needn't be set again.
    properties.setProperty(property, loader->textureResource());
    if (!known) library.addItem(url, loader);
    return loader;
}
