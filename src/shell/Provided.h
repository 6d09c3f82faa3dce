#pragma once

// Base of an interface that a lower floor calls and a higher floor implements. While no implementation
// exists, the interface's own default answers are used.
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
