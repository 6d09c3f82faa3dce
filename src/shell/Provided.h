#pragma once

// Base of an interface that a floor below asks and a floor above answers. Before an
// answerer stands and after it is gone, the interface's own neutral answers hold.
template <class T>
class Provided {
public:
    static T& current() {
        static T neutral;
        return _current ? static_cast<T&>(*_current) : neutral;
    }
    static bool provided() { return _current; }
    static void setCurrent(T* provider) { _current = provider; }

protected:
    Provided() = default;
    ~Provided() {
        if (_current == this) _current = nullptr;
    }

private:
    static inline Provided* _current = nullptr;
};
