#pragma once

// Base class of interfaces, for code that must not include the class that it calls. That class implements the
// interface. While no object of it exists, the interface's own defaults are used.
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
