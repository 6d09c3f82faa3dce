#pragma once
#include <functional>
#include <map>
#include <string>

#include "runtime/base/Ref.h"

// A native extension of a device. Those that are asked now and answer later do it as an event code and a
// level, on a later turn.
struct Extension {
    std::function<void(std::string code, std::string level)> onStatus;

    virtual ~Extension() = default;
    void tell(const std::string& code, const std::string& level) const {
        if (const auto listener = onStatus) listener(code, level);  // which may put another in its place
    }
};

// The extensions that this build has, found by their full names. The rest are null, and whoever asks must
// live without.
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
