#pragma once
#include <map>
#include <vector>

#include "engine/resource/Loader.h"
#include "shell/Single.h"

class BindingSet;
class Effect;
class Scene;
class Viewport;

// Holds the shared loaders, one for each URL, and restores the GPU resources after a lost context.
class ResourceLibrary : public OnDemand<ResourceLibrary>, public Tracked {
public:
    // The scene in which meshes will be shown. The shader programs of a mesh are compiled for this scene as
    // soon as the mesh has loaded.
    Weak<Scene> scene;
    // Compiles programs in advance, also those for the flash of a bomb, for meshes that have the properties
    // `looks` or will get them later.
    void prepare(const Effect& effect, const BindingSet& looks) const;

    // Starts loading unless the loader has already finished. Throws an Error if the URL already has a loader.
    Ref<Loader> addItem(const std::string& url, const Ref<Loader>& loader);
    Ref<Loader> getItem(const std::string& url) const;  // null if there is none
    template <class T>
    Ref<T> getItem(const std::string& url) const {  // also null if it is of another type
        return std::dynamic_pointer_cast<T>(getItem(url));
    }
    // The loader itself stays alive while there are other references to it.
    void removeItem(const std::string& url) { _loaderTable.erase(url); }
    void removeAllItems(const std::vector<std::string>& excludeList = {});
    bool isCompleted() const;  // whether all loaders have finished, successfully or not
    std::string dumpNotCompleted() const;

    // Returns the number of live GPU resources of each kind.
    static std::map<std::string, int> getResourceNum();

    void addLostContextListener(Signal<Viewport&>& signal);

private:
    void onLoadComplete(Loader& loader);
    void onLoadError(Loader& loader, int task, const std::string& url);
    void forget(Loader& loader);
    void lostContextHandler(Viewport& viewport);

    std::map<std::string, Ref<Loader>> _loaderTable;
};
