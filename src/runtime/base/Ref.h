#pragma once
#include <memory>
#include <utility>

// A pointer with shared ownership, for views, nodes, textures, loaders and records. A single owner uses
// std::unique_ptr.
template <class T>
using Ref = std::shared_ptr<T>;

// Creates an object and then calls the functions that need a Ref to it, which doesn't exist yet in the
// constructor: becomeInstance() makes the object its class's only instance (see Single), and afterMaking()
// lets a view build itself if its files are already loaded.
template <class T, class... Args>
Ref<T> make(Args&&... args) {
    auto object = std::make_shared<T>(std::forward<Args>(args)...);
    if constexpr (requires { object->becomeInstance(); }) object->becomeInstance();
    if constexpr (requires { object->afterMaking(); }) object->afterMaking();
    return object;
}

// Base class of objects that a Weak<T> can refer to or that can listen to a signal. An object that isn't used
// in this way only needs memory for one more pointer.
class Tracked {
public:
    // Outlives the object and tells whether it still exists. Not thread-safe.
    class Life {
    public:
        Life() = default;
        explicit Life(const Tracked* object) : _state(object ? object->state() : nullptr) { hold(); }
        Life(const Life& other) : _state(other._state) { hold(); }
        Life(Life&& other) noexcept : _state(std::exchange(other._state, nullptr)) {}
        Life& operator=(Life other) noexcept {
            std::swap(_state, other._state);
            return *this;
        }
        ~Life() {
            if (_state && --_state->holders == 0) release(_state);
        }
        bool over() const { return _state && !_state->alive; }
        friend bool operator==(const Life&, const Life&) = default;  // true for the same object

    private:
        friend class Tracked;
        struct State {
            int holders;  // including the object itself
            bool alive;
        };
        [[gnu::noinline]] static void release(State* state) { delete state; }
        void hold() {
            if (_state) ++_state->holders;
        }
        State* _state = nullptr;
    };

    Tracked() = default;
    Tracked(const Tracked&) {}
    Tracked& operator=(const Tracked&) { return *this; }

protected:
    ~Tracked() { endLife(); }
    // Ends all callbacks to this object and makes every Weak<T> to it null, also those created later. Some
    // destructors call it first, so that no member calls back while it is destroyed.
    void endLife() {
        Life::State* life = std::exchange(_life, &_ended);
        if (!life || life == &_ended) return;
        life->alive = false;
        if (--life->holders == 0) Life::release(life);
    }

private:
    Life::State* state() const {
        if (!_life) _life = new Life::State{1, true};
        return _life;
    }
    // The state of all destroyed objects. Its count starts at 1, so it is never deleted.
    static inline Life::State _ended{1, false};
    mutable Life::State* _life = nullptr;
};

// A pointer to an object owned elsewhere (a parent, a neighbour, a target); null once the object is
// destroyed.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* object) : _life(object), _object(object) {}
    template <class U>
    Weak(const Ref<U>& object) : Weak(object.get()) {}
    T* get() const { return _life.over() ? nullptr : _object; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }
    friend bool operator==(const Weak& a, const T* b) { return a.get() == b; }

private:
    Tracked::Life _life;
    T* _object = nullptr;
};
