#pragma once
#include <map>
#include <vector>

#include "engine/resource/Loader.h"
#include "shell/Single.h"

class BindingSet;
class Effect;
class Scene;
class Viewport;

// The loaders that everybody shares, one for each URL, and what happens to all that lives on the card when
// its context is lost.
class ResourceLibrary : public OnDemand<ResourceLibrary>, public Tracked {
public:
    // Where the meshes will be shown: their programs are made for it as soon as they are read.
    Weak<Scene> scene;
    // Makes those for meshes that will only look like this later.
    void prepare(const Effect& effect, const BindingSet& looks) const;

    // Starts to load, unless the loader is complete; an Error where the URL has one.
    Ref<Loader> addItem(const std::string& url, const Ref<Loader>& loader);
    Ref<Loader> getItem(const std::string& url) const;  // null for none
    template <class T>
    Ref<T> getItem(const std::string& url) const {  // null for another kind, too
        return std::dynamic_pointer_cast<T>(getItem(url));
    }
    void removeItem(const std::string& url) { _loaderTable.erase(url); }  // whoever holds it keeps it
    void removeAllItems(const std::vector<std::string>& excludeList = {});
    bool isCompleted() const;  // all of them, well or badly
    std::string dumpNotCompleted() const;

    // What is there for the card, of each kind.
    static std::map<std::string, int> getResourceNum();

    void addLostContextListener(Signal<Viewport&>& signal);

private:
    void onLoadComplete(Loader& loader);
    void onLoadError(Loader& loader, int task, const std::string& url);
    void forget(Loader& loader);
    void lostContextHandler(Viewport& viewport);

    std::map<std::string, Ref<Loader>> _loaderTable;
};
