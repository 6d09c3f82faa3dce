#pragma once
#include <algorithm>
#include <array>
#include <cstring>
#include <exception>
#include <functional>
#include <type_traits>
#include <vector>

#include "runtime/base/Ref.h"

// A function that can be compared, so that it can be removed from a list of listeners: two callbacks are
// equal if they call the same function on the same object. A callback bound to a Tracked object does nothing
// once the object is destroyed, and a lambda is always bound to such an object. So pass a callback, not a
// plain lambda, to code that may outlive the object, such as a timer:
//
//     rt().loop.after(500, Callback<>(this, &Corps::refresh));
//
// Calling an empty callback does nothing.
template <class... Args>
class Callback {
public:
    Callback() = default;
    template <class Function>
        requires std::is_function_v<std::remove_pointer_t<Function>>
    Callback(Function function) : _call(function), _type(&mark<Function>) {
        identify(function);
    }
    template <class T, class Function>
    Callback(T* object, Function function) : _life(object), _type(&mark<Function>) {
        static_assert(
            std::is_base_of_v<Tracked, T>,
            "an object with callbacks must be Tracked, so that none is called after its destruction");
        if constexpr (std::is_member_function_pointer_v<Function>) {
            identify(function);
            _call = [object, function](Args... args) { (object->*function)(std::forward<Args>(args)...); };
        } else {
            _call = std::move(function);
        }
    }
    // Calls `call`, but is compared by `function`, which may have other parameters.
    template <class T, class Function>
    Callback(T* object, Function function, std::function<void(Args...)> call)
        : _call(std::move(call)), _life(object), _type(&mark<Function>) {
        identify(function);
    }

    explicit operator bool() const { return _call && !over(); }
    bool over() const { return _life.over(); }
    void operator()(Args... args) const {
        if (*this) _call(std::forward<Args>(args)...);
    }
    friend bool operator==(const Callback& a, const Callback& b) {
        return a._life == b._life && a._type == b._type && a._function == b._function;
    }

private:
    template <class Function>
    static constexpr char mark = 0;
    template <class Function>
    void identify(Function function) {
        static_assert(sizeof function <= sizeof _function);
        std::memcpy(_function.data(), &function, sizeof function);
    }

    std::function<void(Args...)> _call;
    Tracked::Life _life;
    const char* _type = nullptr;
    std::array<char, 16> _function{};
};

// Passes an error to the event loop's error handler, as if a callback of the loop had thrown it.
void reportError(std::exception_ptr error);

template <class Function>
void guarded(const Function& function) {
    try {
        function();
    } catch (...) {
        reportError(std::current_exception());
    }
}

// A list of callbacks for one event. tell() calls them in the order in which they were added, and continues
// if one throws an exception. Adding the same callback again has no effect. Callbacks may be added and
// removed during tell(): a new one waits for the next call, a removed one is not called any more. (Game code
// uses Signal instead, which has stricter rules.)
template <class... Args>
class Listeners {
public:
    void add(Callback<Args...> callback) {
        if (!has(callback)) _list.push_back(make<Entry>(std::move(callback)));
    }
    template <class T, class Function>
    void add(T* object, Function function) {
        add(Callback<Args...>(object, std::move(function)));
    }
    void remove(const Callback<Args...>& callback) {
        std::erase_if(_list, [&](const Ref<Entry>& entry) {
            return entry->callback == callback && (entry->left = true);
        });
    }
    template <class T, class Function>
    void remove(T* object, Function function) {
        remove(Callback<Args...>(object, std::move(function)));
    }
    bool empty() const { return _list.empty(); }

    void tell(Args... args) {
        if (_list.empty()) return;
        std::erase_if(_list, [](const Ref<Entry>& entry) { return entry->callback.over(); });
        const auto snapshot = _list;
        for (const auto& entry : snapshot) {
            if (!entry->left) guarded([&] { entry->callback(args...); });
        }
    }

private:
    struct Entry {
        explicit Entry(Callback<Args...> callback) : callback(std::move(callback)) {}
        Callback<Args...> callback;
        bool left = false;
    };
    bool has(const Callback<Args...>& callback) const {
        return std::any_of(_list.begin(), _list.end(),
                           [&](const auto& entry) { return entry->callback == callback; });
    }
    std::vector<Ref<Entry>> _list;
};
