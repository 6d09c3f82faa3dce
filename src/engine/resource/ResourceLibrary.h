#pragma once
#include <map>

#include "engine/resource/Loader.h"
#include "shell/Single.h"

// The loaders that everybody shares, by their addresses.
class ResourceLibrary : public Single<ResourceLibrary> {
public:
    static ResourceLibrary* instance() { return Single::instance() ? Single::instance() : &create(); }

    Ref<Loader> addItem(const std::string& url, Ref<Loader> loader);
    Ref<Loader> getItem(const std::string& url) const;
    bool isCompleted() const;

private:
    std::map<std::string, Ref<Loader>> _items;
};
