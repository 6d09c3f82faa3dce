#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "runtime/Ref.h"

// Native extensions of a device, found by their full names. A build registers those it has; the rest are
// null, and whoever asks must live without.
struct Extension {
    virtual ~Extension() = default;
};

class Extensions {
public:
    using Factory = std::function<Ref<Extension>()>;
    void add(std::string fullName, Factory factory) { _factories[std::move(fullName)] = std::move(factory); }

    // Made on first use and kept. Null when it is not registered, fails to start or is of another kind.
    template <class T>
    T* find(const std::string& fullName) {
        return dynamic_cast<T*>(start(fullName));
    }

private:
    Extension* start(const std::string& fullName);
    std::map<std::string, Factory> _factories;
    std::map<std::string, Ref<Extension>> _started;
};
