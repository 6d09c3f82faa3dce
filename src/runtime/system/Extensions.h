#pragma once
#include <functional>
#include <map>
#include <string>
#include <type_traits>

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

// The extensions that this build has, by their full names. Each is made on first use and kept.
class Extensions {
public:
    using Factory = std::function<Ref<Extension>()>;
    void add(std::string fullName, Factory factory) { _factories[std::move(fullName)] = std::move(factory); }

    template <class T>
    bool has(const std::string& fullName = T::Name) {
        return find<T>(fullName);
    }

    // The one door to them. An extension that is missing or fails has the empty answer, and nobody hears of
    // its error. A call without an answer tells whether it has worked.
    //
    //     const int cores = rt().extensions.ask<GameServices>(&GameServices::getCPUNumber);
    //     if (!rt().extensions.ask<Billing>([&](Billing& store) { store.buy(code, order); })) fail();
    template <class T, class Question>
    auto ask(const Question& question, const std::string& fullName = T::Name) {
        using Answer = std::invoke_result_t<const Question&, T&>;
        if constexpr (std::is_void_v<Answer>) {
            const auto done = [&](T& extension) {
                std::invoke(question, extension);
                return true;
            };
            return ask<T>(done, fullName);
        } else {
            T* const extension = find<T>(fullName);
            try {
                if (extension) return std::invoke(question, *extension);
            } catch (...) {
                logFailure(fullName);
            }
            return Answer();
        }
    }

private:
    // Null when it is not registered, fails to start or is of another kind.
    template <class T>
    T* find(const std::string& fullName) {
        return dynamic_cast<T*>(start(fullName));
    }
    Extension* start(const std::string& fullName);
    static void logFailure(const std::string& fullName);

    std::map<std::string, Factory> _factories;
    std::map<std::string, Ref<Extension>> _started;
};
