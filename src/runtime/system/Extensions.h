#pragma once
#include <functional>
#include <map>
#include <string>
#include <type_traits>

#include "runtime/base/Ref.h"

// Native code for one kind of device, such as the access to a phone's store. Results that take longer arrive
// later, as a status event with a code and a text ("level").
struct Extension {
    std::function<void(std::string code, std::string level)> onStatus;

    virtual ~Extension() = default;
    void tell(const std::string& code, const std::string& level) const {
        // Calls a copy, since the listener may set another one.
        if (const auto listener = onStatus) listener(code, level);
    }
};

// The extensions that this build has, by their full names. Each is created on first use.
class Extensions {
public:
    using Factory = std::function<Ref<Extension>()>;
    void add(std::string fullName, Factory factory) { _factories[std::move(fullName)] = std::move(factory); }

    template <class T>
    bool has(const std::string& fullName = T::Name) {
        return find<T>(fullName);
    }

    // All calls to extensions go through here. If the extension is missing or throws an exception, this
    // returns an empty value, and the exception is only logged. For a void function, returns whether the call
    // succeeded.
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
    // Returns null if the extension is not registered, fails to start or is of another type.
    template <class T>
    T* find(const std::string& fullName) {
        return dynamic_cast<T*>(start(fullName));
    }
    Extension* start(const std::string& fullName);
    static void logFailure(const std::string& fullName);

    std::map<std::string, Factory> _factories;
    std::map<std::string, Ref<Extension>> _started;
};
